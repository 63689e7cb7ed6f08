#include "engine/background.h"

#include <condition_variable>
#include <deque>
#include <map>
#include <thread>

#include "engine/fence.h"
#include "engine/one.h"
#include "engine/time.h"

namespace engine {

void Mailbox::Slot::post(Letter letter) {
  std::lock_guard hold(lock_);
  letters_.push_back(std::move(letter));
}

Mailbox::Mailbox() {
  scheduler().eachFrame(*this, [this](double) { open(); });
}

void Mailbox::close() {
  closed_ = true;
  cutTies();
}

void Mailbox::open() {
  std::vector<Letter> letters;
  {
    std::lock_guard hold(slot_->lock_);
    letters.swap(slot_->letters_);
  }
  for (const Letter& letter : letters) {
    if (closed_) return;
    fenced("news from another thread", letter);
  }
}

namespace {

// As many threads as there was ever work at once. They stay, since a frame would feel it if a
// thread were made or ended for each piece of work.
class Crew {
 public:
  ~Crew() {
    {
      std::lock_guard hold(lock_);
      stop_ = true;
    }
    news_.notify_all();
    mailbox_->close();
    for (std::thread& thread : threads_) thread.join();
  }

  void start(Object& owner, std::function<void(const Stop&)> work, std::function<void()> done) {
    const int number = ++lastNumber_;
    orders_[number] = {Tie(owner), std::move(done)};
    {
      std::lock_guard hold(lock_);
      jobs_.push_back({number, std::move(work)});
      if (jobs_.size() > idle_) threads_.emplace_back([this] { workOn(); });
    }
    news_.notify_one();
  }

 private:
  struct Order {
    Tie tie;
    std::function<void()> done;
  };
  struct Job {
    int number;
    std::function<void(const Stop&)> work;
  };

  // On each thread, until the run ends.
  void workOn() {
    std::unique_lock hold(lock_);
    while (true) {
      ++idle_;
      news_.wait(hold, [this] { return stop_ || !jobs_.empty(); });
      --idle_;
      if (jobs_.empty()) return;
      Job job = std::move(jobs_.front());
      jobs_.pop_front();
      hold.unlock();
      std::string problem = problemOf(job.work);
      job.work = nullptr;  // before the game hears of it: what it holds belongs to the game again
      mailbox_->slot()->post([this, number = job.number, problem] { finish(number, problem); });
      hold.lock();
    }
  }

  std::string problemOf(const std::function<void(const Stop&)>& work) const {
    try {
      work(stop_);
      return "";
    } catch (const std::exception& error) {
      const std::string problem = error.what();
      return problem.empty() ? "work in the background failed" : problem;
    }
  }

  void finish(int number, const std::string& problem) {
    const Order order = std::move(orders_.extract(number).mapped());
    if (!problem.empty()) throw Error(problem);
    if (Ref<Object> owner = order.tie.owner()) order.done();
  }

  std::map<int, Order> orders_;  // who waits for what; of the game's thread alone
  int lastNumber_ = 0;
  const Ref<Mailbox> mailbox_ = make<Mailbox>();

  std::mutex lock_;  // for what follows
  std::condition_variable news_;
  std::deque<Job> jobs_;  // that nobody has begun yet
  size_t idle_ = 0;
  Stop stop_ = false;
  std::vector<std::thread> threads_;
};

}  // namespace

void inBackground(Object& owner, std::function<void(const Stop&)> work,
                  std::function<void()> done) {
  theOne<Crew>().start(owner, std::move(work), std::move(done));
}

}  // namespace engine
