#include "base/names/constants.h"
#include "base/text/text.h"
#include "engine/widgets/gauge.h"
#include "game/battle/modes/fight.h"
#include "game/battle/team/formation.h"
#include "game/battle/team/select_team_window.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/AwakeStage3MissionType.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/PresetHeroType.h"
#include "names/SelectSpType.h"
#include "server/formation.h"
#include "server/world.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// Keeps the battles that it would have entered.
struct TrialSelectTeam : SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    heroStatus_ = params["heroStatus"];
  }
  void requestFight(BattleParams battle) override { battles.push_back(battle); }
  using SelectTeamWindow::healthStatusOf;
  std::vector<Value> battles;
};

class SelectTeamTest : public VeteranTest {
 protected:
  void SetUp() override { logIn(); }

  void select(Value params = Value::record()) {
    if (window) closeWindow("battle_select_team", {.immediately = true});
    window = openWindow("battle_select_team", params.set("trial", true)).as<TrialSelectTeam>();
    settle();
  }
  static Ref<Hero> own(int64_t id) { return selfPlayer().getHeroByID(id); }
  // Taps the cell with that name in the list.
  void pick(const Unit& unit) {
    for (int place = 1; place <= 16; ++place) {
      const std::string cell = format("list_layer[%d]", place);
      if (!unit.getName().starts_with(text(cell + (unit.isPet() ? "/name" : "/name_text"))))
        continue;
      tap(cell);
      return passTime(0.6);
    }
    FAIL() << unit.getName() << " isn't listed";
  }
  std::vector<int64_t> team() const {
    std::vector<int64_t> ids;
    for (const Ref<Hero>& hero : window->selectedHeros()) ids.push_back(hero->getHeroID());
    std::ranges::sort(ids);
    return ids;
  }
  static bool says(const std::string& message) {
    return isOpen("toast") && node("toast/\"" + message + "\"");
  }
  static Value lent(const Unit& unit, int64_t fee = 100, int canRent = 1) {
    Value record = unit.toParams();
    record.set("player_name", "{#ff0000#Mo}").set("player_id", 77).set("rent_need_mana", fee);
    return record.set("can_rent", canRent);
  }
  using Ids = std::vector<int64_t>;

  Ref<TrialSelectTeam> window;
  Registered<WindowVariant> trial_{{"battle_select_team",
                                    [](const Value& params) { return params.has("trial"); },
                                    [] { return make<TrialSelectTeam>(); }}};
};

TEST_F(SelectTeamTest, FiveHeroesStandByTheirDistanceAndComeAgainNextTime) {
  select({{"battleID", 317001}});
  tap("button_battle");
  EXPECT_TRUE(says(tr("BATTLE_NO_HERO")));

  for (int id = 1; id <= 6; ++id) pick(*own(id));
  ASSERT_EQ(team(), (Ids{1, 2, 3, 4, 5}));
  pick(*own(2));
  pick(*own(6));
  const Ref<Pet> pet = selfPlayer().getPets().at(0);
  tap("button_pet");
  pick(*selfPlayer().getPets().at(1));
  pick(*pet);

  const auto heroes = window->selectedHeros();
  EXPECT_TRUE(std::ranges::is_sorted(heroes, {}, [](auto& hero) { return hero->getDistance(); }));
  int64_t force = pet->getZhandouli();
  for (const Ref<Hero>& hero : heroes) force += hero->getZhandouli();
  EXPECT_EQ(text("zhandouli"), num2ThousandsStr(force));

  play("button_battle, button_battle, list_layer[1], slots[1]");
  ASSERT_EQ(window->battles.size(), 1u);
  EXPECT_EQ(window->selectedHeros(), heroes);
  const Value battle = window->battles[0];
  EXPECT_EQ(battle["herosB"].size(), 3u);
  EXPECT_EQ(server::checkFormation(player(), battle["fightParams"]).pet->getPetID(),
            pet->getPetID());

  window = {};
  restart();
  select();
  EXPECT_EQ(team(), (Ids{1, 3, 4, 5, 6}));
  EXPECT_EQ(window->selectedPetID(), pet->getPetID());
  select({{"campaignType", CampaignType::MARCH}});
  EXPECT_EQ(team(), Ids{});
}

