#include "game/heroes/library/album_claims.h"

#include "game/state/attributes/album.h"
#include "game/state/attributes/album_tables.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

void recountAlbum() {
  model<Album>().calculateWhiteAlbumAttr();
  model<Album>().checkAlbumRedPoint();
}

}  // namespace

AlbumStages albumStagesReached(int page, int color, int star) {
  auto reached = [](const std::vector<int>& stages, int has) {
    return static_cast<int>(std::ranges::count_if(stages, [has](int need) { return need <= has; }));
  };
  const AlbumNormalCollectTable& pages = *tables::albumNormalCollectTable;
  return {reached(pages.qualityStages(page), color), reached(pages.starStages(page), star)};
}

bool canClaimAlbumPage(const Hero& hero) {
  const auto [quality, star] =
      albumStagesReached(hero.getFirstTableID(), hero.getColor(), hero.getStar());
  return hero.isCollected() && (quality > hero.collectQualityStage || star > hero.collectStarStage);
}

void claimAlbumPage(const Ref<Hero>& hero, Done done) {
  Ask(model<Album>(), mid::ALBUM_PARTNER_UNLOCK, {{"partner_id", hero->getHeroID()}})
      .onOk([hero](const Value& reply) {
        update(hero->collectQualityStage, reply["collect_quality_stage"]);
        update(hero->collectStarStage, reply["collect_star_stage"]);
        recountAlbum();
      })
      .then(done);
}

int albumSetOwned(int set) {
  return static_cast<int>(std::ranges::count_if(
      tables::albumSpecialCollectTable->partnerId(set),
      [](int hero) { return static_cast<bool>(selfPlayer().getHeroIgnoreAwaken(hero)); }));
}

bool canClaimAlbumSet(int set) {
  return nth(model<Album>().albumSpecialCollect, set) == 0 &&
         albumSetOwned(set) == std::ssize(tables::albumSpecialCollectTable->partnerId(set));
}

void claimAlbumSet(int set, Done done) {
  Ask(model<Album>(), mid::ALBUM_PARTNER_UNLOCK, {{"collect_id", set}})
      .grant("awards")
      .onOk([](const Value& reply) {
        update(model<Album>().albumSpecialCollect, reply["is_award"]);
        recountAlbum();
      })
      .then(done);
}

}  // namespace vyn
