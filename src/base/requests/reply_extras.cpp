#include "base/requests/reply_extras.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/models/events.h"
#include "base/time/server_time.h"
#include "engine/core/fence.h"
#include "names/event.h"

namespace vyn {
namespace {

// Later ones rely on what earlier ones have changed. The nameless one is for those who want the
// whole reply; a field that isn't listed comes last.
constexpr std::string_view order[] = {"flag_", "server_time", "extra_drops_", "act_item_change_",
                                      "",      "new_funcs_",  "redmarks_",    "twice_awake_stage_"};

struct ExtraHandler {
  std::string_view field;
  std::function<void(const Value&)> take;

  auto place() const { return std::ranges::find(order, field) - std::begin(order); }
};

std::vector<ExtraHandler>& extraHandlers() {
  static std::vector<ExtraHandler> sorted;
  return sorted;
}

auto tell(int name) {
  return [name](const Value& extra) { dispatchEvent(name, {{"params", extra}}); };
}

void setClock(const Value& seconds) { serverTime().resetServerTime(seconds.number()); }

const ReplyExtra reloads{"flag_", tell(event::RELOAD)};
const ReplyExtra clockTime{"server_time", setClock};
const ReplyExtra activityItems{"act_item_change_", tell(event::ACT_ITEM_CHANGE)};

}  // namespace

ReplyExtra::ReplyExtra(std::string_view field, std::function<void(const Value&)> handler) {
  ExtraHandler added{field, std::move(handler)};
  auto after = std::ranges::upper_bound(extraHandlers(), added.place(), {}, &ExtraHandler::place);
  extraHandlers().insert(after, std::move(added));
}

void applyExtras(const Value& reply) {
  if (reply.has("economy_")) {
    dispatchEvent(event::ECONOMY,
                  {{"params", reply["economy_"]}, {"news", {{"funcIDs", reply["new_funcs_"]}}}});
  }
  for (const ExtraHandler& handler : extraHandlers()) {
    if (!handler.field.empty() && !reply.has(handler.field)) continue;
    const Value& extra = handler.field.empty() ? reply : reply[handler.field];
    fenced("a reply's extra", [&] { handler.take(extra); });
  }
}

}  // namespace vyn
