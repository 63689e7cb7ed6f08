#pragma once

#include "base/windows/widget.h"

namespace vyn {

class Hero;
struct PieceStatus;

// The tall card of the collection: a hero with its equipment and its pieces.
class CollectCell : public BaseNode {
 public:
  explicit CollectCell(Ref<Hero> hero);
  ~CollectCell() override;

  const Ref<Hero>& hero() const { return hero_; }
  void updatePieces();  // its lights stay as they are
  void showStillCard();

 private:
  void showName();
  void showBorder();
  void showSlot(int slot);
  void showPieces(const PieceStatus& pieces, const char* whenFull);

  Ref<Hero> hero_;
};

}  // namespace vyn
