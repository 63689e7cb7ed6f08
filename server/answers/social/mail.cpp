#include "server/mail.h"

#include "base/names/constants.h"
#include "base/tables/item.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// Answers how many letters have only just come.
int stampMails(Value& player, int64_t now) {
  int stamped = 0;
  for (size_t place = player["mails"].size(); place-- > 0 && !player["mails"][place].has("time");) {
    player.edit("mails").edit(place).set("time", now);
    ++stamped;
  }
  return stamped;
}

void announceMails(Value& player, World& world) {
  for (int left = stampMails(player, world.now()); left > 0; --left) {
    pushNotice(world, vyn::NoticeType::MAIL, Value::record());
  }
}
const Registered<AfterAnswer> mailsOfAnswer{{announceMails}};
const Registered<EachSecond> mailsOfSecond{{announceMails}};

// The unread ones first, and among equals the newest.
Value mailList(Value& player, int64_t now, int most = vyn::MailPerLoadNum) {
  stampMails(player, now);
  Value::List mails = player["mails"].items();
  std::ranges::reverse(mails);
  const auto read = std::stable_partition(
      mails.begin(), mails.end(), [](const Value& mail) { return mail["is_new"].toInt() == 1; });
  Value reply{{"total", mails.size()}, {"new_mail_total", read - mails.begin()}};
  mails.resize(std::min<size_t>(mails.size(), std::max(most, 1)));
  return reply.set("mail_list", mails);
}

// Hands over what a letter brings, and throws it away. Answers what has come: the player was warned
// that what exceeds a stack is lost.
Value emptyMail(Value& player, size_t place) {
  Value attach = player["mails"][place]["attach"];
  player.edit("mails").remove(place);
  for (size_t i = 0; i < attach.size(); ++i) {
    const Value entry = attach[i];
    const int item = entry["item"].toInt();
    int64_t count = entry["num"].integer();
    if (item <= 0) {
      earn(player, entry["item"].text().c_str(), count);
      continue;
    }
    const int64_t held = itemCount(player, item), stack = vyn::tables::item->stack(item);
    if (held > 0 && stack > 0) count = std::clamp<int64_t>(stack - held, 0, count);
    grant(player, {{item, count}});
    attach.edit(i).set("num", count);
  }
  return attach;
}

}  // namespace

STARTS_WITH("mails") { return Value::list(); }

ANSWER(mid::LOAD_MAIL_LIST) {
  return mailList(player, world.now(), request["load_num"].toInt(vyn::MailPerLoadNum));
}

ANSWER(mid::SET_MAIL_READ) {
  const size_t place = placeIn(player["mails"], "id", request["id"]);
  const Value mail = player["mails"][place];
  if (mail["is_new"].toInt() == 0) return {{"changed", false}};
  const bool isEmpty = mail["attach"].empty();
  if (isEmpty) player.edit("mails").edit(place).set("is_new", 0);
  return {{"changed", true},
          {"is_new", 0},
          {"is_shown", isEmpty ? 1 : 0},
          {"rewards", isEmpty ? Value::list() : emptyMail(player, place)}};
}

// All letters that bring something, or those among the request's `ids`.
ANSWER(mid::MAIL_ONEKEY) {
  Value awards = Value::list();
  for (size_t place = player["mails"].size(); place-- > 0;) {
    const Value mail = player["mails"][place];
    if (mail["attach"].empty() || (request.has("ids") && !holds(request["ids"], mail["id"])))
      continue;
    for (const Value& entry : emptyMail(player, place)) {
      awards.add(
          entry["item"].toInt() > 0
              ? Value{{"table_id", entry["item"]}, {"item_num", entry["num"]}}
              : Value{{"table_id", -1}, {"type", entry["item"]}, {"item_num", entry["num"]}});
    }
  }
  return {{"awards", awards}, {"mail_list", mailList(player, world.now())}};
}

VETERAN(mails, Features) {
  sendMail(player, {.title = "The lanterns are lit again",
                    .content = "Dear Lamplighter,\nthe night shift has mended the lamps along the "
                               "north road. Thank you for your patience.\nMind the third step."});
  sendMail(player, {.title = "For the road",
                    .content = "I had some cocoa left over. Share it with your heroes!",
                    .items = {{50001002, 5}},
                    .sender = neighbour(1)["player_name"].text()});
  sendMail(player, {.title = "A hundred levels",
                    .content = "The whole school congratulates you.",
                    .items = {{50001013, 10}},
                    .money = {{"crystal", 200}, {"mana", 50'000}}});
}

// "prepare mail 50001013 30": a letter that brings so many of an item.
PREPARATION(mail) {
  sendMail(player, {"A parcel", "Handle with care.", {{words[0].toInt(), words[1].integer()}}});
}

}  // namespace server
