#include "base/tables/misc.h"
#include "game/social/friends/social_tables.h"
#include "names/mid.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"
#include "server/mail.h"

// The player's "fundings" are all that run: {id, table_id, player_id, player_name, stones,
// start_time, end_time, is_invested}. Beside these stones, somebody else invests every ten minutes.
namespace server {
using vyn::mid;

namespace {

constexpr int fundingIsOver = 75'113, fundsAlready = 75'114;
constexpr int64_t secondsPerInvestor = 600;

const vyn::IndiegogoTable& projects() { return *vyn::tables::indiegogo; }

int64_t stonesOfFunding(const Value& funding, int64_t now) {
  const int64_t run =
      std::min(now, funding["end_time"].integer()) - funding["start_time"].integer();
  return funding["stones"].integer() +
         run / secondsPerInvestor * projects().participationStone(funding["table_id"].toInt());
}

bool isOwnFunding(const Value& player, const Value& funding) {
  return funding["player_id"] == player["player_id"];
}

void settleFunding(Value& player, const Value& funding, bool isReached) {
  const int id = funding["table_id"].toInt();
  const bool isOwn = isOwnFunding(player, funding);
  if (!isOwn && !funding["is_invested"]) return;
  Mail mail{.title = projects().name(id), .content = "All the stones are in. Thank you!"};
  if (!isReached) {
    mail.content = "Too few people joined in. Here are your stones.";
    mail.money = {
        {"spirit_stone", isOwn ? projects().issueStone(id) : projects().participationStone(id)}};
  } else if (isOwn) {
    mail.items = {{projects().issueAward(id), projects().issueAwardNum(id)}};
  } else {
    mail.items = {{projects().participationAward(id), projects().participationAwardNum(id)}};
  }
  sendMail(player, mail);
}

void endFundings(Value& player, int64_t now) {
  for (size_t place = player["fundings"].size(); place-- > 0;) {
    const Value funding = player["fundings"][place];
    const bool isReached =
        stonesOfFunding(funding, now) >= projects().achieveStone(funding["table_id"].toInt());
    if (!isReached && now < funding["end_time"].integer()) continue;
    player.edit("fundings").remove(place);
    settleFunding(player, funding, isReached);
  }
}
const AsTimePasses fundingsEnd{endFundings};

Value beginFunding(Value& player, int project, const Value& owner, int64_t now) {
  earn(player, "last_funding", 1);
  const Value funding{{"id", player["last_funding"]},
                      {"table_id", project},
                      {"player_id", owner["player_id"]},
                      {"player_name", owner["player_name"]},
                      {"stones", projects().issueStone(project)},
                      {"start_time", now},
                      {"end_time", now + projects().time(project)}};
  player.edit("fundings").add(funding);
  return funding;
}

Value shownFunding(Value funding, int64_t now) {
  return funding.set("stones", stonesOfFunding(funding, now));
}

Value shownFundings(const Value& player, bool withOwnStones, int64_t now) {
  Value list = Value::list();
  for (const Value& funding : player["fundings"]) {
    const bool hasJoined = isOwnFunding(player, funding) || funding["is_invested"];
    if (hasJoined == withOwnStones && std::ssize(list) < vyn::tables::misc->indiegogoQueryNum) {
      list.add(shownFunding(funding, now));
    }
  }
  return {{"list", list}};
}

bool runsProject(const Value& player, int project, bool isOwn) {
  return std::ranges::any_of(player["fundings"], [&](const Value& funding) {
    return funding["table_id"].toInt() == project && isOwnFunding(player, funding) == isOwn;
  });
}

void requireFundingLevel(const Value& player) {
  if (player["lev"].toInt() < vyn::tables::misc->crowdFundLevLimit) throw Refusal{notPossible};
}

Value& fundingOf(Value& player, const Value& id) {
  const size_t place = placeIn(player["fundings"], "id", id);
  if (place == player["fundings"].size()) throw Refusal{fundingIsOver};
  return player.edit("fundings").edit(place);
}

}  // namespace

// Each project always has a funding that somebody else has started.
ANSWER(mid::INDIEGOGO_GET_FUNDING_LIST) {
  requireFundingLevel(player);
  for (int project : projects().ids()) {
    if (runsProject(player, project, false)) continue;
    const Value owner = neighbour(player["last_funding"].toInt() * 5 % knownNeighbours);
    beginFunding(player, project, owner, world.now() - project * secondsPerInvestor);
  }
  return shownFundings(player, false, world.now());
}

ANSWER(mid::INDIEGOGO_GET_FUNDING_INFO) { return shownFundings(player, true, world.now()); }
ANSWER(mid::INDIEGOGO_GET_INFO_BY_ID) {
  return shownFunding(fundingOf(player, request["id"]), world.now());
}

ANSWER(mid::INDIEGOGO_RELEASE_FUNDING) {
  const int project = request["table_id"].toInt();
  requireFundingLevel(player);
  if (!projects().has(project)) throw Refusal{notPossible};
  if (runsProject(player, project, true)) throw Refusal{fundsAlready};
  pay(player, "spirit_stone", projects().issueStone(project));
  countDeed(player, {vyn::deed::projectJoined});
  return beginFunding(player, project, asOthersSee(player), world.now());
}

ANSWER(mid::INDIEGOGO_INVEST_FUNDING) {
  requireFundingLevel(player);
  const Value before = fundingOf(player, request["id"]);
  if (isOwnFunding(player, before) || before["is_invested"]) throw Refusal{fundsAlready};
  const int stones = projects().participationStone(before["table_id"].toInt());
  pay(player, "spirit_stone", stones);
  countDeed(player, {vyn::deed::projectJoined});
  Value& funding = fundingOf(player, request["id"]).set("is_invested", true);
  earn(funding, "stones", stones);
  return shownFunding(funding, world.now());
}

}  // namespace server
