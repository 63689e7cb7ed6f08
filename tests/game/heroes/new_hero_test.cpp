#include <gtest/gtest.h>

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/heroes/summon/summon_tables.h"
#include "game/state/attributes/album_tables.h"
#include "game/state/player/avatar_table.h"

namespace vyn {
namespace {

class NewHero : public testing::Test {
 protected:
  NewHero() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~NewHero() override { engine::endRun(); }
};

// Names what was forgotten when one was added.
TEST_F(NewHero, HasAllThatHeroesHave) {
  const int errors = engine::errorCount();
  const HeroTable& heroes = *tables::hero;
  std::vector<int> ids = heroes.getAllHeroes();
  EXPECT_GT(ids.size(), 12);
  ids.insert(ids.end(), heroes.getPetsIgnoreShow().begin(), heroes.getPetsIgnoreShow().end());
  for (int id : ids) {
    SCOPED_TRACE(heroes.name(id) + " " + std::to_string(id));
    EXPECT_TRUE(tables::model->has(heroes.modelID(id))) << "no model";
    EXPECT_TRUE(tables::item->has(heroes.stoneID(id))) << "no pieces";
    EXPECT_GT(heroes.getInitialAttr(id, AttributeType::HP), 0) << "no HP";
    for (int slot = 0; slot < 5; ++slot) {
      for (int skill : heroes.getSkillTable(id, slot)) {
        EXPECT_TRUE(tables::skill->has(skill)) << "no skill " << skill;
      }
    }
    for (const auto& [color, items] : heroes.equipList(id)) {
      for (int item : items) EXPECT_TRUE(tables::item->has(item)) << "no gear " << item;
    }
  }

  std::set<int> given;
  for (int gift : tables::gift->ids()) {
    given.insert(tables::gift->items(gift).begin(), tables::gift->items(gift).end());
  }
  for (int id : heroes.getOriginHeroIds()) {
    SCOPED_TRACE(heroes.name(id) + " " + std::to_string(id));
    EXPECT_EQ(heroes.equipList(id).size(), MAX_HERO_COLOR) << "no gear in some colour";
    EXPECT_TRUE(tables::albumNormalCollectTable->has(id)) << "no page in the album";
    EXPECT_NE(tables::avatar->rowOfIcon(heroes.modelID(id)), heroes.modelID(id)) << "no avatar";
    const bool isSummoned = std::ranges::any_of(tables::summonListShow->ids(), [&](int pool) {
      return isInTable(tables::summonListShow->herolist(pool), id);
    });
    EXPECT_TRUE(isSummoned || given.contains(heroes.stoneID(id)))
        << "players have no way to get it";
  }
  EXPECT_EQ(engine::errorCount(), errors);
}

}  // namespace
}  // namespace vyn
