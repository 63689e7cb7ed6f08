#pragma once

#include "base/storage/single_row.h"

namespace vyn {

// How the player likes this device: sound, battle speed and the like. It belongs to the device, not
// to the player who logs in. Switches are 1 or 0.
class Settings : public SingleRow {
 public:
  Settings();
  void reset() override;  // loads again, and sets the volumes

  StoredField<double> battleSpeed{this, "battleSpeed", 1};
  StoredField<bool> isAutoBattle{this, "isAutoBattle"};
  StoredField<bool> isAutoBoss{this, "isAutoBoss"};
  StoredField<int> backgroundMusicOn{this, "backgroundMusicOn", 1};
  StoredField<int> soundEffectOn{this, "soundEffectOn", 1};
  StoredField<bool> screenRotation{this, "screenRotation", true};
  StoredField<bool> powerSavingMode{this, "powerSavingMode"};
  StoredField<int> battleMusicOn{this, "battleMusicOn", 1};
  StoredField<int> battleSoundOn{this, "battleSoundOn", 1};
  StoredField<int> autoStandbyOn{this, "autoStandbyOn", 1};
  StoredField<int> autoDialogOn{this, "autoDialogOn", 1};
  StoredField<int> live2dOn{this, "live2dOn"};
  // The time of the newest main-scene background for a season that was taken over.
  StoredField<int64_t> bgCanLoad{this, "bgCanLoad"};
  StoredField<int> showFAQ{this, "showFAQ", 1};

  // These save at once. The first three also send an event to the listeners of events().
  void setBattleSpeed(double speed);
  void setAutoBattle(bool on);
  void setAutoBoss(bool on);
  void setShowFAQ(int value = 0);
  void setBGCanLoadTime(int64_t time);

  // These aren't saved until the caller calls persist().
  void setBakgroundMusic(bool on, bool keepVolume = false);
  void setSoundEffect(bool on);
  void setBattleMusic(bool on) { battleMusicOn = on; }
  void setBattleSound(bool on) { battleSoundOn = on; }
  void setAutoDialog(bool on) { autoDialogOn = on; }
  void setAutoStandby(bool on) { autoStandbyOn = on; }
  void setLive2dOn(bool on) { live2dOn = on; }

  int getSoundEffect() const { return soundEffectOn; }
  int getBackgroudMusicOn() const { return backgroundMusicOn; }
  int getAutoDialog() const { return autoDialogOn; }
  int getAutoStandby() const { return autoStandbyOn; }
  int getBattleMusicOn() const { return battleMusicOn; }
  int getBattleSoundOn() const { return battleSoundOn; }
  int getLive2dOn() const { return live2dOn; }
  int getShowFAQ() const { return showFAQ; }
  int64_t getBGCanLoadTime() const { return bgCanLoad; }

  Channel& events() { return events_; }

 private:
  Channel events_;
};

}  // namespace vyn
