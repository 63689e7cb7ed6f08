#include "base/text/format.h"
#include "game/guild/campaign/campaign_tables.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/modes/campaign/map_page.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/event.h"

// The guild's page of the campaign's map, and the ways to it.
namespace vyn {
namespace {

Value chapterRecord(int chapter) {
  return lookUp(model<GuildCampaign>().getGuildChapterList(), chapter);
}

bool isChapterOpen(int chapter) { return chapterRecord(chapter)["is_open"].toInt() == 1; }

Value copyRecord(int stage) {
  for (const Value& copy : model<GuildCampaign>().getGuildCampaigns()) {
    if (copy["copy_id"].toInt() == stage) return copy;
  }
  return {};
}

std::vector<MapStop> stopsOfGuildChapter(int chapter) {
  const TeamCampaignTable& stages = *tables::teamCampaign;
  std::vector<MapStop> stops;
  for (int id : stages.stagesOf(chapter)) {
    if (!stages.icon(id)) continue;
    const Value copy = copyRecord(id);
    const bool isOpen = copy["is_open"].toInt(isChapterOpen(chapter)) == 1;
    const std::vector<int>& lastWave = stages.monsterDisplay(id, 3);
    stops.push_back({.id = id,
                     .state = copy["is_win"].toInt() == 1 ? MapStop::Won
                              : isOpen                    ? MapStop::Open
                                                          : MapStop::Locked,
                     .place = {static_cast<float>(stages.x(id)), static_cast<float>(stages.y(id))},
                     .isle = *stages.icon(id),
                     .name = format("%d-%d", chapter, stops.size() + 1),
                     .guard = lastWave.empty() ? 0 : lastWave.back()});
  }
  return stops;
}

void showGuildStage(int stage, const Value& detail) {
  const Value& fighter = detail["fight_info"];
  model<GuildCampaign>().applyPrepareTime(detail, stage);
  openWindow("guild_map_detail_window", {{"campaignID", stage},
                                         {"campaignType", CampaignType::GUILD},
                                         {"chapter", tables::teamCampaign->chapter(stage)},
                                         {"waveIndex", detail["current_index"]},
                                         {"monster_status", detail["monster_status"]},
                                         {"isOpen", detail["is_open"]},
                                         {"isWin", detail["is_win"]},
                                         {"challengeTimes", detail["challenge_times"]},
                                         {"fightStage", detail["stage"]},
                                         {"fightPlayerID", detail["current_fight_player"]},
                                         {"fightPlayerName", fighter["player_name"]},
                                         {"fightPlayerLev", fighter["lev"]},
                                         {"fightPlayerAvatar", fighter["avatar_id"]},
                                         {"conquer_lev", fighter["conquer_lev"]},
                                         {"conquer_loop_id", fighter["conquer_loop_id"]}});
}

void openGuildStage(const MapStop& stop, const Value&) {
  const TeamCampaignTable& stages = *tables::teamCampaign;
  const int stage = stop.id;
  if (selfPlayer().lev < stages.openLv(stage)) {
    return toast(tr("FUNCTION_OPEN_TIP_LEVEL", stages.openLv(stage)));
  }
  withWindow("map_window", [&](BaseWindow& map) {
    model<GuildCampaign>().loadGuildMapDetail(
        {{"copy_id", stage}, {"chapter_id", stages.chapter(stage)}},
        map.ifOk([stage](const Value& detail) { showGuildStage(stage, detail); }));
  });
}

void offerToOpen(BaseWindow& map, int chapter) {
  if (model<SelfGuild>().guild_id == 0) return;
  const bool resets = isChapterOpen(chapter);
  const int price = tables::teamDungeonSelect->dungeonOpen(chapter);
  const int64_t activity = model<SelfGuild>().getGuildHuoyue();
  if (activity < price) return toast(tr("GUILD_CHAPTER_TOO_DEAR", price, activity));
  const std::string question =
      tr(resets ? "GUILD_CHAPTER_RESET_ASK" : "GUILD_CHAPTER_OPEN_ASK", price, activity);
  map.confirm(question, [&map, resets, request = Value{{"chapter_id", chapter}}] {
    GuildCampaign& campaign = model<GuildCampaign>();
    const Done opened =
        map.ifOk([&map, &campaign] { campaign.loadGuildMap(map.ifOk(updateChapter)); });
    if (resets) return campaign.resetGuildChapter(request, opened);
    campaign.openGuildChapter(request, opened);
  });
  withWindow("common_alert", closeOnGuildLoss);
}

// The members have earned activity since the guild was loaded.
void askToOpen(BaseWindow& map, int chapter) {
  model<SelfGuild>().loadSelfGuild(map.ifOk([&map, chapter] { offerToOpen(map, chapter); }));
}

void openRewards(BaseWindow& map, int chapter) {
  const Value request{{"chapter_id", chapter}};
  model<GuildCampaign>().loadGuildRewards(
      request, map.ifOk([request] { openWindow("apply_reward", request); }));
}

void openRecord(BaseWindow& map, int) {
  GuildCampaign& campaign = model<GuildCampaign>();
  campaign.loadDistributeRecord(map.ifOk([&campaign] {
    openWindow("apply_record", {{"records", campaign.getDistriList()}});
  }));
}

void openRanking(BaseWindow& map, int chapter) {
  GuildCampaign& campaign = model<GuildCampaign>();
  campaign.loadChapterDamageRank({{"chapter_id", chapter}}, map.ifOk([&campaign, chapter] {
    openWindow("damage_rank",
               {{"chapter_id", chapter}, {"rankList", campaign.getChapterDamageRankList()}});
  }));
}

void openSpoils(BaseWindow&, int chapter) {
  const Value record = chapterRecord(chapter);
  Value items = Value::list();
  for (int item : record["guild_drop"].integers()) items.add(Item::of(item));
  if (items.empty()) return toast(tr("GUILD_CHAPTER_NO_SPOILS"));
  openWindow("guild_award", {{"guild_item", items}});
}

// Below the map: how far the chapter is, what it has brought, and for officers its opening.
class GuildChapterBar : public BaseNode {
 public:
  explicit GuildChapterBar(int chapter) : chapter_(chapter), record_(chapterRecord(chapter)) {
    loadRes("windows/guild_campaign/bar");
    showProgress();
    offerOpening();
    offer("rewards_btn", openRewards);
    offer("record_btn", openRecord);
    offer("rank_btn", openRanking);
    offer("spoils_btn", openSpoils);
    for (const char* name : {"open_btn", "reset_btn"}) offer(name, askToOpen);
    listen(event::DRINK_NOTIF, *this, [this](const Event&) { offerOpening(); });
    listen(event::GUILD_FIGHT_NOTICE, *this, [this](const Event&) {
      model<GuildCampaign>().loadGuildMap(ifOk(updateChapter), true);
    });
  }

