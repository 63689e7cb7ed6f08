#include "base/names/constants.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/loading_proxy.h"
#include "game/arenas/peak/peak_arena_old.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/team/base_select_team.h"
#include "game/ui/window.h"
#include "names/BattleType.h"

namespace vyn {
namespace {

// A team for each round, one at a time. Nobody fights twice: a chosen hero leaves the team that he
// was in. With enemyTeams and matchedEnemy they attack, and without they defend.
class RoundTeamsWindow : public BaseSelectTeamNewWindow {
 protected:
  explicit RoundTeamsWindow(PeakModel& arena) : arena_(arena) {}

  virtual PeakTeams enemiesOf(const Value& params) const = 0;
  virtual bool isFaceDown(size_t) const { return false; }
  virtual size_t defenders() const { return BestOfThree::maxRounds; }
  virtual void saveDefense(Done done) = 0;
  virtual void challenge() = 0;

  // `params` has the opponent and the seed.
  void fight(BattleParams params) {
    addSide(params, "A", teams_);
    addSide(params, "B", enemies_);
    addTeamTexts(params, teams_);
    params.set("campaignType", campaignType)
        .set("battleID", MapBattleID::PEAK_ARENA)
        .set("battleType", BattleType::CreateReport)
        .set("peak_fight_first", true);
    LoadingProxy::get().openBattleLoading(params);
  }

  PeakTeams teams_;
  Value matchedEnemy_;

 private:
  static void addSide(BattleParams& params, const std::string& side, const PeakTeams& teams) {
    const auto petsOf = [](const PeakTeam& team) { return team.pet ? Pets{team.pet} : Pets(); };
    for (int round = 1; const PeakTeam& team : teams) {
      Value& groups = params.edit("heros" + side);
      groups.set(format("team%d", round), team.heros).set(format("pet%d", round), petsOf(team));
      ++round;
    }
    params.set("pets" + side, petsOf(teams.front()));
  }

  static bool areWhole(const PeakTeams& teams) {
    return std::ranges::none_of(teams, [](const PeakTeam& team) { return team.heros.empty(); });
  }

  void readParams(const Value& params) override {
    BaseSelectTeamWindow::readParams(params);
    reserveRightMargin(160);  // for the rounds
    showEnemy = params.has("enemyTeams");
    matchedEnemy_ = params["matchedEnemy"];
    enemies_ = enemiesOf(params);
    enemies_.resize(BestOfThree::maxRounds);
    const bool hasAttacked = showEnemy && !arena_.attackTeams.empty();
    for (const PeakTeam& team : hasAttacked ? arena_.attackTeams : arena_.defense()) {
      PeakTeam& own = teams_.emplace_back();
      for (const Ref<Hero>& hero : team.heros) {
        if (Ref<Hero> same = selfPlayer().getHeroByID(hero->getHeroID())) own.heros.push_back(same);
      }
      if (team.pet) own.pet = selfPlayer().getPetByID(team.pet->getPetID());
    }
    teams_.resize(showEnemy ? enemies_.size() : defenders());
  }

  void didOpen(const Value& params) override {
    BaseSelectTeamWindow::didOpen(params);
    Ref<BaseNode> rounds = make<BaseNode>();
    rounds->loadRes("windows/peak/rounds");
    node("slots")->addChild(rounds);
    const Rect heroes = list("list_layer")->bounds();
    rounds->setPosition(heroes.right() + 12, heroes.top() - rounds->contentSize().height);
    rounds_ = rounds;
    for (size_t round = 0; round < BestOfThree::maxRounds; ++round) {
      Node& tab = *rounds_->node(format("round_%d", round + 1));
      tab.setVisible(round < teams_.size());
      onTap(tab, [this, round] { showRound(round); });
    }
    rounds_->onTap("swap_btn", [this] { swapWithNext(); });
    showRound(0);
  }

  // -- The rounds

  void showRound(size_t round) {
    if (battleBegan) return;
    round_.reset();
    for (TeamSlots* slots : {&team_, &petTeam_}) {
      while (!slots->empty()) slots->take(slots->size() - 1)->removeFromParent();
    }
    const PeakTeam& team = teams_[round];
    preHeros_ = team.heros;
    prePet_ = team.pet ? Pets{team.pet} : Pets();
    initPreHeros(false);
    initPrePets(false);
    round_ = round;
    if (showEnemy) showEnemies(round);
    reloadHeros();
    updateScore();
  }

  void showEnemies(size_t round) {
    for (int place = 1; place <= MAX_TEAM_MEMBER_NUM; ++place) {
      node(format("enemy_hero_%d", place))->removeAllChildren();
    }
    node("enemy_pet")->removeAllChildren();
    node("pet_hide")->setVisible(false);
    enemyHeroes_ = enemies_[round].heros;
    enemyPets_ = enemies_[round].pet;
    hide_counts = isFaceDown(round) ? MAX_TEAM_MEMBER_NUM + 1 : 0;
    specialLayout();
  }

  size_t nextRound() const { return (*round_ + 1) % teams_.size(); }

  void swapWithNext() {
    if (battleBegan) return;
    const size_t next = nextRound();
    std::swap(teams_[*round_], teams_[next]);
    showRound(next);
  }

