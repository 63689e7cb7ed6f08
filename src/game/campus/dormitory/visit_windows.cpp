#include "base/tables/misc.h"
#include "game/campus/dormitory/dorm.h"
#include "game/guild/members/self_guild.h"
#include "game/social/friends/social_system.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

// Visits, and what visitors leave behind.
namespace vyn {
namespace {

// The friends or the guild's members, the most recently seen first.
class DormFriendListWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    const bool isGuild = params["visit_type"] == Value(DormVisit::Guild);
    setShown({{"guild", isGuild}, {"friend", !isGuild}});
    Value::List hosts =
        (isGuild ? model<SelfGuild>().members : model<SocialSystem>().friendlist).items();
    std::erase_if(hosts, [](const Value& one) {
      return one["player_id"].integer() == selfPlayer().playerID;
    });
    std::ranges::stable_sort(hosts, std::greater(), [](const Value& one) {
      return std::pair(one["is_online"].integer(), one["last_time"].integer());
    });
    list("scroll")->show(hosts, [isGuild](LayoutHost& cell, const Value& host) {
      setPlayerInfoContainer(*cell.node("container"), host);
      if (isGuild && host.has("name")) cell.setTexts({{"name_txt", host["name"]}});
      cell.onTap("visit_btn", [host] {
        model<Dorm>().getHouseList({{"host_id", host["player_id"]}, {"host_info", host}});
      });
    });
  }
};
WINDOW(DormFriendListWindow)

// The comments on the house `house_id`. Visitors write and praise them, and its owner deletes them.
class DormMessageBoardWindow : public Preloaded<> {
 public:
  void willOpen(const Value& params) override {
    houseId_ = params["house_id"];
    list("scroll")->setBounce(false);
    setShown({{"edit_box", !dorm_.isSelfDorm()}, {"btn_send", !dorm_.isSelfDorm()}});
    box().setCapitalFirst(true);
    box().onEdit([this](EditEvent event) {
      if (event == EditEvent::Return) cutToWidth();
    });
    onTap("btn_send", [this] { send(); });
    onTap("last_comment", [this] {
      if (page_ == 1) return toast(tr("PERSON_MSG_START"));
      turnTo(page_ - 1);
    });
    onTap("next_comment", [this] { nextPage(); });
  }

  void reloadState(Done loaded) override {
    dorm_.getCommentList({{"house_id", houseId_}, {"start", 0}, {"offset", 20}, {"total_num", 0}},
                         std::move(loaded));
  }
  void showState() override { showPage(); }

 private:
  EditBox& box() const { return *node<EditBox>("edit_box"); }

  void cutToWidth() {
    if (getTextLenNewTTF(box().text()) <= maxHouseCommentLength) return;
    box().setText(getTextstrNewTTF(box().text(), 1, maxHouseCommentLength));
  }

  void send() {
    cutToWidth();
    if (box().text().empty()) return toast(tr("NOT_SEND_NULL_MSG"));
    dorm_.commentHouse({{"content", box().text()}, {"house_id", houseId_}}, ifOk([this] {
                         box().setText("");
                         turnTo(1);
                       }));
  }

  void nextPage() {
    if (page_ == tables::misc->personCommentPage) return;
    auto isOver = [] { toast(tr("PERSON_MSG_OVER")); };
    if (page_ >= dorm_.getMaxCommentPage()) return isOver();
    auto turn = [this, isOver, next = page_ + 1] {
      if (dorm_.getCommentInfos(next).empty()) return isOver();
      turnTo(next);
    };
    dorm_.getDormCommentList({{"pageNum", page_ + 1}}, ifOk(turn, isOver));
  }

  void turnTo(int page) {
    page_ = page;
    showPage();
    list("scroll")->scrollTo(0);
  }

  void showPage() {
    while (page_ > 1 && dorm_.getCommentInfos(page_).empty()) --page_;
    setTexts({{"page_txt", format("%'d/%'d", page_, dorm_.getMaxCommentPage())}});
    list("scroll")->show(dorm_.getCommentInfos(page_), [this](LayoutHost& cell, const Value& one) {
      setPlayerInfoContainer(*cell.node("container"), one["from_player_info"]);
      cell.setTexts({{"text_content", one["content"].text()}});
      cell.setShown({{"best", static_cast<bool>(one["isBest"])},
                     {"img_del", dorm_.isSelfDorm()},
                     {"img_praise", !dorm_.isSelfDorm()}});
      cell.button("btn_del")->setHighlighted(one["is_has_praise"].integer() == 1);
      cell.onTap("btn_del", [this, id = one["comment_id"]] { deleteOrPraise(id); });
    });
  }

  void deleteOrPraise(const Value& id) {
    const Value comment{{"house_id", houseId_}, {"comment_id", id}};
    const Done done = ifOk([this] { showPage(); });
    if (!dorm_.isSelfDorm()) return dorm_.praiseComment(comment, done);
    confirm(tr("PERSON_DEL_COMMENT"),
            [=, this] { dorm_.deleteComment(Value(comment).set("pageNum", page_), done); });
  }

  Dorm& dorm_ = model<Dorm>();
  Value houseId_;
  int page_ = 1;
};
WINDOW(DormMessageBoardWindow)

// Who has praised the room on show. Dragged past its end, the list loads more.
class DormPraiseWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    const bool isEmpty = dorm_.getPraiseInfos().empty();
    setShown({{"txt_tips", !isEmpty}, {"bg_hero", isEmpty}, {"txt_message", isEmpty}});
    list("list")->touch().listen([this](Touch& touch) {
      if (touch.phase == Touch::Phase::Moved) wantsMore_ = isPulledPastEnd();
      if (touch.phase == Touch::Phase::Began) wantsMore_ = false;
      if (touch.phase == Touch::Phase::Ended && std::exchange(wantsMore_, false)) loadMore();
    });
    showPraises();
  }

 private:
  bool isPulledPastEnd() const {
    constexpr float pull = 25;
    return std::ssize(dorm_.getPraiseInfos()) < dorm_.praiseTotalum &&
           list("list")->scrolled() > list("list")->lastPosition() + pull;
  }

  void loadMore() {
    dorm_.getDormPraiseList(false, ifOk([this, end = list("list")->lastPosition()] {
                              showPraises();
                              list("list")->scrollTo(end + 20);
                            }));
  }

  void showPraises() {
    list("list")->show(dorm_.getPraiseInfos(), [](LayoutHost& cell, const Value& praise) {
      setPlayerInfoContainer(*cell.node("container"), praise["player_info"],
                             {.region = "txt_server"});
      cell.setTexts({{"txt_time", date("%c", praise["praise_time"].integer())}});
    });
  }

  Dorm& dorm_ = model<Dorm>();
  bool wantsMore_ = false;
};
WINDOW(DormPraiseWindow)

}  // namespace
}  // namespace vyn
