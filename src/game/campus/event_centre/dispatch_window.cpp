// Sending a team on a mission of the notice board, and a look at whom it may meet.

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/leaving.h"
#include "game/campus/event_centre/building_window.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "names/currencyType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Its params are the mission as the board offers it.
class BoardTaskInfoWindow : public BuildingWindow {
 public:
  BoardTaskInfoWindow()
      : BuildingWindow({.type = EventCentreBuildingType::BOARD,
                        .asksWhenOver = false,
                        .offersUpgrade = false}) {}

 private:
  enum class Choosing { Nobody, Leader, Members };

  void willOpen(const Value& mission) override {
    mission_ = mission;
    id_ = mission["mission_id"].toInt();
    loadCandidates();
    // A team may come back meanwhile.
    centre_.onChange(*this, [this, away = centre_.getBusyPartners()]() mutable {
      if (away == centre_.getBusyPartners()) return;
      away = centre_.getBusyPartners();
      loadCandidates();
    });
    runUpgradeCycle();
    setTexts({{"board_name", tables::eventCentreTable->name(type())},
              {"task_name", table_.name(id_)},
              {"task_info", table_.desc(id_)},
              {"task_time", table_.time(id_) / 3600.0}});
    const Ref<HeroAnimation> asker = makeMonsterFigure(table_.heroId(id_), 0.85f);
    asker->setPosition(node("asker")->contentSize().width / 2, 8);
    node("asker")->addChild(asker);
    setShown({{"strip", false}});
    wireTeam();
    setItemBorder(*node("magic_stone"), crystalItem());
    onTap("magic_stone", [this] { composeCrystal(); });
    onTap("check_box", [this] { switchCrystal(); });
    onTap("thwart_button", [this] { openWindow("board_enemy_team_window", mission_); });
    onTap("send_button", [this] { send(); });
    choose(Choosing::Nobody);
    updateMagicStoneInfos();
    showPay();
    showTeam();
  }

  // -- The team

  void wireTeam() {
    onTap("leader", [this] {
      if (choosing_ != Choosing::Leader) return choose(Choosing::Leader);
      leader_ = {};
      showTeam();
    });
    for (size_t slot = 0; slot < maxMissionMembers; ++slot) {
      onTap(format("member%d", slot + 1), [this, slot] {
        if (choosing_ != Choosing::Members) return choose(Choosing::Members);
        if (slot < members_.size()) pick(members_[slot]);
      });
    }
    onTap("bottom_left_cont", [this] { choose(Choosing::Leader); });
    onTap("bottom_right_cont", [this] { choose(Choosing::Members); });
    onTap("hero_select_close", [this] { choose(Choosing::Nobody); });
    interceptBack(*node("hero_select_cont"), [this] { choose(Choosing::Nobody); });
  }

  void choose(Choosing whom) {
    choosing_ = whom;
    setShown({{"top_container", whom == Choosing::Nobody},
              {"hero_select_cont", whom != Choosing::Nobody}});
    showChosen(*button("bottom_left_cont"), whom == Choosing::Leader);
    showChosen(*button("bottom_right_cont"), whom == Choosing::Members);
  }

  void loadCandidates() {
    selfPlayer().loadUsedPartners(ifOk([this] { listCandidates(); }));
  }

  void listCandidates() {
    const auto leadsBest = [this](const Ref<Hero>& hero) { return isMissionHero(*hero, id_); };
    canUseTargetLeader_ = true;
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    if (std::ranges::none_of(heroes, leadsBest)) {
      placeholder_ = heroes.emplace_back(Hero::uncollected(table_.heroId(id_)));
    }
    for (int busy : selfPlayer().usedPartners) {
      const auto hero = std::ranges::find(heroes, selfPlayer().getHero(busy));
      if (hero == heroes.end()) continue;
      if (leadsBest(*hero)) canUseTargetLeader_ = false;
      heroes.erase(hero);
    }
    std::ranges::sort(heroes, heroNormalSort);
    std::stable_partition(heroes.begin(), heroes.end(), leadsBest);
    list("hero_list")->show(heroes, [this](LayoutHost& cell, const Ref<Hero>& hero, size_t index) {
      const bool isChosen = hero == leader_ || isMember(hero);
      setAvatarBorderWithLevelAndHp(*hero, *cell.node("avatar"));
      setNameLabel(*cell.node("name_text"), *hero);
      cell.setShown({{"chosen", isChosen},
                     {"avatar_mask", isChosen || hero == placeholder_},
                     {"recommended", index == 0 && canUseTargetLeader_}});
      cell.onTap("container", [this, hero] { pick(hero); }, {.limit = {unlimited, 10}});
    });
  }

  bool isMember(const Ref<Hero>& hero) const { return isInTable(members_, hero); }

  void pick(Ref<Hero> hero) {
    if (hero == placeholder_) return toast(tr("EVENT_CENTRE_BOARD_HERO_BUSY"));
    if (choosing_ == Choosing::Leader) {
      if (!isMember(hero)) leader_ = hero == leader_ ? Ref<Hero>() : hero;
    } else if (isMember(hero)) {
      std::erase(members_, hero);
    } else if (hero != leader_ && members_.size() < maxMissionMembers) {
      members_.push_back(hero);
    }
    showTeam();
  }

  void showSlot(const std::string& slot, const Ref<Hero>& hero) {
    const Ref<Node> face = node(slot + "_copy");
    face->removeAllChildren();
    if (hero) setAvatarBorderWithLevelAndHp(*hero, *face);
    writeNarrowName(*label(slot + "_name"), hero ? hero->getName() : "");
  }

