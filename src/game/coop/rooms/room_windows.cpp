#include "game/coop/rooms/room_windows.h"

#include "base/windows/add_layout.h"
#include "engine/scene/director.h"
#include "game/social/chat/message_manager.h"
#include "game/social/friends/social_system.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

void showMember(LayoutHost& host, const Value& player) {
  setPlayerAvatar(*host.node("avatar"), PlayerAvatar::of(player));
  setLev(*host.node("level"), {.lev = player["lev"].toInt(),
                               .conquerLev = player["conquer_lev"].toInt(),
                               .loopID = player["conquer_loop_id"].toInt()});
  host.setTexts({{"name", inOneLine(player["player_name"].text())}});
}

}  // namespace

bool mayShowRoom() { return director().runningSceneName() == "MainScene"; }

void closeRoomWindow(std::string_view name, const char* reason) {
  if (!WindowManager::get().isWindowOpen(name)) return;
  toast(tr(reason));
  closeWindow(name);
}

void RoomWindow::askPlayer(const std::string& question, Value action) {
  confirm(question, std::move(action));
  question_ = WindowManager::get().getWindow("common_alert");
}

void RoomWindow::withdrawQuestion() {
  if (const Ref<BaseWindow> question = question_.lock()) question->close();
}

void RoomWindow::openBeside(const std::string& name, const Value& params) {
  openWindow(name, params);
  beside_.emplace_back(WindowManager::get().getWindow(name));
}

void RoomWindow::willClose(const Value&) {
  withdrawQuestion();
  for (const Weak<BaseWindow>& opened : beside_) {
    if (const Ref<BaseWindow> window = opened.lock()) window->close();
  }
}

// -- Inviting

void RoomInviteWindow::willOpen(const Value&) {
  onTap("btn_region", [this] { room_.postInvitation(MessageManager::SERVICE_CHANNEL); });
  onTap("btn_guild", [this] { room_.postInvitation(MessageManager::GUILD_CHANNEL); });
  follow(room_);
}

void RoomInviteWindow::showState() {
  list("friends")->show(initFriends(),
                        [this](LayoutHost& row, const Value& person) { showFriend(row, person); });
}

std::vector<Value> RoomInviteWindow::initFriends() const {
  const TeamRoom::Levels levels = room_.invitableLevels();
  std::vector<Value> friends;
  for (const Value& person : model<SocialSystem>().friendlist) {
    const int level = person["lev"].toInt();
    if (level >= levels.lowest && level <= levels.highest) friends.push_back(person);
  }
  std::stable_partition(friends.begin(), friends.end(),
                        [](const Value& person) { return person["is_online"].toInt() == 1; });
  return friends;
}

void RoomInviteWindow::showFriend(LayoutHost& row, const Value& person) {
  const int64_t id = person["player_id"].integer();
  const bool isInvited = room_.checkIsInvited(id) || room_.getPlayerInfoByID(id);
  showMember(row, person);
  SocialSystem::setOnlineState(*row.label("state"), person);
  row.setShown({{"btn_invite", !isInvited}, {"invited", isInvited}});
  row.onTap("btn_invite", [this, id] { room_.inviteFriend(id, ifOk([this] { showState(); })); });
}

// -- Gathering

RoomPrepareWindow::RoomPrepareWindow(TeamRoom& room, std::string inviteWindow, Value inviteParams)
    : room_(room), inviteWindow_(std::move(inviteWindow)), inviteParams_(std::move(inviteParams)) {}

void RoomPrepareWindow::willOpen(const Value&) {
  setTexts({{"room_id", std::to_string(room_.getRoomID())}});
  setShown({{"btn_prepare", room_.isSelfMaster()}, {"waiting", !room_.isSelfMaster()}});
  onTap("btn_prepare", [this] {
    if (checkCanPrepare()) return start();
    toast(tr("ILLUSION_TEAM_TIPS_24"));
  });
  onTap("close", [this] {
    askPlayer(tr("ILLUSION_TEAM_TIPS_8"), [this] { room_.exitRoom(ifOk([this] { close(); })); });
  });
  follow(room_);
}

bool RoomPrepareWindow::checkCanPrepare() const {
  for (int place = 1; place <= places(); ++place) {
    if (!room_.getPlayerInfo(place)) return false;
  }
  return true;
}

void RoomPrepareWindow::showState() {
  Node& area = *node("members");
  area.removeAllChildren();
  const float step = area.contentSize().width / static_cast<float>(places());
  for (int place = 1; place <= places(); ++place) {
    BaseNode& cell = addLayout(area, "windows/illusion/cooperation/prepare_item");
    cell.setAnchor(0.5f, 0.5f);
    cell.setScale(std::min(step / cell.contentSize().width, 1.0f));
    cell.setPosition(step * (static_cast<float>(place) - 0.5f), area.contentSize().height / 2);
    showPlace(cell, place);
  }
}

void RoomPrepareWindow::showPlace(LayoutHost& cell, int place) {
  const Value member = room_.getPlayerInfo(place);
  cell.setShown({{"member", static_cast<bool>(member)}, {"add", !member}});
  cell.onTap("add", [this] { openBeside(inviteWindow_, inviteParams_); });
  if (!member) return;
  showMember(cell, member);
  cell.setTexts({{"force", member["force"].integer()}});
  cell.setShown({{"house", place == 1},
                 {"word_prepare", place > 1 && isReady(place)},
                 {"img_delete", place > 1 && room_.isSelfMaster()}});
  cell.onTap("img_delete", [this, member] {
    askPlayer(tr("ILLUSION_TEAM_TIPS_7", inOneLine(member["player_name"].text())),
              [this, id = member["player_id"].integer()] { room_.kickMember(id); });
  });
}

// -- The chat's drawer

void RoomChatWindow::addChat(const Ref<GroupChatWnd>& panel) {
  Node& container = *node("chat_container");
  container.touch().setSwallow(true);
  chatWnd = panel;
  chatWnd->removeFromParent();
  chatWnd->setName("chat_wnd");
  container.addChild(chatWnd);
  chatWnd->updateList();
  updateRedMark(chatWnd->hasNews);
  onTap("img_chat", [this] { showChatWin(); });
}

void RoomChatWindow::showChatWin() {
  chatWinIsShow_ = !chatWinIsShow_;
  chatWnd->hasNews = false;
  updateRedMark(false);
  Node &drawer = *node("chat_drawer"), &container = *node("chat_container");
  container.setVisible(true);
  drawer.stopActions();
  const float x = chatWinIsShow_ ? container.contentSize().width : 0;
  drawer.run(sequence(moveTo(0.3, {x, drawer.position().y}),
                      call([this, &container] { container.setVisible(chatWinIsShow_); })));
}

void RoomChatWindow::updateRedMark(bool show) {
  if (chatWinIsShow_) chatWnd->hasNews = false;  // it is read at once
  node("icon_8")->setVisible(show && !chatWinIsShow_);
}

}  // namespace vyn
