#include "engine/files/unzip.h"

#include <sys/stat.h>
#include <zip.h>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <new>
#include <system_error>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/time.h"
#include "engine/files/files.h"
#include "engine/files/growing_file.h"

namespace engine {
namespace {

struct Failure {
  int code;
  int detail;
  std::string sentence;
};

// One archive on its way to the disk. Throws a Failure where it can't go on.
class Unpacking {
 public:
  Unpacking(std::string zip, std::string folder)
      : path_(std::move(zip)), folder_(std::move(folder)) {
    int problem = 0;
    zip_.reset(zip_open(path_.c_str(), ZIP_RDONLY, &problem));
    if (!zip_) throw unreadable(problem, errno);
    checkMembers();
  }

  // `done` counts the bytes of the archive that are unpacked.
  void run(const Stop& stop, std::atomic<int64_t>& done) {
    auto size = static_cast<double>(std::filesystem::file_size(path_));
    int64_t packed = 0;
    for (zip_int64_t i = 0; i < count() && !stop; ++i) {
      zip_stat_t facts = factsOf(i);
      unpack(facts);
      packed += weightOf(facts);
      // The members' shares make up the whole file, with its headers.
      done =
          static_cast<int64_t>(size * static_cast<double>(packed) / static_cast<double>(packed_));
    }
  }

 private:
  zip_int64_t count() const { return zip_get_num_entries(zip_.get(), 0); }

  zip_stat_t factsOf(zip_int64_t member) {
    zip_stat_t facts;
    if (zip_stat_index(zip_.get(), static_cast<zip_uint64_t>(member), ZIP_FL_ENC_RAW, &facts) !=
        0) {
      throw unreadable(zip_get_error(zip_.get()));
    }
    return facts;
  }

  // In the archive; an empty member counts as well.
  static int64_t weightOf(const zip_stat_t& facts) {
    return static_cast<int64_t>(facts.comp_size) + 1;
  }

  void checkMembers() {
    for (zip_int64_t i = 0; i < count(); ++i) {
      zip_stat_t facts = factsOf(i);
      member_ = facts.name;
      zip_uint32_t attributes = 0;
      zip_file_get_external_attributes(zip_.get(), facts.index, 0, nullptr, &attributes);
      if (!staysInside(member_)) throw failure(0, "would be unpacked outside of the target folder");
      if (S_ISLNK(attributes >> 16)) throw failure(0, "is a symbolic link, which isn't allowed");
      packed_ += weightOf(facts);
    }
    member_.clear();
  }

  void unpack(const zip_stat_t& facts) {
    member_ = facts.name;
    std::string target = folder_ + "/" + member_;
    bool isFolder = member_.back() == '/';
    if (!makeFolder(std::filesystem::path(target).parent_path()))
      throw failure(errno, "can't be written: its folder can't be created");
    if (isFolder) return;

    std::unique_ptr<zip_file_t, Close> source(zip_fopen_index(zip_.get(), facts.index, 0));
    if (!source) throw unreadable(zip_get_error(zip_.get()));
    // Written beside and renamed: a kill leaves the old file or the new one.
    std::string fresh = target + ".new";
    try {
      copy(source.get(), fresh);
      if (std::rename(fresh.c_str(), target.c_str()) != 0) throw failure(errno, "can't be written");
    } catch (...) {
      removeFile(fresh);
      throw;
    }
  }

  void copy(zip_file_t* source, const std::string& target) {
    GrowingFile file;
    if (!file.open(target) || !file.truncate(0)) throw failure(errno, "can't be written");
    char piece[1 << 14];
    zip_int64_t length;
    while ((length = zip_fread(source, piece, sizeof(piece))) > 0) {
      if (!file.write({piece, static_cast<size_t>(length)}))
        throw failure(errno, "can't be written");
    }
    if (length < 0) throw unreadable(zip_file_get_error(source));
    if (!file.finish()) throw failure(errno, "can't be written");
  }

  Failure failure(int detail, const std::string& what) const {
    const bool isFull = detail == ENOMEM || detail == ENOSPC || detail == EDQUOT;
    int code = isFull ? UnzipUtils::RESULT_NO_MEMORY : UnzipUtils::RESULT_FAILED;
    std::string why = detail ? " (" + std::generic_category().message(detail) + ")" : "";
    return {code, detail,
            path_ + ": " + (member_.empty() ? "" : "'" + member_ + "' ") + what + why};
  }
  Failure unreadable(int problem, int systemProblem) const {
    return failure(problem == ZIP_ER_MEMORY ? ENOMEM : systemProblem, "can't be unpacked");
  }
  Failure unreadable(const zip_error_t* error) const {
    return unreadable(error->zip_err, error->sys_err);
  }

  struct Close {
    void operator()(zip_t* zip) const { zip_discard(zip); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
  };
  std::string path_, folder_;
  std::unique_ptr<zip_t, Close> zip_;
  std::string member_;  // the one being looked at
  int64_t packed_ = 0;  // what all members weigh
};

struct Job {
  Failure result{UnzipUtils::RESULT_SUCCESS, 0, ""};
  std::atomic<int64_t> done = 0;
  int64_t told = 0;
};

void unzip(const std::string& zip, const std::string& folder, const Stop& stop, Job& job) {
  try {
    Unpacking(zip, folder).run(stop, job.done);
  } catch (const Failure& failure) {
    job.result = failure;
  } catch (const std::bad_alloc&) {
    job.result = {UnzipUtils::RESULT_NO_MEMORY, 0, zip + ": no memory is left to unpack it"};
  }
}

}  // namespace

void UnzipUtils::unzipFile(const std::string& zip, const std::string& folder, Object& owner,
                           Progress onProgress, Done onDone) {
  auto job = std::make_shared<Job>();
  auto reportProgress = [job, onProgress = std::move(onProgress)] {
    int64_t news = job->done - job->told;
    job->told += news;
    if (news > 0 && onProgress) onProgress(news);
  };
  Timer eachFrame = scheduler().eachFrame(owner, [reportProgress](double) { reportProgress(); });
  inBackground(
      owner, [zip, folder, job](const Stop& stop) { unzip(zip, folder, stop, *job); },
      [job, reportProgress, eachFrame, onDone = std::move(onDone)]() mutable {
        eachFrame.cancel();
        reportProgress();
        if (!job->result.sentence.empty()) reportError(job->result.sentence);
        if (onDone) onDone(job->result.code, job->result.detail);
      });
}

}  // namespace engine
