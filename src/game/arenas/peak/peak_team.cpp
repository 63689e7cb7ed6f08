#include "game/arenas/peak/peak_team.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/windows/layout_host.h"
#include "game/arenas/peak/best_of_three.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/team_strip.h"

namespace vyn {
namespace {

template <class Member>
std::vector<Ref<Member>> membersOf(const Value& group) {
  std::vector<Ref<Member>> members;
  const auto add = [&members](const Value& entry) {
    const Ref<Member> member = entry.as<Member>();
    if (member && members.size() < MAX_TEAM_MEMBER_NUM) members.push_back(member);
  };
  for (const Value& entry : group) add(entry);
  for (const auto& [key, entry] : group.fields()) add(entry);
  return members;
}

size_t roundsOf(const Value& list) {
  return std::min<size_t>(list.items().size(), BestOfThree::maxRounds);
}

}  // namespace

int64_t PeakTeam::force() const { return teamPower(heros, pet); }

std::string PeakTeam::heroIDs() const { return getFormationStr(heros); }

std::string PeakTeam::petID() const { return pet ? std::to_string(pet->getPetID()) : ""; }

std::string PeakTeam::text() const { return pet ? heroIDs() + "@" + petID() : heroIDs(); }

PeakTeams peakTeamsOf(const Value& teams) {
  PeakTeams made;
  for (size_t i = 0; i < roundsOf(teams); ++i) {
    made.push_back({membersOf<Hero>(teams[i]["heros"]), teams[i]["pet"].as<Pet>()});
  }
  return made;
}

PeakTeams peakTeamsOf(const Value& heroGroups, const Value& petGroups) {
  PeakTeams made;
  for (size_t i = 0; i < roundsOf(heroGroups); ++i) {
    const std::vector<Ref<Pet>> pets = membersOf<Pet>(petGroups[i]);
    made.push_back({membersOf<Hero>(heroGroups[i]), pets.empty() ? Ref<Pet>() : pets.front()});
  }
  return made;
}

void showPeakTeam(LayoutHost& row, const PeakTeam& team, bool isFaceDown) {
  Node& members = *row.node("members");
  const float cell = members.contentSize().height, gap = cell / 12;
  row.setTexts({{"force", isFaceDown ? Value("?") : Value(team.force())}});
  if (!isFaceDown) {
    return setTeam(members, team.heros, team.pet, {.cell = cell, .gap = gap, .showLevel = true});
  }
  members.removeAllChildren();
  for (int place = 0; place < MAX_TEAM_MEMBER_NUM; ++place) {
    Node& slot = members.add(make<Node>());
    slot.setContentSize({cell, cell});
    slot.setPosition(static_cast<float>(place) * (cell + gap), 0);
    displaySpriteOnContainer(make<Sprite>("images/battle/hide_avatar.png"), slot);
  }
}

}  // namespace vyn
