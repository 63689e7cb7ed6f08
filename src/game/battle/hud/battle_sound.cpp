#include "game/battle/hud/battle_sound.h"

#include "base/storage/settings.h"
#include "base/windows/music.h"
#include "engine/device/sound.h"
#include "engine/scene/director.h"

namespace vyn {
namespace {

void setBattleVolume(const Node& owner, float volume) {
  setMusicVolume(owner, db::record<Settings>().getBattleMusicOn() == 1 ? volume : 0);
}

}  // namespace

void playBattleMusic(const Node& owner, const std::string& own) {
  sound().stopAll();
  if (own.empty()) {
    playMusic(owner, "battle_bg_music_1");
  } else {
    playMusicFile(owner, own);
  }
  setBattleVolume(owner, 1);
}

void applyBattleSound() {
  const Settings& settings = db::record<Settings>();
  lowerBattleMusic(false);
  if (settings.getSoundEffect() == 1) sound().setVolume(settings.getBattleSoundOn() == 1);
}

void lowerBattleMusic(bool lowered) {
  setBattleVolume(*director().runningScene(), lowered ? 0.3f : 1);
}

void endBattleMusic(Node& scene, bool isWon) {
  stopMusic(scene, 0.3);
  scene.after(isWon ? 1.6 : 2.7, [&scene] {
    if (!currentMusic().empty()) return;  // the next round has begun
    playMusic(scene, "home_bg_music");
    setMusicVolume(scene, 0.5f);
  });
}

void restoreSound() {
  if (!db::isOpen()) return;  // the program is closing during a fight
  sound().setVolume(db::record<Settings>().getSoundEffect() == 1);
}

}  // namespace vyn
