// The garden that the model has on the screen, the player's own or another's, and its rules.

#include "base/pictures/effect.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/campus/garden/garden.h"
#include "game/guild/members/self_guild.h"
#include "game/social/friends/social_system.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The lands lie on a slanted grid, counted from its left corner.
struct LandGrid {
  static constexpr int columns = 4, rows = 5;
  int column, row;  // from 1

  static LandGrid ofLand(int id) { return {(id - 1) % columns + 1, (id - 1) / columns + 1}; }
  static LandGrid at(Point point) {
    return {static_cast<int>(std::ceil(0.004044583 * point.x + 0.0075951712 * point.y)),
            static_cast<int>(std::ceil(0.0039210843 * point.x - 0.007903918 * point.y))};
  }
  Point leftCorner() const {
    const auto across = static_cast<float>(column - 1), down = static_cast<float>(row - 1);
    return {across * 128 + down * 123, across * 63.5f - down * 65.5f};
  }
  int z() const { return 100 - (rows - row) * columns - (column - 1); }
  bool operator==(const LandGrid&) const = default;
};

class LandCell : public LayoutHost {
 public:
  LandCell() { setupContentView("windows/garden/land_item"); }

  void showState(const std::string& text) {
    node("state_container")->setVisible(!text.empty());
    label("state_text")->setText(text);
  }

  void showPlant(const std::string& picture) {
    node("flower")->removeAllChildren();
    if (!picture.empty()) node("flower")->add(make<Sprite>(picture)).setAnchor(0.5f, 0);
  }

  void showSparkle(bool shown) {
    if (shown && !sparkle_) {
      sparkle_ = createEffect("skeletons/ui_effect/garden/activity_garden4");
      if (!sparkle_) return;
      node("container")->add(sparkle_).setPosition(130, 0);
      sparkle_->play({}, true);
    }
    if (sparkle_) sparkle_->setVisible(shown);
  }

 private:
  Ref<SpineEffect> sparkle_;
};

class GardenWindow : public Preloaded<> {
  enum class Menu { None, Shops, Visits };
  enum VisitType { Friends = 1, Guild };

  void willOpen(const Value&) override {
    follow(garden_);
    follow(selfPlayer());
    const Value& owner = garden_.owner();
    PlayerAvatar avatar = PlayerAvatar::of(owner);
    if (isOwn_) avatar.playerInfo = {};
    setPlayerAvatar(*node("avtar_container"), avatar);
    setTexts({{"name_txt", owner["player_name"].text()}});
    for (const char* name : {"shop_btn", "rank_btn", "log_btn", "rule_btn", "onekey_deal"}) {
      node(name)->setVisible(isOwn_);
    }
    setShown({{"pick_time_container", !isOwn_}});
    for (const char* name : {"shop_container", "visit_container"})
      node(name)->touch().setSwallow(true);
    showMenu(Menu::None);
    wireButtons();
    addLands();
    every(0.1, [this] { tick(); });
  }

  // Overnight picks come back, and neighbours look in and plant.
  void reloadState(Done loaded) override { garden_.reload(loaded); }
  // While a plant's bubble is open, it updates the land itself.
  bool mayShowState() const override { return !WindowManager::get().isWindowOpen("garden_select"); }

  void showState() override {
    setTexts(
        {{"pick_time_txt", format("%'d/%'d", garden_.stealTimes(), misc_.activityGardenStealMax)},
         {"nectar_num_txt", garden_.nectar()},
         {"crystal_num_txt", selfPlayer().crystal}});
    const int item = misc_.getValue("activity_garden_auto_water").toInt();
    hasAutoWater_ = itemCount(item) > 0;
    if (hasAutoWater_) {
      unGrayNode(*node("auto_btn"));
    } else {
      GrayNode(*node("auto_btn"));
    }
    countdown("time_txt", garden_.period().end,
              {.format = [](int64_t left) { return secondsToString1(static_cast<double>(left)); }});
    drawLands();
  }

  static int64_t now() { return serverTime().getServerTime(); }

  void tick() {
    if (nextChange_ && *nextChange_ <= now()) showStateSoon();
    for (const auto& [id, cell] : landItems_) {
      const GardenLand land = garden_.land(id);
      if (!land.isGrowing(now()) || (id == selectLandId_ && !mayShowState())) continue;
      cell->showState(secondsToString(static_cast<double>(land.endTime - now())));
    }
  }

  // -- Buttons

  void showMenu(Menu menu) {
    menu_ = menu;
    setShown({{"shop_container", menu == Menu::Shops}, {"visit_container", menu == Menu::Visits}});
  }

