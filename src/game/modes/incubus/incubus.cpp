#include "game/modes/incubus/incubus.h"

#include "game/battle/results/win_rewards.h"
#include "names/mid.h"

namespace vyn {

MODEL(Incubus)

void Incubus::takeTimes(const Value& reply) {
  take(times, reply["left_times"]);
  take(buyPre, reply["buy_times"]);
}

void Incubus::loadIncubusInfos(Done done) {
  ask(mid::INCUBUS_LOAD_INFO)
      .onOk([this](const Value& reply) {
        takeTimes(reply);
        take(infos, reply["fight_counts"]);
      })
      .then(done);
}

void Incubus::buyTimes(Done done) {
  ask(mid::INCUBUS_BUY_TIMES).onOk([this](const Value& reply) { takeTimes(reply); }).then(done);
}

void Incubus::sweep(const Value& params, Done done) {
  const auto won = [](const Value& reply) {
    Value all = Value::list();
    for (const Value& record : reply["items"]) {
      for (const auto& [source, entries] : record.fields()) {
        for (const Value& entry : entries) all.add(entry);
      }
    }
    return all;
  };
  const auto swept = [this, done, won, id = params["incubus_id"]](const Value& reply) {
    Value counted = Value::list();
    for (Value info : infos) {
      if (info["id"].toInt() == id.toInt()) info.set("count", info["count"].toInt() + 1);
      counted.add(info);
    }
    infos = counted;
    --times;

    Value summed = Value::list();
    for (const Reward& kind : countItems(won(reply))) {
      summed.add({{"item_id", kind.id}, {"item_num", kind.count}});
    }
    done(error::OK, Value::list().add(summed));
  };
  ask(mid::INCUBUS_SWEEP, params).grant(won, Show::ByCaller).onOk(swept);
}

Value Incubus::getInfoById(int id) const {
  for (const Value& info : infos) {
    if (info["id"].toInt() == id) return info;
  }
  return {};
}

}  // namespace vyn
