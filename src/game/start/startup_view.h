#pragma once

#include <string>
#include <string_view>

#include "base/vyn.h"
#include "engine/scene/label.h"
#include "engine/widgets/gauge.h"
#include "game/start/startup_alert.h"

namespace vyn {

// What the player sees from the first moment until home: the academy above the clouds, the game's
// name, and a line that says what is under way. The scenes of the start hand it on to each other,
// so that nothing jumps. It is as large as the stage.
class StartupView : public Node {
 public:
  StartupView();
  // Takes it from the scene that runs now; a new one where there is none.
  static Ref<StartupView> takeOver();

  // What is under way. With dots, which count up while the player waits.
  void setMessage(std::string_view text, bool withDots = false);
  const std::string& message() const { return message_->text(); }
  void setVersion(const std::string& version);
  // A bar that is filled up to `part`, from 0 to 1, and what stands below it. With `speed` at its
  // right end.
  void setProgress(double part, std::string_view text, std::string_view speed = {});
  void hideProgress();
  // A question that comes while another one is open is dropped.
  void ask(StartupAlert::Question question) { alert_->ask(std::move(question)); }

 private:
  void showCover();
  void countDots();

  Ref<Label> message_, version_, progressText_, speed_;
  Ref<Node> dots_, bar_;
  Ref<Gauge> filling_;
  Ref<StartupAlert> alert_;
  Timer counting_;
  int dotsShown_ = 0;
};

}  // namespace vyn
