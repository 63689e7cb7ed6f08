#pragma once

#include "engine/bridge.h"

namespace server {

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

// The message that asks for it; real servers have none of this number.
constexpr int buyWithPlayMoney = 800'001;

}  // namespace server
