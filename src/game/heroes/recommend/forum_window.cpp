#include "game/heroes/library/library.h"
#include "game/heroes/library/library_rules.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "senior_forum": what players have written about a `hero` (`forum_list`). A comment has
// its comment_id, player_info, content, like_num and is_liked.
class SeniorForumWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = params["hero"].as<Hero>();
    if (!hero) return close();
    tableID_ = hero->getTableID();
    setTexts({{"title", tr("FORUM_TITLE", hero->getName())}});
    comments_ = params["forum_list"].items();
    node<EditBox>("input")->setMaxLength(maxCommentLength);
    onTap("send", [this] { send(); });
  }

  void reloadState(Done loaded) override {
    model<Library>().queryForumByPage({{"start_pos", 1}, {"end_pos", 50}, {"table_id", tableID_}},
                                      ifOk([this, loaded](const Value& reply) {
                                        comments_ = reply["comments"].items();
                                        loaded();
                                      }));
  }

  void showState() override {
    list("comments")->show(comments_, [this](LayoutHost& row, const Value& comment) {
      setPlayerInfoContainer(row, comment["player_info"]);
      row.setTexts({{"content", comment["content"]}, {"likes", comment["like_num"].toInt()}});
      const bool isLiked = comment["is_liked"].toInt() == 1;
      row.setShown({{"liked", isLiked}, {"like", !isLiked}});
      row.onTap("like", [this, id = comment["comment_id"]] { like(id); });
    });
  }

  void like(const Value& id) {
    model<Library>().addForumLike(
        {{"table_id", tableID_}, {"comment_id", id}}, ifOk([this, id](const Value&) {
          for (Value& comment : comments_) {
            if (comment["comment_id"] != id) continue;
            comment.set("is_liked", 1).set("like_num", comment["like_num"].toInt() + 1);
          }
          showState();
        }));
  }

  void send() {
    const std::string text = trimString(node<EditBox>("input")->text());
    if (text.empty()) return toast(tr("FORUM_HINT"));
    model<Library>().addForumComment({{"table_id", tableID_}, {"content", text}},
                                     ifOk([this](const Value& reply) {
                                       node<EditBox>("input")->setText({});
                                       if (reply.has("comments"))
                                         comments_ = reply["comments"].items();
                                       showState();
                                       list("comments")->scrollTo(0);
                                     }));
  }

  int tableID_ = 0;
  Value::List comments_;
};
WINDOW(SeniorForumWindow)

}  // namespace
}  // namespace vyn