TEST_F(SelectTeamTest, RulesOfAModeRefuseAndSayWhy) {
  select({{"selectSpType", SelectSpType::SINGLE}, {"selected", Value::list({1})}});
  pick(*own(1));
  EXPECT_TRUE(says(tr("ARENA_MODE_MAX_HERO", 1)));
  EXPECT_TRUE(isShown("select_lock_self2"));
  tap("slots[1]");
  EXPECT_EQ(team(), Ids{});

  select({{"selectSpType", SelectSpType::CAMP}, {"selected", Value::list({1})}});
  pick(**std::ranges::find_if(selfPlayer().getHeros(), [](const Ref<Hero>& hero) {
    return hero->getFromType() != own(1)->getFromType();
  }));
  EXPECT_TRUE(says(tr("ARENA_SAME_CAMP_WARNING")));

  select({{"bannedHeros", Value::list({own(2)->getFirstTableID()})}, {"banPet", true}});
  pick(*own(2));
  play("button_preset, list_layer[1]/btn_use");
  EXPECT_TRUE(says(tr("PRESET_MEMBER_NOT_USE")));
  EXPECT_EQ(team(), Ids{});
  EXPECT_FALSE(isShown("button_pet"));
}

TEST_F(SelectTeamTest, TheFallenStayOutAndTheWoundedKeepTheirLife) {
  const Value wounded{
      {"health", 1}, {"hp", own(1)->getTotalAttr(AttributeType::HP) / 2}, {"mp", 300}};
  const Value status{{"1", wounded}, {"2", {{"health", 1}, {"hp", 0}}}};
  select({{"heroStatus", {{"self_list", status}}}, {"selected", Value::list({1, 2, 3})}});
  pick(*own(2));
  EXPECT_EQ(team(), (Ids{1, 3}));
  EXPECT_NEAR(node("slots[1]/hp_bar").as<Gauge>()->percent(), 50, 0.1);
  EXPECT_NEAR(node("slots[1]/mp_bar").as<Gauge>()->percent(), 30, 0.1);
  EXPECT_EQ(window->healthStatusOf(*own(1)), wounded);
  EXPECT_FALSE(own(1)->notes.has("healthStatus"));
}

TEST_F(SelectTeamTest, OneHeroIsRentedAndConfirmed) {
  const Value offers = Value::list({lent(*own(1)), lent(*own(2)), lent(*own(3)),
                                    lent(*own(4), selfPlayer().mana + 1), lent(*own(5), 1, 0)});
  select({{"isMercenary", true},
          {"allTeamHeros", rentableHeros(offers)},
          {"selected", Value::list({1})}});
  tap("button_yongbing");
  for (const auto& [id, key] :
       {std::pair{1, "MERCENARY_ERROR_TIP2"}, {4, "MERCENARY_ERROR_TIP3"}}) {
    pick(*own(id));
    EXPECT_TRUE(says(tr(key))) << key;
  }
  for (int id : {5, 2, 3}) pick(*own(id));
  EXPECT_TRUE(says(tr("MERCENARY_ERROR_TIP1")));
  ASSERT_EQ(team(), (Ids{1, 2}));

  play("button_battle, confirm_rent/close");
  EXPECT_FALSE(window->battleBegan);
  play("button_battle, ok_btn");
  ASSERT_EQ(window->battles.size(), 1u);
  const Value fight = window->battles[0]["fightParams"];
  EXPECT_TRUE(window->battles[0]["rentFlag"]);
  EXPECT_EQ(fight["rent_player_id"], 77);
  EXPECT_EQ(server::checkFormation(player(), fight, {.allowsRent = true}).heroes.size(), 1u);
  EXPECT_EQ(db::record<Formation>().getFormationTable(CampaignType::NORMAL),
            std::vector<std::string>{"1|"});
}

