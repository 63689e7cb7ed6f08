#include "server/answers/coop/occult/team_fight.h"

#include <cmath>

#include "base/tables/misc.h"
#include "names/CampaignType.h"
#include "names/OccultFunctionType.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"

namespace server {

OccultTeamFight OccultTeamFight::invite(Expedition& map, int64_t starter, Expedition::Stage stage) {
  if (exists(map)) throw Refusal{fightIsTaken};
  const vyn::MiscTable& misc = *vyn::tables::misc;
  map.claim(starter, stage, std::llround(misc.creatsTimeOut1 + misc.creatsTimeOut2));
  map.room.state().set("team_fight", {{"start_player", starter},
                                      {"campaign_id", stage.campaign},
                                      {"sub_id", stage.sub},
                                      {"invite_time", map.now()},
                                      {"end_time", map.now() + std::llround(misc.creatsTimeOut1)},
                                      {"accept_players", Value::list({starter})}});
  return OccultTeamFight(map);
}

OccultTeamFight::OccultTeamFight(Expedition& map) : map_(map) {
  if (!exists(map)) throw Refusal{notPossible};
}

Value OccultTeamFight::info() {
  Value info = map_.room.state()["team_fight"];
  return isFormed() ? info.set("team_fight_infos", TeamPicks(map_.room).all()) : info;
}

bool OccultTeamFight::hasAccepted(int64_t member) {
  return holdsId(info()["accept_players"], member);
}

int64_t OccultTeamFight::awaited() {
  for (int64_t member : map_.room.members()) {
    if (isFormed() ? !TeamPicks(map_.room).isReady(member) : !hasAccepted(member)) return member;
  }
  return starter();
}

Value OccultTeamFight::accept(int64_t member) {
  if (hasAccepted(member)) throw Refusal{notPossible};
  map_.release(member);
  map_.move(member, info()["campaign_id"].toInt());
  map_.room.state().edit("team_fight").edit("accept_players").add(member);
  if (info()["accept_players"].size() == map_.room.members().size()) {
    TeamPicks::begin(map_.room);
    map_.room.state()
        .edit("team_fight")
        .set("end_time", map_.now() + std::llround(vyn::tables::misc->creatsTimeOut2));
  }
  return {{"sub_campaign_info", info()}, {"player_name", map_.room.member(member)["player_name"]}};
}

Value OccultTeamFight::quit(int64_t member) {
  map_.release(starter());
  map_.room.notify(vyn::OccultFunctionType::FIGHT_STATUS,
                   {{"campaign_info", map_.campaign(info()["campaign_id"].toInt())}});
  end();
  return map_.news()
      .set("sub_campaign_info", Value::record())
      .set("player_id", member)
      .set("player_name", map_.room.member(member)["player_name"]);
}

void OccultTeamFight::end() {
  if (isFormed()) TeamPicks(map_.room).end();
  map_.room.state().remove("team_fight");
}

Value OccultTeamFight::setupOf(int64_t member) {
  return {{"player_id", member}, {"team_fight_info", TeamPicks(map_.room).of(member)}};
}

int OccultTeamFight::newPicksOf(int64_t member) {
  const Value wounds = map_.member(member)["hero_status"], setup = TeamPicks(map_.room).of(member);
  return static_cast<int>(std::ranges::count_if(setup["formation"], [&](const Value& hero) {
    return !hero.empty() && !wounds.has(hero["partner_id"].text());
  }));
}

Value OccultTeamFight::pick(const Value& request) {
  const int64_t self = map_.room.self();
  TeamPicks(map_.room).pick(request);
  if (request.has("pet_id")) return setupOf(self);
  const Value& id = request["partner_id"];
  if (!map_.canSend(self, id.integer(), newPicksOf(self) - 1)) {
    const bool isSent = map_.member(self)["hero_status"].has(id.text());
    throw Refusal{isSent ? heroHasFallen : tooManyDispatched};
  }
  return setupOf(self);
}

Value OccultTeamFight::setReady(bool isReady) {
  TeamPicks(map_.room).setReady(isReady);
  return setupOf(map_.room.self());
}

void OccultTeamFight::letPick(int64_t mate) {
  const TeamPicks::Step step = TeamPicks(map_.room).letAct(mate, [&](const Value& hero) {
    return map_.canSend(mate, hero["partner_id"].integer(), newPicksOf(mate));
  });
  if (step == TeamPicks::Nothing) return;
  map_.room.notify(step == TeamPicks::Picked ? vyn::OccultFunctionType::TEAM_SELECT
                                             : vyn::OccultFunctionType::TEAM_PREPARE,
                   setupOf(mate));
}

Value OccultTeamFight::fight() {
  if (!areAllReady()) throw Refusal{notAllReady};
  TeamPicks picks(map_.room);
  std::vector<Expedition::Fighter> team;
  for (const Ref<Unit>& unit : picks.team())
    team.push_back({picks.bringerOf(unit->getTableID()), unit});
  constexpr int type = vyn::CampaignType::OCCULT_COOPERATION;
  const int campaign = info()["campaign_id"].toInt();
  const Value report = map_.fight(type, starter(), team);
  end();

  Value& player = map_.room.player();
  countFights(player, type, campaign, 1, report["star"].toInt() > 0);
  const std::string text = toJson(report);
  return {{"report_key", keepReport(player, text)}, {"battle_report", text}};
}

}  // namespace server
