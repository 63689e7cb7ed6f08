#pragma once

#include "base/names/constants.h"
#include "names/AttributeType.h"

namespace vyn {

inline bool isMainAttr(int type) { return type <= AttributeType::AGILE; }

// The six attributes that the main ones feed.
inline bool isDerivedAttr(int type) {
  using A = AttributeType;
  return type == A::HP || type == A::AD || type == A::AP || type == A::HUJIA || type == A::MOKANG ||
         type == A::AD_BAOJI;
}

// A hero's derived attribute from the main ones, which `main` gives by type. The main attribute of
// the hero's own type also adds to its attack.
template <class Main>
double derivedForHero(int type, int heroType, Main main) {
  using A = AttributeType;
  switch (type) {
    case A::HP:
      return STRENGTH_HP_RATE * main(A::STRENGTH);
    case A::AD:
      return main(A::AGILE) * AGILE_AD_RATE + main(heroType);
    case A::AP:
      return main(A::WISE) * WISE_AP_RATE;
    case A::HUJIA:
      return AGILE_HUJIA_RATE * main(A::AGILE) + STRENGTH_HUJIA_RATE * main(A::STRENGTH);
    case A::MOKANG:
      return WISE_MOKANG_RATE * main(A::WISE);
    case A::AD_BAOJI:
      return AGILE_AD_BAOJI_RATE * main(A::AGILE);
    default:
      return 0;
  }
}

template <class Main>
double derivedForPet(int type, Main main) {
  using A = AttributeType;
  switch (type) {
    case A::HP:
      return STRENGTH_HP_RATE_PET * main(A::STRENGTH);
    case A::AD:
      return STRENGTH_AD_RATE_PET * main(A::STRENGTH);
    case A::AP:
      return WISE_AP_RATE_PET * main(A::WISE);
    case A::HUJIA:
      return AGILE_HUJIA_RATE_PET * main(A::AGILE) + STRENGTH_HUJIA_RATE_PET * main(A::STRENGTH);
    case A::MOKANG:
      return WISE_MOKANG_RATE_PET * main(A::WISE);
    case A::AD_BAOJI:
      return AGILE_AD_BAOJI_RATE_PET * main(A::AGILE);
    default:
      return 0;
  }
}

}  // namespace vyn
