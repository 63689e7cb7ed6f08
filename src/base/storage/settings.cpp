#include "base/storage/settings.h"

#include "engine/device/sound.h"
#include "names/event.h"

namespace vyn {

RECORD(Settings, "settings")

Settings::Settings() : SingleRow(db::openUserDefaults(), "settings") { reset(); }

void Settings::reset() {
  load();
  sound().setMusicVolume(backgroundMusicOn);
  sound().setVolume(soundEffectOn);
}

void Settings::setBattleSpeed(double speed) {
  battleSpeed = speed;
  persist();
  events_.send({event::BATTLE_SPEED_CHANGED, {{"speed", speed}}});
}

void Settings::setAutoBattle(bool on) {
  isAutoBattle = on;
  persist();
  events_.send({event::BATTLE_AUTO_CHANGED, {{"auto", on}}});
}

void Settings::setAutoBoss(bool on) {
  isAutoBoss = on;
  persist();
  events_.send({event::BATTLE_AUTO_BOSS_CHANGED, {{"auto", on}}});
}

void Settings::setShowFAQ(int value) {
  showFAQ = value;
  persist();
}

void Settings::setBGCanLoadTime(int64_t time) {
  bgCanLoad = time;
  persist();
}

void Settings::setBakgroundMusic(bool on, bool keepVolume) {
  backgroundMusicOn = on;
  if (!keepVolume) sound().setMusicVolume(backgroundMusicOn);
}

void Settings::setSoundEffect(bool on) {
  soundEffectOn = on;
  sound().setVolume(soundEffectOn);
}

}  // namespace vyn
