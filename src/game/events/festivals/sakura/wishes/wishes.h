#pragma once

#include "base/data/config_table.h"
#include "base/tables/misc.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/draws/event_draw.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

// What a wish may bring.
struct ActivitySakuraWishesTable : ConfigTable {
  Column<int> rarity{this, "rarity"}, item{this, "item"}, num{this, "num"};
  Column<double> rate{this, "rate"};
  Column<int> vipLimit{this, "vip_limit"};
  Column<int> isRarest{this, "is_rarest"};  // the bonus brings one of these
  explicit ActivitySakuraWishesTable(const std::string& file = "activity_chest_us") { parse(file); }
};
TABLE(ActivitySakuraWishesTable, activitySakuraWishes)
struct ActivitySakuraWishes2Table : ActivitySakuraWishesTable {
  ActivitySakuraWishes2Table() : ActivitySakuraWishesTable("activity_chest_us2") {}
};
TABLE(ActivitySakuraWishes2Table, activitySakuraWishes2)

// The rules of both editions, for client and server.
namespace wishes {

// As requests name them. Each costs crystals or tickets.
enum Way { One = 1, Ten, OneTicket, TenTicket };
inline bool takesTickets(int way) { return way >= OneTicket; }
inline int countOf(int way) { return way == Ten || way == TenTicket ? 10 : 1; }
inline int64_t crystalsFor(int way) {
  return nth(tables::misc->getValue("sakura_wishes_price").integers(), way);
}
inline int ticket() { return tables::misc->getValue("sakura_wishes_ticket").toInt(); }

inline const ActivitySakuraWishesTable& table(int activity) {
  if (activity == Activities::SAKURA_WISHES2) return *tables::activitySakuraWishes2;
  return *tables::activitySakuraWishes;
}
inline PrizePool pool(int activity, int vip) {
  return poolByRate(table(activity), table(activity).vipLimit, vip);
}

// Each time this many wishes were made, a bonus is due.
inline int wishesPerBonus() { return tables::misc->getValue("sakura_wishes_bonus").toInt(); }
inline int64_t towardsBonus(const Value& details) {
  return details["wishes"].integer() - details["bonuses"].integer() * wishesPerBonus();
}

}  // namespace wishes

// Wishes on Petals.
class SakuraWishes : public EventModel {
 public:
  SakuraWishes() : EventModel(Activities::SAKURA_WISHES) {}

  void summonOne(Done done) { wish(wishes::One, std::move(done)); }
  void summonTen(Done done) { wish(wishes::Ten, std::move(done)); }
  void summonOneTicket(Done done) { wish(wishes::OneTicket, std::move(done)); }
  void summonTenTicket(Done done) { wish(wishes::TenTicket, std::move(done)); }
  void summonSuperRare(Done done);
  // Otherwise only the server knows whether a bonus is due.
  bool isCountKnown() const { return details().has("wishes"); }

 protected:
  explicit SakuraWishes(int activity) : EventModel(activity) {}
  virtual Ask askFor(int way);
  virtual int bonusMid() const { return mid::SAKURA_WISHES_SUPER_BONUS; }

 private:
  void wish(int way, Done done);
  void count(const char* field, int more);
};

// Wishes on Snowflakes, half a year later.
class SakuraWishes2 : public SakuraWishes {
 public:
  SakuraWishes2() : SakuraWishes(Activities::SAKURA_WISHES2) {}

 private:
  Ask askFor(int way) override;
  int bonusMid() const override { return mid::SAKURA_WISHES2_SUPER_BONUS; }
};

}  // namespace vyn
