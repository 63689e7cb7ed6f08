#pragma once

namespace vyn {

// The stalls of the window "shop" that keep their goods elsewhere than the shops of the Shop model.
// They have rows in shop_config, too, and open with {shop_type}.
struct ShopStall {
  enum Value : int { Magic = 201, Market = 202, Wardrobe = 203 };
};

}  // namespace vyn
