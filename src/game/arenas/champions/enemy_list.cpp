#include "game/arenas/champions/enemy_list.h"

#include <cmath>

#include "game/arenas/champions/league_widgets.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {

static bool isOwn(const LeagueInfo::Enemy& enemy) {
  return enemy.playerID == selfPlayer().playerID;
}

// Of the hero table.
static std::vector<int> rowsOf(const std::vector<int>& ownHeroes) {
  std::vector<int> rows;
  for (int id : ownHeroes) {
    if (const Ref<Hero> hero = selfPlayer().getHeroByID(id)) rows.push_back(hero->getTableID());
  }
  return rows;
}

void LeagueEnemyList::show(const LeagueInfo& info, int group, int64_t now) {
  group_ = group;
  ownRank_ = info.rank;
  rows_.clear();
  for (const LeagueInfo::Enemy& enemy : info.enemies) {
    rows_.push_back({enemy, Protection(enemy.lastAttacked, now)});
    if (isOwn(enemy)) rows_.back().enemy.heroes = rowsOf(info.defenseHeroes);
  }
  const Ref<CellList> list = window_.list("list_rank");
  list->setBounce(false);
  list->showCount(rows_.size(),
                  [this](LayoutHost& cell, size_t index) { createRankItem(cell, index); });
}

void LeagueEnemyList::showDefence(const std::vector<int>& ids) {
  for (Row& row : rows_) {
    if (isOwn(row.enemy)) row.enemy.heroes = rowsOf(ids);
  }
  window_.list("list_rank")->refresh();
}

// With those who are next to beat above it, and an equal part of the next row at both ends.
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
  setPlayerAvatar(*cell.node("face"),
                  {.avatarId = enemy.avatar, .avatarFrameId = enemy.avatarFrame});
  showTeam(*cell.node("team"), enemy.heroes);
  showProtection(cell, row);
  if (isOwn(enemy)) return;
  window_.onTap(cell, [this, index] {
    meet(index, [this](const Value& params) { window_.openWindow("champions_rank", params); });
  });
  cell.onTap("challenge", [this, index] {
    meet(index, [this](const Value& params) { challengeInLeague(window_, params); });
  });
}

void LeagueEnemyList::showTeam(Node& place, const std::vector<int>& heroes) {
  const float side = place.contentSize().height;
  for (float x = 0; int hero : heroes) {
    Node& cell = place.add(make<Node>());
    cell.setContentSize({side, side});
    cell.setPosition(std::exchange(x, x + side + 6), 0);
    setAvatarBorder(hero, cell);
  }
}

// Who stands higher is worth a fight; the first, above whom nobody stands, fights those behind.
bool LeagueEnemyList::isWorthAFight(const LeagueInfo::Enemy& enemy) const {
  if (ownRank_ > 1) return enemy.rank < ownRank_;
  return !isOwn(enemy) && enemy.rank - ownRank_ <= leagueReach;
}

void LeagueEnemyList::showProtection(LayoutHost& cell, const Row& row) const {
  const bool isOn = row.protection.isOn();
  cell.setShown({{"protection", isOn}, {"challenge", !isOn && isWorthAFight(row.enemy)}});
  cell.setTexts({{"num_protect", row.protection.text()}});
}

void LeagueEnemyList::meet(size_t index, std::function<void(const Value& params)> goOn) {
  ChampionsLeague& league = model<ChampionsLeague>();
  if (league.isChangeGroup) return window_.openWindow("champions_switch");
  if (static_cast<int>(index) + 1 - ownRank_ > leagueReach) {
    return toast(tr("CHAMPIONS_LEAGUE_OUT_RANK"));
  }
  const LeagueInfo::Enemy enemy = rows_[index].enemy;
  const Point place = snapTo(index);
  league.getEnemy({{"enemy_id", enemy.playerID}}, window_.ifOk([=, this](const Value& reply) {
    // The list may have been loaded anew meanwhile.
    const bool isProtected = std::ranges::any_of(rows_, [&enemy](const Row& row) {
      return row.enemy.playerID == enemy.playerID && row.protection.isOn();
    });
    goOn({{"player_id", enemy.playerID},
          {"player_name", enemy.name},
          {"rank", enemy.rank},
          {"posX", place.x},
          {"posY", place.y},
          {"heros", reply["heros"]},
          {"pet", reply["pet"]},
          {"isChallenge", !isProtected}});
  }));
}

Point LeagueEnemyList::snapTo(size_t index) {
  const Ref<CellList> list = window_.list("list_rank");
  const float height = list->contentSize().height;
  const int row = static_cast<int>(index) + 1;
  // The row that is to stand at the list's foot.
  int last = static_cast<int>(std::ceil((list->scrolled() + height) / rowHeight_ - 0.5f));
  last = std::max(last, 3);
  if (last - row >= 4) --last;
  if (last < row) ++last;
  list->scrollTo(static_cast<float>(last) * rowHeight_ - height);
  return list->position() + Point{0, static_cast<float>(last - row) * rowHeight_};
}

}  // namespace vyn
