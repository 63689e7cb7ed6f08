#pragma once

#include <optional>

#include "base/models/model.h"

namespace vyn {

class Unit;

// The heroes and pets that the player has lent to the guild, and those that the mates offer. An
// offer is its record with player_id, player_name, rent_need_mana and can_rent. A list of offers
// comes with a count, and isn't sent again while that stays the same.
class GuildLending : public BaseModel {
 public:
  static constexpr size_t maxLentPets = 1;

  void onRegister() override;

  // -- The player's own, each by its {partner_id} or {pet_id}. A loan has that id, `time`, how
  // often it was `hired`, and the `mana` that it has earned.

  void loadSentHeros(Done done);
  void loadRentPets(Done done);
  void rentHero(const Value& params, Done done);
  void rentPet(const Value& params, Done done);
  void getRentBack(const Value& params, Done done);
  void getRentPetBack(const Value& params, Done done);
  const Value& getSentHeros() const { return sentHeros_; }
  const Value& getRentPets() const { return rentPets_; }

  // -- The mates'. The params may have load_place, campaign_type and rent_type.

  void loadAllTeamHeros(Value params, Done done);
  void loadAllTeamPets(Value params, Done done);
  const Value& getAllTeamHeros() const { return heroes_.list; }
  const Value& getAllTeamPets() const { return pets_.list; }
  const Value& getAllMarchTeamHeros() const { return allMarchTeamHeros_; }
  // From now on nothing more of this unit's owner can be hired, until the list is replaced.
  void setUseRent(const Unit& hero);
  void setUseRentPet(const Unit& pet);

  Value tutorRentHeroes;

 private:
  struct Offers {
    Value list = Value::list();
    std::optional<int64_t> rentCount;
    std::optional<int> loadPlace;

    Value request(Value params);
    void replace(const Value& offers, const Value& count);
    void keepPlace(const Value& request);
    void markOwnerOf(const Unit& unit);
  };
  void askInto(Value& loans, const char* field, int request, const Value& params, Done done);

  Value sentHeros_ = Value::list(), rentPets_ = Value::list(), allMarchTeamHeros_ = Value::list();
  Offers heroes_, pets_;
};

}  // namespace vyn
