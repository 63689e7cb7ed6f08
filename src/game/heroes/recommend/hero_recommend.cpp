#include "game/heroes/recommend/hero_recommend.h"

#include <set>

#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "names/event.h"

namespace vyn {

MODEL(HeroRecommend)

static const OnPush scoresAtLogin{
    Push::LoginPart, mid::GET_HERO_RECOMMEND_SCORES,
    [](const Value& scores) { model<HeroRecommend>().handleRecommendScores(scores); }};

// A new hero is no longer among the missing ones.
void HeroRecommend::onRegister() {
  registerEvent(event::HERO_ADDED, [this](const Event&) {
    if (recommendInfo.isNothing()) return;
    initialData(Value(recommendInfo));
    changed();
  });
}

void HeroRecommend::getHeroScore(const Value& params, Done done) {
  ask(mid::GET_HERO_SCORE, params).then(done);
}

void HeroRecommend::getRecommendInfo(const Value& params, Done done) {
  ask(mid::GET_RECOMMEND_INFO, params)
      .onOk([this](const Value& reply) { initialData(reply); })
      .then(done);
}

void HeroRecommend::getHeroRecommendDetail(const Value& params, Done done) {
  ask(mid::GET_HERO_RECOMMEND_DETAIL, params).then(done);
}

void HeroRecommend::getForceRankList(const Value& params, Done done) {
  ask(mid::GET_FORCE_RANK_LIST, params).then(done);
}

void HeroRecommend::initialData(const Value& reply) {
  recommendInfo = reply;
  totalRankList = sxRankList = notSxRankList = {};
  for (int rank = 1; const Value& entry : reply["total_rank_list"]) {
    const Ranked hero{entry["table_id"].toInt(), rank++, entry["recommend_score"].number()};
    totalRankList.push_back(hero);
    (tables::hero->isSX(hero.table_id) ? sxRankList : notSxRankList).push_back(hero);
  }

  std::set<int> ownTableIds;
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) ownTableIds.insert(hero->getFirstTableID());
  totalSubRankList = collectedSubRankList = unCollectedSubRankList = {};
  for (const auto& [key, ids] : reply["sub_rank_list"].fields()) {
    const int group = Value(key).toInt();
    Ranking &all = totalSubRankList[group], &own = collectedSubRankList[group],
            &missing = unCollectedSubRankList[group];
    for (int rank = 1; int id : ids.integers()) {
      all.push_back({id, rank++});
      (ownTableIds.contains(id) ? own : missing).push_back(all.back());
    }
  }
}

std::optional<double> HeroRecommend::getHeroRecommendScore(int tableID) const {
  return heroRecommendScores[std::to_string(tableID)].maybeNumber();
}

void HeroRecommend::toRecommendDetailWindow(int tableID) {
  const auto open = [tableID](const Value& reply) {
    if (!reply["force_info"]) return toast(tr("HERO_DATA_NOT_EXIST_TIP"));
    openWindow("hero_recommend_detail", {{"info", reply}, {"table_id", tableID}});
  };
  getHeroRecommendDetail({{"table_id", tableID}}, doneIfOk(*this, open));
}

void HeroRecommend::toTujianHeroDetail(int tableID) {
  closeWindows({"hero_recommend", "hero_recommend_rank", "hero_recommend_detail",
                "hero_recommend_player_rank"});
  if (WindowManager::get().isWindowOpen("tujian_herodetail")) return;
  listLibrary();
  const std::optional<int> current = getCurrentIndex(tableID);
  openWindow("tujian_herodetail", {{"heros", library_}, {"current", current ? *current : Value()}});
}

void HeroRecommend::listLibrary() {
  library_.clear();
  std::set<int> listed;
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    const int origin = getOriginHeroId(hero->getTableID());
    if (!tables::hero->isLibraryShow(origin)) continue;
    listed.insert(origin);
    library_.push_back(hero);
  }
  for (int id : tables::hero->getAllHeroes()) {
    const int origin = getOriginHeroId(id);
    if (tables::hero->isLibraryShow(origin) && listed.insert(origin).second) {
      library_.push_back(Hero::uncollected(origin));
    }
  }
}

std::optional<int> HeroRecommend::getCurrentIndex(int tableID) const {
  for (int place = 1; const Ref<Hero>& hero : library_) {
    if (hero->getFirstTableID() == tableID) return place;
    ++place;
  }
  return {};
}

}  // namespace vyn
