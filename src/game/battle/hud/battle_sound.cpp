#include "game/battle/hud/battle_sound.h"

#include "base/storage/settings.h"
#include "base/tables/media.h"
#include "engine/device/sound.h"

namespace vyn {

void applyBattleSound() {
  const Settings& settings = db::record<Settings>();
  lowerBattleMusic(false);
  if (settings.getSoundEffect() == 1) sound().setVolume(settings.getBattleSoundOn() == 1);
}

void lowerBattleMusic(bool lowered) {
  const Settings& settings = db::record<Settings>();
  if (settings.getBackgroudMusicOn() != 1) return;
  sound().setMusicVolume(settings.getBattleMusicOn() != 1 ? 0 : lowered ? 0.3f : 1);
}

void playMusicOfResults() {
  if (db::record<Settings>().getBackgroudMusicOn() == 1) sound().setMusicVolume(0.5f);
  sound().playMusic(tables::sound->getSound("home_bg_music"));
}

void restoreEffects() {
  if (!db::isOpen()) return;  // the program ends in the middle of a fight
  sound().setVolume(db::record<Settings>().getSoundEffect() == 1);
}

void restoreSound() {
  restoreEffects();
  if (db::isOpen()) sound().setMusicVolume(db::record<Settings>().getBackgroudMusicOn() == 1);
}

}  // namespace vyn
