#include "base/tables/misc.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Finds players by id or name, and offers one button for each of them.
class PlayerSearchWindow : public BaseWindow {
 protected:
  static constexpr int maxTextLength = 20;

  void willOpen(const Value& params) override {
    setTexts({{"myid_txt", std::to_string(selfPlayer().playerID)},
              {"friend_num_txt",
               format("%'d/%'d", social_.getFriendsCount(), tables::misc->friendNumberLimit)}});
    node<EditBox>("edit_box")->onEdit([this](EditEvent event) { onEdit(event); });
    setSearchText("");
    onTap("search_btn", [this] {
      if (message_.empty()) return toast(tr("INPUT_PLAYERID_OR_NAME"));
      search(message_);
    });
    onTap("change_group_btn", [this] { changeGroup(); });
    show(params["data"]);
  }
  // Others may be friends now, or blocked.
  void showState() override { list("scroll")->refresh(); }

  virtual std::string shortened(const std::string& text) const {
    return utf8len(text) > maxTextLength ? getTextstr(text, 1, maxTextLength) : text;
  }
  virtual void search(const std::string& text) {
    social_.searchPlayer({{"msg", text}}, ifOk([this](const Value& found) {
                           if (found.items().empty()) return toast(tr("SEARCH_NONE_TEXT"));
                           show(found);
                         }));
  }
  virtual void changeGroup() {}
  virtual void fillRow(LayoutHost& cell, const Value& record) = 0;
  virtual bool offersButton(const Value& record) const = 0;
  virtual void choose(const Value& record) = 0;

  void show(const Value& records) {
    list("scroll")->show(records.items(), [this](LayoutHost& cell, const Value& record) {
      const int64_t id = record["player_id"].integer();
      fillRow(cell, record);
      cell.setShown(
          {{"btn", id != selfPlayer().playerID && !applied_.contains(id) && offersButton(record)}});
      cell.onTap("btn", [this, record] { choose(record); });
    });
    list("scroll")->scrollTo(0);
  }

  void setSearchText(const std::string& text) {
    message_ = text;
    setTexts({{"edit_desc", text.empty() ? tr("INPUT_PLAYERID_OR_NAME") : text}});
  }

  bool hasRoomForFriend() const {
    return social_.getFriendsCount() < tables::misc->friendNumberLimit;
  }

  void apply(const Value& record, const Value& relation = {}) {
    auto applied = [this, id = record["player_id"].integer()] {
      applied_.insert(id);
      list("scroll")->refresh();
    };
    openWindow("input_authentic_msg",
               {{"data", record}, {"relation", relation}, {"callback", applied}});
  }

  SocialSystem& social_ = model<SocialSystem>();

 private:
  // The box holds a text only while it is edited; the label below it shows the accepted one.
  void onEdit(EditEvent event) {
    const Ref<EditBox> box = node<EditBox>("edit_box");
    if (event == EditEvent::Began) {
      box->setText(message_);
      setTexts({{"edit_desc", ""}});
    } else if (event == EditEvent::Return) {
      setSearchText(shortened(box->text()));
      box->setText("");
    }
  }

  std::string message_;
  std::set<int64_t> applied_;
};

// The window "add_friend"; `data` are the players that it shows first.
class AddFriendWindow : public PlayerSearchWindow {
  void changeGroup() override {
    social_.getRecommendFriends({}, ifOk([this](const Value& reply) { show(reply["list"]); }));
  }
  void fillRow(LayoutHost& cell, const Value& record) override { showPlayerRow(cell, record); }
  bool offersButton(const Value& record) const override {
    const int64_t id = record["player_id"].integer();
    return !social_.isInFriendList(id) && !social_.isInBlackList(id) &&
           record["is_send_apply"].toInt() == 0;
  }
  void choose(const Value& record) override {
    if (hasRoomForFriend()) return apply(record);
    toast(tr("FRIEND_NUM_LIMIT_TIPS"));
  }
};
WINDOW(AddFriendWindow)

