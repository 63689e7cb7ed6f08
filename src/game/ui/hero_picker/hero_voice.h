#pragma once

#include <string>

#include "base/models/model.h"

namespace vyn {

// Plays the heroes' voice lines, one at a time, with the music turned down. A line goes on after
// the window that started it has closed, unless the window stops it:
//
//   model<HeroVoice>().playHeroSound(path, seconds);
class HeroVoice : public BaseModel {
 public:
  // `done` is called when the music is back. A line that interrupts another takes over its `done`.
  void playHeroSound(const std::string& path, double seconds, Done done = {});
  // The music is back at once, and `done` isn't called.
  void stopHeroSound();
  // The player's switch for the music: 0 is off.
  void setNatureVolume(double value);

 private:
  void creatSoundScheduler(const Done& done);
  void musicFadeInScheduler(double seconds, const Done& done);

  int playSound_ = 0;
  double soundLeftTime_ = 0;
  Timer soundHandle_, musicFadeInHandle_;
};

// What a hero or a pet says when it is put into a team.
void playChosenSound(int tableID);

}  // namespace vyn
