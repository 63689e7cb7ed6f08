#include "game/ui/icons/hero_icon.h"

#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/team_strip.h"
#include "names/HeroClass.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

constexpr int wren = 10001001, awakenedWren = 11001001;

class HeroIconTest : public IconTest {
 protected:
  static Ref<Hero> hero(int tableID, int star, Value more = {}) {
    more.set("table_id", tableID).set("star", star);
    Ref<Hero> hero = make<Hero>();
    hero->populate(more);
    return hero;
  }
  static size_t shownStars(const Ref<Node>& card) {
    size_t shown = 0;
    for (int star = 1; star <= 5; ++star) {
      const Ref<Node> slot = card->find("card_star" + std::to_string(star));
      if (slot->visible()) ++shown;
    }
    return shown;
  }
};

TEST_F(HeroIconTest, WindowsFindFrameStarsAndHouse) {
  const Ref<Hero> own = hero(wren, 7, {{"house_table_id", 2}});
  for (auto draw :
       {static_cast<void (*)(const Unit&, Node&, const HeroIcon&)>(setAvatarBorder),
        static_cast<void (*)(const Unit&, Node&, const HeroIcon&)>(setAvatarBorderNewUI)}) {
    const Ref<Node> icon = slot();
    draw(*own, *icon, {});
    EXPECT_EQ(icon->childByName("border")->z(), 0);
    EXPECT_EQ(icon->childByName("house")->z(), 100);
    const Ref<Node> stars = icon->childByName("view");
    EXPECT_EQ(stars->children().size(), 2u);
    EXPECT_FLOAT_EQ(stars->scaleX(), 0.75);  // frames are 120 units wide
    const Ref<Node> plain = slot();
    draw(*own, *plain, {.star = 0, .hideHouse = true});
    EXPECT_FALSE(plain->childByName("house"));
    EXPECT_TRUE(plain->childByName("view")->children().empty());
  }
}

TEST_F(HeroIconTest, AHouseOfTheUsualKindIsNotShown) {
  const Ref<Node> icon = slot();
  setAvatarBorder(*hero(wren, 1, {{"house_table_id", 1}}), *icon);
  EXPECT_FALSE(icon->childByName("house"));
}

TEST_F(HeroIconTest, CardsHaveTwoFacesAndTheStarsOfTheirHero) {
  struct {
    int stars;
    bool hidden;
    size_t shown;
  } cases[] = {{0, false, 0}, {5, false, 5}, {7, false, 2}, {4, true, 0}};
  for (auto [stars, hidden, shown] : cases) {
    const Ref<Node> card = getHeroCard(*hero(wren, stars), {.hideStars = hidden});
    EXPECT_EQ(shownStars(card), shown);
    EXPECT_TRUE(card->find("cardFront")->visible());
    EXPECT_FALSE(card->find("cardBack")->visible());
    EXPECT_EQ(card->contentSize(), card->find("background")->contentSize());
  }
}

TEST_F(HeroIconTest, AHerosSignsAreThoseOfItsHouse) {
  struct {
    int tableID, heroClass;
    std::string sign;
  } cases[] = {{wren, HeroClass::WATER, "wei"},
               {10001002, HeroClass::WIND, "shu"},
               {10001003, HeroClass::FIRE, "wu"},
               {10001004, HeroClass::DEVIL, "qun"}};
  for (auto [tableID, heroClass, sign] : cases) {
    const Ref<Hero> one = hero(tableID, 1);
    EXPECT_EQ(one->getHeroClass(), heroClass);
    const std::string shown = "party_" + std::to_string(one->getFromType());
    for (const Ref<Node>& card : {getHeroCard(*one), getNewHeroCard(*one)}) {
      EXPECT_TRUE(shows(*card->find(shown), "windows/hero/icon_" + sign + ".png")) << sign;
    }
  }
}

TEST_F(HeroIconTest, TheLiveButtonNeedsACardThatCanMove) {
  auto live = [](const Ref<Hero>& hero, bool wanted) {
    return getNewHeroCard(*hero, {.showLive = wanted})->find("live")->visible();
  };
  EXPECT_TRUE(live(hero(wren, 1), true));
  EXPECT_FALSE(live(hero(wren, 1), false));
  EXPECT_FALSE(live(hero(10001002, 1), true));
  EXPECT_FALSE(isShowDynamicCard(*hero(wren, 1)));
  const Value on{{"unlocked_dynamic_card", "10001001"}, {"dynamic_card_state", "1"}};
  EXPECT_TRUE(isShowDynamicCard(*hero(wren, 1, on)));
  EXPECT_EQ(getTransparentCard(*hero(wren, 1, on), 1, 10001002).modelID, 10001002);
}

