#include "game/state/attributes/album.h"

#include "base/tables/hero_ids.h"
#include "game/state/attributes/album_tables.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Album)

namespace {

const Registered<OnPlayerRecord> albumWithRecord{
    {[](const Value&) { model<Album>().getAlbumAttrInfo(); }}};

int albumPageOf(const Hero& hero) { return getOriginHeroId(hero.getTableID()); }

bool reachesNextStage(const std::vector<int>& stages, int claimed, int reached) {
  return claimed < static_cast<int>(stages.size()) && reached >= nth(stages, claimed + 1);
}

}  // namespace

void Album::getAlbumAttrInfo(Done done) {
  ask(mid::ALBUM_SPECIAL_COLLECT_INFO)
      .quiet()
      .onOk([this](const Value& reply) {
        albumSpecialCollect = reply["is_award"].integers();
        calculateWhiteAlbumAttr();
        checkAlbumRedPoint();
      })
      .then(done);
}

void AlbumBonus::addPage(int tableID, int qualityStage, int starStage) {
  const AlbumNormalCollectTable& pages = *tables::albumNormalCollectTable;
  const int page = getOriginHeroId(tableID);
  add(pages.attrType(page), nth(pages.qualityAttr(page), qualityStage));
  add(pages.attrType(page), nth(pages.starAttr(page), starStage));
}

void AlbumBonus::addSet(int set) {
  const AlbumSpecialCollectTable& sets = *tables::albumSpecialCollectTable;
  if (sets.type(set) == sets.givesAttribute) add(sets.reward(set), sets.num(set));
}

void Album::calculateWhiteAlbumAttr() {
  albumAttr_ = {};
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    albumAttr_.addPage(hero->getTableID(), hero->collectQualityStage, hero->collectStarStage);
  }

  albumSpecialCollectedNum = 0;
  for (int set = 1; set <= std::ssize(albumSpecialCollect); ++set) {
    if (nth(albumSpecialCollect, set) != 1) continue;
    albumAttr_.addSet(set);
    ++albumSpecialCollectedNum;
  }
}

// -- Red marks

void Album::checkAlbumRedPoint() {
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) heroMap_.insert(albumPageOf(*hero));
  checkAlbumNormal();
  checkAlbumSpecial();
  albumRedPointEvent();
  changed();
}

void Album::checkAlbumNormal() {
  albumNormalRedP = false;
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) checkSingleHeroAlbumNormal(*hero);
}

void Album::checkSingleHeroAlbumNormal(const Hero& hero) {
  const AlbumNormalCollectTable& pages = *tables::albumNormalCollectTable;
  const int page = albumPageOf(hero);
  if (albumNormalRedP || pages.attrType(page) == 0) return;
  albumNormalRedP =
      reachesNextStage(pages.qualityStages(page), hero.collectQualityStage, hero.getColor()) ||
      reachesNextStage(pages.starStages(page), hero.collectStarStage, hero.getStar());
}

void Album::checkAlbumSpecial() {
  albumSpecialRedP = false;
  for (int set = 1; set <= std::ssize(albumSpecialCollect); ++set) {
    if (nth(albumSpecialCollect, set) != 0 || albumSpecialCanCollect.contains(set)) continue;
    const bool isWhole = std::ranges::all_of(tables::albumSpecialCollectTable->partnerId(set),
                                             [this](int hero) { return heroMap_.contains(hero); });
    if (!isWhole) continue;
    albumSpecialCanCollect.insert(set);
    albumSpecialRedP = true;
  }
}

void Album::albumRedPointEvent() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::WHITE_ALBUM}});
}

void Album::onHeroAdded(const Hero& hero) {
  heroMap_.insert(albumPageOf(hero));
  checkSingleHeroAlbumNormal(hero);
  checkAlbumSpecial();
  albumRedPointEvent();
}

}  // namespace vyn
