#include "base/figures/hero_animation.h"
#include "base/tables/gift.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/RuleStyle.h"

// Five Blessings: a mission for each, and a bag for all of them.
namespace vyn {
namespace {

constexpr int blessings = 5, bag = 6;  // the award ids

int giftOfBag() { return tables::misc->getValue("activity_newyear_blessing_reward").toInt(); }

// -- The activity. Its details hold mission_count, is_award, special_fu (the card that stands for
// any blessing) and state, how many there are with it.

class Blessings : public EventModel {
 public:
  Blessings() : EventModel(Activities::Wufu) {}

  int64_t count(int blessing) const {
    return entryAt(details()["mission_count"], blessing).integer();
  }
  // An award that the server doesn't mention counts as claimed.
  bool isClaimed(int award) const {
    return !hasValue(fieldAt(details(), "is_award." + std::to_string(award)), 0);
  }
  bool isReached(int blessing) const {
    return !isClaimed(blessing) && count(blessing) >= tables::activityWufu->num(blessing);
  }
  Detail<int> state{*this, "state"}, universalCard{*this, "special_fu"};
};
MODEL(Blessings)

AwardSteps blessingSteps(const ActivityFacts& facts) {
  const NewYearBlessingMissionTable& table = *tables::activityWufu;
  AwardSteps steps;
  for (int id : table.ids()) {
    steps.push_back({.id = id,
                     .shop = "activity_wufu",
                     .text = table.name(id),
                     .gifts = {table.gift(id)},
                     .progress = entryAt(facts["mission_count"], id),
                     .target = table.num(id),
                     .counter = "is_award." + std::to_string(id)});
  }
  steps.push_back({.id = bag,
                   .shop = "activity_wufu",
                   .text = tr("BLESSING_BAG"),
                   .gifts = {giftOfBag()},
                   .progress = facts["state"],
                   .target = blessings,
                   .counter = "is_award." + std::to_string(bag)});
  return steps;
}

std::string progressOfBag(int state) {
  return tr("ACTIVITY_WUFU_TEXT_2", std::min(state, blessings), blessings);
}

std::vector<ActivityCount> deedsThatBless() {
  const NewYearBlessingMissionTable& table = *tables::activityWufu;
  std::vector<ActivityCount> counts;
  for (int id : table.ids()) {
    counts.push_back({.place = "mission_count." + std::to_string(id),
                      .deed = table.goal.deed(id),
                      .kind = table.goal.kind(id),
                      .id = table.goal.id(id),
                      .max = table.num(id)});
  }
  return counts;
}

const Registered<Activity> newYear{
    {.id = Activities::Wufu,
     .details = {{"mission_count", Value::list()}, {"special_fu", 0}},
     .countsOfTable = deedsThatBless,
     .steps = blessingSteps,
     .entries = {{.text = "BLESSING_CARDS", .feature = "activity_wufu"}},
     .status = [](const Value& details) {
       const Value& state = details["state"];
       return state.isNothing() ? "" : progressOfBag(state.toInt());
     }}};

// -- "activity_wufu": the cards and the bag

class ActivityWufuMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
    follow(event_);
    for (int blessing = 1; blessing <= blessings; ++blessing) addCard(blessing);
    onTap("btn_rule", [this] {
      openWindow("new_text_rule", {{"title_name", "ACTIVITY_NEWYEAR_BLESSING_RULE_TITLE"},
                                   {"rule", "ACTIVITY_NEWYEAR_BLESSING_RULE_TEXT"},
                                   {"style", RuleStyle::YELLOW}});
    });
    onTap("icon_wanneng", [this] {
      const int tip = event_.universalCard() == 0 ? 1 : 2;
      toast(tr("ACTIVITY_NEWYEAR_BLESSING_TIP" + std::to_string(tip)));
    });
    addTips(*node("icon_bag"), "fourth_anni_gift_tip", {{"gift_id", giftOfBag()}}, [this] {
      if (event_.state() >= blessings) event_.claim(bag);
    });
  }

  void addCard(int blessing) {
    const Ref<BaseNode> card = make<BaseNode>();
    card->loadRes("windows/activities/1214/blessing");
    card->picture("ground")->setPicture(pictureOf("bg", blessing));
    card->picture("word")->setPicture(pictureOf("word", blessing));
    card->node("light")->run(forever(rotateBy(10, 360)));
    card->onTap(*card, [this, blessing] { tap(blessing); }, {.scale = PressScale()});
    node("node_" + std::to_string(blessing))->addChild(card);
    cards_.push_back(card);
  }
  static std::string pictureOf(const char* kind, int blessing) {
    return format("windows/activities/1214/%s_%d.png", kind, blessing);
  }

