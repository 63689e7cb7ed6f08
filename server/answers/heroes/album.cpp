#include "game/heroes/library/album_claims.h"
#include "game/state/attributes/album_tables.h"
#include "names/mid.h"
#include "server/growth.h"

namespace server {
using vyn::mid;

namespace {

Value claimPage(Value& player, const Value& partnerID) {
  const Ref<Hero> hero = loadHero(player, partnerID);
  if (!vyn::canClaimAlbumPage(*hero)) throw Refusal{notPossible};
  const auto [quality, star] =
      vyn::albumStagesReached(hero->getFirstTableID(), hero->getColor(), hero->getStar());
  heroOf(player, partnerID).set("collect_quality_stage", quality).set("collect_star_stage", star);
  return {{"collect_quality_stage", quality}, {"collect_star_stage", star}};
}

Value claimSet(Value& player, World& world, int set) {
  const vyn::AlbumSpecialCollectTable& sets = *vyn::tables::albumSpecialCollectTable;
  const std::string key = std::to_string(set);
  auto isOwned = [&player](int hero) { return ownsHero(player, hero); };
  if (!sets.has(set) || player["album_sets"][key].toInt() == 1 ||
      !std::ranges::all_of(sets.partnerId(set), isOwned)) {
    throw Refusal{notPossible};
  }
  player.edit("album_sets").set(key, 1);
  Value reply = world.replyForLogin(mid::ALBUM_SPECIAL_COLLECT_INFO);
  if (sets.type(set) == sets.givesAttribute) return reply;
  const Gift prize{sets.reward(set), static_cast<int64_t>(sets.num(set))};
  return reply.set("awards", grant(player, {prize}));
}

}  // namespace

// The stages of the hero `partner_id`, or the set `collect_id`.
ANSWER(mid::ALBUM_PARTNER_UNLOCK) {
  return request.has("collect_id") ? claimSet(player, world, request["collect_id"].toInt())
                                   : claimPage(player, request["partner_id"]);
}

}  // namespace server
