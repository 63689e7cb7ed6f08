#pragma once

#include "base/models/model.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"

namespace vyn {

// The teams that the player has put together and named, to take them into any fight. The server
// keeps them as three strings, whose entries at the same place belong together.
class SavedTeams : public BaseModel {
 public:
  struct Texts {
    std::string saveTeam;      // hero ids: "101|102:205"
    std::string saveTeamName;  // "Arena|||Boss"
    std::string savePet;       // pet ids, 0 for none: "0|7"
  };
  struct Team {
    std::string teamName;
    std::vector<Ref<Hero>> team;  // copies, free to be changed
    Ref<Pet> pet;                 // empty for none
    int place;                    // in the texts, from 1
  };

  const Texts& getSaveTeamStr() const { return texts_; }
  // Without heroes who were dismissed, and without teams that have none left.
  std::vector<Team> getSaveTeams() const;
  static std::vector<std::vector<int>> getSaveTeamIDs(std::string_view saveTeam);
  static int maxTeams(int64_t vip);

  // Replaces all three strings: {team_str, team_name_str, pet_str}. Here and below, `done` is
  // called only on success.
  void heroPreset(const Value& params, Done done = {});
  // Replaces the team at a place, or adds one when the place is new.
  void saveTeam(int place, const std::string& name, const std::vector<int>& heroIDs, int64_t petID,
                Done done = {});
  void removeTeam(int place, Done done = {});

  void applyTexts(const Value& record);

 private:
  struct Entry {
    std::string heroes, name, pet;
  };
  std::vector<Entry> entries() const;
  void save(const std::vector<Entry>& entries, Done done);

  Texts texts_;
};

}  // namespace vyn