TEST_F(SelectTeamTest, RentedPetsAreLoadedUntilTheyHaveComeAndASavedTeamEndsTheRent) {
  static int loads;
  loads = 0;
  const Registered<PetLender> lender{
      {[](Done done) { done(++loads == 1 ? error::ERROR : error::OK); },
       [] { return Value::list({lent(*selfPlayer().getPets().at(0))}); }}};
  select({{"isMercenary", true}, {"selected", Value::list({1})}});
  play("button_yongbing, btn_rent_pet");
  EXPECT_EQ(text("no_hero_text"), tr("SELECT_TEAM_TEXT_5"));
  play("btn_rent_pet, btn_rent_hero, btn_rent_pet, list_layer[1], button_battle, ok_btn");
  EXPECT_EQ(loads, 2);
  ASSERT_EQ(window->battles.size(), 1u);
  EXPECT_FALSE(window->battles[0]["fightParams"].has("pet_id"));
  EXPECT_EQ(window->battles[0]["rent_pet_id"], window->selectedPetID());

  window->battleBegan = false;
  play("button_preset, list_layer[1]/btn_use, wait 1");
  EXPECT_EQ(team(), (Ids{1, 2, 3, 4, 5}));
  EXPECT_TRUE(window->selectedPet() && !window->selectMerPet());
  play("list_layer[2]/btn_use, wait 1");
  EXPECT_EQ(team(), (Ids{2, 4, 6}));
  EXPECT_FALSE(window->selectedPet());
  EXPECT_EQ(node("slots")->children().size(), 3u);
}

TEST_F(SelectTeamTest, SearchAndFilterNarrowTheList) {
  select();
  play("button_preset, button_search, type input_box MIREL, search_btn");
  EXPECT_EQ(text("list_layer[1]/name_text"), "Mirelle");
  EXPECT_FALSE(node("list_layer[2]"));
  play("button_filter, pos_kuang_2, pos_kuang_3, ok_btn, list_layer[1], list_layer[2]");
  ASSERT_EQ(team().size(), 2u);
  for (const Ref<Hero>& hero : window->selectedHeros()) EXPECT_EQ(hero->getDistanceType(), 2);
}

TEST_F(SelectTeamTest, AnAwakeningBringsItsHeroAndItsGoal) {
  const Registered<AwakeningFightSource> missions{{[]() -> std::optional<AwakeningFight> {
    return AwakeningFight{9, 3, 101001, own(4)->getTableID(), AwakeStage3MissionType::ALONE_KILL};
  }}};
  db::record<Formation>().setFormationData(CampaignType::NORMAL, "1|2|");
  select({{"campaignID", 101001}});
  play("button_pet, button_battle");
  EXPECT_EQ(team(), Ids{4});
  EXPECT_EQ(text("lev_limit_txt"), tr("AWAKE_SELECT_TEAM_TIP2", own(4)->getName()));
  EXPECT_EQ(window->battles.at(0)["awakeMissionID"], 9);
}

TEST_F(SelectTeamTest, APetsTrialBringsThePetAndKeepsTheLastHeroes) {
  const Registered<AwakeningFightSource> missions{{[]() -> std::optional<AwakeningFight> {
    const int pet = selfPlayer().getPets().at(1)->getTableID();
    return AwakeningFight{9, 2, 101001, pet, AwakeStage3MissionType::ALL_ALIVE, 0, true};
  }}};
  db::record<Formation>().setFormationData(CampaignType::NORMAL, "1|2|,1|");
  select({{"campaignID", 101001}});
  tap("button_battle");
  EXPECT_EQ(team(), (Ids{1, 2}));
  EXPECT_EQ(window->selectedPet(), selfPlayer().getPets().at(1));
  const Ref<Fight> fight = make<Fight>(window->battles.at(0), true);
  fight->begin();
  while (!fight->battle().isEnded()) fight->battle().tick();
  EXPECT_TRUE(fight->getAwakeMissionResult());
}

