#include "game/home/restore.h"

#include "base/data/lists.h"
#include "base/windows/features.h"
#include "engine/core/singleton.h"

namespace vyn {
namespace {

bool fits(const ReopenAfterBattle& rule, const SuspendedWindow& window) {
  const bool isNamed = rule.names.empty() || isInTable(rule.names, window.name);
  return isNamed && (!rule.fits || rule.fits(window));
}

void open(const ReopenAfterBattle& rule, const SuspendedWindow& window, const Value& reply) {
  if (rule.open) return rule.open(window, reply);
  openWindow(window.name, window.params, window.opened);
}

void restore(const SuspendedWindow& window, Object& stay) {
  const auto& rules = Registered<ReopenAfterBattle>::all();
  auto found = std::ranges::find_if(
      rules, [&](const ReopenAfterBattle& rule) { return fits(rule, window); });
  if (found == rules.end()) return;
  const ReopenAfterBattle& rule = *found;
  if (!rule.load) return open(rule, window, {});
  rule.load(doneIfOk(stay, [&rule, window](const Value& reply) { open(rule, window, reply); }));
}

// The windows that lead into these bring them back themselves.
const Registered<ReopenAfterBattle> stayClosed{
    {.names = {"activities", "world_boss"}, .order = 6, .open = [](auto&, auto&) {}}};

// Whatever was open for one of the daily trials, their hall comes back in its place.
bool isOfTrial(const SuspendedWindow& window) {
  constexpr int firstTrial = 11, lastTrial = 15;
  const int type = window.params["chapter_type"].toInt();
  return type >= firstTrial && type <= lastTrial;
}
const Registered<ReopenAfterBattle> hallOfTrials{
    {.order = 18, .fits = isOfTrial, .open = [](auto&, auto&) { openWindow("time_travel"); }}};

}  // namespace

void restoreWindows(const std::vector<WindowManager::Entry>& history, const Value& request,
                    Object& stay) {
  const std::string last = request["window"].text();
  if (last.empty()) return;
  for (const WindowManager::Entry& entry : history) {
    SuspendedWindow window{entry.name, entry.params, entry.opened, request["status"]};
    if (!window.params.isRecord()) window.params = Value::record();
    for (const auto& [name, value] : window.status.fields()) window.params.set(name, value);
    restore(window, stay);
    if (entry.name == last) return;
  }
}

void openAdvice(int choice) {
  constexpr std::string_view windows[] = {"hero_list",   "hero_list", "summon",
                                          "pet_collect", "wash_hero", "fumo"};
  if (choice < 1 || choice > static_cast<int>(std::size(windows))) return;
  openFeature(windows[choice - 1], {{"raisesHeroes", choice == 1}});
}

BattleReturn& battleReturn() { return singleton<BattleReturn>(); }

}  // namespace vyn
