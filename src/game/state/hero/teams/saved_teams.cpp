#include "game/state/hero/teams/saved_teams.h"

#include "base/look_up.h"
#include "base/tables/vip.h"
#include "base/text/text.h"
#include "game/state/hero/whole_record.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(SavedTeams)

namespace {

const Registered<OnPlayerRecord> teamsWithRecord{
    {[](const Value& record) { model<SavedTeams>().applyTexts(record); }}};

constexpr std::string_view betweenNames = "|||";

std::vector<std::string> splitTeamNames(std::string_view text) {
  std::vector<std::string> names;
  for (size_t end; (end = text.find(betweenNames)) != text.npos;) {
    names.emplace_back(text.substr(0, end));
    text.remove_prefix(end + betweenNames.size());
  }
  names.emplace_back(text);
  return names;
}

// Bars that would read as the end of the name are left out.
std::string savableTeamName(std::string name) {
  for (size_t at; (at = name.find(betweenNames)) != name.npos;) name.erase(at, 1);
  name.erase(0, name.find_first_not_of('|'));
  name.erase(name.find_last_not_of('|') + 1);
  return name;
}

}  // namespace

void SavedTeams::applyTexts(const Value& record) {
  texts_ = {record["save_team"].text(), record["save_team_name"].text(), record["save_pet"].text()};
}

std::vector<std::vector<int>> SavedTeams::getSaveTeamIDs(std::string_view saveTeam) {
  std::vector<std::vector<int>> teams;
  for (const std::string& team : split(saveTeam, ':')) teams.push_back(splitToNumber(team, '|'));
  std::erase(teams, std::vector<int>());
  return teams;
}

int SavedTeams::maxTeams(int64_t vip) {
  const int allowed = tables::vip->presetNum(vip);
  return allowed > 0 ? allowed : 10;
}

std::vector<SavedTeams::Entry> SavedTeams::entries() const {
  const std::vector<std::string> names = splitTeamNames(texts_.saveTeamName);
  const std::vector<std::string> pets = split(texts_.savePet);
  std::vector<Entry> all;
  for (const std::string& heroes : split(texts_.saveTeam, ':')) {
    const int place = static_cast<int>(all.size()) + 1;
    all.push_back({heroes, nth(names, place), nth(pets, place)});
  }
  return all;
}

std::vector<SavedTeams::Team> SavedTeams::getSaveTeams() const {
  std::vector<Team> teams;
  int place = 0;
  for (const Entry& entry : entries()) {
    ++place;
    std::vector<Ref<Hero>> heroes = selfPlayer().getHerosByHeroIDs(entry.heroes);
    if (heroes.empty()) continue;
    for (Ref<Hero>& hero : heroes) hero = Hero::from(wholeRecord(*hero));
    const int64_t petID = Value(entry.pet).integer();
    teams.push_back(
        {entry.name, heroes, petID == 0 ? Ref<Pet>() : selfPlayer().getPetByID(petID), place});
  }
  return teams;
}

// -- Changing them

void SavedTeams::heroPreset(const Value& params, Done done) {
  ask(mid::SAVE_TEAM, params)
      .onOk([this](const Value& reply) { applyTexts(reply); })
      .then(done.onlyOk());
}

void SavedTeams::saveTeam(int place, const std::string& name, const std::vector<int>& heroIDs,
                          int64_t petID, Done done) {
  std::vector<Entry> all = entries();
  const bool isThere = place >= 1 && place <= std::ssize(all);
  Entry& entry = isThere ? all[static_cast<size_t>(place - 1)] : all.emplace_back();
  entry = {joinText(heroIDs, "|"), savableTeamName(name), std::to_string(petID)};
  save(all, done);
}

void SavedTeams::removeTeam(int place, Done done) {
  std::vector<Entry> all = entries();
  if (place < 1 || place > std::ssize(all)) return;
  all.erase(all.begin() + place - 1);
  save(all, done);
}

void SavedTeams::save(const std::vector<Entry>& entries, Done done) {
  std::vector<std::string> teams, names, pets;
  for (const Entry& entry : entries) {
    teams.push_back(entry.heroes);
    names.push_back(entry.name);
    pets.push_back(entry.pet.empty() ? "0" : entry.pet);
  }
  heroPreset({{"team_str", joinText(teams, ":")},
              {"team_name_str", joinText(names, betweenNames)},
              {"pet_str", joinText(pets, "|")}},
             done);
}

}  // namespace vyn
