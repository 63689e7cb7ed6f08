#include "engine/network/download.h"

#include <strings.h>
#include <chrono>
#include <map>
#include <string_view>

#include "engine/core/background.h"
#include "engine/core/service.h"
#include "engine/files/growing_file.h"
#include "engine/network/transfers.h"

namespace engine {
namespace {

using Moment = std::chrono::steady_clock::time_point;

Moment now() { return std::chrono::steady_clock::now(); }

double secondsSince(Moment moment) { return std::chrono::duration<double>(now() - moment).count(); }

struct Report {
  int64_t received, expected;
  double bytesPerSecond;
};

struct Outcome {
  int code, detail;
  bool restartFromZero;
};

// Downloads one file, on the thread of the transfers.
class Fetch : public Transfer {
 public:
  Fetch(FileDownloader::File file, std::shared_ptr<Stop> stop,
        std::function<void(const Report&)> report, std::function<void(const Outcome&)> end)
      : file_(std::move(file)),
        stop_(std::move(stop)),
        report_(std::move(report)),
        end_(std::move(end)) {}

  CURLcode prepare(CURL* curl) override {
    curl_ = curl;
    from_ = received_;
    lastByte_ = now();
    rangeStart_ = -1;
    begun_ = refused_ = false;
    curl_easy_setopt(curl, CURLOPT_URL, file_.url.c_str());
    curl_easy_setopt(curl, CURLOPT_FAILONERROR, 1L);
    if (from_ > 0) curl_easy_setopt(curl, CURLOPT_RANGE, (std::to_string(from_) + "-").c_str());
    curl_easy_setopt(curl, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(curl, CURLOPT_HEADERFUNCTION, &Fetch::takeHeader);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Fetch::takeBytes);
    return CURLE_OK;
  }

  bool goesOn() override { return !*stop_ && secondsSince(lastByte_) < file_.patience; }

  bool finish(CURL* curl, CURLcode result) override {
    if (*stop_) return false;
    if (result == CURLE_OK && !openDestination()) result = CURLE_WRITE_ERROR;  // an empty file
    if (result == CURLE_OK && !destination_.finish()) result = CURLE_WRITE_ERROR;
    if (result == CURLE_OK) {
      report_({received_, received_, speed_});
      end_({FileDownloader::RESULT_SUCCESS, 0, false});
      return false;
    }
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    if (from_ > 0 && (refused_ || status == 416)) {
      received_ = 0;
      return true;
    }
    bool gotFurther = received_ > furthest_;
    furthest_ = std::max(furthest_, received_);
    if (gotFurther && result != CURLE_WRITE_ERROR) return true;

    int detail =
        result == CURLE_HTTP_RETURNED_ERROR ? static_cast<int>(status) : static_cast<int>(result);
    end_({FileDownloader::RESULT_FAILED, detail, tooShort_});
    return false;
  }

 private:
  bool openDestination() {
    if (destination_.isOpen()) return true;
    if (!destination_.open(file_.destination)) return false;
    tooShort_ = destination_.size() < file_.offset;
    return !tooShort_ && destination_.truncate(file_.offset);
  }

