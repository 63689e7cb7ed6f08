#pragma once

#include "base/vyn.h"

// Paying. The server has the last word; what is asked here spares the player a refusal.
namespace vyn {

// Whether the player has so many crystals. If not, offers the way to more.
bool requireCrystals(int64_t price, int colorMode = 0);
// The same for gold; the way to that may still be closed.
bool requireGold(int64_t price);

// Something that costs crystals:
//
//   payCrystals(*this, {.price = 100, .question = tr("RENAME_COST", 100)}, [this] { rename(); });
struct CrystalPrice {
  int64_t price = 0;
  Value question = {};         // a text or a list of lines; without one nothing is asked
  bool comparesFirst = false;  // doesn't ask who can't pay
  int colorMode = 0;           // of the alerts
};
void payCrystals(Object& asker, const CrystalPrice& price, std::function<void()> buy);

// Adds to `text` that a higher VIP level allows more, if there is one.
std::string withVipHint(const std::string& text);

// One more try, ticket or refill: so many a day, each dearer than the one before.
struct DailyPurchase {
  int bought = 0, allowed = 0;  // today
  int64_t price = 0;            // of the next one
  std::string question;
  std::string soldOut;      // when the day's are bought; leads to what allows more
  bool asksFirst = false;   // tells it only to who agrees to buy
  std::string isFull = {};  // why no more is needed now; empty when there is room
  int colorMode = 0;
  std::function<void()> buy;

  // Whether the player can use more now. If not, a short text says why.
  bool hasRoom() const;
  // Asks, and buys when the player agrees and can.
  void offer(Object& asker) const;
  // What follows a yes; answers whether it was bought.
  bool pay() const;
};

}  // namespace vyn
