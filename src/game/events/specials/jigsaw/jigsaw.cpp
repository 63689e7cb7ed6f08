#include "game/events/specials/jigsaw/jigsaw.h"

#include "base/requests/push.h"
#include "base/windows/window_manager.h"
#include "game/home/main_scene.h"
#include "names/NoticeType.h"
#include "names/event.h"

namespace vyn {

MODEL(Jigsaw)
MODEL(Jigsaw2)

Jigsaw::Jigsaw(int activity, int loadMid, int putMid, std::string window)
    : EventModel(activity),
      loadInfo(*this, loadMid, {}, keeps(Kept{"details", ""})),
      put(*this, putMid, {"jigsaw_id"},
          [this](Ask& ask, int id) { ask.onOk([this, id](const Value&) { applyPut(id); }); }),
      window(std::move(window)) {}

void Jigsaw::onRegister() {
  EventModel::onRegister();
  lookForFound();
  activityList().onChange(*this, [this] { lookForFound(); });
  registerEvent(event::WINDOW_DID_CLOSE, [this](const Event&) { showFoundSoon(); });
  // A player with the picture open is told when somebody else finishes theirs.
  registerEvent(event::BROCAST_FINISH_JIGSAW, [this](const Event& event) {
    if (!WindowManager::get().isWindowOpen(window)) return;
    withWindow<MainSceneTop>("main_scene_top", [&event](MainSceneTop& top) {
      top.showBroadcast({{"msg", event.params()["msg"]["content"]}, {"time", 7}});
    });
  });
}

void Jigsaw::applyPut(int id) {
  setPieces("is_put", 1, [id](int piece) { return piece == id; });
}

void Jigsaw::applyCount(int type, int64_t count) {
  const ActivityAnniJigsawTable& table = jigsaw::table(activity);
  setPieces("count", count, [&table, type](int piece) { return table.type(piece) == type; });
}

void Jigsaw::setPieces(const char* field, int64_t value, const std::function<bool(int id)>& isOne) {
  if (!details()["jig_infos"]) return;
  change([&](Value& details) {
    Value& pieces = details.edit("jig_infos");
    for (size_t place = 0; place < pieces.size(); ++place) {
      if (isOne(pieces[place]["jigsaw_id"].toInt())) pieces.edit(place).set(field, value);
    }
  });
}

void Jigsaw::lookForFound() {
  if (!details()["jig_infos"]) {
    known_.reset();
    found_.clear();
    return;
  }
  std::set<int> ready;
  for (int place = 1; place <= jigsaw::pieces; ++place) {
    if (isReady(place)) ready.insert(piece(place)["jigsaw_id"].toInt());
  }
  for (int id : ready) {
    if (known_ && !known_->contains(id)) found_.insert(id);
  }
  std::erase_if(found_, [&ready](int id) { return !ready.contains(id); });  // put in place
  known_ = std::move(ready);
  showFoundSoon();
}

// Waits a little, since another window may be about to open.
void Jigsaw::showFoundSoon() {
  constexpr double pause = 0.7;
  if (!found_.empty()) soon_ = scheduler().once(pause, *this, [this] { showFound(); });
}

void Jigsaw::showFound() {
  const std::string view = window + "_view";
  const WindowManager& windows = WindowManager::get();
  if (found_.empty() || windows.isWindowOpen(view) || !windows.isInMainWindow()) return;
  const std::set<int> ids = takeFound();
  openWindow(view, {{"ids", std::vector(ids.begin(), ids.end())}});
}

namespace {

const OnPush countOfFirst{Push::Notice, NoticeType::JIGSAW_CHANGE, [](const Value& told) {
                            model<Jigsaw>().applyCount(told["type"].toInt(),
                                                       told["count"].integer());
                          }};
const OnPush countOfSecond{Push::Notice, NoticeType::JIGSAW2_CHANGE, [](const Value& told) {
                             model<Jigsaw2>().applyCount(told["type"].toInt(),
                                                         told["count"].integer());
                           }};

const Registered<WhenHome> foundInFights{{WhenHome::News, [] {
                                            model<Jigsaw>().showFound();
                                            model<Jigsaw2>().showFound();
                                          }}};

}  // namespace
}  // namespace vyn
