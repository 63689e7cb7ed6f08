#include "game/events/minigames/fish/fights/fish_fight.h"

#include <algorithm>
#include <cmath>

#include "base/data/lists.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "names/FishAttributeType.h"
#include "names/FishEvent.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

constexpr int pauseTicks = 120, maxTicks = 9999;
constexpr double fiercer = 1.35;  // with each pause

}  // namespace

double secondsOf(const FishAction& action) {
  switch (action.kind) {
    case FishAction::Blow:
      return 0.45;
    case FishAction::Skill:
      return 1.35;
    case FishAction::Changed:
      return 0.3;
    case FishAction::Sea:
    case FishAction::Late:
    case FishAction::Ended:
      return 0;
    default:
      return 0.2;
  }
}

double secondsOf(const FishActions& actions) {
  constexpr double pause = 1, rest = 0.65;
  if (actions.empty() || actions.front().kind == FishAction::Late) return pause;
  if (actions.front().kind == FishAction::Sea) return pause;
  double seconds = rest;
  for (const FishAction& action : actions) seconds += secondsOf(action);
  return seconds;
}

FishFight::FishFight(int fishA, int fishB, Dice& source) : FishFight(fishA, fishB, source, {}) {}

FishFight::FishFight(int fishA, int fishB, Dice& source, const Value& report)
    : isReplay_(!report.isNothing()),
      leimingIndex_(report["leimingIndex"].toInt()),
      eventIndex_(report["eventIndex"].toInt()),
      a_(newFighter(fishA, TeamType::A, source)),
      b_(newFighter(fishB, TeamType::B, source)) {
  a_->setTarget(*b_);
  b_->setTarget(*a_);
  if (!isReplay_) {
    eventIndex_ = source.whole(FishEvent::NUAN_LIU, FishEvent::BAO_FENG_YU);
    return;
  }
  a_->setupReport(report["fighter"]["A"]);
  b_->setupReport(report["fighter"]["B"]);
}

std::optional<FishFight> FishFight::ofReport(const Value& report) {
  const int fishA = report["fighterATableID"].toInt(), fishB = report["fighterBTableID"].toInt();
  const int form = report["leimingIndex"].toInt(), event = report["eventIndex"].toInt();
  const bool isMimicked = fishA == ActivityFishTable::mimic || fishB == ActivityFishTable::mimic;
  const int forms = static_cast<int>(tables::fishKind->size());
  if (!tables::activityFish->has(fishA) || !tables::activityFish->has(fishB) ||
      (isMimicked && (form < 1 || form > forms)) || event < 0 || event > FishEvent::BAO_FENG_YU ||
      !report["fighter"]["A"].isRecord() || !report["fighter"]["B"].isRecord()) {
    return {};
  }
  return FishFight(fishA, fishB, dice(), report);
}

std::unique_ptr<FishFighter> FishFight::newFighter(int fish, int side, Dice& source) {
  std::string kind = tables::activityFish->leiming(fish);
  if (fish == ActivityFishTable::mimic) {
    const auto& forms = tables::fishKind->names();
    if (!isReplay_) leimingIndex_ = source.whole(1, static_cast<int>(forms.size()));
    kind = forms.at(static_cast<size_t>(leimingIndex_) - 1);
  }
  const int seed = isReplay_ ? 0 : source.whole(1, 1'000'000'000);
  return std::make_unique<FishFighter>(fish, kind, side, seed);
}

FishFighter& FishFight::fighter(int side) const { return side == TeamType::A ? *a_ : *b_; }

FishFighter* FishFight::winner() const {
  if (a_->isDeath()) return b_.get();
  return b_->isDeath() ? a_.get() : nullptr;
}

// -- The course of the fight

const FishActions& FishFight::step() {
  actions_.clear();
  while (!isEnded_) {
    if (winner() || count_ == maxTicks) {
      isEnded_ = true;
      actions_.push_back({FishAction::Ended});
      if (winner()) writeReport();
      break;
    }
    ++count_;
    if (count_ == 1) {
      randomEvent();
      break;
    }
    if (count_ % pauseTicks == 0) {
      actions_.push_back({FishAction::Late});
      break;
    }
    if (beginSkill() || beginAttack()) break;
    a_->updateLeftInterval();
    b_->updateLeftInterval();
  }
  return actions_;
}

void FishFight::run() {
  wasUnseen_ = true;
  while (!isEnded_) step();
}

double FishFight::heat() const { return std::pow(fiercer, count_ / pauseTicks); }

bool FishFight::beginSkill() {
  FishFighter* next = nullptr;
  int skill = 0;
  if (isReplay_) {
    next = a_->reportSpecialSkill(count_) ? a_.get() : b_.get();
    skill = next->reportSpecialSkill(count_);
  } else if (!specialSkill_.empty()) {
    next = specialSkill_.front();
    skill = next->skillID();
    specialSkill_.erase(specialSkill_.begin());
  }
  if (!skill) return false;
  next->beginSpecialSkill(skill, count_, heat(), actions_);
  queueSkills();
  return true;
}

bool FishFight::beginAttack() {
  const bool isForA =
      a_->canAttack() && (!b_->canAttack() || a_->getLeftInterval() <= b_->getLeftInterval());
  if (!isForA && !b_->canAttack()) return false;
  (isForA ? a_ : b_)->beginAttack(heat(), actions_);
  queueSkills();
  return true;
}

void FishFight::queueSkills() {
  for (FishFighter* fighter : {a_.get(), b_.get()}) {
    const bool isQueued = isInTable(specialSkill_, fighter);
    if (fighter->isReady() && !isQueued) specialSkill_.push_back(fighter);
  }
}

void FishFight::randomEvent() {
  if (!eventIndex_) return;
  actions_.push_back({FishAction::Sea, 0, 0, eventIndex_});
  for (FishFighter* fighter : {a_.get(), b_.get()}) {
    if (eventIndex_ == FishEvent::CHI_CHAO) {
      const int loss = (fighter->getHp() * 3 + 9) / 10;  // 30 %, rounded up
      fighter->updateHp(fighter->getHp() - loss);
      actions_.push_back({FishAction::Hit, fighter->getTeamType(), loss});
    } else if (eventIndex_ == FishEvent::XIE_LOU) {
      fighter->addSceneBuff(eventIndex_, FishAttributeType::BAOJI, 0.1);
    } else if (eventIndex_ == FishEvent::BAO_FENG_YU) {
      fighter->addSceneBuff(eventIndex_, FishAttributeType::SHANBI, 0.1);
    } else {
      fighter->addSceneBuff(eventIndex_);
    }
  }
}

// -- The report

std::string FishFight::writeReport(bool rebuild) {
  if (!report_.empty() && !rebuild) return report_;
  Value report = {{"fighterATableID", a_->fish()},
                  {"fighterBTableID", b_->fish()},
                  {"fighter", {{"A", a_->writeReport()}, {"B", b_->writeReport()}}}};
  if (leimingIndex_) report.set("leimingIndex", leimingIndex_);
  if (eventIndex_) report.set("eventIndex", eventIndex_);
  if (wasUnseen_) report.set("isWin", b_->isDeath() ? 1 : 0);
  return report_ = toJson(report);
}

}  // namespace vyn
