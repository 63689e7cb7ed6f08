#include "base/text/localizer.h"

#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <utility>

#include "base/text/text.h"
#include "base/time/server_time.h"
#include "names/AlertInfo.h"
#include "names/ArenaBuffAwardType.h"
#include "names/Currency.h"
#include "names/HeroAttribute.h"
#include "names/HeroType.h"
#include "names/StageLevel.h"

namespace vyn {
namespace {

using Keys = std::initializer_list<std::pair<int, std::string_view>>;

std::string_view keyIn(Keys keys, int number) {
  for (auto [member, key] : keys) {
    if (member == number) return key;
  }
  return "";
}

}  // namespace

std::string currencyName(int currency) {
  return tr(keyIn(
      {{Currency::MANA, "MANA"}, {Currency::CRYSTAL, "CRYSTAL"}, {Currency::CREDIT, "CREDIT"}},
      currency));
}

std::string attributeName(int attribute) {
  return tr(keyIn({{HeroAttribute::HP_LIMIT, "HP"},
                   {HeroAttribute::ATTACK, "ATTACK"},
                   {HeroAttribute::DEFENCE, "DEFENCE"},
                   {HeroAttribute::SPEED, "SPEED"},
                   {HeroAttribute::CRIT_RATE, "CRIT_RATE"},
                   {HeroAttribute::CRIT_DAMAGE_RATE, "CRIT_DAMAGE_RATE"},
                   {HeroAttribute::RESIST, "RESIST"},
                   {HeroAttribute::ACCURACY, "ACCURACY"}},
                  attribute));
}

std::string heroTypeName(int type) {
  return tr(keyIn({{HeroType::ATTACKER, "ATTACKER_TYPE"},
                   {HeroType::DEFENCER, "DEFENCER_TYPE"},
                   {HeroType::PHYSICAL, "PHYSICAL_TYPE"},
                   {HeroType::ASSISTANT, "ASSISTANT_TYPE"}},
                  type));
}

std::string stageLevelName(int level) {
  return tr(keyIn(
      {{StageLevel::NORMAL, "NORMAL"}, {StageLevel::HARD, "HARD"}, {StageLevel::HELL, "HELL"}},
      level));
}

std::string arenaBuffAwardName(int buffAward) {
  return tr(keyIn({{ArenaBuffAwardType::HP, "HP"},
                   {ArenaBuffAwardType::ATTACK, "ATTACK"},
                   {ArenaBuffAwardType::GLORY, "GLORY"}},
                  buffAward));
}

std::string levelText(int level, std::string_view letters) {
  return std::string(letters) + std::to_string(level);
}

std::string countText(int64_t count, std::string_view sign) {
  return std::string(sign) + num2ThousandsStr(count);
}

std::string amountText(double amount) {
  const std::string digits = engine::numberText(amount);
  if (std::abs(amount) < 1000) return digits;
  return num2ThousandsStr(static_cast<int64_t>(amount)) +
         digits.substr(std::min(digits.find('.'), digits.size()));
}

std::string lastLoginTimeString(int64_t serverTime) {
  int64_t hours = (vyn::serverTime().getServerTime() - serverTime) / 3600;
  if (hours >= 24) return tr("DAYS_AGO_PROMPT", hours / 24);
  if (hours >= 1) return tr("HOURS_AGO_PROMPT", hours);
  return tr("RECENT");
}

std::string_view alertKey(int info) {
  return keyIn({{AlertInfo::LACK_OF_CRYSTAL, "LACK_OF_CRYSTAL"},
                {AlertInfo::LACK_OF_SOCIAL, "LACK_OF_SOCIAL"},
                {AlertInfo::LACK_OF_SCROLL, "LACK_OF_SCROLL"},
                {AlertInfo::LACK_OF_MANA, "LACK_OF_MANA"},
                {AlertInfo::LACK_OF_ENERGY, "LACK_OF_ENERGY"},
                {AlertInfo::LACK_OF_INVITATION, "LACK_OF_INVITATION"},
                {AlertInfo::SWALLOW_REP_HERO, "CANNOT_SWALLOW_REP_HERO"},
                {AlertInfo::SWALLOW_DEFENCE_HERO, "CANNOT_SWALLOW_DEFENCE_HERO"},
                {AlertInfo::SWALLOW_LOCK_HERO, "CANNOT_SWALLOW_LOCK_HERO"},
                {AlertInfo::MAX_POWERUPED, "CANNOT_POWERUP"},
                {AlertInfo::EVOLVE_STAR, "UNSATISFY_EVOLVE_STAR"},
                {AlertInfo::EVOLVE_HERO_NUM, "UNSATISFY_EVOLVE_HERO_NUM"},
                {AlertInfo::EMPTY_SWALLOW_HERO, "PLEASE_CHOOSE_SWALLOW_HEROS"},
                {AlertInfo::DISMISS_REP_HERO, "DISMISS_REP_HERO"},
                {AlertInfo::DISMISS_LOCK_HERO, "DISMISS_LOCK_HERO"},
                {AlertInfo::DISMISS_DEFENCE_HERO, "DISMISS_DEFENCE_HERO"}},
               info);
}

}  // namespace vyn
