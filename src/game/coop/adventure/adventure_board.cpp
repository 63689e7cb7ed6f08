// The board with all adventures, and the pop-ups at the beginning and the end of one.
#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "game/coop/adventure/adventure_event.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/adventure/adventure_views.h"
#include "game/coop/adventure/defense/adventure_defense.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/AdventureEventType.h"
#include "names/event.h"

namespace vyn {
namespace {

void playAdventureEffect(Node& place, const std::string& name, bool loops) {
  if (const Ref<SpineEffect> effect = createEffect("skeletons/adventure/" + name)) {
    place.addChild(effect);
    effect->setPosition(place.contentSize().width / 2, place.contentSize().height / 2);
    effect->play({}, loops);
  }
}

// One kind of adventure, with the hero whom it is about.
class AdventureCard : public BaseNode {
 public:
  AdventureCard() { loadRes("windows/adventure/card"); }

  // Without a light it is grey.
  void show(int eventId, const Value& info, const char* light) {
    picture("img")->setPicture(tables::adventureEvent->titleBg(eventId));
    picture("title")->setPicture(tables::adventureEvent->titlePic(eventId));
    for (const char* name : {"img", "title"}) setGray(*node(name), !light);
    for (const char* name : {"card_container", "effect"}) node(name)->removeAllChildren();
    if (!light) return;
    playAdventureEffect(*node("effect"), light, true);
    showHero(eventId, info["special_data"]);
  }

 private:
  void showHero(int eventId, const Value& subject) {
    Node& container = *node("card_container");
    if (eventId == AdventureEventType::SUMMON) {
      updateCardContainer(tables::adventureSummon->itemId(subject.toInt()), container);
    } else if (eventId == AdventureEventType::FAVOR) {
      const Ref<Hero> hero = selfPlayer().getHeroByID(subject.integer());
      if (hero) updateCardContainer(*hero, container);
    }
  }
};

// "adventure_event": two cards to a page.
class AdventureEventWindow : public BaseWindow {
  void willOpen(const Value&) override {
    cards_ = {&node("container_left")->add(make<AdventureCard>()),
              &node("container_right")->add(make<AdventureCard>())};
    onTap("btn_left", [this] { turnTo(pageIndex_ - 1); });
    onTap("btn_right", [this] { turnTo(pageIndex_ + 1); });
    for (int change : {event::ADVENTURE_EVENT_FINISH, event::ADVENTURE_EVENT_OCCUR}) {
      listen(change, *this, [this](const Event&) { layout(); });
    }
    listen(event::LOGIN_RELOADED, *this, [this](const Event&) { updateContainer(); });
    layout();
  }

  void layout() { turnTo(1); }
  void turnTo(int page) {
    pageIndex_ = page;
    updateContainer();
  }

  void updateContainer() {
    const std::vector<AdventureEvent::Entry> entries = adventures_.adventureEventInfo;
    const int maxPage = static_cast<int>(entries.size() + 1) / 2;
    setTexts({{"page", format("%'d/%'d", pageIndex_, std::max(maxPage, 1))}});
    setShown({{"btn_left", pageIndex_ > 1}, {"btn_right", pageIndex_ < maxPage}});
    const std::span<const AdventureEvent::Entry> all(entries);
    const size_t first = std::min(cards_.size() * static_cast<size_t>(pageIndex_ - 1), all.size());
    const size_t next = std::min(first + cards_.size(), all.size());
    for (size_t index = first; AdventureCard * card : cards_) {
      card->setVisible(index < next);
      if (index < next) updateContainerContent(*card, all[index]);
      ++index;
    }
    adventures_.markSeen(all.subspan(first, next - first));
    const auto isNew = [this](const auto& entry) { return adventures_.isNew(entry); };
    showRedPoint(*node("btn_right"), std::ranges::any_of(all.subspan(next), isNew));
  }

  void updateContainerContent(AdventureCard& card, const AdventureEvent::Entry& entry) {
    const bool isActive = entry.endTime() > 0;
    card.show(entry.id, entry.event_info, isActive ? "adventure_window_light" : nullptr);
    card.setShown({{"time_plate", isActive}, {"border", isActive}});
    if (!isActive) return;
    card.onTap("border", [this, id = entry.id] { openEvent(id); });
    updateTimeCount(card, entry);
  }

  void updateTimeCount(AdventureCard& card, const AdventureEvent::Entry& entry) {
    const auto timeLeft = [](int64_t seconds) {
      return tr("ACTIVITY_TIME_LIMIT_1") + (seconds > 0 ? secondsToString(seconds) : "00:00:00");
    };
    // The countdown runs on behind an idle card; the next of that kind may have begun by its end.
    const auto ended = [this, id = entry.id, end = entry.endTime()] {
      if (adventures_.getEndTime(id) == end) finish(id);
    };
    card.countdown("time", entry.endTime(), {.format = timeLeft, .ended = ended});
    if (entry.endTime() <= serverTime().getServerTime()) reload();
  }

