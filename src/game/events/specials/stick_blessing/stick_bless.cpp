#include "game/events/specials/stick_blessing/stick_bless.h"

#include "base/data/lists.h"
#include "base/requests/push.h"
#include "base/text/localizer.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/wishes/ranked_activity.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/common/row_prizes.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/broadcasts.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/NoticeType.h"

namespace vyn {

MODEL(StickBless)

void StickBless::claim(int award, Done done) {
  EventModel::claim(award, done.after(*this, keeps("base_info", "buy_times")));
}

void StickBless::stickBlessWord(int times, Done done) {
  ask(mid::STICK_BLESS_WORD, {{"times", times}})
      .spend(tables::misc->activityStickerItem, stickers::costOf(times))
      .grant("awards", Show::ByCaller)
      .onOk(keeps("base_info"))
      .onOk([this](const Value& reply) { applyStickers(reply["stickers"]); })
      .then(std::move(done));
}

void StickBless::applyStickers(const Value& ids) {
  change([&ids](Value& details) {
    Value& page = details.edit("sticker_list");
    for (size_t place = 0; place < page.size(); ++place) {
      const auto count = std::ranges::count(ids, page[place]["id"]);
      if (count > 0) addToField(page.edit(place), "num", count);
    }
  });
}

void StickBless::stickBlessBan(int place, Done done) {
  ask(mid::STICK_BLESS_BAN, {{"idx", place}})
      .onOk(keeps("base_info"))
      .onOk([this, place](const Value&) {
        change([place](Value& details) {
          setField(details, format("sticker_list.%d.is_ban", place), 1);
        });
      })
      .then(std::move(done));
}

void StickBless::stickBlessReset(Done done) {
  ask(mid::STICK_BLESS_RESET)
      .quiet()
      .grant("awards")
      .onOk(keeps("base_info", "sticker_list"))
      .onOk([this](const Value&) {
        change([](Value& details) { details.set("set_awards", stickers::noSets()); });
      })
      .then(std::move(done));
}

namespace {

constexpr const char* shop = "sticker_shop";
constexpr int ofSets = 100;  // above the ids of the shop

int64_t sheets() { return itemCount(tables::misc->activityStickerItem); }

// -- The activity: whole sets, and the shop

AwardSteps setsAndShop(const ActivityFacts& facts) {
  const ActivityStickerTable& stickers = *tables::activitySticker;
  AwardSteps steps;
  for (int set : tables::activityStickerSet->ids()) {
    const auto isOfSet = [&](const Value& one) {
      return stickers.set(one["id"].integer()) == set && stickers::isStuck(one);
    };
    steps.push_back({.id = ofSets + set,
                     .text = tables::activityStickerSet->name(set),
                     .gifts = {tables::activityStickerSet->gift(set)},
                     .progress = countOf(facts["sticker_list"], isOfSet),
                     .target = std::ssize(stickers.ofSet(set)),
                     .counter = "set_awards." + std::to_string(set)});
  }
  const ActivityStickerShopTable& goods = *tables::activityStickerShop;
  for (int row : goods.ids()) {
    steps.push_back({.id = row,
                     .shop = shop,
                     .items = {{goods.itemID(row), goods.itemNum(row)}},
                     .points = {"base_info.points", goods.point(row)},
                     .limit = goods.buyLimit(row),
                     .counter = "buy_times." + std::to_string(row)});
  }
  return steps;
}

const Registered<Activity> album{withDailyFinds(
    {.id = Activities::StickBless,
     .steps = setsAndShop,
     .entries = {{.text = "STICKERS_GO", .feature = "stick_bless"},
                 {.text = "ACTIVITY_PRIZES", .feature = "activity_prizes", .isInfoOnly = true}},
     .status = [](const Value&) { return tr("STICKERS_SHEETS", sheets()); }})};

const OnPush luckOfOthers{Push::WorldNotice, NoticeType::STICK_BLESS, [](const Value& notice) {
                            Broadcasts::dispatchToActivity(Activities::StickBless, notice);
                          }};

const Registered<RankedActivity> collectors{
    {.id = Activities::StickBless,
     .score = "base_info.total",
     .scoreTitle = "STICKERS_POINTS",
     .best = 200,
     .middle = 60,
     .bands = []() -> const Bands& { return tables::activityStickerRank->bands; },
     .prize =
         [](int row) {
           return getFormatItemsByIdNums(tables::activityStickerRank->getItemIDs(row),
                                         tables::activityStickerRank->getItemCount(row));
         }}};

// -- "stick_bless": the page of the album

class StickBlessWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(album_);
    addTopSidebar(*this, {.title = tables::activities->name(album_.activity)});
    onTap("one", [this] { stick(1); });
    onTap("ten", [this] { stick(10); });
    onTap("ban", [this] {
      if (!bans_ && stickers::bansLeft(album_.getStickerList()) < 1) {
        return toast(tr("STICKERS_NO_BANS"));
      }
      bans_ = !bans_;
      showState();
    });
    onTap("reset", [this] { turnPage(); });
    onTap("buy", [this] { buy(); });
    onTap("shop", [this] { openPointShop(); });
    onTap("ranks", [this] { openRanks(); });
  }

