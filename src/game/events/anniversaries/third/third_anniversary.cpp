#include "game/events/anniversaries/third/third_anniversary.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/award_list.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/anniversaries/third/hammer/hammer_setup.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(ThirdAnniversaryModel)

namespace {

// A step stands for a row of one of the tables.
std::string placeOf(const char* list, int row) {
  return std::string(list) + "." + std::to_string(row);
}

// -- What is counted

std::vector<ActivityCount> deedsAtFair() {
  const ThirdAnniversaryMissionTable& missions = *tables::thirdAnniversaryMission;
  std::vector<ActivityCount> counts = missionsOf(missions, missions.condition);
  const ThirdAnniWordFindTable& finds = *tables::thirdAnniWordFind;
  for (int find : finds.ids()) {
    counts.push_back({.place = placeOf("collect_info.finds", find),
                      .deed = finds.goal.deed(find),
                      .kind = finds.goal.kind(find),
                      .id = finds.goal.id(find),
                      .isDaily = true,
                      .max = finds.num(find)});
  }
  const ThirdAnniversaryWordTable& words = *tables::thirdAnniversaryWord;
  for (int word : words.ids()) {
    counts.push_back({.place = placeOf("collect_info.words", word),
                      .deed = deed::itemGot,
                      .id = words.itemId(word)});
  }
  return counts;
}

// -- What there is to get

void addCakes(AwardSteps& steps, const ActivityFacts& facts) {
  const ActivityAnniversaryCakeTable& cakes = *tables::activityAnniversaryCake;
  for (int day : cakes.ids()) {
    steps.push_back({.id = fair::cakes + day,
                     .text = tr("THIRD_ANNI_CAKE", day, cakes.name(day)),
                     .gifts = {cakes.gift(day)},
                     .isOpen = facts.today() >= day,
                     .counter = placeOf("cakes", day)});
  }
}

void addDamageGifts(AwardSteps& steps, const ActivityFacts& facts) {
  const ActivityAnniversaryBossDamageTable& goals = *tables::activityAnniversaryBossDamage;
  for (int goal : goals.ids()) {
    steps.push_back({.id = fair::damage + goal,
                     .shop = "third_anniversary_boss",
                     .text = tr("THIRD_ANNI_DAMAGE_GOAL", num2ThousandsStr(goals.damage(goal))),
                     .items = {{goals.item(goal), goals.num(goal)}},
                     .progress = facts["boss_info"]["self_damage"],
                     .target = goals.damage(goal),
                     .counter = placeOf("boss_info.person_awarded", goal)});
  }
}

void addPoolGifts(AwardSteps& steps, const ActivityFacts& facts) {
  const ActivityAnniWishingpoolTable& gifts = *tables::activityAnniWishingpool;
  for (int row : gifts.ids()) {
    steps.push_back({.id = fair::wishes + row,
                     .shop = "third_anni_wish",
                     .text = tr("THIRD_ANNI_WISH_GOAL", gifts.getWishTimes(row)),
                     .gifts = {gifts.getGiftId(row)},
                     .progress = facts["wish_info"]["times"],
                     .target = gifts.getWishTimes(row),
                     .counter = placeOf("wish_info.awarded", row)});
  }
}

void addMissions(AwardSteps& steps, const ActivityFacts& facts) {
  const ThirdAnniversaryMissionTable& missions = *tables::thirdAnniversaryMission;
  for (int mission : missions.ids()) {
    const std::string place = placeOf("mission_list", mission);
    AwardStep step{.id = fair::missions + mission,
                   .shop = "third_anni_missions",
                   .text = missions.name(mission) + ": " + missions.mesc(mission),
                   .items = rewardsOf(missions.itemIds(mission), missions.itemNums(mission)),
                   .progress = fieldAt(facts.record["details"], place + ".count"),
                   .target = missions.condition(mission),
                   .counter = place + ".is_award"};
    steps.push_back(std::move(step));
  }
}

void addDiary(AwardSteps& steps, const ActivityFacts& facts) {
  const Value& details = facts.record["details"];
  const ThirdAnniWordFindTable& finds = *tables::thirdAnniWordFind;
  for (int find : finds.ids()) {
    steps.push_back({.id = fair::finds + find,
                     .shop = "third_anni_diary",
                     .text = finds.name(find),
                     .gifts = {finds.gift(find)},
                     .progress = fieldAt(details, placeOf("collect_info.finds", find)),
                     .target = finds.num(find),
                     .isDaily = true,
                     .counter = placeOf("collect_info.found", find)});
  }
  const ThirdAnniversaryWordRewardTable& parts = *tables::thirdAnniversaryWordReward;
  for (int part : parts.ids()) {
    std::string words;
    for (int word : parts.wordTypes(part)) {
      words += (words.empty() ? "" : " ") + tables::thirdAnniversaryWord->word(word);
    }
    steps.push_back(
        {.id = fair::parts + part,
         .shop = "third_anni_diary",
         .text = words,
         .gifts = {parts.gift(part)},
         .progress = std::ranges::count_if(
             parts.wordTypes(part), [&](int word) { return fair::wordsHad(details, word) > 0; }),
         .target = std::ssize(parts.wordTypes(part)),
         .counter = placeOf("collect_info.awarded", part)});
  }
}

AwardSteps giftsOfFair(const ActivityFacts& facts) {
  AwardSteps steps;
  for (auto add : {addCakes, addDamageGifts, addPoolGifts, addMissions, addDiary}) {
    add(steps, facts);
  }
  return steps;
}

const Registered<Activity> foundersFair{
    {.id = Activities::ThirdAnniversary,
     .details = {{"collect_info", {{"words", Value::record()}}}, {"mission_list", Value::list()}},
     .countsOfTable = deedsAtFair,
     .steps = giftsOfFair,
     .entries = {{.text = "THIRD_ANNI_GO",
                  .feature = "third_anni_main",
                  .hasNews = hasNewsIn<ThirdAnniversaryModel>},
                 {.text = "THIRD_ANNI_GO_CAKES", .feature = "cake_rule", .isInfoOnly = true}}}};

const Registered<Feature> fairGround{{.name = "third_anni_main", .load = [](Done done) {
                                        model<ThirdAnniversaryModel>().loadInfo(std::move(done));
                                      }}};

}  // namespace

