#include "game/rank_list/rank_list.h"

#include "game/rank_list/rank_table.h"
#include "names/SubRankType.h"

namespace vyn {
namespace {

// A ranking without players.
Value describe(int subType) {
  const int row = tables::rank->getIDBySubType(subType);
  if (row == 0) return Value::record();
  return {{"sub_type", subType},
          {"title", tables::rank->title(row)},
          {"info_text", tables::rank->infoText(row)}};
}

Value& categoryIn(Value& categories, int type) {
  Value& category = categories.edit(std::to_string(type));
  if (!category) category = {{"type", type}, {"title", ""}, {"subList", Value::list()}};
  return category;
}

size_t placeOf(const Value& rankings, int subType) {
  const auto found = std::find_if(rankings.begin(), rankings.end(), [&](const Value& ranking) {
    return ranking["sub_type"] == Value(subType);
  });
  return static_cast<size_t>(found - rankings.begin());
}

// The player's own place, which the server tells as a number or as a record.
Value ownPlace(int subType, const Value& told) {
  Value own = told.isNumber() ? Value{{"rank", told}} : told;
  if (!own.isRecord()) return {};
  if (subType == SubRankType::ARENA_RANK) own.set("score", own["rank"]);
  const bool isSkyCity =
      subType == SubRankType::SKYCITY_SUB_RANK || subType == SubRankType::SKYCITY_SUB_RANK_2;
  if (isSkyCity && own["rank"].integer() > 0) own.set("score", own["my_floor"]);
  return own;
}

}  // namespace

RankList::RankList() {
  std::vector<int> shown;
  for (int id : tables::rank->ids()) {
    if (tables::rank->isShow(id) == 1) shown.push_back(id);
  }
  rankList_ = getRankData(shown);
}

Value RankList::getRankData(const std::vector<int>& ids) const {
  Value categories = Value::record();
  for (int id : ids) {
    categoryIn(categories, tables::rank->type(id))
        .edit("subList")
        .add(describe(tables::rank->subType(id)));
  }
  return categories;
}

void RankList::resetSpecialSubList(int type, int subType, bool add, size_t position) {
  if (!add && !rankList_.has(std::to_string(type))) return;
  Value& rankings = categoryIn(rankList_, type).edit("subList");
  const size_t place = placeOf(rankings, subType);
  const bool isThere = place < rankings.size();
  if (isThere && !add) rankings.remove(place);
  if (isThere || !add) return;
  Value::List changed = rankings.items();
  const size_t before = std::min(std::max<size_t>(position, 1) - 1, changed.size());
  changed.insert(changed.begin() + static_cast<std::ptrdiff_t>(before), describe(subType));
  rankings = changed;
}

void RankList::loadRankList(const std::vector<int>& subTypes, bool clearAll, Done done) {
  clearRealTimeInfo(clearAll);
  std::vector<int> missing = subTypes;
  std::erase_if(missing, [this](int subType) { return loaded_.contains(subType); });
  if (missing.empty()) return done(error::OK, Value::record());
  ask(mid::LOAD_RANK_LIST, {{"rank_types", missing}})
      .onOk([this](const Value& reply) {
        for (const Value& ranking : reply["rank_list"]) {
          if (ranking.empty()) continue;
          setRankInfoBySubType(static_cast<int>(ranking["rank_type"].integer()),
                               ranking["rank_info"]);
        }
      })
      .then(done);
}

Value RankList::getRankInfoByType(int subType) const {
  Value ranking = describe(subType);
  const auto info = loaded_.find(subType);
  if (info == loaded_.end()) return ranking.set("rankList", Value::list());
  ranking.set("rankList", Value(info->second["rank_info"].items()));
  return ranking.set("myRank", ownPlace(subType, info->second["my_rank"]));
}

void RankList::clearRealTimeInfo(bool clearAll) {
  std::erase_if(loaded_, [&](const auto& ranking) {
    const int row = tables::rank->getIDBySubType(ranking.first);
    return row != 0 && (clearAll || tables::rank->isRealtime(row) == 1);
  });
}

MODEL(RankList)

}  // namespace vyn
