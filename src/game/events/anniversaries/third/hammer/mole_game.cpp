#include "game/events/anniversaries/third/hammer/mole_game.h"

#include <algorithm>
#include <cmath>

#include "base/tables/misc.h"
#include "game/events/anniversaries/third/hammer/hammer_tables.h"

namespace vyn {
namespace {

using Types = ActivityDiglettTypeTable;

constexpr double shortest = 0.15;  // seconds between two moles, however late it is
constexpr double hitSinks = 0.35;  // seconds for which a mole shows that it was hit

const ActivityAnniversaryDiglettTable& runs() { return *tables::activityAnniversaryDiglett; }
const Types& types() { return *tables::activityDiglettType; }

bool isWithin(const std::vector<int>& spans, double second) {
  for (size_t i = 0; i + 1 < spans.size(); i += 2) {
    if (second >= spans[i] && second < spans[i + 1]) return true;
  }
  return false;
}

int factorAt(int mode, double second) {
  if (isWithin(runs().threeTimes(mode), second)) return 3;
  return isWithin(runs().doubleTimes(mode), second) ? 2 : 1;
}

double intervalIn(int mode, int stage) {
  return std::max(runs().interval(mode) * std::pow(runs().moveScale(mode), stage), shortest);
}

int stageAt(int mode, double second) {
  return static_cast<int>(second) / std::max(runs().stageTime(mode), 1);
}

}  // namespace

MoleGame::MoleGame(int mode, engine::Dice& dice) : mode_(mode), dice_(dice) {}

double MoleGame::Mole::height() const {
  if (kind == 0) return 0;
  if (rise > 0) return 1 - rise / wholeRise;
  return stay > 0 || isHit ? 1 : sink / wholeSink;
}

int MoleGame::stage() const { return stageAt(mode_, seconds()); }
int MoleGame::factor() const { return factorAt(mode_, seconds()); }
double MoleGame::pace(int stage) const { return std::pow(runs().moveScale(mode_), stage); }

int MoleGame::left() const {
  if (mode_ == Unlimit) {
    return std::max(tables::misc->activityAnniversaryDiglettLostTimes - lost_, 0);
  }
  return static_cast<int>(std::ceil(std::max(runs().totalTime(mode_) - seconds(), 0.0)));
}

bool MoleGame::step() {
  if (isLeaving_ || left() == 0) return true;
  ++steps_;
  constexpr double step = 1.0 / stepsPerSecond;
  for (Mole& mole : moles_) moveMole(mole);
  untilNext_ -= step;
  if (untilNext_ <= 0) {
    untilNext_ += intervalIn(mode_, stage());
    spawnMole();
  }
  return false;
}

void MoleGame::moveMole(Mole& mole) {
  if (mole.kind == 0) return;
  double& part = mole.rise > 0 ? mole.rise : mole.stay > 0 ? mole.stay : mole.sink;
  part -= 1.0 / stepsPerSecond;
  if (mole.sink > 0) return;
  if (!mole.isHit) ++lost_;
  mole = {};
}

void MoleGame::spawnMole() {
  std::vector<size_t> free;
  for (size_t hole = 0; hole < moles_.size(); ++hole) {
    if (moles_[hole].kind == 0) free.push_back(hole);
  }
  if (free.empty()) return;
  if (kinds_.empty()) {
    const std::vector<int>&kinds = runs().monster(mode_), &counts = runs().monsterNums(mode_);
    for (size_t i = 0; i < std::min(kinds.size(), counts.size()); ++i) {
      kinds_.insert(kinds_.end(), static_cast<size_t>(std::max(counts[i], 0)), kinds[i]);
    }
    dice_.shuffle(kinds_);
    if (kinds_.empty()) return;
  }
  const int kind = kinds_.back();
  kinds_.pop_back();
  const double pace = this->pace(stage());
  const double rise = types().upTime(kind) * pace, sink = types().downTime(kind) * pace;
  moles_[dice_.drawOne(free)] = {.kind = kind,
                                 .rise = rise,
                                 .stay = types().stayTime(kind) * pace,
                                 .sink = sink,
                                 .wholeRise = rise,
                                 .wholeSink = sink};
}

MoleGame::Result MoleGame::strike(int hole) {
  if (hole < 1 || hole > holes || isLeaving_ || left() == 0) return {};
  Mole& mole = moles_[static_cast<size_t>(hole - 1)];
  if (mole.kind == 0 || mole.isHit) return {};
  ++mole.blows;
  if (types().type(mole.kind) == Types::Helmet && mole.blows == 1) {
    // It looks around for its helmet.
    mole.rise = 0;
    mole.stay = std::max(mole.stay, types().stayTime(mole.kind) * pace(stage()) / 2);
    return {.blow = Blow::OnHelmet};
  }
  mole.isHit = true;
  mole.rise = mole.stay = 0;
  mole.sink = hitSinks;
  const int gained = types().point(mole.kind) * factor();
  points_ += gained;
  return {.blow = Blow::Hit, .points = gained};
}

bool MoleGame::isPossible(int mode, int64_t seconds, int64_t points, int64_t stages) {
  constexpr int64_t longest = 1800;
  if (!runs().has(mode) || points < 0 || stages < 0 || stages > stageAt(mode, seconds))
    return false;
  const int total = runs().totalTime(mode);
  const int64_t played = std::min<int64_t>(total > 0 ? total : longest, seconds + 1);
  int best = 0;
  for (int kind : runs().monster(mode)) best = std::max(best, types().point(kind));
  double max = best * 3;
  for (int64_t second = 0; second < played; ++second) {
    const auto now = static_cast<double>(second);
    max += best * factorAt(mode, now) / intervalIn(mode, stageAt(mode, now));
  }
  return static_cast<double>(points) <= max;
}

}  // namespace vyn
