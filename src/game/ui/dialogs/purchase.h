#pragma once

#include "base/vyn.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/reward.h"

// Paying. The server has the last word; what is compared here spares the player a refusal.
namespace vyn {

// A price, and what the player gets for it:
//
//   offer(*this, {.cost = {{CRYSTAL_ICON, 800}}, .brings = rewardsOfGift(gift)},
//         [this] { buy(); });
struct Deal {
  std::vector<Reward> cost, brings;
  Value words = {};               // a text or a list of lines, in place of the usual question
  bool checksFundsFirst = false;  // skips the question when the player can't pay
  bool comesByMail = false;       // so it needs no room in the bag
  int64_t until = 0;              // when the offer ends, if it does; the question closes then
  // A further condition after a yes, checked before the price. It tells the player what is missing.
  std::function<bool()> check = {};
  int colorMode = 0;                         // of the alerts, if not the asker's
  std::string_view window = "common_alert";  // or "alert_green"
  Value settings = {};                       // more of its params
};
// Asks the player, with cost and goods as icons below the text, unless the bag has no room for the
// goods. After a yes it checks whether the player can pay. If not, it leads to where there is more,
// otherwise it calls `goOn`.
void offer(Object& asker, Deal deal, std::function<void()> goOn);

// Only checks the funds, for a window that shows the price itself. An event's own money, which has
// a picture and no id, is compared by the event.
bool checkFunds(const std::vector<Reward>& cost, int colorMode = 0);

// The colour mode in which an alert looks like the asker's window.
int colorModeOf(const Object& asker);

// How many packs of this size the bag has room for.
int64_t packsThatFit(const Reward& pack);
// Whether any of this fits. If not, it tells the player.
bool checkBagRoom(const std::vector<Reward>& brings);

// An amount of money, by its name in the table eco_type or the path of a picture.
Reward coins(const std::string& money, int64_t count);
// "800 crystals, Silver key X 3"
std::string priceText(const std::vector<Reward>& cost);

// Tells the player why no more can be bought today, and leads to a VIP level that allows more.
void tellSoldOut(const std::string& why, int colorMode = 0);
// Adds to `text` that a higher VIP level allows more, if there is one.
std::string withVipHint(const std::string& text);

}  // namespace vyn
