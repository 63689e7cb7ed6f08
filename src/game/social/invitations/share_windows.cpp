#include "base/phone/phone_apps.h"
#include "base/pictures/placing.h"
#include "engine/device/host.h"
#include "engine/widgets/check_box.h"
#include "game/social/chat/message_manager.h"
#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/social/invitations/share_table.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/FBShareType.h"
#include "names/FriendMsgType.h"

namespace vyn {
namespace {

// The window "fb_share" {type, heroID, callback}: a post about something that the player has done.
class FbShareWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    type_ = params["type"].toInt(FBShareType::ARENA);
    heroID_ = params["heroID"].toInt(10001001);
    initAvatarAndCard();
    onTap("share_btn", [this] { share(); });
    onTap("close_btn",
          [this, callback = params["callback"]] {
            callback();
            close();
          },
          {.sound = "ui_close_window"});
  }

  Ref<Node> makeCard() const {
    if (type_ == FBShareType::ARENA) return make<Sprite>("images/icon/function/arena.png");
    if (type_ == FBShareType::PET || type_ == FBShareType::PET_AWAKE) {
      return getPetCard(*Pet::uncollected(heroID_));
    }
    return getHeroCard(*Hero::uncollected(heroID_), {.frontMode = 3});
  }

  void initAvatarAndCard() {
    showFace(*node("avatar_container"), selfPlayer());
    const Ref<Node> card = makeCard(), place = node("card_container");
    displaySpriteOnContainer(card, *place, false);
    const Size size = card->contentSize(), room = place->contentSize();
    card->setScale(std::min(room.height / size.height, room.width / size.width));
    setTexts({{"default_txt", tables::fbShare->content(type_)}});
  }

  void share() const {
    const FBShareTable& table = *tables::fbShare;
    std::string words = table.content(type_);
    std::erase(words, '\n');
    if (isDesktop()) {  // it has no app that takes the post
      host().copyText(words + " " + table.link(type_));
      return toast(tr("POST_COPIED"));
    }
    fbShare({table.type(type_), table.title(type_), words, table.link(type_),
             format(table.imgLink(type_), std::to_string(heroID_))});
  }

  int type_ = 0, heroID_ = 0;
};
WINDOW(FbShareWindow)

// The window "friend_share" {message}: sends a fight's record to the friends who are ticked.
class FriendShareWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    node<CheckBox>("select_all")->onChange([this](bool isOn) {
      isChosen_.assign(friends_.size(), isOn);
      list("friends")->refresh();
    });
    list("friends")->show(friends_, [this](LayoutHost& cell, const Value& record, size_t place) {
      showPlayerRow(cell, record, {.opensCard = false});
      if (record["is_online"].toInt() == 0) {
        cell.setTexts({{"friend_state_txt", tr("FRIEND_OFFLINE_TEXT")}});
        cell.label("friend_state_txt")->setTextColor({122, 74, 38, 255});
      }
      const Ref<CheckBox> tick = cell.node<CheckBox>("select");
      tick->setOn(isChosen_[place]);
      tick->onChange([this, place](bool isOn) { isChosen_[place] = isOn; });
    });
    onTap("sure_btn", [this, message = params["message"].text()] {
      for (size_t place = 0; place < friends_.size(); ++place) {
        if (!isChosen_[place]) continue;
        model<SocialSystem>().sendFriendMessage(friends_[place]["player_id"].integer(), message,
                                                FriendMsgType::REPORT);
      }
      close();
    });
  }

  const Value::List friends_ = model<SocialSystem>().friendlist.items();
  std::vector<bool> isChosen_ = std::vector<bool>(friends_.size());
};
WINDOW(FriendShareWindow)

// The window "record_share_menu" {message}: to whom a fight's record goes.
class RecordShareMenuWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string message = params["message"].text();
    onTap("world_btn", [=, this] { say(MessageManager::WORLD_CHANNEL, message); });
    onTap("guild_btn", [=, this] { say(MessageManager::GUILD_CHANNEL, message); });
    button("guild_btn")->setEnabled(chat_.hasLeague());
    onTap("friends_btn", [=, this] {
      vyn::openWindow("friend_share", {{"message", message}});
      close();
    });
  }

  void say(int channel, const std::string& message) {
    if (!chat_.isCooledDown(channel)) return;
    chat_.say(channel, message, ChatTextType::REPORT);
    close();
  }

  MessageManager& chat_ = model<MessageManager>();
};
WINDOW(RecordShareMenuWindow)

}  // namespace
}  // namespace vyn
