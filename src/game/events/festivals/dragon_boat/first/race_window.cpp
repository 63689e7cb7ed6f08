#include "game/events/festivals/dragon_boat/first/race_window.h"

#include "base/tables/misc.h"
#include "base/windows/music.h"
#include "engine/widgets/gauge.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/events/festivals/dragon_boat/first/pictures.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr const char* sides[] = {"left", "right"};

std::string sideName(const char* what, BoatRace::Side side) {
  return std::string(what) + "_" + sides[side];
}

Wake wakeAt(double speed) {
  return speed < 1 ? Wake::Still : speed < 10 ? Wake::Moving : Wake::Fast;
}

}  // namespace

void DragonBoatBoatingWindow::willOpen(const Value& params) {
  playMusic(*this, "dragon_boat_bgm");
  boat_ = params["boatID"].toInt(1);
  std::vector<Rower> rowers;
  for (const Value& id : params["team"]) {
    const Ref<Hero> hero = selfPlayer().getHero(id.integer());
    if (!hero || rowers.size() == lanternSeats) continue;
    crew_.push_back(id.integer());
    rowers.push_back(Rower::of(*hero));
  }
  const Ref<Node> place = node("boat_container");
  ownBoat_ = make<BoatView>(boatPicture(boat_), rowers);
  place->addChild(ownBoat_);
  ownBoat_->setPosition(place->contentSize().width / 2, 0);
  ownBoat_->setWake(Wake::Still);

  stage_.emplace(*this);
  stage_->showWord(BoatRace::Ready);
  setTexts({{"label_time", raceClock(0)}, {"text_speed", tr("DRAGONBOAT_BOATING_SPEED", 0)}});
  for (BoatRace::Side side : {BoatRace::Left, BoatRace::Right}) {
    setTexts({{sideName("label_caution", side), tr("DRAGONBOAT_BOATING_WHIRLPOOL_CAUTION")}});
    node(sideName("button", side))->touch().listen([this, side](Touch& touch) {
      if (touch.phase == Touch::Phase::Began) return dip(side);
      if (touch.phase != Touch::Phase::Moved) lift(side);
    });
  }
  onTap("button_pause", [this] { pauseRace(); });
  boats_.keepRace({.hundredths = {}, .crew = crew_, .boat = boat_});
  beginRace();
  eachFrame([this](double elapsed) { passTime(elapsed); });
}

void DragonBoatBoatingWindow::beginRace() {
  BoatRace::Setup setup{.boat = boat_,
                        .freeRun = static_cast<double>(tables::activityDragonBoat->distance(boat_)),
                        .warning = static_cast<int>(tables::misc->dragonBoatWhirlCautionFrames)};
  for (const Value& rival : boats_.getMatchPlayers()) {
    setup.rivals.push_back(rival["cost_time"].number());
  }
  rivals_.resize(setup.rivals.size());
  race_.emplace(setup);
  showWayLeft();
  show(1);
}

// -- Time

void DragonBoatBoatingWindow::passTime(double elapsed) {
  if (!isRunning_) return steps_.skipFrame();
  for (int steps = steps_.advance(elapsed); steps > 0; --steps) {
    race_->step();
    if (race_->steps() % 15 == 0) ownBoat_->setWake(wakeAt(race_->speed()));
    if (race_->steps() % BoatRace::stepsPerSecond == 0 || race_->left() == 0) showWayLeft();
    for (const BoatRace::Event& event : race_->takeEvents()) handleEvent(event);
    if (race_->state() == BoatRace::State::Finished) return finish();
    if (race_->state() == BoatRace::State::TimedOut) {
      stopBoat();
      show(1);
      return end({}, always([this] { after(2, [this] { close(); }); }));
    }
  }
  show(steps_.share());
}

void DragonBoatBoatingWindow::stopBoat() {
  isRunning_ = false;
  ownBoat_->setWake(Wake::Still);
}

void DragonBoatBoatingWindow::handleEvent(const BoatRace::Event& event) {
  switch (event.kind) {
    case BoatRace::Event::Digit:
      stage_->showDigit(event.number);
      playSound(event.number > 0 ? "dragon_boat_count" : "dragon_boat_start");
      break;
    case BoatRace::Event::Word:
      stage_->showWord(event.number);
      break;
    case BoatRace::Event::BriefWord:
      stage_->showWordBriefly(event.number);
      break;
    case BoatRace::Event::Met: {
      const auto number = static_cast<size_t>(event.number);
      const Value& rival = boats_.getMatchPlayers()[number];
      const BoatRace::Rival& met =
          *std::ranges::find(race_->rivals(), event.number, &BoatRace::Rival::number);
      const Ref<BoatView> boat =
          make<BoatView>(boatPicture(rival["boat_id"]), Rower::listOf(rival["partners"]));
      boat->showName(rival["player_name"].text());
      boat->setWake(met.speed < 10 ? Wake::Moving : Wake::Fast);
      boat->setScale(static_cast<float>(met.scale()));
      node("match_player_container")->addChild(boat, static_cast<int>(240 - met.y));
      rivals_[number] = boat;
      break;
    }
  }
}

