#pragma once

#include "base/windows/base_window.h"
#include "game/battle/team/battle_starter.h"
#include "game/battle/team/team_slots.h"
#include "game/battle/team/team_sources.h"
#include "game/state/hero/teams/saved_teams.h"

namespace vyn {

// Where the player puts together a team of up to five heroes and a pet: from their own, from what
// guild mates lend, or from a saved team. A separate screen derives from one of the two classes
// here and names the layout "windows/battle/select_team/main" (older) or
// "windows/battle/select_team_new/main" in its row. Modes that open "battle_select_team" see
// select_team_window.h.
//
// Its params, each of which may be missing:
//
//   type, campaignType, selectSpType   of SelectTeamType, CampaignType and SelectSpType
//   campaignID, battleID, star
//   selected, preHeros, prePet         the ids and heroes, and the pets, that it begins with
//   showEnemy, enemyHeroes, enemyPets  the last is one Pet
//   hide_counts                        1 hides that pet, 2 also the rearmost hero, and so on
//   isMercenary, allTeamHeros          see rentableHeros()
//   awards                             see initRegionHeros()
//   assistID, assistHeroID             which of a battle's two guests joins, and its table id
//   noPreset, banPet, bannedHeros      the last are table ids before awakening
//
// Heroes and pets are shared with the rest of the game, so nothing is noted on them here.
class BaseSelectTeamWindow : public BaseWindow, public BattleStarter {
 public:
  using Heroes = std::vector<Ref<Hero>>;
  using Pets = std::vector<Ref<Pet>>;

  void willOpen(const Value& params) override;
  void didOpen(const Value& params) override;
  void willClose(const Value& params) override;  // the question about a fee goes with the choice

  // The team, from the front to the rear.
  Heroes selectedHeros() const;
  Ref<Pet> selectedPet() const;   // empty for none
  int64_t selectedPetID() const;  // 0 for none
  // A team has one rented member at most.
  Ref<Hero> selectMerHero() const;
  Ref<Pet> selectMerPet() const;

 protected:
  enum class Look { Older, Newer };
  explicit BaseSelectTeamWindow(Look look = Look::Older);

  // -- What a mode may override, besides startBattle() and playGuide().

  // Called first, before the lists are made. An override calls this one first.
  virtual void readParams(const Value& params);

  // Who is listed, and in which order.
  virtual Heroes getHeros() const;
  virtual Pets getPets() const;
  virtual bool canHeroJoinBattle(const Hero& hero) const;  // the rules of one faction
  virtual bool canPetJoinBattle(const Pet&) const { return true; }
  virtual void sortTables(Heroes& heroes) const;
  // For events with long lists: heroes who can't join, or have fallen, come last.
  void sortByAvailability(Heroes& heroes) const;
  virtual bool isPet() const;
  virtual bool canRentHero() const { return isMercenary; }

  // How they are shown. A banned hero takes no taps; one that is not to be used is only marked.
  virtual bool isBanned(const Hero& hero) const;
  virtual bool checkHeroIsNotUse(const Hero&) const { return false; }
  virtual bool showHpBarIgnoreHealth() const;  // heroes who haven't fought have bars too
  virtual void updateHeroCell(LayoutHost& cell, const Hero& hero);  // in lists and saved teams
  virtual void updateHeroBottomCell(LayoutHost& slot, const Hero& hero);
  virtual void initPetCellStatus(LayoutHost&, const Pet&) {}  // of the player's own pets
  virtual void specialLayout();                               // the enemy
  virtual void initTextOfList();                              // see showLine()

  // Saved teams.
  virtual bool checkCanPresetTeam() const;
  virtual void updatePresetTeams(std::vector<SavedTeams::Team>& teams) const;
  virtual bool checkPresetTeamCanUse(const SavedTeams::Team& preset) const;  // says why not

  // The initial team: preHeros_ and prePet_, or else the one that was recorded. Loading stops at
  // the first hero who is refused.
  virtual bool checkCanLoadPreFormation() const { return false; }
  virtual bool checkPreHeroCanLoad(const Hero& hero) const;
  virtual void initPreHeros(bool hidden);
  virtual void initPrePets(bool hidden);

  // Taps on the list and on the slots. A check that refuses says why.
  virtual void beforeClickAvatar(const Ref<Hero>& hero) { clickAvatar(hero, false); }
  virtual bool checkClickAvatar(const Hero& hero) const;
  virtual bool checkClickNewAvatar(const Hero& hero) const;  // only for one who is to join
  virtual void clickAvatar(const Ref<Hero>& hero, bool noAnimation);
  virtual void clickBottomAvatar(const Ref<Hero>& hero);
  virtual void beforeClickPetAvatar(const Ref<Pet>& pet);
  virtual void updateScore();  // after every change of the team

  // Returns the screen's main button. A screen that only saves a team returns useOkButton(...).
  virtual Ref<Button> getBattleBtn();
  virtual bool checkCanStartBattle() const;
  virtual bool mayFightNow() const { return true; }  // says why not
  virtual void beforeStartBattle();                  // asks to confirm a rent first

  // -- What a mode may use

