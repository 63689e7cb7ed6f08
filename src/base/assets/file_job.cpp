#include "base/assets/file_job.h"

#include <filesystem>
#include <map>
#include <optional>
#include <vector>

#include "base/console.h"
#include "base/format.h"
#include "engine/background.h"
#include "engine/download.h"
#include "engine/fence.h"
#include "engine/files.h"
#include "engine/one.h"

namespace vyn {
namespace {

std::string temporary(const FileJob& job) { return job.target + ".asset_tmp"; }

// The MD5 of what has arrived. When it is the right one, the file is moved into its place.
std::optional<std::string> putInPlace(const FileJob& job) {
  const std::optional<std::string> md5 = md5OfFile(temporary(job));
  if (md5 != job.md5) return md5;
  std::error_code problem;
  std::filesystem::rename(temporary(job), job.target, problem);
  return problem ? std::nullopt : md5;
}

// All files that are on their way.
class FileJobs : public Object {
 public:
  struct Listener {
    Tie tie;
    BytesReceived progress;
    FetchEnd done;
  };

  void add(const FileJob& job, Listener listener) {
    std::vector<Listener>& listeners = listeners_[job.target];
    listeners.push_back(std::move(listener));
    if (listeners.size() == 1) start(job);
  }

 private:
  void start(const FileJob& job) {
    makeFolder(job.target.substr(0, job.target.rfind('/')));
    fileDownloader().download(
        {.url = job.url, .destination = temporary(job)}, *this,
        [this, job](int64_t received, int64_t, double) { tell(job, received); },
        [this, job](int code, int detail, bool) {
          if (code != FileDownloader::RESULT_SUCCESS) return finish(job, detail, {});
          inBackground(
              *this, [job] { return putInPlace(job); },
              [this, job](const auto& md5) { finish(job, 0, md5); });
        });
  }

  void tell(const FileJob& job, int64_t received) {
    const std::vector<Listener> listeners = listeners_[job.target];
    for (const Listener& listener : listeners) {
      Ref<Object> owner = listener.tie.owner();
      if (owner && listener.progress) {
        fenced("the progress of a download", [&] { listener.progress(received); });
      }
    }
  }

  void finish(const FileJob& job, int detail, const std::optional<std::string>& md5) {
    const bool isRefused = detail / 100 == 4;
    const Fetched end = md5 == job.md5     ? Fetched::Whole
                        : md5 || isRefused ? Fetched::NotThere
                                           : Fetched::NotNow;
    if (end != Fetched::Whole) {
      removeFile(temporary(job));
      console(format("%s\nFAILED DOWNLOAD ERROR_CODE:%d\n%s\n%s",
                     job.target.substr(job.target.rfind('/') + 1), detail, md5.value_or(""),
                     job.md5));
    }
    const auto node = listeners_.extract(job.target);
    for (const Listener& listener : node.mapped()) {
      Ref<Object> owner = listener.tie.owner();
      if (owner) fenced("the end of a download", [&] { listener.done(end); });
    }
  }

  std::map<std::string, std::vector<Listener>> listeners_;  // by target
};

}  // namespace

void fetchFile(const FileJob& job, Object& owner, BytesReceived progress, FetchEnd done) {
  theOne<FileJobs>().add(job, {Tie(owner), std::move(progress), std::move(done)});
}

}  // namespace vyn
