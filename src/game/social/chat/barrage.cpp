#include "game/social/chat/barrage.h"

#include "base/text/colors.h"
#include "base/text/format.h"
#include "engine/core/random.h"
#include "engine/scene/label.h"
#include "game/social/chat/chat_message.h"

namespace vyn {
namespace {

constexpr Size barrageScreen{1280, 720};
constexpr int barrageLanes = 5;
constexpr float laneBusyBeyond = 1200, barrageSpeed = 500;  // in a second
constexpr size_t mostWaitingLines = 100;

}  // namespace

Barrage::Barrage() : ClipNode(barrageScreen) {
  setName("barrage");
  eachFrame([this](double elapsed) {
    updateBarrages(barrageSpeed * static_cast<float>(elapsed));
    addNewBarrage();
  });
}

void Barrage::queue(const Value& record) {
  if (waiting_.size() == mostWaitingLines) waiting_.pop_front();
  waiting_.push_back(record);
}

void Barrage::clearBarrages() {
  waiting_.clear();
  removeAllChildren();
}

// A line's position is its right end, and its tag is its lane.
void Barrage::updateBarrages(float distance) {
  for (size_t i = children().size(); i-- > 0;) {
    Node& line = *children()[i];
    line.setPosition(line.position() + Point{-distance, 0});
    if (line.position().x <= 0) line.removeFromParent();
  }
}

int Barrage::generateBarrageLine() const {
  std::vector<int> free;
  for (int lane = 1; lane <= barrageLanes; ++lane) {
    const auto blocks = [&](const Ref<Node>& line) {
      return line->tag() == lane && line->position().x > laneBusyBeyond;
    };
    if (std::ranges::none_of(children(), blocks)) free.push_back(lane);
  }
  return free.empty() ? 0 : dice().draw(free, 1).front();
}

void Barrage::addNewBarrage() {
  const int lane = waiting_.empty() ? 0 : generateBarrageLine();
  if (lane == 0) return;
  const Value& record = waiting_.front();
  const Ref<Label> line =
      make<Label>(inOneLine(format("(S%s)%s: %s", record["region"].text(),
                                   record["player_name"].text(), record["msg"].text())),
                  40);
  waiting_.pop_front();
  line->setOutline(color::BLACK, 2);
  line->setAnchor(1, 0.5f);
  line->setPosition(barrageScreen.width + line->contentSize().width, 70.f * lane + 270);
  addChild(line, 0, lane);
}

}  // namespace vyn
