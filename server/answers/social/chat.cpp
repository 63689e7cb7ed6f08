#include "server/answers/social/chat.h"

#include "base/tables/misc.h"
#include "base/text/format.h"
#include "base/text/text.h"
#include "game/state/player/avatar_table.h"
#include "names/ChatTextType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/arenas/region.h"
#include "server/answers/guild/guild.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/people.h"
#include "server/veteran.h"

namespace server {
using vyn::ChatTextType;
using vyn::mid;
using vyn::NoticeType;

namespace {

constexpr int unreachablePlayer = 75001;
constexpr int usualTalkers = 24;
constexpr int secondsToReply = 3, secondsForMaster = 6, secondsBetweenTalk = 9;
constexpr size_t maxQuestions = 60;

int homeRoom(const Value& player) { return player["region"].toInt(); }

// -- Who talks

Value withLooks(Value who) {
  const int number = numberFromID(who["player_id"]).value_or(0);
  Value extras{{"bubble_info", std::to_string(10001 + number % 7 % 4)}};
  if (number % 5 == 0) extras.set("title_info", vyn::format("%d@0@0", 1 + number % 2));
  return who.set("np_info", toJson(extras));
}

Value talker(int number) { return withLooks(neighbour(number)); }
Value talkerFromAfar(int number) { return withLooks(region::rival(7 * number)); }

// A player who is away says nothing. Then it is the next one's turn.
int firstHere(const World& world, int number, Value (*speaker)(int number)) {
  const auto isHere = [&](const Value& id) {
    return personOf(world.player, id, world.now())["is_online"].toInt() == 1;
  };
  while (!isHere(speaker(number)["player_id"])) ++number;
  return number;
}

bool isBubbleOwned(const Value& player, const Value& id, int64_t now) {
  const Value& end = player["bubbles"][id.text()];
  return !end.isNothing() && (end.integer() <= 0 || now < end.integer());
}

Value ownSpeaker(const Value& player, int64_t now) {
  const Value &title = player["title_info"], &bubble = player["bubble_info"]["bubble_id"];
  Value extras{
      {"title_info", vyn::format("%d@%d@%d", title["title_id"].integer(),
                                 title["unique_id"].integer(), title["end_time"].integer())},
      {"conquer_lev", player["conquer_lev"]},
      {"conquer_loop_id", player["conquer_loop_id"]}};
  if (isBubbleOwned(player, bubble, now)) extras.set("bubble_info", bubble.text());
  return asOthersSee(player)
      .set("player_type", player["player_type"])
      .set("np_info", toJson(extras));
}

// -- What they say. It follows from the clock, so that no chance of the game's is used up.

constexpr const char* smallTalk[] = {
    "Good evening, everybody!",
    "Does anybody know where the blue gear drops?",
    "Three stars at last. That took me all week.",
    "Take a healer along, your team lasts twice as long with one.",
    "Who wants to fight beside me tonight?",
    "Don't forget to sign in today.",
    "I spent all my crystals on one summon. The lanterns were so pretty that I missed who came.",
    "Who wants to be friends? I always send a gift back.",
    "One more stage, then I go to bed."};
constexpr const char* privateReplies[] = {"Hello! Nice to hear from you.",
                                          "Ha, I was just thinking the same.",
                                          "I'm in a fight, back in a moment!", "Good luck today!"};
constexpr const char* masterAnswers[] = {
    "Thank you for your question. Most things say where they come from: tap them and look.",
    "We have passed this on to the keepers of the academy. Thank you for your patience!"};

std::string remark(int64_t turn) {
  if (turn % 7 == 3) return vyn::emoticonText(1 + turn % 11);
  return smallTalk[turn % std::size(smallTalk)];
}

void fly(World& world, const Value& speaker, const Value& text) {
  const Value line{
      {"region", speaker["region"]}, {"player_name", speaker["player_name"]}, {"msg", text}};
  world.push(homeRoom(world.player), mid::WORLD_NOTICE,
             {{"notice_type", NoticeType::BARRAGE}, {"params", line}});
}

void boast(World& world, int number, int news) {
  Value deed = talker(number);
  deed.set("table_id", 10001001 + number % 16);
  // More stars than any hero begins with.
  if (news == mid::HERO_EVOLVE_MESSAGE) deed.set("star", 4 + number / 2 % 2);
  world.push(homeRoom(world.player), news, {{"params", deed}});
}

void talkNowAndThen(Value& player, World& world) {
  if (world.now() % secondsBetweenTalk != 0 || player["chat_is_quiet"]) return;
  const int64_t turn = world.now() / secondsBetweenTalk;
  const int number = 1 + static_cast<int>(turn * 5 % usualTalkers);
  const int here = firstHere(world, number, talker);
  const std::vector<int> mates = activeMatesOf(player, world.now());
  if (turn % 13 == 0) {
    boast(world, here, turn % 2 ? mid::HERO_SUMMON_MESSAGE : mid::HERO_EVOLVE_MESSAGE);
  } else if (turn % 17 == 0) {
    fly(world, talker(here), "Lanterns up!");
  } else if (turn % 11 == 0 && !mates.empty()) {
    say(world, player["guild_id"].toInt(), talker(mates[number % mates.size()]), remark(turn));
  } else if (turn % 4 == 0) {
    say(world, homeRoom(player), talker(here), remark(turn));
  } else {
    say(world, crossServerRoom, talkerFromAfar(firstHere(world, number, talkerFromAfar)),
        remark(turn));
  }
}

void addQuestion(Value& player, Value record) {
  Value& questions = player.edit("gm_questions").add(std::move(record));
  if (questions.size() > maxQuestions) questions.remove(size_t{0});
}

void answerWhenDue(Value& player, World& world) {
  if (const Value due = player["whisper_due"]; due && due["time"].integer() <= world.now()) {
    player.remove("whisper_due");
    whisper(world, due["player_id"], privateReplies[world.now() % std::size(privateReplies)]);
  }
  if (const Value due = player["gm_answer_due"]; due && due.integer() <= world.now()) {
    player.remove("gm_answer_due");
    const size_t turn = player["gm_questions"].size() / 2;
    addQuestion(player, {{"talker_id", vyn::gameMasterID},
                         {"player_id", player["player_id"]},
                         {"msg", masterAnswers[turn % std::size(masterAnswers)]},
                         {"created_time", world.now()}});
    world.pushNotice(NoticeType::GM_TALK);
  }
}

const Registered<EachSecond> chatter{{talkNowAndThen}}, chatAnswers{{answerWhenDue}};

}  // namespace

void say(World& world, int room, Value speaker, const std::string& text, int type) {
  world.push(room, mid::CHAT_MESSAGE, speaker.set("message", text).set("type", type));
}

static Value signedFeat(const Value& player, Value values) {
  if (!values.has("region")) values.set("region", player["region"]);
  return values.set("player_name", player["player_name"]);
}

void tellRegion(World& world, int kind, const Value& values) {
  world.push(homeRoom(world.player), mid::SYSTEM_BROADCAST,
             {{"msg", signedFeat(world.player, values).set("msg_type", kind)}});
}

void tellWorld(World& world, int kind, const Value& values) {
  world.push(homeRoom(world.player), mid::WORLD_NOTICE,
             {{"notice_type", kind}, {"params", signedFeat(world.player, values)}});
}

void whisper(World& world, const Value& playerID, const std::string& text, int type) {
  if (!numberFromID(playerID)) return;
  const Value from = withLooks(otherWithID(playerID));
  world.push(homeRoom(world.player), mid::CHAT_FROM_PLAYER,
             {{"player_id", world.player["player_id"]},
              {"from_player_id", from["player_id"]},
              {"from_player_name", from["player_name"]},
              {"from_player_avatar_id", from["avatar_id"]},
              {"from_player_avatar_frame_id", from["avatar_frame_id"]},
              {"from_player_lev", from["lev"]},
              {"np_info", from["np_info"]},
              {"message", text},
              {"type", type}});
}

void tellChatListeners(World& world, const SaidRecord& said) {
  if (!said.payload.isRecord()) return;
  for (const ChatListener& listener : Registered<ChatListener>::all()) listener.hear(world, said);
}

// Everybody in the room hears it, also the speaker.
ANSWER(mid::SEND_CHAT_MESSAGE) {
  say(world, request["room_id"].toInt(), ownSpeaker(player, world.now()), request["message"].text(),
      request["type"].toInt());
  countDeed(player, {"chatted"});
  tellChatListeners(world,
                    {.payload = engine::parseJson(request["message"].view()).value_or(Value()),
                     .room = request["room_id"].toInt()});
  return {};
}

ANSWER(mid::CHAT_TO_PLAYER) {
  const Value& id = request["to_player_id"];
  if (!numberFromID(id)) throw Refusal{unreachablePlayer};
  player.set("whisper_due", {{"player_id", id}, {"time", world.now() + secondsToReply}});
  return Value::record();
}

ANSWER(mid::SEND_BARRAGE_MESSAGE) {
  const int letters = vyn::utf8len(request["msg"].text());
  if (letters == 0 || letters > vyn::tables::misc->chatBarrageLength) throw Refusal{notPossible};
  takeItem(player, vyn::tables::misc->chatBarrageItem, 1);
  fly(world, player, request["msg"]);
  return Value::record();
}

// -- The game masters

INITIAL_VALUE("gm_questions") { return Value::list(); }

ANSWER(mid::LOAD_GM_QUESTIONS) { return {{"list", player["gm_questions"]}}; }

ANSWER(mid::ASK_GM_QUESTION) {
  if (request["msg"].text().empty()) throw Refusal{notPossible};
  addQuestion(player, {{"talker_id", player["player_id"]},
                       {"player_id", player["player_id"]},
                       {"talker_name", player["player_name"]},
                       {"player_type", player["player_type"]},
                       {"msg", request["msg"].text()},
                       {"created_time", world.now()}});
  player.set("gm_answer_due", world.now() + secondsForMaster);
  return Value::record();
}

// -- Titles

static Value newTitle(int title, int64_t today) {
  const int seconds = vyn::tables::titleSystemTable->time(title);
  const int64_t end = seconds > 0 ? startOfDay(today) + seconds : 0;
  return {{"title_id", title}, {"unique_id", 0}, {"end_time", end}};
}

// All that the player has won and that still last, the worn one at the end. Earlier saves noted
// only their numbers, or none but the worn one.
static Value::List titlesOf(const Value& player) {
  Value::List titles;
  for (const Value& title : player["titles"]) {
    titles.push_back(title.isRecord() ? title : newTitle(title.toInt(), player["day"].integer()));
  }
  const Value& worn = player["title_info"];
  if (worn["title_id"].toInt() > 0) {
    std::erase(titles, worn);
    titles.push_back(worn);
  }
  return titles;
}

static void wearNewest(Value& player, const Value::List& titles) {
  player.set("titles", titles);
  player.set("title_info", titles.empty() ? Value::record() : titles.back());
}

void grantTitle(Value& player, int title) {
  Value::List titles = titlesOf(player);
  std::erase_if(titles, [title](const Value& other) { return other["title_id"] == Value(title); });
  titles.push_back(newTitle(title, player["day"].integer()));
  wearNewest(player, titles);
}

const AsTimePasses titlesEnd{[](Value& player, int64_t now) {
  Value::List titles = titlesOf(player);
  if (titles.empty()) return;
  std::erase_if(titles, [now](const Value& title) {
    const int64_t end = title["end_time"].integer();
    return end > 0 && end <= now;
  });
  wearNewest(player, titles);
}};

// -- Bubbles

INITIAL_VALUE("bubbles") { return {{vyn::tables::misc->getValue("default_bubble").text(), 0}}; }

void grantBubble(Value& player, int bubble, int64_t end) {
  player.edit("bubbles").set(std::to_string(bubble), end);
}

ANSWER(mid::GET_BUBBLE_INFO) {
  Value list = Value::list();
  for (const auto& [id, end] : player["bubbles"].fields()) {
    if (!isBubbleOwned(player, id, world.now())) continue;
    list.add({{"bubble_id", Value(id).toInt()}, {"end_time", end}});
  }
  return {{"bubble_list", list}};
}

ANSWER(mid::CHANGE_BUBBLE) {
  const Value id = request["bubble_id"].toInt();
  if (!isBubbleOwned(player, id, world.now())) throw Refusal{notPossible};
  player.set("bubble_info", {{"bubble_id", id}, {"end_time", player["bubbles"][id.text()]}});
  return {{"bubble_info", player["bubble_info"]}};
}

VETERAN(chat, Features) {
  grantBubble(player, 10002);
  grantBubble(player, 10003, world.now() + 3 * OneDaySec + 3600);
  grant(player, {{50150001, 1}, {50150002, 1}});  // stickers
}

// A little of everything at once.
PREPARATION(small_talk) {
  for (int room : {homeRoom(player), crossServerRoom}) {
    say(world, room, talker(5), smallTalk[6]);
    say(world, room, talker(2), room == crossServerRoom ? vyn::emoticonText(2) : smallTalk[4]);
  }
  boast(world, 3, mid::HERO_EVOLVE_MESSAGE);
  whisper(world, neighbour(6)["player_id"], "Shall we try the hidden boss tonight?");
}

PREPARATION(invitations) {
  int number = 0;
  for (int type : {ChatTextType::ILLUSION, ChatTextType::OCCULT, ChatTextType::ADVENTURE_DEFENSE}) {
    const Value invitation{{"type", type},
                           {"room_id", ++number},
                           {"boss_name", "Gloam"},
                           {"force", 12'000},
                           {"room_lev", player["lev"]}};
    say(world, crossServerRoom, talker(number), toJson(invitation), type);
  }
}

}  // namespace server
