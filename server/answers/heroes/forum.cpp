#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/text/text.h"
#include "game/heroes/library/library_rules.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/people.h"

namespace server {
using vyn::mid;

namespace {

constexpr const char* othersSay[] = {
    "Carried me through the third chapter all alone.",
    "Worth every piece from the fourth star on.",
    "Train the first skill before anything else. The rest can wait.",
    "Shines with a healer nearby, and falls early without one.",
    "Not my strongest, but never off my team.",
    "Enchant the weapon first. You will see the difference."};
constexpr int othersWriting = 4, commentsKept = 10;

// Both forms of a hero share one forum. It keeps what the player has `written` and `liked`.
Value& forumOf(Value& player, const Value& request) {
  const int hero = vyn::getOriginHeroId(request["table_id"].toInt());
  if (!vyn::tables::hero->hasHero(hero)) throw Refusal{notPossible};
  return player.edit("forums").edit(std::to_string(hero));
}

// The player's own come first, the newest on top.
Value::List commentsOf(Value& player, const Value& request) {
  const Value forum = forumOf(player, request);
  const int seed = request["table_id"].toInt() % 100;
  Value::List comments;
  for (Value own : forum["written"])
    comments.push_back(own.set("player_info", asOthersSee(player)));
  for (int id = 1; id <= othersWriting; ++id) {
    comments.push_back({{"comment_id", id},
                        {"player_info", neighbourOfLevel(95 - 9 * id, seed + id)},
                        {"content", othersSay[(seed + id) % std::size(othersSay)]},
                        {"like_num", (90 + seed) / (id * id)}});
  }
  for (Value& comment : comments) {
    const auto liked = std::ranges::count(forum["liked"].items(), comment["comment_id"]);
    comment.set("is_liked", liked).set("like_num", comment["like_num"].integer() + liked);
  }
  return comments;
}

}  // namespace

ANSWER(mid::QUERY_FORUM_BY_PAGE) {
  Value page = Value::list();
  for (int place = 1; const Value& comment : commentsOf(player, request)) {
    if (place >= request["start_pos"].toInt() && place <= request["end_pos"].toInt())
      page.add(comment);
    ++place;
  }
  return {{"comments", page}};
}

ANSWER(mid::ADD_FORUM_LIKE) {
  auto isOpenToIt = [&](const Value& comment) {
    return comment["comment_id"] == request["comment_id"] && comment["is_liked"].toInt() == 0;
  };
  if (std::ranges::none_of(commentsOf(player, request), isOpenToIt)) throw Refusal{notPossible};
  forumOf(player, request).edit("liked").add(request["comment_id"]);
  return Value::record();
}

ANSWER(mid::ADD_FORUM_COMMENT) {
  const std::string text = vyn::trimString(request["content"].text());
  if (text.empty() || vyn::utf8len(text) > vyn::maxCommentLength) throw Refusal{notPossible};
  Value& forum = forumOf(player, request);
  Value::List written = forum["written"].items();
  const int id = (written.empty() ? othersWriting : written.front()["comment_id"].toInt()) + 1;
  written.insert(written.begin(), Value{{"comment_id", id}, {"content", text}});
  if (written.size() > commentsKept) written.pop_back();
  forum.set("written", written);
  return {{"comments", commentsOf(player, request)}};
}

}  // namespace server
