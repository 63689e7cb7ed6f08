#include "names/mid.h"
#include "server/world.h"

namespace server {
using vyn::mid;

ANSWER_BEFORE_LOGIN(mid::LOAD_REGIONS) {
  return {{"regions", Value::list({{{"region_id", 1}, {"name", "First Light"}},
                                   {{"region_id", 2}, {"name", "Long Dusk"}},
                                   {{"region_id", 3}, {"name", "New Moon"}, {"is_new", 1}}})}};
}

ANSWER_BEFORE_LOGIN(mid::QUERY_SERVER_TIME) { return {{"server_time", world.now()}}; }

}  // namespace server
