#include <cmath>

#include "base/pictures/feedback.h"
#include "game/events/minigames/fish/fights/fish_pictures.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/shops/shop/shop.h"
#include "game/ui/dialogs/picture_guide.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"
#include "names/EconomicType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr int left = 1, right = 2;

std::string matchName(int match) { return tables::activityFishGamblingOddSche->name(match); }
std::string inTwoUnits(int64_t seconds) {
  return secondsToString1(static_cast<double>(std::max<int64_t>(seconds, 0)));
}

void openRules() {
  openPictureGuide({.title = "FISH_FIGHT_RULE_TUTTLE",
                    .pictures = {"windows/fish_gambling/main/graphic/img0.png",
                                 "windows/fish_gambling/main/graphic/img1.png",
                                 "windows/fish_gambling/main/graphic/img2.png"},
                    .captions = {"FISH_FIGHT_RULE_1", "FISH_FIGHT_RULE_2", "FISH_FIGHT_RULE_3"},
                    .window = "fish_gambling_rule"});
}

// The window "fish_gambling_main": one match of the Reef League, whose fish can be looked at and
// bet on. Its clock draws what depends on the time; the rest follows the league.
class FishGamblingMainWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    follow(league_);
    follow(selfPlayer());  // whose coins limit the stake
    if (params.has("firstIn")) firstIn_ = static_cast<bool>(params["firstIn"]);
    const int silver = tables::fishMisc->silverCoin;
    addTopSidebar(*this,
                  {.onRule = openRules,
                   .money = {{.type = silver, .hasAddButton = true, .add = [this] { buyCoins(); }},
                             {.type = EconomicType::CRYSTAL, .hasAddButton = true}}});
    for (const char* frame : {"left_chosen", "right_chosen", "watch_glow"})
      node(frame)->run(highlightAnimation());
    addControls();
    addWaysOut();
    listen(event::ACTIVITY_BROADCAST, *this, [this](const Event& event) {
      if (event.params()["msg"]["activity_id"].toInt() != league_.activity) return;
      league_.loadInfo({});
      offerReplay();
    });
  }

  void loadState(Done done) override { league_.loadInfo(done); }

  void showState() override {
    if (!clock_.running()) clock_ = every(1, [this] { updateMatchInfo(); });
    updateMatchInfo();
    updateRightContainer();
    // The chosen stake is kept until the player's coins change.
    const int64_t silver = league_.silver();
    if (std::exchange(silver_, silver) != silver) amount_ = 1;
    showCard();
  }

  // -- What the clock changes

  void updateMatchInfo() {
    const int64_t now = league_.now();
    const std::optional<int> current = fishCalendar::current(now);
    if (current) current_ = *current;
    // A player who was away may have missed the news of a result.
    const std::pair moment(current_, fishCalendar::isResultOut(current_, now));
    if (std::exchange(moment_, moment) != moment && shown_ != 0) league_.loadInfo({});
    if (shown_ == 0) show(current.value_or(fishCalendar::matches));
    showHeader(current, now);
    showPhase(now);
    const int64_t sinceEnd = now - fishCalendar::closes(current_);
    firstIn_ |= sinceEnd <= fishCalendar::untilResult || sinceEnd >= fishCalendar::untilHistory;
    for (const char* name : {"btn_mortage", "btn_buy"}) button(name)->setEnabled(takesBets());
    updateBetBtn();
  }

  void showHeader(std::optional<int> current, int64_t now) {
    setShown({{"match_txt", current.has_value()},
              {"match_time_txt", current.has_value()},
              {"over_txt", !current}});
    if (!current) return;
    const int64_t result = fishCalendar::closes(*current) + fishCalendar::untilResult - now;
    setTexts(
        {{"match_txt", matchName(*current) + ":"},
         {"match_time_txt", result > 0 ? tr("ACTIVITY_FISH_GAMBLING_TEXT_3", inTwoUnits(result))
                                       : tr("ACTIVITY_FISH_GAMBLING_TEXT_4")}});
  }

  void showPhase(int64_t now) {
    const bool isWaiting = fishCalendar::isWaiting(shown_, now);
    const bool hasOpened = now > fishCalendar::opens(shown_);
    const bool canWatch = fishCalendar::isShown(shown_, now);
    setShown({{"bet_count_down", isWaiting},
              {"refresh", hasOpened},
              {"left_odd_container", hasOpened},
              {"right_odd_container", hasOpened},
              {"last_match_bet_txt", shown_ > 1 && fishCalendar::isBetting(shown_ - 1, now)},
              {"next_match_bet_txt",
               shown_ < fishCalendar::matches && fishCalendar::isBetting(shown_ + 1, now)},
              {"watch_match", canWatch},
              {"watch_glow", canWatch},
              {"bg_vs", !canWatch}});
    setTexts({{"bet_stop_count_down", phaseText(now)},
              {"bet_count_down", tr("ACTIVITY_FISH_GAMBLING_TEXT_7",
                                    inTwoUnits(fishCalendar::opens(shown_) - now))}});
  }

  // What the countdown says once betting has opened.
  std::string phaseText(int64_t now) const {
    if (fishCalendar::isBetting(shown_, now)) {
      return tr("ACTIVITY_FISH_GAMBLING_TEXT_6", inTwoUnits(fishCalendar::closes(shown_) - now));
    }
    if (fishCalendar::isFought(shown_, now)) return tr("ACTIVITY_FISH_GAMBLING_TEXT_26");
    return fishCalendar::isResultOut(shown_, now) ? tr("FIGHT_FISH_DECIDED") : "";
  }

  // -- The shown match

  void show(int match) {
    shown_ = match;
    picked_ = 0;
    updateRightContainer();
    reloadCardFish();
  }

  // The player looks at most three matches ahead and back.
  static constexpr int reach = 3;
  int first() const { return std::max(current_ - reach, 1); }
  int last() const { return std::min(current_ + reach, fishCalendar::matches); }
  void turn(int by) {
    show(std::clamp(shown_ + by, first(), last()));
    updateMatchInfo();
  }

  void updateRightContainer() {
    const bool isFirst = shown_ == 1, isLast = shown_ == fishCalendar::matches;
    setShown({{"arrow_left", !isFirst}, {"arrow_right", !isLast}});
    button("arrow_left")->setEnabled(shown_ > first());
    button("arrow_right")->setEnabled(shown_ < last());
    setTexts({{"now_match_txt", matchName(shown_)},
              {"last_match_txt", isFirst ? "" : matchName(shown_ - 1)},
              {"next_match_txt", isLast ? "" : matchName(shown_ + 1)}});
    const auto [leftOdds, rightOdds] = league_.odds(shown_);
    showSide("left", left, leftOdds);
    showSide("right", right, rightOdds);
  }

  void showSide(const std::string& name, int side, double odds) {
    const int fish = league_.side(shown_, side).fish, winner = league_.winner(shown_);
    const bool hasWon = winner == side;
    setTexts({{name + "_peilv_name", tr("ACTIVITY_FISH_GAMBLING_TEXT_9", format("%.2f", odds))},
              {name + "_silver_num", league_.stake(shown_, side)},
              {name + "_hero_name", fish ? tables::activityFish->name(fish) : "???"}});
    setShown({{name + "_word_win", hasWon}, {name + "_word_lose", winner && !hasWon}});
    const Ref<Node> card = showFish(*node(name + "_hero_card_container"), fish, fish ? 0.78f : 1);
    if (fish && side == right) card->setScaleX(-card->scaleX());
    for (const char* part : {"_ground", "_hero_card_container"}) {
      const Ref<Node> picture = node(name + part);
      if (winner && !hasWon) {
        GrayNode(*picture);
      } else {
        unGrayNode(*picture);
      }
    }
  }

  // -- The card of the picked fish

  int picked() const { return picked_ ? league_.side(shown_, picked_).fish : 0; }

  void reloadCardFish() {
    amount_ = 1;
    showCard();
  }

  void showCard() {
    const int fish = picked();
    const ActivityFishTable& table = *tables::activityFish;
    auto fact = [&](int number, const Value& value) {
      return tr("ACTIVITY_FISHING_TEXT_" + std::to_string(number), fish ? value : Value("???"));
    };
    setAmount(amount_);
    setShown({{"left_chosen", picked_ == left}, {"right_chosen", picked_ == right}});
    setTexts({{"name_txt", fish ? table.name(fish) : tr("ACTIVITY_FISH_GAMBLING_TEXT_27")},
              {"blood", fact(30, table.hp(fish))},
              {"attack", fact(31, table.atk(fish))},
              {"defence", fact(32, table.def(fish))},
              {"speed", fact(33, table.spd(fish))},
              {"dodge", fact(34, table.evd(fish))},
              {"crit", fact(35, table.crt(fish))}});
    showFish(*node("card_view"), fish, fish ? 0.8f : 1);
    node("icon")->removeAllChildren();
    if (fish) showFishSkill(*node("icon"), fish);

    const int64_t now = league_.now();
    const int64_t end = fishCalendar::closes(shown_);
    const bool isOver = fishCalendar::isHistory(shown_, now);
    setShown({{"bet_num_txt", picked_ != 0},
              {"btn_bet", picked_ && fishCalendar::isBetting(shown_, now)},
              {"bg_has_bet", picked_ && now > end && !isOver},
              {"bg_history_bet", picked_ && isOver}});
    if (picked_) {
      setTexts(
          {{"bet_num_txt", tr("ACTIVITY_FISH_GAMBLING_TEXT_2", league_.stake(shown_, picked_))}});
    }
  }

  void pick(int side) {
    if (!league_.side(shown_, side).fish) return;
    picked_ = side;
    reloadCardFish();
  }

  // -- Betting

  bool judgeIfCanBet() const { return picked_ != 0 && league_.canBet(shown_); }

  void updateBetBtn() {
    const bool canBet = judgeIfCanBet(), canRaise = canBet && amount_ < league_.silver();
    button("btn_bet")->setEnabled(canBet);
    button("decrease_button")->setEnabled(canBet && amount_ > 1);
    button("increase_button")->setEnabled(canRaise);
    button("btn_max")->setEnabled(canRaise);
  }

  void setAmount(int64_t amount) {
    amount_ = std::max<int64_t>(std::min(amount, league_.silver()), 1);
    setTexts({{"txt_num", format("%'d/%'d", amount_, league_.silver())}});
    updateBetBtn();
  }

  void addControls() {
    auto step = [this](int by) { return [this, by] { setAmount(amount_ + by); }; };
    onHold(*node("decrease_button"), step(-1));
    onHold(*node("increase_button"), step(1));
    onTap("btn_max", [this] { setAmount(league_.silver()); });
    onTap("btn_bet", [this] { askToBet(); });
    const Ref<EditBox> input = node<EditBox>("num_panel");
    input->setNumberPad(true);
    input->onEdit([this, input = input.get()](EditEvent event) {
      if (event == EditEvent::Began) label("txt_num")->setVisible(false);
      if (event == EditEvent::Return) takeTyped(*input);
    });

    onTap("arrow_left", [this] { turn(-1); });
    onTap("arrow_right", [this] { turn(1); });
    onTap("left_hero_container", [this] { pick(left); }, {.scale = PressScale()});
    onTap("right_hero_container", [this] { pick(right); }, {.scale = PressScale()});
  }

  void takeTyped(EditBox& input) {
    const std::string typed = input.text();
    input.setText("");
    label("txt_num")->setVisible(true);
    if (typed.empty()) return;
    const double amount = std::floor(Value(typed).number());
    const bool isHeld = amount >= 1 && amount <= static_cast<double>(league_.silver());
    if (isHeld) return setAmount(static_cast<int64_t>(amount));
    toast(tr("BAG_IMPORT_TIP"));
  }

  void askToBet() {
    const std::string& fish = tables::activityFish->name(picked());
    const Deal deal{.cost = {{tables::fishMisc->silverCoin, amount_}},
                    .words = tr("ACTIVITY_FISH_GAMBLING_TEXT_1", fish, amount_)};
    offer(*this, deal, [this, amount = amount_] {
      if (!judgeIfCanBet()) return toast(tr("ACTIVITY_FISH_GAMBLING_TEXT_26"));
      league_.bet(shown_, picked_, amount, ifOk([] { playSound("coin"); }));
    });
  }

  // Offers to replay a match that was decided while the player looks on, once for each result.
  void offerReplay() {
    if (!std::exchange(firstIn_, false)) return;
    confirm(tr("ACTIVITY_FISH_GAMBLING_TEXT_8"), [this] { league_.watch(current_); });
  }

  // -- Other windows

  // After the last match, and in the closing days, nobody needs silver coins any more.
  bool takesBets() const {
    return league_.phase() == EventModel::Phase::Playing &&
           league_.now() < fishCalendar::closes(fishCalendar::matches);
  }

  void buyCoins() {
    if (!takesBets()) return toast(tr("ACTIVITY_FISH_GAMBLING_TEXT_26"));
    openWindow("fish_gambling_sell_detail", {{"itemID", tables::fishMisc->silverCoin}});
  }

  void addWaysOut() {
    onTap("btn_mortage", [this] { openWindow("fish_gambling_pledge"); });
    onTap("btn_buy", [this] { buyCoins(); });
    onTap("rank_btn", [this] { openRanks(); });
    onTap("refresh", [this] { league_.loadPools({}); });
    onTap("icon", [this] {
      if (picked()) openWindow("activity_fishing_skill_tips", {{"id", picked()}});
    });
    onTap("watch_match", [this] { league_.watch(current_); });
    onTap("fish_tujian_btn", [this] { openWindow("activity_fishing_book", {{"type_", 2}}); });
    onTap("arrange_btn",
          [this] { league_.loadInfo(ifOk([this] { openWindow("fish_gambling_schedule"); })); });
    onTap("record_btn", [this] {
      league_.loadInfo(ifOk([this] {
        league_.loadRank(ifOk(
            [this](const Value& ranks) { openWindow("fish_gambling_record", ranks["my_rank"]); }));
      }));
    });
    onTap("shop_btn", [this] {
      model<Shop>().loadShopList(
          {}, always([this] {
            openWindow("fish_gambling_shop", {{"shop_type", ShopType::FISH_GAMBLING}});
          }));
    });
  }

  // Three boards: who has staked, won and lost the most.
  void openRanks() {
    league_.loadRank(ifOk([this] {
      struct Board {
        const char *kind, *title, *prefix;
      };
      std::vector<Board> boards = {
          {"total", "ACTIVITY_FISH_GAMBLING_TEXT_20", "ACTIVITY_FISH_GAMBLING_TEXT_23"},
          {"win", "ACTIVITY_FISH_GAMBLING_TEXT_21", "ACTIVITY_FISH_GAMBLING_TEXT_24"},
          {"lose", "ACTIVITY_FISH_GAMBLING_TEXT_22", "ACTIVITY_FISH_GAMBLING_TEXT_25"}};
      auto listOf = [](const Board& board) { return std::string(board.kind) + "_rank_list"; };
      std::erase_if(boards,
                    [&](const Board& board) { return !league_.ranks().has(listOf(board)); });
      std::vector<std::string> titles;
      for (const Board& board : boards) titles.push_back(tr(board.title));
      auto ranking = [=, this](size_t index) {
        const Board& board = boards.at(index);
        const Value& ranks = league_.ranks();
        const Value& own = ranks["my_rank"][board.kind];
        // The player's own record has the number under another name.
        auto score = [](const Value& record) {
          const Value& number = record.has("bet") ? record["bet"] : record["score"];
          return num2ThousandsStr(number.integer());
        };
        return Ranking{.players = ranks[listOf(board)],
                       .person = "player_info",
                       .place = "rank",
                       .score = "bet",
                       .scoreTitle = tr(board.prefix),
                       .scoreText = score,
                       .own = own["score"].integer() > 0 ? own : Value{{"rank", 0}, {"score", 0}}};
      };
      openRankings(*this,
                   {.title = "FIGHT_FISH_RANKS",
                    .load = [this](const Done& loaded) { league_.loadRank(loaded); },
                    .window = "fish_gambling_rank"},
                   {.ranking = ranking, .titles = titles});
    }));
  }

  FishGambling& league_ = model<FishGambling>();
  int current_ = fishCalendar::matches, shown_ = 0;
  std::pair<int, bool> moment_;      // the current match, and whether its result is out
  int picked_ = 0;                   // a side
  int64_t amount_ = 1, silver_ = 0;  // staked, and held when last drawn
  bool firstIn_ = true;
  Timer clock_;
};
WINDOW(FishGamblingMainWindow)

}  // namespace
}  // namespace vyn
