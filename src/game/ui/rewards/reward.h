#pragma once

#include <string>
#include <vector>

#include "base/vyn.h"

// Lists and rows of what the player gets, or could get.
namespace vyn {

// One kind of thing and how much of it. Replies, gifts and prices each name it in their own way;
// from here on all of them look alike.
struct Reward {
  int id = 0;  // an item, a hero, or below 0 money: a CurrencyIcon or a row of the asset table
  int64_t count = 0;
  std::string picture = {};  // takes the place of the icon
  Value spirit = {};         // the record of a piece of spirit equipment
  std::string title = {};    // takes the place of the name

  std::string name() const;  // "Iron sword", "Gold"
  // "Iron sword X 3"; money says only how much: "X 50"; spirit equipment only its suit.
  std::string text() const;
  // Fills a square container. Leave the number out where a text shows it.
  void showIcon(Node& square, bool showsCount = true) const;
  // The same without the number, and money without background and frame.
  void showPlainIcon(Node& square) const;

  bool isHero() const;
};

// What a row of the gift table holds: money first, then the items.
std::vector<Reward> rewardsOfGift(int gift);
// A list of {{"item_id", id}, {"item_num", count}}; the server also uses table_id for item_id.
std::vector<Reward> rewardsOf(const Value& list);
// Items and their counts, as two columns of a table have them, as far as both are given.
std::vector<Reward> rewardsOf(const std::vector<int>& ids, const std::vector<int>& counts);
Value listOf(const std::vector<Reward>& rewards);  // the other way round
// Each kind of such a list once, by rising id. An Item in it counts as one.
std::vector<Reward> countItems(const Value& items);

// One line of a list: the icon, and beside it what it is.
struct RewardLine {
  Size size;
  float icon;
  Point iconAt;  // its middle
  float fontSize;
  Color color;
  Point textAt;  // the left end of its middle
  bool framesMoney = false;
};
Ref<Node> makeRewardLine(const Reward& reward, const RewardLine& look);

}  // namespace vyn
