#include <rapidjson/document.h>

#include "bench/bench.h"
#include "engine/core/random.h"
#include "engine/core/value.h"

namespace engine {
namespace {

// A reply of about 1 MB: the heroes of a player, as the server sends them.
std::string largeReply() {
  Dice dice;
  dice.setSeed(1);
  Value heroes = Value::list();
  for (int i = 0; i < 4000; ++i) {
    heroes.add({{"partner_id", 100000 + i},
                {"table_id", dice.whole(10001001, 10001016)},
                {"lev", dice.whole(1, 100)},
                {"star", dice.whole(1, 5)},
                {"power", dice.real() * 10000},
                {"name", "Hero number " + std::to_string(i)},
                {"is_lock", i % 2 == 0},
                {"skill_lev", Value::list({1, 20, 35, dice.whole(1, 60)})},
                {"equips", Value::list({0, 0, 11003, 11004, 0, 0})},
                {"skin_info", {{"skin_id", 0}, {"skin_ids", Value::list()}}}});
  }
  return toJson({{"heros", heroes}, {"server_time", 1704888000}});
}

Bench figure("decoding a reply of 1 MB / the JSON library's own document", 3, [] {
  const std::string reply = largeReply();
  return slowdown([&] { keep(parseJson(reply)); },
                  [&] {
                    rapidjson::Document document;
                    document.Parse(reply.data(), reply.size());
                    keep(document);
                  });
});

}  // namespace
}  // namespace engine
