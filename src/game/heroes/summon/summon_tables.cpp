#include "game/heroes/summon/summon_tables.h"

#include "names/SummonType.h"

namespace vyn {

int SummonOrder::draws() const {
  switch (type) {
    case SummonType::Mana:
      if (index == SummonType::Hundred) return 100;
      [[fallthrough]];
    case SummonType::Crystal:
      if (index == SummonType::Ten) return 10;
      return index == SummonType::Single || index == SummonType::Free;
    case SummonType::Stone:
    case SummonType::Magic:
      return 5;
    case SummonType::CouponType1:
    case SummonType::CrystalDiscountOne:
      return 1;
    case SummonType::CouponType2:
    case SummonType::CrystalDiscountTen:
      return 10;
    default:
      return 0;
  }
}

bool SummonOrder::takesGold() const { return type == SummonType::Mana; }

int64_t SummonOrder::price() const {
  const SummonTable& table = *tables::summon;
  switch (type) {
    case SummonType::Mana:
      if (index == SummonType::Free) return 0;
      if (index == SummonType::Hundred) return table.manaHundred(type);
      return index == SummonType::Ten ? table.manaTen(type) : table.mana(type);
    case SummonType::Crystal:
      if (index == SummonType::Free) return 0;
      return index == SummonType::Ten ? table.crystalTen(type) : table.crystal(type);
    case SummonType::Stone:
      return table.stone(type);
    default:
      return table.crystal(type);
  }
}

int SummonOrder::ticket() const {
  switch (type) {
    case SummonType::CouponType1:
      return summonCoupon;
    case SummonType::CouponType2:
      return tenSummonCoupon;
    case SummonType::CrystalDiscountOne:
      return discountCard;
    case SummonType::CrystalDiscountTen:
      return tenDiscountCard;
    default:
      return 0;
  }
}

}  // namespace vyn
