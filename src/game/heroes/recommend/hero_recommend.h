#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"
#include "game/state/hero/hero.h"

namespace vyn {

// Which heroes the server recommends, overall and for each kind of fight, and who has the strongest
// of each. All lists keep the server's order. `done` is called in any case.
class HeroRecommend : public BaseModel {
 public:
  void onRegister() override;

  void getHeroScore(const Value& params, Done done = {});
  void getRecommendInfo(const Value& params = {}, Done done = {});   // fills the lists
  void getHeroRecommendDetail(const Value& params, Done done = {});  // {table_id}
  void getForceRankList(const Value& params, Done done = {});        // {table_id}

  Value recommendInfo;  // the last ranking; nothing while it has to be loaded
  void clearRecommend() { recommendInfo = {}; }

  struct Ranked {
    int table_id = 0;
    int rank = 0;                // in the server's whole list, from 1
    double recommend_score = 0;  // only in the overall ranking
  };
  using Ranking = std::vector<Ranked>;
  Ranking totalRankList, sxRankList, notSxRankList;
  // By the id of the group.
  std::map<int, Ranking> totalSubRankList, collectedSubRankList, unCollectedSubRankList;

  void handleRecommendScores(const Value& scores) { heroRecommendScores = scores; }
  std::optional<double> getHeroRecommendScore(int tableID) const;

  void toRecommendDetailWindow(int tableID);
  // Opens the library at a hero. It pages through the player's own, and then through all others.
  void toTujianHeroDetail(int tableID);
  std::optional<int> getCurrentIndex(int tableID) const;  // in the library's list, from 1

 private:
  void initialData(const Value& reply);
  void listLibrary();

  Value heroRecommendScores;
  std::vector<Ref<Hero>> library_;
};

}  // namespace vyn
