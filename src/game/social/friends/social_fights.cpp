#include "base/requests/push.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_views.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"

// Fights between friends.
namespace vyn {
namespace {

const Registered<BattleMode> friendFights{RoundSeries::battleMode(
    {CampaignType::FRIEND_FIGHT}, []() -> RoundSeries& { return model<SocialSystem>(); })};

bool isBusyWithBattle() {
  constexpr std::string_view windows[] = {
      "battle_top",       "battle_lose",         "battle_win",       "battle_select_team",
      "select_team_peak", "select_team_rearena", "sync_select_team", "region_arena_loading"};
  return std::ranges::any_of(
      windows, [](std::string_view name) { return WindowManager::get().isWindowOpen(name); });
}

void onChallenge(const Value& params) {
  if (isBusyWithBattle()) {
    return model<SocialSystem>().rejectFriendFight(
        {{"player_id", params["player_info"]["player_id"]}});
  }
  openAnew("social_system_mode_info", params);
}

void onChallengeRefused(const Value&) {
  withWindow<ChallengeView>("social_system_waiting",
                            [](ChallengeView& view) { view.setHasRefusedShow(); });
}

const OnPush challenged{Push::Notice, NoticeType::FRIEND_FIGHT, onChallenge};
const OnPush challengeRefused{Push::Notice, NoticeType::REJECT_FRIEND_FIGHT, onChallengeRefused};

}  // namespace

void SocialSystem::compare(const Value& params, Done done) {
  ask(mid::INVITE_FRIEND_FIGHT, params).then(done);
}

void SocialSystem::acceptFrientFight(const Value& params, Done done) {
  ask(mid::ACCEPT_FRIEND_FIGHT, params).then(done);
}

void SocialSystem::rejectFriendFight(const Value& params, Done done) {
  ask(mid::REJECT_FRIEND_FIGHT, params).then(done);
}

void SocialSystem::startBattle(int64_t recordID, Done done) {
  setCurrentBattleRound(1);
  record_id = recordID;
  isSelfChallenger = false;
  mode = FriendFightMode::OwnStrength;
  getBattleReportFromBack(done);
}

RoundSeries::RoundRequest SocialSystem::roundRequest() const {
  return {mid::FRIEND_FIGHT_RECORD, {{"record_id", record_id}}};
}

Value SocialSystem::setBattleParams(const Value& reply, int round, int fightMode) {
  mode = fightMode;
  return setBattleParams(reply, round);
}

Value SocialSystem::setBattleParams(const Value& reply, int round) {
  Value params =
      roundParams(reply, round, CampaignType::FRIEND_FIGHT, mode == FriendFightMode::EqualFooting);
  loadFriends();
  params.set("enemyName", getFriendInfo(params["enemyID"].integer())["player_name"].text());
  return params.set("is_friend", true);
}

}  // namespace vyn
