#pragma once

#include "base/data/config_table.h"
#include "base/tables/misc.h"
#include "game/events/common/rank_span_table.h"
#include "names/Activities.h"
#include "names/mid.h"

// Gifts that somebody throws into the crowd: red letters, lucky packets, kites. Each has shares,
// and is gone once all are grabbed.
namespace vyn {

// From the smallest kind of gift to the largest.
struct GrabGiftTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> item{this, "item"};                       // stands for it in the bag
  Column<int> amount{this, "amount"};                   // buying this many crystals at once
  Column<int> activityAmount{this, "activity_amount"};  // brings this many of it
  Column<int> pacAmount{this, "pac_amount"};            // its shares
  Column<int> thanks{this, "thanks"};                   // the gift for sending one
  explicit GrabGiftTable(const std::string& file) { parse(file); }

  int getItemMaxNum() const { return static_cast<int>(size()); }
};

struct ActivityRedEnvelopeTable : GrabGiftTable {
  Column<int> pacMoney{this, "pac_money"};  // the crystals of all shares
  Column<int> pacMin{this, "pac_min"};      // of one, at least
  Column<int> gift{this, "gift"};           // lies beside each share
  ActivityRedEnvelopeTable() : GrabGiftTable("activity_redpackets") {}
};
TABLE(ActivityRedEnvelopeTable, redEnvelope)

// The prizes for having thrown the most crystals in red letters.
struct RedPacketsRankAwardTable : RankSpanTable {
  Column<std::vector<int>> itemId{this, "item_id"}, itemNum{this, "item_num"};
  Column<int> crystal{this, "crystal"};
  RedPacketsRankAwardTable() { parse("activity_redpackets_rank"); }
};
TABLE(RedPacketsRankAwardTable, redPacketsRankAward)

struct ActivityLuckyPacketTable : GrabGiftTable {
  Column<int> pacMoney{this, "pac_money"}, pacMin{this, "pac_min"};
  ActivityLuckyPacketTable() : GrabGiftTable("activity_luckypacket") {}
};
TABLE(ActivityLuckyPacketTable, activityLuckyPacket)

struct ActivityKiteTable : GrabGiftTable {
  // The crystals for a right answer to where it flies, and for a wrong one.
  Column<int> pacMoneyRight{this, "activity_right"}, pacMoneyWrong{this, "pac_wrong"};
  ActivityKiteTable() : GrabGiftTable("activity_kite") {}
};
TABLE(ActivityKiteTable, kite)

// One of the events, as client and server both know it.
struct GiftEvent {
  static constexpr int64_t maxAtOnce = 10;  // that one player throws

  int activity;
  int grabsPerDay;
  const GrabGiftTable& (*kinds)();
  int (*maxShown)();
  double (*lasts)();  // seconds in which a gift can be grabbed
  // The crystals in all shares of a kind together, and the minimum in one. Without these functions,
  // the event decides who gets how much.
  int (*crystals)(int kind) = nullptr;
  int (*min)(int kind) = nullptr;
  int info, log, ownLog, send, grab;  // requests
  int sentPush, emptiedPush;          // announcements to the region

  // In `count` gifts of a kind that were thrown at once.
  int64_t sharesIn(int kind, int64_t count) const { return kinds().pacAmount(kind) * count; }
  int64_t crystalsIn(int kind, int64_t count) const {
    return crystals ? crystals(kind) * count : 0;
  }
};

inline constexpr GiftEvent redLetters{
    .activity = Activities::RedEnvelope,
    .grabsPerDay = 5,
    .kinds = []() -> const GrabGiftTable& { return *tables::redEnvelope; },
    .maxShown = [] { return tables::misc->redEnvelopeShowMaxNum; },
    .lasts = [] { return tables::misc->redEnvelopeExpireTime; },
    .crystals = [](int kind) { return tables::redEnvelope->pacMoney(kind); },
    .min = [](int kind) { return tables::redEnvelope->pacMin(kind); },
    .info = mid::LOAD_RED_ENVELOPE_INFO,
    .log = mid::LOAD_RED_ENVELOPE_LOG,
    .ownLog = mid::LOAD_RED_ENVELOPE_LOG,
    .send = mid::SEND_RED_ENVELOPE,
    .grab = mid::GRAB_RED_ENVELOPE,
    .sentPush = mid::BROCAST_SEND_RED_ENVELOPE,
    .emptiedPush = mid::BROCAST_FINISH_RED_ENVELOPE};

// They belong to the event of the scratch cards.
inline constexpr GiftEvent luckyPackets{
    .activity = Activities::ScratchCard,
    .grabsPerDay = 3,
    .kinds = []() -> const GrabGiftTable& { return *tables::activityLuckyPacket; },
    .maxShown = [] { return tables::misc->luckyPacketsShowMaxNum; },
    .lasts = [] { return tables::misc->luckyPacketsExpireTime; },
    .crystals = [](int kind) { return tables::activityLuckyPacket->pacMoney(kind); },
    .min = [](int kind) { return tables::activityLuckyPacket->pacMin(kind); },
    .info = mid::LOAD_GIFT_PACKETS_INFO,
    .log = mid::LOAD_GIFT_PACKETS_LOG,
    .ownLog = mid::LOAD_GIFT_PACKETS_LOG,
    .send = mid::SEND_GIFT_PACKETS,
    .grab = mid::GRAB_GIFT_PACKETS,
    .sentPush = mid::BROCAST_SEND_GIFT_PACKETS,
    .emptiedPush = mid::BROCAST_FINISH_GIFT_PACKETS};

inline constexpr GiftEvent kites{.activity = Activities::Kite,
                                 .grabsPerDay = 5,
                                 .kinds = []() -> const GrabGiftTable& { return *tables::kite; },
                                 .maxShown = [] { return tables::misc->kitesShowMaxNum; },
                                 .lasts = [] { return tables::misc->kitesExpireTime; },
                                 .info = mid::LOAD_KITES_INFO,
                                 .log = mid::LOAD_KITES_LOG,
                                 .ownLog = mid::LOAD_SEND_KITES_LOG,
                                 .send = mid::SEND_KITES,
                                 .grab = mid::GRAB_KITES,
                                 .sentPush = mid::BROCAST_SEND_KITES,
                                 .emptiedPush = mid::BROCAST_FINISH_KITES};

}  // namespace vyn