  // Shows "button_ok" in place of the battle button. It refuses an empty team.
  Ref<Button> useOkButton(std::function<void()> save);
  // Shows a line above the list, or none for an empty text. In the newer look it takes `height` off
  // the list.
  void showLine(const std::string& text, float height = 34);
  void reloadHeros();                    // rebuilds the hero lists
  void reserveRightMargin(float width);  // of the list, in the newer look
  int64_t teamForce() const;
  Ref<LayoutHost> initBottomCell(const Hero& hero);  // a slot's icon, with a hidden "hero_lock"
  Point slotPlace(size_t slot) const;                // in the node "slots", from 0
  // The hero's entry in heroStatus_, and the one that goes into the battle as healthStatus.
  const Value& getListStatus(const Hero& hero) const;
  Value healthStatusOf(const Hero& hero) const;
  bool checkHeroIsDead(const Hero& hero) const;
  bool checkHeroValid(const Hero& hero) const;  // no form of it is in the team

  void recordFormation() const;  // under the campaign type
  void loadPreFormation();
  struct BattleChoice {
    int battleID;
    bool isFirstFight;  // a stage may have a battle of its own until it is won
  };
  BattleChoice getBattleID() const;
  // Both choose the team to begin with, so they belong in readParams().
  void awakeMissionInit();
  bool checkIsAssistBattle();

  // Steps of the first guide, for playGuide().
  static void setIDBeforeGuideWnd();
  static void setIDAfterGuideWnd();
  static bool checkGuideIntoBattle();
  // The cell of that hero, or else of the first who could join. Empty without any.
  Ref<Node> getGuideHeroCell(int tableID = 10001001) const;

  int type = 0, campaignType = 0, campaignID = 0, battleID = 0, selectSpType = 0, star_ = 0;
  bool isMercenary = false, showEnemy = false, noPreset = false, banPet = false;
  int hide_counts = 0;
  std::vector<int> bannedHeros;
  Heroes allTeamHeros, enemyHeroes_;
  Ref<Pet> enemyPets_;
  Value regionAwards;
  Heroes preHeros_;
  Pets prePet_;
  // The life that heroes have left: {self_list, rent_list}, each with {health, hp, mp} by hero id.
  Value heroStatus_;
  // The guest of a first fight is shown before it takes its slot.
  bool isAssistBattle = false;
  int assistID = 0, assistHeroID = 0;
  // Set when this is the fight of an awakening.
  std::optional<AwakeningFight> awakeMission;
  Ref<Unit> awakeUnit;  // its hero or pet

  TeamSlots team_, petTeam_;

 private:
  enum class Shown { OwnHeroes, RentedHeroes, OwnPets, RentedPets, Presets };
  Shown shown() const;
  int& heroClass();
  bool isNewer() const { return look_ == Look::Newer; }
  bool hasTopStrip() const;  // for the enemy, above the list

  // Menus and the list's area
  void initEnemys();
  void initRightMenu();
  void initLeftMenu();
  void initTopRentMenu();
  void initRentPets(std::function<void()> loaded);
  void chooseKind(int kind);
  void showHeroClass(int distanceType);
  void refreshSelectedHeroClass();
  void highlightMenus();
  void updateListPosByLeftMenu();
  void updateTopRentMenu();
  void setListHeight(float height);
  void checkHeroIcon(bool isEmpty);
  void spTypeDeal();
  void afterOpen();

  // Lists and their cells
  Heroes initHeros(Heroes heroes) const;
  Pets initPets(Pets pets) const;
  Heroes shownHeros();
  void showList();
  void initHeroCell(LayoutHost& cell, const Ref<Hero>& hero);
  void initPetCell(LayoutHost& cell, const Ref<Pet>& pet);
  void initPresetCell(LayoutHost& cell, const SavedTeams::Team& preset);
  Ref<LayoutHost> initPetBottomCell(const Ref<Pet>& pet) const;
  void showHero(LayoutHost& cell, const Hero& hero) const;
  void initHeroStatus(LayoutHost& cell, const Hero& hero) const;
  void onCellTap(Node& cell, std::function<void()> action);
  void markCell(LayoutHost& cell, const Unit& unit) const;
  Ref<LayoutHost> cellOf(const Unit& unit) const;  // empty while it is out of view

  // Slots
  Point placeOf(const Node& node) const;
  Point homeOf(const Unit& unit) const;
  void putHero(const Ref<Hero>& hero, bool atOnce, bool hidden = false);
  void putPet(const Ref<Pet>& pet, bool atOnce, bool hidden = false);
  void put(TeamSlots& slots, size_t slot, TeamSlots::Member member, bool atOnce);
  void takeOut(TeamSlots& slots, const Unit& unit);
  void showPresetTeam(const SavedTeams::Team& preset);
  void teamChanged();
  void setMoving(const Ref<Unit>& unit, double seconds);
  bool isMoving(const Unit& unit) const;

  const Look look_;
  int leftMenuType_, rentMenuType_;
  int ownClass_, rentedClass_;  // of DistanceType
  bool isHeroPreset_ = false, onlyMarked_ = false;
  std::string searchTxt_, awakeLine_;
  float listHeight_ = 0;  // without the line above it

  Heroes ownHeros_, rentedHeros_;
  Pets ownPets_, rentedPets_;
  bool isLoadAllTeamPets_ = false, isClickRentPet_ = false;
  std::vector<SavedTeams::Team> presetTeams_;
  std::vector<Ref<Unit>> listed_;  // what the list shows now

  std::vector<Ref<Unit>> moving_;  // a tap on one of these does nothing
  Weak<Node> assistHeroNode_;
};

// The newer look has a title, a search, a switch for favourite heroes, and pets in saved teams.
class BaseSelectTeamNewWindow : public BaseSelectTeamWindow {
 protected:
  BaseSelectTeamNewWindow() : BaseSelectTeamWindow(Look::Newer) {}
};

}  // namespace vyn
