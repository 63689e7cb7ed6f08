#pragma once

#include <optional>

#include "base/models/model.h"
#include "base/models/red_mark.h"
#include "game/heroes/summon/summon_tables.h"

namespace vyn {

// Summoning heroes: what is on offer, and the summons that are free from time to time.
class Summon : public BaseModel {
 public:
  void onRegister() override;

  // -- Each adds what it brings to the heroes and the bag. `done` is called in any case.

  // {summon_type, summon_index}. A `coupon` of the bag pays for it.
  void summonHero(const Value& params, Done done = {}, int coupon = 0);
  void magicSummonHero(const Value& params, Done done = {});  // {table_id} of the one wished for
  void summonSuperHero(const Value& params, Done done = {});  // {table_id}
  // The one of the first two that fits the order, if the player can pay; otherwise shows what is
  // missing.
  void order(const SummonOrder& order, Done done);

  void loadSummonInfo(const Value& params = {}, Done done = {}, bool showLoading = true);
  // Applies what the login sends.
  void onLoadSummonInfo(const Value& info);
  // The part of it that each summon's reply updates.
  void applyFreeSummons(const Value& info);

  // Seconds until the next free one, 0 when it is there, and nothing until the server has sent it.
  std::optional<int64_t> getNextFreeCrystalSummonTime();
  std::optional<int64_t> getNextFreeManaSummonTime();  // 0 also when none is left today
  int getFreeManaNum() const { return manaFreeNum_; }
  bool hasFreeSummon();

  // Who is featured.
  struct Featured {
    Value main_ids, second_ids;
    int mana_id = 0, pet_id = 0, summon_partner_id = 0, magic_show_id = 0;
  };
  const Featured& getHotSummonStone() const { return featured_; }

 private:
  static void tellOfFreeSummon();
  void applyInfo(const Value& info);

  Featured featured_;
  bool isLoaded_ = false;
  int64_t crystalFreeSummon = 0, lastCrystalFreeSummon = 0;
  int64_t manaFreeSummon = 0, lastManaFreeSummon = 0;
  int manaFreeNum_ = 0;
  RedMark freeSummon_{*this, [this] { return hasFreeSummon(); }, tellOfFreeSummon};
};

// The entries of a reply's `result`, which is a list or a record by position: a hero's record with
// is_partner, or {table_id, item_num}.
Value summonResults(const Value& reply);

}  // namespace vyn
