#include "base/widgets/chosen_tab.h"
#include "base/widgets/mixed_rows.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_view.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "names/RankType.h"

namespace vyn {
namespace {

// The fights of the `path` that was loaded last: who fights and who waits, and on a second tab
// those that are over.
class GuildWarPathStateWindow : public BaseWindow {
  static constexpr float drag = 20;

  void willOpen(const Value& params) override {
    setTexts({{"title", tr("FIGHTING_STATE", pathName(params["path"].toInt()))}});
    const SelfGuild& own = model<SelfGuild>();
    showGuild(war_.isBlue() ? "1" : "2", own.guild_name, own.guild_icon,
              tr("LEFT_TEAM", war_.guildWarSelfLeft, war_.guildWarSelfTotal));
    const bool isGuild = war_.warEnemy && war_.warEnemy->guildId != 0;
    showGuild(war_.isBlue() ? "2" : "1", enemyName(), isGuild ? war_.warEnemy->icon : standInIcon(),
              tr("LEFT_TEAM", war_.guildWarEnemyLeft, war_.guildWarEnemyTotal));
    onTap("recent_btn", [this] { showTab(false); });
    onTap("history_btn", [this] { showTab(true); });
    showTab(static_cast<bool>(params["is_past"]));
    // Only what is over is replayed, and leads back here.
    comesBackWith_ = Value(params).set("is_past", true);
  }

  void showGuild(const std::string& slot, const std::string& name, const std::string& icon,
                 const std::string& teams) {
    setTexts({{"name_" + slot, name}, {"team_num_" + slot, teams}});
    showGuildIcon(*node("guild_icon_" + slot), icon);
  }

  void showTab(bool isHistory) {
    showChosen(*button("recent_btn"), !isHistory);
    showChosen(*button("history_btn"), isHistory);
    std::vector<MixedRow> rows;
    auto add = [&](const std::vector<GuildWar::Pair>& pairs, std::string_view mark) {
      for (const GuildWar::Pair& pair : pairs) rows.push_back(fightRow(pair, mark));
    };
    if (isHistory) {
      add(war_.guildWarFinishList, "vs");
    } else {
      add(war_.guildWarFightList, "fighting");
      if (!war_.guildWarWaitList.empty()) {
        rows.push_back({"fight_state/text_item", [](LayoutHost&) {}});
      }
      add(war_.guildWarWaitList, "waiting");
    }
    setShown({{"no_fights", rows.empty()}});
    showMixedRows(*list("list"), "windows/guild_war", std::move(rows));
    list("list")->scrollTo(0);
  }

  MixedRow fightRow(const GuildWar::Pair& pair, std::string_view mark) {
    return {"fight_state/fight_item", [this, pair, mark](LayoutHost& row) {
              const bool isOver = mark == "vs";
              showCard(*row.node(ownColour() + "_container"), pair.mine, isOver);
              showCard(*row.node(enemyColour() + "_container"), pair.enemy, isOver);
              if (!pair.mine || !pair.enemy) return;
              row.setShown({{mark, true}});
              if (!isOver) return;
              const Value params{{"mine", pair.mine}, {"enemy", pair.enemy}, {"side", ownColour()}};
              row.onTap(row,
                        [this, params] {
                          WindowManager::get().addWindowHistory(name(), comesBackWith_, {});
                          openWindow("guild_war_record", params);
                        },
                        {.scale = PressScale(), .limit = {unlimited, drag}});
            }};
  }

  static void showCard(Node& card, const Value& entry, bool isOver) {
    card.setVisible(static_cast<bool>(entry));
    if (!entry) return;
    const int isWin = isOver ? entry["is_win"].toInt(-1) : -1;
    card.find("win_bg")->setVisible(isWin == 1);
    card.find("fail_bg")->setVisible(isWin == 0);
    card.find("name").as<Label>()->setText(entry["player_name"].text());
    showWarPlayer(*card.find("face"), entry, "player_frame");
  }

  const GuildWar& war_ = model<GuildWar>();
  Value comesBackWith_;
};

WINDOW(GuildWarPathStateWindow)

// The fighters of both guilds by what they have done, and what their places would bring.
class GuildWarPersonalStateWindow : public Preloaded<> {
  void reloadState(Done loaded) override { model<GuildWar>().loadFighters(std::move(loaded)); }
  void showState() override {
    const Value& ranking = model<GuildWar>().rankData[std::to_string(RankType::BATTLE)];
    list("list")->show(ranking["subList"][0]["rankList"].items(), showFighter);
  }

  static void showFighter(LayoutHost& row, const Value& fighter, size_t index) {
    row.setTexts({{"name", fighter["player_name"].text()},
                  {"kill", fighter["kill_num"].toInt()},
                  {"alive", fighter["alive_num"].toInt()}});
    const bool isOwn = fighter["guild_id"].integer() == model<SelfGuild>().guild_id;
    row.setShown({{(isOwn ? ownColour() : enemyColour()) + "_bg", true}});
    setPlayerAvatar(*row.node("face"), {.avatarId = fighter["avatar_id"].toInt(),
                                        .avatarFrameId = fighter["avatar_frame_id"].toInt()});
    std::optional<int64_t> coins;
    if (fighter.has("guild_war_coin")) coins = fighter["guild_war_coin"].integer();
    showRewards(*row.node("rewards"), placeRewards(static_cast<int>(index) + 1, coins));
  }
};

WINDOW(GuildWarPersonalStateWindow)

// One fighter of the war's ranking. The first touch closes it.
class GuildWarRankInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    touch().setHitTest([](Point) { return true; });
    touch().setFollowsChildren(true);
    touch().listen([this](Touch& touch) {
      if (touch.phase == Touch::Phase::Began) close();
    });
    setTexts({{"lbl_rank", tr("RANKING") + tr("COLON")},
              {"lbl_win", tr("KILL") + tr("COLON")},
              {"lbl_force", tr("ALIVE") + tr("COLON")},
              {"guild_words", tr("MAYBE_REWARD") + tr("COLON")},
              {"name", params["name"].text()},
              {"level", params["level"].text()},
              {"text_win", params["kill_num"].text()},
              {"text_force", params["alive_num"].text()}});
    setPlayerAvatar(*node("face"), {.avatarId = params["avatar_id"].toInt(),
                                    .avatarFrameId = params["avatar_frame_id"].toInt()});
    const Value& rank = params["rank"];
    if (rank.isNumber()) setTexts({{"rank_txt", rank}});
    std::optional<int64_t> coins;
    if (params["coin_num"].integer() != 0) coins = params["coin_num"].integer();
    showRewards(*node("heroes_container"), placeRewards(rank.isNumber() ? rank.toInt() : 0, coins),
                {.gap = 5, .align = 0, .hasTips = false});
  }
};

WINDOW(GuildWarRankInfoWindow)

}  // namespace
}  // namespace vyn
