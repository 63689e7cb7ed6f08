#include "game/events/common/saved_run.h"

#include "base/storage/small_records.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "game/state/player/self_player.h"

namespace vyn {

Value SavedRun::kept() const {
  const Value stored = db::record<StateVariable>().getState(selfPlayer().playerID, setup_.name);
  return parseJson(stored.text()).value_or(Value());
}

void SavedRun::store(const Value& reached) const {
  db::record<StateVariable>().setState(selfPlayer().playerID, setup_.name,
                                       reached.isNothing() ? "" : toJson(reached));
}

Value SavedRun::told() const { return fieldAt(setup_.event.details(), setup_.place); }

void SavedRun::begin(Value run) {
  activityList().setDetail(setup_.event.activity, setup_.place, std::move(run));
}

// `last_` stays, so that the run's final state isn't saved again if keep() gets it a second time.
void SavedRun::finish() {
  store({});
  begin(0);
}

void SavedRun::keep(const Value& reached) {
  if (reached != last_) store(last_ = reached);
}

void SavedRun::endInterrupted(Done goOn) {
  const Value reached = kept(), run = told();
  const bool isOver = !run.isNothing() && !run;
  if (reached.isNothing() || isOver || setup_.isPlayed()) return goOn();
  setup_.end(reached, {setup_.event, [this, goOn](int code, const Value& reply) {
                         if (code == error::OK && reply) toast(tr("RUN_KEPT"));
                         if (code != error::OK && reply.isNothing()) return;
                         if (told().isNothing()) store({});  // a refusal says that it is over
                         goOn();
                       }});
}

bool SavedRun::isUnconfirmed() const { return told() && !setup_.isPlayed() && kept().isNothing(); }

void SavedRun::next(Done begin, Done play) {
  if (isUnconfirmed()) return play();
  endInterrupted({setup_.event, [this, begin] {
                    store(last_ = {});
                    begin();
                  }});
}

}  // namespace vyn
