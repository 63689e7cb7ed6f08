#include "walks/life/life.h"

#include <fstream>

#include "base/names/constants.h"
#include "engine/core/random.h"
#include "engine/core/run_start.h"

namespace vyn {
namespace {

std::set<std::string> marksAtHome() {
  std::set<std::string> marks;
  for (const Control& control : controlsInFront()) {
    if (control.isMarked) marks.insert(control.place);
  }
  return marks;
}

}  // namespace

Life::Life(Playthrough& game, Diary& diary, const Manner& manner)
    : game_(game),
      diary_(diary),
      judge_(game, diary, memory_, today_),
      resident_(game, judge_, diary, memory_, today_, manner) {}

void Life::begin() {
  game_.resetAll(Playthrough::Who::Newcomer);
  game_.prepare("first_start");
}

void Life::resumeFrom(const std::string& morning) {
  std::ifstream file(morning + "/memory.json");
  const std::string text(std::istreambuf_iterator<char>(file), {});
  const std::optional<Value> kept = parseJson(text);
  if (!kept)
    throw Error(
        morning +
        " isn't a saved morning; --from expects one that --diary wrote, such as DIR/morning_004");
  memory_.record = *kept;
  day_ = (*kept)["life"]["day"].toInt();
  game_.resumeFrom(morning, (*kept)["life"]["moment"].number());
}

void Life::keepMorning() {
  const std::string morning = format("%s/morning_%03d", diary_.folder(), day_);
  game_.saveTo(morning);
  memory_.record.set("life", {{"day", day_}, {"moment", clock().wall()}});
  std::ofstream(morning + "/memory.json") << toJson(memory_.record);
}

void Life::live(int days) {
  for (const int end = day_ + days; day_ < end; ++day_) {
    diary_.beginDay(day_);
    if (!diary_.folder().empty()) keepMorning();
    playUntilNight();
    if (today_.record.empty()) continue;  // on such a day nobody came
    memory_.record.set("stale yesterday", std::exchange(today_, {}).record["stale"]);
  }
}

// The app is killed over night, and now and then by day.
void Life::playUntilNight() {
  const double midnight = std::floor((clock().wall() + 60) / OneDaySec) * OneDaySec;
  const auto sleepUntil = [&](double moment) {
    if (moment > clock().wall()) game_.sleep(static_cast<int64_t>(moment - clock().wall()));
  };
  if ((day_ - 1) % resident_.manner.daysBetween != 0) return sleepUntil(midnight + OneDaySec);
  int visit = 0;
  for (const double hour : resident_.manner.hours) {
    if (visit++ > 0 && resident_.chance(0.4)) game_.kill();
    sleepUntil(midnight + hour * 3600);
    const auto whims =
        static_cast<uint32_t>(fixedRunStart.seed.value_or(1) * 100'000 + day_ * 10 + visit);
    dice().setSeed(whims);
    judge_.beginVisit();
    diary_.write(game_.hasStarted() ? "==== takes the phone out" : "==== logs in");
    if (!game_.hasStarted()) resident_.logIn();
    resident_.visit(whims);
    judge_.compare();
    diary_.write("has " + toJson(memory_.record["fights"]) + " | " +
                 wordsOn(*findPlace("main_scene_top")));
  }
  restart();
  game_.kill();
  sleepUntil(midnight + OneDaySec);
}

// Home marks the same as before, unless client and server don't agree on what waits.
void Life::restart() {
  const std::set<std::string> before = marksAtHome();
  diary_.write("==== restarts");
  game_.kill();
  resident_.logIn();
  resident_.goHome();
  const std::set<std::string> after = marksAtHome();
  std::vector<std::string> changed;
  std::ranges::set_symmetric_difference(before, after, std::back_inserter(changed));
  for (const std::string& mark : changed) {
    judge_.complain(mark, before.contains(mark) ? "isn't marked any more after a restart"
                                                : "is marked only after a restart");
  }
}

}  // namespace vyn
