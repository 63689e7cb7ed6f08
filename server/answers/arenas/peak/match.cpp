#include "server/answers/arenas/peak/match.h"

#include <set>

#include "game/arenas/peak/best_of_three.h"
#include "game/battle/rules/report.h"
#include "names/CampaignType.h"
#include "server/belongings.h"
#include "server/growth.h"

namespace server {
namespace {

using vyn::BestOfThree;
constexpr int peakType = vyn::CampaignType::SUPER_ARENA;

int checkedRound(Value& player, const PeakMatch& match, const Value& text) {
  const Value report = engine::parseJson(text.view()).value_or(Value());
  const std::optional<vyn::BattleSetup> setup = vyn::replayOf(report, peakType);
  if (!setup || setup->seed != peakSeed(player) || !setup->inputs.empty()) {
    throw Refusal{implausibleResult};
  }
  const size_t round = match.stars.size();
  return checkedStar(report, peakType,
                     setupOf(peakType, match.attackers[round], match.defenders[round]));
}

// `play` returns the star of the next round, and adds its report.
template <class Play>
void playRounds(PeakMatch& match, Play play) {
  BestOfThree score;
  do {
    match.stars.push_back(play(match.stars.size()));
  } while (score.setBattleResult(static_cast<int>(match.stars.size()), match.stars.back()));
  match.isWon = *score.getTotalResult();
}

}  // namespace

RoundTeams loadRoundTeams(Value& player, const Value& texts) {
  if (texts.items().size() != BestOfThree::maxRounds) throw Refusal{notPossible};
  RoundTeams teams;
  std::set<int> kinds;
  for (const std::string& text : texts.texts()) {
    const size_t at = text.find('@');
    teams.push_back(
        loadTeam(player, text.substr(0, at), at == text.npos ? "" : text.substr(at + 1)));
    if (teams.back().empty()) throw Refusal{notPossible};
    for (const Ref<Unit>& unit : teams.back()) {
      if (!kinds.insert(unit->getFirstTableID()).second) throw Refusal{notPossible};
    }
  }
  return teams;
}

Value roundTeamTexts(const Value& request) {
  Value texts;
  for (int round = 1; round <= BestOfThree::maxRounds; ++round) {
    const std::string number = std::to_string(round), pet = request["pet" + number].text();
    texts.add(request["team" + number].text() + (pet.empty() ? "" : "@" + pet));
  }
  return texts;
}

Value formationsOf(const RoundTeams& teams) {
  Value formations = Value::list();
  for (const std::vector<Ref<Unit>>& team : teams) {
    Value formation;
    for (const Ref<Unit>& unit : team) {
      if (unit->isPet()) {
        formation.set("pet_info", unit->toParams());
      } else {
        formation.edit("formation_info").add(wholeRecord(*unit));
      }
    }
    formations.add(formation);
  }
  return formations;
}

Value dealtTeams(const Value& player) {
  constexpr size_t rounds = BestOfThree::maxRounds;
  Value::List heroes = player["heros"].items();
  if (heroes.size() < rounds) return Value::list();
  std::ranges::stable_sort(heroes, std::greater(),
                           [](const Value& hero) { return hero["lev"].toInt(); });
  std::vector<std::string> texts(rounds);
  for (size_t i = 0; i < std::min(heroes.size(), 5 * rounds); ++i) {
    texts[i % rounds] += (i < rounds ? "" : "|") + heroes[i]["partner_id"].text();
  }
  for (size_t i = 0; const Value& pet : player["pets"]) {
    if (i < rounds && pet["is_born"].toInt() == 1) texts[i++] += "@" + pet["pet_id"].text();
  }
  return texts;
}

uint32_t peakSeed(Value& player) {
  if (!player.has("peak_seed")) player.set("peak_seed", newSeed());
  return static_cast<uint32_t>(player["peak_seed"].integer());
}

PeakMatch takePeakMatch(Value& player, const Value& request, RoundTeams defenders) {
  PeakMatch match{loadRoundTeams(player, roundTeamTexts(request)), std::move(defenders)};
  match.reports = request["reports"];
  playRounds(match,
             [&](size_t round) { return checkedRound(player, match, match.reports[round]); });
  if (match.stars != request["stars"].integers() || match.stars.size() != match.reports.size()) {
    throw Refusal{implausibleResult};
  }
  player.remove("peak_seed");
  settleFight(player, {peakType, 0, match.isWon ? 1 : 0, request["team1"], request["pet1"]});
  earn(player, "top_coin", match.isWon ? 30 : 10);
  return match;
}

std::optional<PeakMatch> attackPeakDefense(Value& player, RoundTeams attackers,
                                           const Value& defense) {
  PeakMatch match{std::move(attackers)};
  try {
    match.defenders = loadRoundTeams(player, defense);
  } catch (const Refusal&) {
    return {};
  }
  playRounds(match, [&match](size_t round) {
    const Value report =
        simulateFight(peakType, match.attackers[round], match.defenders[round], newSeed());
    match.reports.add(toJson(report));
    return report["star"].toInt();
  });
  return match;
}

}  // namespace server
