#include "base/tables/misc.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/player_row.h"
#include "game/social/invitations/invite_friends.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {
namespace {

const Registered<Feature> inviteFeature{{.name = "invite_friends", .load = [](Done done) {
                                           model<InviteFriends>().loadInviteInfos(done);
                                         }}};

// The window "invite_friends": the player's code, what it has brought, and the field for the code
// of the player's own inviter.
class InviteFriendsWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTexts({{"code", tr("INVITE_OWN_CODE", invite_.getInviteCode())}});
    onTap("show_code_btn", [this] { openWindow("copy_code"); });
    onTap("invitor_btn", [this] { nameInvitor(); });
    tabs("pages")->setTabs(split(tr("INVITE_TABS"), ','), [this](size_t tab) {
      setShown({{"claims", tab == 0}, {"invited", tab == 1}});
    });
    tabs("pages")->choose(0);
  }

  void showState() override {
    showInvitor();
    showClaims(*this, {.rows = [this] { return missions(); },
                       .claim =
                           [this](const Claim& row, Done done) {
                             invite_.getMissionReward({{"table_id", row.id}}, done);
                           },
                       .readyFirst = true});
    list("invited")->show(invite_.getInviteFriends().items(),
                          [](LayoutHost& cell, const Value& record) {
                            showPlayerRow(cell, record);
                            cell.setShown({{"btn", false}});
                          });
  }

  std::vector<Claim> missions() const {
    const InviteMissionTable& table = *tables::inviteMission;
    std::vector<Claim> rows;
    for (const Value& mission : invite_.getInviteMissions()) {
      const int id = mission["table_id"].toInt();
      rows.push_back({.id = id,
                      .text = table.desc(id),
                      .target = nth(table.condition(id), 1),
                      .isClaimed = static_cast<bool>(mission["is_awarded"]),
                      .rewards = {{CRYSTAL_ICON, table.diamond(id)}}});
      rows.back().judge(mission["can_award"] || mission["is_awarded"], mission["count"]);
    }
    return rows;
  }

  void showInvitor() {
    const bool isInvited = invite_.getInvitorID() != 0;
    setTexts({{"invitor",
               isInvited ? tr("INVITE_INVITED_BY", inOneLine(invite_.getInvitorName())) : ""}});
    setShown({{"naming", !isInvited && selfPlayer().lev <= tables::misc->inviteLevLimit}});
  }

  void nameInvitor() {
    const std::string code = trimString(node<EditBox>("invitor_code")->text());
    if (code.empty()) return toast(tr("INVITE_CODE_HINT"));
    Ask(invite_, mid::INVITE_FRIEND, {{"invite_code", code}})
        .onOk([&invite = invite_](const Value& reply) {
          invite.setInvitorId(reply["invitor_id"].integer());
          invite.setInvitorName(reply["invitor_name"].text());
        })
        .then(ifOk([this] { showInvitor(); }));
  }

  InviteFriends& invite_ = model<InviteFriends>();
};
WINDOW(InviteFriendsWindow)

// The window "copy_code". While it is edited the code stands in the box, where the device's own
// tools can copy it; what is typed there is dropped.
class CopyCodeWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTexts({{"code_txt", model<InviteFriends>().getInviteCode()}});
    node<EditBox>("code_box")->onEdit([this](EditEvent event) {
      if (event != EditEvent::Began && event != EditEvent::Return) return;
      const std::string& code = model<InviteFriends>().getInviteCode();
      node<EditBox>("code_box")->setText(event == EditEvent::Began ? code : "");
      setTexts({{"code_txt", event == EditEvent::Began ? "" : code}});
    });
  }
};
WINDOW(CopyCodeWindow)

}  // namespace
}  // namespace vyn
