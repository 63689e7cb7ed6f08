#include "engine/scene/skeleton_file.h"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/core/singleton.h"
#include "engine/files/file_index.h"
#include "engine/files/files.h"
#include "engine/graphics/pictures.h"
#include "engine/scene/director.h"
#include "engine/scene/skeleton_reader.h"

namespace engine {
namespace {

// Reads figures beside the game's thread. Its own thread lasts as long as there is something to
// read.
class FigurePrefetcher {
 public:
  FigurePrefetcher() { files(), fileIndex(); }  // its thread uses them, so they have to outlive it
  ~FigurePrefetcher() {
    {
      std::lock_guard hold(lock_);
      isEnding_ = true;
    }
    asked_.notify_one();
    if (work_.valid()) work_.wait();
  }

  void ask(const FigureFiles& files) {
    {
      std::lock_guard hold(lock_);
      if (done_.contains(files) || std::ranges::count(waiting_, files)) return;
      waiting_.push_back(files);
      if (std::exchange(isWorking_, true)) return asked_.notify_one();
    }
    std::packaged_task<void()> task([this] { work(); });
    work_ = task.get_future();
    std::thread(std::move(task)).detach();
  }

  // Nothing for one that isn't ready or has a fault: nobody waits for a thread that may be late.
  std::optional<SkeletonDraft> take(const FigureFiles& files) {
    std::lock_guard hold(lock_);
    std::erase(waiting_, files);
    auto done = done_.extract(files);
    return done ? std::optional(std::move(done.mapped())) : std::nullopt;
  }

  void forget() {
    std::lock_guard hold(lock_);
    waiting_.clear();
    done_.clear();
  }

 private:
  void work() {
    constexpr std::chrono::milliseconds patience{20};  // the next request often follows at once
    SkeletonBases bases;
    std::unique_lock hold(lock_);
    const auto hasNews = [this] { return isEnding_ || !waiting_.empty(); };
    while (asked_.wait_for(hold, patience, hasNews) && !isEnding_) {
      const FigureFiles files = waiting_.front();
      waiting_.pop_front();
      hold.unlock();
      std::optional<SkeletonDraft> draft;
      try {
        draft = readSkeleton(files, bases);
      } catch (const std::exception&) {
        // The fault is reported when the figure is shown, which reads it again.
      }
      hold.lock();
      if (draft) done_.emplace(files, std::move(*draft));
    }
    isWorking_ = false;
  }

  std::future<void> work_;  // not the thread itself, which a copy of the process couldn't join
  std::condition_variable asked_;
  std::mutex lock_;  // guards what follows
  std::deque<FigureFiles> waiting_;
  std::map<FigureFiles, SkeletonDraft> done_;
  bool isWorking_ = false, isEnding_ = false;
};

struct Cache {
  std::map<FigureFiles, std::shared_ptr<const SkeletonFile>> files;
  SkeletonBases bases;
  FigurePrefetcher ahead;
};

std::shared_ptr<const SkeletonFile> finished(const SkeletonDraft& draft) {
  const float scale = director().contentScale();
  for (size_t i = 0; i < draft.pictures.size(); ++i) {
    SkeletonFile::Part& part = draft.file->parts[i];
    part.texture = pictures().texture(draft.pictures[i]);
    part.area = {part.area.x * scale, part.area.y * scale, part.area.width * scale,
                 part.area.height * scale};
  }
  return draft.file;
}

}  // namespace

const SkeletonFile::Animation* SkeletonFile::animation(std::string_view name) const {
  auto found = std::ranges::find(animations, name,
                                 [](const Animation& item) { return std::string_view(item.name); });
  return found == animations.end() ? nullptr : &*found;
}

std::shared_ptr<const SkeletonFile> loadSkeleton(const std::string& skeletonPath,
                                                 const std::string& atlasPath) {
  const FigureFiles files{skeletonPath, atlasPath};
  Cache& cache = singleton<Cache>();
  auto& known = cache.files[files];
  if (known) return known;
  const std::optional<SkeletonDraft> ahead = cache.ahead.take(files);
  return known = finished(ahead ? *ahead : readSkeleton(files, cache.bases));
}

void prefetchFigures(const std::vector<FigureFiles>& figures) {
  Cache& cache = singleton<Cache>();
  for (const FigureFiles& files : figures) {
    if (!cache.files[files]) cache.ahead.ask(files);
  }
}

void dropUnusedSkeletons() {
  Cache& cache = singleton<Cache>();
  cache.bases.clear();
  std::erase_if(cache.files, [](const auto& entry) { return entry.second.use_count() <= 1; });
}

void dropPrefetchedFigures() { singleton<Cache>().ahead.forget(); }

}  // namespace engine
