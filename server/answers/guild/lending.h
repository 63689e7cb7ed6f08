#pragma once

#include "server/world.h"

// Hiring what the guild's mates lend. Each of them lends one hero and one pet a day.
namespace server {

// Pays for the hero (rent_formation, rent_player_id) or the pet (rent_pet_id, rent_pet_player_id)
// that a request names, if it names one. Refuses what isn't on offer. Once for each fight:
//
//   checkFormation(player, request, {.allowsRent = true});
//   payRent(player, request);
void payRent(Value& player, const Value& request);

// A march has one hired hero, who is paid once and stays to its end. The run keeps it as "hired".
void hireForMarch(Value& player, Value& run, const Value& heroID, const Value& ownerID);

// Others who lend heroes for that type of fight, in a field of their own:
//
//   const Registered<OtherLender> tutors{{.campaignType = CampaignType::TUTOR, ...}};
struct OtherLender {
  int campaignType;
  const char* field;
  Value (*offers)(World& world);
};

}  // namespace server
