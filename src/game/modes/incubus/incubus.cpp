#include "game/modes/incubus/incubus.h"

#include "game/ui/rewards/reward.h"
#include "names/mid.h"

namespace vyn {

MODEL(Incubus)

void Incubus::applyTimes(const Value& reply) {
  update(times, reply["left_times"]);
  update(buyPre, reply["buy_times"]);
}

void Incubus::loadIncubusInfos(Done done) {
  ask(mid::INCUBUS_LOAD_INFO)
      .onOk([this](const Value& reply) {
        applyTimes(reply);
        update(infos, reply["fight_counts"]);
      })
      .then(done);
}

void Incubus::buyTimes(Done done) {
  ask(mid::INCUBUS_BUY_TIMES).onOk([this](const Value& reply) { applyTimes(reply); }).then(done);
}

// The reply lists the drops of each enemy.
static Value sumOfDrops(const Value& reply) {
  Value drops = Value::list(), awards = Value::list();
  for (const Value& wave : reply["items"]) {
    for (const auto& [enemy, entries] : wave.fields()) {
      for (const Value& entry : entries) drops.add(entry);
    }
  }
  for (const Reward& kind : countItems(drops)) {
    awards.add({{"table_id", kind.id}, {"item_num", kind.count}});
  }
  return awards;
}

void Incubus::sweep(int trial, Done done) {
  ask(mid::INCUBUS_SWEEP, {{"incubus_id", trial}})
      .grant(sumOfDrops)
      .onOk([this, trial](const Value&) {
        for (size_t i = 0; i < infos.size(); ++i) {
          if (infos[i]["id"].toInt() != trial) continue;
          infos.edit(i).set("count", infos[i]["count"].toInt() + 1);
        }
        --times;
      })
      .then(done.onlyOk());
}

Value Incubus::getInfoById(int id) const {
  for (const Value& info : infos) {
    if (info["id"].toInt() == id) return info;
  }
  return {};
}

}  // namespace vyn
