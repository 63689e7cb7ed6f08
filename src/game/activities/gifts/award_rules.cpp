#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/exchanges/box_tables.h"
#include "game/activities/gifts/charge_tables.h"
#include "game/activities/gifts/login_tables.h"
#include "game/activities/gifts/milestone_tables.h"
#include "game/activities/gifts/skin_sale_tables.h"
#include "game/activities/quizzes/mission_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

// When an award waits, for the activities whose steps alone don't say so.
namespace vyn {
namespace {

using Facts = const ActivityFacts&;

// Whether the test holds for one of the numbers from 1 to `last`.
template <class Test>
bool anyUpTo(int64_t last, Test test) {
  for (int i = 1; i <= last; ++i) {
    if (test(i)) return true;
  }
  return false;
}

// The same for the entries of a list or of a map by numbers, each with its number.
template <class Test>
bool anyEntry(const Value& entries, Test test) {
  for (const auto& [key, entry] : entries.fields()) {
    if (test(Value(key).toInt(), entry)) return true;
  }
  return anyUpTo(std::ssize(entries.items()), [&](int i) { return test(i, entryAt(entries, i)); });
}

bool isUntaken(const Value& flags, int64_t position) {
  return hasValue(entryAt(flags, position), 0);
}

// An award that isn't taken, and whose row asks for no more than the count.
bool isOneReached(const Value& flags, const Column<int>& target, double count) {
  return anyEntry(
      flags, [&](int id, const Value& flag) { return hasValue(flag, 0) && target(id) <= count; });
}

// The same, where flags beyond the table's rows mean nothing.
bool isRowReached(const Value& flagField, const Column<int>& target, double count) {
  const Value flags = flagsIn(flagField);
  return std::ranges::any_of(target.table().ids(),
                             [&](int id) { return isUntaken(flags, id) && target(id) <= count; });
}

bool isOneEarned(const Value& earned, const Value& taken) {
  return anyEntry(earned,
                  [&](int i, const Value& can) { return hasValue(can, 1) && isUntaken(taken, i); });
}

// -- Purchases

bool heroSelling(Facts facts) {
  const int taken = facts["award_count"].toInt();
  const std::vector<int>& targets =
      tables::activityHeroSelling->recharge(facts["day_count"].integer());
  return taken < tables::misc->herosellBuyLimit &&
         nth(targets, taken + 1) <= facts["charge_count"].number();
}

bool varnelTreasure(Facts facts) {
  const Column<int>& target = tables::activityVarnelTreasure->recharge;
  const double own = facts["charge_count"].number();
  return own != 0 &&
         (isOneReached(facts["self_awarded"], target, own) ||
          isOneReached(facts["whole_awarded"], target, facts["whole_charge_count"].number()));
}

bool goddess(Facts facts) {
  const Column<int>& target = tables::activityGoddessStrategy->recharge;
  return isOneReached(facts["daily_awarded"], target, facts["daily_charge_count"].number()) ||
         isOneReached(facts["whole_awarded"], target, facts["total_point"].number());
}

bool aliceBox(Facts facts) {
  constexpr int boxes = 3;
  const Value& info = facts["base_info"];
  return anyUpTo(boxes, [&](int box) {
    const Value& opened = entryAt(info["is_awarded"], box);
    return opened && opened.number() < tables::activityAliceBox->limitTimes(box) &&
           info["charge_count"].number() >= tables::activityAliceBox->cost(box);
  });
}

// -- Funds and cards

bool monthFund(Facts facts) {
  const int64_t running = facts.now - facts.record["start_time"].integer();
  return hasValue(facts["is_buy"], 1) && running >= 0 &&
         isUntaken(facts["is_award"], running / (7 * OneDaySec) + 1);
}

bool selvane(Facts facts) {
  return hasValue(facts["is_buy"], 1) &&
         anyEntry(facts["is_awarded"], [&](int day, const Value& flag) {
           return day <= facts["day_count"].integer() && hasValue(flag, 0);
         });
}

bool halvickCard(Facts facts) {
  constexpr int extras = 4;
  return hasValue(facts["progress"], 0) || anyUpTo(extras, [&](int id) {
           return tables::halvickExtraReward->progress(id) <= facts["progress"].number() &&
                  isUntaken(facts["extra_awarded"], id);
         });
}

bool quilletTravel(Facts facts) {
  double taken = 0, earned = 0;
  for (size_t i = 0; i < facts["self_awarded"].size(); ++i) {
    taken += facts["self_awarded"][i].number();
    earned += facts["self_achieved"][i].number();
  }
  if (hasValue(facts["is_buy"], 1) && taken < earned) return true;
  const Value::List& bonuses = facts["whole_awarded"].items();
  const auto next =
      std::ranges::find_if(bonuses, [](const Value& flag) { return hasValue(flag, 0); });
  return next != bonuses.end() &&
         tables::activityQuilletTravelBonus->reqNum(next - bonuses.begin() + 1) <=
             facts["whole_charge_count"].number();
}

// -- Missions

bool cultivate(Facts facts) {
  constexpr int lastDay = 7;
  const ActivityCultivateTable& table = *tables::activityCultivate;
  const int64_t today = facts["day"].integer();
  if (facts["hero"].integer() <= 0 || today > lastDay) return false;
  return anyUpTo(today, [&](int day) {
    const std::vector<int>& rows = table.getIdByDay(day);
    const int type = table.type(nth(rows, 1));
    const double spent = facts[day == lastDay ? "consume7" : "consume6"].number();
    return anyUpTo(2, [&](int place) {
      const int id = nth(rows, place);
      return isUntaken(facts["awards"], id) &&
             (type == table.ForComing ||
              (type == table.ForSpending && table.condition(id) <= spent));
    });
  });
}

bool isMissionDone(Facts facts, int mission) {
  return hasValue(entryAt(facts["mission_list"], mission)["is_complete"], 1) &&
         isUntaken(facts["base_info"]["is_awards"], mission);
}

bool training(Facts facts, int64_t hero) {
  return anyUpTo(std::ssize(facts["base_info"]["is_awards"]),
                 [&](int mission) { return isMissionDone(facts, mission); }) &&
         selfPlayer().getHeroIgnoreAwaken(static_cast<int>(hero));
}

bool skinWarmUp(Facts facts) {
  return anyEntry(facts["mission_list"], [&](int mission, const Value&) {
    return isMissionDone(facts, mission) && tables::activitySkinWarmup2->type(mission) == 1;
  });
}

bool party(Facts facts) {
  if (!facts["mission_list"]) return isSingleAwardWaiting(facts);
  const Value& info = facts["base_info"];
  const auto& starsNeeded = tables::misc->activityPartyExtraNum;
  return anyEntry(facts["mission_list"],
                  [](int, const Value& mission) {
                    return hasValue(mission["is_complete"], 1) && hasValue(mission["is_award"], 0);
                  }) ||
         anyUpTo(std::ssize(starsNeeded), [&](int i) {
           return nth(starsNeeded, i) <= info["stars"].number() &&
                  isUntaken(info["is_extra_awards"], i);
         });
}

bool missionChain(Facts facts) {
  const int64_t current = facts["base_info"]["cur_mission"].integer();
  const Value& mission = entryAt(facts["mission_list"], current);
  return hasValue(mission["is_award"], 0) &&
         mission["count"].number() >= tables::activityTwentyFourMission->num(current);
}

bool never(Facts) { return false; }

struct RuleOf {
  int activity;
  bool (*isWaiting)(Facts);
};
struct Rule : Registered<Activity> {
  explicit Rule(RuleOf rule) : Registered({.id = rule.activity, .isWaiting = rule.isWaiting}) {}
};
const Rule awardRules[] = {
    Rule({Activities::PointExchange, never}),
    Rule({Activities::Multiskin, never}),
    Rule({Activities::HeroSelling, heroSelling}),
    Rule({Activities::VarnelTreasure, varnelTreasure}),
    Rule({Activities::Goddess, goddess}),
    Rule({Activities::AliceBox, aliceBox}),
    Rule({Activities::MonthFundAward, monthFund}),
    Rule({Activities::Selvane, selvane}),
    Rule({Activities::HalvickCard, halvickCard}),
    Rule({Activities::QuilletTravel, quilletTravel}),
    Rule({Activities::Cultivate, cultivate}),
    Rule({Activities::SkinWarmUp2, skinWarmUp}),
    Rule({Activities::PARTY, party}),
    Rule({Activities::TwentyFourMission, missionChain}),
    Rule({Activities::GirlTraining,
          [](Facts facts) { return training(facts, tables::misc->activityGirlTrainingPartner); }}),
    Rule({Activities::GirlTraining2,
          [](Facts facts) {
            return training(facts,
                            tables::misc->getValue("activity_girl_training2_partner").integer());
          }}),
    Rule({Activities::SevendayGoal,
          [](Facts facts) {
            return facts.now > facts["end_time"].integer() && isSingleAwardWaiting(facts);
          }}),
    Rule({Activities::PetBagBigSell,
          [](Facts facts) { return isOneEarned(facts["can_award"], facts["is_awards"]); }}),
    Rule({Activities::PetAndGirls,
          [](Facts facts) {
            return isOneEarned(flagsIn(facts["can_award"]), flagsIn(facts["is_awarded"]));
          }}),
    Rule({Activities::SINGLE_DOG,
          [](Facts facts) {
            return facts.now < facts.record["end_time"].integer() &&
                   hasValue(facts["is_reward"], 0) &&
                   static_cast<int64_t>(tables::misc->singleDogGiftTime) <= facts.now;
          }}),
    Rule({Activities::GROW_UP,
          [](Facts facts) {
            return isRowReached(facts["is_awards"], tables::activityNewLevUp->level, facts.lev);
          }}),
    Rule({Activities::NEW_DAY_CHARGE,
          [](Facts facts) {
            return isRowReached(facts["is_awards"], tables::activityNewDayCharge->charge,
                                facts["charge_count"].number());
          }}),
    Rule({Activities::ACCUMULATE_CHARGE,
          [](Facts facts) {
            return isRowReached(facts["is_awards"], tables::activityNewCharge->recharge,
                                facts["charge_count"].number());
          }}),
    Rule({Activities::VarnelTreasureNew,
          [](Facts facts) {
            return isRowReached(facts["is_award"], tables::varnelTreasureNew->recharge,
                                facts["charge_count"].number());
          }}),
    Rule({Activities::SmallMonthCard,
          [](Facts facts) {
            return hasValue(facts["step"], 2) && hasValue(facts["is_awarded"], 0);
          }}),
    Rule({Activities::CollegeConsume,
          [](Facts facts) { return facts["base_info"]["free_times"].number() > 0; }}),
    Rule({Activities::SkinCharge, [](Facts facts) {
            return hasValue(facts["is_awarded"], 0) &&
                   facts["charge"].number() >= tables::activitySkinCharge->price(1);
          }})};

}  // namespace
}  // namespace vyn
