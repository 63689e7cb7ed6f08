#include "game/guide/guided_heroes.h"
#include "names/GuideStoryType.h"
#include "names/SummonType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

// A fresh record is past the opening. PREPARATION(first_start) sets it back to before.
INITIAL_VALUE("guide_id") { return vyn::GuideStoryType::GUIDE_END; }
INITIAL_VALUE("story_id") { return 10000; }
INITIAL_VALUE("story_state") { return 2; }

// The guide introduces two heroes, and each lantern's first summon brings one whom it needs later.
PREPARATION(first_start) {
  player.set("guide_id", 0).set("story_id", 0).set("story_state", 0).set("player_name", "");
  player.set("heros", Value::list()).set("last_hero", 0);
  for (int hero : {vyn::firstHeroID, vyn::secondHeroID}) grantHero(player, hero);
  player.set("first_calls", {{std::to_string(vyn::SummonType::Mana), 10001002},
                             {std::to_string(vyn::SummonType::Crystal), vyn::heroOfSecondFightID}});
}

// Nobody becomes a beginner again: such a client has lost its player's record.
ANSWER(mid::SAVE_STORY) {
  const int64_t reached = player["guide_id"].integer(), told = request["guide_id"].integer();
  if (told < std::min<int64_t>(reached, vyn::GuideStoryType::GUIDE_END)) return Value::record();
  for (const char* field : {"story_id", "story_state", "guide_id"}) {
    player.set(field, request[field].integer());
  }
  return Value::record();
}

// The guide of a single window was played to its end, so there is none to return to.
ANSWER(mid::SET_PLAYER_GUIDE_FUNCTION) {
  player.edit("guide_function_ids").set(request["guide_function_id"].text(), 1);
  player.set("guide_return_id", 0);
  return {{"guide_function_ids", player["guide_function_ids"]}, {"guide_return_id", 0}};
}

ANSWER(mid::SET_PLAYER_RETURN_ID) {
  player.set("guide_return_id", request["guide_return_id"].integer());
  return {{"guide_return_id", player["guide_return_id"]}};
}

// Here everybody is introduced to the heroes whom they meet in battle.
ANSWER(mid::GET_PLAYER_GROUP_BY_KEY) { return request["unique_key"].view() == "N7GSO" ? "B" : "A"; }

}  // namespace server
