#include "game/social/chat/lines/barrage.h"

#include "base/text/format.h"
#include "engine/core/random.h"
#include "engine/scene/label.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/speech/marquee.h"

namespace vyn {
namespace {

constexpr Size barrageScreen{1280, 720};
constexpr int barrageLanes = 5;
constexpr float laneBusyBeyond = 1200, barrageSpeed = 500;  // in a second
constexpr size_t maxWaitingLines = 100;

}  // namespace

Barrage::Barrage() : ClipNode(barrageScreen) {
  setName("barrage");
  eachFrame([this](double) { addNewBarrage(); });
}

void Barrage::queue(const Value& record) {
  if (waiting_.size() == maxWaitingLines) waiting_.pop_front();
  waiting_.push_back(record);
}

void Barrage::clearBarrages() {
  waiting_.clear();
  removeAllChildren();
}

// A line's position is its right end, and its tag is its lane.
int Barrage::generateBarrageLine() const {
  std::vector<int> free;
  for (int lane = 1; lane <= barrageLanes; ++lane) {
    const auto blocks = [&](const Ref<Node>& line) {
      return line->tag() == lane && line->position().x > laneBusyBeyond;
    };
    if (std::ranges::none_of(children(), blocks)) free.push_back(lane);
  }
  return free.empty() ? 0 : dice().drawOne(free);
}

void Barrage::addNewBarrage() {
  const int lane = waiting_.empty() ? 0 : generateBarrageLine();
  if (lane == 0) return;
  const Value& record = waiting_.front();
  const std::string text = inOneLine(format("(S%s)%s: %s", record["region"].text(),
                                            record["player_name"].text(), record["msg"].text()));
  startMarquee(*this, {.text = text,
                       .speed = barrageSpeed,
                       .y = 70.f * static_cast<float>(lane) + 270,
                       .fontSize = 40})
      .setTag(lane);
  waiting_.pop_front();
}

}  // namespace vyn
