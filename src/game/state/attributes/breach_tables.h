#pragma once

#include "base/data/config_table.h"
#include "game/state/attributes/positions.h"

namespace vyn {

// A hero's breach: stage by stage, its pieces buy points in a few attributes. The stages before the
// present one count as full. An attribute keeps its position, counted from 1, through all of them.
struct StoneEvolutionTable : ConfigTable {
  Column<int> level{this, "level"}, star{this, "star"};  // required of the hero
  Column<std::vector<int>> attrs{this, "attrs"};
  Column<std::vector<double>> attrsNum{this, "attrs_num"};  // what a point adds to each
  Column<int> limitNum{this, "limit_num"};                  // points to fill one attribute
  StoneEvolutionTable() { parse("stone_evolution"); }

  template <class Number>
  struct Progress {
    Number reached = 0, full = 0;
  };

  int getMaxStage() const { return static_cast<int>(size()); }
  int absoluteLimit(int stage) const {
    int points = 0;
    for (int i = 1; i <= std::min(stage, getMaxStage()); ++i) points += limitNum(i);
    return points;
  }
  double getAttrLimit(int stage, int index) const {
    double value = 0;
    for (int i = 1; i <= std::min(stage, getMaxStage()); ++i) {
      value += limitNum(i) * nth(attrsNum(i), index);
    }
    return value;
  }
  Progress<double> getCumAttr(int stage, int points, int index) const {
    if (stage <= 0) return {};
    const double before = getAttrLimit(stage - 1, index), step = nth(attrsNum(stage), index);
    return {before + points * step, before + limitNum(stage) * step};
  }
  Progress<double> getCumAttrByType(int stage, int points, int type) const {
    const int index = positionOf(attrs(stage), type);
    return index == 0 ? Progress<double>() : getCumAttr(stage, points, index);
  }
  Progress<int> getCumLimit(int stage, int points) const {
    return {absoluteLimit(stage - 1) + points, absoluteLimit(stage)};
  }
};

// Items that can replace a hero's own pieces.
struct StoneTicketTable : ConfigTable {
  Column<std::vector<int>> stoneTicketItems{this, "stone_ticket_items"};
  StoneTicketTable() { parse("stone_ticket"); }
};

TABLE(StoneEvolutionTable, stoneEvolution)
TABLE(StoneTicketTable, stoneTicket)

}  // namespace vyn