TEST_F(HeroIconTest, MarriedHeroesStandInAPinkFrame) {
  const Ref<Node> card = getNewHeroCard(*hero(wren, 3, {{"is_married", 1}}));
  EXPECT_TRUE(card->find("card_board_married")->visible());
  EXPECT_FALSE(card->find("card_border")->visible());
  EXPECT_TRUE(card->find("agile_pink")->visible());
  EXPECT_FALSE(card->find("agile")->visible());
}

TEST_F(HeroIconTest, StarsOfListsLieUnderTheOneToTheirLeft) {
  const Ref<Node> stars = createHeroStars(*hero(awakenedWren, 3));
  ASSERT_EQ(stars->children().size(), 3u);
  const Ref<Node> last = stars->children().front(), first = stars->children().back();
  EXPECT_EQ(first->position().x, 0);
  EXPECT_EQ(last->position().x, 40);
  EXPECT_EQ(stars->contentSize().width, first->contentSize().width + 40);
}

TEST_F(HeroIconTest, PetsHaveTheirStarsAroundTheRing) {
  Ref<Pet> pet = make<Pet>();
  pet->populate({{"table_id", 10003001}, {"star", 3}, {"color", 4}});
  const Ref<Node> icon = slot();
  setPetAvatar(*icon, pet);
  const std::vector<Ref<Node>>& children = icon->find("avatar")->children();
  ASSERT_EQ(children.size(), 5u);
  EXPECT_EQ(children[2]->position(), (Point{82, 24}));
  EXPECT_EQ(children[3]->position(), (Point{18, 24}));
  EXPECT_EQ(children[4]->position(), (Point{50, 10}));
  const Ref<Node> empty = slot();
  setPetAvatar(*empty, {});
  EXPECT_TRUE(empty->children().empty());

  const Ref<Node> row = slot();
  const std::vector<Ref<Hero>> heroes{hero(wren, 1), hero(10001002, 2)};
  auto petStandsAt = [&](TeamStrip::PetPlace place) {
    setTeam(*row, heroes, pet, {.petPlace = place, .cell = 90, .gap = 10});
    return row->find("layout")->parent()->position().x;
  };
  EXPECT_EQ(petStandsAt(TeamStrip::PetPlace::First), 0);
  EXPECT_EQ(petStandsAt(TeamStrip::PetPlace::NextToHeroes), 200);
  EXPECT_EQ(petStandsAt(TeamStrip::PetPlace::Last), 500);
}

TEST_F(HeroIconTest, WhatAHeroWearsChangesItsElementAndItsFrame) {
  EXPECT_EQ(hero(wren, 1)->getElementType(), 0);
  const Ref<Hero> core = hero(wren, 1, {{"element_equips", Value::list({5, 0, 0, 0})}});
  EXPECT_EQ(core->getElementType(), 1);
  EXPECT_TRUE(core->isActiveSP());
  EXPECT_FALSE(hero(10001002, 1, {{"element_equips", Value::list({5, 0, 0, 0})}})->isActiveSP());
  struct {
    std::vector<int> items;
    int level;
  } cases[] = {{{}, 0},
               {{50016701, 50016702}, 0},
               {{50016701, 50016702, 50016702}, 1},
               {{50016701, 50016702, 50016703}, 3}};
  for (const auto& [items, level] : cases) {
    EXPECT_EQ(hero(wren, 1, {{"inscript_items", items}})->getInscriptionKuangLevel(), level);
  }
}

TEST_F(HeroIconTest, TheTableIdSaysWhoIsASuperHeroAndWhoCanBeAwakenedTwice) {
  struct {
    int tableID;
    const char* frame;
  } cases[] = {{9001001, "windows/common/avatar_super.png"},
               {awakenedWren, "windows/common/avatar_awake_twice4.png"},
               {wren, "windows/common/avatar4.png"}};
  for (const auto& [tableID, frame] : cases) {
    const Ref<Node> icon = slot();
    setAvatarBorder(*hero(tableID, 5), *icon, {.color = 4, .awakeTwice = true});
    EXPECT_TRUE(shows(*icon, frame)) << frame;
  }
}

TEST_F(HeroIconTest, TheNewLookHasNoElementWithoutAColour) {
  const Ref<Node> plain = slot(), coloured = slot();
  setAvatarBorderNewUI(wren, *plain, {.element = 1});
  setAvatarBorderNewUI(wren, *coloured, {.color = 1, .element = 1});
  EXPECT_FALSE(shows(*plain, "windows/common/hero_common/small_element_1.png"));
  EXPECT_TRUE(shows(*coloured, "windows/common/hero_common/small_element_1.png"));
}

TEST_F(HeroIconTest, AReusedSlotLosesTheLastHerosRareMark) {
  const Ref<Node> place = slot(130, 240);
  place->add(slot(130, 240)).setName("card");
  place->add(make<Sprite>()).setName("rare_lev");
  setAvatarCard(*hero(wren, 1), *place);
  EXPECT_FALSE(place->find("rare_lev")->visible());
}

}  // namespace
}  // namespace vyn
