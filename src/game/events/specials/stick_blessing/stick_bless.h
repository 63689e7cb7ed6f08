#pragma once

#include "base/tables/misc.h"
#include "game/activities/centre/event_model.h"
#include "game/events/common/rank_span_table.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// The stickers of an album page. One that is stuck brings its item, and points for the shop.
struct ActivityStickerTable : ConfigTable {
  Column<int> set{this, "set"};
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> rarity{this, "rarity"}, point{this, "point"};
  Column<std::string> name{this, "name"};
  Index<int> ofSet{&set};
  ActivityStickerTable() { parse("activity_sticker"); }
};
TABLE(ActivityStickerTable, activitySticker)

// What a whole set brings.
struct ActivityStickerSetTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> gift{this, "gift"};
  ActivityStickerSetTable() { parse("activity_sticker_set"); }
};
TABLE(ActivityStickerSetTable, activityStickerSet)

struct ActivityStickerShopTable : ConfigTable {
  Column<int> itemID{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> point{this, "point"}, buyLimit{this, "buy_limit"};
  ActivityStickerShopTable() { parse("activity_sticker_shop"); }
};
TABLE(ActivityStickerShopTable, activityStickerShop)

struct ActivityStickerRankTable : RankSpanTable {
  Column<std::vector<int>> getRank{this, "rank"};
  Column<std::vector<int>> getItemIDs{this, "item_id"}, getItemCount{this, "item_num"};
  ActivityStickerRankTable() { parse("activity_sticker_rank"); }
};
TABLE(ActivityStickerRankTable, activityStickerRank)

// The rules for client and server.
namespace stickers {

inline bool isStuck(const Value& sticker) { return sticker["num"].integer() > 0; }
inline bool isBanned(const Value& sticker) { return sticker["is_ban"].toInt() != 0; }
inline int64_t bansLeft(const Value& list) {
  return tables::misc->activityStickerBanCount - std::ranges::count_if(list, isBanned);
}
// A new page is free once each sticker is stuck or banned.
inline int resetCost(const Value& list) {
  const auto isDone = [](const Value& one) { return isStuck(one) || isBanned(one); };
  return std::ranges::all_of(list, isDone) ? 0 : tables::misc->activityStickerResetCost;
}
// The price of this many stickers, in sheets.
inline int64_t costOf(int times) { return int64_t{times} * tables::misc->activityStickerStickCost; }
// No set of a new page was claimed.
inline Value noSets() { return std::vector<int>(tables::activityStickerSet->ids().size()); }

}  // namespace stickers

// The Sticker Album.
class StickBless : public EventModel {
 public:
  StickBless() : EventModel(Activities::StickBless) {}

  Detail<Value> getStickerList{*this, "sticker_list"};  // {id, num, is_ban}
  Detail<int64_t> points{*this, "base_info.points"};    // for the shop
  Detail<int64_t> total{*this, "base_info.total"};      // all of them, for the ranks

  // Claims a whole set, or buys something for points.
  void claim(int award, Done done = {});
  void stickBlessWord(int times, Done done = {});
  // The sticker at this place of the list, from 1, doesn't come any more on this page.
  void stickBlessBan(int place, Done done = {});
  Request<> stickBlessRank{*this, mid::STICK_BLESS_RANK, {}, [](Ask& ask) { ask.quiet(); }};
  // Pays whole sets that weren't claimed, too.
  void stickBlessReset(Done done = {});
  Request<> stickBuy{*this, mid::STICK_BLESS_BUY, {}, [](Ask& ask) {
                       const MiscTable& misc = *tables::misc;
                       ask.grant(misc.activityStickerItem, misc.activityStickerBuyNum,
                                 Show::AtOnce);
                     }};

 private:
  void applyStickers(const Value& ids);
};

}  // namespace vyn
