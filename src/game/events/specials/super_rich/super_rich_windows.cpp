#include "base/names/window_names.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/specials/super_rich/square_view.h"
#include "game/events/specials/super_rich/super_rich.h"
#include "game/events/specials/super_rich/super_rich_tables.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

using rich::Place::Bank, rich::Place::Collector, rich::Place::Errands, rich::Place::Pipes,
    rich::Place::Shop, rich::Place::Wheel;

// "super_rich_main": the square with its places, and in the middle the dice and what the place
// where the player stands has to offer.
class SuperRichMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("super_rich_rule"); }});
    follow(square_);
    view_.emplace(*node("square"), [this](int place) { tellOf(place); });
    onTap("btn_roll", [this] { roll(0); });
    onTap("btn_choose", [this] { chooseNumber(); });
    onTap("btn_add", [this] { openWindow("dice_buy_consume"); });
    onTap("btn_do", [this] { act(); });
    onTap("btn_card", [this] { useCard(); });
    onTap("btn_shop", [this] { openStore(ActivityRichShopTable::Stamps); });
    onTap("btn_rank", [this] {
      openLoadedRanking(*this, {.title = "RANKING_LIST", .window = "super_rich_rank"},
                        std::cref(square_.monopolyRankList), [](const Value& reply) {
                          return rankingFromReply(reply, "stamps", tr("SUPER_RICH_EARNED"));
                        });
    });
    onTap("btn_errand", [this] { square_.monopolyMissionAward(); });
  }

  bool mayShowState() const override { return !isWalking_; }

  void showState() override {
    if (view_->place() != square_.pos()) view_->standAt(square_.pos());
    for (int place : map_.ids()) view_->showLevel(place, square_.level(place));
    setTexts({{"dice", itemCount(misc_.activityRichDiceItem)},
              {"choose_text", tr("SUPER_RICH_CHOOSE", itemCount(misc_.activityRichRemoteDiceItem))},
              {"stamps", square_.stamps()}});
    showGain();
    if (const int last = square_.lastDice()) showDie(last);
    showPlace();
    showErrand();
  }

  void showGain() {
    const int64_t before = std::exchange(shownStamps_, square_.stamps());
    if (before < 0 || before == shownStamps_) return;
    Label& gain = node("purse")->add(make<Label>(format("%+d", shownStamps_ - before)));
    gain.setStyle(shownStamps_ > before ? "good" : "bad");
    gain.setAnchor(0.5f, 0.5f);
    gain.run(sequence(moveBy(0.8, {0, 34}), fadeOut(0.4), removeSelf()));
  }

  // -- The dice

  void roll(int number) {
    if (isWalking_) return;
    if (square_.chooseSkip() == 1) return toast(tr("SUPER_RICH_READ_FIRST"));
    if (itemCount(rich::dieFor(number)) < 1) {
      if (number > 0) return toast(tr("SUPER_RICH_NO_LOADED_DIE"));
      return openWindow("dice_buy_consume");
    }
    isWalking_ = true;
    square_.monoplyDicing(number, ifOk([this] { tumble(); }, [this] { isWalking_ = false; }));
  }

  void tumble() {
    constexpr int faces = 6;
    playSound("market_dice");
    std::vector<Action> turns;
    for (int turn = 1; turn < 8; ++turn) {
      turns.push_back(call([this, turn] { showDie(1 + (square_.lastDice() + turn) % faces); }));
      turns.push_back(delay(0.07));
    }
    turns.push_back(call([this] {
      showDie(square_.lastDice());
      view_->walk(square_.totalMove(), [this] { followNotice(); });
    }));
    node("die")->run(together(rotateBy(0.5, 360), sequence(std::move(turns))));
  }

  // A notice may send the player to another place.
  void followNotice() {
    if (square_.pos() == view_->place()) return arrive();
    toast(events_.desc(square_.eventType()));
    after(1.2, [this] { view_->walkTo(square_.pos(), [this] { arrive(); }); });
  }

  void arrive() {
    isWalking_ = false;
    showState();
  }

  void showDie(int face) {
    picture("die")->setPicture(format("windows/activities/1409/die_%d.png", face));
  }

  void chooseNumber() {
    if (itemCount(misc_.activityRichRemoteDiceItem) < 1)
      return toast(tr("SUPER_RICH_NO_LOADED_DIE"));
    const auto faces = [] {
      std::vector<BoardCell> cells;
      for (int face = 1; face <= 6; ++face) {
        cells.push_back({.id = face,
                         .reward = {.picture = format("windows/activities/1409/die_%d.png", face)},
                         .name = tr("SUPER_RICH_PLACES_ON", face)});
      }
      return cells;
    };
    openBoard(*this, {.title = "SUPER_RICH_LOADED_DIE", .window = "super_rich_die"},
              {.cells = faces,
               .tap =
                   [this](const BoardCell& face, const Done&) {
                     closeWindow("super_rich_die");
                     roll(face.id);
                   },
               .cell = "windows/activities/1409/face",
               .columns = 3});
  }

  // -- What can be done where the player stands

  // A notice that may still be averted comes before all else.
  void showPlace() {
    const int place = square_.pos(), type = map_.type(place), level = square_.level(place);
    PriceButton& button = *node<PriceButton>("btn_do");
    button.hidePrice();
    picture("place_icon")->setPicture(map_.getIconByLev(place, std::max(level, 1)));
    if (square_.chooseSkip() == 1) {
      setTexts({{"place", map_.name(place)},
                {"offer", events_.desc(square_.eventType())},
                {"btn_do", tr("SUPER_RICH_SO_BE_IT")},
                {"btn_card",
                 tr("SUPER_RICH_PASSER_BY", itemCount(misc_.activityRichPasserByCardItem))}});
      return setShown({{"btn_do", true}, {"btn_card", true}});
    }
    const bool isNotice = type == rich::Place::Notice && square_.eventType() > 0;
    setTexts({{"place", map_.name(place)},
              {"offer", isNotice ? noticeText() : offerOf(place)},
              {"btn_do", doCaption(type, level)},
              {"btn_card", tr("SUPER_RICH_GUEST_CARD", itemCount(misc_.activityRichVipCardItem))}});
    const bool canAct = square_.canOperate() == 1;
    const int price = type == Shop   ? rich::priceOfShop(level)
                      : type == Bank ? misc_.activityRichBankCost
                                     : 0;
    if (canAct && price > 0) button.setPrice(price, square_.stamps());
    setShown({{"btn_do", canAct}, {"btn_card", canAct && rich::takesGuestCard(type)}});
  }

  std::string noticeText() const {
    const int notice = square_.eventType();
    return square_.averted() == notice ? events_.descUnhappend(notice) : events_.desc(notice);
  }

  std::string offerOf(int place) const {
    const int level = square_.level(place);
    switch (map_.type(place)) {
      case Shop:
        if (level == 0) return tr("SUPER_RICH_FOR_SALE", rich::priceOfShop(0), rich::gainOfShop(1));
        if (level == rich::largestShop) return tr("SUPER_RICH_SHOP_FULL", rich::gainOfShop(level));
        return tr("SUPER_RICH_ENLARGE", rich::gainOfShop(level), rich::priceOfShop(level),
                  rich::gainOfShop(level + 1));
      case Bank:
        return level > 0
                   ? tr("SUPER_RICH_SAVED", misc_.activityRichBankGain)
                   : tr("SUPER_RICH_SAVE", misc_.activityRichBankCost, misc_.activityRichBankGain);
      case Pipes:
        return map_.desc(place) + " " +
               tr("SUPER_RICH_PIPES", square_.pipeInfo()["pipe_nums"].toInt(),
                  misc_.activityRichWaterPipe);
      case Collector:
        return letterText();
      default:
        return map_.desc(place);
    }
  }

  std::string letterText() const {
    const int letter = square_.fightInfo()["lev"].toInt(1);
    if (letter > rich::letters) return tr("SUPER_RICH_CHALLENGE_OVER_TIP");
    return tr("SUPER_RICH_LETTER", letter, letters_.campaignDes(letter));
  }

  static std::string doCaption(int type, int level) {
    switch (type) {
      case Shop:
        return tr(level == 0 ? "SUPER_RICH_DO_BUY" : "SUPER_RICH_DO_ENLARGE");
      case Bank:
        return tr("SUPER_RICH_DO_SAVE");
      case Errands:
        return tr("SUPER_RICH_DO_ERRAND");
      case Wheel:
        return tr("SUPER_RICH_DO_SPIN");
      case Pipes:
        return tr("SUPER_RICH_DO_LINK");
      default:
        return tr("SUPER_RICH_DO_FIGHT");
    }
  }

  void act() {
    if (isWalking_) return;
    if (square_.chooseSkip() == 1) return readNotice(0);
    const int type = map_.type(square_.pos());
    if (type == Pipes) return square_.monopolyPipeLink();
    if (type == Collector) return openWindow("super_rich_letter");
    square_.monoplyOperate(Value::record(), {});
  }

  void useCard() {
    if (isWalking_) return;
    if (square_.chooseSkip() == 1) {
      if (itemCount(misc_.activityRichPasserByCardItem) > 0) return readNotice(1);
      return toast(tr("SUPER_RICH_NO_PASSER_BY"));
    }
    if (itemCount(misc_.activityRichVipCardItem) < 1) return toast(tr("SUPER_RICH_NO_GUEST_CARD"));
    square_.monopolyUseCard(map_.type(square_.pos()));
  }

  // It may send the player on to another place.
  void readNotice(int skip) {
    isWalking_ = true;
    square_.monopolySkip(skip,
                         always([this] { view_->walkTo(square_.pos(), [this] { arrive(); }); }));
  }

  void tellOf(int place) {
    toast(map_.name(place) + ": " +
          (map_.type(place) == Collector ? map_.desc(place) : offerOf(place)));
  }

  // -- Errands, shop and ranks

  void showErrand() {
    const bool isDone = square_.canGetMisstionAward();
    setShown({{"btn_errand", isDone}, {"errand_done_text", isDone}, {"errand_text", !isDone}});
    if (!square_.notFinishMisstion()) {
      return setTexts({{"errand_text", tr("SUPER_RICH_NO_ERRAND")}});
    }
    const std::vector<int> reqs = square_.reqs(), counts = square_.counts();
    std::string text = tables::activityRichMission->descOf(reqs);
    for (size_t i = 0; i < reqs.size(); ++i) {
      text +=
          format("%s%d/%d", i == 0 ? "\n" : "   ", nth(counts, static_cast<int>(i) + 1), reqs[i]);
    }
    setTexts({{"errand_text", text}});
  }

  // There are goods for stamps, and some for crystals.
  void openStore(int money) {
    const bool isForStamps = money == ActivityRichShopTable::Stamps;
    const auto goods = [this, money] {
      const ActivityRichShopTable& shop = *tables::activityRichShop;
      std::vector<Goods> all;
      for (int id : shop.ids()) {
        if (shop.costType(id) != money) continue;
        all.push_back({.id = id,
                       .reward = {shop.item(id), shop.itemNum(id)},
                       .price = shop.cost(id),
                       .bought = square_.details()["shop_info"][std::to_string(id)].toInt(),
                       .limit = shop.buyLimit(id)});
      }
      return all;
    };
    const auto other = [this, isForStamps] {
      closeWindow("super_rich_shop");
      openStore(isForStamps ? ActivityRichShopTable::Crystals : ActivityRichShopTable::Stamps);
    };
    openShop(
        *this,
        {.title = "SUPER_RICH_SHOP",
         .buttons = {{isForStamps ? "SUPER_RICH_FOR_CRYSTALS" : "SUPER_RICH_FOR_STAMPS",
                      other,
                      {},
                      "blue"}},
         .follows = &square_,
         .window = "super_rich_shop"},
        {.goods = goods,
         .money = isForStamps ? "stamp" : "crystal",
         .balance = [this] { return square_.details()["base_info"]["stamps"]; },
         .buy = [this](const Goods& offer, int count,
                       Done done) { square_.monoplyShopBuy(offer.id, count, std::move(done)); },
         .steps = {ExchangeShop::Affordable, ExchangeShop::Count, ExchangeShop::Question}});
  }

  SuperRich& square_ = model<SuperRich>();
  const MiscTable& misc_ = *tables::misc;
  const ActivityRichMapTable& map_ = *tables::activityRichMap;
  const ActivityRichEventTable& events_ = *tables::activityRichEvent;
  const ActivityRichCampaignTable& letters_ = *tables::activityRichCampaign;
  std::optional<SquareView> view_;
  int64_t shownStamps_ = -1;
  bool isWalking_ = false;
};
WINDOW(SuperRichMainWindow)

