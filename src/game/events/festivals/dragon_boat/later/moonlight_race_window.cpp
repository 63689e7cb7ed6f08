#include "game/events/festivals/dragon_boat/later/moonlight_race_window.h"

#include "base/phone/scene_shaking.h"
#include "base/tables/misc.h"
#include "base/windows/music.h"
#include "engine/widgets/gauge.h"
#include "game/events/festivals/dragon_boat/later/moonlit_boat.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using Race = MoonlightRace;

constexpr double seaPerStep = 12;

}  // namespace

const char* DragonBoat2017BoatingWindow::buttonOf(Race::Sign sign) {
  return sign == Race::Paddle ? "paddle_btn" : sign == Race::Whirlpool ? "whirl_btn" : "click_btn";
}

void DragonBoat2017BoatingWindow::willOpen(const Value&) {
  playMusic(*this, "dragon_boat_bgm");
  race_.emplace(static_cast<int>(tables::misc->dragonboat2Wave));
  stage_.emplace(*this, "state_text", "sprite");
  stage_->showWord(Race::Ready);
  boat_ = addMoonlitBoat(*node("boat_container"), boats_);
  boat_->setWake(Wake::Still);
  setTexts({{"paddle_tip_txt", tr("PADDLE_TIP_TEXT")},
            {"whirl_tip_txt", tr("WHIRL_TIP_TEXT")},
            {"click_tip_txt", tr("CLICK_TIP_TEXT")}});
  for (Race::Sign sign : {Race::Paddle, Race::Whirlpool, Race::Wave}) listenTo(sign);
  addDividers();
  showProgress();
  eachFrame([this](double elapsed) { passTime(elapsed); });
}

void DragonBoat2017BoatingWindow::addDividers() {
  const Ref<Node> bar = node("progress_bar_distance");
  const Size size = bar->contentSize();
  for (int i = 1; i < race_->trials(); ++i) {
    Sprite& divider = bar->add(make<Sprite>("windows/activities/1104/boating/icon_fragment.png"));
    divider.setAnchor(0.5f, 0.5f);
    divider.setPosition(size.width * static_cast<float>(i) / static_cast<float>(race_->trials()),
                        size.height / 2);
  }
}

// -- Strokes

// A whirlpool counts as soon as it is touched, all other signs when the finger lifts.
void DragonBoat2017BoatingWindow::listenTo(Race::Sign sign) {
  node(buttonOf(sign))->touch().listen([this, sign](Touch& touch) {
    const bool counts = sign == Race::Whirlpool
                            ? touch.phase == Touch::Phase::Began
                            : touch.phase == Touch::Phase::Ended && touch.isInside();
    if (counts) strike(sign);
  });
}

void DragonBoat2017BoatingWindow::strike(Race::Sign sign) {
  if (!race_->strike(sign)) return;
  playSound(sign == Race::Whirlpool ? "dragon_boat_slip" : "dragon_boat_stroke");
  if (sign != Race::Whirlpool) boat_->surge();
  if (sign == Race::Wave)
    setTexts({{"strokes", std::max(Race::waveStrokes - race_->strikes(), 0)}});
  const Ref<Node> button = node(buttonOf(sign));
  button->stopActions();
  button->setScale(0.85f);
  button->run(ease(Ease::BackOut, scaleTo(0.15, 1)));
}

// -- Time

void DragonBoat2017BoatingWindow::passTime(double elapsed) {
  if (race_->isOver()) return;
  for (int steps = steps_.advance(elapsed); steps > 0 && !race_->isOver(); --steps) {
    race_->step();
    for (const Race::Event& event : race_->takeEvents()) handleEvent(event);
    if (race_->steps() % 3 == 0) showProgress();
  }
  const double share = race_->isOver() ? 1 : steps_.share();
  stage_->placeSea(seaPerStep * std::max(race_->steps() - 1 + share, 0.));
  if (race_->isOver()) finish();
}

void DragonBoat2017BoatingWindow::handleEvent(const Race::Event& event) {
  switch (event.kind) {
    case Race::Event::Digit:
      stage_->showDigit(event.number);
      playSound(event.number > 0 ? "dragon_boat_count" : "dragon_boat_start");
      break;
    case Race::Event::Say:
      stage_->showWord(event.number);
      break;
    case Race::Event::Show:
      showSign(static_cast<Race::Sign>(event.number));
      break;
    case Race::Event::Failed:
      after(1, [this] { suffer(); });
      [[fallthrough]];
    case Race::Event::Passed:
      sendPast(static_cast<Race::Sign>(event.number));
      break;
  }
}

void DragonBoat2017BoatingWindow::showSign(Race::Sign shown) {
  for (Race::Sign sign : {Race::Paddle, Race::Whirlpool, Race::Wave}) {
    node(buttonOf(sign))->setVisible(sign == shown);
  }
  boat_->setWake(shown == Race::Wave ? Wake::Fast : Wake::Moving);
  if (shown == Race::NoSign) return;
  engine::Dice& dice = engine::dice();
  node(buttonOf(shown))
      ->setPosition(static_cast<float>(dice.whole(150, 1130)),
                    static_cast<float>(dice.whole(60, 400)));
  if (shown != Race::Wave) return;
  setTexts({{"strokes", Race::waveStrokes}});
  const Ref<Node> ring = node("circle");
  ring->stopActions();
  ring->setScale(6);
  ring->run(scaleTo(3, 1.5f));
}

void DragonBoat2017BoatingWindow::showProgress() {
  boats_.race.keep(race_->passed());
  const double percent = 100. * race_->steps() / race_->allSteps();
  setTexts({{"progress_txt", format("%.1f%%", percent)},
            {"pass_txt", format("%'d/%'d", race_->passed(), race_->trials())}});
  node<Gauge>("progress_bar_distance")->setPercent(static_cast<float>(percent));
}

void DragonBoat2017BoatingWindow::suffer() {
  playSceneShaking(1, 1);
  stage_->flash(0.5);
}

void DragonBoat2017BoatingWindow::sendPast(Race::Sign sign) {
  const bool isWave = sign == Race::Wave;
  Ref<SpineEffect>& effect = isWave ? wave_ : whirlpool_;
  if (!effect) {
    effect = createEffect(isWave ? "skeletons/ui_effect/dragon_boat2/dragonboat2_event1"
                                 : "skeletons/ui_effect/dragon_boat2/dragonboat2_event2");
    if (!effect) return;
    node(isWave ? "container" : "whirl_effect_pos")->addChild(effect);
    effect->play({}, true);
  }
  effect->stopActions();
  effect->setPosition(isWave ? Point{1880, 360} : Point{1580, 100});
  effect->run(moveTo(2, isWave ? Point{-500, 360} : Point{-300, 100}));
}

// -- The end

void DragonBoat2017BoatingWindow::finish() {
  showProgress();
  boat_->setWake(Wake::Still);
  playSound("dragon_boat_goal");
  const auto showPrize = [this](const Value& reply) {
    after(3, [this, awards = reply["awards"]] {
      selfPlayer().showRewards(awards, always([this] { close(); }));
    });
  };
  boats_.endBoating(race_->passed(), ifOk(showPrize, [this] {
                      toast(tr("DRAGON_BOAT2017_NOT_COUNTED"));
                      close();
                    }));
}

WINDOW(DragonBoat2017BoatingWindow)

}  // namespace vyn
