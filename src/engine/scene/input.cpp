#include "engine/scene/input.h"

#include <algorithm>
#include <cmath>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/scene/director.h"
#include "engine/scene/edit_box.h"

namespace engine {

Input& input() { return singleton<Input>(); }

// The hit test: finds the nodes that a touch is offered to, front to back.
class NodesUnderTouch {
 public:
  NodesUnderTouch(Scene& scene, Point point) : point_(point) {
    visit(scene, 0, false);
    std::ranges::stable_sort(found_,
                             [](const Found& a, const Found& b) { return a.layer > b.layer; });
    sendBehindOthers();
  }

  std::vector<Ref<Node>> nodes() const {
    std::vector<Ref<Node>> nodes;
    for (const Found& found : found_) {
      if (found.isUnderPoint) nodes.push_back(found.node);
    }
    return nodes;
  }

  // Whether a touch that the node takes is kept from those behind it.
  static bool swallows(const Node& node) {
    const TouchArea& area = *node.touchArea();
    return area.swallow_.value_or(area.own_ || !area.listeners_.empty());
  }

 private:
  struct Found {
    Ref<Node> node;
    int layer;
    bool isUnderPoint;
  };

  void visit(Node& node, int layer, bool isClipped) {
    if (!node.visible()) return;
    const TouchArea* area = node.touchArea();
    if (area && area->filter_ && !passesFilter(node)) return;
    if (node.globalZ() > 0) {  // drawn above all, and not clipped there
      layer = node.globalZ();
      isClipped = false;
    }
    const auto& children = node.children();
    const bool clipsChildren = isClipped || (!children.empty() && !node.reaches(point_));
    // A filter may take nodes away while we walk, so every step looks at what is there now.
    size_t i = children.size();
    auto visitWhile = [&](auto isInFront) {
      for (; i > 0; --i) {
        if (i > children.size()) continue;
        Node& child = *children[i - 1];
        if (!isInFront(child)) return;
        visit(child, layer, clipsChildren);
      }
    };
    visitWhile([](const Node& child) { return child.z() >= 0; });
    if (area && (area->isEnabled() || area->othersWait_)) {
      const bool isUnderPoint = area->isEnabled() && !isClipped && area->contains(point_);
      found_.push_back({node, layer, isUnderPoint});
    }
    visitWhile([](const Node&) { return true; });
  }

  bool passesFilter(Node& node) {
    for (Ref<Node> above = node; above; above = above->parent()) path_.push_back(above);
    bool passes = true;
    const auto filter = node.touchArea()->filter_;
    fenced("a touch filter", [&] { passes = filter(point_); });
    return passes;
  }

  // Moves the nodes that take their turn after another one right behind it.
  void sendBehindOthers() {
    const auto all = found_;
    for (const Found& one : all) {
      const Ref<Node> other = one.node->touchArea()->turnAfter_.lock();
      if (!other) continue;
      const auto from = find(*one.node), to = find(*other);
      if (to == found_.end()) continue;
      if (from < to) std::rotate(from, from + 1, to + 1);
      if (from > to) std::rotate(to + 1, from, from + 1);
    }
  }

  std::vector<Found>::iterator find(const Node& node) {
    return std::ranges::find_if(found_, [&](const Found& found) { return found.node == &node; });
  }

