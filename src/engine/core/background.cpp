#include "engine/core/background.h"

#include <map>
#include <thread>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/core/time.h"

namespace engine {

void Mailbox::Slot::post(Letter letter) {
  std::lock_guard hold(lock_);
  letters_.push_back(std::move(letter));
}

Mailbox::Mailbox() {
  scheduler().eachFrame(*this, [this](double) { open(); }).continueInBackground();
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
    fenced("a message from another thread", letter);
  }
}

namespace {

class Crew {
 public:
  ~Crew() {
    stop_ = true;
    mailbox_->close();
    for (auto& [number, job] : jobs_) job.thread.join();
  }

  void start(Object& owner, std::function<void(const Stop&)> work, std::function<void()> done) {
    int number = ++lastNumber_;
    Job& job = jobs_[number];
    job.tie = Tie(owner);
    job.done = std::move(done);
    job.thread = std::thread([this, number, work = std::move(work), slot = mailbox_->slot()] {
      std::string problem;
      try {
        work(stop_);
      } catch (const std::exception& error) {
        problem = error.what();
        if (problem.empty()) problem = "work in the background failed";
      }
      slot->post([this, number, problem] { finish(number, problem); });
    });
  }

 private:
  struct Job {
    Tie tie;
    std::function<void()> done;
    std::thread thread;
  };

  void finish(int number, const std::string& problem) {
    Job job = std::move(jobs_.extract(number).mapped());
    job.thread.join();
    if (!problem.empty()) throw Error(problem);
    if (Ref<Object> owner = job.tie.owner()) job.done();
  }

  Stop stop_ = false;
  Ref<Mailbox> mailbox_ = make<Mailbox>();
  std::map<int, Job> jobs_;
  int lastNumber_ = 0;
};

}  // namespace

void inBackground(Object& owner, std::function<void(const Stop&)> work,
                  std::function<void()> done) {
  singleton<Crew>().start(owner, std::move(work), std::move(done));
}

}  // namespace engine
