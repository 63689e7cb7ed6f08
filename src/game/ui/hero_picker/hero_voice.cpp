#include "game/ui/hero_picker/hero_voice.h"

#include "base/assets/preload.h"
#include "base/storage/settings.h"
#include "base/tables/hero.h"
#include "base/windows/music.h"
#include "engine/device/sound.h"

namespace vyn {

MODEL(HeroVoice)

namespace {
constexpr float musicUnderVoice = 0.3f;
constexpr double voiceTick = 0.5, musicReturn = 0.6, musicStep = 0.03;
}  // namespace

void HeroVoice::playHeroSound(const std::string& path, double seconds, Done done) {
  if (soundHandle_.running()) sound().stop(playSound_);
  musicFadeInHandle_.cancel();
  lowerMusic(musicUnderVoice);
  playSound_ = sound().play(path);
  soundLeftTime_ = seconds;
  if (!soundHandle_.running()) creatSoundScheduler(done);
}

void HeroVoice::stopHeroSound() {
  if (!soundHandle_.running() && !musicFadeInHandle_.running()) return;
  if (soundHandle_.running()) sound().stop(playSound_);
  soundHandle_.cancel();
  musicFadeInHandle_.cancel();
  lowerMusic(1);
}

void HeroVoice::setNatureVolume(double value) {
  const bool busy = soundHandle_.running() || musicFadeInHandle_.running();
  db::record<Settings>().setBakgroundMusic(value > 0, busy);
}

void HeroVoice::creatSoundScheduler(const Done& done) {
  soundHandle_ = scheduler().every(voiceTick, *this, [this, done] {
    soundLeftTime_ -= voiceTick;
    lowerMusic(musicUnderVoice);
    if (soundLeftTime_ > 0) return;
    musicFadeInScheduler(musicReturn, done);
    sound().stop(playSound_);
    soundHandle_.cancel();
  });
}

void HeroVoice::musicFadeInScheduler(double seconds, const Done& done) {
  const long steps = std::lround(seconds / musicStep);
  musicFadeInHandle_.cancel();
  musicFadeInHandle_ =
      scheduler().every(musicStep, *this, [this, done, steps, step = 0L]() mutable {
        ++step;
        lowerMusic(std::lerp(musicUnderVoice, 1.f, static_cast<float>(step) / steps));
        if (step < steps) return;
        musicFadeInHandle_.cancel();
        done();
      });
}

void playChosenSound(int tableID) {
  const std::string& path = tables::hero->chosenSound(tableID);
  if (path.empty()) return;
  preloadCharacterSound(
      {tableID}, [] {}, true);
  sound().play(path);
}

}  // namespace vyn
