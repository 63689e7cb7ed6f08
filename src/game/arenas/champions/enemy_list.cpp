#include "game/arenas/champions/enemy_list.h"

#include <cmath>

#include "base/windows/tied.h"
#include "game/arenas/champions/league_widgets.h"
#include "game/ui/window.h"

namespace vyn {

static bool isOwn(const LeagueInfo::Enemy& enemy) {
  return enemy.playerID == selfPlayer().playerID;
}

void LeagueEnemyList::show(const LeagueInfo& info, int group, int64_t now) {
  group_ = group;
  ownRank_ = info.rank;
  rows_.clear();
  for (const LeagueInfo::Enemy& enemy : info.enemies) {
    rows_.push_back({enemy, Protection(enemy.lastAttacked, now)});
  }
  const Ref<CellList> list = window_.list("list_rank");
  list->setBounce(false);
  list->showCount(rows_.size(),
                  [this](LayoutHost& cell, size_t index) { createRankItem(cell, index); });
}

// Shows the player's row below the next three to beat, and part of a further row at both ends.
void LeagueEnemyList::scrollToOwnRow() {
  constexpr ptrdiff_t above = 3;
  const auto own = std::ranges::find_if(rows_, [](const Row& row) { return isOwn(row.enemy); });
  if (own == rows_.end() || own - rows_.begin() <= above) return;
  const Ref<CellList> list = window_.list("list_rank");
  const float spare = list->contentSize().height - (above + 1) * rowHeight_;
  list->scrollTo(list->startOf(static_cast<size_t>(own - rows_.begin() - above)) - spare / 2);
}

void LeagueEnemyList::tick(bool isParty) {
  const Ref<CellList> list = window_.list("list_rank");
  for (size_t index = 0; index < rows_.size(); ++index) {
    Row& row = rows_[index];
    if (!row.protection.isOn()) continue;
    row.protection.tick(isParty);
    if (const Ref<LayoutHost> cell = list->cell(index)) showProtection(*cell, row);
  }
}

void LeagueEnemyList::createRankItem(LayoutHost& cell, size_t index) {
  constexpr float gap = 5;
  const Row& row = rows_[index];
  const LeagueInfo::Enemy& enemy = row.enemy;
  rowHeight_ = cell.contentSize().height + gap;
  showGroupGround(cell, group_);
  cell.setShown({{"own_mark", isOwn(enemy)}});
  cell.setTexts({{"txt_name", enemy.name}, {"num_score", enemy.point}});
  for (const char* text : {"txt_name", "txt_score", "num_score", "txt_protect", "num_protect"}) {
    cell.label(text)->setOutline(groupOutline(group_), 2);
  }
  cell.node("pos_rank")->addChild(rankDigits(enemy.rank, "w_"));
  showProtection(cell, row);
  if (!isOwn(enemy)) window_.onTap(cell, [this, index] { meet(index); });
}

void LeagueEnemyList::showProtection(LayoutHost& cell, const Row& row) {
  cell.setShown({{"protection", row.protection.isOn()}});
  cell.setTexts({{"num_protect", row.protection.text()}});
}

void LeagueEnemyList::meet(size_t index) {
  ChampionsLeague& league = model<ChampionsLeague>();
  if (league.isChangeGroup) return window_.openWindow("champions_switch");
  if (static_cast<int>(index) + 1 - ownRank_ > leagueReach) {
    return toast(tr("CHAMPIONS_LEAGUE_OUT_RANK"));
  }
  const LeagueInfo::Enemy enemy = rows_[index].enemy;
  const Point place = snapTo(index);
  // Asked whenever "Challenge" is tapped: the protection may end, and the list be reloaded, before.
  const auto mayChallenge = [this, id = enemy.playerID] {
    return std::ranges::none_of(
        rows_, [id](const Row& row) { return row.enemy.playerID == id && row.protection.isOn(); });
  };
  league.getEnemy({{"enemy_id", enemy.playerID}}, window_.ifOk([=, this](const Value& reply) {
    window_.openWindow("champions_rank", {{"player_id", enemy.playerID},
                                          {"player_name", enemy.name},
                                          {"rank", enemy.rank},
                                          {"posX", place.x},
                                          {"posY", place.y},
                                          {"heros", reply["heros"]},
                                          {"pet", reply["pet"]},
                                          {"isChallenge", tied(window_, mayChallenge)}});
  }));
}

Point LeagueEnemyList::snapTo(size_t index) {
  const Ref<CellList> list = window_.list("list_rank");
  const float height = list->contentSize().height;
  const int row = static_cast<int>(index) + 1;
  // The row at the foot of the list.
  int last = static_cast<int>(std::ceil((list->scrolled() + height) / rowHeight_ - 0.5f));
  last = std::max(last, 3);
  if (last - row >= 4) --last;
  if (last < row) ++last;
  list->scrollTo(static_cast<float>(last) * rowHeight_ - height);
  return list->position() + Point{0, static_cast<float>(last - row) * rowHeight_};
}

}  // namespace vyn
