#include "base/phone/identity.h"
#include "base/pictures/rank_label.h"
#include "base/text/localizer.h"
#include "base/text/marked_text.h"
#include "game/arenas/arena/arena_reward.h"
#include "game/arenas/champions/champions_league.h"
#include "game/arenas/champions/league_tables.h"
#include "game/arenas/champions/league_widgets.h"
#include "game/arenas/common/opponent_team.h"
#include "game/shops/shop/shop_window.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The team of a record with `heros` and `pet`. A pet without an id doesn't count.
OpponentTeam teamOfRival(Value record, int conquerLev = 0) {
  if (!record["pet"].has("pet_id")) record.remove("pet");
  return OpponentTeam(record, {.keepsBookShelf = true, .conquerLev = conquerLev});
}

// Asks a player who has changed groups which of the two the season's award is to go by.
class ChampionsLeagueSwitchGroupWinodw : public BaseWindow {
  void willOpen(const Value&) override {
    setColoredText(*label("txt_rule"), tr("CROSS_ARENA_UPGRADE_TXT"));
    const TapOptions closing{.sound = "ui_close_window"};
    onTap(
        "btn_wait", [this] { close(); }, closing);
    onTap(
        "btn_choose_before", [this] { choose(1); }, closing);
    onTap(
        "btn_choose_now", [this] { choose(0); }, closing);
  }

  void choose(int useOriRank) {
    model<ChampionsLeague>().selectAwardGroup({{"use_ori_rank", useOriRank}});
    close();
  }
};
WINDOW(ChampionsLeagueSwitchGroupWinodw)

// The rules, and what a season pays. Takes group, rank and stage, each 1 when it is missing.
class ChampionsRuleWindow : public RuleWindow {
  void layout(const Value& params) override {
    group_ = params["group"].toInt(1);
    setTitle(tr("CROSS_ARENA_RULE_TITLE"));
    if (params["stage"].toInt(leagueFightStage) == leagueFightStage) {
      const int rank = params["rank"].toInt(1);
      addParagraph(tr("CHAMPIONS_RULE_TEXT_4", groupName(), rank));
      addAward({}, awards_.getItemsIdByInfo(group_, rank));
      addParagraph(tr("CHAMPIONS_RULE_TEXT_9") + seasonDates());
    }
    addDivider();
    addDetail();
  }

  std::string groupName() const { return tr("CHAMPIONS_RULE_TEXT_" + std::to_string(group_)); }

  static std::string seasonDates() {
    const auto written = [](int day) {
      return format("%dY%dM%dD", day / 10'000, day / 100 % 100, day % 100);
    };
    const std::optional<int> season = model<ChampionsLeague>().seasonCount;
    if (!season) return written(0) + "-" + written(0);
    const CrossArenaScheduleTable& schedule = *tables::crossArenaScheduleTable;
    return written(schedule.firstDay(*season)) + "-" + written(schedule.lastDay(*season));
  }

  void addDetail() {
    constexpr size_t shownRows = 10;
    addHeading(tr("CHAMPIONS_RULE_TEXT_5"));
    addText(tr("CHAMPIONS_RULE_TEXT_6"));
    addHeading(tr("CHAMPIONS_RULE_TEXT_7"));
    addText(tr("CHAMPIONS_RULE_TEXT_8"));
    addPart("rule_group").setTexts({{"name", groupName()}});
    const std::vector<int>& ids = tables::arenaReward->ids();
    for (size_t i = 0; i < std::min(ids.size(), shownRows); ++i) addRewardItem(ids[i]);
    addParagraph("……");
  }

  // All groups have the bands of the first.
  void addRewardItem(int id) {
    const std::vector<int>& ranges = awards_.getItems(1).range;
    if (nth(ranges, id) == 0) return;
    addAward(id == 1 ? rankTitle(1, 1) : rankTitle(nth(ranges, id - 1) + 1, nth(ranges, id)),
             awards_.getItems(group_).row(id));
  }

  void addAward(const std::string& title, const SeasonAward& award) {
    constexpr float halfAnItem = 70;
    std::vector<Reward> items;
    for (size_t i = 0; i < award.ids.size(); ++i)
      items.push_back(shown(award.ids[i], award.nums[i]));
    LayoutHost& row = addPart("rule_item");
    row.setTexts({{"title", title}, {"crystal", countText(award.crystal)}});
    row.setShown({{"crystals", award.crystal > 0}, {"own_ground", title.empty()}});
    showRewards(*row.node("items"), items, {.gap = 24, .align = 0, .countsBeside = true});
    Node& strip = *row.node("strip");
    const float shift = halfAnItem * static_cast<float>(std::min<size_t>(items.size(), 3));
    strip.setPosition(strip.position() - Point{shift + (title.empty() ? 80.f : 0.f), 0});
  }

  // The cube is money: it has no frame and needs no tip.
  static Reward shown(int item, int count) {
    constexpr int cube = 50002072;
    return item == cube ? Reward{0, count, leaguePicture("icon_cube")} : Reward{item, count};
  }

  LayoutHost& addPart(const std::string& layout) {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/champions_league/" + layout);
    addRow(row);
    return *row;
  }

  const ChampionsLeagueRankAwardInfoTable& awards_ = *tables::championsLeagueRankAward;
  int group_ = 1;
};
WINDOW(ChampionsRuleWindow)

// An opponent's card, which grows out of the row that was tapped. Takes player_id, player_name,
// rank, heros, pet, the row's place as posX and posY, and a function isChallenge that tells whether
// this player may be challenged now.
class ChampionsLeagueRankWinodw : public BaseWindow {
  void willOpen(const Value& params) override {
    const int group = leagueGroupOf(selfPlayer().lev);
    const OpponentTeam team = teamOfRival(params);
    Node& card = *node("container");
    card.setPosition(placeOf(params));
    card.setScale(34.f / 45);
    node("card")->touch().setSwallow(true);  // a tap anywhere else closes it
    showGroupGround(*this, group);
    setTexts({{"txt_name", params["player_name"].text()}, {"num_rank", params["rank"].toInt()}});
    label("num_rank")->setOutline(groupOutline(group), 2);
    showLeagueTeam(*node("list_avatar"), team.heroes, team.pet);
    onTap("btn_challage", [this, params, team] { challenge(params, team); });
  }

