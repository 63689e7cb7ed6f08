#include "game/tasks/rank_list/rank_list.h"

#include "game/guild/members/self_guild.h"
#include "game/tasks/rank_list/rank_table.h"
#include "names/SubRankType.h"
#include "names/mid.h"

namespace vyn {

Value RankList::formationVal(int type, const std::string& title) {
  return {{"type", type}, {"title", title}, {"subList", Value::list()}};
}

Value RankList::formationSubVal(int subType, const Value& myRank, const Value& list) {
  const int row = tables::rank->getIDBySubType(subType);
  if (row == 0) return Value::record();
  return {{"sub_type", subType},
          {"title", tables::rank->title(row)},
          {"info_text", tables::rank->infoText(row)},
          {"score_title", tables::rank->scoreTitle(row)},
          {"rankList", list},
          {"myRank", getMyRank(subType, myRank)}};
}

Value RankList::getMyRank(int subType, const Value& told) {
  Value own = told.isNumber() ? Value{{"rank", told}} : told;
  if (!own.isRecord()) return {};
  switch (subType) {
    case SubRankType::ARENA_RANK:
      own.set("score", own["rank"]);
      break;
    case SubRankType::SKYCITY_SUB_RANK:
    case SubRankType::SKYCITY_SUB_RANK_2:
      if (own["rank"].integer() > 0) own.set("score", own["my_floor"]);
      break;
    case SubRankType::PARADISE_GUILD_DAMAGE:
    case SubRankType::GUILD_RANK_INFO:
    case SubRankType::TOTAL_GUILD_RANK:
      if (const SelfGuild& guild = model<SelfGuild>(); guild.guild_id != 0) {
        own.set("name", guild.guild_name).set("icon", guild.guild_icon);
      }
      break;
  }
  return own;
}

RankList::RankList() {
  std::vector<int> shown = tables::rank->ids();
  std::erase_if(shown, [](int id) { return tables::rank->isShow(id) != 1; });
  rankList_ = getRankData(shown);
}

Value RankList::getRankData(const std::vector<int>& ids) const {
  Value categories = Value::record();
  for (int id : ids) {
    const int type = tables::rank->type(id);
    Value& category = categories.edit(std::to_string(type));
    if (!category) category = formationVal(type, "");
    category.edit("subList").add(formationSubVal(tables::rank->subType(id)));
  }
  return categories;
}

void RankList::resetSpecialSubList(int type, int subType, bool add, size_t position) {
  const std::string category = std::to_string(type);
  Value::List rankings = rankList_[category]["subList"].items();
  const auto known = std::ranges::find_if(
      rankings, [&](const Value& ranking) { return ranking["sub_type"].toInt() == subType; });
  const bool isThere = known != rankings.end();
  if (isThere == add) return;
  if (isThere) {
    rankings.erase(known);
  } else {
    rankings.insert(rankings.begin() + std::min(position - 1, rankings.size()),
                    formationSubVal(subType));
  }
  rankList_.set(category, formationVal(type, "").set("subList", rankings));
}

void RankList::loadRankList(std::vector<int> subTypes, bool clearAll, Done done) {
  clearRealTimeInfo(clearAll);
  std::erase_if(subTypes, [this](int subType) { return loaded_.contains(subType); });
  if (subTypes.empty()) return done(error::OK, Value::record());
  ask(mid::LOAD_RANK_LIST, {{"rank_types", subTypes}})
      .onOk([this](const Value& reply) {
        for (const Value& ranking : reply["rank_list"]) {
          if (ranking.empty()) continue;
          setRankInfoBySubType(ranking["rank_type"].toInt(), ranking["rank_info"]);
        }
      })
      .then(done);
}

Value RankList::getRankInfoByType(int subType) const {
  const Value& info = lookUp(loaded_, subType);
  const Value own = loaded_.contains(subType) ? info["my_rank"] : Value::record();
  return formationSubVal(subType, own, info["rank_info"].items());
}

void RankList::clearRealTimeInfo(bool clearAll) {
  std::erase_if(loaded_, [&](const auto& ranking) {
    const int row = tables::rank->getIDBySubType(ranking.first);
    return row != 0 && (clearAll || tables::rank->isRealtime(row) == 1);
  });
}

MODEL(RankList)

}  // namespace vyn