  void tap(int blessing) {
    if (event_.isReached(blessing)) {
      // The server counts how many there are then.
      const auto loadState = [] { activityList().reloadQuietly(Activities::Wufu); };
      return event_.claim(blessing, doneIfOk(event_, loadState));
    }
    openWindow(event_.isClaimed(blessing) ? "activity_wufu_blessing" : "activity_wufu_award",
               {{"idx", blessing}});
  }

  void showState() override {
    for (int blessing = 1; blessing <= blessings; ++blessing) showCard(blessing);
    if (event_.universalCard() == 0) {
      GrayNode(*node("icon_wanneng"));
    } else {
      unGrayNode(*node("icon_wanneng"));
    }
    showBag();
  }

  void showCard(int blessing) {
    const NewYearBlessingMissionTable& table = *tables::activityWufu;
    BaseNode& card = *cards_[static_cast<size_t>(blessing - 1)];
    const bool isClaimed = event_.isClaimed(blessing), isReached = event_.isReached(blessing);
    card.setTexts(
        {{"text_name", table.name(blessing)},
         {"text_desc", format(table.desc(blessing), event_.count(blessing), table.num(blessing))}});
    card.setShown({{"word", isClaimed},
                   {"light", isReached},
                   {"word_get_award", isReached},
                   {"text_desc", !isClaimed && !isReached}});
  }

  // It shakes once it can be opened.
  void showBag() {
    const bool isLeft = !event_.isClaimed(bag);
    setShown({{"icon_bag", isLeft}, {"text_progress", isLeft}});
    setTexts({{"text_progress", progressOfBag(event_.state())}});
    const bool shakes = isLeft && event_.state() >= blessings;
    if (std::exchange(shakes_, shakes) == shakes || !shakes) return;
    const double turn = tables::misc->getValue("activity_ufocatcher_gift_frequency").number() / 4;
    std::vector<Action> round;
    for (float angle : {-20.f, 20.f, -20.f, 20.f}) {
      round.push_back(rotateTo(turn, angle));
      round.push_back(rotateTo(turn, 0));
    }
    round.push_back(delay(1));
    node("icon_bag")->run(forever(sequence(std::move(round))));
  }

  Blessings& event_ = model<Blessings>();
  std::vector<Ref<BaseNode>> cards_;
  bool shakes_ = false;
};
WINDOW(ActivityWufuMainWindow)

// -- "activity_wufu_award" {idx}: what a blessing will bring

class ActivityWufuAwardWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int64_t blessing = params["idx"].integer();
    setTexts({{"text_title", tables::activityWufu->name(blessing)}});
    showRewards(*node("node_award"), getFormatItemsByGiftId(tables::activityWufu->gift(blessing)),
                {.gap = 60});
    onTap("btn_ok", [this] { close(); }, {.sound = "ui_close_window"});
  }
};
WINDOW(ActivityWufuAwardWindow)

// -- "activity_wufu_blessing" {idx}: one that the player has, in the words of its hero

class ActivityWufuBlessingWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int blessing = params["idx"].toInt();
    const NewYearBlessingMissionTable& table = *tables::activityWufu;
    setTexts({{"text_title", table.name(blessing)}, {"text_blessing", table.word(blessing)}});
    picture("ground")->setPicture(format("windows/activities/1214/bg_%d.png", blessing));
    picture("word")->setPicture(format("windows/activities/1214/word_%d.png", blessing));
    const int look = table.model(blessing);
    const auto scale = static_cast<float>(tables::model->uiScale(look));
    node("node_model")->add(make<HeroAnimation>(0, look, scale)).idle();
  }
};
WINDOW(ActivityWufuBlessingWindow)

// -- "fourth_anni_gift_tip" {gift_id}: up to three things, while a finger holds something

class FourthAnniGiftTipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    constexpr int slots = 3;
    constexpr float slotHeight = 70;
    const int64_t gift = params["gift_id"].integer();
    const std::vector<int>& items = tables::gift->items(gift);
    const int first = slots - std::min<int>(slots, std::ssize(items));
    for (int slot = 1; slot <= slots; ++slot) {
      const std::string number = std::to_string(slot);
      const bool isFilled = slot > first;
      setShown({{"item" + number, isFilled}, {"num" + number, isFilled}});
      if (!isFilled) continue;
      setItemBorder(*node("item" + number), nth(items, slot - first));
      setTexts({{"num" + number, format("X %d", nth(tables::gift->itemNum(gift), slot - first))}});
    }
    Node& frame = *node("container");
    const Size size = frame.contentSize();
    frame.setContentSize({size.width, size.height - slotHeight * static_cast<float>(first)});
  }
};
WINDOW(FourthAnniGiftTipWindow)

}  // namespace
}  // namespace vyn
