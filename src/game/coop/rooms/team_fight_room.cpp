#include "game/coop/rooms/team_fight_room.h"

#include "game/state/player/self_player.h"

namespace vyn {

const Value& TeamFightRoom::ownSetup() const { return setupOf(selfPlayer().playerID); }

bool TeamFightRoom::isHeroSelected(const Unit& unit) const {
  const auto isSameKind = [&](const Value& record) {
    return record["table_id"].toInt() == unit.getTableID();
  };
  return std::ranges::any_of(memberIDs(), [&](int64_t member) {
    const Value& setup = setupOf(member);
    return unit.isPet() ? checkIsMaster(member) && isSameKind(setup["pet"])
                        : std::ranges::any_of(setup["formation"], isSameKind);
  });
}

std::vector<TeamFightRoom::Seat> TeamFightRoom::seats() const {
  std::vector<Seat> all;
  for (int64_t id : memberIDs()) all.push_back(Seat::of(id, checkIsMaster(id)));
  return all;
}

void TeamFightRoom::applySetup(const Value& playerID, const Value& setup) {
  if (!setup.isRecord()) return;
  teamFightInfos.set(playerID.text(), setup);
  changed();
}

}  // namespace vyn
