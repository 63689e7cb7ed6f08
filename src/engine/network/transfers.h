#pragma once

#include <curl/curl.h>
#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

// One exchange with a web server. Everything here is called on the thread of its Transfers.
class Transfer {
 public:
  virtual ~Transfer() = default;
  // Sets up the request, or returns why that failed. Called again, with a fresh handle, for each
  // further attempt.
  virtual CURLcode prepare(CURL* curl) = 0;
  // Called many times a second; false aborts the exchange, as after a time-out.
  virtual bool goesOn() { return true; }
  // The exchange has ended. Returns true for another attempt.
  virtual bool finish(CURL* curl, CURLcode result) = 0;
};

// A thread that runs any number of exchanges at once. Connections stay open for the next exchange
// with the same server.
class Transfers {
 public:
  Transfers();
  // Aborts what is under way, without calling finish().
  ~Transfers();
  void start(std::unique_ptr<Transfer> transfer);

 private:
  void run();
  void begin(std::unique_ptr<Transfer> transfer);
  void end(CURL* curl, CURLcode result);

  CURLM* curls_;
  std::vector<std::pair<CURL*, std::unique_ptr<Transfer>>> running_;  // of the thread alone
  std::mutex lock_;
  std::vector<std::unique_ptr<Transfer>> fresh_;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

}  // namespace engine
