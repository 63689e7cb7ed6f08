#pragma once

#include "engine/device/bridge.h"

namespace vyn {

// Takes the place of the phone's store on a computer: it asks, and lets the game's server on this
// machine give what was bought. No money is spent.
//
//   setBridge(std::make_unique<PlayMoneyStore>());
class PlayMoneyStore : public engine::Bridge {
 public:
  std::optional<engine::Value> call(const std::string& method, const engine::Value& offer) override;

 private:
  engine::Ref<engine::Object> asker_ = engine::make<engine::Object>();
};

}  // namespace vyn
