#include "engine/graphics/picture_reader.h"

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/graphics/picture_file.h"

namespace engine {

PictureReader& pictureReader() { return singleton<PictureReader>(); }

PictureReader::PictureReader() {
  preparePictures();
  for (int i = 0; i < 2; ++i) threads_.emplace_back([this] { work(); });
}

PictureReader::~PictureReader() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

void PictureReader::read(Texture& texture, const PictureSource& source) {
  waiting_.emplace(++lastNumber_, &texture);
  {
    std::lock_guard lock(mutex_);
    asked_.push_back({lastNumber_, source, {}});
  }
  changed_.notify_all();
}

void PictureReader::work() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [this] { return ending_ || !asked_.empty(); });
    if (ending_) return leavePictures();
    Job job = std::move(asked_.front());
    asked_.pop_front();
    lock.unlock();
    try {
      job.pixels = readPicture(job.source).bytes;
      premultiplyAlpha(job.pixels);
    } catch (const std::bad_alloc&) {
      job.pixels.clear();  // as if it were broken
    }
    lock.lock();
    done_.push_back(std::move(job));
    changed_.notify_all();
  }
}

void PictureReader::deliver() {
  if (waiting_.empty()) return;
  std::deque<Job> done;
  {
    std::lock_guard lock(mutex_);
    done.swap(done_);
  }
  for (Job& job : done) {
    auto waiting = waiting_.find(job.number);
    Ref<Texture> texture = waiting->second.lock();
    waiting_.erase(waiting);
    if (!texture) continue;
    if (job.pixels.empty()) reportError(job.source.file + ": the picture can't be decoded");
    texture->receive(std::move(job.pixels));
  }
}

void PictureReader::finish() {
  while (!waiting_.empty()) {
    {
      std::unique_lock lock(mutex_);
      changed_.wait(lock, [this] { return !done_.empty(); });
    }
    deliver();
  }
}

}  // namespace engine
