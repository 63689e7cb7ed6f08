#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// Piece for Piece: pieces of a hero with five stars become pieces of the activity's current hero.
namespace vyn {
namespace {

int heroOfTheseDays() { return tables::misc->getValue("activity_en_hero_exchange_target").toInt(); }

const Registered<Activity> pieces{
    {.id = Activities::HeroExchange,
     .entries = {{.text = "HERO_EXCHANGE", .feature = "hero_exchange"}},
     .status = [](const Value&) {
       return tr("HERO_EXCHANGE_STATUS", tables::hero->name(heroOfTheseDays()));
     }}};

const Registered<Feature> exchangeOfHeroes{
    {.name = "hero_exchange", .open = [](const Value& params, const Value&) {
       openWindow("hero_exchange",
                  {{"heroId", heroOfTheseDays()}, {"tableId", params["table_id"]}});
     }}};

// -- "hero_exchange" {heroId, tableId}: pieces of which hero, and how many?

class ActivityExchangeHeroWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    target_ = params["heroId"].toInt();
    activity_ = params["tableId"].toInt();
    rate_ = std::max(static_cast<int>(tables::misc->enHeroExchangeRate), 1);
    sources_ = tables::misc->enHeroExchange;
    std::erase(sources_, target_);
    setTexts({{"des_words", tr("PLEASE_SELECT_EXCHANGE", rate_)},
              {"to_stone_text", tables::hero->name(target_) + tr("STONE")}});
    showFace("to_avatar", target_);
    onTap("hero_left_btn", [this] { turn(-1); });
    onTap("hero_right_btn", [this] { turn(1); });
    onTap("ok_btn", [this] { exchange(); });
    picker_.nodes = {.minus = "num_left_btn", .plus = "num_right_btn", .max = "", .count = ""};
    picker_.repeat = {.tick = 0.02, .firstStep = 16, .fastFrom = std::numeric_limits<int>::max()};
    picker_.attach(*this,
                   {.start = 0, .min = 0, .step = rate_, .max = [this] { return mayGive(); }},
                   [this](int count) { showCount(count); });
  }

  int source() const { return sources_.empty() ? 0 : sources_[place_]; }
  static int64_t stonesOf(int hero) { return itemCount(tables::hero->stoneID(hero)); }

  // The text that says why the source can't be given; null when it can.
  const char* refusal() const {
    if (stonesOf(source()) < rate_) return "STONE_NOT_ENOUGH";
    const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(source());
    if (!hero || hero->getStar() < 5) return "HERO_NOT_FIVE_STAR";
    return room() > 0 ? nullptr : "SHOP_BACKPACK_IS_FULL";
  }
  int64_t room() const { return bagRoomFor(tables::hero->stoneID(target_)); }
  int64_t mayGive() const {
    return refusal() ? 0 : std::min(stonesOf(source()) / rate_, room()) * rate_;
  }

  void turn(int by) {
    if (sources_.empty()) return;
    place_ = (place_ + sources_.size() + static_cast<size_t>(by)) % sources_.size();
    picker_.setCount(0);
    showState();
  }

  void showState() override {
    const char* why = refusal();
    showFace("use_avatar", source());
    setTexts({{"use_stone_text", tables::hero->name(source()) + tr("STONE")},
              {"own_use_num_text", tr("OWN_STONE", stonesOf(source()))},
              {"own_to_num_text", tr("OWN_STONE", stonesOf(target_))},
              {"red_text", why ? tr(why) : ""}});
    setShown(
        {{"avatar_mask", why}, {"mark_des", why}, {"red_text", why}, {"own_use_num_text", !why}});
    picker_.setCount(picker_.count());
  }
  void showCount(int count) {
    setTexts({{"num_select_text", tr("NUM_STONE", count)},
              {"num_to_text", tr("NUM_STONE", count / rate_)}});
    button("ok_btn")->setEnabled(count > 0);
  }

  void showFace(const char* place, int hero) {
    Node& container = *node(place);
    container.removeAllChildren();
    if (const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(hero)) {
      setAvatarBorder(*own, container);
    } else if (hero != 0) {
      setAvatarBorder(hero, container, {.color = 1, .star = 0});
    }
  }

  void exchange() {
    const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(source());
    const int count = picker_.count();
    if (!hero || count <= 0) return;
    Ask(activityList(), mid::GET_ACTIVITY_REWARD,
        {{"activity_id", activity_},
         {"award_id", hero->getHeroID()},
         {"choice_ids", count},
         {"sub_award_id", target_}})
        .spend(tables::hero->stoneID(source()), count)
        .grant([stone = tables::hero->stoneID(target_)](const Value& reply) -> Value {
          return Value::list({{{"table_id", stone}, {"item_num", reply["exchange_stone_num"]}}});
        })
        .then(ifOk([this] { close(); }));
  }

  int target_ = 0, activity_ = 0, rate_ = 1;
  std::vector<int> sources_;  // without the target
  size_t place_ = 0;
  CountPicker picker_;
};
WINDOW(ActivityExchangeHeroWindow)

}  // namespace
}  // namespace vyn