  void wireButtons() {
    const auto toggle = [this](Menu menu) { showMenu(menu_ == menu ? Menu::None : menu); };
    onTap("shop_btn", [toggle] { toggle(Menu::Shops); });
    onTap("visit_btn", [toggle] { toggle(Menu::Visits); });
    const auto leave = [this](const char* button, std::function<void()> action) {
      onTap(button, [this, action] {
        showMenu(Menu::None);
        action();
      });
    };
    leave("flower_shop_btn", [this] { openWindow("garden_flower_shop"); });
    leave("exchange_shop_btn", [this] { openWindow("garden_nectar_shop"); });
    leave("go_btn", [this] { garden_.visitRandomGarden(ifOk([] { vyn::openAnew("garden"); })); });
    leave("rank_btn", [this] {
      garden_.loadRank(ifOk([this](const Value& reply) { openWindow("garden_rank", reply); }));
    });
    leave("log_btn", [this] {
      garden_.loadLog(ifOk([this](const Value& reply) {
        openWindow("garden_log", {{"data", reply["log_list"]}});
      }));
    });
    onTap("friend_btn", [this] {
      offerVisits(Friends, model<SocialSystem>().friendlist, "GARDEN_NO_FRIEDN_TIP");
    });
    onTap("guild_btn", [this] {
      model<SelfGuild>().loadTeam(
          ifOk([this] { offerVisits(Guild, model<SelfGuild>().members, "GUILD_CHAT_ALERT"); }));
    });
    onTap("rule_btn", [this] {
      openWindow("garden_rule", {{"rule", "ACTIVITY_GARDEN_RULE_TEXT"},
                                 {"title_name", "ACTIVITY_GARDEN_RULE_TITLE"}});
    });
    onTap("auto_btn", [this] {
      toast(tr(hasAutoWater_ ? "GARDEN_AUTO_WATER_TIP2" : "GARDEN_AUTO_WATER_TIP1"));
    });
    onTap("add_time_btn", [this] { buySteals(); });
    onTap("onekey_deal", [this] { tendAll(); }, {.sound = "none"});
    onTap("close",
          [this] {
            if (isOwn_) return close();
            goHome();
          },
          {.sound = "ui_close_window"});
  }

  void offerVisits(VisitType type, const Value& people, const char* nobody) {
    if (people.empty()) return toast(tr(nobody));
    showMenu(Menu::None);
    openWindow("garden_friend_list", {{"visit_type", type}});
  }

  void goHome() {
    garden_.goHome(ifOk([] { vyn::openAnew("garden"); }));
  }

