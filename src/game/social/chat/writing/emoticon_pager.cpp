#include "game/social/chat/writing/emoticon_pager.h"

#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/text/format.h"
#include "base/windows/leaving.h"
#include "base/windows/toast.h"
#include "engine/scene/action.h"
#include "game/social/chat/writing/emotion.h"

namespace vyn {
namespace {

constexpr size_t emoticonRows = 2;
constexpr Size emoticonCell{146, 104};
constexpr float swipeFrom = 30, turnBeyond = 100, dotStep = 24;

std::string slotName(int slot) { return format("page_%d", slot + 1); }

int pagesOf(size_t perPage) {
  return static_cast<int>((model<Emotion>().allCounts() + perPage - 1) / perPage);
}

}  // namespace

Ref<EmoticonPager> EmoticonPager::addTo(LayoutHost& host, std::string_view button, const Grid& grid,
                                        std::function<void(int)> pick) {
  const Ref<EmoticonPager> pager = make<EmoticonPager>(host, grid, std::move(pick));
  host.node("emotion_scroll")->addChild(pager);
  host.node("emotion_container")->touch().setSwallow(true);
  host.onTap(button, [&pager = *pager] { pager.open(); });
  host.onTap("emotion_cover", [&pager = *pager] { pager.close(); },
             {.scale = PressScale(), .mustEndInside = false, .sound = "none"});
  interceptBack(*host.node("emotion_cover"), [&pager = *pager] { pager.close(); });
  return pager;
}

EmoticonPager::EmoticonPager(LayoutHost& host, const Grid& grid, std::function<void(int)> pick)
    : ClipNode(host.node("emotion_scroll")->contentSize()),
      host_(host),
      grid_(grid),
      pick_(std::move(pick)),
      pages_(pagesOf(grid.columns * emoticonRows)) {
  touch().setFollowsChildren(true);
  touch().listen([this](Touch& touch) { swipe(touch); });
}

void EmoticonPager::open() {
  host_.setShown({{"emotion_container", true}, {"emotion_cover", true}});
  strip_.removeAllChildren();  // the bag may have unlocked one
  turnTo(slot_);
}

int EmoticonPager::pageOf(int slot) const {
  return pages_ > 1 ? (slot % pages_ + pages_) % pages_ : 0;
}

void EmoticonPager::fillSlot(int slot) {
  if (!hasSlot(slot) || strip_.childByName(slotName(slot))) return;
  Node& page = strip_.add(make<Node>());
  page.setName(slotName(slot));
  page.setPosition(slot * contentSize().width, 0);
  const std::vector<int>& ids = model<Emotion>().emotionList;
  const size_t perPage = grid_.columns * emoticonRows, first = pageOf(slot) * perPage;
  for (size_t i = 0; i < perPage && first + i < ids.size(); ++i) {
    const size_t column = i % grid_.columns, row = i / grid_.columns;
    Node& cell = page.add(createEmotion(ids[first + i]));
    cell.setPosition(grid_.first + Point{grid_.step.x * column, -grid_.step.y * row});
    changeAnchorPoint(cell, {0.5f, 0.5f});
  }
}

Ref<Node> EmoticonPager::createEmotion(int id) {
  const bool isUnlocked = Emotion::isUnlocked(id);
  const Ref<Node> cell = make<Node>();
  cell->setName(format("emoticon_%d", id));
  cell->setContentSize(emoticonCell);
  Node& picture = cell->add(createEmoticon(id, grid_.moves && isUnlocked));
  picture.setAnchor(0.5f, 0.5f);
  picture.setPosition(middleOf(*cell));
  if (!isUnlocked) setGray(picture);
  host_.onTap(*cell,
              [this, id] {
                if (Emotion::isUnlocked(id)) return pick_(id);
                toast(tables::emoticon->lockDesc(id));
              },
              {.limit = {std::nextafter(swipeFrom, 0.f), unlimited}});
  return cell;
}

void EmoticonPager::swipe(const Touch& touch) {
  const float way = touch.point.x - touch.start.x;
  const int towards = way < 0 ? slot_ + 1 : slot_ - 1;
  if (touch.phase == Touch::Phase::Began || touch.reach.x < swipeFrom) return;
  if (touch.phase == Touch::Phase::Moved) {
    fillSlot(towards);
    strip_.stopActions();
    strip_.setPosition(-slot_ * contentSize().width + (hasSlot(towards) ? way : way / 3), 0);
    return;
  }
  const bool turns = touch.phase == Touch::Phase::Ended && std::abs(way) > turnBeyond;
  turnTo(turns && hasSlot(towards) ? towards : slot_);
}

void EmoticonPager::turnTo(int slot) {
  slot_ = slot;
  fillSlot(slot);
  updatePointShow();
  const auto dropOthers = [this] {
    for (const Ref<Node>& page : std::vector(strip_.children())) {
      if (page->name() != slotName(slot_)) page->removeFromParent();
    }
  };
  strip_.stopActions();
  strip_.run(sequence(ease(Ease::CubicOut, moveTo(0.25, {-slot * contentSize().width, 0})),
                      call(dropOthers)));
}

void EmoticonPager::updatePointShow() {
  Node& dots = *host_.node("point_pos");
  dots.removeAllChildren();
  if (pages_ <= 1) return;
  const auto addDot = [&](const char* color, int page, std::string name) {
    addPicture(dots, format("windows/social_system/chat_wnd/point_%s.png", color), {0, 0.5f},
               {dotStep * (page - pages_ / 2.f), 0})
        .setName(std::move(name));
  };
  for (int page = 0; page < pages_; ++page)
    addDot("black", page, format("black_point_%d", page + 1));
  addDot("white", pageOf(slot_), "white_point");
}

}  // namespace vyn
