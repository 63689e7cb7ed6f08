#include "base/pictures/rank_label.h"
#include "base/text/marked_text.h"
#include "base/widgets/mixed_rows.h"
#include "game/battle/rules/battle_const.h"
#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/campaign/campaign_tables.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/campaign/reward_windows.h"
#include "game/guild/members/guild_hall.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/AwakeTwiceStage.h"
#include "names/event.h"

// Who has hit hardest: in the guild, and on all servers.
namespace vyn {
namespace {

int64_t wholeDamage(const Value& damage) { return Value(std::floor(damage.number())).integer(); }

// "1.234.567"
std::string createShowNumbers(int64_t number) {
  std::string text = num2ThousandsStr(number);
  std::ranges::replace(text, ',', '.');
  return text;
}

// The members' best fights in a chapter: {chapter_id, rankList}.
class DamageRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    closeOnGuildLoss(*this);
    Value::List records = params["rankList"].items();
    std::ranges::stable_sort(records, {},
                             [](const Value& record) { return record["rank"].toInt(); });
    const double best = records.empty() ? 0 : records.front()["damage"].number();
    list("list")->show(records, [best](LayoutHost& row, const Value& record, size_t index) {
      const int rank = record["rank"].toInt();
      setRankLabel(*row.node("rank"), rank, "middle");
      setPlayerInfoContainer(row, record, {.opensCard = false});
      fillBar(*row.node("damage_bar"), index == 0 ? 1 : shareOf(record["damage"].number(), best));
      row.setTexts(
          {{"damage", createShowNumbers(wholeDamage(record["damage"]))},
           {"bonus", tr("TEAM_RANK_TIP") + std::to_string(bonusOfDamageRank(rank)) + "%"}});
    });
  }
};
WINDOW(DamageRankWindow)

// A fight has broken the record of all servers: {crystal, guild_coin, harm}. The battle waits for
// its ALERT_AWARD_CLOSE.
class GuildTopDamageAwardWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int64_t harm = wholeDamage(params["harm"]);
    showFace(*node("avatar"), selfPlayer());
    setTexts({{"lev", tr("NEED_LEV", selfPlayer().lev)},
              {"name", selfPlayer().playerName},
              {"record", harm},
              {"crystal", params["crystal"].integer()},
              {"guild_coin", params["guild_coin"].integer()}});
    setColoredText(*label("harm"), tr("YOUR_HURT") + highlighted(num2ThousandsStr(harm)) +
                                       tr("BREAK_ALLSERVER_RECORD"));
    onTap("ok_btn", [this] { close(); });
  }

  void didOpen(const Value&) override {
    const Ref<SpineEffect> rays =
        createEffect("skeletons/ui_effect/common_effect_spin3/common_effect_spin3");
    if (rays) node("effect")->add(rays).play({}, true);
  }

  void willClose(const Value&) override {
    node("effect")->removeAllChildren();
    events().send({event::ALERT_AWARD_CLOSE, {}});
  }
};
WINDOW(GuildTopDamageAwardWindow)

// The records of all servers on the stage {campaignID} of {chapter_id}, as the model has them.
class AllServerDamageWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const GuildCampaign& campaign = model<GuildCampaign>();
    const std::string chapter =
        tables::teamDungeonSelect->chapterName(params["chapter_id"].toInt());
    const std::string stage = tables::teamCampaign->campaignName(params["campaignID"].toInt());
    setTexts({{"txt_title", chapter + "·" + stage + tr("GUILD_ALL_SERVER_TITLE")}});

    std::vector<MixedRow> rows;
    if (const Value& guild = campaign.getAllFastKillerInfo()) {
      rows.push_back({"fast_guild_item", std::bind_front(showFastestGuild, guild, chapter)});
    }
    if (const Value& killer = campaign.getBossKillerInfo()) {
      rows.push_back({"first_killed_item", std::bind_front(showFirstKill, killer)});
    }
    const Value::List& best = campaign.getAllDamageRankList().items();
    if (!best.empty()) rows.push_back({"highest_damage_title"});
    for (const Value& entry : best) {
      rows.push_back({"highest_damage_item", std::bind_front(showDamage, entry)});
    }
    showMixedRows(*list("list"), "windows/guild_campaign", std::move(rows));
  }

  void willClose(const Value&) override { refreshRewardWindow(); }

  static void showFastestGuild(const Value& guild, const std::string& chapter, LayoutHost& row) {
    showGuildIcon(*row.node("icon"), guild["icon"].text());
    row.setTexts(
        {{"chapter", chapter + tr("GUILD_ALL_SERVER_TITLE")},
         {"guild_name", guild["name"].text()},
         {"guild_id", guild["guild_id"].text()},
         {"cost_time", formatDuration(guild["cost_time"].number(), DurationStyle::ToMinutes)}});
  }

  static void showFighter(LayoutHost& row, const Value& player) {
    setPlayerInfoContainer(row, player, {.opensCard = false});
    row.setTexts({{"guild_name", tr("LAI_ZI") + player["guild_name"].text()}});
  }

  static void showFirstKill(const Value& killer, LayoutHost& row) {
    showFighter(row, killer);
    row.setTexts({{"kill_time", date("%Y-%m-%d", killer["time"].integer())}});
  }

  static void showDamage(const Value& entry, LayoutHost& row) {
    showFighter(row, entry);
    setRankLabel(*row.node("rank"), entry["rank"].toInt(), "middle");
    row.setTexts({{"damage", wholeDamage(entry["damage"])}});
    for (int place = 1; const Value& partner : entry["partners"]) {
      const Ref<Node> slot = row.nodeByName("hero" + std::to_string(place++));
      if (slot) showPartner(*slot, partner);
    }
  }

  static void showPartner(Node& slot, const Value& partner) {
    setAvatarBorder(
        partner["table_id"].toInt(), slot,
        {.color = partner["color"].toInt(),
         .star = partner["star"].toInt(),
         .awakeTwice = partner["twice_awake_stage"].toInt() == AwakeTwiceStage::COMPLETE,
         .modelId = partner["current_skin_id"].toInt(),
         .skipSuit = true});
    BaseNode& badge = slot.add(make<BaseNode>(), 10);
    badge.loadRes("windows/guild_campaign/hero_level");
    badge.setTexts({{"lev", partner["lev"].toInt()}});
  }
};
WINDOW(AllServerDamageWindow)

}  // namespace
}  // namespace vyn
