#include "walks/life/search.h"

#include <regex>

#include "base/data/lists.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "engine/widgets/scroll_view.h"
#include "walks/finger.h"

namespace vyn {
namespace {

bool isClaim(const Control& control) {
  static const std::regex claim(
      "(Claim|Accept)( all)?|Free|Sign in|Drink|Free \\| Summon!|.+ \\| New");
  return std::regex_match(control.words, claim);
}

bool leadsBack(const Control& control) {
  const std::string name = control.name();
  return contains(name, "close") || contains(name, "return") || name == "back";
}

// The same for a control and its neighbours, such as other tabs or the cells of a list.
std::string rowOf(const Control& control) {
  return withoutNumbers(control.place.substr(0, control.place.rfind('/')));
}

// With the position, since the rows of a list have the same names.
std::string spotOf(const Control& control) {
  constexpr float step = 40;
  const Point middle = control.node->worldBounds().middle();
  return format("%s %d %d", control.place, static_cast<int>(middle.x / step),
                static_cast<int>(middle.y / step));
}

// Something in each box that is empty.
void write(const std::vector<Control>& controls) {
  for (const Control& control : controls) {
    const Ref<EditBox> box = control.node.as<EditBox>();
    if (!box || !box->text().empty()) continue;
    box->edit();
    input().textEntered(input().keyboard()->numbers ? "2" : "Well met!");
    input().edit({});
  }
}

}  // namespace

int Search::max() const { return care_ == Care::Thorough ? 100 : 25; }

bool Search::isWhole() const {
  return deeds_ == 0 && std::ranges::all_of(leads_, [this](const auto& lead) {
           return lead.second == 0 || tapped_.count("leads", lead.first) > 0;
         });
}
bool Search::isOver() const { return deeds_ == 0 || deeds_ == max(); }

std::set<std::string> Search::remainingMarks() const {
  std::set<std::string> all;
  for (const auto& [window, marks] : lit_) all.insert(marks.begin(), marks.end());
  return all;
}

void Search::look(const Control& entrance) {
  constexpr int maxReturns = 100;  // to a window that doesn't let go
  tapped_.forget("scrolled");
  tapped_.forget("left");
  player_.answerAll();
  findLeads(entrance);
  for (deeds_ = 0; deeds_ < max();) {
    player_.answerAll();
    const Ref<BaseWindow> front = frontWindow();
    if (!front) return;
    seeWhatHasCome(*front);
    const std::vector<Control> controls = controlsOf(*front);
    if (care_ == Care::Thorough) write(controls);
    if (const std::optional<Control> control = next(controls, front->name())) {
      ++deeds_;
      take(*control, front);
      continue;
    }
    for (const Control& control : controls) {
      if (control.isMarked) lit_[front->name()].insert(control.told());
    }
    if (scrollOn(*front)) continue;
    if (openedWindows().size() == 1 || tapped_.add("left", front->name()) > maxReturns) return;
    player_.stepBack();
  }
}

std::optional<Control> Search::next(const std::vector<Control>& controls,
                                    const std::string& window) {
  constexpr int maxClaims = 8, maxOfMark = 2;
  const std::string& door = doors_[window];  // the same page may be about another hero
  for (const Control& control : controls) {
    if (!isClaim(control) || player_.wasRefused(control)) continue;
    if (tapped_.add("claims", control.place) <= maxClaims) return control;
  }
  for (const Control& control : controls) {
    if (!control.isMarked || leadsBack(control)) continue;
    if (tapped_.add("marks", door + spotOf(control)) <= maxOfMark) return control;
  }
  for (const Control& control : controls) {
    if (isOnTrail(control, door) || isNewInLife(control, window)) return control;
  }
  return knownDoor(controls, window);
}

bool Search::isOnTrail(const Control& control, const std::string& door) {
  const std::string lead = door + control.told();
  return leads_.contains(lead) && tapped_.isNew("leads", lead);
}

bool Search::isNewInLife(const Control& control, const std::string& window) const {
  return care_ == Care::Curious && !player_.manner.isShy && !leadsBack(control) &&
         !isDestructive(control.words) && !player_.wasRefused(control) &&
         player_.memory.isNew("curious", window + "/" + control.name());
}

// A door that was opened before: there may be more behind it now.
std::optional<Control> Search::knownDoor(const std::vector<Control>& controls,
                                         const std::string& window) {
  constexpr int maxDoors = 2;
  if (care_ != Care::Curious || tapped_.count("doors", window) >= maxDoors) return {};
  std::vector<Control> doors;
  for (const Control& control : controls) {
    const std::string name = window + "/" + control.name();
    if (player_.memory.count("doors", name) > 0 && !isDestructive(control.words))
      doors.push_back(control);
  }
  if (doors.empty()) return {};
  tapped_.add("doors", window);
  return doors[player_.anyOf(doors.size())];
}

void Search::take(const Control& control, const Ref<BaseWindow>& front) {
  lit_[front->name()].clear();
  last_ = {doors_[front->name()] + control.told(), front->name(), withoutTimes(wordsOn(*front)),
           control.node};
  const bool isLit = isActionable(*control.node);
  player_.tapAndAnswer(control, isClaim(control) ? Doing::Claims : Doing::Taps);
  // A wheel turns until its button is lit again.
  constexpr int patience = 16;
  for (int i = 0; i < patience && isLit && !isActionable(*control.node); ++i) {
    player_.wait(0.5);
  }
  // What was refused may open one day.
  const std::string name = front->name() + "/" + control.name();
  if (player_.wasRefused(control)) player_.memory.forget("curious", name);
  const Ref<BaseWindow> now = frontWindow();
  if (now && now != front) {
    const bool isAbove = isInTable(openedWindows(), front);
    if (isAbove) player_.memory.set("doors", name, 1);
    doors_[now->name()] = control.told();
    lit_[now->name()].clear();
  }
  findLeads(control);
}

// A button that has brought something new may be tapped again, but a tab is chosen only once.
void Search::seeWhatHasCome(const BaseWindow& front) {
  constexpr int maxTurns = 12;
  if (last_.window != front.name()) return;
  const Taken taken = std::exchange(last_, {});
  const bool isNews = withoutTimes(wordsOn(front)) != taken.words;
  const bool goesOn = isNews && taken.node->isShown() && isActionable(*taken.node);
  if (goesOn && tapped_.add("turns", taken.lead) < maxTurns) tapped_.forget("leads", taken.lead);
}

// Where a trail of marks ends, all that is there gets tapped, and then what that brings; but not
// the neighbours in a list, the bars around a page, or what only explains.
void Search::findLeads(const Control& last) {
  constexpr int farthest = 2;
  const Ref<BaseWindow> front = frontWindow();
  if (care_ != Care::Thorough || !front) return;
  const std::string& door = doors_[front->name()];
  const int distance = last.isMarked ? 1 : leads_[door + last.told()] + 1;
  if (distance > farthest) return;
  std::map<std::string, int> found;
  for (const Control& control : controlsOf(*front)) {
    const bool isBar = contains(control.place, "_sidebar");
    const bool isNeighbour = rowOf(control) == rowOf(last);
    const bool isIcon = control.name().starts_with("reward_");
    if (isBar || isNeighbour || isIcon || leadsBack(control) || isDestructive(control.words))
      continue;
    if (player_.wasRefused(control)) continue;
    if (control.isMarked || isClaim(control)) return;
    found.emplace(door + control.told(), distance);
  }
  leads_.merge(found);
}

bool Search::scrollOn(const Node& node) {
  constexpr int maxPages = 12;
  for (const Ref<Node>& child : node.children()) {
    if (!child->visible()) continue;
    const Ref<ScrollView> view = child.as<ScrollView>();
    if (view && tapped_.add("scrolled", pathOf(*view)) <= maxPages) {
      const float before = view->scrolled();
      const Size size = view->contentSize();
      const float page = view->direction() == Direction::Vertical ? size.height : size.width;
      view->dragTo(before + 0.8f * page);
      if (std::abs(view->scrolled() - before) > 4) return true;
    }
    if (scrollOn(*child)) return true;
  }
  return false;
}

}  // namespace vyn
