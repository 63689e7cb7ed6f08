#include "game/battle/rules/fighter/buff.h"

#include <cmath>

#include "game/battle/rules/fighter/fighter.h"
#include "names/BuffType.h"
#include "names/YXType.h"

namespace vyn {

Buff::Buff(int tableID, int start, int level, int skillID, Fighter* fighter, Fighter* target)
    : fighter(fighter),
      target(target),
      row_(&buffRow(tableID)),
      startCount_(start),
      level_(level),
      skillID_(skillID),
      dHarm_(totalDHarm()),
      way_(row_->way) {}

double Buff::getHarm() const {
  if (!fighter || !target) return 0;
  const double harm = getBaseHarm() + fighter->getAP() * row_->ap;
  if (row_->type != BuffType::CONTINUE_HARM) return harm;
  constexpr double resistanceWeight = 8;
  const double resistance = std::max(target->getMoKang() - fighter->getDMoKang(), 0.0);
  return harm > 0 ? harm * harm / (harm + resistanceWeight * resistance) : 0;
}

double Buff::setDHarm(double harm) {
  const double taken = std::min(dHarm_, harm);
  dHarm_ -= taken;
  return harm - taken;
}

void Buff::resetYXChange(std::optional<double> x, std::optional<double> y) {
  if (x) way_.x = (*x - target->getX()) * direction_;
  if (y) way_.y = *y - target->getY();
}

double Buff::getMoveByX(int frame) const {
  if (std::abs(way_.x) < 1 || isOver(frame)) return 0;
  const double time = getTime(), passed = frame - startCount_;
  switch (row_->yx) {
    case YXType::Yunsu:
    case YXType::Paowuxian:
    case YXType::YunsuWangfan:
      return time > 0 ? way_.x / time : way_.x;
    case YXType::Yunjiasu:
      return time > 0 ? 2 * way_.x * passed / (time * time) : way_.x;
    case YXType::YunsuXwangfan:
      return shareOf(2 * way_.x, time) * (passed < time / 2 ? 1 : -1);
    default:
      return 0;
  }
}

double Buff::getMoveByY(int frame) const {
  if (way_.y < 1 || isOver(frame)) return 0;
  const double time = getTime(), passed = frame - startCount_;
  switch (row_->yx) {
    case YXType::Yunsu:
      return time > 0 ? way_.y / time : way_.y;
    case YXType::Paowuxian:
      return shareOf(4 * way_.y, time) - shareOf(8 * way_.y * passed, time * time);
    case YXType::Yunjiasu:
      return time > 0 ? 2 * way_.y * passed / (time * time) : way_.y;
    case YXType::YunsuWangfan:
      return shareOf(2 * way_.y, time) * (passed <= time / 2 ? -1 : 1);
    default:
      return 0;
  }
}

void Buff::playRemoveSkill() const {
  if (row_->removeSkill > 0 && fighter) fighter->queueSpecialSkill(row_->removeSkill, target);
}

}  // namespace vyn
