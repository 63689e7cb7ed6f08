#include "base/tables/misc.h"
#include "game/coop/occult/occult_tables.h"
#include "names/CampaignType.h"
#include "names/OccultFunctionType.h"
#include "server/answers/coop/occult/team_fight.h"

// What the mates do on the map: they walk to a free fight, fight it and rest, now and then offline.
// At the goal they wait a while for the player, and ask for a team fight.
namespace server {
namespace {

using Told = vyn::OccultFunctionType;

constexpr int secondsToWalk = 4, secondsToFight = 45, secondsToRest = 30, secondsToAnswer = 3,
              secondsOfPatience = 300, secondsAway = 60;

class OccultMate {
 public:
  OccultMate(Expedition& map, int64_t id) : map_(map), id_(id) {}

  void act() {
    if (OccultTeamFight::exists(map_)) return joinIn(OccultTeamFight(map_));
    const int64_t start = map_.room.info()["start_time"].integer();
    if (map_.now() < map_.member(id_)["next_turn"].integer(start + secondsToRest)) return;
    map_.setOnline(id_, true);
    if (isFighting()) return finishFight();
    goOn();
  }

 private:
  bool isFighting() { return map_.stageOf(id_) != Expedition::Stage(); }
  void pause(int seconds) { map_.editMember(id_).set("next_turn", map_.now() + seconds); }

  // The best who still can.
  std::vector<Expedition::Fighter> team() {
    std::vector<Expedition::Fighter> fighters;
    const Value sent = map_.member(id_)["hero_status"];
    int newOnes = 0;
    for (const Value& hero : map_.heroesOfMember(id_)) {
      if (std::ssize(fighters) == vyn::tables::misc->creatsTeamPeopleLimit) break;
      if (!map_.canSend(id_, hero["partner_id"].integer(), newOnes)) continue;
      newOnes += !sent.has(hero["partner_id"].text());
      fighters.push_back({id_, Hero::from(hero)});
    }
    std::ranges::stable_sort(fighters, {}, [](auto& one) { return one.unit->getDistance(); });
    return fighters;
  }

  // One where the mate stands, else any; the goal comes last.
  std::optional<Expedition::Stage> choose() {
    std::vector<Expedition::Stage> free;
    const Value open = map_.campaigns();
    for (const auto& [key, campaign] : open.fields()) {
      for (int sub = 1; sub <= std::ssize(campaign["is_win"]); ++sub) {
        const Expedition::Stage stage{campaign["campaign_id"].toInt(), sub};
        if (map_.isFree(stage)) free.push_back(stage);
      }
    }
    if (free.empty()) return {};
    return std::ranges::min(free, {}, [this](Expedition::Stage stage) {
      return std::tuple(vyn::tables::creatsCampaign->isGoal(stage.campaign),
                        stage.campaign != placeOf(id_), (stage.campaign + id_) % 3);
    });
  }

  int placeOf(int64_t member) { return map_.member(member)["stay_pos"].toInt(); }

  void goOn() {
    const std::optional<Expedition::Stage> stage = choose();
    if (!stage || !map_.canFight(id_)) return pause(secondsToWalk);
    if (stage->campaign != placeOf(id_)) {
      map_.room.notify(Told::CHANGE_POS, map_.move(id_, stage->campaign));
      map_.editMember(id_).set("arrival", map_.now());
      return pause(secondsToWalk);
    }
    if (vyn::tables::creatsCampaign->isGoal(stage->campaign) && waitsForPlayer(*stage)) return;
    map_.claim(id_, *stage, secondsToFight);
    pause(secondsToFight);
    map_.room.notify(Told::FIGHT_STATUS, {{"campaign_info", map_.campaign(stage->campaign)}});
  }

  bool waitsForPlayer(Expedition::Stage stage) {
    const int64_t self = map_.room.self();
    if (!map_.canFight(self)) return false;
    const bool isBusy = map_.stageOf(self) != Expedition::Stage();
    if (placeOf(self) != stage.campaign || isBusy || map_.room.state()["has_asked"]) {
      return map_.now() < map_.member(id_)["arrival"].integer() + secondsOfPatience;
    }
    map_.room.state().set("has_asked", true);
    Value invitation = OccultTeamFight::invite(map_, id_, stage).info();
    map_.room.notify(Told::TEAM_INVITE, invitation.set("sub_campaign_info", Value(invitation)));
    return true;
  }

  void finishFight() {
    map_.fight(vyn::CampaignType::OCCULT, id_, team());
    const int64_t fights = map_.member(id_)["fights"].integer() + 1;
    map_.editMember(id_).set("fights", fights);
    const bool goesAway = (fights + id_) % 3 == 0 && !OccultTeamFight::exists(map_);
    pause(goesAway ? secondsAway : secondsToRest);
    map_.room.notify(Told::SINGLE_FIGHT, map_.news());
    map_.setOnline(id_, !goesAway);
    map_.endIfCrossed();
  }

  void joinIn(OccultTeamFight fight) {
    if (!fight.hasAccepted(id_)) return answer(fight);
    if (!fight.isFormed()) return;
    if (fight.starter() != id_ || !fight.areAllReady()) return fight.letPick(id_);
    map_.room.notify(Told::TEAM_FIGHT, {{"report_key", fight.fight()["report_key"]}});
    for (int64_t mate : map_.room.mates()) OccultMate(map_, mate).pause(secondsToFight);
    map_.endIfCrossed();
  }

  void answer(OccultTeamFight& fight) {
    if (map_.now() < fight.info()["invite_time"].integer() + secondsToAnswer) return;
    map_.setOnline(id_, true);
    if (isFighting()) return finishFight();
    if (!map_.canFight(id_)) return map_.room.notify(Told::TEAM_ACCEPT, fight.quit(id_));
    pause(secondsToFight);
    map_.room.notify(Told::CHANGE_POS, map_.move(id_, fight.info()["campaign_id"].toInt()));
    map_.room.notify(Told::TEAM_ACCEPT, fight.accept(id_));
  }

  Expedition& map_;
  const int64_t id_;
};

}  // namespace

void takeOccultTurn(Expedition map, int64_t mate) {
  if (map.isBeaten()) return map.room.close();
  const int64_t self = map.room.self();
  if (OccultTeamFight::exists(map)) {
    OccultTeamFight fight(map);
    if (map.now() >= fight.info()["end_time"].integer()) {
      map.room.notify(Told::TEAM_QUIT, fight.quit(fight.awaited()));
    }
  } else if (const Value stage = map.member(self)["stage"];
             stage && map.now() >= stage["until"].integer()) {
    map.release(self);
    map.room.notify(Told::FIGHT_STATUS, map.news());
  }
  OccultMate(map, mate).act();
}

}  // namespace server
