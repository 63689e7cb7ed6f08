#include "game/coop/adventure/adventure_views.h"

#include "base/names/window_names.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/coop/adventure/adventure_event.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/heroes/library/library.h"
#include "game/social/friends/social_system.h"
#include "game/ui/window.h"
#include "names/CardStatus.h"

namespace vyn {
namespace {

void addBareItem(Node& row, int item, float x) {
  if (item == 0 || tables::item->type(item) == -1) return;
  const float side = row.contentSize().height;
  Node& icon = row.add(make<Node>());
  icon.setContentSize({side, side});
  icon.setPosition(x, 0);
  setItemBorder(icon, item);
  addTips(icon, {{"id", item}});
}

// Why the player can't send one; empty when nothing prevents it.
std::string friendRequestRefusal(int64_t playerID, const std::string& name) {
  const SocialSystem& social = model<SocialSystem>();
  if (social.isInFriendList(playerID)) return tr("SOMEONE_IN_FRIEND", name);
  if (social.isInBlackList(playerID)) return tr("SOMEONE_IN_BLACK", name);
  return social.getFriendsCount() >= tables::misc->maxFriendNum ? tr("FRIEND_NUM_LIMIT_TIPS") : "";
}

}  // namespace

void AdventureWindow::willOpen(const Value& params) {
  eventInfo = params["event_info"];
  const int eventId = eventInfo["table_id"].toInt();
  if (tables::adventureEvent->has(eventId)) {
    picture("backdrop")->setPicture(tables::adventureEvent->contentBg(eventId));
  }
  startTimeCount(eventId);
  layout();
}

void AdventureWindow::startTimeCount(int eventId) {
  const int64_t end = model<AdventureEvent>().getEndTime(eventId);
  if (end <= serverTime().getServerTime()) return;
  timer_ = every(1, [this, end] {
    if (end > serverTime().getServerTime()) return;
    timer_.cancel();
    toast(tr("ADVENTURE_END"));
    closeWindow(WindowName::SelectTeamWnd);  // it would lead into a fight that no longer counts
    endEvent();
    close();
  });
}

void AdventureWindow::endEvent() { closeWindow("alert"); }

int updateCardContainer(int cardID, Node& container) {
  const Size room = container.contentSize();
  const auto fit = [room](Node& card) {
    card.setScale(room.height / std::max(card.contentSize().height, 1.0f));
  };
  container.removeAllChildren();
  Node& card = container.add(make<SpriteLoader>(tables::model->transparentCard(cardID),
                                                DefaultImageType::HOME_CARD,
                                                SpriteLoader::Settings{.onLoaded = fit}));
  card.setName("card");
  card.setAnchor(0.5f, 0);
  card.setPosition(room.width / 2, 0);
  fit(card);
  return cardID;
}

int updateCardContainer(const Hero& hero, Node& container, std::optional<int> skinIndex) {
  return updateCardContainer(Library::getCardIDInfoBaseOnCardState(hero, skinIndex).modelID,
                             container);
}

int getInitialCardState(const Hero& hero) {
  if (hero.isSkinOn()) return CardStatus::SKIN_CARD;
  return hero.isAwaken() ? CardStatus::AWAKE_CARD : CardStatus::NORMAL_CARD;
}

void showGiftItems(Node& row, int gift, float gap) {
  const float step = row.contentSize().height * (1 + gap);
  for (float place = 0; int item : tables::gift->items(gift)) {
    addBareItem(row, item, place++ * step);
  }
}

void showAdventureItem(Node& container, int item) {
  container.removeAllChildren();
  addBareItem(container, item, 0);
}

void bindAddFriendButton(LayoutHost& host, int64_t playerID, std::string name, bool isRobot) {
  const auto sent = [&host] {
    toast(tr("SEND_FRIEND_APPLY_SUCCEED"));
    host.button("btn_add_friend")->setEnabled(false);
  };
  const auto failed = [&host, sent, isRobot] {
    if (isRobot) host.after(0, sent);  // in place of the refusal's toast, which comes after this
  };
  host.onTap("btn_add_friend", [&host, playerID, name, sent, failed] {
    const std::string reason = friendRequestRefusal(playerID, name);
    if (!reason.empty()) return toast(reason);
    model<SocialSystem>().requestFriend({{"player_id", playerID}}, host.ifOk(sent, failed));
  });
}

}  // namespace vyn
