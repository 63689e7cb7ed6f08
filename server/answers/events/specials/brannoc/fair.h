#pragma once

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "server/fights.h"

// What the road and the fairground of the Wandering Fair share.
namespace server {

inline const vyn::MiscTable& fairMisc() { return *vyn::tables::misc; }
std::vector<int> idsInText(const Value& list);  // "10001001|10001002"
std::string textOfIds(const std::vector<int>& ids);
std::vector<Ref<Unit>> fairTeam(const std::vector<int>& tableIDs);
// The heroes who offer to come along.
std::vector<int> drawFairGroup(engine::Dice& dice);

}  // namespace server
