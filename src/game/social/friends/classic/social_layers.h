#pragma once

#include "base/windows/widget.h"
#include "game/social/friends/classic/friend_lists.h"

// The three pages of the window "social". Each fills itself from its lists, and follows them.
namespace vyn {

class FriendListLayer : public BaseNode {
 public:
  FriendListLayer();

 private:
  void refresh();
  void refreshPlayerList();
  void initPlayerCell(LayoutHost& cell, const Ref<FriendPlayer>& player);
  void sendPoints(const FriendPlayer& player);

  Friends& friends_ = model<Friends>();
  bool isDeleting_ = false;
};

class FriendRequestLayer : public BaseNode {
 public:
  FriendRequestLayer();

 private:
  void refresh();
  void refreshPlayerList();

  GetRequestPlayers& requests_ = model<GetRequestPlayers>();
};

// Sends requests by name, withdraws them, and recommends players.
class AddFriendLayer : public BaseNode {
 public:
  AddFriendLayer();
  // The search box is there only while the page is shown.
  void active();
  void inactive() { node("edit_box_container")->removeAllChildren(); }

 private:
  void refresh();
  void prepareFriendRequest(const std::string& name);
  void showPlayers(const PlayerList& list, std::string_view section, const char* emptyText,
                   bool areAsked);
  void updateScrollLayoutPos();
};

}  // namespace vyn