TEST_F(SelectTeamTest, RegionAwardsChangeOnlyTheSavedTeamsAndAreNoRewards) {
  const int stars = own(6)->getStar();
  ASSERT_LT(stars, MAX_STAR_LEVEL);
  const Value award{{"table_id", own(6)->getFirstTableID()}, {"add_star", 9}};
  select({{"type", SelectTeamType::REGION_ARENA}, {"awards", Value::list({award})}});
  play("button_preset, list_layer[2]/btn_use, wait 1, button_battle");
  const auto heroes = window->selectedHeros();
  EXPECT_EQ(checkHeroExit(heroes, own(6)->getFirstTableID())->getStar(), MAX_STAR_LEVEL);
  EXPECT_EQ(own(6)->getStar(), stars);
  EXPECT_FALSE(window->battles.at(0).has("awards"));
}

TEST_F(VeteranTest, AGuestStaysInTheTeam) {
  walkTo("assist_hero_show");
  passTime(5);
  for (int slot = 5; slot >= 1; --slot) play(format("slots[%d], wait 0.6", slot));
  ASSERT_EQ(node("slots")->children().size(), 1u);
  EXPECT_TRUE(isShown("slots[1]/assist"));
  EXPECT_FALSE(isShown("button_preset"));
}

TEST_F(SelectTeamTest, TheGuideLeadsToAFullTeamAndTheButton) {
  StoryData::get().setGuideID(GuideStoryType::GUIDE_CAMPAIGN_SELECT_TEAM_ONE, true);
  select({{"campaignID", 101001}});
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4], list_layer[5]");
  EXPECT_TRUE(isOpen("guide"));
  tap("button_battle");
  EXPECT_EQ(window->battles.at(0)["herosA"].size(), 5u);
  EXPECT_EQ(StoryData::get().getGuideID(), GuideStoryType::GUIDE_CAMPAIGN_RESULT);
}

TEST_F(SelectTeamTest, ASavedTeamIsAddedOrChangedInItsPlace) {
  const auto edit = [&](int how, const char* steps) {
    openWindow("battle_select_team", {{"type", SelectTeamType::HERO_PRESET},
                                      {"presetHeroType", how},
                                      {"presetHeroIndex", 1},
                                      {"selected", Value::list({6})}});
    settle();
    play(steps);
  };
  const std::string pets = player()["save_pet"].text();
  edit(PresetHeroType::NEW_TEAM, "type team_name Owls, button_ok");
  edit(PresetHeroType::ADJUST_TEAM, "button_ok");
  EXPECT_EQ(player()["save_team"], "6:2|4|6:6");
  EXPECT_EQ(player()["save_team_name"], "Old friends|||Night watch|||Owls");
  EXPECT_EQ(player()["save_pet"], pets + "|0");
}

TEST_F(SelectTeamTest, FormationsAreKeptAsTexts) {
  Formation& formation = db::record<Formation>();
  using Parts = std::vector<std::vector<int>>;
  const std::pair<Value, Parts> cases[] = {{"101|205|,7|", {{101, 205}, {7}}},
                                           {"101|-33|,", {{101, -33}, {}}},
                                           {"", {{}}},
                                           {Value::list({3, -1, 8}), {{3, -1, 8}}}};
  for (const auto& [written, read] : cases) {
    formation.setFormationData(5, written);
    formation.reset();
    EXPECT_EQ(formation.getFormationData(5), read);
  }
  formation.clearFormationData(5, selfPlayer().playerID);
  EXPECT_EQ(formation.getFormationData(5), Parts{});
}

TEST_F(SelectTeamTest, TheServerRefusesTeamsThatThePlayerCannotHave) {
  const Value refused[] = {{{"formation", ""}},
                           {{"formation", "1|1"}},
                           {{"formation", "1|999"}},
                           {{"formation", "1|x"}},
                           {{"formation", "1|-1"}},
                           {{"formation", "1|2|3|4|5|6"}},
                           {{"formation", "1"}, {"pet_id", 999}},
                           {{"formation", "1|2"}, {"rent_formation", "2"}}};
  for (const Value& request : refused) {
    EXPECT_THROW(server::checkFormation(player(), request), server::Refusal) << toJson(request);
  }
  const Value mixed{{"formation", "1|-1|1"}, {"rent_formation", "1"}};
  EXPECT_EQ(server::checkFormation(player(), mixed, {.allowsRent = true, .allowsGuest = true})
                .heroes.size(),
            1u);
}

}  // namespace
}  // namespace vyn
