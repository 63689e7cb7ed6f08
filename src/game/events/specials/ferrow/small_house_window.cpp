#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/draws/draw_result.h"
#include "game/activities/draws/event_draw.h"
#include "game/battle/rules/battle_table.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/small_house.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

int bossBattle() { return tables::misc->ferrowTeleportBattle; }

// "ferrow_small_house": the Lamp Eater behind it, and what else the keeper has left.
class FerrowSmallHouseWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("ferrow_house_rule"); },
                          .money = {{ferrow::lampOil}}});
    follow(house_);
    const int boss = tables::battle->fight1(bossBattle()).back();
    setTexts({{"boss", tables::hero->name(boss)}});
    showStageModel(*node("figure"), {}, boss, 2);
    onTap("fight", [this] { fight(); });
    onTap("ranks", [this] { showRanks(); });
    onTap("note", [] { openFeature("ferrow_note"); });
    onTap("chests", [this] { openChests(); });
    onTap("shop", [this] {
      openShop(*this, {.title = "FERROW_HOUSE_SHOP", .follows = &house_},
               forOil("ferrow_house_shop"));
    });
    onTap("shelf", [this] { openShelf(); });
  }

  void showState() override {
    const Value& info = house_.getLocalBossInfo();
    const int64_t damage = info["damage"].integer();
    const int rank = info["rank"].toInt();
    const FerrowBossDamageTable& marks = *tables::ferrowBossDamage;
    const auto next =
        std::ranges::find_if(marks.ids(), [&](int mark) { return marks.damage(mark) > damage; });
    const bool hasMore = next != marks.ids().end();
    setTexts(
        {{"damage", tr("FERROW_DAMAGE", damage)},
         {"rank", rank > 0 ? tr("FERROW_RANK", rank) : std::string()},
         {"next", hasMore ? tr("FERROW_NEXT_MARK", marks.damage(*next)) : tr("FERROW_ALL_MARKS")},
         {"tries",
          info["free"].toInt() > 0 ? tr("FERROW_FREE_FIGHT") : tr("FERROW_ROPES", ropes())}});
    showRewards(*node("gift"), hasMore ? rewardsOfGift(marks.gift(*next)) : std::vector<Reward>());
    setShown({{"note_news", house_.getLocalNoteInfo()["left"].toInt() > 0}});
  }

  static int64_t ropes() { return itemCount(tables::misc->ferrowTeleportItem); }

  void fight() {
    const Value& free = house_.getLocalBossInfo()["free"];
    if (hasValue(free, 0) && ropes() == 0) {
      return toast(tr(house_.isPlayedTomorrow() ? "FERROW_NO_ROPE" : "FERROW_BRING_ROPE"));
    }
    house_.setDeleteBossItem(free.toInt() == 0 && ropes() > 0);
    openWindow("battle_select_team", {{"type", SelectTeamType::FERROW_BOSS},
                                      {"campaignType", CampaignType::FERROW_BOSS},
                                      {"battleID", bossBattle()}});
  }

  void showRanks() {
    openLoadedRanking(*this, {.title = "RANKING_LIST"}, std::cref(house_.getRankList),
                      [this](const Value& reply) {
                        return Ranking{.players = reply["rank_list"],
                                       .score = "damage",
                                       .scoreTitle = tr("FERROW_DAMAGE_TITLE"),
                                       .own = {{"rank", reply["rank"]},
                                               {"damage", house_.getLocalBossInfo()["damage"]}}};
                      });
  }

  // -- The sea chests

  int chest() const { return isBlack_ ? int{FerrowBoxType::BLACK} : house_.whiteChest(); }
  int64_t keys() const { return itemCount(ferrow::keyOf(chest())); }

  // White, the other white, and black: one of them stands open at a time.
  void openChests() {
    isBlack_ = false;
    openBoard(
        *this,
        {.title = "FERROW_CHESTS",
         .note =
             [this] { return tr(isBlack_ ? "FERROW_BLACK_CHEST" : "FERROW_WHITE_CHEST", keys()); },
         .buttons = {{.caption = "FERROW_OPEN_ONE",
                      .action = [this] { unlock(false); },
                      .isEnabled = [this] { return keys() >= 1; },
                      .price =
                          [this] {
                            return Reward{ferrow::keyOf(chest()), 1};
                          }},
                     {.caption = "FERROW_OPEN_TEN",
                      .action = [this] { unlock(true); },
                      .isEnabled = [this] { return keys() >= 10; },
                      .price =
                          [this] {
                            return Reward{ferrow::keyOf(chest()), 10};
                          }},
                     {.caption = "FERROW_OTHER_CHEST",
                      .action = [this] { turnToNextChest(); },
                      .style = "blue"}},
         .follows = &house_},
        {.cells = [this] { return prizes(); }});
  }

  std::vector<BoardCell> prizes() const {
    const std::vector<double> chances = ferrow::prizesOf(chest()).averageChances();
    std::vector<BoardCell> cells;
    for (size_t i = 0; int row : tables::ferrowBox->ids(chest())) {
      cells.push_back({.id = row,
                       .reward = {tables::ferrowBox->itemID(chest(), row).front(),
                                  tables::ferrowBox->itemNum(chest(), row)},
                       .note = chanceText(chances[i++])});
    }
    return cells;
  }

  void turnToNextChest() {
    const bool isLastWhite = house_.whiteChest() == FerrowBoxType::WHITE2;
    if (!isBlack_ && isLastWhite) return showChests(true);
    const int next = isBlack_ ? FerrowBoxType::WHITE : FerrowBoxType::WHITE2;
    house_.changeSummonType(next, ifOk([this] { showChests(false); }));
  }

  void showChests(bool isBlack) {
    isBlack_ = isBlack;
    withWindow<ReadyWindow>("board", [](ReadyWindow& board) { board.showState(); });
  }

  void unlock(bool tenTimes) {
    house_.summon(chest(), tenTimes, ifOk([this, tenTimes](const Value& reply) {
                    showChests(isBlack_);
                    openDrawResult(*this, {.items = reply["awards"],
                                           .again = [this, tenTimes] { unlock(tenTimes); },
                                           .price = {ferrow::keyOf(chest()), tenTimes ? 10 : 1}});
                  }));
  }

  // -- The shop, and the shelf with notes of skills

  static ExchangeShop forOil(const std::string& shop) {
    ExchangeShop goods = shopOfSteps(Activities::FerrowFestival, shop, {});
    goods.moneyItem = ferrow::lampOil;
    goods.tooExpensive = "FERROW_LITTLE_OIL";
    return goods;
  }

  void openShelf() {
    ExchangeShop shelf = forOil("ferrow_skill_notes");
    shelf.buy = [this](const Goods& notes, int, Done done) {
      house_.exchangeSkillBook(notes.id, std::move(done));
    };
    openShop(*this, {.title = "FERROW_SHELF", .follows = &house_}, shelf);
  }

  FerrowFestival& house_ = model<FerrowFestival>();
  bool isBlack_ = false;  // the chest that was looked into last
};
WINDOW(FerrowSmallHouseWindow)

// "ferrow_house_rule": how things are there, and what the Lamp Eater pays.
class FerrowHouseRuleWindow : public RewardRuleWindow {
  void layout(const Value&) override {
    setTitle(tr("FERROW_HOUSE"));
    addText(tr("FERROW_HOUSE_RULE"), '|');
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::ferrowBossRank,
                 model<FerrowFestival>().getLocalBossInfo()["rank"].toInt());
  }
};
WINDOW(FerrowHouseRuleWindow)

}  // namespace
}  // namespace vyn
