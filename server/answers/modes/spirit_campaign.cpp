#include "engine/core/random.h"
#include "game/state/hero/spirit_tables.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/fights.h"
#include "server/veteran.h"

// The stages in which spirit equipment is won. They open in the order of their rows.
namespace server {
using vyn::mid;

INITIAL_VALUE("spirit_stages_passed") { return 0; }

ANSWER(mid::HUNQI_START_GAME_GET_INFO) { return {{"auto_start_time", 0}, {"auto_times", 0}}; }

ANSWER(mid::HUNQI_GET_CAMPAIGN_INFO) { return {{"passed", player["spirit_stages_passed"]}}; }

// The first win brings all that it shows, and each later one a piece by chance.
ANSWER(mid::HUNQI_FIGHT_RESULT) {
  const vyn::SpiritCampaignTable& stages = *vyn::tables::spiritCampaign;
  const int stage = request["campaign_id"].toInt(), star = claimedStar(request["star"]);
  const int passed = player["spirit_stages_passed"].toInt();
  const auto place = std::ranges::find(stages.ids(), stage) - stages.ids().begin() + 1;
  if (!stages.has(stage) || place > passed + 1 || player["lev"].toInt() < stages.level(stage)) {
    throw Refusal{notPossible};
  }
  pay(player, "spirit_energy", star > 0 ? stages.winCostNum(stage) : stages.loseCostNum(stage));
  const Value team{{"formation", request["partner_ids"]}, {"pet_id", request["pet_id"]}};
  Value reply =
      settleFight(player, fightFromResult(player, {vyn::CampaignType::HUNQI, stage, team}), star);
  if (star == 0) return reply;

  std::vector<int> pieces = stages.initDisplay(stage);
  if (place > passed) {
    player.set("spirit_stages_passed", place);
  } else {
    pieces = stages.display(stage).integers();
    engine::dice().shuffle(pieces);
    pieces.resize(std::min<size_t>(pieces.size(), 1));
  }
  for (int piece : pieces) {
    grantSpirit(player, piece);
    reply.edit("spirit_items").add(player["spirits"][player["spirits"].size() - 1]);
  }
  return reply;
}

VETERAN(spirit_campaign, Features) { player.set("spirit_stages_passed", 2); }

}  // namespace server