  void buySteals() {
    const int missing = misc_.activityGardenStealMax - garden_.stealTimes();
    if (missing <= 0) return toast(tr("GARDEN_PLANT_TIP16"));
    const int one = misc_.activityGardenStealCost, price = one * missing;
    if (!checkFunds({{CRYSTAL_ICON, one}}, colorMode())) return;
    showMenu(Menu::None);
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}}, .words = tr("GARDEN_HANDLE_TIP_TEXT1", price, missing)},
          [this] { garden_.buySteal(); });
  }

  void tendAll() {
    garden_.tendAllLands({garden_, [mode = colorMode()](int, const Value& sums) {
                            vyn::notice(tr("ACT_FARM_ONEKEY_DEALING_RESULT",
                                           sums["nectar"].integer(), sums["watered"].integer()),
                                        {}, {{"colorMode", mode}});
                          }});
  }

  // -- Lands

  void addLands() {
    const Ref<Node> field = node("land_pos");
    for (int id = 1; id <= LandGrid::columns * LandGrid::rows; ++id) {
      const LandGrid place = LandGrid::ofLand(id);
      const Ref<LandCell> cell = landItems_[id] = make<LandCell>();
      const Point corner = place.leftCorner();
      cell->setName(format("land_%d", id));
      cell->setPosition(corner.x, corner.y - cell->contentSize().height / 2);
      field->addChild(cell, place.z());
      cell->touch().setHitTest([place, origin = cell->position()](Point own) {
        return LandGrid::at(origin + own) == place;
      });
      cell->touch().listen([this, id](Touch& touch) { landTouched(id, touch); });
    }
    if ((highlight_ = createEffect("skeletons/ui_effect/garden/activity_garden2"))) {
      field->add(highlight_, 200).setVisible(false);
      highlight_->play({}, true);
    }
  }

  void drawLands() {
    nextChange_.reset();
    for (const auto& [id, cell] : landItems_) {
      const GardenLand land = garden_.land(id);
      cell->setShown({{"land1", land.isOpen()},
                      {"land2", !land.isOpen()},
                      {"build_btn", isOwn_ && id == garden_.fieldNum() + 1}});
      cell->setTexts({{"cost_txt", misc_.activityGardenLandCost}});
      drawPlant(*cell, land);
      if (!land.isGrowing(now())) continue;
      for (int64_t change : {land.endTime, land.thirstyTime}) {
        if (change > now()) nextChange_ = std::min(change, nextChange_.value_or(change));
      }
    }
  }

  void drawPlant(LandCell& cell, const GardenLand& land) {
    const bool isRipe = land.isRipe(now());
    cell.showSparkle(isOwn_ ? isRipe : land.mayBePickedBy(selfPlayer().playerID, now()));
    if (!land.isPlanted) {
      cell.showPlant({});
      cell.showState({});
    } else if (isRipe) {
      cell.showPlant(flowers_.flowerImg(land.flower));
      cell.showState(tr("GARDEN_PLANT_TIP15"));
    } else {
      cell.showPlant(
          format("windows/garden/main/flower_state%d.png", land.isThirsty(now()) ? 2 : 1));
      cell.showState(
          tr("GARDEN_PLANT_TIP5", secondsToString(static_cast<double>(land.endTime - now()))));
    }
  }

  void landTouched(int id, const Touch& touch) {
    constexpr double longPress = 0.6;
    if (touch.phase == Touch::Phase::Began) {
      showMenu(Menu::None);
      wasHeld_ = false;
      holding_.cancel();
      holding_ = after(longPress, [this, id] { landHeld(id); });
      return;
    }
    closeWindow("garden_tip");
    if (highlight_) highlight_->setVisible(false);
    if (touch.phase == Touch::Phase::Moved) return;
    holding_.cancel();
    if (!garden_.land(id).isPlanted) landItems_[id]->showState({});
    if (touch.phase == Touch::Phase::Ended && touch.isInside() && !wasHeld_) landTapped(id);
  }

  void landHeld(int id) {
    wasHeld_ = true;
    if (!garden_.land(id).isPlanted) {
      if (isOwn_ && garden_.land(id).isOpen()) landItems_[id]->showState(tr("GARDEN_PLANT_TIP4"));
      return;
    }
    openWindow("garden_tip", {{"land_id", id}});
    if (!highlight_) return;
    highlight_->setPosition(landItems_[id]->position() + Point{122, 76});
    highlight_->setVisible(true);
  }

  void landTapped(int id) {
    const GardenLand land = garden_.land(id);
    if (land.isRipe(now())) return gain(land);
    if (land.isPlanted) {
      selectLandId_ = id;
      const Point corner = fromWorld(landItems_[id]->toWorld({}));
      return openWindow("garden_select", {{"selectLandId", id},
                                          {"landItem", landItems_[id]},
                                          {"position", {{"x", corner.x}, {"y", corner.y}}}});
    }
    if (!isOwn_) return;
    const int next = garden_.fieldNum() + 1;
    if (id > next) return toast(tr("GARDEN_PLANT_TIP2"));
    if (id == next) return buyLand(id);
    if (garden_.getCanPlantFlower().empty()) return toast(tr("GARDEN_PLANT_TIP3"));
    openWindow("garden_plant", {{"land_id", id}});
  }

  void buyLand(int id) {
    const int price = misc_.activityGardenLandCost;
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("GARDEN_PLANT_TIP1", price, id),
           .checksFundsFirst = true},
          [this] { garden_.buyField(); });
  }

  void gain(const GardenLand& land) {
    if (land.wasPickedBy(selfPlayer().playerID)) return toast(tr("GARDEN_PLANT_TIP13"));
    if (!isOwn_ && garden_.stealTimes() <= 0) return toast(tr("GARDEN_PLANT_TIP12"));
    if (!isOwn_ && land.isPickedBare()) return toast(tr("GARDEN_PLANT_TIP14"));
    const auto tell = [this, id = land.id, flower = land.flower](const Value& reply) {
      const int64_t count = reply["get_num"].toInt(), nectar = count * flowers_.price(flower);
      notice(isOwn_ ? tr("GARDEN_PLANT_TIP8", id, flowers_.name(flower), count, nectar)
                    : tr("GARDEN_PLANT_TIP11", id, count, flowers_.name(flower), nectar));
    };
    garden_.gain(land.id, ifOk(tell));
  }

  Garden& garden_ = model<Garden>();
  const bool isOwn_ = garden_.isSelfGarden();
  const MiscTable& misc_ = *tables::misc;
  const ActivityGardenFlowerTable& flowers_ = *tables::activityGardenFlower;
  std::map<int, Ref<LandCell>> landItems_;
  Ref<SpineEffect> highlight_;
  std::optional<int64_t> nextChange_;  // when the next plant changes its look
  Timer holding_;
  Menu menu_ = Menu::None;
  int selectLandId_ = 0;
  bool wasHeld_ = false, hasAutoWater_ = false;
};

class GardenRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    const ActivityGardenawardTable& table = *tables::activityGardenawardTable;
    for (int id = 1; id <= table.RewardCount(); ++id) {
      std::vector<Reward> rewards = rewardsOf(table.item(id), table.itemNum(id));
      rewards.insert(rewards.begin(),
                     {{CRYSTAL_ICON, table.diamond(id)}, {MANA_ICON, table.mana(id)}});
      std::erase_if(rewards, [](const Reward& reward) { return reward.count == 0; });
      addRewards(rankTitle(nth(table.range(id), 1), nth(table.range(id), 2)), rewards);
    }
  }
};

const Registered<Feature> gardenFeature{
    {.name = "garden", .load = [](Done done) { model<Garden>().goHome(done); }}};

const Registered<Activity> gardenPage{
    {.id = Activities::Garden,
     .entries = {{.text = "GARDEN_ENTER", .feature = "garden", .hasNews = [](const ActivityFacts&) {
                    return model<Garden>().isGardenRedPointShow();
                  }}}}};

}  // namespace

WINDOW(GardenWindow)
WINDOW(GardenRuleWindow)

}  // namespace vyn
