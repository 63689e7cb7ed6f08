#pragma once

#include <deque>

#include "base/data/config_table.h"
#include "base/models/model.h"

namespace vyn {

// The sentences that cross the top of the home screen. The first rows are those of SystemBroadcast.
struct AnnounceTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::string> content{this, "content"};  // with places for names and numbers
  // The values for these places: fields of the push, or the name of the thing that a field
  // identifies, as in "item:id", "hero:id" and "region_of:player_id".
  Column<std::vector<std::string>> fields{this, "fields"};
  Column<int> type{this, "type"};
  Column<int> haveCD{this, "have_cd"};
  AnnounceTable() { parse("announce"); }

  const std::vector<int>& getIDByActivityID(int activity) const { return ofActivity_(activity); }

 private:
  Column<int> activity_{this, "activity"};
  Index<int> ofActivity_{&activity_};
};
TABLE(AnnounceTable, announce)

// Announces the great successes of other players while the home screen's top bar is open. A kind
// whose sentence needs a feature's tables is filled in by that feature:
//
//   static const OnPush picture{Push::Broadcast, SystemBroadcast::UNLOCK_CG, [](const Value& msg) {
//     Broadcasts::show(msg, {msg["region"], msg["player_name"], nameOfPicture(msg["cg_id"])});
//   }};
class Broadcasts : public BaseModel {
 public:
  void onRegister() override;

  // The sentence of the message's msg_type, with these values in its places.
  static void show(const Value& msg, std::initializer_list<Value> values);
  // Treats a notice to the whole world like a push of this activity.
  static void dispatchToActivity(int activity, Value notice);
  // A player's name for a sentence. Players choose their names, and braces would colour it.
  static std::string escapedName(const Value& msg, const char* field = "player_name");
  // Auctions end at the same time, and are announced one after the other.
  void queueAuction(const Value& notice);
  void forgetAuctions();

 private:
  void showNextAuction();

  std::deque<Value> auctionMsgs_;  // the first one is being shown
  Timer auctionTimer_;
};

}  // namespace vyn
