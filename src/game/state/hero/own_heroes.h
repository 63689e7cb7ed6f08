#pragma once

#include <set>

#include "base/requests/load_once.h"
#include "game/state/hero/pet.h"
#include "game/state/player/player.h"
#include "names/mid.h"

namespace vyn {

// The local player's heroes and pets, and the small collections that go with them. It is a part of
// SelfPlayer. Code that requests a change of the heroes from the server makes the same change here.
class OwnHeroes : public Player {
 public:
  void onRegister() override;

  // -- Looking heroes up. Empty when there is none.

  Ref<Hero> getHero(int64_t heroID) const { return getHeroByID(heroID); }
  Ref<Hero> getHeroByTableID(int tableID) const;
  Ref<Hero> getHeroIgnoreAwaken(int tableID) const;  // also in its awakened form
  // The ids come as a list or as "5|9|12"; those that the player doesn't have are left out.
  std::vector<Ref<Hero>> getHerosByHeroIDs(const Value& ids) const;
  std::vector<Ref<Hero>> getBattleHeros() const;  // who may join a fight
  Ref<Hero> getBoardHero() const;                 // who stands on the main scene's board

  // -- Changing them

  void addHero(const Ref<Hero>& hero);
  Ref<Hero> addHeroWithHeroInfo(const Value& record);
  void updateHero(const Ref<Hero>& hero);  // replaces the one with the same id
  void deleteHero(int64_t heroID);
  // From a reply that has a hero's record, or one in `partner` or `partner_info`.
  void heroUpdateEvent_(const Value& reply, bool silent = false);
  void updateRepHero(int64_t heroID);
  void reSetAllHeroBoardInfo();

  // Heroes that came while the game runs, until the player has looked at them.
  bool isNewHero(int64_t heroID) const { return newHeroIDs_.contains(heroID); }
  void deleteNewHero(int64_t heroID) { newHeroIDs_.erase(heroID); }

  // Whether the player has a skin, in the bag or on its hero. It is identified by its item.
  bool hasSkin(int skinItem) const;
  bool isHaveSkin(int skinItem) const;  // by the model that the table of skins names

  // All heroes that a new super hero is made of are there, and one of them has all its stars.
  bool checkSuperPartnerRedMark() const;

  // The heroes that are busy elsewhere. `done` is called only on success.
  void loadUsedPartners(Done done);
  std::vector<int> usedPartners;

  // -- Asking the server. The params name the hero by its partner_id. When a Hero sends one of
  // these for itself, it applies the changes in its callback.

  void stoneSummonHero(const Value& params, Done done = {});  // {table_id, stone, stone_num}
  void powerupHero(const Value& params, Done done = {});      // to the next colour
  void oneKeyPowerUp(const Value& params, Done done = {});    // the same, wearing all that it needs
  void oneKeyEquip(const Value& params, Done done = {});
  void evolveHero(const Value& params, Done done = {});  // a star for pieces; may name it as `hero`
  void awakeHero(const Value& params, Done done = {});   // for essences

  void buySkillPoint(Done done = {});  // `done` is called only on success
  // They take {skill_index} and {skill_colors, skill_counts}. Without these, they fail at once.
  void setSkillLevel(const Value& params, Done done = {});
  void setAllSkillLevel(const Value& params, Done done = {});

  void expandHeroSlots(const Value& params, Done done = {});
  void setRepHero(const Value& params, Done done = {});
  void setLockHero(const Value& params, Done done = {});  // {is_lock}
  void dismissHero(const Value& params, Done done = {});

  // -- Pets

  const std::vector<Ref<Pet>>& getPets() const { return collectedPets; }
  Ref<Pet> getPetByID(int64_t petID) const;
  Ref<Pet> getPetByTableID(int tableID) const;
  Ref<Pet> getPetIgnoreAwaken(int tableID) const;
  void addPet(const Ref<Pet>& pet) { collectedPets.push_back(pet); }
  void loadCollectedPets(Done done) { petsOnce_.load(done); }
  void applyPets(const Value& reply);
  std::vector<Ref<Pet>> collectedPets;

  // -- Small collections, loaded at first need: the count of each id

  void loadScrolls(Done done = {}) { scrollsOnce_.load(done); }
  void loadHeroPieces(Done done = {}) { heroPiecesOnce_.load(done); }
  void loadEssences(Done done = {}) { essencesOnce_.load(done); }
  const std::map<int, int64_t>& getScrolls() const { return scrolls_; }
  const std::map<int, int64_t>& getHeroPieces() const { return heroPieces_; }
  const std::map<int, int64_t>& getEssences() const { return essences_; }
  int getHeroPieceNum() const { return static_cast<int>(heroPieces_.size()); }
  // Does nothing before they are loaded.
  void changeScroll(int id, int64_t amount) { change(scrollsOnce_, scrolls_, id, amount); }
  void changeEssence(int id, int64_t amount) { change(essencesOnce_, essences_, id, amount); }

  // The heroes (table ids) that the player has ever had.
  void loadCollectedHeros(Done done = {}) { collectedOnce_.load(done); }
  int getCollectedHeroNum() const { return static_cast<int>(collectedHeros_.size()); }

  // Heroes that friends lend.
  void loadFriendRepHeros(Done done = {}) { friendRepHerosOnce_.load(done); }
  const std::vector<Ref<RepHero>>& getFriendRepHeros() const { return friendRepHeros_; }
  Ref<RepHero> getFriendRepHeroByID(int64_t playerID) const;
  void removeFriendRepHero(int64_t playerID);

 private:
  bool hasSkinOfModel(int skinItem, int modelID) const;

  using Counts = std::map<int, int64_t>;
  LoadOnce loadInto(Counts& counts, int mid);
  static void change(const LoadOnce& once, Counts& counts, int id, int64_t amount);
  void applyFriendRepHeros(const Value& reply);

  std::set<int64_t> newHeroIDs_;
  Counts scrolls_, heroPieces_, essences_;
  LoadOnce scrollsOnce_ = loadInto(scrolls_, mid::LOAD_SCROLLS);
  LoadOnce heroPiecesOnce_ = loadInto(heroPieces_, mid::LOAD_HERO_PIECES);
  LoadOnce essencesOnce_ = loadInto(essences_, mid::LOAD_ESSENCES);
  std::set<int> collectedHeros_;
  LoadOnce collectedOnce_{*this, mid::LOAD_COLLECTED_HEROS, [this](const Value& reply) {
                            std::vector<int> ids = reply["list"].integers();
                            collectedHeros_ = {ids.begin(), ids.end()};
                          }};
  LoadOnce petsOnce_{*this, mid::PETS_GET, [this](const Value& reply) { applyPets(reply); }};
  std::vector<Ref<RepHero>> friendRepHeros_;
  LoadOnce friendRepHerosOnce_{*this, mid::LOAD_FRIEND_REP_HEROS,
                               [this](const Value& reply) { applyFriendRepHeros(reply); }};
};

}  // namespace vyn
