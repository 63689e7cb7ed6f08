#include "base/tables/misc.h"
#include "base/text/colors.h"
#include "base/text/localizer.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"
#include "game/events/festivals/dragon_boat/later/moonlit_boat.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat2017_main": the crew in its boat, and the ways to the race.
class DragonBoat2017MainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(boats_);
    const auto opens = [this](const char* button, const char* window) {
      onTap(button, [this, window] { openWindow(window); });
    };
    opens("rule_btn", "dragon_boat2017_rule");
    opens("select_team_btn", "dragon_boat2017_select_team");
    opens("exchange_btn", "dragon_boat2017_shop");
    onTap("rank_btn", [this] {
      boats_.getRankData(
          ifOk([this](const Value& reply) { openWindow("dragon_boat2017_rank", reply); }));
    });
    onTap("boating_btn", [this] {
      boats_.race.next(always([this] { askForTickets(); }), always([this] { row(); }));
    });
    boats_.race.endInterrupted();
  }

  void didOpen(const Value&) override {
    if (std::exchange(boats_.hasShowTip, true)) return;
    openWindow("pic_tip", {{"path", "windows/activities/1104/main/tip_pic.png"}});
  }

  void showState() override {
    const int64_t tickets = itemCount(ticket_);
    setTexts({{"remain_time_txt", countText(tickets)}});
    label("remain_time_txt")->setTextColor(tickets > 0 ? Color{232, 130, 18} : vyn::color::RED);
    addMoonlitBoat(*node("boat_container"), boats_);
  }

  void askForTickets() {
    if (boats_.phase() != EventModel::Phase::Playing) return notice(tr("DRAGON_BOAT2017_CLOSED"));
    if (itemCount(ticket_) <= 0) {
      return notice(tr("NO_DRAGONBOAT_TIME_LEFT"));
    }
    openWindow("dragon_boat2017_confirm_start",
               {{"item_id", ticket_},
                {"callback", [this](const Value& tickets) { pay(tickets.toInt()); }}});
  }

  void pay(int tickets) {
    const int boat = boats_.getBoatID();
    const int64_t price = int64_t{tables::activityDragonship2->crystal(boat)} * tickets;
    const auto start = [this, boat, tickets] {
      boats_.startBoating(boat, tickets, ifOk([this] {
                            showState();
                            row();
                          }));
    };
    if (price == 0) return start();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}, {ticket_, tickets}},
           .words = tr("DRAGONBOAT2017_COST_TIPS", price, tables::activityDragonship2->name(boat)),
           .checksFundsFirst = true},
          start);
  }

  void row() { openWindow("dragon_boat2017_boating"); }

  DragonBoat2017& boats_ = model<DragonBoat2017>();
  const int ticket_ = tables::misc->activityDragonBoatTicket;
};
WINDOW(DragonBoat2017MainWindow)

// "dragon_boat2017_confirm_start" {item_id, callback}: how many tickets for this race? The more,
// the more it brings.
class DragonBoat2017ConfirmStartWindow : public CountWindow {
  void willOpen(const Value& params) override {
    const int ticket = params["item_id"].toInt();
    askHowMany({.title = tr("SELECT_NUM"), .item = ticket, .max = itemCount(ticket)},
               [this, callback = params["callback"]](int count, const Done&) {
                 close([callback, count] { callback(count); });
               });
  }
};
WINDOW(DragonBoat2017ConfirmStartWindow)

}  // namespace
}  // namespace vyn
