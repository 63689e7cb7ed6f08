#include "game/state/hero/own_heroes.h"

#include <algorithm>

#include "base/console.h"
#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/requests/push.h"
#include "base/requests/reply_extras.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/text.h"
#include "game/state/attributes/album.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/self_player.h"
#include "names/FunctionID.h"
#include "names/ScrollID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

const OnPush pets{Push::LoginPart, mid::PETS_GET,
                  [](const Value& reply) { selfPlayer().applyPets(reply); }};

const OnPush heroes{Push::LoginPart, mid::LOAD_HEROS, [](const Value& reply) {
                      selfPlayer().applyHeros(reply, selfPlayer().conquerLev);
                    }};

const ReplyExtra awakenings{"twice_awake_stage_", [](const Value& news) {
                              Ref<Hero> hero =
                                  selfPlayer().getHeroByTableID(news["table_id"].toInt());
                              if (hero && news.has("stage"))
                                hero->setAwakeTwiceStage(news["stage"].toInt());
                            }};

// The first element that passes the test; empty if there is none.
template <class T, class Test>
Ref<T> first(const std::vector<Ref<T>>& units, Test test) {
  auto place = std::ranges::find_if(units, test);
  return place == units.end() ? Ref<T>() : *place;
}

auto hasTableID(int tableID) {
  return [tableID](const Ref<Unit>& unit) { return unit->getTableID() == tableID; };
}

// Also matches the form that it awakens to.
auto hasTableIDIgnoringAwaken(int tableID) {
  return [tableID, awakened = tables::hero->afterAwaken(tableID)](const Ref<Unit>& unit) {
    return unit->getTableID() == tableID || (awakened != 0 && unit->getTableID() == awakened);
  };
}

}  // namespace

void OwnHeroes::onRegister() {
  registerEvent(event::HERO_UPDATE,
                [this](const Event& event) { heroUpdateEvent_(event.params()); });
  registerEvent(event::RELOAD, [this](const Event& event) {
    if (event.params()["friend_list"].integer() != 1) return;
    console("SelfPlayer:reloadEvent_");
    friendRepHerosOnce_.forget();
  });
}

// -- Looking heroes up

Ref<Hero> OwnHeroes::getHeroByTableID(int tableID) const {
  return first(heros_, hasTableID(tableID));
}

Ref<Hero> OwnHeroes::getHeroIgnoreAwaken(int tableID) const {
  return first(heros_, hasTableIDIgnoringAwaken(tableID));
}

std::vector<Ref<Hero>> OwnHeroes::getHerosByHeroIDs(const Value& ids) const {
  std::vector<Ref<Hero>> heroes;
  for (int id : ids.isText() ? splitToNumber(ids.text(), '|') : ids.integers()) {
    if (Ref<Hero> hero = getHero(id)) heroes.push_back(hero);
  }
  return heroes;
}

std::vector<Ref<Hero>> OwnHeroes::getBattleHeros() const {
  std::vector<Ref<Hero>> heroes = heros_;
  std::erase_if(heroes, [](const Ref<Hero>& hero) { return hero->canBattle() != 1; });
  return heroes;
}

Ref<Hero> OwnHeroes::getBoardHero() const {
  return first(heros_, [](const Ref<Hero>& hero) { return hero->isBoardHero(); });
}

bool OwnHeroes::hasSkin(int skinItem) const {
  return hasSkinOfModel(skinItem, tables::item->skinModel(skinItem));
}

bool OwnHeroes::isHaveSkin(int skinItem) const {
  return hasSkinOfModel(skinItem, tables::skinSkill->getModelID(skinItem));
}

bool OwnHeroes::hasSkinOfModel(int skinItem, int modelID) const {
  if (itemCount(skinItem) > 0) return true;
  Ref<Hero> hero = getHeroIgnoreAwaken(tables::item->skinPartner(skinItem));
  if (!hero) return false;
  const std::vector<int>& skins = hero->getSkinIds();
  return isInTable(skins, modelID);
}

bool OwnHeroes::checkSuperPartnerRedMark() const {
  if (!selfPlayer().isFuncOpen(FunctionID::ID_SUPER_PARTNER)) return false;
  return std::ranges::any_of(tables::hero->getSuperHeros(), [this](int superHero) {
    if (getHeroByTableID(superHero)) return false;
    bool hasAllStars = false;
    for (int material : tables::hero->materialHero(superHero)) {
      const Ref<Hero> hero = getHeroIgnoreAwaken(material);
      if (!hero) return false;
      hasAllStars |= hero->getStar() == MAX_STAR_LEVEL;
    }
    return hasAllStars;
  });
}