// The window "add_black_list".
class AddBlackListWindow : public PlayerSearchWindow {
  void willOpen(const Value&) override {
    PlayerSearchWindow::willOpen({});
    setShown({{"header", false}, {"change_group_btn", false}});
    setTexts({{"title", tr("SET_BLACK")}});
  }
  void fillRow(LayoutHost& cell, const Value& record) override {
    showPlayerRow(cell, record, {.opensCard = false});
    cell.setTexts({{"btn", tr("FRIEND_BLOCK")}});
  }
  bool offersButton(const Value& record) const override {
    return !social_.isInBlackList(record["player_id"].integer());
  }
  void choose(const Value& record) override {
    social_.addBlackList(record, ifOk([this] { list("scroll")->refresh(); }));
  }
};
WINDOW(AddBlackListWindow)

// The window "find_teach" {data, relation}: looks for a teacher (1) or a student (2).
class FindTeachWindow : public PlayerSearchWindow {
  void willOpen(const Value& params) override {
    relation_ = params["relation"].toInt();
    PlayerSearchWindow::willOpen(params);
    setTexts({{"title", tr(relation_ == 1 ? "TEACHER_FIND_TEACHER" : "TEACHER_FIND_STUDENT")}});
    follow(social_);
  }
  // The search is over once somebody has agreed.
  void showState() override {
    if (!social_.classSide(relation_).hasPartner()) return PlayerSearchWindow::showState();
    WindowManager::get().closeAbove(*this);
    close();
  }
  std::string shortened(const std::string& text) const override {
    return utf8str(text, 1, maxTextLength);
  }
  void search(const std::string& text) override {
    if (!Value(text).maybeNumber()) {
      const int min = tables::misc->playerNameMinLength, max = tables::misc->playerNameMaxLength;
      if (utf8len(text) > max) return toast(tr("NAME_LEN_MAX", max));
      if (utf8len(text) < min) return toast(tr("NAME_LEN_LEAST", min));
    }
    social_.getFindingList({{"filter_str", text}, {"relation_type", relation_}},
                           ifOk([this](const Value& reply) {
                             if (reply["player_list"].empty()) toast(tr("SEARCH_NONE_TEXT"));
                             show(reply["player_list"]);
                           }));
  }
  void changeGroup() override {
    setSearchText("");
    social_.getFindingList({{"relation_type", relation_}},
                           ifOk([this](const Value& reply) { show(reply["player_list"]); }));
  }
  void fillRow(LayoutHost& cell, const Value& record) override {
    showPlayerRow(cell, record, {.isGrayOffline = true});
    cell.setTexts({{"region_txt", ""}});
  }
  bool offersButton(const Value& record) const override {
    return record["is_send_apply"].toInt() == 0;
  }
  void choose(const Value& record) override {
    if (!hasRoomForFriend()) return toast(tr("TEACHER_FRIEND_TIP"));
    if (tables::misc->teacherRelationSendTimes <= social_.classSide(relation_).applyTimes) {
      return toast(tr("TEACHER_SEND_TIP4"));
    }
    apply(record, relation_);
  }

  int relation_ = 0;
};
WINDOW(FindTeachWindow)

// The window "input_authentic_msg": a few words that go with a request. The player is `data`, or
// only a `player_id`; with a `relation` it is an application for a class. `callback` follows once
// the server has it.
class InputAuthenticMsgWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    node<EditBox>("words")->setText(tr("FRIEND_GREETING", selfPlayer().playerName));
    onTap("send_btn", [this, params] { send(params); });
  }

  void send(const Value& params) {
    const Value& player = params.has("data") ? params["data"] : params;
    const std::string& words = node<EditBox>("words")->text();
    const Value request{{"player_id", player["player_id"]},
                        {"relation_type", params["relation"]},
                        {"msg", model<FilterWordManager>().warningStrGsub(words).text}};
    const Done sent = ifOk([this, callback = params["callback"]] {
      toast(tr("REQUEST_FRIEND_COMPLETE"));
      callback();
      close();
    });
    SocialSystem& social = model<SocialSystem>();
    if (params.has("relation")) return social.ApplyRelation(request, sent);
    social.requestFriend(request, sent);
  }
};
WINDOW(InputAuthenticMsgWindow)

}  // namespace
}  // namespace vyn
