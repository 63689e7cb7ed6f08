#pragma once

#include <list>

#include "base/models/model.h"

namespace vyn {

class Hero;

// Skill levels that are shown at once and sent to the server later, all of a hero's together. Gold
// and points are deducted at once as well; all three are restored when the server refuses.
class SkillTraining : public BaseModel {
 public:
  void onRegister() override;

  static double getSkillUpgradeDiscount();  // what prices are multiplied by
  static int64_t priceOf(const Hero& hero, int slot, double discount = getSkillUpgradeDiscount());
  static bool isBelowLimit(const Hero& hero, int slot);

  // One level. The caller has checked that the player can pay.
  void levelUp(Hero& hero, int slot);
  bool hasUnsent() const;
  // `done` gets the result, at once if there is nothing to send.
  void send(const Done& done = {});

 private:
  struct Batch {
    int number;
    int64_t heroID;
    std::map<int, int> levels = {};  // by slot
    int64_t gold = 0, points = 0;    // already deducted from the player
    bool isSent = false, wasPutOff = false;
  };

  void pay(int64_t gold, int64_t points);
  void reapplyLevels();
  void sendBatch(Batch& batch, const Done& done);
  void settle(int number, int code, const Value& reply);
  void applyLevels(const Batch& batch, const Value& reply);
  void rollBack(const Batch& batch);
  void onEconomy(const Value& changes);

  std::list<Batch> batches_;
  int lastNumber_ = 0;
};

}  // namespace vyn
