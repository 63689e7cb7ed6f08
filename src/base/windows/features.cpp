#include "base/windows/features.h"

#include "base/data/lists.h"
#include "base/tables/function_open.h"
#include "base/tables/translation.h"
#include "base/tables/window.h"
#include "base/text/format.h"
#include "base/time/calendar.h"
#include "base/time/server_time.h"
#include "base/windows/message_box.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"

namespace vyn {
namespace {

// If the window is already open, closes it and those above it, so that it opens again in front and
// with the new params. One that is just closing makes way by itself.
void leaveOpenOne(std::string_view window) {
  WindowManager& manager = WindowManager::get();
  const Ref<BaseWindow> below = manager.getWindow(window);
  if (!below || !WindowManager::isReady(*below)) return;
  manager.closeAbove(*below);
  manager.closeWindow(*below);
}

void open(const Feature& feature, const Value& params, const Value& reply) {
  leaveOpenOne(feature.name);
  if (feature.open) return feature.open(params, reply);
  openWindow(feature.name, params);
}

bool allows(const std::vector<int>& list, int value) {
  return list.empty() || isInTable(list, value);
}

// Start and end of the periods alternate, and both belong to them.
bool isWithin(const std::vector<int>& periods, int second) {
  for (size_t i = 0; i + 1 < periods.size(); i += 2) {
    if (periods[i] <= second && second <= periods[i + 1]) return true;
  }
  return periods.empty();
}

// A stage's id holds its chapter and its place there: 101007 is 1-7.
int chapterOf(int stage) { return stage / 1000 % 100; }

}  // namespace

bool isFuncOpen(int function) {
  const auto& tests = Registered<FunctionTest>::all();
  return std::ranges::any_of(tests,
                             [&](const FunctionTest& test) { return test.isOpen(function); });
}

bool requireFunction(int function) {
  if (isFuncOpen(function)) return true;
  toast(functionOpenTip(function));
  return false;
}

std::string functionOpenTip(int function) {
  const int level = tables::functionOpen->level(function);
  const int stage = tables::functionOpen->stage(function);
  if (level > 1) return tr("FUNCTION_OPEN_TIP_LEVEL", level);
  if (stage > 0) return tr("FUNCTION_OPEN_TIP_STAGE", tr(format("NUM_%d", chapterOf(stage))));
  return tr("FUNCTION_OPEN_TIP_OTHER");
}

void functionOpenCondition(int function) {
  const int level = tables::functionOpen->level(function);
  const int stage = tables::functionOpen->stage(function);
  if (stage > 0) {
    notice(tr("FUNCTION_OPEN_CONDITION_MAP", format("%d-%d", chapterOf(stage), stage % 1000)));
  } else if (level > 1) {
    notice(tr("FUNCTION_OPEN_CONDITION_LEVEL", level));
  }
}

bool isSystemFuncOpen(int function) {
  const SystemOpenTable& table = *tables::systemOpen;
  const ServerCalendar now(serverTime().getServerTime());
  return allows(table.week(function), now.weekDay()) && allows(table.day(function), now.day()) &&
         allows(table.month(function), now.month()) &&
         isWithin(table.time(function), serverTime().getSecondsOfDay());
}

// The last of that name, so that a test's own takes the place of the game's.
const Feature* featureNamed(std::string_view name) {
  const auto& all = Registered<Feature>::all();
  const auto found = std::ranges::find(all.rbegin(), all.rend(), name, &Feature::name);
  return found == all.rend() ? nullptr : &*found;
}

bool hasFeature(std::string_view name) {
  return featureNamed(name) || tables::window->hasWindow(name);
}

void openFeature(std::string_view name, const Value& params) {
  const Feature* feature = featureNamed(name);
  if (!feature) {
    leaveOpenOne(name);
    if (!openWindow(name, params)) toast(tr("GET_WAY_NOT_OPEN_TIP"));
    return;
  }
  if (feature->function && !requireFunction(feature->function)) return;
  if (const std::string refusal = feature->refusal ? feature->refusal() : ""; !refusal.empty()) {
    return toast(refusal);
  }
  if (!feature->load) return open(*feature, params, {});
  // A reply that comes when the player has gone on to another scene opens nothing there.
  Scene& scene = *director().runningScene();
  feature->load({scene, [feature, params, &scene](int code, const Value& reply) {
                   if (!scene.isRunning()) return;
                   if (code == error::OK || feature->opensAnyway) open(*feature, params, reply);
                 }});
}

}  // namespace vyn
