#include "engine/widgets/list_view.h"

#include <algorithm>

#include "engine/core/fence.h"
#include "engine/scene/input.h"
#include "engine/scene/touch.h"

namespace engine {

void ListView::setRows(ListRows rows) {
  clear();
  rows_ = std::move(rows);
  reload();
}

void ListView::replaceRows(ListRows rows) {
  if (isFilling_) {  // a row asks for it while it is filled
    after(0, [this, rows = std::move(rows)] { replaceRows(rows); });
    return;
  }
  letGoOfRows();
  pushed_.clear();
  rows_ = std::move(rows);
  refresh();
}

void ListView::setColumns(int columns) {
  columns_ = static_cast<size_t>(std::max(1, columns));
  refresh();
}

void ListView::reload() {
  scrollTo(0);
  refresh();
}

void ListView::refresh() { refreshFrom(0); }

static size_t countOf(const auto& lines) {
  return lines.empty() ? 0 : lines.back().first + lines.back().count;
}

void ListView::refreshFrom(size_t line) {
  if (isFilling_) {  // a row asks for it while it is filled
    after(0, [this] { refresh(); });
    return;
  }
  shownBefore_ = std::exchange(shown_, {});
  const size_t countBefore = countOf(lines_);
  measureFrom(line);
  const size_t count = countOf(lines_);
  if (count > 0 && count < countBefore) input().noteContentChange(*this);
  setLength(lines_.empty() ? 0 : lines_.back().start + lines_.back().length);
  for (const auto& [index, entry] : std::exchange(shownBefore_, {})) {
    if (!isShown(entry.node)) takeOut(entry);
  }
}

void ListView::measureFrom(size_t line) {
  const size_t first = line > 0 ? lines_[line].first : 0;
  const size_t count = rows_.count ? rows_.count() : 0;
  lines_.resize(line);
  for (size_t i = first; i < count; ++i) {
    const bool isTitle = rows_.isTitle && rows_.isTitle(i);
    if (lines_.empty() || isTitle || lines_.back().isTitle || lines_.back().count == columns_) {
      const float start = lines_.empty() ? 0 : lines_.back().start + lines_.back().length;
      lines_.push_back({start, 0, i, 0, isTitle});
    }
    lines_.back().length = std::max(lines_.back().length, rows_.length(i));
    ++lines_.back().count;
  }
}

void ListView::update() {
  ScrollView::update();
  if (isFilling_) {
    after(0, [this] { showRows(); });
  } else {
    showRows();
  }
}

void ListView::showRows() {
  const float top = scrolled(), bottom = top + along(contentSize());
  const auto first = std::partition_point(lines_.begin(), lines_.end(), [&](const Line& line) {
    return line.start + line.length <= top;
  });
  const auto last = std::partition_point(first, lines_.end(),
                                         [&](const Line& line) { return line.start < bottom; });
  const size_t from = first == last ? 0 : first->first;
  const size_t to = first == last ? 0 : std::prev(last)->first + std::prev(last)->count;

  std::erase_if(shown_, [&](const auto& shown) {
    const bool isOut = shown.first < from || shown.first >= to;
    if (isOut) takeOut(shown.second);
    return isOut;
  });
  isFilling_ = true;
  for (auto line = first; line != last; ++line) {
    for (size_t i = line->first; i < line->first + line->count; ++i) {
      if (!shown_.contains(i)) fill(*line, i);
    }
  }
  isFilling_ = false;
}

void ListView::fill(const Line& line, size_t index) {
  const Ref<Node> used = takeUsed(index, line.isTitle);
  Ref<Node> node;
  fenced("a row of a list", [&] { node = rows_.fill(index, used); });
  if (used && node != used) content().removeChild(*used);
  // An entry that failed stays empty, or it would fail in each frame.
  shown_[index] = {node, line.isTitle};
  if (!node) return;
  if (node->parent() != &content()) addChild(node);
  place(*node, line, index);
}

Ref<Node> ListView::takeUsed(size_t index, bool isTitle) {
  if (rows_.areLent) return {};
  const auto before = shownBefore_.find(index);
  if (before != shownBefore_.end() && before->second.isTitle == isTitle) {
    return shownBefore_.extract(before).mapped().node;
  }
  auto& used = used_[isTitle];
  if (used.empty()) return {};
  const Ref<Node> node = used.back();
  used.pop_back();
  return node;
}

void ListView::place(Node& node, const Line& line, size_t index) const {
  const float breadth = across(contentSize());
  const float part = line.isTitle ? breadth : breadth / static_cast<float>(columns_);
  const float start = part * static_cast<float>(index - line.first);
  const Rect space = direction() == Direction::Vertical
                         ? Rect{start, length() - line.start - line.length, part, line.length}
                         : Rect{line.start, breadth - start - part, line.length, part};
  if (node.contentSize() == Size()) node.setContentSize({space.width, space.height});
  // Where its middle would be if it weren't pressed.
  const TouchArea* touch = node.touchArea();
  const Point scale = touch ? touch->restingScale() : Point{node.scaleX(), node.scaleY()};
  const Size size = node.contentSize();
  node.setPosition(space.middle().x + (node.anchor().x - 0.5f) * size.width * scale.x,
                   space.middle().y + (node.anchor().y - 0.5f) * size.height * scale.y);
}

void ListView::takeOut(const Entry& entry) {
  if (!entry.node) return;
  content().removeChild(*entry.node, false);
  if (!rows_.areLent) used_[entry.isTitle].push_back(entry.node);
}

bool ListView::isShown(const Ref<Node>& node) const {
  return std::ranges::any_of(shown_, [&](const auto& shown) { return shown.second.node == node; });
}

void ListView::push(Ref<Node> row) {
  if (pushed_.empty()) {
    setRows({.count = [this] { return pushed_.size(); },
             .length =
                 [this](size_t index) {
                   const Rect bounds = pushed_[index]->bounds();
                   return along({bounds.width, bounds.height});
                 },
             .fill = [this](size_t index, const Ref<Node>&) { return pushed_[index]; },
             .areLent = true});
  }
  pushed_.push_back(std::move(row));
  refreshFrom(lines_.empty() ? 0 : lines_.size() - 1);
}

void ListView::clear() {
  letGoOfRows();
  pushed_.clear();
  rows_ = {};
  refresh();
}

void ListView::letGoOfRows() {
  for (const auto& [index, entry] : std::exchange(shown_, {})) takeOut(entry);
  for (auto& used : used_) {
    for (const Ref<Node>& node : std::exchange(used, {})) node->onCleanup();
  }
  for (const Ref<Node>& row : pushed_) row->onCleanup();
}

float ListView::startOf(size_t index) const {
  const auto next = std::partition_point(lines_.begin(), lines_.end(),
                                         [&](const Line& line) { return line.first <= index; });
  return next == lines_.begin() ? 0 : std::prev(next)->start;
}

Ref<Node> ListView::shown(size_t index) const {
  const auto found = shown_.find(index);
  return found == shown_.end() ? Ref<Node>() : found->second.node;
}

// When it only grows longer or shorter, what it shows moves and isn't filled again.
void ListView::setContentSize(Size size) {
  const bool isAsBroad = across(size) == across(contentSize());
  ScrollView::setContentSize(size);
  const size_t count = rows_.count ? rows_.count() : 0;
  if (!isAsBroad || isFilling_ || count != countOf(lines_)) return refresh();
  measureFrom(0);
  setLength(lines_.empty() ? 0 : lines_.back().start + lines_.back().length);
  for (const Line& line : lines_) {
    for (size_t i = line.first; i < line.first + line.count; ++i) {
      if (const Ref<Node> node = shown(i)) place(*node, line, i);
    }
  }
}

void ListView::onEnter() {
  ScrollView::onEnter();
  showRows();
}

void ListView::onCleanup() {
  letGoOfRows();
  ScrollView::onCleanup();
}

}  // namespace engine
