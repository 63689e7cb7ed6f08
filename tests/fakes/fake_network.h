#pragma once

#include <algorithm>
#include <deque>
#include <map>
#include <string>
#include <vector>

#include "engine/core/singleton.h"
#include "engine/core/time.h"
#include "engine/files/files.h"
#include "engine/network/download.h"
#include "engine/network/http.h"
#include "engine/network/message_socket.h"

// Networks without a wire. Everything arrives by the game's clock, so a test decides when.
namespace engine {

// Answers web requests from a function: setHttp(std::make_unique<FakeHttp>(answer)).
class FakeHttp : public Http {
 public:
  // A reply without a status is a failure of the network.
  using Answer = std::function<HttpReply(const HttpRequest&)>;
  explicit FakeHttp(Answer answer) : answer(std::move(answer)) {}

  Answer answer;
  double delay = 0;  // seconds until a reply comes; past the request's time-out none does
  std::vector<HttpRequest> sent;

  void send(HttpRequest request, Object& owner, Done done) override {
    sent.push_back(request);
    bool late = delay > request.timeout;
    scheduler().once(std::min(delay, request.timeout), owner,
                     [late, answer = answer, request, done = std::move(done)] {
                       done(late ? HttpReply{0, "", "timed out"} : answer(request));
                     });
  }
};

// Brings files from a map of addresses. An address that isn't there fails with 404.
class FakeDownloader : public FileDownloader {
 public:
  std::map<std::string, std::string> files;
  std::vector<File> asked;
  double delay = 0;
  bool isOffline = false;

  void download(File file, Object& owner, Progress onProgress, Done onDone) override {
    asked.push_back(file);
    scheduler().once(delay, owner, [this, file, onProgress, onDone] {
      if (isOffline) return onDone(RESULT_FAILED, 7, false);
      auto place = files.find(file.url);
      if (place == files.end()) return onDone(RESULT_FAILED, 404, false);
      std::string kept = engine::files().read(file.destination).value_or("");
      if (kept.size() < static_cast<size_t>(file.offset)) return onDone(RESULT_FAILED, 23, true);
      kept.resize(static_cast<size_t>(file.offset));
      bool written = writeFile(file.destination, kept + place->second);
      auto size = static_cast<int64_t>(place->second.size());
      if (onProgress) onProgress(size, size, 1024);
      onDone(written ? RESULT_SUCCESS : RESULT_FAILED, written ? 0 : 23, false);
    });
  }
};

// A socket whose other end is the test. Use makeTCPSocket() after FakeSocket::install().
class FakeSocket : public TCPSocket {
 public:
  // The sockets that were made, oldest first.
  static std::vector<Ref<FakeSocket>>& install() {
    auto& made = singleton<std::vector<Ref<FakeSocket>>>();
    setSocketMaker([&made](const std::string& host, int port) {
      made.push_back(make<FakeSocket>());
      made.back()->address = host + ":" + std::to_string(port);
      return made.back();
    });
    return made;
  }

  std::string address;
  std::deque<std::pair<int, Value>> sent;
  bool dialled = false;

  void connect() override { dialled = true; }
  void sendMessage(int id, const Value& message) override { sent.emplace_back(id, message); }

  // What the far end does.
  void accept() { connected(); }
  void push(int id, const Value& message) { received(id, message); }
  using TCPSocket::isClosed;

 protected:
  void disconnect() override {}
};

}  // namespace engine