  void updateScore() override {
    BaseSelectTeamWindow::updateScore();
    if (!round_) return;
    PeakTeam chosen{selectedHeros(), selectedPet()};
    // The heroes of a saved team are copies.
    for (Ref<Hero>& hero : chosen.heros) {
      if (Ref<Hero> own = selfPlayer().getHeroByID(hero->getHeroID())) hero = own;
    }
    for (PeakTeam& team : teams_) {
      for (const Ref<Hero>& hero : chosen.heros) std::erase(team.heros, hero);
      if (team.pet == chosen.pet) team.pet = {};
    }
    teams_[*round_] = chosen;
    for (size_t round = 0; round < teams_.size(); ++round) {
      const std::string tab = format("round_%d", round + 1);
      rounds_->setTexts({{tab, tr("PEAK_TEAM_SIZE", round + 1, teams_[round].heros.size())}});
      showChosen(*rounds_->button(tab), round == round_);
    }
    rounds_->setTexts({{"swap_btn", tr("PEAK_SWAP", nextRound() + 1)}});
    std::erase_if(marks_, [](const Mark& mark) { return !mark.plate.lock(); });
    for (const Mark& mark : marks_) showMark(mark);
  }

  // -- In the list, those of another team wear its number

  struct Mark {
    Weak<BaseNode> plate;
    const Unit* member;  // only compared
  };

  void updateHeroCell(LayoutHost& cell, const Hero& hero) override { addMark(cell, hero); }
  void initPetCellStatus(LayoutHost& cell, const Pet& pet) override { addMark(cell, pet); }

  void addMark(LayoutHost& cell, const Unit& member) {
    const Ref<BaseNode> plate = make<BaseNode>();
    plate->loadRes("windows/peak/team_mark");
    plate->setPosition(cell.contentSize().width - 36, cell.contentSize().height - 12);
    cell.addChild(plate);
    showMark(marks_.emplace_back(Mark{plate, &member}));
  }

  void showMark(const Mark& mark) const {
    const auto found = std::ranges::find_if(teams_, [&mark](const PeakTeam& team) {
      const auto isMember = [&mark](const auto& unit) { return unit.get() == mark.member; };
      return isMember(team.pet) || std::ranges::any_of(team.heros, isMember);
    });
    const size_t round = static_cast<size_t>(found - teams_.begin());
    mark.plate.lock()->setVisible(found != teams_.end() && round != round_);
    mark.plate.lock()->setTexts({{"team", tr("PEAK_TEAM", round + 1)}});
  }

  // -- The button

  Ref<Button> getBattleBtn() override {
    if (showEnemy) return BaseSelectTeamWindow::getBattleBtn();
    return useOkButton([this] {
      if (checkCanStartBattle()) saveDefense(ifOk([this] { close(); }));
    });
  }

  bool checkCanStartBattle() const override {
    if (!areWhole(teams_)) toast(tr("PEAK_TEAM_EMPTY"));
    return areWhole(teams_);
  }

  void startBattle() override {
    if (!areWhole(enemies_)) {
      battleBegan = false;
      return toast(tr("PEAK_ENEMY_INCOMPLETE"));
    }
    arena_.setAttackTeams(teams_);
    arena_.setEnemyMatched(matchedEnemy_);
    challenge();
  }

  PeakModel& arena_;
  PeakTeams enemies_;
  std::optional<size_t> round_;  // nothing while the slots are being filled
  Ref<LayoutHost> rounds_;
  std::vector<Mark> marks_;
};

class SelectTeamPeakWindow : public RoundTeamsWindow {
 public:
  SelectTeamPeakWindow() : RoundTeamsWindow(model<PeakArena>()) {}

 private:
  PeakTeams enemiesOf(const Value& params) const override {
    return peakTeamsOf(params["enemyTeams"]);
  }
  bool isFaceDown(size_t round) const override { return peak_.hidesTeam(round); }
  size_t defenders() const override {
    return static_cast<size_t>(std::clamp(peak_.teamNum, 1, BestOfThree::maxRounds));
  }
  void saveDefense(Done done) override { peak_.changeTeam(teams_, done); }

  void challenge() override {
    const Value enemyID = matchedEnemy_["player_info"]["player_id"];
    Value request{{"enemy_id", enemyID}};
    for (const PeakTeam& team : teams_) request.edit("formations").add(team.text());
    const auto begun = [this, enemyID](const Value& reply) {
      fight({{"enemy_id", enemyID}, {"seed", reply["seed"]}});
    };
    peak_.startFight(request, ifOk(begun, [this] { battleBegan = false; }));
  }

  PeakArena& peak_ = model<PeakArena>();
};
WINDOW(SelectTeamPeakWindow)

// Its enemies come as enemyTeams and enemyPets, and it takes their enemyID.
class SelectTeamPeakOldWindow : public RoundTeamsWindow {
 public:
  SelectTeamPeakOldWindow() : RoundTeamsWindow(model<PeakArenaOld>()) {}

 private:
  void willOpen(const Value& params) override {
    enemyID_ = params["enemyID"];
    RoundTeamsWindow::willOpen(params);
  }

  PeakTeams enemiesOf(const Value& params) const override {
    return peakTeamsOf(params["enemyTeams"], params["enemyPets"]);
  }

  void saveDefense(Done done) override {
    Value heroes, pets;
    for (const PeakTeam& team : teams_) {
      heroes.add(team.heros);
      pets.add(team.pet ? Pets{team.pet} : Pets());
    }
    model<PeakArenaOld>().refreshDefenseTeam(heroes, pets, done);
  }

  void challenge() override {
    fight({{"enemy_id", enemyID_},
           {"seed", matchedEnemy_["seed"]},
           {"returnWindow", "peak_arena_old"}});
  }

  Value enemyID_;
};
WINDOW(SelectTeamPeakOldWindow)

}  // namespace
}  // namespace vyn
