#include "dev/busy_minute.h"

#include <filesystem>

#include "base/assets/version_files.h"
#include "base/program.h"
#include "base/requests/chat_room.h"
#include "base/windows/message_box.h"
#include "base/windows/window_manager.h"
#include "dev/tour.h"
#include "engine/core/fence.h"
#include "engine/device/host.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/files/unzip.h"
#include "engine/network/download.h"
#include "engine/scene/input.h"
#include "game/home/home_button.h"
#include "names/SubRankType.h"
#include "names/mid.h"

namespace vyn {
namespace {

// All but the home screen, the heroes who fight, and the loading signs.
void closeWindows() {
  const std::vector<Ref<BaseWindow>> open = WindowManager::get().windows();
  for (const Ref<BaseWindow>& window : open) {
    const std::string& name = window->name();
    const bool stays =
        name.starts_with("main_scene") || name == "figure_gallery" || name.ends_with("loading");
    if (!stays) closeWindow(name);
  }
}

}  // namespace

void BusyMinute::leavePicturesOnServer() {
  namespace fs = std::filesystem;
  const std::string all = picturesFolder();
  Value list = Value::list();
  for (const char* folder : {"avatars", "cards", "home_card", "icon", "s_card", "small_card"}) {
    for (const auto& entry : fs::recursive_directory_iterator(all + "images/" + folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string path = entry.path();
      list.add({{"path", "res/web/" + path.substr(all.size())},
                {"version", host().getVersionName()},
                {"md5", md5OfFile(path).value_or("")},
                {"size", static_cast<int64_t>(entry.file_size())}});
    }
  }
  writeFile(versionUpdatePath() + "version.json", toJson(list));
}

BusyMinute::BusyMinute() {
  planSteps();
  worldRoom().enter(1);
  fetchArchive();
  scheduler().every(1.5, *this, [this] { goOn(); });
  scheduler().every(0.4, *this, [this] { askServer(); });
  scheduler().eachFrame(*this, [this](double seconds) { moveFinger(seconds); });
}

void BusyMinute::planSteps() {
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    steps_.push_back([&button] { button.open(); });
  }
  auto open = [this](const char* name, const Value& params = {}) {
    steps_.push_back([name, params] { openWindow(name, params); });
  };
  const Value rewards = Value::list({{{"item_id", 50010011}, {"item_num", 3}},
                                     {{"item_id", 50020001}, {"item_num", 30}},
                                     {{"item_id", 50010035}, {"item_num", 1}}});
  open("settings");
  open("player_info");
  for (int page = 1; page <= 6; ++page) open("gallery", {{"page", page}});
  open("common_award", {{"awards", rewards}});
  open("alert_award", {{"awards", rewards}});
  open("new_text_rule", {{"title_name", "FIGURE_MELEE"}, {"rule", "FAQ_SENTENCE"}});
  steps_.emplace_back([] { confirm("Shall we go on?", {}); });

  // Then all of it again, over heroes who fight.
  const auto again = steps_;
  open("figure_gallery");
  steps_.emplace_back([] { tap("figure_gallery", "melee"); });
  steps_.insert(steps_.end(), again.begin(), again.end());
}

void BusyMinute::goOn() {
  closeWindows();
  if (next_ < steps_.size()) steps_[next_]();
  ++next_;
}

// Drags whatever lies in the middle of the screen upwards, again and again.
void BusyMinute::moveFinger(double seconds) {
  constexpr double length = 0.3;
  const Point from{700, 220};
  if (swiped_ == 0) input().touchBegan(0, from);
  swiped_ += seconds;
  const Point now{from.x, from.y + static_cast<float>(800 * std::min(swiped_, length))};
  if (swiped_ < length) return input().touchMoved(0, now);
  input().touchEnded(0, now);
  swiped_ = 0;
}

// And unpacks it, again and again.
void BusyMinute::fetchArchive() {
  const std::string folder = host().writableFolder() + "busy_minute/";
  const std::string archive = folder + "archive.zip";
  makeFolder(folder);
  const auto unzip = [this, archive, folder](int code, int, bool) {
    if (code != FileDownloader::RESULT_SUCCESS) throw Error("the archive wasn't downloaded");
    UnzipUtils::unzipFile(archive, folder, *this, {}, [this](int, int) { fetchArchive(); });
  };
  fileDownloader().download({program().resDownloadUrl + "archive.zip", archive}, *this, {}, unzip);
}

void BusyMinute::askServer() {
  const Value rankings = Value::list({SubRankType::ARENA_RANK});
  Ask(*this, mid::LOAD_RANK_LIST, {{"rank_types", rankings}}).quiet();
}

}  // namespace vyn