// "super_rich_letter": what the Rent Collector writes, who comes with the letter, and what an
// answer brings.
class SuperRichLetterWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const ActivityRichCampaignTable& letters = *tables::activityRichCampaign;
    const int letter = square_.fightInfo()["lev"].toInt(1);
    const Value tries = square_.fightInfo()["times"];
    setTexts({{"letter", letters.campaignDes(letter)},
              {"number", tr("SUPER_RICH_LETTER_OF", letters.getIdxByCampaignId(letter),
                            letters.campaignIds().size())},
              {"tries", tries.isNothing() ? "" : tr("SUPER_RICH_TRIES", tries)}});
    node("hero")->add(makeMonsterFigure(letters.heroDisplay(letter), 0.8f));
    node("collector")->add(makeMonsterFigure(letters.monsterDisplay(letter), 0.8f)).flipX(true);
    std::vector<int> comers = letters.monsterTeamDisplay(letter);
    if (const int pet = letters.monsterPetDisplay(letter)) comers.push_back(pet);
    const std::vector<int> levels(comers.size(), 100), colors(comers.size(), 16),
        stars(comers.size(), 1);
    showEnemies(*node("enemies"),
                {.monsters = comers, .levels = levels, .colors = colors, .stars = stars});
    showRewards(*node("rewards"), rewardsOf(letters.itemIds(letter), letters.itemNums(letter)),
                {.align = 0});
    onTap("fight", [this, letter, tries, &letters] {
      if (hasValue(tries, 0)) return toast(tr("SUPER_RICH_NO_TRIES"));
      openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::SUPER_RICH_CHALLENGE},
                                             {"campaignType", CampaignType::SUPER_RICH_CHALLENGE},
                                             {"campaignID", letter},
                                             {"battleID", letters.battleId(letter)}});
      close();
    });
  }

  SuperRich& square_ = model<SuperRich>();
};
WINDOW(SuperRichLetterWindow)

