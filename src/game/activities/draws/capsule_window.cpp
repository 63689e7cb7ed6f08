#include "game/activities/draws/capsule_window.h"

#include "base/names/window_names.h"
#include "base/pictures/effect.h"
#include "base/pictures/star_row.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/ui/window.h"

namespace vyn {

void playOnce(Node& parent, const std::string& path, Point place, int z,
              std::function<void()> hit) {
  const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/" + path);
  if (!effect) {
    if (hit) hit();
    return;
  }
  parent.add(effect, z).setPosition(place);
  effect->play([hit, &effect = *effect] {
    effect.run(sequence(delay(0.5), removeSelf()));
    if (hit) hit();
  });
}

void CapsuleWindow::willOpen(const Value& params) {
  params_ = params;
  const Value awards = params["awards"];
  onTap("block", [] {}, {.sound = "none"});
  if (awards.size() == 1) showSingle(awards);
  playOnce(*node("container"), "activity_anniversary/gacha_open", node("item")->position(), -1,
           [this, awards] {
             if (awards.size() == 1) return reveal(awards[0]);
             selfPlayer().showRewards(awards, always([this] { close(); }));
           });
}

void CapsuleWindow::showSingle(const Value& awards) {
  const Reward reward = rewardsOf(awards)[0];
  setTexts({{"name_txt", reward.name()}});
  showRewards(*node("item"), {Reward{reward.id}});
  const int rarity = rarityOf(awards[0]["to_stone"] ? tables::item->heroID(reward.id) : reward.id);
  if (rarity < 1) return;
  if (rarity > 1) setTexts({{"rare", tr(rarity == 2 ? "DRAW_RARE" : "DRAW_EPIC")}});
  addStars(*node("stars"), {.count = rarity});
}

void CapsuleWindow::reveal(const Value& award) {
  const int id = award["table_id"].toInt();
  if (award["to_stone"]) {
    openWindow(WindowName::summonHeroWnd,
               {{"partnerID", tables::item->heroID(id)}, {"toStone", award["item_num"]}});
  } else if (award["is_partner"]) {
    openWindow(WindowName::summonHeroWnd, {{"partnerID", id}});
  }
  setShown({{"item", true}, {"name_txt", true}, {"rare", true}, {"stars", true}, {"block", false}});
  node("item")->run(scaleTo(tables::misc->stoneSummonDuration, 1.5f));
  playOnce(*node("container"), "common_effect_bag2/common_effect_bag2", node("item")->position(),
           1);
  onTap("container", [this] { close(); }, {.scale = PressScale{}});
}

// The capsule of a chapter's machine.
class ChapterGachaAwardWindow : public CapsuleWindow {};
WINDOW(ChapterGachaAwardWindow)

}  // namespace vyn
