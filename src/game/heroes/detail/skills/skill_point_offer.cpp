#include "game/heroes/detail/skills/skill_point_offer.h"

#include "base/names/window_names.h"
#include "base/tables/item.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/ui/window.h"
#include "names/ConsumeItemType.h"
#include "names/event.h"

namespace vyn {
namespace {

bool isHasSkillItem() {
  return std::ranges::any_of(selfPlayer().getBackpack().getItems(), [](const auto& entry) {
    return tables::item->subType(entry.itemID) == ConsumeItemType::SKILL_POINT;
  });
}

bool canBuySkillPoints() { return tables::vip->skillBuy(selfPlayer().vip); }
int skillPointPrice() { return tables::refreshCost->buySkillCost(selfPlayer().buySkillTimes + 1); }

std::string skillPointQuestion() {
  return tr("SKILL_POINT_BUY", skillPointPrice(), selfPlayer().buySkillTimes);
}

void buySkillPoints() {
  selfPlayer().buySkillPoint({selfPlayer(), [] {
                                model<GiftPush>().setSceneCondition(
                                    GiftCondition::SKILL_POINTS_BOUGHT);
                                dispatchEvent(event::ECONOMY_AFTER);
                              }});
}

// The server has to know what was spent before it adds to the points.
void askToBuySkillPoints(BaseWindow& asker) {
  if (!checkFunds({{CRYSTAL_ICON, skillPointPrice()}})) return;
  model<SkillTraining>().send(asker.ifOk([&asker] {
    // Beside the bottles more can be bought while some are left.
    const bool isOut = selfPlayer().getSkillPoint() <= 0;
    offer(asker,
          {.cost = {{CRYSTAL_ICON, skillPointPrice()}},
           .words = (isOut ? tr("SKILL_POINT_ABSENCE") + "\n" : "") + skillPointQuestion()},
          [] { buySkillPoints(); });
  }));
}

}  // namespace

void offerSkillPoints(BaseWindow& asker) {
  if (isHasSkillItem()) {
    model<SkillTraining>().send();
    return asker.openWindow("buy_tili",
                            {{"buytype", canBuySkillPoints() ? 2 : 1},
                             {"callback", [&asker] {
                                if (canBuySkillPoints()) return askToBuySkillPoints(asker);
                                openFeature(WindowName::vipRecharge, {{"windowState", false}});
                              }}});
  }
  if (canBuySkillPoints()) return askToBuySkillPoints(asker);
  asker.confirm(tr("SKILL_POINT_VIP"),
                [] {
                  openFeature(WindowName::vipRecharge, {{"windowState", true}});
                },
                {{"rightName", tr("CHECK_PRIVILEGE")}});
}

}  // namespace vyn
