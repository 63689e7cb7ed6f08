#include "game/events/specials/voice_link/voice_line.h"

#include "base/windows/music.h"
#include "engine/device/sound.h"
#include "game/ui/hero_picker/hero_voice.h"

namespace vyn {

void VoiceLine::play(Node& window, const std::string& path, int seconds,
                     std::function<void()> ended) {
  stop();
  model<HeroVoice>().stopHeroSound();
  plays_ = true;
  sound_ = path.empty() ? 0 : sound().play(path);
  lowerMusic(0);
  timer_ = window.after(std::max(seconds, 1), [this, ended] {
    stop();
    ended();
  });
}

void VoiceLine::stop() {
  if (!std::exchange(plays_, false)) return;
  timer_.cancel();
  sound().stop(sound_);
  lowerMusic(1);
}

}  // namespace vyn
