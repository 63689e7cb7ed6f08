#include "game/arenas/common/rank_rule_window.h"

#include "game/ui/window.h"

namespace vyn {
namespace {

int lastRankOf(const Bands& bands, int id) { return bands.range(id).second; }

}  // namespace

void RankRuleWindow::addOwnBand(const Bands& bands, int rank, const RewardsOf& rewards) {
  addOwnRank(rankBandText(bands, rank), rewards(bands.getID(rank)));
}

void RankRuleWindow::addRankBands(const Bands& bands, int ownRank, const RewardsOf& rewards,
                                  int max) {
  addBands(bands, rewards, {.max = max, .ownRank = ownRank, .title = [&](int id) {
                              return rankBandTitle(bands, id);
                            }});
}

void RankRuleWindow::addSection(std::string_view heading, std::string_view text) {
  addHeading(tr(heading));
  addText(tr(text));
}

std::string rankBandText(const Bands& bands, int rank) {
  constexpr int endOfLadder = 50000;
  const int id = bands.getID(rank);
  const int before = lastRankOf(bands, id - 1), last = lastRankOf(bands, id);
  if (lastRankOf(bands, id + 1) == 0) return tr("RULE_RANK_TEXT", rank, last, endOfLadder);
  if (last == before + 1) return tr("RULE_RANK_TEXT2", rank, rank);
  return tr("RULE_RANK_TEXT", rank, before, last);
}

std::string rankBandTitle(const Bands& bands, int id) {
  const int before = lastRankOf(bands, id - 1), last = lastRankOf(bands, id);
  return rankTitle(id > 1 && last > before + 1 ? before : last, last);
}

}  // namespace vyn
