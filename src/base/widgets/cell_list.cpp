#include "base/widgets/cell_list.h"

#include "base/widgets/frames.h"
#include "base/widgets/line_gap.h"
#include "base/windows/widget.h"
#include "engine/scene/layout_kind.h"

namespace vyn {

namespace {

// What a list says while it is empty, under a picture where there is room for it.
class EmptyNote : public Label {
 public:
  EmptyNote() {
    setStyle("note");
    setAlign(Align::Center);
    Sprite& picture = add(make<Sprite>("images/ui/nothing.png"));
    picture.setAnchor(0.5f, 0);
    picture_ = picture;
  }

  void placeIn(Size list) {
    constexpr float gap = 10;
    setWrapWidth(list.width - 40);
    const Size text = contentSize(), picture = picture_->contentSize();
    const float more = picture.height + gap;
    const bool hasRoom = !this->text().empty() && list.width > 2 * picture.width &&
                         list.height > text.height + more + 30;
    picture_->setVisible(hasRoom);
    picture_->setPosition(text.width / 2, text.height + gap);
    setPosition(list.width / 2, (list.height - (hasRoom ? more : 0)) / 2);
  }

 private:
  Ref<Sprite> picture_;
};

}  // namespace

static Ref<BaseNode> makeCell(const std::string& layout) {
  Ref<BaseNode> cell = make<BaseNode>();
  cell->loadRes(layout);
  cell->setAnchor(0.5f, 0.5f);  // one that is tapped as a whole shrinks towards its middle
  return cell;
}

void CellList::scrollToEntry(size_t index, double seconds) {
  scrollTo(startOf(index) - fadeLength(along(contentSize())), seconds);
}

void CellList::showCount(size_t count, FillCell fill) {
  if (layout_.empty()) throw Error("the list '" + name() + "' has no layout for its cells");
  if (!cellSize_) cellSize_ = makeCell(layout_)->contentSize();
  const auto length = [this, count, length = along(*cellSize_), gap = gap_](size_t) {
    return length + lineGap(along(contentSize()), count, length, gap);
  };
  replaceRows({.count = [count] { return count; },
               .length = length,
               .fill =
                   [fill = std::move(fill), layout = layout_](size_t index, const Ref<Node>&) {
                     const Ref<BaseNode> cell = makeCell(layout);
                     cell->setName("cell_" + std::to_string(index + 1));
                     fill(*cell, index);
                     return cell;
                   }});
  fitDialogTo(*this);
  if (!emptyText_) return;
  emptyText_->setVisible(count == 0);
  if (count == 0) emptyText_.as<EmptyNote>()->placeIn(contentSize());
}

void CellList::setCell(const std::string& layout) {
  layout_ = layout;
  cellSize_.reset();
}

void CellList::setEmptyText(const std::string& text) {
  if (!emptyText_) {
    emptyText_ = make<EmptyNote>();
    emptyText_->setName(name() + "_empty");
    emptyText_->setVisible(false);
    Node::addChild(emptyText_);
  }
  emptyText_->setText(text);
  if (emptyText_->visible()) emptyText_.as<EmptyNote>()->placeIn(contentSize());
}

void CellList::addWell() {
  well_ = make<Sprite>();
  well_->setStyle("well");
  well_->setAnchor(0, 0);
}

// Drawn here, since the list would clip the well as a child.
void CellList::visit(Canvas& canvas, const Affine& parentToScreen, const Shade& inherited) {
  if (well_ && visible()) {
    constexpr float rim = 8;
    const Rect place = bounds();
    const Size size{place.width + 2 * rim, place.height + 2 * rim};
    if (well_->contentSize() != size) well_->setContentSize(size);
    well_->setPosition(place.x - rim, place.y - rim);
    well_->setOpacity(opacity());
    well_->visit(canvas, parentToScreen, inherited);
  }
  ListView::visit(canvas, parentToScreen, inherited);
}

static const auto setEmptyNote = [](CellList& list, const std::string& text,
                                    std::optional<Word> style) {
  list.setEmptyText(text);
  if (style) list.childByName(list.name() + "_empty").as<Label>()->setStyle(style->text);
};

static const LayoutKind listKind("list", [] { return make<CellList>(); },
                                 {{"cell", &CellList::setCell},
                                  {"columns", &ListView::setColumns},
                                  {"gap", &CellList::setGap},
                                  {"well", &CellList::addWell},
                                  {"empty", setEmptyNote},
                                  {"horizontal", [](ListView& list) {
                                     list.setDirection(Direction::Horizontal);
                                   }}});

}  // namespace vyn
