#pragma once

#include "base/windows/layout_host.h"
#include "game/state/backpack/backpack.h"

// The pieces that all lists of the bag share.
namespace vyn {

// Fills a cell of the layout windows/backpack_window/item.
void showBackpackItem(LayoutHost& cell, const Backpack::Entry& entry);

// Fills the node "item_detail" of the layout windows/backpack_window/detail, except for its price
// and its buttons. The panel hides for an item that the bag hasn't got; one that was hidden slides
// in from `slide` to the side.
void showItemPanel(LayoutHost& host, int itemID, float slide);

// What the player gets for one of an item.
struct ItemPrice {
  enum Way { Sell, ResolveInscription, ResolveRoomKey } way = Sell;
  int64_t amount = 0;
  std::string picture = {};
  int item = 0;  // unless it is money

  static ItemPrice of(int itemID);
  // Fills a square node.
  void showMoney(Node& container) const;
};

}  // namespace vyn
