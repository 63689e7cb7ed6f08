#pragma once

#include "base/models/model.h"
#include "game/state/hero/hero.h"

namespace vyn {

// What the player does with spirit equipment. The pieces lie in the bag, also while they are worn:
// then their is_equip names the hero. `done` is called on success and on failure.
class Spirits : public BaseModel {
 public:
  // Takes it from the hero who wore it. The piece 0 leaves the slot empty.
  void wear(const Hero& hero, int slot, int64_t spirit, Done done);
  void strengthen(int64_t spirit, Done done);  // by one level
  void lock(int64_t spirit, bool isLocked, Done done);
  void dissolve(int64_t spirit, Done done);  // only one that is neither worn nor locked

 private:
  void change(int mid, Value params, Done done);
};

// What follows from a piece's record.
namespace spirit {
inline constexpr int slots = 6;
int rowOf(const Value& piece);  // in the spirit table
int slotOf(const Value& piece);
// Attack is of little use to a hero who fights with magic, and magic to all others.
bool isUsefulTo(const Value& piece, const Hero& hero);
int64_t stonesToStrengthen(const Value& piece);  // 0 at the highest level
int64_t stonesOfDissolving(const Value& piece);
}  // namespace spirit

}  // namespace vyn
