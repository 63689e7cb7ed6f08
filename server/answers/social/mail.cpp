#include "server/mail.h"

#include "base/names/constants.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

// Returns how many letters have only just come. One that has grown isn't announced again.
int stampMails(Value& player, int64_t now) {
  int fresh = 0;
  for (size_t place = player["mails"].size(); place-- > 0 && !player["mails"][place].has("time");) {
    Value& mail = player.edit("mails").edit(place);
    fresh += mail["is_new"].toInt() == 1 && !mail.has("has_grown");
    mail.set("time", now);
  }
  return fresh;
}

void announceMails(Value& player, World& world) {
  for (int left = stampMails(player, world.now()); left > 0; --left) {
    world.pushNotice(vyn::NoticeType::MAIL);
  }
}
const Registered<AfterAnswer> mailsOfAnswer{{announceMails}};
const Registered<EachSecond> mailsOfSecond{{announceMails}};

// What was read and brings nothing is kept for a month.
void throwOldMailsAway(Value& player, int64_t now) {
  constexpr int64_t month = 30 * OneDaySec;
  for (size_t place = player["mails"].size(); place-- > 0;) {
    const Value& mail = player["mails"][place];
    const bool isDone = mail["is_new"].toInt() == 0 && mail["attach"].empty();
    if (isDone && now - mail["time"].integer(now) > month) player.edit("mails").remove(place);
  }
}
const AsTimePasses oldMails{throwOldMailsAway};

// A letter that only waits for room in the bag doesn't count.
bool countsAsNew(const Value& player, const Value& mail) {
  return mail["is_new"].toInt() == 1 && (mail["attach"].empty() || hasRoomForSome(player, mail));
}

// The unread ones first, and among equals the newest.
Value mailList(Value& player, int64_t now, int max = vyn::MailPerLoadNum) {
  stampMails(player, now);
  Value::List mails = player["mails"].items();
  std::ranges::reverse(mails);
  std::stable_partition(mails.begin(), mails.end(),
                        [](const Value& mail) { return mail["is_new"].toInt() == 1; });
  const auto newMails =
      std::ranges::count_if(mails, [&](const Value& mail) { return countsAsNew(player, mail); });
  Value reply{{"total", mails.size()}, {"new_mail_total", newMails}};
  mails.resize(std::min<size_t>(mails.size(), std::max(max, 1)));
  return reply.set("mail_list", mails);
}

// Hands over what a letter brings, as far as the bag has room; the rest waits in it. An empty one
// is thrown away. Returns what has come.
Value emptyMail(Value& player, size_t place) {
  Value came = Value::list(), rest = Value::list();
  const Value attach = player["mails"][place]["attach"];
  for (const Value& entry : attach) {
    const int item = entry["item"].toInt();
    const int64_t fits = fitting(player, entry), left = entry["num"].integer() - fits;
    if (left > 0) rest.add({{"item", item}, {"num", left}});
    if (fits <= 0) continue;
    if (item <= 0) earn(player, entry["item"].text().c_str(), fits);
    const Value num = item > 0 ? grant(player, {{item, fits}})[0]["item_num"] : fits;
    came.add({{"item", entry["item"]}, {"num", num}});
  }
  Value& mails = player.edit("mails");
  if (rest.empty()) {
    mails.remove(place);
  } else {
    mails.edit(place).set("attach", rest).set("is_claimed", 1);
  }
  return came;
}

}  // namespace

INITIAL_VALUE("mails") { return Value::list(); }

ANSWER(mid::LOAD_MAIL_LIST) {
  return mailList(player, world.now(), request["load_num"].toInt(vyn::MailPerLoadNum));
}

ANSWER(mid::SET_MAIL_READ) {
  const size_t place = placeIn(player["mails"], "id", request["id"]);
  const Value mail = player["mails"][place];
  if (mail["is_new"].toInt() == 0) return {{"changed", false}};
  if (mail["attach"].empty()) {
    player.edit("mails").edit(place).set("is_new", 0);
    return {{"changed", true}, {"is_new", 0}};
  }
  Value reply{{"changed", true}, {"rewards", emptyMail(player, place)}};
  const Value& left = player["mails"][place];
  return left["id"] == mail["id"] ? reply.set("attach", left["attach"])
                                  : reply.set("is_new", 0).set("is_shown", 0);
}

// All letters that bring something, or those among the request's `ids`.
ANSWER(mid::MAIL_ONEKEY) {
  Value awards = Value::list();
  for (size_t place = player["mails"].size(); place-- > 0;) {
    const Value mail = player["mails"][place];
    if (mail["attach"].empty() || (request.has("ids") && !holdsId(request["ids"], mail["id"])))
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

// "prepare mail 50001013 30": a letter that brings 30 of an item.
PREPARATION(mail) {
  sendMail(player, {"A parcel", "Handle with care.", {{words[0].toInt(), words[1].integer()}}});
}

}  // namespace server
