#include "game/social/friends/classic/social_layers.h"

#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "engine/scene/layout.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/window.h"
#include "names/HeroViewMode.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

void alertOfFailure(const Value& reply) { errorAlert(reply); }

void showRepHero(Node& slot, const ListedPlayer& player) {
  const Ref<Hero> hero = player.getRepHero();
  const std::string path = hero ? hero->getAvatar() : "";
  displaySpriteOnContainer(make<Sprite>(path.empty() ? "images/anonymous.png" : path), slot);
}

void showListedPlayer(LayoutHost& cell, const ListedPlayer& player) {
  const ArenaAwardTable& ranks = *tables::arenaAward;
  cell.setTexts(
      {{"Label_lv", levelText(player.lev)},
       {"Label_name", inOneLine(player.playerName)},
       {"Label_last_time", tr("LAST_LOGIN_TIME_PROMPT", lastLoginTimeString(player.lastTime_))},
       {"Label_rank_name", ranks.rankName(ranks.getID(player.point, player.rank))},
       {"Label_point_num", player.point}});
  showRepHero(*cell.node("player_icon_container"), player);
}

// A small card, whose button sends a friend request or withdraws it.
class PlayerCardLayer : public BaseNode {
 public:
  static constexpr float WIDTH = 191, HEIGHT = 123;
  static constexpr int PLAYER_NAME_LIMIT = 6;

  PlayerCardLayer(const Ref<ListedPlayer>& player, bool isAsked) {
    loadRes("windows/social/player_card");
    std::string name = inOneLine(player->playerName);
    if (utf8len(name) > PLAYER_NAME_LIMIT) name = utf8str(name, 1, PLAYER_NAME_LIMIT) + "..";
    setTexts({{"Label_player_level", levelText(player->lev)}, {"Label_player_name", name}});
    showRepHero(*node("player_icon_container"), *player);
    setShown({{"add_mark", !isAsked}, {"delete_mark", isAsked}});
    onTap("player_button", [player] { openWindow("chat_user_info", {{"player", player}}); });
    onTap("add_mark", [player] {
      confirm(tr("SEND_FRIEND_REQUEST_PROMPT", inOneLine(player->playerName)),
              [player] { requestFriend(player->playerID); });
    });
    onTap("delete_mark", [player] {
      confirm(tr("CANCEL_FRIEND_REQUEST_PROMPT", inOneLine(player->playerName)),
              [player] { withdraw(player->playerID); });
    });
  }

 private:
  static void withdraw(int64_t playerID) {
    SendRequestPlayers& sent = model<SendRequestPlayers>();
    sent.cancelFriendRequest({{"player_id", playerID}}, {sent, [](int code, const Value& reply) {
                                                           if (code != error::OK) errorAlert(reply);
                                                         }});
  }
};

}  // namespace

// -- Friends

FriendListLayer::FriendListLayer() {
  loadRes("windows/social/friend_list_layer");
  button("Button_setting")->setEnabled(false);
  onTap("Button_setting", [this] {
    isDeleting_ = !isDeleting_;
    refreshPlayerList();
  });
  listen(event::FRIENDS_UPDATE, *this, [this](const Event&) { refresh(); });
  refresh();
}

void FriendListLayer::refresh() {
  setTexts({{"Label_social_num", selfPlayer().social}});
  friends_.load(ifOk([this] { refreshPlayerList(); }, alertOfFailure));
}

void FriendListLayer::refreshPlayerList() {
  setTexts({{"Label_friend_num", format("%'d/%'d", friends_.size(), friends_.maxFriendNumLimit_)}});
  button("Button_setting")->setEnabled(friends_.size() > 0);
  friends_.sortBy(&ListedPlayer::point);
  list("friend_list")
      ->show(friends_.players<FriendPlayer>(),
             [this](LayoutHost& cell, const Ref<FriendPlayer>& one) { initPlayerCell(cell, one); });
}

void FriendListLayer::initPlayerCell(LayoutHost& cell, const Ref<FriendPlayer>& player) {
  showListedPlayer(cell, *player);
  cell.setShown({{"delete_button", isDeleting_}});
  if (player->socialTime_ != 0)
    cell.button("send_button")->setPictures("images/ui/button_green-disabled.png");
  cell.onTap("send_button", [this, player] { sendPoints(*player); });
  cell.onTap("view_button", [player] {
    const Value viewConf{{"modeSwitchEnabled", false}, {"viewMode", HeroViewMode::SINGLE_VIEW}};
    director().pushScene(makeScene("HeroScene", {{"player", player}, {"viewConf", viewConf}}));
  });
  cell.onTap("delete_button", [id = player->playerID] {
    confirm(tr("DELETE_FRIEND"), [id] { model<Friends>().deleteFriend({{"player_id", id}}); });
  });
}

void FriendListLayer::sendPoints(const FriendPlayer& player) {
  if (player.socialTime_ != 0) {
    notice(tr("SEND_GIFT_AFTER_TIME_PROMPT"));
  } else if (selfPlayer().social >= tables::misc->maxSocialPoint) {
    notice(tr("SOCIAL_POINTS_FULL_MESSAGE"));
  } else {
    friends_.sendSocial({{"player_id", player.playerID}});
  }
}

