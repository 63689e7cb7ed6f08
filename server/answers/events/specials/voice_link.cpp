#include "base/tables/misc.h"
#include "game/events/specials/voice_link/cv_link.h"
#include "game/events/specials/voice_link/voice_tables.h"
#include "names/Activities.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"
#include "server/crowd.h"
#include "server/web_pages.h"

// Whose Voice Is It? The date says which heroes speak, so all players hear the same ones.
namespace server {
namespace {

using vyn::Activities, vyn::CvLink, vyn::mid;

const vyn::ActivityCvLinkTable& voices() { return *vyn::tables::activityCvLink; }

std::vector<int> heroesOf(int64_t day) {
  std::vector<int> heroes = voices().ids();
  std::ranges::sort(heroes, {},
                    [day](int hero) { return mixed(static_cast<uint64_t>(day), hero); });
  heroes.resize(std::min<size_t>(heroes.size(), CvLink::heroesADay));
  return heroes;
}

void beginDay(Value& details, const Value&, World& world) {
  details.set(
      "base_info",
      {{"daily_ids", heroesOf(dayOf(world.now()))}, {"is_daily_answer", 0}, {"record", ""}});
}

const char* const pageOfActors = "/voices";

const Registered<ServedActivity> voicesOfTheDay{
    {.id = Activities::CvLink,
     .begin = [](const Value& player, World& world) -> Value {
       Value details = Value::record();
       beginDay(details, player, world);
       return details;
     },
     .newDay = beginDay,
     .tell = [](Value& details, const Value&,
                World& world) { details.set("url", world.settings().address + pageOfActors); }}};

// Who speaks for whom, for those who want to peek.
const Registered<WebPage> actors{
    {.path = pageOfActors, .html = [](World&) {
       std::string rows;
       for (int hero : voices().ids()) {
         rows += "<tr><td>" + voices().name(hero) + "<td>" + voices().cv(hero);
       }
       return "<!doctype html><title>Whose Voice Is It?</title><style>body{font:20px sans-serif;"
              "max-width:30em;margin:2em auto}td{padding:.3em 2em .3em 0}</style>"
              "<h1>The voices of Lanternreach</h1><table>" +
              rows + "</table>";
     }}};

// Whether these are the names of the heroes' actors, in any order.
bool areCards(std::vector<std::string> names, const std::vector<int>& heroes) {
  std::vector<std::string> cards;
  for (int hero : heroes) cards.push_back(voices().cv(hero));
  std::ranges::sort(names);
  std::ranges::sort(cards);
  return names == cards;
}

}  // namespace

ANSWER(mid::CV_LINK_ANSWER) {
  Value& info = playableDetails(world, Activities::CvLink).edit("base_info");
  const CvLink::Answer given{request["ids"].integers(), request["names"].texts()};
  if (info["is_daily_answer"].toInt() != 0 || given.ids != info["daily_ids"].integers() ||
      !areCards(given.names, given.ids)) {
    throw Refusal{notPossible};
  }
  info.set("is_daily_answer", 1)
      .set("record", engine::toJson({{"ids", given.ids}, {"names", given.names}}));
  const Value told = info;
  const std::vector<int> gifts = vyn::tables::misc->getValue("activity_cv_link_gifts").integers();
  Value awards = grantGift(player, vyn::nth(gifts, 1));
  if (given.rightOnes() >= CvLink::rightForPrize) {
    for (const Value& prize : grantGift(player, vyn::nth(gifts, 2))) awards.add(prize);
  }
  return {{"base_info", told}, {"awards", awards}};
}

}  // namespace server
