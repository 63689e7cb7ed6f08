#pragma once

#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/graphics/texture.h"

namespace engine {

// Reads the files of pictures beside the game's thread, so that no frame waits for them.
class PictureReader {
 public:
  PictureReader();
  ~PictureReader();
  void read(Texture& texture, const PictureSource& source);
  // Passes what has been read since the last call to the textures.
  void deliver();
  // Waits until everything has been read, and passes it on.
  void finish();

 private:
  struct Job {
    int number;
    PictureSource source;
    std::vector<uint8_t> pixels;  // the answer
  };
  void work();

  std::map<int, Weak<Texture>> waiting_;  // by the number of their job
  int lastNumber_ = 0;

  std::mutex mutex_;  // guards what follows
  std::condition_variable changed_;
  std::deque<Job> asked_, done_;
  bool ending_ = false;
  std::vector<std::thread> threads_;
};
PictureReader& pictureReader();

}  // namespace engine
