#include "walks/life/errand.h"

namespace vyn {
namespace {

bool take(const std::string& step, Resident& player) {
  if (step.starts_with("sleep ") || step.starts_with("wait ")) return player.take({step}), true;
  if (step.starts_with("at ")) return player.tapAt(anyRow(step.substr(3), player));
  const size_t colon = step.find(": ");
  if (colon == step.npos) return player.tap(anyRow(step, player));
  if (!player.sees(step.substr(0, colon))) return false;
  player.game.type(step.substr(0, colon), step.substr(colon + 2));
  return true;
}

}  // namespace

std::string anyRow(std::string place, Resident& player) {
  constexpr int last = 6;
  int row = 1;
  while (row < last && player.chance(0.7)) ++row;
  const size_t at = place.find('#');
  return at == place.npos ? place : place.replace(at, 1, std::to_string(row));
}

void go(const Errand& errand, Resident& player) {
  for (const std::string& step : errand.taps) {
    if (!step.starts_with("common_alert")) player.answerAll();
    if (!take(step, player)) return;
  }
  player.answerAll();
}

void goSome(const std::vector<Errand>& errands, const char* homeButton, Resident& player) {
  for (const Errand& errand : errands) {
    if (player.chance(errand.share) && player.enter(homeButton)) go(errand, player);
  }
}

}  // namespace vyn
