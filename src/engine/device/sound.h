#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {

// Music and sounds of the game, by the paths of their files. No frame waits for a file: a sound
// that hasn't been read yet is heard a moment later. Volumes run from 0 to 1.
class Sound {
 public:
  virtual ~Sound() = default;

  // One piece of music at a time; a new one takes the place of the old.
  virtual void playMusic(const std::string& path, bool loop = true, double fadeInSeconds = 0) = 0;
  virtual void stopMusic(double fadeOutSeconds = 0) = 0;
  virtual bool isMusicPlaying() const = 0;
  virtual void setMusicVolume(float volume) = 0;

  // Returns a handle with which the sound can be stopped.
  virtual int play(const std::string& path, bool loop = false) = 0;
  virtual void stop(int handle) = 0;
  virtual void stopAll() = 0;  // all sounds; the music goes on
  virtual void setVolume(float volume) = 0;
  // Reads a sound before it is needed; forgets it when it isn't needed any more.
  virtual void preload(const std::string& path) = 0;
  virtual void release(const std::string& path) = 0;

  // Music and sounds wait, and go on where they were: while the phone does something else.
  virtual void pause() = 0;
  virtual void resume() = 0;
};

// Silent until the program says where sound comes out.
Sound& sound();
void setSound(std::unique_ptr<Sound> other);
// The device's speakers. A machine without any gets a SilentSound.
std::unique_ptr<Sound> openSpeakers();

// Makes no noise and remembers what was asked for: for tests, and for machines without speakers.
struct SilentSound : Sound {
  std::string music;                // empty when none plays
  std::vector<std::string> played;  // sounds, the last one at the end
  float musicVolume = 1, volume = 1;
  bool paused = false;

  void playMusic(const std::string& path, bool, double) override { music = path; }
  void stopMusic(double) override { music.clear(); }
  bool isMusicPlaying() const override { return !music.empty(); }
  void setMusicVolume(float to) override { musicVolume = to; }
  int play(const std::string& path, bool) override;
  void stop(int) override {}
  void stopAll() override {}
  void setVolume(float to) override { volume = to; }
  void preload(const std::string&) override {}
  void release(const std::string&) override {}
  void pause() override { paused = true; }
  void resume() override { paused = false; }
};

}  // namespace engine
