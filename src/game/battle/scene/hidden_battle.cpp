#include "game/battle/scene/hidden_battle.h"

#include "base/windows/window_manager.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/report.h"
#include "game/state/player/self_player.h"

namespace vyn {

BattleCreateReport::BattleCreateReport(BattleParams params)
    : fight_(make<Fight>(std::move(params), true)) {
  fight_->setHost(this);
  setVisible(false);
}

BattleCreateReport::~BattleCreateReport() { fight_->setHost(nullptr); }

void BattleCreateReport::run() { fight_->begin(); }

void BattleCreateReport::startBattle() {
  if (!handler_.running()) handler_ = scheduler().eachFrame(*this, [this](double) { mainLoop(); });
}

void BattleCreateReport::leave(std::function<void()> left) {
  pauseBattle();
  closeWindows({"battle_loading", "battle_loading_new"});
  if (left) left();
}

void BattleCreateReport::mainLoop() {
  Battle& battle = fight_->battle();
  for (int i = 0; i <= battleConst::loopsPerFrame && !battle.isEnded(); ++i) battle.tick();
  if (!battle.isEnded()) return;
  pauseBattle();
  fight_->report();
  updateLibraryFormations();
  sendHiddenResult(*fight_);
}

void BattleCreateReport::updateLibraryFormations() {
  auto append = [this](const std::string& playerID, int fallenSide) {
    const std::string killers = getKilledBySameHeroFormationStr(fight_->battle(), fallenSide);
    if (killers.empty() || playerID.empty()) return;
    std::string text = fight_->libraryFormations[playerID].text();
    if (!text.empty() && !text.ends_with('|')) text += '|';
    fight_->libraryFormations.set(playerID, text + killers);
  };
  append(std::to_string(selfPlayer().playerID), TeamType::B);
  append(fight_->params["enemy_id"].text(), TeamType::A);
}

}  // namespace vyn