  void didOpen(const Value& params) override {
    const Ref<SpineEffect> light =
        addLeagueEffect(*background(), "paihangbangyeqian", placeOf(params) + Point{150, 70});
    if (light) light->play();
    node("container")->run(sequence(delay(0.3), scaleTo(0.3, 45.f / 34)));
  }

  void challenge(const Value& opponent, const OpponentTeam& team) {
    if (!opponent["isChallenge"]()) return toast(tr("CHAMPIONS_LEAGUE_RANK_5"));
    const int region = getPlayerRegion(opponent["player_id"]);
    Value params{{"is_avenge", 0},
                 {"showEnemy", true},
                 {"type", SelectTeamType::CHAMPIONS},
                 {"campaignType", CampaignType::ARENA},
                 {"enemyHeroes", team.heroes},
                 {"fighterInfo",
                  {{"my_id", selfPlayer().playerID},
                   {"enemy_id", opponent["player_id"]},
                   {"enemy_name", opponent["player_name"]},
                   {"enemy_region", region},
                   {"enemy_region_name", tables::serverSelect->name(region)},
                   {"enemy_title_info", Value::record()}}}};
    if (team.pet) params.set("enemyPets", team.pet);
    openWindow("champions_select_team", params);
  }

  static Point placeOf(const Value& params) {
    return {static_cast<float>(params["posX"].number()),
            static_cast<float>(params["posY"].number())};
  }
};
WINDOW(ChampionsLeagueRankWinodw)

// The best of the last season with their teams. It is opened with the list of them.
class ChampionsHonorRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    list("main_inner")->setDragThreshold(10);
    tabs("left_inner")->setTabs({tr("CHAMPIONS_LEAGUE_HONOR")}, [this, params](size_t) {
      showList(params);
    });
    tabs("left_inner")->choose(0);
  }

  void showList(const Value& entries) {
    setShown({{"partner", entries.items().empty()}});
    list("main_inner")->show(entries.items(), showEntry);
    list("main_inner")->scrollTo(0);
  }

  static void showEntry(LayoutHost& cell, const Value& entry, size_t index) {
    Value player = entry["player_info"];
    const bool hasMedal = index < 3;
    cell.node("rank")->removeAllChildren();
    if (hasMedal) setRankLabel(*cell.node("rank"), static_cast<int>(index) + 1, "middle");
    cell.setTexts({{"txt_title", hasMedal ? "" : tr("CHAMPIONS_LEAGUE_RANK_TITLE", index + 1)}});
    const OpponentTeam team = teamOfRival(entry, player["conquer_lev"].toInt());
    showLeagueTeam(*cell.node("list_avatar"), team.heroes, team.pet);
    cell.setShown({{"player", !player.empty()}});
    if (player.empty()) return;
    if (player.has("level")) player.set("lev", player["level"]);
    setPlayerInfoContainer(cell, player, {.level = "text_level", .name = "text_player_name"});
    cell.setTexts({{"text_server", "S " + std::to_string(getPlayerRegion(player["player_id"]))}});
  }
};
WINDOW(ChampionsHonorRankWindow)

// Where cubes are spent. Its goods can't be renewed for money.
class ChampionsLeagueShopWindow : public ShopWindow {
  void willOpen(const Value& params) override {
    ShopWindow::willOpen(params);
    label("txt_time")->setShrinkWidth(780);
    listen(event::CHAMPIONS_ECONOMY_AFTER, *this, [this](const Event&) { upadteEco(); });
  }
  std::vector<int> getOpenList() const override { return {ShopType::CHAMPIONS}; }
  void updateAssetsContainer() override { showMoney({cubeSlot()}); }
  std::optional<int64_t> refreshCost() const override { return {}; }
  void updateTime() override { setTexts({{"txt_time", tr("CROSS_ARENA_SHOP_DESC")}}); }
};
WINDOW(ChampionsLeagueShopWindow)

}  // namespace
}  // namespace vyn
