#include "base/names/constants.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/gauge.h"
#include "game/arenas/common/report_replay.h"
#include "game/battle/modes/battle_mode.h"
#include "game/guild/war/war_view.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "names/AwakeTwiceStage.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// The server fights them, so here they are only ever watched.
const Registered<BattleMode> warFights{{.types = {CampaignType::GUILD_ARENA}}};

// A fight that is over: the teams `mine` and `enemy` as they stood at its end, its replay and its
// figures.
class GuildWarRecordWindow : public BaseWindow {
  static constexpr int untouched = -1;  // in place of health or energy: a full bar

  void willOpen(const Value& params) override {
    params_ = params;
    const bool hasWon = params["mine"]["is_win"].toInt() == 1;
    showSide(ownColour(), params["mine"], hasWon);
    showSide(enemyColour(), params["enemy"], !hasWon);
    onTap("record_btn", [this] { loadReport(false); });
    onTap("data_btn", [this] { loadReport(true); });
  }

  void showSide(const std::string& colour, const Value& team, bool hasWon) {
    setPlayerAvatar(*node(colour + "_avatar"), {.avatarId = team["player_avatar"].toInt(),
                                                .avatarFrameId = team["player_frame"].toInt()});
    setTexts({{colour + "_name_text", team["player_name"].text()}});
    setShown({{colour + "_win_bg", hasWon}, {colour + "_fail_bg", !hasWon}});

    const size_t heroes =
        std::min<size_t>(split(team["formation_ids"].text()).size(), MAX_TEAM_MEMBER_NUM);
    auto slot = [&](size_t index) { return node(colour + "_" + std::to_string(index + 1)); };
    bool isAnyAlive = false;
    for (size_t index = 0; index < heroes; ++index) {
      isAnyAlive |= showHero(addCell(*slot(index)), team, index);
    }
    if (!team["pet_info"].has("table_id")) return;
    const Ref<Node> place = heroes < MAX_TEAM_MEMBER_NUM ? slot(heroes) : node(colour + "_pet");
    showPet(addCell(*place), team["pet_info"], isAnyAlive);
  }

  static BaseNode& addCell(Node& slot) {
    return addLayout(slot, "windows/guild_war/fight_state/avatar");
  }

  // Returns whether it lives.
  static bool showHero(BaseNode& cell, const Value& team, size_t index) {
    auto of = [&](const char* field, char separator) {
      const std::vector<std::string> list = split(team[field].text(), separator);
      return index < list.size() ? Value(list[index]) : Value();
    };
    setAvatarBorder(
        of("formation_ids", '|').toInt(), *cell.node("icon"),
        {.color = of("formation_colors", '|').toInt(1),
         .star = of("formation_stars", '|').toInt(),
         .awakeTwice = of("formation_awake_stages", '|').toInt() == AwakeTwiceStage::COMPLETE,
         .modelId = of("formation_skin_ids", '|').toInt(),
         .skipSuit = true});
    cell.setTexts({{"lev", of("formation_levs", '|').text()}});

    auto percent = [](double part, double whole) {
      return part == untouched || whole <= 0 ? 100 : static_cast<float>(part / whole * 100);
    };
    const Value fullHealth = of("team_total_hps", ',');
    const double health = fullHealth ? of("team_hps", ',').number(untouched) : untouched;
    cell.node<Gauge>("hp")->setPercent(percent(health, fullHealth.number()));
    cell.node<Gauge>("mp")->setPercent(
        percent(of("team_mps", ',').number(untouched), ENERGY_DECIMAL_BASE));
    cell.setShown({{"bars", health != 0}, {"dead", health == 0}});
    return health != 0;
  }

  static void showPet(BaseNode& cell, const Value& record, bool isAlive) {
    setAvatarBorder(*Pet::from(record), *cell.node("icon"));
    cell.setTexts({{"lev", record["lev"].text()}});
    cell.setShown({{"bars", false}, {"dead", !isAlive}});
  }

  void loadReport(bool isDataOnly) {
    auto show = [this, isDataOnly](const Value& reply) {
      const Value report{{"content", reply["report"]}};
      const BattleParams params{{"campaignType", CampaignType::GUILD_ARENA},
                                {"location", model<GuildWar>().warSide},
                                {"reportStar", params_["mine"]["is_win"].toInt()}};
      if (isDataOnly)
        return replayRecord(report, true, model<GuildWar>().warSide == 0, {.params = params});
      replay(recordReplayParams(report, params));
    };
    model<GuildWar>().guildWarReplay({{"report_key", params_["enemy"]["report_key"]}}, ifOk(show));
  }

  void replay(std::optional<BattleParams> battle) {
    if (!battle) return toastOutOfDate();
    for (const Value& side : {(*battle)["herosA"], (*battle)["herosB"][0]}) {
      for (const Value& entry : side) {
        const Ref<Unit> hero = entry.as<Unit>();
        hero->notes.set("healthStatus", hero->getReportData()["health_status"]);
      }
    }
    setReturnWindow("guild_war_record", params_);
    pushBattleScene(*battle);
  }

  Value params_;
};

WINDOW(GuildWarRecordWindow)

}  // namespace
}  // namespace vyn
