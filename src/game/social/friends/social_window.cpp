#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_tables.h"
#include "game/social/invitations/invite_friends.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

void loadSocialLists(Done done) { model<SocialSystem>().loadFriends(done); }

const Registered<HomeButton> friendsButton{
    {.id = "friends",
     .bar = HomeBar::Bottom,
     .order = 90,
     .text = "FRIENDS_TITLE",
     .picture = "images/icon/function/friends.png",
     .feature = "social_system",
     .hasNews = [] { return model<SocialSystem>().isHasRedMarkShow(); }}};
const Registered<Feature> friendsFeature{{.name = "social_system", .load = loadSocialLists}};

const Registered<ReopenAfterBattle> friendsAfterBattle{{.names = {"social_system"}}};
const Registered<ReopenAfterBattle> classesAfterBattle{
    {.names = {"teacher"}, .open = [](const SuspendedWindow&, const Value&) {
       openWindow("social_system");
       openFeature("teacher", {{"tab", 5}});
     }}};

Value whoIs(const Value& record) { return {{"player_id", record["player_id"]}}; }

// The window "social_system": a page for each list, and the ways to all else that friends do.
class SocialSystemWindow : public BaseWindow {
  static constexpr std::string_view chatWindow = "social_system_chat_window";
  // The tabs behind the pages lead to other windows.
  enum Tab { Friends, Requests, Notices, Blocked, Shop, Recall, Classes, Invite, Funding, Classic };
  struct Page {
    const char* node;
    void (SocialSystemWindow::*show)();
  };
  static const Page& pageAt(size_t tab) {
    using Self = SocialSystemWindow;
    static constexpr Page pages[] = {
        {"friends_page", &Self::showFriends}, {"requests_page", &Self::showRequests},
        {"notices_page", &Self::showNotices}, {"black_page", &Self::showBlacklist},
        {"shop_page", &Self::showShop},       {"recall_page", &Self::showRecall}};
    return pages[tab];
  }

