#include "base/tables/hero.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activity.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/team/rent_heroes.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/anniversaries/fifth/boss/boss_tables.h"
#include "game/events/anniversaries/fifth/feast_ranks.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/rank_tiers.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/purchase.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/ColorMode.h"

namespace vyn {
namespace {

std::string goalText(int award) {
  return tr("ACTIVITY_1232_BOSS_14") + std::to_string(award) + ": " +
         tr("ACTIVITY_1232_BOSS_15", tables::fifthAnniBossPersonAward->req(award));
}

// "fifth_anni_boss": the uninvited guest, how much life he has left, and the way to fight him.
class FifthAnniBossMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("fifth_anni_party_rule", {{"rule", "FIFTH_ANNI_BOSS_RULE_TEXT"},
                                           {"title_name", "FIFTH_ANNI_BOSS_RULE_TITLE"},
                                           {"award", rankTiers(*tables::fifthAnniBossRank)}});
    }});
    follow(guest_);
    every(60, [this] { guest_.getBossInfo(); });  // the others go on hitting him
    onTap("btn_add", [this] { buyChallenge(); });
    onTap("btn_rank", [this] { openRanks(); });
    onTap("btn_award", [this] { openAwards(); });
    onTap("btn_battle", [this] { fight(); });
  }

  const Value& info() const { return guest_.bossInfo(); }
  // The battle changes with the day, and when he has been beaten.
  Value subject() const override { return uninvited::battleOf(info()); }

  void showState() override {
    setTexts({{"txt_num", guest_.bossChallengeTime()},
              {"txt_difficulty", info()["diffculty"]},
              {"txt_score_num", guest_.bossPoint()}});
    setShown({{"red_award", uninvited::isOneDue(info())}});
    showLife();
    showLastBlow();
    if (const int battle = uninvited::battleOf(info());
        std::exchange(shownBattle_, battle) != battle) {
      showGuest(nth(tables::battle->fight1(battle), 1));
    }
  }

  // The awards for everybody are marked along his life bar. Those that have come are ticked.
  void showLife() {
    const int64_t left = info()["boss_hp"].integer(), total = misc_.totalHp;
    fillBar(*node("bar"), static_cast<double>(left) / static_cast<double>(total));
    const auto [whole, hundredths] = uninvited::percentLeft(left, total);
    setTexts({{"txt_process_1", whole}, {"txt_process_2", format(".%02d%%", hundredths)}});
    Node& row = *node("list_server_award");
    row.removeAllChildren();
    const FifthAnniBossServerAwardTable& awards = *tables::fifthAnniBossServerAward;
    for (int award : awards.getIds()) {
      const auto place = static_cast<float>(awards.req(award)) / 100;
      BaseNode& cell = addLayout(row, "windows/activities/1232/boss/common_award");
      cell.setAnchor(0.5f, 0);
      cell.setPosition(place * row.contentSize().width, 0);
      showRewards(*cell.node("item"), rewardsOfGift(awards.giftId(award)));
      cell.setTexts({{"share", format("%d%%", awards.req(award))}});
      cell.setShown({{"done", uninvited::isSharedAwardReached(award, left)}});
    }
  }

  void showLastBlow() {
    const bool isHere = info()["boss_kill"].toInt() != uninvited::allFallen;
    setShown({{"bg_person_award", isHere}, {"txt_gone", !isHere}});
    const int gift = tables::fifthAnniBoss->award(info()["diffculty"].toInt());
    showRewards(*node("list_person_award"), rewardsOfGift(gift), {.gap = 14, .align = 0});
  }

  void showGuest(int monster) {
    constexpr float min = 2, growth = 0.25f;
    const int difficulty = info()["diffculty"].toInt();
    showStageModel(*node("pos_hero"), {}, monster, min + growth * static_cast<float>(difficulty));
    std::vector<int> skills;
    for (int slot = 1; slot <= 4; ++slot) skills.push_back(tables::hero->getSkill(monster, slot));
    showSkills(*node("list_skill"), skills);
    showSkills(*node("list_state"), {tables::hero->getSkill(monster, 5)});
  }

  void buyChallenge() {
    const int price = misc_.priceAfter(guest_.bossBuyTime());
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("ACTIVITY_1232_BOSS_1", price),
           .colorMode = ColorMode::ACTIVITY},
          [this] { guest_.buyChallengeTime(); });
  }

  void fight() {
    if (guest_.bossChallengeTime() < 1) {
      return toast(
          tr(guest_.isPlayedTomorrow() ? "ACTIVITY_1232_BOSS_10" : "FIFTH_ANNI_LAST_CHALLENGE"));
    }
    selectTeamWithRent(*this, {{"type", SelectTeamType::FIFTH_ANNIVERSARY_BOSS},
                               {"campaignType", CampaignType::FIFTH_ANNIVERSARY_BOSS},
                               {"battleID", uninvited::battleOf(info())}});
  }

  void openRanks() {
    openFeastRanks(*this, {.scoreTitle = "ACTIVITY_1232_BOSS_20",
                           .window = "fifth_anni_boss_rank",
                           .load = guest_.getRank,
                           .ownPoints = [this] { return guest_.bossPoint(); }});
  }

  // -- Awards for one's own score

  void openAwards() {
    const auto rows = [this] {
      const FifthAnniBossPersonAwardTable& awards = *tables::fifthAnniBossPersonAward;
      std::vector<Claim> claims;
      for (int award : awards.ids()) {
        claims.push_back({.id = award,
                          .text = goalText(award),
                          .progress = guest_.bossPoint(),
                          .target = awards.req(award),
                          .isClaimed = info()["is_award"][award - 1].toInt() != 0,
                          .rewards = rewardsOfGift(awards.giftId(award))});
      }
      return claims;
    };
    const auto showScore = [](LayoutHost& cell, const Claim& row) {
      const int64_t reached = std::min(row.progress, row.target);
      cell.setTexts({{"progress", tr("ACTIVITY_1232_BOSS_16", reached, row.target)}});
    };
    const auto claimAll = [this] {
      guest_.getAllAward(ifOk([] {}, [] { toast(tr("ACTIVITY_1232_BOSS_11")); }));
    };
    openClaims(
        *this,
        {.title = "ACTIVITY_1232_BOSS_12",
         .note = [] { return tr("FIFTH_ANNI_BOSS_AWARD_NOTE"); },
         .buttons = {{.caption = "ACTIVITY_1232_BOSS_13",
                      .action = claimAll,
                      .isEnabled = [this] { return uninvited::isOneDue(info()); },
                      .explainsWhenDisabled = true}},
         .follows = &guest_,
         .window = "fifth_anni_boss_award"},
        {.rows = rows,
         .claim = [this](const Claim& row, const Done& done) { guest_.getAward(row.id, done); },
         .ready = "ACTIVITY_1232_BOSS_17",
         .notYet = "ACTIVITY_1232_BOSS_18",
         .claimed = "ACTIVITY_1232_BOSS_19",
         .decorate = showScore});
  }

  FifthAnniversaryModel& guest_ = model<FifthAnniversaryModel>();
  const FifthAnniBossMisc& misc_ = *tables::fifthAnniBossMisc;
  int shownBattle_ = 0;
};
WINDOW(FifthAnniBossMainWindow)