// -- Requests

FriendRequestLayer::FriendRequestLayer() {
  loadRes("windows/social/friend_request_layer");
  button("Button_delete_all")->setEnabled(false);
  onTap("Button_delete_all", [this] {
    Value ids = Value::list();
    for (const auto& player : requests_.players()) ids.add(player->playerID);
    requests_.denyFriendRequest({{"player_ids", ids}});
  });
  listen(event::GET_REQUEST_PLAYERS_UPDATE, *this, [this](const Event&) { refresh(); });
  refresh();
}

void FriendRequestLayer::refresh() {
  requests_.load(ifOk([this] { refreshPlayerList(); }, alertOfFailure));
}

void FriendRequestLayer::refreshPlayerList() {
  setTexts({{"Label_request_num", requests_.size()}});
  button("Button_delete_all")->setEnabled(requests_.size() > 0);
  requests_.sortBy(&NonFriendPlayer::requestTime_);
  list("request_list")->show(requests_.players(), [this](LayoutHost& cell, const auto& player) {
    showListedPlayer(cell, *player);
    const int64_t id = player->playerID;
    cell.onTap("add_button", [this, id] { requests_.acceptFriendRequest({{"player_id", id}}); });
    cell.onTap("delete_button", [this, id] {
      requests_.denyFriendRequest({{"player_ids", Value::list({id})}});
    });
  });
}

// -- Adding

AddFriendLayer::AddFriendLayer() {
  loadRes("windows/social/add_friend_layer");
  onTap("Button_request", [this] {
    if (const auto box = find("search_box").as<EditBox>()) box->edit();
  });
  for (int name : {event::SEND_REQUEST_PLAYERS_UPDATE, event::RECOMMEND_FRIENDS_UPDATE}) {
    listen(name, *this, [this](const Event&) { refresh(); });
  }
  updateScrollLayoutPos();
  refresh();
}

void AddFriendLayer::active() {
  inactive();
  const Ref<Node> field = engine::loadLayout("windows/social/search_box.layout");
  node("edit_box_container")->addChild(field);
  EditBox& box = *field->find("search_box").as<EditBox>();
  box.onEdit([this, &box](EditEvent event) {
    if (event == EditEvent::Return && !box.text().empty()) prepareFriendRequest(box.text());
  });
}

void AddFriendLayer::prepareFriendRequest(const std::string& name) {
  auto search = [this, name] {
    if (name == selfPlayer().playerName) {
      notice(tr("CANNOT_SEND_YOURSELF_FRIEND_REQUEST"));
      return;
    }
    Ask(*this, mid::SEARCH_PLAYER, {{"player_name", name}})
        .then(ifOk([](const Value& found) { requestFriend(found["player_id"].integer()); },
                   [](const Value& reply) { errorAlert(reply, tr("CANNOT_FIND_FRIEND")); }));
  };
  confirm(tr("SEND_FRIEND_REQUEST_PROMPT", name), tied(*this, search));
}

void AddFriendLayer::refresh() {
  auto load = [this](PlayerList& list, const char* section, const char* emptyText, bool areAsked) {
    list.load(ifOk([=, this, &list] { showPlayers(list, section, emptyText, areAsked); },
                   alertOfFailure));
  };
  load(model<SendRequestPlayers>(), "request_friend_layer", "NO_REQUEST_FRIEND", true);
  load(model<RecommendFriends>(), "recommend_friend_layer", "NO_RECOMMEND_FRIEND", false);
}

void AddFriendLayer::showPlayers(const PlayerList& list, std::string_view name,
                                 const char* emptyText, bool areAsked) {
  using Card = PlayerCardLayer;
  Node& section = *node(name);
  section.removeAllChildren();
  if (list.size() == 0)
    return displaySpriteOnContainer(createLabel(tr(emptyText), "note"), section, false);

  const float width = section.contentSize().width;
  const int columns = std::max(1, static_cast<int>(width / Card::WIDTH));
  const float gap = columns > 1 ? (width - Card::WIDTH * columns) / (columns - 1) : 0;
  const int rows = (static_cast<int>(list.size()) + columns - 1) / columns;
  section.setContentSize({width, Card::HEIGHT * rows});
  int place = 0;
  for (const Ref<ListedPlayer>& player : list.players()) {
    Card& card = section.add(make<Card>(player, areAsked));
    card.setAnchor(0, 0);
    card.setPosition((Card::WIDTH + gap) * (place % columns),
                     Card::HEIGHT * (rows - 1 - place / columns));
    ++place;
  }
  updateScrollLayoutPos();
}

// Headings and sections stand below each other, from the top.
void AddFriendLayer::updateScrollLayoutPos() {
  constexpr const char* parts[] = {"request_friend_bg", "request_friend_layer",
                                   "recommend_friend_bg", "recommend_friend_layer"};
  const Ref<ScrollView> view = node<ScrollView>("scrollview_container");
  float height = 0;
  for (const char* part : parts) height += node(part)->contentSize().height;
  view->setLength(std::max(height, view->contentSize().height));
  float y = view->length();
  for (const char* part : parts) {
    y -= node(part)->contentSize().height;
    node(part)->setPosition(0, y);
  }
}

}  // namespace vyn