  // A later attempt asks for the rest only. Some servers send the whole file anyway, or another
  // part, or the file has changed.
  bool beginReply() {
    if (!openDestination()) return false;
    long status = 0;
    curl_off_t length = -1;
    curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
    curl_easy_getinfo(curl_, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    if (status == 206) {
      refused_ = rangeStart_ != from_ || (expected_ > 0 && from_ + length != expected_);
      if (refused_) return false;
    } else {
      received_ = 0;
      expected_ = std::max<int64_t>(length, 0);
      if (!destination_.truncate(file_.offset)) return false;
    }
    begun_ = true;
    return true;
  }

  void reportProgress() {
    constexpr double pause = 0.05;
    if (secondsSince(lastReport_) < pause) return;
    lastReport_ = now();
    // Measured over whole seconds, so that the shown figure can be read.
    double measured = secondsSince(speedSince_);
    if (measured >= 1 || inFirstSecond_) {
      speed_ = static_cast<double>(sinceSpeed_) / std::max(measured, pause);
    }
    if (measured >= 1) {
      inFirstSecond_ = false;
      speedSince_ = now();
      sinceSpeed_ = 0;
    }
    report_({received_, expected_, speed_});
  }

  static size_t takeBytes(char* bytes, size_t, size_t count, void* self) {
    Fetch& fetch = *static_cast<Fetch*>(self);
    if (!fetch.begun_ && !fetch.beginReply()) return 0;
    if (!fetch.destination_.write({bytes, count})) return 0;
    fetch.received_ += static_cast<int64_t>(count);
    fetch.sinceSpeed_ += static_cast<int64_t>(count);
    fetch.lastByte_ = now();
    fetch.reportProgress();
    return count;
  }

  static size_t takeHeader(char* bytes, size_t, size_t count, void* self) {
    Fetch& fetch = *static_cast<Fetch*>(self);
    std::string line(bytes, count);
    constexpr std::string_view range = "content-range: bytes ";
    if (strncasecmp(line.c_str(), range.data(), range.size()) == 0) {
      fetch.rangeStart_ = std::strtoll(line.c_str() + range.size(), nullptr, 10);
    }
    return count;
  }

  FileDownloader::File file_;
  std::shared_ptr<Stop> stop_;
  std::function<void(const Report&)> report_;
  std::function<void(const Outcome&)> end_;
  GrowingFile destination_;
  bool tooShort_ = false;

  int64_t received_ = 0, expected_ = 0;
  int64_t furthest_ = 0;  // of all attempts
  Moment lastByte_, lastReport_, speedSince_ = now();
  int64_t sinceSpeed_ = 0;
  double speed_ = 0;
  bool inFirstSecond_ = true;

  // Of this attempt
  CURL* curl_ = nullptr;
  int64_t from_ = 0;
  int64_t rangeStart_ = -1;
  bool begun_ = false, refused_ = false;
};

class CurlDownloader : public FileDownloader {
 public:
  ~CurlDownloader() override { mailbox_->close(); }

  void download(File file, Object& owner, Progress onProgress, Done onDone) override {
    int number = ++lastNumber_;
    auto stop = std::make_shared<Stop>(false);
    waiting_[number] = {Tie(owner), stop, std::move(onProgress), std::move(onDone)};
    auto slot = mailbox_->slot();
    transfers_.start(std::make_unique<Fetch>(
        std::move(file), stop,
        [this, number, slot](const Report& report) {
          slot->post([this, number, report] { deliver(number, report); });
        },
        [this, number, slot](const Outcome& outcome) {
          slot->post([this, number, outcome] { finish(number, outcome); });
        }));
  }

 private:
  struct Waiting {
    Tie tie;
    std::shared_ptr<Stop> stop;
    Progress progress;
    Done done;
  };

  void deliver(int number, const Report& report) {
    auto place = waiting_.find(number);
    if (place == waiting_.end()) return;
    Ref<Object> owner = place->second.tie.owner();
    if (!owner) {
      *place->second.stop = true;
      waiting_.erase(place);
    } else if (place->second.progress) {
      place->second.progress(report.received, report.expected, report.bytesPerSecond);
    }
  }

  void finish(int number, const Outcome& outcome) {
    auto node = waiting_.extract(number);
    if (!node) return;
    Waiting waiting = std::move(node.mapped());
    Ref<Object> owner = waiting.tie.owner();
    if (owner && waiting.done) waiting.done(outcome.code, outcome.detail, outcome.restartFromZero);
  }

  Ref<Mailbox> mailbox_ = make<Mailbox>();
  std::map<int, Waiting> waiting_;
  int lastNumber_ = 0;
  Transfers transfers_;
};

}  // namespace

FileDownloader& fileDownloader() { return Service<FileDownloader>::get<CurlDownloader>(); }

void setFileDownloader(std::unique_ptr<FileDownloader> other) {
  Service<FileDownloader>::set(std::move(other));
}

}  // namespace engine
