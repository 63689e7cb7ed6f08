#include "engine/network/http.h"

#include <map>

#include "engine/core/background.h"
#include "engine/core/service.h"
#include "engine/network/real_network.h"
#include "engine/network/transfers.h"

namespace engine {
namespace {

// Carries out one request, on the thread of the transfers.
class Question : public Transfer {
 public:
  using Progress = std::function<void(int64_t done, int64_t total)>;
  using End = std::function<void(HttpReply)>;

  Question(HttpRequest request, Progress progress, End end)
      : request_(std::move(request)), progress_(std::move(progress)), end_(std::move(end)) {}
  ~Question() override {
    curl_slist_free_all(headers_);
    curl_mime_free(form_);
  }

  CURLcode prepare(CURL* curl) override {
    CURLcode result = CURLE_OK;
    curl_easy_setopt(curl, CURLOPT_URL, request_.url.c_str());
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(request_.timeout * 1000));
    if (request_.gzip) curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "gzip");
    // Without this a large body first waits for a "100 Continue" that many servers never send.
    addHeader("Expect:");
    for (const auto& [name, text] : request_.headers) addHeader(name + ": " + text);
    if (!request_.parts.empty()) {
      result = addParts(curl);
    } else if (request_.method != "GET") {
      addHeader("Content-Type: " + request_.bodyType);
      curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE,
                       static_cast<curl_off_t>(request_.body.size()));
      curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request_.body.data());
    }
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, headers_);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, &Question::take);
    if (progress_) {
      curl_easy_setopt(curl, CURLOPT_NOPROGRESS, 0L);
      curl_easy_setopt(curl, CURLOPT_XFERINFODATA, this);
      curl_easy_setopt(curl, CURLOPT_XFERINFOFUNCTION, &Question::report);
    }
    return result;
  }

  bool finish(CURL* curl, CURLcode result) override {
    if (result == CURLE_OK) {
      long status = 0;
      curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
      reply_.status = static_cast<int>(status);
    } else {
      reply_ = {0, "", curl_easy_strerror(result)};
    }
    end_(std::move(reply_));
    return false;
  }

 private:
  void addHeader(const std::string& line) { headers_ = curl_slist_append(headers_, line.c_str()); }

  CURLcode addParts(CURL* curl) {
    CURLcode result = CURLE_OK;
    form_ = curl_mime_init(curl);
    for (const HttpRequest::Part& part : request_.parts) {
      curl_mimepart* added = curl_mime_addpart(form_);
      curl_mime_name(added, part.name.c_str());
      if (part.path.empty()) {
        curl_mime_data(added, part.text.data(), part.text.size());
      } else {
        result = std::max(result, curl_mime_filedata(added, part.path.c_str()));
      }
      if (!part.type.empty()) curl_mime_type(added, part.type.c_str());
    }
    curl_easy_setopt(curl, CURLOPT_MIMEPOST, form_);
    return result;
  }

  static size_t take(char* bytes, size_t, size_t count, void* self) {
    auto& question = *static_cast<Question*>(self);
    if (question.reply_.body.size() + count > question.request_.largestReply) return 0;
    question.reply_.body.append(bytes, count);
    return count;
  }

  static int report(void* self, curl_off_t total, curl_off_t done, curl_off_t, curl_off_t) {
    auto& question = *static_cast<Question*>(self);
    if (done != question.told_) question.progress_(question.told_ = done, total);
    return 0;
  }

  HttpRequest request_;
  Progress progress_;
  End end_;
  HttpReply reply_;
  curl_off_t told_ = 0;
  curl_slist* headers_ = nullptr;
  curl_mime* form_ = nullptr;
};

class CurlHttp : public Http {
 public:
  ~CurlHttp() override { mailbox_->close(); }

  void send(HttpRequest request, Object& owner, Done done) override {
    int number = ++lastNumber_;
    auto slot = mailbox_->slot();
    Question::Progress progress;
    if (request.onProgress) {
      progress = [this, number, slot](int64_t done, int64_t total) {
        slot->post([this, number, done, total] { report(number, done, total); });
      };
    }
    waiting_[number] = {Tie(owner), std::move(request.onProgress), std::move(done)};
    request.onProgress = nullptr;
    transfers_.start(std::make_unique<Question>(
        std::move(request), std::move(progress), [this, number, slot](HttpReply reply) {
          slot->post([this, number, reply = std::move(reply)] { finish(number, reply); });
        }));
  }

 private:
  struct Waiting {
    Tie tie;
    HttpRequest::Progress progress;
    Done done;
  };

  void report(int number, int64_t done, int64_t total) {
    const Waiting& waiting = waiting_.at(number);
    if (Ref<Object> owner = waiting.tie.owner()) waiting.progress(done, total);
  }

  void finish(int number, const HttpReply& reply) {
    Waiting waiting = std::move(waiting_.extract(number).mapped());
    if (Ref<Object> owner = waiting.tie.owner()) waiting.done(reply);
  }

  Ref<Mailbox> mailbox_ = make<Mailbox>();
  std::map<int, Waiting> waiting_;
  int lastNumber_ = 0;
  Transfers transfers_;
};

}  // namespace

std::unique_ptr<Http> makeRealHttp() { return std::make_unique<CurlHttp>(); }

Http& http() { return Service<Http>::get<CurlHttp>(); }

void setHttp(std::unique_ptr<Http> other) { Service<Http>::set(std::move(other)); }

std::string urlEncode(std::string_view text) {
  std::string safe;
  safe.reserve(text.size() * 2);
  for (unsigned char byte : text) {
    bool plain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') ||
                 (byte >= 'a' && byte <= 'z') ||
                 std::string_view("-_.~").find(byte) != std::string_view::npos;
    if (plain) {
      safe += static_cast<char>(byte);
    } else {
      safe += {'%', "0123456789ABCDEF"[byte >> 4], "0123456789ABCDEF"[byte & 15]};
    }
  }
  return safe;
}

std::string urlDecode(std::string_view text) {
  auto digit = [](char letter) {
    size_t place = std::string_view("0123456789ABCDEFabcdef").find(letter);
    return place == std::string_view::npos ? -1 : static_cast<int>(place < 16 ? place : place - 6);
  };
  std::string plain;
  plain.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    int high = i + 2 < text.size() ? digit(text[i + 1]) : -1;
    int low = high >= 0 ? digit(text[i + 2]) : -1;
    if (text[i] == '%' && low >= 0) {
      plain += static_cast<char>(high * 16 + low);
      i += 2;
    } else {
      plain += text[i];
    }
  }
  return plain;
}

}  // namespace engine
