#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "base/windows/base_window.h"
#include "game/shops/energy/energy.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

// The window "energy_tips": when energy comes back, and how often it was bought today.
class EnergyTips : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    playSound("ui_tips");
    write();
    every(1, [this] { write(); });
  }

 private:
  void write() {
    const std::string bought = tr("BUY_ENERGY_TIMES", selfPlayer().buyEnergyTimes);
    setTexts({{"data_time_txt", tr("TIME_NOW", date("%X", serverTime().getServerTime()))},
              {"buyenergy_times_txt", bought + "/" + std::to_string(AddEnergy::allowed())},
              {"recover_detail_txt", recovery()}});
    constexpr float aroundRecovery = 95;
    Node& plate = *node("bg_img");
    plate.setContentSize({plate.contentSize().width,
                          node("recover_detail_txt")->contentSize().height + aroundRecovery});
  }

  static std::string recovery() {
    SelfPlayer& player = selfPlayer();
    if (player.getEnergy() >= player.getEnergyLimit()) return tr("ALREADY_RECOVER");
    const CoolTime time = player.getNextEnergyCoolTime();
    return tr("NEXT_ENERGY_RECOVERY", time.next) + "\n" + tr("RECOVER_ALL_ENERGY", time.full) +
           "\n" + tr("RECOVER_ENERGY_INTERVAL", tables::misc->energyIncrTime / 60);
  }
};

WINDOW(EnergyTips)

}  // namespace
}  // namespace vyn