  void showTeam() {
    showSlot("leader", leader_);
    for (int slot = 1; slot <= static_cast<int>(maxMissionMembers); ++slot) {
      showSlot(format("member%d", slot), nth(members_, slot));
    }
    list("hero_list")->refresh();
    const int64_t rate = enemyRate();
    setTexts(
        {{"power", format("%'d/%'d", leader_ ? leader_->getZhandouli() : 0, table_.fighting(id_))},
         {"others_title", tr("EVENT_CENTRE_BOARD_MEMBERS_TITLE", members_.size())},
         {"enemy_rate", format("%d%%", rate)}});
    const auto red = static_cast<uint8_t>(std::clamp<int64_t>(rate / 10 * 25, 0, 255));
    label("enemy_rate")->setTextColor({red, static_cast<uint8_t>(255 - red), 0, 255});
    // The dial reaches from 0 on its left to 100 on its right.
    const float turn = 1.8f * static_cast<float>(std::clamp<int64_t>(rate, 0, 100)) - 90;
    node("needle")->stopActions();
    node("needle")->run(ease(Ease::BackOut, rotateTo(0.5, turn)));
  }

  int64_t enemyRate() const {
    if (!leader_) return 100;
    MissionTeamPower team{leader_->getZhandouli(), isMissionHero(*leader_, id_)};
    for (const Ref<Hero>& member : members_) team.members.push_back(member->getZhandouli());
    return missionEnemyRate(team, table_.fighting(id_));
  }

  // -- The pay, and the crystal that doubles it

  bool isGoldMission() const { return mission_["type"].toInt() == goldMissionType; }
  static int crystalItem() { return static_cast<int>(tables::misc->blessing_crystal); }
  static int64_t crystals() { return itemCount(crystalItem()); }

  void showPay() {
    setShown({{"tick", useCrystal_},
              {"double_icon", useCrystal_},
              {"gold_task", isGoldMission()},
              {"plain_task", !isGoldMission()}});
    showCentreAmounts(*node("deposit"), centreAmounts({currencyType::MANA}, {table_.deposit(id_)}));
    const MissionPay pay = MissionPay::of(mission_, useCrystal_);
    showCentreAmounts(*node(isGoldMission() ? "gold" : "rewards"), pay.money,
                      {.kind = useCrystal_ ? AmountRow::Doubled : AmountRow::Gain,
                       .item = pay.item,
                       .itemCount = pay.itemCount});
  }

  void showState() override { updateMagicStoneInfos(); }

  void updateMagicStoneInfos() {
    label("magic_stone_num")->setText(tr("BOARD_MAGIC_STONE_NUM", crystals(), 1));
    label("magic_stone_num")->setStyle(crystals() > 0 ? "body" : "bad");
  }

  void switchCrystal() {
    if (!useCrystal_ && crystals() <= 0) {
      return confirm(tr("BOARD_NO_MAGIC_STONE"), [this] { composeCrystal(); });
    }
    useCrystal_ = !useCrystal_;
    showPay();
  }

  void composeCrystal() {
    openWindow("fragment_make",
               {{"itemID", static_cast<int>(tables::misc->blessing_crystal_debris)}});
  }

  void send() {
    if (!leader_ || members_.empty()) return toast(tr("EVENT_CENTRE_BOARD_NOT_TEAM"));
    if (isGoldMission() && selfPlayer().mana < table_.deposit(id_)) {
      return toast(tr("EVENT_CENTRE_BOARD_NO_GOLD"));
    }
    Value partners;
    for (const Ref<Hero>& member : members_) partners.add(member->getHeroID());
    centre_.receiveMission({{"mission_id", id_},
                            {"leader", leader_->getHeroID()},
                            {"partners", partners},
                            {"wish_crystal", useCrystal_ ? 1 : 0}},
                           ifOk([this] {
                             dispatchEvent(event::BOARD_MISSION_RECEIVE);
                             close();
                           }));
  }

  const EventCentreMissionTable& table_ = *tables::eventCentreMissionTable;
  Value mission_;
  int id_ = 0;
  Ref<Hero> leader_;
  Ref<Hero> placeholder_;  // the mission's hero, for a player who lacks it
  std::vector<Ref<Hero>> members_;
  Choosing choosing_ = Choosing::Nobody;
  bool canUseTargetLeader_ = true, useCrystal_ = false;
};

class BoardEnemyTeamWindow : public BaseWindow {
  void willOpen(const Value& mission) override {
    const EventCentreMissionTable& table = *tables::eventCentreMissionTable;
    const int id = mission["mission_id"].toInt();
    for (int i = 0; int enemy : table.enemy(id)) {
      const Ref<Node> icon = nodeByName(format("enemy%d_icon", ++i));
      if (!icon) break;
      const int quality = nth(table.monsterQuality(id), i), level = nth(table.monsterLevel(id), i);
      setAvatarBorderWithLevelAndHp(
          enemy, *icon, {.color = quality, .star = nth(table.monsterStar(id), i), .level = level});
      writeNarrowName(*label(format("enemy%d_name", i)), tables::hero->name(enemy));
      addTips(*icon, {{"id", enemy},
                      {"lev", level},
                      {"quality", quality},
                      {"name", tables::hero->name(enemy)},
                      {"isHero", true},
                      {"desc", tables::hero->getDes(enemy)}});
    }
  }
};

}  // namespace

WINDOW(BoardTaskInfoWindow)
WINDOW(BoardEnemyTeamWindow)

}  // namespace vyn
