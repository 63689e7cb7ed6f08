#include "server/answers/social/player_card.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/files/files.h"
#include "game/arenas/peak/peak_tables.h"
#include "game/arenas/region/region_rules.h"
#include "game/social/player_card/person_display.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/growth.h"
#include "server/veteran.h"

// The player's "cards" are kept by id: the player's own, and those on which the player left a mark:
// `comments`, the newest first, and the ids of those who have given `praise`.
namespace server {
using vyn::mid;

namespace {

using CardPage = vyn::PlayerCardButtonStyle;
constexpr int alreadyPraised = 75'115, pageIsHidden = 75'116;
constexpr size_t maxComments = 100, maxBestComments = 3;
constexpr int praisesOfBest = 5;
// The rows of person_display_words.
enum CardWord { HeroCount = 1, BestHeroLevel, StarCount, FriendCount };

bool isOwnCard(const Value& player, const Value& id) {
  return id.integer() == player["player_id"].integer();
}

int numberOfCard(const Value& id) {
  if (const auto number = numberFromID(id)) return *number;
  throw Refusal{nobodyFound};
}

void addCardComment(Value& card, const Value& writer, const std::string& text, int praises,
                    int64_t now) {
  earn(card, "last_comment", 1);
  Value::List comments = card["comments"].items();
  comments.insert(comments.begin(), {{"comment_id", card["id"].integer() * 1'000'000 +
                                                        card["last_comment"].integer()},
                                     {"player_info", writer},
                                     {"content", text},
                                     {"praise_num", praises},
                                     {"time", now}});
  comments.resize(std::min(comments.size(), maxComments));
  card.set("comments", comments);
}

void addGreetings(Value& card, int number, int count, int64_t now) {
  constexpr const char* lines[] = {"What a fine team!", "Thanks for the gift.",
                                   "See you in the arena.", "Your lanterns are the brightest.",
                                   "Well fought yesterday!"};
  for (int i = 1; i <= count; ++i) {
    addCardComment(card, neighbour((number + 5 * i) % knownNeighbours), lines[(number + i) % 5],
                   i == 2 ? 7 : i % 3, now - (count - i) * 5000);
  }
}

Value cardOf(const Value& player, const Value& id, int64_t now) {
  const bool isOwn = isOwnCard(player, id);
  // The player's id changes with the region.
  if (const Value& kept = player["cards"][isOwn ? "own" : std::to_string(id.integer())])
    return kept;
  if (isOwn) return {{"id", 1}, {"show_types", Value::list({HeroCount, BestHeroLevel})}};
  constexpr const char* intros[] = {"Collecting every hero, slowly.",
                                    "Friendly fights are the best ones.",
                                    "Up late, like all good lamplighters."};
  const int number = numberOfCard(id);
  Value card{{"id", id.integer()},
             {"intro", intros[number % 3]},
             {"show_case", Value::list({1, 2, 3, 4, 5})},
             {"show_types", Value::list({HeroCount, BestHeroLevel, StarCount})}};
  if (number % 7 == 3) card.set("hide_types", Value::list({CardPage::BATTLE_RECORD}));
  for (int i = 0; i < 3 + number % 20; ++i)
    card.edit("praise").add(neighbour(100 + i)["player_id"]);
  addGreetings(card, number, 3 + number % 4, now);
  return card;
}

// The others' are forgotten some time after the last mark.
void forgetOldCard(Value& player) {
  constexpr size_t maxCards = 100;
  const auto& cards = player["cards"].fields();
  if (cards.size() <= maxCards) return;
  const auto oldest = std::ranges::min_element(cards, {}, [](const auto& entry) {
    return std::pair(entry.first == "own", entry.second["marked_at"].integer());
  });
  player.edit("cards").remove(std::string(oldest->first));
}

Value& keptCard(Value& player, const Value& id, int64_t now) {
  const std::string name = isOwnCard(player, id) ? "own" : std::to_string(id.integer());
  player.edit("cards").set(name, cardOf(player, id, now).set("marked_at", now));
  forgetOldCard(player);
  return player.edit("cards").edit(name);
}

Value& ownCard(Value& player, int64_t now) {
  return keptCard(player, Value(player["player_id"]), now);
}

Value heroesOfCard(const Value& player, const Value& id) {
  if (isOwnCard(player, id)) return wholeHeroes(player);
  return heroesOf(numberOfCard(id), otherWithID(id)["lev"].toInt());
}

Value showCaseOf(const Value& card, const Value& heroes) {
  Value shown = Value::list();
  for (const Value& id : card["show_case"]) {
    const Value& record = heroes[placeIn(heroes, "partner_id", id)];
    if (!record) continue;
    const Ref<Hero> hero = Hero::from(record);
    shown.add({{"partner_id", id},
               {"table_id", hero->getTableID()},
               {"star", hero->getStar()},
               {"color", hero->getColor()},
               {"lev", hero->getLevel()},
               {"force", hero->getZhandouli()},
               {"twice_awake_stage", record["twice_awake_stage"]},
               {"current_skin_id", record["current_skin_id"]},
               {"illusion_skin_id", record["illusion_skin_id"]},
               {"inscript_items", record["inscript_items"]}});
  }
  return shown;
}

Value allCardWords(const Value& heroes, size_t friends) {
  int level = 0, stars = 0;
  for (const Value& hero : heroes) {
    level = std::max(level, hero["lev"].toInt());
    stars += hero["star"].toInt();
  }
  return {{std::to_string(HeroCount), heroes.size()},
          {std::to_string(BestHeroLevel), level},
          {std::to_string(StarCount), stars},
          {std::to_string(FriendCount), friends}};
}

Value cardMainPage(const Value& player, const Value& id, int64_t now) {
  const Value card = cardOf(player, id, now), heroes = heroesOfCard(player, id);
  const Value info = isOwnCard(player, id)
                         ? asOthersSee(player).set("guild_name", ownGuild(player)["name"])
                         : personOf(player, id, now);
  const Value all = allCardWords(heroes, player["friends"].size());
  Value words = Value::record();
  for (const Value& word : card["show_types"]) words.set(word.text(), all[word.text()]);
  return {{"player_info", info},
          {"intro", card["intro"].text()},
          {"praise_num", card["praise"].size()},
          {"is_has_praise", holdsId(card["praise"], player["player_id"]) ? 1 : 0},
          {"show_case", showCaseOf(card, heroes)},
          {"show_types", words},
          {"hide_types", card["hide_types"].items()},
          {"avatar_file_path", card["avatar_file_path"]},
          {"avatar_md5_code", card["avatar_md5_code"]},
          {"open_functions", openFunctions(isOwnCard(player, id) ? player : info)}};
}

Value cardArenaPage(const Value& player, const Value& id, int page, int64_t now) {
  Value reply = Value::record();
  if (isOwnCard(player, id)) {
    for (const OwnCardPage& own : Registered<OwnCardPage>::all()) {
      if (own.page == page) own.add(player, reply);
    }
    return reply;
  }
  const Value person = personOf(player, id, now);
  const int number = numberOfCard(id), rank = person["rank"].toInt();
  const bool hasPeak = isInTable(openFunctions(person), vyn::peakFunction);
  const bool hasRegion = person["lev"].toInt() >= vyn::regionArenaLevel();
  int luck = number;
  for (const std::string arena : {"arena", "super_arena", "region_arena"}) {
    if ((arena == "super_arena" && !hasPeak) || (arena == "region_arena" && !hasRegion)) continue;
    Value weeks = Value::list(), fights = Value::list();
    for (int i = 0; i < 4; ++i) {
      ++luck;
      weeks.add(
          {{"rank", rank + 37 * (luck - number - 1)}, {"time", now - i * 7 * vyn::OneDaySec}});
      fights.add({{"enemy_name", neighbour(luck)["player_name"]},
                  {"is_win", luck % 3 != 0},
                  {"time", now - i * vyn::OneDaySec}});
    }
    reply.set(arena + "_performance", weeks);
    reply.set(arena + "_records", arena == "region_arena" ? Value{{"records", fights}} : fights);
  }
  return reply;
}

Value::List bestCommentsOf(const Value& card) {
  Value::List best = card["comments"].items();
  auto praises = [](const Value& comment) { return comment["praise_num"].toInt(); };
  std::erase_if(best, [&](const Value& comment) { return praises(comment) < praisesOfBest; });
  std::ranges::stable_sort(best, std::greater(), praises);
  best.resize(std::min(best.size(), maxBestComments));
  return best;
}

Value sliceOf(const Value& list, const Value& start, int count) {
  Value slice = Value::list();
  for (int place = std::max(start.toInt(), 0); place < std::ssize(list) && count-- > 0; ++place) {
    slice.add(list[place]);
  }
  return slice;
}

// The best comments are among the ordinary ones too, and take places of their own.
Value cardSpacePage(const Value& card) {
  const Value::List best = bestCommentsOf(card);
  return {{"best_comments", best},
          {"comment_list",
           sliceOf(card["comments"], 0, vyn::tables::misc->personCommentEveryPageMsgNum)},
          {"comment_num", card["comments"].size() + best.size()}};
}

void requireShownPage(const Value& player, const Value& id, int page, int64_t now) {
  if (!isOwnCard(player, id) && holdsId(cardOf(player, id, now)["hide_types"], page)) {
    throw Refusal{pageIsHidden};
  }
}

std::string cardText(const Value& content) {
  const std::string text = vyn::trimString(content.text());
  if (vyn::utf8len(text) > vyn::maxCardTextLength) throw Refusal{notPossible};
  return text;
}

std::vector<int> fewNumbers(const Value& list, size_t max) {
  std::vector<int> numbers;
  for (int number : list.integers()) {
    if (!holdsId(numbers, number)) numbers.push_back(number);
    if (numbers.size() > max) throw Refusal{notPossible};
  }
  return numbers;
}

}  // namespace

ANSWER(mid::GET_PLAYER_CARD_INFO) {
  const Value& id = request["to_player_id"];
  const int page = request["sub_type"].toInt(CardPage::MAIN);
  if (page == CardPage::MAIN) return cardMainPage(player, id, world.now());
  requireShownPage(player, id, page, world.now());
  return page == CardPage::SPACE ? cardSpacePage(cardOf(player, id, world.now()))
                                 : cardArenaPage(player, id, page, world.now());
}

ANSWER(mid::GET_SHOWCASE_DETAIL) {
  const Value shown = cardMainPage(player, request["to_player_id"], world.now())["show_case"];
  if (const Value& hero = shown[request["index"].toInt() - 1]) return hero;
  throw Refusal{notPossible};
}

// -- The player's own

ANSWER(mid::MODIFY_SHOW_CASE) {
  const std::vector<int> ids = fewNumbers(request["ids"], vyn::maxShowCaseHeroes);
  for (int id : ids) heroOf(player, id);
  ownCard(player, world.now()).set("show_case", ids);
  return cardMainPage(player, player["player_id"], world.now());
}

ANSWER(mid::GET_ALL_SHOW_TYPE_INFOS) {
  return {{"all_show_types", allCardWords(player["heros"], player["friends"].size())}};
}

ANSWER(mid::MODIFY_SHOW_TYPES) {
  const std::vector<int> types = fewNumbers(request["show_types"], vyn::maxShowTypes);
  ownCard(player, world.now()).set("show_types", types);
  return cardMainPage(player, player["player_id"], world.now());
}

ANSWER(mid::MODIFY_INTRO) {
  const std::string intro = cardText(request["content"]);
  ownCard(player, world.now()).set("intro", intro);
  return {{"intro", intro}};
}

ANSWER(mid::HIDE_SUB_TYPE) {
  const std::vector<int> pages = fewNumbers(request["sub_types"], 3);
  ownCard(player, world.now()).set("hide_types", pages);
  return {{"hide_types", pages}};
}

// The picture is kept under its MD5 sum, where clients fetch their downloads.
ANSWER(mid::UPLOAD_SPACE_AVATAR) {
  const std::string_view picture = request[request["form_name"].text()].view();
  const std::string md5 = engine::md5(picture), path = "space_avatar_" + md5 + ".png";
  const std::string& folder = world.settings().downloads;
  if (picture.empty() || request["md5_code"].view() != md5 || folder.empty() ||
      !engine::writeFile(folder + "/" + path, picture)) {
    throw Refusal{notPossible};
  }
  ownCard(player, world.now()).set("avatar_file_path", path).set("avatar_md5_code", md5);
  return {{"avatar_file_path", path}, {"avatar_md5_code", md5}};
}

// -- Praise and comments

ANSWER(mid::PLAYER_CARD_ADD_PRAISE) {
  const Value self = player["player_id"];
  if (isOwnCard(player, request["to_player_id"])) throw Refusal{notPossible};
  Value& praise = keptCard(player, request["to_player_id"], world.now()).edit("praise");
  if (holdsId(praise, self)) throw Refusal{alreadyPraised};
  const size_t count = praise.add(self).size();
  // One good turn deserves another.
  Value& own = ownCard(player, world.now()).edit("praise");
  if (!holdsId(own, request["to_player_id"])) own.add(request["to_player_id"].integer());
  return {{"praise_num", count}, {"is_has_praise", 1}};
}

ANSWER(mid::GET_PRAISE_LIST) {
  const Value ids = cardOf(player, player["player_id"], world.now())["praise"];
  return {
      {"praise_list",
       peopleOf(player, sliceOf(ids, request["start"], request["offset"].toInt()), world.now())},
      {"total_num", ids.size()}};
}

ANSWER(mid::GET_COMMENT_LIST) {
  requireShownPage(player, request["to_player_id"], CardPage::SPACE, world.now());
  const Value comments = cardOf(player, request["to_player_id"], world.now())["comments"];
  return {{"comment_list", sliceOf(comments, request["start"], request["offset"].toInt())}};
}

ANSWER(mid::ADD_COMMENT) {
  requireShownPage(player, request["to_player_id"], CardPage::SPACE, world.now());
  const std::string text = cardText(request["content"]);
  if (text.empty()) throw Refusal{notPossible};
  const Value writer = asOthersSee(player);
  Value& card = keptCard(player, request["to_player_id"], world.now());
  addCardComment(card, writer, text, 0, world.now());
  return cardSpacePage(card);
}

ANSWER(mid::ADD_COMMENT_PRAISE) {
  Value& card = keptCard(player, request["to_player_id"], world.now());
  const size_t place = placeIn(card["comments"], "comment_id", request["comment_id"]);
  if (place == card["comments"].size()) throw Refusal{notPossible};
  Value& comment = card.edit("comments").edit(place);
  if (comment["is_has_praise"]) throw Refusal{alreadyPraised};
  earn(comment.set("is_has_praise", 1), "praise_num", 1);
  return {{"comment_info", comment}, {"best_comments", bestCommentsOf(card)}};
}

// Deletes any comment on the player's own card, and elsewhere only the player's own comments.
ANSWER(mid::DEL_COMMENT) {
  const Value cards = player["cards"];
  for (const auto& [key, card] : cards.fields()) {
    const size_t place = placeIn(card["comments"], "comment_id", request["comment_id"]);
    const Value& comment = card["comments"][place];
    if (!comment || (key != "own" && !isOwnCard(player, comment["player_info"]["player_id"])))
      continue;
    player.edit("cards").edit(key).edit("comments").remove(place);
    return Value::record();
  }
  throw Refusal{notPossible};
}

VETERAN(card, Features) {
  Value card{{"id", 1},
             {"intro", "I have lit every lamp at least once."},
             {"show_case", Value::list({1, 2, 3, 4, 5})},
             {"show_types", Value::list({HeroCount, StarCount, FriendCount})}};
  for (int number = 1; number <= 12; ++number)
    card.edit("praise").add(neighbour(number)["player_id"]);
  addGreetings(card, 1, 13, world.now());
  player.edit("cards").set("own", card);
}

}  // namespace server
