#include "base/storage/settings.h"
#include "game/battle/hud/battle_sound.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

// Shown while the battle is paused. Sends an event of its own when the player resumes or leaves.
class BattlePausedWindow : public BaseWindow {
  void willOpen(const Value&) override {
    switchOnShow();
    onTap("btn_music", [this] {
      settings_.setBattleMusic(settings_.getBattleMusicOn() != 1);
      switchOnShow();
    });
    onTap("btn_sound", [this] {
      settings_.setBattleSound(settings_.getBattleSoundOn() != 1);
      switchOnShow();
    });
    onTap("btn_resume", [this] { answer(event::BATTLE_RESUMED); });
    onTap("btn_exit", [this] { answer(event::EXIT_BATTLE); });
  }

  void willClose(const Value&) override { settings_.persist(); }

  void switchOnShow() {
    const bool music = settings_.getBattleMusicOn() == 1,
               sounds = settings_.getBattleSoundOn() == 1;
    setTexts({{"txt_music", tr(music ? "MUSIC_ON" : "MUSIC_OFF")},
              {"txt_sound", tr(sounds ? "VOICE_ON" : "VOICE_OFF")}});
    setShown({{"icon_music_close", !music}, {"icon_sound_close", !sounds}});
    applyBattleSound();
  }

  void answer(int name) {
    const Ref<BaseWindow> alive(this);
    events().send({name, {}});
    close();
  }

  Settings& settings_ = db::record<Settings>();
};
WINDOW(BattlePausedWindow)

}  // namespace vyn
