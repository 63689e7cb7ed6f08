#include "game/social/invitations/invite_friends.h"

#include "base/requests/push.h"
#include "game/state/player/bottom_marks.h"
#include "game/ui/icons/item_icon.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(InviteFriends)

static const OnPush invitationsAtLogin{
    Push::LoginPart, mid::LOAD_INVITE_INFOS,
    [](const Value& reply) { model<InviteFriends>().onLoadInviteInfos_(reply); }};

// Nothing else reports the players who came by the code, and how far they are.
void InviteFriends::onRegister() {
  registerEvent(event::NEW_DAY, [this](const Event&) { loadInviteInfos(); });
  registerEvent(event::RELOAD, [this](const Event& event) {
    if (event.params()["friend_notice"].toInt() == 1) loadInviteInfos();
  });
}

void InviteFriends::loadInviteInfos(Done done) {
  ask(mid::LOAD_INVITE_INFOS)
      .onOk([this](const Value& reply) { onLoadInviteInfos_(reply); })
      .thenOrQuietly(done);
}

void InviteFriends::getMissionReward(const Value& params, Done done) {
  const int crystals = tables::inviteMission->diamond(params["table_id"].toInt());
  ask(mid::GET_INVITE_AWARD, params)
      .grant(CRYSTAL_ICON, crystals, Show::AtOnce)
      .onOk([this](const Value& reply) { applyMissions(reply["new_infos"]); })
      .then(done);
}

void InviteFriends::onLoadInviteInfos_(const Value& reply) {
  inviteCode = reply["invite_code"].text();
  invitorId = reply["invitor_id"].integer();
  invitorName = reply["invitor_name"].text();
  applyMissions(reply);
}

void InviteFriends::applyMissions(const Value& infos) {
  inviteMissions = infos["missions"].items();
  inviteFriends = infos["invite_players"].items();
  model<BottomMarks>().setInvite(isInviteRedMarkShow());
}

bool InviteFriends::isInviteRedMarkShow() const {
  return std::ranges::any_of(
      inviteMissions, [](const Value& mission) { return mission["can_award"].toInt() != 0; });
}

}  // namespace vyn