// -- The fight

class UninvitedSelectTeam : public SelectTeamWindow {
  void requestFight(BattleParams battle) override {
    model<FifthAnniversaryModel>().startFight(battle["fightParams"],
                                              ifStarted([this, battle] { enterBattle(battle); }));
  }
};
SELECT_TEAM(UninvitedSelectTeam, SelectTeamType::FIFTH_ANNIVERSARY_BOSS)

const Registered<BattleMode> guestFights{makeBattleMode(
    {.types = {CampaignType::FIFTH_ANNIVERSARY_BOSS},
     .send = [](const Value& told,
                Done done) { model<FifthAnniversaryModel>().fightResult(told, std::move(done)); },
     .report = bossReport,
     .finish =
         [](Fight& fight, const Value&, const Value& told) {
           finishFifthAnniBoss(fight);
           const int64_t damage = told["damage"].integer();
           toast(tr("FIFTH_ANNI_BOSS_HIT", damage, uninvited::pointsFor(damage)));
         }})};

// -- The ways in, and back

const Registered<Feature> guest{{.name = "fifth_anni_boss", .load = [](Done done) {
                                   model<FifthAnniversaryModel>().getBossInfo(std::move(done));
                                 }}};

AwardSteps scoreAwards(const ActivityFacts& facts) {
  const FifthAnniBossPersonAwardTable& awards = *tables::fifthAnniBossPersonAward;
  AwardSteps steps;
  for (int award : awards.ids()) {
    steps.push_back({.id = uninvited::awardSteps + award,
                     .shop = "fifth_anni_boss",
                     .text = goalText(award),
                     .gifts = {awards.giftId(award)},
                     .progress = facts["boss_info"]["point"],
                     .target = awards.req(award),
                     .counter = "boss_info.is_award." + std::to_string(award)});
  }
  return steps;
}

const Registered<Activity> uninvitedGuest{
    {.id = Activities::FifthAnniversary,
     .steps = scoreAwards,
     .entries = {{.text = "FIFTH_ANNI_GO_BOSS", .feature = "fifth_anni_boss"}}}};

const Registered<ReopenAfterBattle> guestAfterFight{
    {.names = {"fifth_anni_boss"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::FifthAnniversary}});
       openFeature("fifth_anni_boss");
     }}};

}  // namespace
}  // namespace vyn
