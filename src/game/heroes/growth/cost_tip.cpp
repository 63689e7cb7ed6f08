#include "game/heroes/growth/cost_tip.h"

#include "base/pictures/placing.h"
#include "base/text/localizer.h"
#include "engine/scene/keys.h"
#include "game/guide/guide_window.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"

namespace vyn {

WINDOW(AdvancedTipWindow)
WINDOW(SelfDrinkTipWindow)

Ref<BaseWindow> CostTipWindow::open(std::string_view name, Value params, Value callback) {
  return vyn::openWindow(name, std::move(params.set("callback", std::move(callback))));
}

void CostTipWindow::willOpen(const Value& params) {
  callback_ = params["callback"];
  list("list")->show(params["items"].items(), [](LayoutHost& cell, const Value& cost) {
    Node& icon = *cell.node("icon");
    if (const int item = cost["table_id"].toInt(); item > 0) {
      setItemBorder(icon, item);
    } else {
      addPicture(icon, "images/jinbi.png", {0.5f, 0.5f}, middleOf(icon)).setScale(0.8f);
    }
    cell.setTexts({{"num", countText(cost["item_num"].integer(), "X ")}});
  });
  onTap("btn_sure", [this] { answer(true); });
  onTap("btn_cancel", [this] { answer(false); });
  tapWithKey(Key::Return, *node("btn_sure"));
}

void CostTipWindow::answer(bool agreed) {
  close([callback = std::exchange(callback_, {}), agreed] {
    if (callback.isFunction()) callback(agreed);
  });
}

void AdvancedTipWindow::willOpen(const Value& params) {
  CostTipWindow::willOpen(params);
  setTexts({{"title", tr("AVANCE_TIP")},
            {"txt_sure", tr("ALERT_POWER_UP1", params["heroName"].text())},
            {"message", params["isPet"] ? "" : tr("ALERT_POWER_UP2")}});
}

void AdvancedTipWindow::didOpen(const Value&) {
  if (guideStep() != GuideStoryType::GUIDE_EQUIP_JINJIE_FIVE) return;
  showGuideWnd(*node("btn_sure"), {.hand = Side::Right, .tip = {900, 300}});
}

void AdvancedTipWindow::didClose(const Value&) { closeWindow("guide"); }

void AdvancedTipWindow::answer(bool agreed) {
  StoryData& story = StoryData::get();
  if (agreed && story.getGuideID() == GuideStoryType::GUIDE_EQUIP_JINJIE_FIVE) {
    story.setGuideID(GuideStoryType::GUIDE_EQUIP_JINJIE_SIX);
    story.persist();
    selfPlayer().sendOperationLog(StatID::ID_JINJIE_6);
  }
  CostTipWindow::answer(agreed);
}

void SelfDrinkTipWindow::willOpen(const Value& params) {
  CostTipWindow::willOpen(params);
  setTexts({{"title", tr("HERO_MAIN_TEXT_36")},
            {"txt_sure", tr("SELF_DRINK_QUESTION", params["heroName"].text())}});
}

}  // namespace vyn
