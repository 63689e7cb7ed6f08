#include "engine/network/transfers.h"

#include <algorithm>

namespace engine {

Transfers::Transfers() {
  static const CURLcode ready = curl_global_init(CURL_GLOBAL_DEFAULT);
  (void)ready;
  curls_ = curl_multi_init();
  thread_ = std::thread([this] { run(); });
}

Transfers::~Transfers() {
  ending_ = true;
  curl_multi_wakeup(curls_);
  thread_.join();
  curl_multi_cleanup(curls_);
}

void Transfers::start(std::unique_ptr<Transfer> transfer) {
  {
    std::lock_guard hold(lock_);
    fresh_.push_back(std::move(transfer));
  }
  curl_multi_wakeup(curls_);
}

void Transfers::run() {
  constexpr int shortWait = 50, longWait = 60'000;  // milliseconds
  while (!ending_) {
    std::vector<std::unique_ptr<Transfer>> fresh;
    {
      std::lock_guard hold(lock_);
      fresh.swap(fresh_);
    }
    for (auto& transfer : fresh) begin(std::move(transfer));

    int count = 0;
    curl_multi_perform(curls_, &count);
    while (CURLMsg* message = curl_multi_info_read(curls_, &count)) {
      if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
    }
    std::vector<CURL*> stuck;
    for (auto& [curl, transfer] : running_) {
      if (!transfer->goesOn()) stuck.push_back(curl);
    }
    for (CURL* curl : stuck) end(curl, CURLE_OPERATION_TIMEDOUT);
    curl_multi_poll(curls_, nullptr, 0, running_.empty() ? longWait : shortWait, nullptr);
  }
  for (auto& [curl, transfer] : running_) {
    curl_multi_remove_handle(curls_, curl);
    curl_easy_cleanup(curl);
  }
  running_.clear();
}

void Transfers::begin(std::unique_ptr<Transfer> transfer) {
  CURL* curl = curl_easy_init();
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
  curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
  // A POST stays a POST when it is redirected.
  curl_easy_setopt(curl, CURLOPT_POSTREDIR, CURL_REDIR_POST_301 | CURL_REDIR_POST_302);
  curl_easy_setopt(curl, CURLOPT_CONNECTTIMEOUT, 10L);
  // A transfer that ends during the DNS lookup abandons the lookup. An unanswered one would
  // otherwise hold up all other transfers and the end of the program, for half a minute.
  curl_easy_setopt(curl, CURLOPT_QUICK_EXIT, 1L);
  CURLcode problem = transfer->prepare(curl);
  curl_multi_add_handle(curls_, curl);
  running_.emplace_back(curl, std::move(transfer));
  if (problem != CURLE_OK) end(curl, problem);
}

void Transfers::end(CURL* curl, CURLcode result) {
  auto place =
      std::ranges::find_if(running_, [curl](const auto& one) { return one.first == curl; });
  std::unique_ptr<Transfer> transfer = std::move(place->second);
  running_.erase(place);
  bool again = transfer->finish(curl, result);
  curl_multi_remove_handle(curls_, curl);
  curl_easy_cleanup(curl);
  if (again) begin(std::move(transfer));
}

}  // namespace engine
