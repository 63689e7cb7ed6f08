#include "base/widgets/tab_bar.h"

#include "base/models/events.h"
#include "base/requests/backend.h"
#include "base/widgets/line_gap.h"
#include "engine/scene/layout_kind.h"
#include "names/event.h"

namespace vyn {

static constexpr Color outline{43, 36, 64, 255};

// Titles of different sizes look untidy. One that is much too long shrinks alone.
static void shareFontSize(const std::vector<Ref<Button>>& tabs, float usual) {
  float size = usual;
  for (const Ref<Button>& tab : tabs) size = std::min(size, tab->title().drawnFontSize());
  size = std::max(size, 18.f);
  for (const Ref<Button>& tab : tabs) tab->title().setFontSize(size);
}

void TabBar::setTabs(const std::vector<std::string>& titles,
                     std::function<void(size_t tab)> choose) {
  choose_.set(*this, std::move(choose));
  chosen_.reset();
  tabs_.clear();
  // A row lower than its tabs would cut their frames.
  if (direction() == Direction::Horizontal) {
    look.size.height = std::min(look.size.height, contentSize().height);
  }
  for (size_t i = 0; i < titles.size(); ++i) {
    Ref<Button> tab = make<Button>(look.normal, look.chosen, look.disabled);
    tab->setSlice(24, 24, 24, 24);
    tab->setContentSize(look.size);
    tab->title().setFontSize(look.fontSize);
    tab->title().setOutline(outline, 2);
    tab->title().setTextColor(look.color);
    tab->title().setShrinkWidth(look.size.width - 20);
    tab->setTitle(titles[i]);
    tab->setName(titles[i]);
    tabs_.push_back(std::move(tab));
  }
  shareFontSize(tabs_, look.fontSize);
  arrange();
}

void TabBar::arrange() {
  clear();
  const auto shown = std::ranges::count_if(tabs_, [](const auto& tab) { return tab->visible(); });
  const float gap =
      lineGap(along(contentSize()), static_cast<size_t>(shown), along(look.size), look.gap);
  for (size_t i = 0; i < tabs_.size(); ++i) {
    const Ref<Button>& tab = tabs_[i];
    if (!tab->visible()) continue;
    // Each time, since clearing the list has ended the tab's listeners.
    tab->onTap([this, i] { choose(i); }, {.sound = "ui_button_click"});
    Ref<Node> place = make<Node>();
    place->setContentSize({look.size.width + gap, look.size.height + gap});
    place->addChild(tab);
    tab->setPosition({place->contentSize().width / 2, place->contentSize().height / 2});
    push(place);
  }
}

void TabBar::setLoader(std::function<void(size_t tab, Done loaded)> load) {
  load_ = std::move(load);
  listen(event::OUTDATED, *this, [this](const Event&) {
    if (isFirstAwaited_) backend().askQuietly([this] { choose(asked_); });
  });
}

void TabBar::choose(size_t tab) {
  if (mayChoose_ && !mayChoose_(tab)) return;
  asked_ = tab;
  const auto turn = [this, tab] {
    if (asked_ != tab) return;
    isFirstAwaited_ = false;
    highlight(tab);
    choose_(tab);
  };
  if (!load_) return turn();
  isFirstAwaited_ = chosen_.value_or(tab) == tab;
  load_(tab, doneIfOk(*this, turn));
}

void TabBar::highlight(size_t tab) {
  chosen_ = tab;
  for (size_t i = 0; i < tabs_.size(); ++i) {
    tabs_[i]->setHighlighted(i == tab);
    tabs_[i]->title().setTextColor(i == tab ? look.chosenColor : look.color);
    tabs_[i]->title().setOutline(outline, i == tab ? 0 : 2);
  }
}

Button& TabBar::tab(size_t tab) const {
  if (tab >= tabs_.size()) {
    throw Error(name() + ": there is no tab " + std::to_string(tab + 1) + ", only " +
                std::to_string(tabs_.size()));
  }
  return *tabs_[tab];
}

void TabBar::setTabVisible(size_t tab, bool visible) {
  tabs_.at(tab)->setVisible(visible);
  arrange();
}

static const LayoutKind tabsKind(
    "tabs", [] { return make<TabBar>(); },
    {{"horizontal", [](TabBar& tabs) { tabs.setDirection(Direction::Horizontal); }},
     {"font", [](TabBar& tabs, float size) { tabs.look.fontSize = size; }},
     {"gap", [](TabBar& tabs, float gap) { tabs.look.gap = gap; }},
     {"tab_size", [](TabBar& tabs, Size size) { tabs.look.size = size; }}});

}  // namespace vyn