  void loadState(Done loaded) override { album_.load(std::move(loaded)); }

  void showState() override {
    const Value page = album_.getStickerList();
    setTexts({{"sheets", tr("STICKERS_SHEETS", sheets())},
              {"points", tr("STICKERS_POINTS_HELD", album_.points())},
              {"tip", bans_ ? tr("STICKERS_TIP_BAN") : tr("STICKERS_TIP")},
              {"ban_text", tr("STICKERS_BAN", stickers::bansLeft(page))}});
    setShown({{"banning", bans_}});
    for (const auto& [name, times] : {std::pair("one", 1), std::pair("ten", 10)}) {
      setPrice(*node<PriceButton>(name),
               {tables::misc->activityStickerItem, stickers::costOf(times)});
    }
    list("stickers")
        ->show(page.items(), [this](LayoutHost& cell, const Value& sticker, size_t place) {
          showSticker(cell, sticker, static_cast<int>(place) + 1);
        });
    showRowPrizes(*this, album_, wholeSets, 0);
  }

  // Only the sets: the event's own page has the sheets.
  static std::vector<Claim> wholeSets() {
    std::vector<Claim> rows = claimsOf(Activities::StickBless, "");
    std::erase_if(
        rows, [](const Claim& row) { return !tables::activityStickerSet->has(row.id - ofSets); });
    return rows;
  }

  void showSticker(LayoutHost& cell, const Value& sticker, int place) {
    const int id = sticker["id"].toInt();
    const int64_t count = sticker["num"].integer();
    cell.picture("sticker")->setPicture(format("windows/stick_blessing/sticker_%d.png", id));
    setGray(*cell.picture("sticker"), count == 0);
    cell.picture("sticker")->setOpacity(count == 0 ? 120 : 255);
    cell.setTexts({{"name", tables::activitySticker->name(id)},
                   {"count", count > 1 ? countText(count) : ""}});
    cell.setShown({{"banned", stickers::isBanned(sticker)}, {"new", isInTable(latest_, id)}});
    cell.onTap(cell, [this, sticker, place] { tap(sticker, place); }, {.scale = PressScale()});
  }

  void tap(const Value& sticker, int place) {
    const int id = sticker["id"].toInt();
    if (!bans_) {
      const Reward brings{tables::activitySticker->itemID(id),
                          tables::activitySticker->itemNum(id)};
      return toast(tr("STICKERS_BRINGS", brings.text(), tables::activitySticker->point(id)));
    }
    if (stickers::isBanned(sticker)) return;
    bans_ = false;
    showState();
    album_.stickBlessBan(place);
  }

  void stick(int times) {
    if (sheets() < stickers::costOf(times)) return buy();
    album_.stickBlessWord(times, ifOk([this](const Value& reply) {
                            playSound("sticker");
                            latest_ = reply["stickers"].integers();
                            if (latest_.empty()) album_.load({});
                            if (!reply["awards"].empty()) {
                              vyn::openWindow("alert_award", {{"awards", reply["awards"]}});
                            }
                            showState();
                          }));
  }

  void buy() {
    const int price = tables::misc->activityStickerBuyCost;
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .brings = {{tables::misc->activityStickerItem, tables::misc->activityStickerBuyNum}},
           .words = tr("STICKERS_BUY_ASK", price, tables::misc->activityStickerBuyNum)},
          [this] { album_.stickBuy({}); });
  }

  void turnPage() {
    const int price = stickers::resetCost(album_.getStickerList());
    const auto turn = [this] { album_.stickBlessReset({}); };
    if (price == 0) return confirm(tr("STICKERS_RESET_FREE"), turn);
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("STICKERS_RESET_ASK", price)}, turn);
  }

  void openPointShop() {
    ExchangeShop goods = shopOfSteps(album_.activity, shop, "sticker_point");
    goods.buy = [this](const Goods& wanted, int, Done done) { album_.claim(wanted.id, done); };
    openShop(*this, {.title = "STICKERS_SHOP", .follows = &album_, .window = shop}, goods);
  }

  void openRanks() {
    openLoadedRanking(*this, {.title = "ACTIVITY_RANKS", .window = "sticker_ranks"},
                      std::cref(album_.stickBlessRank), [this](const Value& reply) {
                        Ranking ranking =
                            rankingFromReply(reply, "score", tr("STICKERS_POINTS"), album_.total());
                        ranking.players = reply["rank_info"];
                        return ranking;
                      });
  }

  StickBless& album_ = model<StickBless>();
  std::vector<int> latest_;  // the stickers that came last
  bool bans_ = false;        // the next tap bans one
};
WINDOW(StickBlessWindow)

}  // namespace
}  // namespace vyn