// -- Changing them

void OwnHeroes::addHero(const Ref<Hero>& hero) {
  hero->setPlayerID(playerID);
  if (!herosLoaded_) return;  // it will come with the others
  hero->setConquerSchoolLev(selfPlayer().conquerLev);
  heros_.push_back(hero);
  newHeroIDs_.insert(hero->getHeroID());
  model<Album>().onHeroAdded(*hero);
  dispatchEvent(event::HERO_ADDED, {{"params", hero}});
}

Ref<Hero> OwnHeroes::addHeroWithHeroInfo(const Value& record) {
  Ref<Hero> hero = Hero::from(record);
  addHero(hero);
  return hero;
}

void OwnHeroes::updateHero(const Ref<Hero>& hero) {
  hero->setPlayerID(playerID);
  for (Ref<Hero>& held : heros_) {
    if (held->getHeroID() != hero->getHeroID()) continue;
    hero->slots = held->slots;
    held = hero;
    return;
  }
  addHero(hero);
}

void OwnHeroes::deleteHero(int64_t heroID) { std::erase(heros_, getHeroByID(heroID)); }

void OwnHeroes::heroUpdateEvent_(const Value& reply, bool silent) {
  const Value& record = reply.has("partner_id") ? reply
                        : reply.has("partner")  ? reply["partner"]
                                                : reply["partner_info"];
  if (record) updateHero(Hero::from(record));
  if (!silent) dispatchEvent(event::HERO_UPDATE_COMPLETE);
}

void OwnHeroes::updateRepHero(int64_t heroID) {
  for (const Ref<Hero>& hero : heros_) hero->setIsRep(hero->getHeroID() == heroID);
}

void OwnHeroes::reSetAllHeroBoardInfo() {
  for (const Ref<Hero>& hero : heros_) hero->setIsBoardHero(0);
}

// -- Pets

// A pet that is known stays the same object: an open window may hold it.
void OwnHeroes::applyPets(const Value& reply) {
  std::vector<Ref<Pet>> pets;
  for (const Value& record : reply["pets"]) {
    Ref<Pet> pet = getPetByID(record["pet_id"].integer());
    if (!pet) pet = make<Pet>();
    pet->populate(record);
    pet->setPlayerID(playerID);
    pets.push_back(pet);
  }
  collectedPets = std::move(pets);
}

Ref<Pet> OwnHeroes::getPetByID(int64_t petID) const {
  return first(collectedPets, [petID](const Ref<Pet>& pet) { return pet->getPetID() == petID; });
}

Ref<Pet> OwnHeroes::getPetByTableID(int tableID) const {
  return first(collectedPets, hasTableID(tableID));
}

Ref<Pet> OwnHeroes::getPetIgnoreAwaken(int tableID) const {
  return first(collectedPets, hasTableIDIgnoringAwaken(tableID));
}

// -- Small collections

// The counts are the reply's fields whose names are numbers.
LoadOnce OwnHeroes::loadInto(Counts& counts, int mid) {
  return {*this, mid, [&counts, mid](const Value& reply) {
            counts.clear();
            for (const auto& [name, count] : reply.fields()) {
              int id = Value(name).toInt();
              if (id > 0) counts[id] = count.integer();
            }
            if (mid == mid::LOAD_SCROLLS) {
              // These numbers stand for ways to summon, not for scrolls.
              for (int id : {ScrollID::CRYSTAL, ScrollID::SOCIAL, ScrollID::HERO_PIECE,
                             ScrollID::WISH, ScrollID::MARKET}) {
                counts.erase(id);
              }
            }
          }};
}

void OwnHeroes::change(const LoadOnce& once, Counts& counts, int id, int64_t amount) {
  if (!once.isLoaded()) return;
  counts[id] += amount;
  if (counts[id] <= 0) counts.erase(id);
}

void OwnHeroes::applyFriendRepHeros(const Value& reply) {
  friendRepHeros_.clear();
  for (const Value& record : reply["list"]) {
    auto hero = make<RepHero>();
    hero->populate(record);
    friendRepHeros_.push_back(hero);
  }
}

Ref<RepHero> OwnHeroes::getFriendRepHeroByID(int64_t playerID) const {
  return first(friendRepHeros_,
               [playerID](const Ref<RepHero>& hero) { return hero->getPlayerID() == playerID; });
}

void OwnHeroes::removeFriendRepHero(int64_t playerID) {
  std::erase_if(friendRepHeros_,
                [playerID](const Ref<RepHero>& hero) { return hero->getPlayerID() == playerID; });
}

}  // namespace vyn
