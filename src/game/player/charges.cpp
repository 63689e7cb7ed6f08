#include "game/player/self_player.h"

// What was bought for real money.
namespace vyn {

void SelfPlayer::queryChargeData(Done done) {
  ask(mid::QUERY_CHARGE_DATA)
      .noRetryPrompt()
      .onOk([this](const Value& reply) {
        vipChargeData.clear();
        for (const Value& charge : reply["charges"]) {
          vipChargeData[static_cast<int>(charge["charge_id"].integer())] =
              static_cast<int>(charge["charge_count"].integer());
        }
      })
      .then(done, Ask::OnlyOk);
}

std::vector<int> SelfPlayer::getNewIDs() const {
  constexpr int neverNew = 80001001;
  std::vector<int> ids;
  for (auto [id, count] : vipChargeData) {
    if (count == 0 && id != neverNew) ids.push_back(id);
  }
  return ids;
}

}  // namespace vyn