  void willOpen(const Value&) override {
    const Ref<TabBar> pages = tabs("pages");
    pages->setTabs(split(tr("FRIENDS_TABS"), ','), [this](size_t tab) { showPage(tab); });
    pages->setGuard([this](size_t tab) {
      if (tab > Recall) leadTo(tab);
      return tab <= Recall;
    });
    wireFriends();
    wireRequests();
    wireBlacklist();
    onTap("read_notice_btn", [this] { readNotices(); });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
      if (event["windowName"].view() == chatWindow) return updateRightList();
      updateRedMark();
    });
    listen(event::ECONOMY, *this, [this](const Event&) { after(0, [this] { showCoins(); }); });
    follow(social_);
    social_.handleFriendMessageDB();
    pages->choose(Friends);
  }

  // The list stays as it is while the player talks to somebody in it.
  void showState() override {
    if (WindowManager::get().isWindowOpen(chatWindow)) return updateRedMark();
    updateRightList();
  }

  void showPage(size_t tab) {
    for (size_t page = Friends; page <= Recall; ++page) {
      node(pageAt(page).node)->setVisible(page == tab);
    }
    updateRightList();
    if (tab == Recall) social_.loadFriends();  // somebody may have come back meanwhile
  }

  void leadTo(size_t tab) {
    constexpr const char* features[] = {"teacher", "invite_friends", "crowd_funding", "social"};
    openFeature(features[tab - Classes]);
  }

  void updateRightList() {
    (this->*pageAt(*tabs("pages")->chosen()).show)();
    updateRedMark();
  }

  void updateRedMark() {
    const TabBar& all = *tabs("pages");
    showRedPoint(all.tab(Friends), social_.isFriendListRedMarkShow());
    showRedPoint(all.tab(Requests), social_.isApplyListRedMarkShow());
    showRedPoint(all.tab(Notices), social_.isNoticeListRedMarkShow());
    showRedPoint(all.tab(Recall), social_.recall().isRecallRedPointShow());
    showRedPoint(all.tab(Classes),
                 social_.sortClassMissionList() || social_.checkHasTeacherApplyRed());
    showRedPoint(all.tab(Invite), model<InviteFriends>().isInviteRedMarkShow());
    social_.refreshRedMark();
  }

  // -- Friends

  void wireFriends() {
    onTap("add_friend_btn", [this] {
      social_.getRecommendFriends({}, ifOk([this](const Value& reply) {
                                    openWindow("add_friend", {{"data", reply["list"]}});
                                  }));
    });
    onTap("own_card_btn", [] { openFeature("own_card"); });
    onTap("order_btn", [this] {
      social_.setFriendInvertedOrder();
      updateRightList();
      list("friends")->scrollTo(0);
    });
    onTap("gift_all_btn", [this] { sendGifts(withoutGift()); });
  }

  // Those who have written come first, then those online, then those who were here last.
  Value::List sortedFriends() const {
    const auto& unread = db::record<FriendNewMessagesCount>();
    const auto& newest = db::record<FriendMessagesNewestTime>();
    const int64_t self = selfPlayer().playerID;
    const bool isInverted = social_.getFriendInvertedOrder() == 1;
    Value::List friends = social_.friendlist.items();
    std::ranges::stable_sort(friends, std::greater(), [](const Value& record) {
      return std::pair(record["is_online"].toInt(), record["last_time"].integer());
    });
    if (isInverted) std::ranges::reverse(friends);
    for (Value& record : friends) {
      const int64_t id = record["player_id"].integer();
      if (unread.getCount(self, id) > 0) record.set("wrote", newest.getTime(self, id) + 1);
    }
    std::ranges::stable_sort(friends, std::greater(),
                             [](const Value& record) { return record["wrote"].integer(); });
    return friends;
  }

  void showFriends() {
    setTexts({{"friend_count",
               tr("FRIENDS_COUNTS", social_.getFriendsCount(), tables::misc->friendNumberLimit,
                  social_.sendGiftCount, tables::misc->giftSendLimit)}});
    button("gift_all_btn")->setEnabled(!withoutGift().empty());
    const Value::List friends = sortedFriends();
    button("order_btn")->setEnabled(friends.size() > 1);
    list("friends")->show(friends, [this](LayoutHost& cell, const Value& record) {
      showPlayerRow(cell, record, {.isGrayOffline = true});
      showRedPoint(*cell.node("chat"), record.has("wrote"));
      cell.button("gift")->setEnabled(record["is_gift_sent"].toInt() == 0 && giftsLeft() > 0);
      cell.onTap("gift", [this, record] { sendGifts(Value::list({record["player_id"]})); });
      cell.onTap("chat", [this, record] { openWindow(chatWindow, {{"friend", record}}); });
      cell.onTap("fight", [this, record] { challenge(record); });
      cell.onTap("remove", [this, record] { offerToRemove(record); });
    });
    // A friend who has just written is at the top now.
    const int64_t newest = friends.empty() ? 0 : friends[0]["wrote"].integer();
    if (std::exchange(newestMessage_, newest) < newest) list("friends")->scrollTo(0);
  }

  int giftsLeft() const { return tables::misc->giftSendLimit - social_.sendGiftCount; }

  // The friends without a gift today, up to the daily limit.
  Value withoutGift() const {
    Value ids = Value::list();
    for (const Value& record : social_.friendlist) {
      if (record["is_gift_sent"].toInt() == 0 && std::ssize(ids) < giftsLeft())
        ids.add(record["player_id"]);
    }
    return ids;
  }

  void sendGifts(const Value& ids) {
    social_.sendSocialGift({{"player_ids", ids}}, ifOk([before = selfPlayer().friendshipCoin] {
                             const int64_t earned = selfPlayer().friendshipCoin - before;
                             toast(tr("FRIEND_GIFT_SENT", earned));
                           }));
  }

  void challenge(const Value& record) {
    const int level = tables::misc->friendBattleLevel;
    if (selfPlayer().lev < level) return toast(tr("FRIEND_OPENS_AT", level));
    if (record["is_online"].toInt() == 0) return toast(tr("FRIEND_FIGHT_OFFLINE"));
    openWindow("social_system_select_mode", {{"friend", record}});
  }

  void offerToRemove(const Value& record) {
    confirm(tr("FRIEND_REMOVE_PROMPT", inOneLine(record["player_name"].text())),
            [this, record] { social_.deleteFriend(whoIs(record)); });
  }

  // -- Requests

  void wireRequests() {
    onTap("accept_all_btn", [this] { social_.acceptAllFriendRequest({}); });
    onTap("ignore_all_btn", [this] { social_.ignoreFriendRequest({}); });
  }

  void showRequests() {
    const bool hasAny = !social_.requestlist.empty();
    setShown({{"accept_all_btn", hasAny}, {"ignore_all_btn", hasAny}});
    list("requests")->show(social_.requestlist.items(), [this](LayoutHost& cell, const Value& one) {
      showPlayerRow(cell, one);
      constexpr int maxLetters = 40;  // as many as can be written
      cell.setTexts({{"words", inOneLine(utf8str(one["msg"].text(), 1, maxLetters))}});
      cell.onTap("accept", [this, one] { social_.acceptFriendRequest(whoIs(one)); });
      cell.onTap("deny", [this, id = one["player_id"]] {
        social_.denyFriendRequest({{"player_ids", Value::list({id})}});
      });
    });
  }

  // -- Notices

  void showNotices() {
    setTexts({{"gift_count",
               tr("FRIEND_GIFTS_TAKEN", social_.receiveGiftCount, tables::misc->giftGetLimit)}});
    list("notices")->show(social_.noticelist.items(), [](LayoutHost& cell, const Value& notice) {
      const std::vector<std::string> texts = split(tr("FRIEND_NOTICES"), '\n');
      cell.setTexts({{"text", format(nth(texts, notice["type"].toInt()),
                                     inOneLine(notice["player_name"].text()))},
                     {"date", lastLoginTimeString(notice["time"].integer())}});
    });
    social_.setIsHasNewNoticeState(0);
    social_.refreshNoticeCount();
    setShown({{"read_notice_btn", !social_.noticelist.empty()}});
  }

  void readNotices() {
    social_.readNotice({}, ifOk([this](const Value& reply) {
                         const bool isOver = reply["awards"].empty() && !social_.noticelist.empty();
                         if (isOver) toast(tr("FRIEND_GIFTS_WAIT"));
                       }));
  }

  // -- The blacklist

  void wireBlacklist() {
    onTap("add_black_btn", [this] { openWindow("add_black_list"); });
    onTap("clear_black_btn", [this] {
      confirm(tr("FRIEND_CLEAR_BLACK_PROMPT"), [this] { social_.clearBlackList({}); });
    });
  }

  void showBlacklist() {
    setShown({{"clear_black_btn", !social_.blacklist.empty()}});
    list("blocked")->show(social_.blacklist.items(), [this](LayoutHost& cell, const Value& record) {
      showPlayerRow(cell, record);
      cell.setTexts({{"btn", tr("FRIEND_UNBLOCK")}});
      cell.onTap("btn", [this, record] { social_.removeBlackList(whoIs(record)); });
    });
  }

  // -- The shop

  void showCoins() { setTexts({{"coins", selfPlayer().friendshipCoin}}); }

  void showShop() {
    showCoins();
    list("goods")->show(tables::friendShopItem->ids(), [this](LayoutHost& cell, int id) {
      const int item = tables::friendShopItem->showItem(id);
      showRewards(*cell.node("icon"), rewardsOfGift(tables::friendShopItem->gift(id)));
      cell.setTexts(
          {{"name", tables::item->name(item)}, {"price", tables::friendShopItem->price(id)}});
      cell.onTap("buy", [=, this] {
        openWindow("friend_exchange", {{"id", id}, {"itemID", item}});
      });
    });
  }

  // -- Calling friends back

  void showRecall() {
    const FriendRecall::Lists lists = social_.recall().getRecallFriendLists();
    const bool isFull = lists.onDoing.size() >= FriendRecall::maxRunning;
    Value::List rows = lists.canRecall.items();
    // Servers may name them by their ids alone, and needn't say who has come back.
    const auto add = [&](const Value& recalls, const char* state) {
      for (const Value& one : recalls) {
        const Value& id = one.isRecord() ? one["player_id"] : one;
        Value row = one.has("player_name") ? one : social_.getFriendInfo(id.integer());
        if (!row) continue;
        if (one.has("cur_lev")) row.set("lev", one["cur_lev"]);  // its own dates from the call
        rows.push_back(row.set("state", state));
      }
    };
    add(lists.onDoing, "FRIEND_RECALL_CALLED");
    add(lists.doneRecall, "FRIEND_RECALL_BACK");
    list("away")->show(rows, [this, isFull](LayoutHost& cell, const Value& record) {
      showPlayerRow(cell, record, {.isGrayOffline = true});
      cell.setTexts({{"btn", tr(record.has("state") ? record["state"].text() : "FRIEND_RECALL")}});
      cell.button("btn")->setEnabled(!isFull && !record.has("state"));
      cell.onTap("btn", [this, id = record["player_id"]] {
        social_.recallFriend({{"friend_id", id}}, ifOk([this] { updateRightList(); }));
      });
    });
    showClaims(*this, {.rows = [this] { return recallRewards(); },
                       .claim =
                           [this](const Claim& row, Done done) {
                             social_.getRecallAward({{"id", row.id}}, done);
                           },
                       .readyFirst = true,
                       .afterClaim = [this] { updateRedMark(); }});
  }

  std::vector<Claim> recallRewards() const {
    const FriendRecallTable& table = *tables::friendRecall;
    const FriendRecall recall = social_.recall();
    std::vector<Claim> rows;
    for (int id : table.ids()) {
      rows.push_back({id, table.desc(id), recall.progress(table.type(id)), table.condition(id),
                      recall.isInAwardedList(id), table.rewards(id)});
    }
    return rows;
  }

  SocialSystem& social_ = model<SocialSystem>();
  int64_t newestMessage_ = 0;
};
WINDOW(SocialSystemWindow)

}  // namespace
}  // namespace vyn
