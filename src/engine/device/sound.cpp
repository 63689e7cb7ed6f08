#include "engine/device/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/service.h"
#include "engine/files/files.h"

namespace engine {
namespace {

using Clip = std::shared_ptr<Mix_Chunk>;
using Music = std::shared_ptr<Mix_Music>;

int mixerVolume(float volume) {
  return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME);
}

int milliseconds(double seconds) { return static_cast<int>(seconds * 1000); }

std::mutex reading;

// One file is read at a time, and none while the speakers close.
struct Reading {
  std::lock_guard<std::mutex> hold{reading};
  ~Reading() { SDL_TLSCleanup(); }  // what SDL keeps for each thread
};

Clip readClip(const std::string& file) {
  Reading now;
  return Clip(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
}

Music readMusic(const std::string& file) {
  Reading now;
  return Music(Mix_LoadMUS(file.c_str()), Mix_FreeMusic);
}

class Speakers : public Sound, public Object {
 public:
  Speakers() {
    constexpr int channels = 32;
    Mix_AllocateChannels(channels);
    handles_.resize(channels);
  }
  ~Speakers() override {
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    clips_.clear();
    music_.reset();
    std::lock_guard hold(reading);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  void playMusic(const std::string& path, bool loop, double fadeIn) override {
    stopMusic(0);
    std::optional<std::string> file = find(path);
    if (!file) return;
    musicAwaited_ = true;
    inBackground(
        *this, [file] { return readMusic(*file); },
        [this, path, loop, fadeIn, wanted = ++lastMusic_](Music music) {
          if (wanted != lastMusic_) return;  // another was asked for meanwhile
          musicAwaited_ = false;
          if (!music) throw Error(path + ": no music");
          music_ = music;
          Mix_FadeInMusic(music_.get(), loop ? -1 : 1, milliseconds(fadeIn));
          if (paused_) Mix_PauseMusic();
        });
  }
  void stopMusic(double fadeOut) override {
    ++lastMusic_;
    musicAwaited_ = false;
    if (fadeOut > 0) {
      Mix_FadeOutMusic(milliseconds(fadeOut));
    } else {
      Mix_HaltMusic();
      music_.reset();
    }
  }
  bool isMusicPlaying() const override { return musicAwaited_ || Mix_PlayingMusic(); }
  void setMusicVolume(float volume) override { Mix_VolumeMusic(mixerVolume(volume)); }

  int play(const std::string& path, bool loop) override {
    int handle = ++lastHandle_;
    preload(path);
    auto clip = clips_.find(path);
    if (clip == clips_.end()) return handle;
    if (clip->second) {
      start(clip->second, handle, loop);
    } else {
      waiting_.push_back({handle, path, loop});
    }
    return handle;
  }
  void stop(int handle) override {
    std::erase_if(waiting_, [&](const Waiting& one) { return one.handle == handle; });
    auto channel = std::ranges::find(handles_, handle);
    if (channel != handles_.end()) Mix_HaltChannel(static_cast<int>(channel - handles_.begin()));
  }
  void stopAll() override {
    waiting_.clear();
    Mix_HaltChannel(-1);
  }
  void setVolume(float volume) override { Mix_Volume(-1, mixerVolume(volume)); }

  void preload(const std::string& path) override {
    if (clips_.contains(path)) return;
    std::optional<std::string> file = find(path);
    if (!file) return;
    clips_[path];  // empty while it is being read
    inBackground(
        *this, [file] { return readClip(*file); },
        [this, path](Clip clip) {
          std::vector<Waiting> waiting;
          std::erase_if(waiting_, [&](const Waiting& one) {
            if (one.path == path) waiting.push_back(one);
            return one.path == path;
          });
          if (!clip) {
            clips_.erase(path);
            throw Error(path + ": no sound");
          }
          clips_[path] = clip;
          for (const Waiting& one : waiting) start(clip, one.handle, one.loop);
        });
  }
  void release(const std::string& path) override {
    auto known = clips_.find(path);
    if (known != clips_.end() && known->second) clips_.erase(known);  // stops it where it plays
  }

  void pause() override {
    paused_ = true;
    Mix_Pause(-1);
    Mix_PauseMusic();
  }
  void resume() override {
    paused_ = false;
    Mix_Resume(-1);
    Mix_ResumeMusic();
  }

 private:
  struct Waiting {
    int handle;
    std::string path;
    bool loop;
  };

  // The full path. A missing file is told once, however often the button is pressed.
  std::optional<std::string> find(const std::string& path) {
    std::optional<std::string> file = files().find(path);
    if (!file && missing_.insert(path).second) reportMistake(path + ": the sound is missing");
    return file;
  }

  void start(const Clip& clip, int handle, bool loop) {
    int channel = Mix_PlayChannel(-1, clip.get(), loop ? -1 : 0);
    if (channel < 0) return;  // so many sounds at once that nobody will miss this one
    handles_[static_cast<size_t>(channel)] = handle;
    if (paused_) Mix_Pause(channel);
  }

  std::map<std::string, Clip> clips_;
  std::set<std::string> missing_;
  std::vector<Waiting> waiting_;  // for their files
  std::vector<int> handles_;      // what each channel played last
  Music music_;
  bool musicAwaited_ = false, paused_ = false;
  int lastHandle_ = 0, lastMusic_ = 0;
};

}  // namespace

int SilentSound::play(const std::string& path, bool) {
  played.push_back(path);
  return static_cast<int>(played.size());
}

Sound& sound() { return Service<Sound>::get<SilentSound>(); }
void setSound(std::unique_ptr<Sound> other) { Service<Sound>::set(std::move(other)); }

std::unique_ptr<Sound> openSpeakers() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) return std::make_unique<Speakers>();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  reportMistake(std::string("no speakers: ") + SDL_GetError());
  return std::make_unique<SilentSound>();
}

}  // namespace engine