  // A server whose clock lags may send the same adventure again.
  void reload() {
    constexpr int64_t pause = 5;
    const int64_t now = serverTime().getServerTime();
    if (now < nextReload_) return;
    nextReload_ = now + pause;
    adventures_.reloadAdventureEventInfo(ifOk([this] { updateContainer(); }));
  }

  void finish(int id) {
    adventures_.adventureEventFinish(id);
    layout();
  }

  // Of two finish notices only the last is kept, so a card may be over without the board's knowing.
  void openEvent(int id) {
    adventures_.getAdventureEventInfo(
        id, ifOk([this, id](const Value& reply) { openEventWindow(id, reply["detail"]); },
                 [this, id](const Value& reply) {
                   if (reply["error_code"].toInt() == adventureIsOver) finish(id);
                 }));
  }

  void openEventWindow(int id, const Value& detail) {
    const Value info = adventures_.infoOf(id);
    if (info.empty()) return toast(tr("ADVENTURE_END"));
    const auto open = [&](int kind) {
      openWindow(tables::adventureEvent->windowName(kind), {{"event_info", info}});
    };
    if (detail["room_info"]["table_id"].toInt() == AdventureEventType::DEFENSE) {
      model<AdventureDefense>().updateDefenseTeamInfo(detail);
      open(AdventureEventType::DEFENSE);
    }
    if (!detail["enemy_infos"].empty()) open(AdventureEventType::BATTLE);
    if (id != AdventureEventType::DEFENSE && id != AdventureEventType::BATTLE) open(id);
  }

  AdventureEvent& adventures_ = model<AdventureEvent>();
  std::array<AdventureCard*, 2> cards_{};
  int pageIndex_ = 1;
  int64_t nextReload_ = 0;
};
WINDOW(AdventureEventWindow)

// "adventure_occur": the new adventures of its params, one after the other.
class AdventureOccurWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    events_ = params;
    card_ = &node("event_container")->add(make<AdventureCard>());
    card_->setShown({{"time_plate", false}, {"border", false}});
    onTap("go_on", [this] { showHideEffect(); });
    layout();
  }

  // An adventure may have come while this window closed.
  void didClose(const Value&) override {
    model<AdventureEvent>().handleAdventureEventOccurNotice();
  }

  void layout() {
    if (index_ >= events_.size()) {
      events_ = model<AdventureEvent>().takeOccurred();
      index_ = 0;
      if (events_.empty()) return close();
      dispatchEvent(event::ADVENTURE_EVENT_OCCUR);
    }
    const Value event = events_[index_++];
    card_->show(event["eventId"].toInt(), event["eventInfo"], "adventure_title_bg_light");
    Node& container = *node("event_container");
    container.setVisible(true);
    container.setScale(0);
    container.run(sequence(scaleTo(0.5, 1), delay(2), call([this] {
                             setShown({{"go_on", true}});
                           })));
  }

  void showHideEffect() {
    setShown({{"go_on", false}, {"event_container", false}});
    Node& spark = node("container")->add(make<Node>());
    spark.setContentSize({394, 454});
    spark.setAnchor(0.5f, 0.5f);
    spark.setPosition(node("event_container")->position());
    playAdventureEffect(spark, "zhuzhan02", false);
    spark.run(sequence(moveTo(1.2, {50, 200}), call([this] { layout(); }), removeSelf()));
  }

  Value events_;
  size_t index_ = 0;  // of the next one
  AdventureCard* card_ = nullptr;
};
WINDOW(AdventureOccurWindow)

class AdventureFinishWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addBlockLayer({.takesTouches = false});
    playAdventureEffect(*node("effect"), "adventure_complete_light", false);
    playAdventureEffect(*node("effect"), "adventure-firework", false);
    after(2.5, [this] { close(); });
  }
};
WINDOW(AdventureFinishWindow)

bool areAdventuresUnlocked() {
  return std::ranges::any_of(tables::adventureEvent->getEventTableIds(), [](int id) {
    return selfPlayer().lev >= tables::adventureEvent->level(id);
  });
}

const Registered<HomeButton> adventureButton{
    {.id = "adventure_event",
     .bar = HomeBar::Right,
     .order = 90,
     .text = "ADVENTURE_TITLE",
     .picture = "images/icon/function/adventure.png",
     .isShown = areAdventuresUnlocked,
     .hasNews = [] { return model<AdventureEvent>().hasNew(); }}};

const Registered<ReopenAfterBattle> adventuresAfterBattle{
    {.names = {"adventure_event"}, .open = [](auto&, auto&) { openWindow("adventure_event"); }}};

}  // namespace
}  // namespace vyn
