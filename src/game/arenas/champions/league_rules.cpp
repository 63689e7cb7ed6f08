#include "game/arenas/champions/league_rules.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/time/minute_clock.h"
#include "base/time/server_time.h"

namespace vyn {
namespace {

int leagueSetting(const std::string& name) {
  return tables::misc->getValue("cross_arena_" + name).toInt();
}

int64_t leagueMidnight(int64_t now) {
  constexpr int64_t zone = 8 * 3600;
  return (now + zone) / OneDaySec * OneDaySec - zone;
}

int64_t partyStart(int64_t now) { return leagueMidnight(now) + leagueSetting("party_time_start"); }

}  // namespace

int leagueGroupOf(int level) {
  if (level == leagueSetting("group3_level")) return 3;  // for those of the top level alone
  if (level >= leagueSetting("group2_level")) return 2;
  return level >= leagueSetting("group1_level") ? 1 : 0;
}

int leagueCube() { return leagueSetting("magic_cube_new"); }

int64_t leagueDayStart(int64_t now) {
  const int64_t shift = leagueSetting("first_win_time");
  return leagueMidnight(now - shift) + shift;
}

bool isPartyTime(int64_t now) {
  const int64_t start = partyStart(now);
  return start <= now && now <= start + leagueSetting("party_time");
}

int64_t partyProtection() { return leagueSetting("protect_time_2"); }

int64_t protectionLeft(int64_t lastAttacked, int64_t now) {
  if (lastAttacked == 0) return 0;
  const int64_t attacked = std::min(lastAttacked, now);
  int64_t end = attacked + leagueSetting("protect_time");
  if (isPartyTime(now)) {
    const int64_t start = partyStart(now);
    end =
        attacked > start ? attacked + partyProtection() : std::min(end, start + partyProtection());
  }
  return std::max<int64_t>(end - now, 0);
}

Protection::Protection(int64_t lastAttacked, int64_t serverTime)
    : left_(protectionLeft(lastAttacked, serverTime)),
      updated_(vyn::serverTime().getServerTime()),
      isOn_(left_ > 0) {}

void Protection::tick(bool isParty) {
  const int64_t now = serverTime().getServerTime();
  isOn_ = left_ > 0;
  left_ -= std::max<int64_t>(now - std::exchange(updated_, now), 0);
  if (isParty) left_ = std::min(left_, partyProtection());
}

std::string Protection::text() const { return minuteClock(std::max<int64_t>(left_, 0)); }

}  // namespace vyn