 private:
  // Each notice rebuilds this bar, so the map's window asks and waits.
  void offer(const char* button, void (*deed)(BaseWindow& map, int chapter)) {
    onTap(button, [deed, chapter = chapter_] {
      withWindow("map_window", [&](BaseWindow& map) { deed(map, chapter); });
    });
  }

  bool isOpen() const { return isChapterOpen(chapter_); }

  void showProgress() {
    const std::vector<int> stages = tables::teamCampaign->stagesOf(chapter_);
    double share = 0;
    for (int stage : stages) {
      const Value copy = copyRecord(stage);
      share += copy["progress"].number(copy["is_win"].number()) / stages.size();
    }
    share = std::clamp(share, 0.0, 1.0);
    fillBar(*node("progress_bar"), share);
    setTexts({{"progress_txt", !isOpen()                        ? tr("GUILD_CHAPTER_CLOSED")
                               : record_["is_win"].toInt() == 1 ? tr("GUILD_CHAPTER_CLEARED")
                                                                : format("%.1f%%", 100 * share)}});
  }

  void offerOpening() {
    const bool mayOpen = isOfficer(model<SelfGuild>().job) && record_["can_open"].toInt(1) == 1;
    setShown({{"open_btn", mayOpen && !isOpen()}, {"reset_btn", mayOpen && isOpen()}});
  }

  const int chapter_;
  const Value record_;
};

std::string refusalOfCampaign() {
  if (!isFuncOpen(FunctionID::ID_GUILD)) return functionOpenTip(FunctionID::ID_GUILD);
  return model<SelfGuild>().guild_id == 0 ? tr("JOIN_GUILD_TIP") : "";
}

const Registered<MapPage> guildPage{
    {.type = CampaignType::GUILD,
     .order = 30,
     .title = "GUILD",
     .refusal = refusalOfCampaign,
     .load = [](Done done) { model<GuildCampaign>().loadGuildMap(done); },
     .lastChapter = [] { return tables::teamDungeonSelect->getLastChapter(); },
     .currentChapter = [] { return model<GuildCampaign>().team_chapter_id; },
     .chapterName = [](int chapter) { return tables::teamDungeonSelect->chapterName(chapter); },
     .stops = stopsOfGuildChapter,
     .open = openGuildStage,
     .makeBar = [](int chapter) { return make<GuildChapterBar>(chapter); }}};

void loadOrSendToGuild(Done done) {
  GuildCampaign& campaign = model<GuildCampaign>();
  campaign.loadGuildMap({campaign, [done](int code, const Value& reply) {
                           if (code != error::OK) toast(tr("JOIN_GUILD_TIP"));
                           done(code, reply);
                         }});
}

void openGuildPage(const Value&, const Value&) {
  const int first = model<GuildCampaign>().getMinchapterID();
  if (model<WorldMap>().normal_chapter_id < first) return toast(tr("NORMAL_MAP_ALERT"));
  if (selfPlayer().lev < tables::teamCampaign->openLevByChapter(first)) {
    return toast(tr("GUILD_CAMPAIGN_CANNOT_TIP2"));
  }
  openFeature("map_window", {{"chapter_type", CampaignType::GUILD}, {"is_loaded", true}});
}

const Registered<Feature> wayToGuildPage{{.name = "guild_campaign",
                                          .refusal = refusalOfCampaign,
                                          .load = loadOrSendToGuild,
                                          .open = openGuildPage}};

const Registered<GuildButton> guildCampaignButton{{.id = "guild_campaign",
                                                   .order = 10,
                                                   .text = "CAMPAIGN",
                                                   .picture = "images/icon/function/campaign.png"}};

}  // namespace
}  // namespace vyn