// A fast drummer presses one paddle before the other thumb has left its own, which gives way then.
void DragonBoatBoatingWindow::dip(BoatRace::Side side) {
  if (dipped_ && dipped_ != side) race_->release(*dipped_);
  dipped_ = side;
  strike(side);
}

void DragonBoatBoatingWindow::lift(BoatRace::Side side) {
  if (dipped_ != side) return;
  dipped_.reset();
  race_->release(side);
}

void DragonBoatBoatingWindow::strike(BoatRace::Side side) {
  if (!isRunning_) return;
  const BoatRace::Stroke stroke = race_->row(side);
  if (stroke == BoatRace::Stroke::None) return;
  playSound(stroke == BoatRace::Stroke::Good ? "dragon_boat_stroke" : "dragon_boat_slip");
  if (stroke == BoatRace::Stroke::Good) {
    ownBoat_->surge();
  } else {
    stage_->flash(0.2);
  }
  const Ref<Node> paddle = node(sideName("paddle", side));
  const float turn = side == BoatRace::Left ? -24 : 24;
  paddle->stopActions();
  paddle->setRotation(turn);
  paddle->run(ease(Ease::SineOut, rotateTo(0.18, 0)));
}

// -- What is seen. `share` is how much of the next step has passed.

void DragonBoatBoatingWindow::show(double share) {
  const double toCome = race_->moved() * (1 - share);
  stage_->placeSea(3 * std::max(race_->covered() - toCome, 0.));
  if (race_->steps() > 0) setTexts({{"label_time", raceClock(race_->clock())}});
  setTexts({{"text_speed", tr("DRAGONBOAT_BOATING_SPEED", std::lround(race_->speed() * 30))}});
  node<Gauge>("progress_bar_distance")
      ->setPercent(static_cast<float>(100 - race_->left() / BoatRace::course * 100));
  for (BoatRace::Side side : {BoatRace::Left, BoatRace::Right}) {
    node(sideName("knob", side))->setOpacity(race_->isDue(side) ? 255 : 130);
  }
  showWhirlpool();
  showRivals(share);
}

void DragonBoatBoatingWindow::showWayLeft() {
  setTexts({{"text_distance", tr("DRAGONBOAT_BOATING_lEFT_DISTANCE", std::lround(race_->left()))}});
}

void DragonBoatBoatingWindow::showWhirlpool() {
  const std::optional<BoatRace::Danger> danger = race_->danger();
  for (BoatRace::Side side : {BoatRace::Left, BoatRace::Right}) {
    const bool isNear = danger && danger->side == side, isHere = isNear && danger->isHere;
    setShown({{sideName("progress_container", side), isNear},
              {sideName("progress_pre", side), isNear && !isHere},
              {sideName("progress_caution", side), isHere},
              {sideName("whirlpool", side), isHere},
              {sideName("paddle", side), !isHere}});
    if (!isNear) continue;
    node<Gauge>(sideName(isHere ? "progress_caution" : "progress_pre", side))
        ->setPercent(static_cast<float>(danger->left));
  }
}

void DragonBoatBoatingWindow::showRivals(double share) {
  for (const BoatRace::Rival& rival : race_->rivals()) {
    const Ref<BoatView>& boat = rivals_[static_cast<size_t>(rival.number)];
    if (!boat) continue;
    const double toCome = (rival.speed - race_->moved()) * (1 - share);
    boat->setPosition(static_cast<float>(rival.x - toCome), static_cast<float>(rival.y));
    boat->hideCutName();
  }
}

// -- The end

void DragonBoatBoatingWindow::pauseRace() {
  if (hasEnded_) return;
  stopBoat();
  const Ref<BaseWindow> pause = vyn::openWindow("dragon_boat_paused");
  pause->events().listen(event::BATTLE_RESUMED, *this, [this](const Event&) { isRunning_ = true; });
  pause->events().listen(event::EXIT_BATTLE, *this,
                         [this](const Event&) { end({}, always([this] { close(); })); });
}

void DragonBoatBoatingWindow::end(std::optional<int64_t> hundredths, Done done) {
  hasEnded_ = true;
  boats_.endBoating({.hundredths = hundredths, .crew = crew_, .boat = boat_}, std::move(done));
}

void DragonBoatBoatingWindow::finish() {
  stopBoat();
  show(1);
  playSound("dragon_boat_goal");
  const int64_t time = race_->time();
  end(time,
      ifOk([this, time](
               const Value& reply) { after(1, [this, time, reply] { showResult(time, reply); }); },
           [this] {
             toast(tr("DRAGONBOAT_NOT_COUNTED"));
             close();
           }));
}

void DragonBoatBoatingWindow::showResult(int64_t hundredths, const Value& reply) {
  openWindow("dragon_boat_result", {{"match_players", boats_.getMatchPlayers()},
                                    {"awards", reply["award"]},
                                    {"rank", reply["current_rank"]},
                                    {"cost_time", static_cast<double>(hundredths) / 100},
                                    {"pre_cost_time", reply["pre_cost_time"]},
                                    {"last_rank", reply["last_rank"]}});
}

WINDOW(DragonBoatBoatingWindow)

}  // namespace vyn
