#include "game/guild/campaign/guild_campaign.h"

#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/members/self_guild.h"
#include "game/shops/shop/shop.h"
#include "names/FunctionID.h"
#include "names/mid.h"

namespace vyn {

MODEL(GuildCampaign)

static const Registered<GuildChapters> chaptersForShops{
    {.chapter = [](int id) { return lookUp(model<GuildCampaign>().getGuildChapterList(), id); },
     .joinTime = [] { return model<SelfGuild>().getJoinTime(); }}};

// -- Chapters and stages

void GuildCampaign::loadGuildCampaignList(Done done) {
  ask(mid::LOAD_GUILD_CAMPAIGN_LIST)
      .onOk([this](const Value& reply) { applyChapters(reply); })
      .then(done);
}

void GuildCampaign::loadGuildMap(Done done, bool quiet) {
  if (!isFuncOpen(FunctionID::ID_GUILD) || model<SelfGuild>().guild_id <= 0) {
    return done(error::ERROR);
  }
  ask(mid::LOAD_GUILD_MAP)
      .quiet(quiet)
      .onOk([this](const Value& reply) {
        guildCampaigns_ = reply["copy_list"];
        applyChapters(reply);
      })
      .then(done);
}

void GuildCampaign::loadGuildMapDetail(const Value& params, Done done) {
  ask(mid::LOAD_GUILD_MAP_DETAIL, params).then(done);
}

void GuildCampaign::openGuildChapter(const Value& params, Done done) {
  askToOpen(mid::OPEN_CHAPTER, params, done);
}

void GuildCampaign::resetGuildChapter(const Value& params, Done done) {
  askToOpen(mid::RESET_CHAPTER, params, done);
}

void GuildCampaign::askToOpen(int request, const Value& params, Done done) {
  ask(request, params)
      .onOk([this](const Value& reply) {
        guildCampaignList_ = reply["chapter_list"];
        model<SelfGuild>().applyHuoyue(reply["guild_huoyue"]);
      })
      .then(done);
}

void GuildCampaign::applyChapters(const Value& reply) {
  guildCampaignList_ = reply["chapter_list"];
  team_chapter_id = findGuildCurrentChapter();
}

int GuildCampaign::findGuildCurrentChapter() {
  minChapterID_ = noChapter;
  guildChapterList_.clear();
  if (guildCampaignList_.items().empty()) return 0;
  int highestOpen = 0;
  for (const Value& chapter : guildCampaignList_) {
    const int id = chapter["chapter_id"].toInt();
    if (chapter["is_open"].toInt() == 1) highestOpen = std::max(highestOpen, id);
    minChapterID_ = std::min(minChapterID_, id);
    guildChapterList_[id] = chapter;
  }
  return highestOpen > 0 ? highestOpen : minChapterID_;
}

// -- Holding a stage

void GuildCampaign::getPrepareCount(const Value& params, Done done) {
  ask(mid::GUILD_FIGHT_PREPARE, params)
      .onOk([this, copy = params["copy_id"].toInt()](const Value& reply) {
        applyPrepareTime(reply, copy);
      })
      .then(done);
}

void GuildCampaign::applyPrepareTime(const Value& reply, int copyID) {
  setPrepareTime(holdSecondsLeft(reply, serverTime().getServerTime()), copyID,
                 reply["stage"].toInt());
}

void GuildCampaign::setPrepareTime(int64_t seconds, int copyID, int stage) {
  const bool runs = seconds > 0 && seconds <= holdSeconds(stage);
  if (runs) countdownEnds_.clear();
  countdownEnds_[copyID] = runs ? serverTime().getServerTime() + seconds : 0;
}

std::optional<int64_t> GuildCampaign::getPrepareTime(int copyID) const {
  const auto end = countdownEnds_.find(copyID);
  if (end == countdownEnds_.end()) return {};
  return std::max<int64_t>(end->second - serverTime().getServerTime(), 0);
}

// -- Rewards

void GuildCampaign::loadGuildRewards(const Value& params, Done done) {
  askForRewards(mid::LOAD_GUILD_AWARD_LIST, params, done);
}

void GuildCampaign::applyReward(const Value& params, Done done) {
  askForRewards(mid::APPLY_REWARD, params, done);
}

void GuildCampaign::askForRewards(int request, const Value& params, Done done) {
  ask(request, params)
      .onOk([this](const Value& reply) {
        for (const Value& award : reply["award_infos"]) {
          chapterRewardList_[award["award_id"].toInt()] = award;
        }
        nextApplyTime_ = reply["award_next_time"].toInt();
        appliedInfo_ = reply["self_apply_info"];
        guildEquipApplyTimes = reply["guild_equip_apply_times"].toInt();
      })
      .then(done);
}

void GuildCampaign::loadDistributeRecord(Done done) {
  ask(mid::GUILD_DISTRIBUTE_RECORD)
      .onOk([this](const Value& reply) { guildDistriList_ = reply["logs"]; })
      .then(done);
}

// -- Rankings

void GuildCampaign::loadChapterDamageRank(const Value& params, Done done) {
  ask(mid::GUILD_CHAPTER_DAMAGE_RANK, params)
      .onOk([this](const Value& reply) { chapterDamageRankList_ = reply["rank_list"]; })
      .then(done);
}

void GuildCampaign::loadAllDamageRank(const Value& params, Done done) {
  ask(mid::GUILF_ALL_SERVER_DAMAGE_RANK, params)
      .onOk([this](const Value& reply) {
        allFastKillerInfo_ = reply["fast_boss_killer"];
        allBossKillerInfo_ = reply["boss_killer"];
        allDamageRankList_ = reply["rank_list"];
      })
      .then(done);
}

}  // namespace vyn
