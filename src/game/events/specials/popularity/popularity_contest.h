#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/specials/popularity/popularity_tables.h"
#include "names/PopularityShowOrder.h"
#include "names/mid.h"

namespace vyn {

// Star of the Academy: who is the favourite of all? The list of candidates comes in pages, each of
// which shows the last five of the one before.
class PopularityContest : public EventModel {
 public:
  PopularityContest();

  // -- The phases

  Detail<int> dayCount{*this, "base_info.day_count"};
  Detail<int> getPredictHero{*this, "base_info.predict_hero"};
  Detail<Value> getPollRecord{*this, "poll_record"};  // the player's own votes, as entries by hero
  int getStage() const { return tables::activityVoteTimeline->getStage(dayCount()); }
  int64_t getStageEndtime() const;  // 0 without a phase
  bool countsSuper() const { return tables::activityVoteTimeline->isShowSuper(getStage()) == 1; }

  // -- The list

  const Value::List& getPollInfo() const { return pollInfo_; }
  int getStartPos() const { return startPos_; }
  int getCurrentIndex() const { return startPos_ + static_cast<int>(pollInfo_.size()); }
  static int getTotal() { return static_cast<int>(tables::activityVotePartner->ids().size()); }
  int getOrder() const { return order_; }  // of PopularityShowOrder
  void toggleSortOrder();
  void clear();  // back to the first page, the best first
  // Where a page of PopularityLoadDataType begins; nothing where there is none.
  std::optional<int> startOf(int loadType) const;
  // For a page that doesn't exist nothing is sent, and `done` isn't called.
  void getPollList(int loadType, Done done);
  // Loads the shown page again, for the current votes.
  void reload(Done done);
  // The first three, whatever page is shown.
  const Value::List& getLeaders() const { return leaders_; }

  // -- Votes

  void poll(int hero, int modelID, int kind, int count, Done done);
  Request<int> predict{*this,
                       mid::POPULARITY_PREDICT,
                       {"table_id"},
                       [](Ask& ask) { ask.quiet(); },
                       [this](const Value& reply) { keepBaseInfo(reply); }};
  Request<int> getPollPlayerRankList{
      *this, mid::POPULARITY_POLL_RANK_LIST, {"table_id"}, [](Ask& ask) { ask.quiet(); }};
  Request<int> getSingleRankById{
      *this, mid::POPULARITY_GET_SINGLE_RANK, {"table_id"}, [](Ask& ask) { ask.quiet(); }};

 private:
  static constexpr int leaders = 3;
  bool showsLeaders() const { return startPos_ == 1 && order_ == PopularityShowOrder::DOWN; }
  void loadFrom(int start, Done done);
  void keepBaseInfo(const Value& reply);
  // The entries of a page, with their ranks.
  static Value::List ranked(const Value& page, int start, int order);

  Value::List pollInfo_, leaders_;
  int startPos_ = 1, order_ = PopularityShowOrder::DOWN;
};

}  // namespace vyn
