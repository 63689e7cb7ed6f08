#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"

namespace vyn {

// The campaign that a guild fights together: its chapters and their stages (copies), who holds a
// stage and for how long, the rewards that members queue for, and the rankings by damage.
class GuildCampaign : public BaseModel {
 public:
  // -- Chapters and stages

  void loadGuildCampaignList(Done done);
  // Fails at once, without a request, for a player who has no guild.
  void loadGuildMap(Done done, bool quiet = false);
  void loadGuildMapDetail(const Value& params, Done done);  // {copy_id, chapter_id}
  // Each with {chapter_id}. The current chapter follows with the next load.
  void openGuildChapter(const Value& params, Done done);
  void resetGuildChapter(const Value& params, Done done);

  // The highest that is open, else the lowest; 0 without any.
  int findGuildCurrentChapter();
  int getMinchapterID() const { return minChapterID_; }
  const Value& getGuildCampaignList() const { return guildCampaignList_; }
  // {chapter_id, is_open, chapter_version, start_time, is_win, guild_drop} by chapter_id.
  const std::map<int, Value>& getGuildChapterList() const { return guildChapterList_; }
  // {copy_id, is_open, is_win, progress}
  const Value& getGuildCampaigns() const { return guildCampaigns_; }

  int team_chapter_id = 0;

  // -- Holding a stage. Only one has a countdown.

  // Asks for the stage {copy_id}; the reply says who has it. With a formation the fight begins.
  void getPrepareCount(const Value& params, Done done);
  void setPrepareTime(int64_t seconds, int copyID, int stage);
  // The same from a reply that contains a hold.
  void applyPrepareTime(const Value& reply, int copyID);
  // Nothing when none was set, or that of another stage has begun since.
  std::optional<int64_t> getPrepareTime(int copyID) const;

  // -- Rewards

  void loadGuildRewards(const Value& params, Done done);  // {chapter_id}
  // {chapter_id, award_id}. Applying for the same again leaves its queue.
  void applyReward(const Value& params, Done done);
  void loadDistributeRecord(Done done);

  // {award_id, award_num, self_rank, self_apply, apply_member} by item.
  const std::map<int, Value>& getChapterRewardList() const { return chapterRewardList_; }
  int64_t getNextApplyTime() const { return nextApplyTime_; }       // in seconds from the reply
  const Value& getSelfAppliedInfo() const { return appliedInfo_; }  // {item_id, rank}
  const Value& getDistriList() const { return guildDistriList_; }   // {item_id, player_name, time}

  int guildEquipApplyTimes = 0;

  // -- Rankings

  void loadChapterDamageRank(const Value& params, Done done);  // {chapter_id}
  void loadAllDamageRank(const Value& params, Done done);      // {copy_id}

  const Value& getChapterDamageRankList() const { return chapterDamageRankList_; }
  const Value& getAllDamageRankList() const { return allDamageRankList_; }
  const Value& getAllFastKillerInfo() const { return allFastKillerInfo_; }
  const Value& getBossKillerInfo() const { return allBossKillerInfo_; }

 private:
  void applyChapters(const Value& reply);
  void askToOpen(int request, const Value& params, Done done);
  void askForRewards(int request, const Value& params, Done done);

  static constexpr int noChapter = 100;

  Value guildCampaignList_, guildCampaigns_;
  std::map<int, Value> guildChapterList_;
  int minChapterID_ = noChapter;
  std::map<int, int64_t> countdownEnds_;  // by stage, on the server's clock

  std::map<int, Value> chapterRewardList_;
  int64_t nextApplyTime_ = 0;
  Value appliedInfo_, guildDistriList_;

  Value chapterDamageRankList_, allDamageRankList_, allFastKillerInfo_, allBossKillerInfo_;
};

}  // namespace vyn