const Registered<ReopenAfterBattle> afterLetter{{.names = {"super_rich_main"}}};

class SuperRichRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "SUPER_RICH_TITLE"}, {"rule", "SUPER_RICH_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    const ActivityRichRangeRewardTable& tiers = *tables::activityRichRangeReward;
    const auto prizes = [&tiers](int tier) {
      std::vector<Reward> rewards = rewardsOf(tiers.itemIds(tier), tiers.itemNums(tier));
      rewards.insert(rewards.begin(), {CRYSTAL_ICON, tiers.crystal(tier)});
      return rewards;
    };
    addBands(tiers.bands, prizes, {});
  }
};
WINDOW(SuperRichRuleWindow)

// "dice_buy_consume": dice for crystals. It stays until they are bought.
class DiceBuyConsumeWindow : public CountWindow {
  void willOpen(const Value&) override {
    const int die = tables::misc->activityRichDiceItem;
    const int64_t each = tables::misc->activityRichDiceCost;
    askHowMany({.title = tr("SUPER_RICH_BUY_DICE"),
                .item = die,
                .price = each,
                .okCaption = tr("SUPER_RICH_BUY")},
               [this, die, each](int count, const Done& done) {
                 offer(*this,
                       {.cost = {{CRYSTAL_ICON, count * each}},
                        .brings = {{die, count}},
                        .words = tr("ACTIVITY_RICH_DICE_TIP", count * each, count),
                        .checksFundsFirst = true},
                       [count, done] { model<SuperRich>().monoplyBuyDice(count, done); });
               });
  }
};
WINDOW(DiceBuyConsumeWindow)

}  // namespace
}  // namespace vyn
