#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/wishes/ranked_activity.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {

const RankedActivity& RankedActivity::of(int activity) {
  const auto& rows = Registered<RankedActivity>::all();
  const auto row = std::ranges::find(rows, activity, &RankedActivity::id);
  if (row == rows.end()) throw Error("activity " + std::to_string(activity) + " has no ranking");
  return *row;
}

std::vector<Reward> prizeOf(const RankRewardTable& table, int band) {
  std::vector<Reward> prize = getFormatItemsByIdNums(table.itemIds(band), table.itemNums(band));
  if (const int crystals = table.crystal(band); crystals > 0) {
    prize.push_back({CRYSTAL_ICON, crystals});
  }
  return prize;
}

namespace {

// -- Two weeks of work that are nothing but a ranking

std::vector<ActivityEntry> entriesOfRanks() {
  return {{.text = "ACTIVITY_RANKS", .feature = "activity_ranks", .isInfoOnly = true},
          {.text = "ACTIVITY_PRIZES", .feature = "activity_prizes", .isInfoOnly = true}};
}
std::string ownRank(const Value& details) {
  const Value& rank = details["self_rank"];
  return hasValue(rank, 0) ? tr("NO_RANK_TEXT") : statusText("ACTIVITY_OWN_RANK", rank);
}

const Registered<Activity> strongest{{.id = Activities::AttrRank,
                                      .counts = {{"score", deed::heroLevelled},
                                                 {"score", deed::skillRaised},
                                                 {"score", deed::gearEnchanted},
                                                 {"score", deed::practised}},
                                      .entries = entriesOfRanks(),
                                      .status = ownRank}};
const Registered<RankedActivity> ranksOfStrongest{
    {.id = Activities::AttrRank,
     .score = "score",
     .scoreTitle = "ACTIVITY_RANK_POINTS",
     .best = 150,
     .middle = 50,
     .bands = []() -> const Bands& { return tables::activityAttrRangeReward->bands; },
     .prize = [](int band) { return prizeOf(*tables::activityAttrRangeReward, band); }}};

const Registered<Activity> scholarship{{.id = Activities::Scholarship,
                                        .counts = {{"score", deed::missionClaimed}},
                                        .entries = entriesOfRanks(),
                                        .status = ownRank}};
const Registered<RankedActivity> ranksOfScholars{
    {.id = Activities::Scholarship,
     .score = "score",
     .scoreTitle = "ACTIVITY_RANK_POINTS",
     .best = 170,
     .middle = 60,
     .bands = []() -> const Bands& { return tables::activityScholarshipReward->bands; },
     .prize =
         [](int band) { return rewardsOfGift(tables::activityScholarshipReward->gift(band)); }}};

// -- What their entries open, and those of others

void openRanks(int activity) {
  const auto ranking = [activity](size_t) -> Ranking {
    const RankedActivity& ranked = RankedActivity::of(activity);
    const Value& details = activityList().details(activity);
    return {.players = details["rank_info"],
            .score = "score",
            .scoreTitle = tr(ranked.scoreTitle),
            .own = {{"rank", details["self_rank"].integer()},
                    {"score", fieldAt(details, ranked.score).integer()}}};
  };
  openRankings(activityList(),
               {.title = "ACTIVITY_RANKS",
                .follows = &activityList(),
                .load =
                    [activity](const Done& loaded) {
                      const RankedActivity& ranked = RankedActivity::of(activity);
                      if (ranked.load) return ranked.load(loaded);
                      activityList().loadSingleActivity(activity, loaded);
                    },
                .window = "activity_ranks"},
               {.ranking = ranking});
}

// Most activities have their ranks in the details already.
void showRanks(const Value& params, const Value&) {
  const int activity = params["table_id"].toInt();
  const auto load = RankedActivity::of(activity).load;
  if (!load) return openRanks(activity);
  load(doneIfOk(activityList(), [activity] { openRanks(activity); }));
}
const Registered<Feature> ranks{{.name = "activity_ranks", .open = showRanks}};

// "activity_prizes" {table_id}
class ActivityPrizesWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    const int activity = params["table_id"].toInt();
    const RankedActivity& ranked = RankedActivity::of(activity);
    setTitle(tr("ACTIVITY_PRIZES"));
    addText(tr("ACTIVITY_PRIZES_RULE"));
    addBands(ranked.bands(), ranked.prize,
             {.ownRank = activityList().details(activity)["self_rank"].toInt()});
  }
};
WINDOW(ActivityPrizesWindow)

}  // namespace
}  // namespace vyn
