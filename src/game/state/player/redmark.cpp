#include "game/state/player/redmark.h"

#include "base/look_up.h"
#include "base/requests/push.h"
#include "base/requests/reply_extras.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Redmark)

namespace {

void applyRedmarks(const Value& update) { model<Redmark>().onUpdate(update); }

const OnPush redmarksAtLogin{Push::LoginPart, mid::RED_POINT, applyRedmarks};
const ReplyExtra redmarksWithReplies{"redmarks_", applyRedmarks};

}  // namespace

bool Redmark::isRedmark(int funcID, std::optional<int> mark) const {
  const std::set<int>& marks = lookUp(redmarkMap_, funcID);
  return mark ? marks.contains(*mark) : !marks.empty();
}

void Redmark::onUpdate(const Value& update) {
  if (update.empty()) return;
  for (const Value& entry : update) applyEntry(entry);
  for (const auto& [name, entry] : update.fields()) applyEntry(entry);
  dispatchEvent(event::BACKEND_REDMARK);
}

void Redmark::applyEntry(const Value& entry) {
  const std::vector<int> marks = entry["redmark_list"].integers();
  redmarkMap_[entry["function_id"].toInt()] = {marks.begin(), marks.end()};
}

}  // namespace vyn
