#include "engine/device/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/random.h"
#include "engine/core/service.h"
#include "engine/core/time.h"
#include "engine/files/files.h"

namespace engine {
namespace {

using Chunk = std::shared_ptr<Mix_Chunk>;
using Music = std::shared_ptr<Mix_Music>;

// Of the full volume, so that music and several sounds together don't clip.
constexpr float musicShare = 0.62f, soundShare = 0.56f;

int mixerVolume(float volume) {
  return static_cast<int>(std::lround(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME));
}

int milliseconds(double seconds) { return static_cast<int>(seconds * 1000); }

std::mutex reading;

// One file is read at a time, and none while the speakers close.
struct Reading {
  std::lock_guard<std::mutex> hold{reading};
  ~Reading() { SDL_TLSCleanup(); }  // what SDL keeps for each thread
};

// The same sound, played faster and higher or slower and lower.
Chunk atSpeed(const Mix_Chunk& clip, size_t channels, double speed) {
  const auto* from = reinterpret_cast<const int16_t*>(clip.abuf);
  const size_t frames = clip.alen / sizeof(int16_t) / channels;
  const auto count = static_cast<size_t>(static_cast<double>(frames - 1) / speed);
  auto samples = std::make_shared<std::vector<int16_t>>(count * channels);
  for (size_t i = 0; i < samples->size(); ++i) {
    const double at = static_cast<double>(i / channels) * speed;
    const size_t before = static_cast<size_t>(at) * channels + i % channels;
    (*samples)[i] =
        static_cast<int16_t>(std::lerp(from[before], from[before + channels], at - std::floor(at)));
  }
  return Chunk(Mix_QuickLoad_RAW(reinterpret_cast<Uint8*>(samples->data()),
                                 static_cast<Uint32>(samples->size() * sizeof(int16_t))),
               [samples](Mix_Chunk* chunk) { Mix_FreeChunk(chunk); });
}

// The sound as it is, and a short one also a little lower and higher: blows and taps are repeated
// so often that identical ones would tire the ear.
std::vector<Chunk> readClip(const std::string& file) {
  Reading now;
  Chunk clip(Mix_LoadWAV(file.c_str()), Mix_FreeChunk);
  if (!clip) return {};
  std::vector<Chunk> pitches{clip};
  int rate = 0, channels = 0;
  Uint16 format = 0;
  Mix_QuerySpec(&rate, &format, &channels);
  const size_t second = static_cast<size_t>(rate * channels) * sizeof(int16_t);
  if (format == AUDIO_S16SYS && clip->alen > 0 && clip->alen < second * 6 / 10) {
    for (double speed : {0.94, 1.06}) {
      pitches.push_back(atSpeed(*clip, static_cast<size_t>(channels), speed));
    }
  }
  return pitches;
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
    setVolume(1);
    setMusicVolume(1);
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

  // The old piece plays until the new one is read, then makes room for it.
  void playMusic(const std::string& path, bool loop, double fadeIn) override {
    const Tune tune{path, loop};
    if (isMusicPlaying() && asked_ == tune) return;  // it plays on
    const bool makesRoom = Mix_FadingMusic() == MIX_FADING_OUT;
    if (Mix_PlayingMusic() && !makesRoom && playing_ == tune) {  // so does one not yet replaced
      ++lastMusic_;
      musicAwaited_ = false;
      asked_ = tune;
      return setMusicVolume(wantedVolume_);
    }
    std::optional<std::string> file = find(path);
    if (!file) return stopMusic(0);
    asked_ = tune;
    musicAwaited_ = true;
    inBackground(
        *this, [file] { return readMusic(*file); },
        [this, fadeIn, wanted = ++lastMusic_](Music music) {
          if (wanted != lastMusic_) return;  // another was asked for meanwhile
          if (!music) {
            const std::string broken = asked_.path;
            stopMusic(0);
            throw Error(broken + ": the music can't be decoded");
          }
          if (!Mix_PlayingMusic()) return startMusic(music, fadeIn);
          constexpr double makingRoom = 0.3;
          fadeMusicOut(makingRoom);
          scheduler().once(makingRoom, *this, [this, music, fadeIn, wanted] {
            if (wanted == lastMusic_) startMusic(music, fadeIn);
          });
        });
  }
  void stopMusic(double fadeOut) override {
    ++lastMusic_;
    musicAwaited_ = false;
    asked_ = {};
    fadeMusicOut(fadeOut);
    if (fadeOut <= 0) music_.reset();
  }
  bool isMusicPlaying() const override { return musicAwaited_ || Mix_PlayingMusic(); }
  // Playing music fades to the new volume, quickly down and slowly up. Music that is still being
  // read starts with it.
  void setMusicVolume(float volume) override {
    wantedVolume_ = volume;
    if (musicAwaited_) return;
    slide_.cancel();
    if (!Mix_PlayingMusic()) return applyMusicVolume(volume);
    slide_ = scheduler().eachFrame(*this, [this, volume](double seconds) {
      constexpr double fall = 0.1, rise = 0.4;
      const auto step = static_cast<float>(seconds / (volume < musicVolume_ ? fall : rise));
      applyMusicVolume(std::clamp(volume, musicVolume_ - step, musicVolume_ + step));
      if (musicVolume_ == volume) slide_.cancel();
    });
  }

  int play(const std::string& path, bool loop) override {
    int handle = ++lastHandle_;
    preload(path);
    auto clip = clips_.find(path);
    if (clip == clips_.end()) return handle;
    if (clip->second.isRead()) {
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
  void setVolume(float volume) override { Mix_Volume(-1, mixerVolume(volume * soundShare)); }

  void preload(const std::string& path) override {
    if (clips_.contains(path)) return;
    std::optional<std::string> file = find(path);
    if (!file) return;
    clips_[path];  // empty while it is being read
    inBackground(
        *this, [file] { return readClip(*file); },
        [this, path](std::vector<Chunk> pitches) {
          std::vector<Waiting> waiting;
          std::erase_if(waiting_, [&](const Waiting& one) {
            if (one.path == path) waiting.push_back(one);
            return one.path == path;
          });
          if (pitches.empty()) {
            clips_.erase(path);
            throw Error(path + ": the sound can't be decoded");
          }
          Clip& clip = clips_[path];
          clip.pitches = std::move(pitches);
          for (const Waiting& one : waiting) start(clip, one.handle, one.loop);
        });
  }
  void release(const std::string& path) override {
    auto known = clips_.find(path);
    if (known != clips_.end() && known->second.isRead())
      clips_.erase(known);  // stops it where it plays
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
  struct Clip {
    std::vector<Chunk> pitches;  // none while it is being read
    size_t pitch = 0;            // that was heard last
    double started = -100;       // by the game's clock

    bool isRead() const { return !pitches.empty(); }
  };
  struct Tune {
    std::string path;
    bool loop = false;
    bool operator==(const Tune&) const = default;
  };
  struct Waiting {
    int handle;
    std::string path;
    bool loop;
  };

  // The full path. A missing file is reported once, however often the button is pressed.
  std::optional<std::string> find(const std::string& path) {
    std::optional<std::string> file = files().find(path);
    if (!file && missing_.insert(path).second) reportError(path + ": the sound is missing");
    return file;
  }

  void start(Clip& clip, int handle, bool loop) {
    constexpr double atOnce = 0.06, soon = 2;
    const double now = clock().seconds(), since = now - clip.started;
    if (!loop && since < atOnce) return;  // two together are only louder
    if (!loop && paused_) return;         // or all would be heard at once on return
    clip.started = now;
    const bool comesAgain = !loop && since < soon && clip.pitches.size() > 1;
    clip.pitch = comesAgain ? dice().other(clip.pitch, clip.pitches.size()) : 0;
    int channel = Mix_PlayChannel(-1, clip.pitches[clip.pitch].get(), loop ? -1 : 0);
    if (channel < 0) return;  // so many sounds at once that nobody will miss this one
    handles_[static_cast<size_t>(channel)] = handle;
    if (paused_) Mix_Pause(channel);
  }

  // A looping piece resumes where it was left.
  void startMusic(const Music& music, double fadeIn) {
    Mix_HaltMusic();
    music_ = music;
    playing_ = asked_;
    musicAwaited_ = false;
    slide_.cancel();
    applyMusicVolume(wantedVolume_);
    const double place = playing_.loop ? places_[playing_.path] : 0;
    constexpr double comingBack = 0.4;
    if (place > 0) fadeIn = std::max(fadeIn, comingBack);
    const int times = playing_.loop ? -1 : 1;
    if (Mix_FadeInMusicPos(music_.get(), times, milliseconds(fadeIn), place) != 0) {
      Mix_FadeInMusic(music_.get(), times, milliseconds(fadeIn));  // it was left at its very end
    }
    if (paused_) Mix_PauseMusic();
  }
  void fadeMusicOut(double seconds) {
    if (!Mix_PlayingMusic()) return;
    if (playing_.loop) places_[playing_.path] = std::max(0.0, Mix_GetMusicPosition(music_.get()));
    if (seconds > 0) {
      Mix_FadeOutMusic(milliseconds(seconds));
    } else {
      Mix_HaltMusic();
    }
  }
  void applyMusicVolume(float volume) {
    musicVolume_ = volume;
    Mix_VolumeMusic(mixerVolume(volume * musicShare));
  }

  std::map<std::string, Clip> clips_;
  std::set<std::string> missing_;
  std::vector<Waiting> waiting_;  // for their files
  std::vector<int> handles_;      // what each channel played last
  Music music_;
  Tune asked_, playing_;
  std::map<std::string, double> places_;  // where each piece was left, in seconds
  float musicVolume_ = 1, wantedVolume_ = 1;
  Timer slide_;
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

namespace {

std::unique_ptr<Sound> findSpeakers() {
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return nullptr;
  if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) return std::make_unique<Speakers>();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return nullptr;
}

// Looks for speakers again whenever the player comes back.
struct NoSpeakersYet : SilentSound {
  int play(const std::string&, bool) override { return 0; }  // `played` would grow all day
  void resume() override {
    SilentSound::resume();
    std::unique_ptr<Sound> speakers = findSpeakers();
    if (!speakers) return;
    speakers->setVolume(volume);
    speakers->setMusicVolume(musicVolume);
    if (!music.empty()) speakers->playMusic(music);
    setSound(std::move(speakers));  // ends this one
  }
};

}  // namespace

std::unique_ptr<Sound> openSpeakers() {
  if (std::unique_ptr<Sound> speakers = findSpeakers()) return speakers;
  reportError(std::string("can't open an audio device: ") + SDL_GetError());
  return std::make_unique<NoSpeakersYet>();
}

}  // namespace engine
