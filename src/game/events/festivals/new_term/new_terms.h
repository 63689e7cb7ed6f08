#pragma once

#include "base/requests/request.h"
#include "game/activities/centre/event_model.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// First Bell of Term. The details hold base_info with the player's charm and connection;
// collection_items, which presents were ever held; and got_items, for which of them the
// gift was taken.
class NewTermsModel : public EventModel {
 public:
  NewTermsModel() : EventModel(Activities::NewTerms) {}

  Detail<int> charm{*this, "base_info.charm"}, connection{*this, "base_info.connection"};

  // Makes this many of a recipe's present, or more if some turn out double.
  Request<int, int> makePresent{*this,
                                mid::NEW_TERMS_MAKE_GIFT,
                                {"id", "num"},
                                ticksOff("collection_items"),
                                spendMaterials,
                                grants,
                                [this](const Value& reply) { makePresentLogs_ = reply["logs"]; }};
  Request<Value, int, int> givePresent{
      *this,
      mid::NEW_TERMS_SEND_ITEM,
      {"player_id", "item_id", "num"},
      [](Ask& ask, const Value&, int item, int count) { ask.spend(item, count); },
      keeps(Kept{"connection", "base_info.connection"})};
  // Claims the gift for ties, charm or a new present: a step that a window of the event shows.
  Request<int> getPresent{*this,
                          mid::NEW_TERMS_GET_CONNECTION_GIFT,
                          {"id"},
                          [this](Ask& ask, int id) { ask.onOk(claims(id)); },
                          grants};

  // Their replies go only to the caller.
  Request<> getCharmRankList{*this, mid::NEW_TERMS_GET_CHARM_RANK, {}};
  Request<> getConnectionRankList{*this, mid::NEW_TERMS_GET_CONNECTION_RANK, {}};
  Request<> getMakeLogs{*this, mid::NEW_TERMS_GET_MAKE_LOGS, {}};
  Request<> getReceiveLogs{*this, mid::NEW_TERMS_GET_RECEIVE_LOGS, {}};
  Request<> getRecommendList{*this, mid::NEW_TERMS_GET_RECOMMEND_LIST, {}};

  // What the last materials have become: {item_id, item_num}, the newest first.
  const Value& makePresentLogs() const { return makePresentLogs_; }

 private:
  static void spendMaterials(Ask& ask, int recipe, int count);

  Value makePresentLogs_;
};

}  // namespace vyn