ThirdAnniversaryModel::ThirdAnniversaryModel()
    : EventModel(Activities::ThirdAnniversary), diglett(*this, hammerSetup()) {}

EventNews ThirdAnniversaryModel::news() const {
  const auto waits = [this](const char* shop) { return hasReadyStep(stepsOf(activity, shop)); };
  // If the server hasn't said how many were taken, all may be gone.
  const bool coinsLieThere = details()["wish_info"].has("coins") && coinsByPool() > 0;
  return {{"boss_news", waits("third_anniversary_boss")},
          {"hammer_news", diglett.unlimitedRuns() > 0},
          {"wish_news", wishingCoins() > 0 || coinsLieThere || waits("third_anni_wish")},
          {"bag_news", hasValue(details()["bag_info"]["opened"], 0)},
          {"mission_news", waits("third_anni_missions")},
          {"diary_news", waits("third_anni_diary")}};
}

int64_t ThirdAnniversaryModel::wishingCoins() {
  return itemCount(tables::misc->activityAnniversaryWishCoin);
}

int ThirdAnniversaryModel::coinsToday() {
  return fair::coinsReached(serverTime().getSecondsOfDay());
}

int ThirdAnniversaryModel::coinsByPool() const {
  return coinsToday() - details()["wish_info"]["coins"].toInt();
}

int ThirdAnniversaryModel::getBossStage() const { return fair::bossStage(bossHp(), bossHpLimit()); }

int ThirdAnniversaryModel::getBossID() const { return fair::bossOn(dayCount(), getBossStage()); }

void ThirdAnniversaryModel::payWithCoin(Ask& ask, const std::string& /*wish*/) {
  ask.spend(tables::misc->activityAnniversaryWishCoin, 1);
}

// -- What client and server both compute

int fair::bossStage(int64_t left, int64_t limit) {
  if (limit <= 0) return 1;
  const double share = static_cast<double>(left) / static_cast<double>(limit);
  const auto reached = std::ranges::count_if(tables::misc->thirdAnniversaryBossStage,
                                             [share](double stage) { return share <= stage; });
  return std::max(static_cast<int>(reached), 1);
}

// After the last stage, the last guest stays.
int fair::bossOn(int day, int stage) {
  const ThirdAnniversaryBossTable& table = *tables::thirdAnniversaryBoss;
  return stage <= 1 ? table.stage1(day) : stage == 2 ? table.stage2(day) : table.stage3(day);
}

int64_t fair::wordsHad(const Value& details, int word) {
  return fieldAt(details, placeOf("collect_info.words", word)).integer();
}

int64_t fair::allWordsHad(const Value& details) {
  int64_t all = 0;
  for (int word : tables::thirdAnniversaryWord->ids()) all += wordsHad(details, word);
  return all;
}

int fair::coinsReached(int secondOfDay) {
  return static_cast<int>(std::ranges::count_if(tables::misc->activityAnniversaryWishTime,
                                                [=](double time) { return secondOfDay >= time; }));
}

bool fair::isGuestThere(int secondOfDay) {
  return secondOfDay >= tables::misc->thirdAnniversaryBossStartTime &&
         secondOfDay < tables::misc->thirdAnniversaryBossEndTime;
}

}  // namespace vyn