  Point point_;
  std::vector<Found> found_;
  std::vector<Ref<Node>> path_;  // kept alive, as a filter may remove them while we walk there
};

namespace {

constexpr double doubleTap = 0.35;  // seconds from one lift to the next touch
constexpr float reach = 40;         // units between the two

bool isAbove(const Node& above, const Node& node) {
  for (Ref<Node> parent = node.parent(); parent; parent = parent->parent()) {
    if (parent == &above) return true;
  }
  return false;
}

bool canBeTouched(const Node& node) {
  return node.isRunning() && node.isShown() && node.touchArea()->isEnabled();
}

}  // namespace

Input::~Input() {
  for (const auto& contact : contacts_) {
    for (const auto& claim : contact->claims) claim->node->touchArea()->touched_ = false;
  }
}

void Input::touchBegan(int finger, Point point) {
  touchCancelled(finger);  // in case its end was never reported
  auto contact = std::make_shared<Contact>();
  contact->touch.finger = finger;
  contact->touch.point = contact->touch.previous = contact->touch.start = point;
  // Keys have no accidental double taps: pressing one again is meant.
  contact->isEarly = change_.running() || (finger != ofKeys && isAccidental(point));
  contacts_.push_back(contact);
  if (!watch_.running()) {
    watch_ = scheduler().eachFrame(*this, [this](double) { cancelUnreachable(); });
  }
  if (contact->isEarly) return;
  const Ref<EditBox> box = edited();
  contact->hasEndedTyping = box && !box->touch().contains(point);
  if (contact->hasEndedTyping) edit(nullptr);
  begin(*contact);
}

void Input::begin(Contact& contact) {
  contact.hasBegun = true;
  const Ref<Scene> scene = director().runningScene();
  if (!scene) return;

  Ref<Node> swallower;
  for (const Ref<Node>& node : NodesUnderTouch(*scene, contact.touch.point).nodes()) {
    if (contact.isOver || contact.isTakenOver) return;
    if (!canBeTouched(*node)) continue;  // a listener in front has hidden or disabled it
    if (swallower && !(node->touchArea()->followsChildren_ && isAbove(*node, *swallower))) continue;
    if (!offer(contact, node)) continue;
    if (!swallower) contact.waits = meaningOfTap_(*node).waits;
    swallower = node;
  }
}

void Input::noteScreenChange(double seconds, bool bringsNew) {
  if (bringsNew) lastLift_.meaning.kind = TapKind::Other;
  if (seconds > 0) change_ = scheduler().once(seconds, *this, [] {});
  holdLastPlace();
}

void Input::noteContentChange(const Node& node) {
  const auto isThere = [&](const Weak<Node>& tapped) { return tapped.lock() == &node; };
  if (std::ranges::none_of(lastLift_.nodes, isThere)) return;
  constexpr double glance = 0.15;  // seconds, to see what a slow reply has changed
  holdLastPlace(glance);
}

void Input::holdLastPlace(double atLeast) {
  const double now = clock().seconds();
  // A player who keeps tapping while a reply is awaited needs a moment to see what it has brought.
  if (lastLift_.meaning.waits) atLeast = doubleTap;
  std::erase_if(held_, [now](const Hold& hold) { return hold.until <= now; });
  held_.push_back({lastLift_.point, std::max(lastLift_.seconds + doubleTap, now + atLeast)});
}

bool Input::isAccidental(Point point) const {
  const double now = clock().seconds();
  const auto isNear = [point](Point other) { return (point - other).length() < reach; };
  const bool isHeld = std::ranges::any_of(
      held_, [&](const Hold& hold) { return now < hold.until && isNear(hold.point); });
  const bool isDoubleTap = now < lastLift_.seconds + doubleTap && isNear(lastLift_.point);
  if (!isHeld && !isDoubleTap) return false;
  const TapMeaning tap = meaningAt(point);
  return (isHeld || isOtherButton(tap)) && !isMeant(tap);
}

TapMeaning Input::meaningAt(Point point) const {
  const Ref<Scene> scene = director().runningScene();
  if (!scene) return {};
  const std::vector<Ref<Node>> nodes = NodesUnderTouch(*scene, point).nodes();
  const auto front = std::ranges::find_if(nodes, [](const Ref<Node>& node) {
    return canBeTouched(*node) && NodesUnderTouch::swallows(*node);
  });
  return front == nodes.end() ? TapMeaning() : meaningOfTap_(**front);
}

// Another button may have come where the tapped one was: "Withdraw" for "Apply".
bool Input::isOtherButton(const TapMeaning& tap) const {
  const std::string& before = lastLift_.meaning.words;
  if (before.empty() || tap.words == before) return false;
  const Ref<Node> tapped = lastLift_.nodes.front().lock();
  return !tapped || !tapped->isRunning() || !tapped->isShown();
}

bool Input::isMeant(const TapMeaning& tap) const {
  // After closing what one claim has brought, the player may claim the next thing at once.
  const TapKind last = lastLift_.meaning.kind;
  return tap.kind != TapKind::Other && (last == TapKind::LeadsBack || last == tap.kind);
}

void Input::wheelTurned(Point point, float steps) {
  const Ref<Scene> scene = director().runningScene();
  if (!scene) return;
  for (const Ref<Node>& node : NodesUnderTouch(*scene, point).nodes()) {
    for (Ref<Node> above = node; above; above = above->parent()) {
      const TouchArea* area = above->touchArea();
      if (!area || !area->wheel_) continue;
      const auto turn = area->wheel_;
      fenced("the mouse wheel", [&] { turn(steps); });
      return;
    }
    if (NodesUnderTouch::swallows(*node)) return;
  }
}

bool Input::offer(Contact& contact, const Ref<Node>& node) {
  TouchArea& area = *node->touchArea();
  std::vector<Ref<TouchListener>> listeners = area.listeners_;
  if (area.own_) listeners.insert(listeners.begin(), area.own_);
  if (listeners.empty()) return area.swallow_.value_or(false);
  const bool mayHear = !contact.isEarly || area.wheel_;
  if (area.touched_ || !mayHear) return area.swallow_.value_or(true);

  auto claim = std::make_shared<Claim>(Claim{node, std::move(listeners)});
  contact.claims.push_back(claim);
  area.touched_ = true;
  area.showPressed(true);
  return report(contact, claim, Touch::Phase::Began) && area.swallow_.value_or(true);
}

bool Input::report(Contact& contact, const std::shared_ptr<Claim>& claim, Touch::Phase phase) {
  bool isTaken = false, isTakenOver = false;
  const auto listeners = claim->listeners;
  for (const Ref<TouchListener>& listener : listeners) {
    const auto& present = claim->listeners;
    if (std::ranges::find(present, listener) == present.end()) break;  // cancelled
    Touch touch = contact.touch;
    touch.phase = phase;
    touch.area_ = claim->node->touchArea();
    fenced("a touch", [&] { listener->hear(touch); });
    if (touch.passed_) std::erase(claim->listeners, listener);
    isTaken |= !touch.passed_;
    isTakenOver |= touch.takenOver_;
  }
  if (claim->listeners.empty()) end(contact, *claim);
  if (isTakenOver) {
    contact.isTakenOver = true;
    const auto claims = contact.claims;
    for (const auto& other : claims) {
      if (other != claim) cancel(contact, other);
    }
  }
  return isTaken;
}

void Input::end(Contact& contact, Claim& claim) {
  if (claim.isOver) return;
  claim.isOver = true;
  std::erase_if(contact.claims, [&](const auto& one) { return one.get() == &claim; });
  TouchArea& area = *claim.node->touchArea();
  area.touched_ = false;
  area.showPressed(false);
}

void Input::cancel(Contact& contact, std::shared_ptr<Claim> claim) {
  if (claim->isOver) return;
  end(contact, *claim);
  const auto last = std::make_shared<Claim>(*claim);
  claim->listeners.clear();
  report(contact, last, Touch::Phase::Cancelled);
}

void Input::touchMoved(int finger, Point point) {
  const auto contact = this->contact(finger);
  if (!contact) return;
  if (!contact->hasBegun && !change_.running()) begin(*contact);
  cancelUnreachable();
  Touch& touch = contact->touch;
  touch.previous = std::exchange(touch.point, point);
  const Point way = point - touch.start;
  touch.reach = {std::max(touch.reach.x, std::abs(way.x)),
                 std::max(touch.reach.y, std::abs(way.y))};
  const auto claims = contact->claims;
  for (const auto& claim : claims) {
    if (!claim->isOver) report(*contact, claim, Touch::Phase::Moved);
  }
}

void Input::touchEnded(int finger, Point point) {
  const auto contact = this->contact(finger);
  if (!contact) return;
  if (finger != ofKeys && !contact->isEarly) noteLift(*contact, point);
  hasEndedTyping_ = contact->hasEndedTyping;
  if (point != contact->touch.point) touchMoved(finger, point);
  cancelUnreachable();
  while (!contact->claims.empty()) {
    const auto claim = contact->claims.front();
    end(*contact, *claim);
    report(*contact, claim, Touch::Phase::Ended);
  }
  forget(contact);
}

void Input::noteLift(const Contact& contact, Point point) {
  const bool isThereAgain = (point - lastLift_.point).length() < reach;
  lastLift_.point = point;
  lastLift_.seconds = clock().seconds();
  if (!contact.claims.empty() || !isThereAgain) {
    lastLift_.nodes.clear();
    lastLift_.meaning = {};
  }
  // Taps during a wait for a reply reach no button, so the words of the button tapped before are
  // kept. Any other tap replaces them.
  if (!contact.waits) lastLift_.meaning.words.clear();
  lastLift_.meaning.waits = contact.waits;
  for (const auto& claim : contact.claims) {
    lastLift_.nodes.emplace_back(claim->node);
    const TapMeaning tap = meaningOfTap_(*claim->node);
    lastLift_.meaning.kind = std::max(lastLift_.meaning.kind, tap.kind);
    lastLift_.meaning.words += tap.words;
  }
}

void Input::touchCancelled(int finger) {
  const auto contact = this->contact(finger);
  if (!contact) return;
  while (!contact->claims.empty()) cancel(*contact, contact->claims.front());
  forget(contact);
}

void Input::cancelAllTouches() {
  while (!contacts_.empty()) touchCancelled(contacts_.back()->touch.finger);
}

void Input::cancelWhere(const std::function<bool(const Node&)>& isMeant) {
  const auto contacts = contacts_;
  for (const auto& contact : contacts) {
    const auto claims = contact->claims;
    for (const auto& claim : claims) {
      if (isMeant(*claim->node)) cancel(*contact, claim);
    }
  }
}

void Input::cancelUnreachable() {
  cancelWhere([](const Node& node) { return !canBeTouched(node); });
}

std::shared_ptr<Input::Contact> Input::contact(int finger) const {
  for (const auto& contact : contacts_) {
    if (contact->touch.finger == finger) return contact;
  }
  return nullptr;
}

void Input::forget(const std::shared_ptr<Contact>& contact) {
  contact->isOver = true;
  std::erase(contacts_, contact);
  if (contacts_.empty()) watch_.cancel();
}

}  // namespace engine
