#include "game/events/common/kept_run.h"

#include "base/storage/small_records.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "game/state/player/self_player.h"

namespace vyn {

Value KeptRun::kept() const {
  const Value stored = db::record<StateVariable>().getState(selfPlayer().playerID, setup_.name);
  return parseJson(stored.text()).value_or(Value());
}

void KeptRun::store(const Value& reached) {
  last_ = reached;
  db::record<StateVariable>().setState(selfPlayer().playerID, setup_.name,
                                       reached.isNothing() ? "" : toJson(reached));
}

void KeptRun::keep(const Value& reached) {
  if (reached != last_) store(reached);
}

void KeptRun::endKept(Done goOn) {
  const Value reached = kept();
  if (reached.isNothing() || !setup_.isBegun()) return goOn();
  setup_.end(reached, {setup_.owner, [goOn](int code, const Value& reply) {
                         if (code == error::OK && reply) toast(tr("RUN_KEPT"));
                         if (code == error::OK || !reply.isNothing()) goOn();
                       }});
}

bool KeptRun::isUnheard() const { return setup_.isBegun() && kept().isNothing(); }

void KeptRun::next(Done begin, Done play) {
  if (isUnheard()) return play();
  endKept({setup_.owner, [this, begin] {
             store({});
             begin();
           }});
}

}  // namespace vyn
