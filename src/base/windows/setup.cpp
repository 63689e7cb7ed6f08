#include "base/windows/setup.h"

#include "base/requests/loading.h"
#include "base/requests/prompts.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/widgets/price_button.h"
#include "base/windows/base_scene.h"
#include "base/windows/leaving.h"
#include "base/windows/loading_proxy.h"
#include "base/windows/message_box.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/scene/input.h"
#include "engine/scene/layout.h"

namespace vyn {
namespace {

class LoadingOfRequests : public Loading {
  void add(double delay) override { LoadingProxy::get().addLoading(delay); }
  void remove() override { LoadingProxy::get().removeLoading(); }
  void reset() override { LoadingProxy::get().reset(); }
};

class PromptsOfRequests : public PromptWindows {
  bool isFree() const override {
    for (std::string_view alert : {"common_alert", "alert_green", "alert"}) {
      if (WindowManager::get().isWindowOpen(alert)) return false;
    }
    return static_cast<bool>(director().runningScene().as<BaseScene>());
  }
  void open(const Prompt& prompt) override {
    Value settings;
    if (!prompt.right.empty()) {
      settings = {{"rightName", prompt.right}, {"middleName", prompt.right}};
    }
    if (!prompt.onLeft) {
      notice(prompt.text, prompt.onRight, settings);
      return;
    }
    settings.set("lcallback", prompt.onLeft);
    confirm(prompt.text, prompt.onRight, settings);
  }
  void toast(const std::string& text) override { vyn::toast(text); }
  std::vector<Ref<Object>> shown() const override {
    std::vector<Ref<Object>> windows;
    for (std::string_view name : {"toast", "common_alert"}) {
      if (Ref<BaseWindow> window = WindowManager::get().getWindow(name)) windows.push_back(window);
    }
    return windows;
  }
};

TapMeaning meaningOfTap(Node& node) {
  if (dynamic_cast<LoadingWindow*>(&node)) return {.waits = true};
  auto* button = dynamic_cast<PriceButton*>(&node);
  const std::string words = button ? button->words() : "";
  if (isWayBack(node)) return {TapKind::LeadsBack, words};
  return {words == tr("OBTAIN") ? TapKind::Gives : TapKind::Other, words};
}

}  // namespace

void setUpWindows() {
  WindowClass::checkNames();
  setLayoutTranslator([](std::string_view key) { return tr(key); });
  setTapSound(playSound);
  input().setTapMeanings(meaningOfTap);
  setLoading(std::make_unique<LoadingOfRequests>());
  prompts().setWindows(std::make_unique<PromptsOfRequests>());
}

}  // namespace vyn
