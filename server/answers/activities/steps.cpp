#include "server/answers/activities/steps.h"

#include <map>

#include "base/models/no_model_access.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/text/text.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/mail.h"

namespace server {
using vyn::AwardStep, vyn::applyClaim;

namespace {

int64_t amountOf(const Value& player, int id) {
  if (id < 0) return player[vyn::tables::asset->backendName(id)].integer();
  if (const int model = vyn::tables::item->skinModel(id);
      model != 0 && itemCount(player, id) == 0) {
    return std::ranges::any_of(player["heros"], [model](const Value& hero) {
      return hero["skin_ids"].has(std::to_string(model));
    });
  }
  if (!vyn::tables::hero->has(id)) return itemCount(player, id);
  return ownsHero(player, id);
}

// The gifts that the player gets, by the positions that were picked.
std::vector<int> giftsOf(const AwardStep& step, const Value& choice) {
  if (!step.isChoice()) return step.gifts;
  const Value& several = choice["choice_ids"];
  const Value picks = several.isList() ? several : Value::list({choice["sub_award_id"]});
  if (static_cast<int>(picks.size()) != step.picks) throw Refusal{notPossible};
  std::vector<int> gifts;
  for (const Value& pick : picks) {
    const int gift = vyn::nth(step.gifts, pick.toInt());
    if (gift == 0 || std::ranges::count(picks, pick) > 1) throw Refusal{notPossible};
    gifts.push_back(gift);
  }
  return gifts;
}

std::vector<Gift> goodsOf(const std::vector<int>& gifts, const std::vector<vyn::Reward>& items) {
  std::vector<Gift> goods;
  for (int gift : gifts) std::ranges::copy(goodsOfGift(gift), std::back_inserter(goods));
  for (const vyn::Reward& part : items) goods.push_back({part.id, part.count});
  return goods;
}

void payFor(Value& player, const AwardStep& step) {
  for (const vyn::Reward& part : step.cost) {
    if (part.id > 0) {
      takeItem(player, part.id, part.count);
      continue;
    }
    const std::string& money = vyn::tables::asset->backendName(part.id);
    if (step.isDeposit) {
      deposit(player, money.c_str(), part.count);
    } else {
      pay(player, money.c_str(), part.count);
    }
  }
}

// A step's line in the letter, and the number that it adds to that line. Rows of a shop have no
// text and are named after their goods.
std::pair<std::string, int64_t> lineOf(const AwardStep& step) {
  const std::vector<vyn::Reward> rewards = step.rewards();
  if (!step.text.empty() || rewards.empty()) return {step.text, 1};
  return {rewards.front().name(), rewards.front().count};
}

void enclose(Mail& letter, const Value& player, const AwardStep& step) {
  // A player who hasn't chosen gets the first ones.
  const size_t count = step.isChoice() ? static_cast<size_t>(step.picks) : step.gifts.size();
  for (size_t i = 0; i < std::min(count, step.gifts.size()); ++i) {
    letter.unwrap(player, step.gifts[i]);
  }
  for (const vyn::Reward& item : step.items) letter.add({item.id, item.count});
}

}  // namespace

vyn::ActivityFacts factsOf(const Value& record, const Value& player, int64_t now) {
  return {.record = record,
          .lev = player["lev"].toInt(),
          .vip = player["vip"].toInt(),
          .charge = player["charge"].integer(),
          .now = now,
          .hasCard =
              player["left_card_day"].integer() > 0 || player["left_week_card_day"].integer() > 0,
          .owned = [&player](int id) { return amountOf(player, id); }};
}

vyn::AwardSteps stepsOf(const Value& record, const Value& player, int64_t now) {
  const vyn::NoModelAccess rule;
  return vyn::awardStepsOf(factsOf(record, player, now));
}

void resetTakenCount(Value& details, const AwardStep& step) {
  if (step.counter.empty()) return;
  const size_t dot = step.counter.rfind('.');
  if (dot != std::string::npos && std::isdigit(step.counter[dot + 1])) {
    const std::string holder = step.counter.substr(0, dot);
    if (!vyn::fieldAt(details, holder)) vyn::setField(details, holder, "");
  }
  vyn::setField(details, step.counter, 0);
}

namespace {

using Told = std::function<Value(const Value& details)>;

// Takes the ready steps one by one, since one may open the next or use up its points.
void mailReady(Value& details, const Told& told, Value& player, const std::string& greeting,
               bool (*isMeant)(const AwardStep& step)) {
  Value record = told(details);
  std::map<std::pair<int, int>, int> sent;
  std::vector<std::pair<std::string, int64_t>> lines;
  // What costs nothing comes first, since it may bring points.
  const auto rank = [](const AwardStep& step) {
    return std::pair(step.points.count == 0, std::max(step.points.count, step.target));
  };
  const auto next = [&] {
    std::optional<AwardStep> best;
    for (AwardStep& step : stepsOf(record, player, record["end_time"].integer() - 1)) {
      constexpr int maxOfOne = 1000;
      if (!step.comesByMail() || !isMeant(step)) continue;
      if (!step.taken) step.taken = 0;  // it has opened today
      if (step.state() != AwardStep::Ready || (best && rank(step) <= rank(*best))) continue;
      if (sent[{step.id, step.sub}] < (step.limit > 0 ? step.limit : maxOfOne)) best = step;
    }
    return best;
  };
  Mail letter{.title = vyn::tables::activities->name(record["table_id"].integer()),
              .content = greeting};
  while (const std::optional<AwardStep> step = next()) {
    ++sent[{step->id, step->sub}];
    const auto [text, count] = lineOf(*step);
    if (lines.empty() || lines.back().first != text) lines.emplace_back(text, 0);
    lines.back().second += count;
    enclose(letter, player, *step);
    applyClaim(details, *step);
    record = told(details);
  }
  for (const auto& [text, count] : lines) {
    if (text.empty()) continue;
    letter.content += "\n" + text + (count > 1 ? " x" + vyn::num2ThousandsStr(count) : "");
  }
  sendMailUnlessEmpty(player, letter);
}

}  // namespace

void mailUnclaimedAwards(Value details, const Told& told, Value& player) {
  mailReady(details, told, player, "The event is over, and this was still waiting for you:",
            [](const AwardStep& step) { return !step.isDaily; });
}

void mailUnclaimedDailyAwards(int activity, Value& details, Value& player) {
  const auto told = [activity](const Value& now) -> Value {
    return {{"table_id", activity}, {"is_open", 1}, {"days", -1}, {"details", now}};
  };
  mailReady(details, told, player, "The day is over, and this was still waiting for you:",
            [](const AwardStep& step) { return step.isDaily; });
}

Value take(World& world, int activity, const AwardStep& step, const Value& choice) {
  if (step.state() != AwardStep::Ready) throw Refusal{notPossible};
  const std::vector<int> gifts = giftsOf(step, choice);
  if (!step.cost.empty()) requireRoom(world.player, goodsOf(gifts, step.items));
  payFor(world.player, step);
  applyClaim(activityDetails(world, activity), step);
  for (const AwardStep& other :
       stepsOf(activityRecord(world, activity), world.player, world.now())) {
    // Taking this step has opened the other.
    if (!other.taken) resetTakenCount(activityDetails(world, activity), other);
  }
  Value awards = Value::list();
  for (int gift : gifts) {
    for (const Value& award : grantGift(world.player, gift)) awards.add(award);
  }
  for (const vyn::Reward& item : step.items) {
    awards.add(grantReward(world.player, {item.id, item.count}));
  }
  return awards;
}

}  // namespace server
