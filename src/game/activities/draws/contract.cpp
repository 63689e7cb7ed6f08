#include <map>

#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/draws/pool_list.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ColorMode.h"
#include "names/mid.h"

// Signed with a Star: contract tickets bring pieces of heroes.
namespace vyn {
namespace {

int contractMisc(const char* key) { return tables::misc->getValue(key).toInt(); }
int contractTicket() { return contractMisc("activity_tie_summon_item"); }
int64_t ticketsForSale(const Value& details) {
  return contractMisc("activity_tie_ticket_buy_limit") - details["buy_times"].integer();
}

const Registered<EventDraw> contract{
    {.activity = Activities::Contract,
     .pool =
         [](const ActivityFacts& facts) {
           const ActivityContractTable& table = *tables::activityContract;
           return poolByRate(table, table.vipLimit, facts.vip);
         },
     .prize = [](int row) -> Reward {
       return {tables::activityContract->itemID(row), tables::activityContract->itemNum(row)};
     },
     .ticket = contractTicket,
     .result = "activity_contract_award_show",
     .sentence = "ACTIVITY_CONTRACT_TEXT_8"}};

const Registered<Activity> contractPage{drawPage(
    {.id = Activities::Contract,
     .details = {{"buy_times", 0}},
     .entries = {drawEntry(),
                 {.text = "DRAW_PRIZES", .feature = "activity_contract_browse", .isInfoOnly = true},
                 {.text = "DRAW_BUY_TICKETS",
                  .feature = "activity_contract_buy_ticket",
                  .isShown = [](const Value& details) { return ticketsForSale(details) > 0; }}},
     // The push names the prize by its row.
     .broadcast = [](const std::string& sentence, const Value& msg) {
       const int prize = tables::activityContract->itemID(msg["table_id"].integer());
       return format(sentence, msg["region"], msg["player_name"], tables::item->name(prize));
     }})};

class Contract : public EventModel {
 public:
  Contract() : EventModel(Activities::Contract) {}
  Request<int> buyTickets{
      *this, mid::ACTIVITY_CONTRACT_BUG_TICKET, {"num"}, grants, keeps("buy_times")};
  int64_t ticketsLeft() const { return ticketsForSale(details()); }
};
MODEL(Contract)

// The pool, by rarity.
class ActivityContractBrowseWindow : public PoolListWindow {
  void layout(const Value&) override {
    const ActivityContractTable& table = *tables::activityContract;
    setTitle(tr("ACTIVITY_CONTRACT_TEXT_3"));
    std::map<int, std::vector<Reward>> prizes;  // also those of a higher VIP level
    for (int row : table.ids()) {
      prizes[table.rarity(row)].push_back({table.itemID(row), table.itemNum(row)});
    }
    const PrizePool pool = EventDraw::of(Activities::Contract)->ownPool();
    const std::vector<double> chances = pool.averageChances();
    std::map<int, double> chanceOf;
    for (size_t i = 0; i < chances.size(); ++i) {
      chanceOf[table.rarity(pool.prizes[i].id)] += chances[i];
    }
    for (int rarity = 1; prizes.contains(rarity); ++rarity) {
      addHeading(tr("ACTIVITY_CONTRACT_TEXT_" + std::to_string(rarity + 8)) + " · " +
                 chanceText(chanceOf[rarity]));
      addPrizes(prizes[rarity]);
    }
  }
};
WINDOW(ActivityContractBrowseWindow)

// Sells tickets up to the limit of this round.
class ActivityContractBuyTicketWindow : public CountWindow {
  void willOpen(const Value&) override {
    const int64_t price = contractMisc("activity_tie_ticket_price");
    askHowMany(
        {.title = tr("DRAW_BUY_TICKETS"),
         .item = contractTicket(),
         .max = [this] { return contract_.ticketsLeft(); },
         .price = price,
         .refusal =
             [this](int) { return contract_.ticketsLeft() > 0 ? "" : tr("NUMBER_HAS_FINISH"); },
         .question =
             [price](int count) { return tr("ACTIVITY_CONTRACT_TEXT_17", count, count * price); },
         .colorMode = ColorMode::PURPLE},
        [this](int count, const Done& done) { contract_.buyTickets(count, done); });
  }

  Contract& contract_ = model<Contract>();
};
WINDOW(ActivityContractBuyTicketWindow)

}  // namespace
}  // namespace vyn
