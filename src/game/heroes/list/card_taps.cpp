#include "game/heroes/list/card_taps.h"

#include "base/names/constants.h"
#include "base/names/window_names.h"
#include "game/activities/centre/activity_list.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"

namespace vyn {

void openHeroAmong(const Ref<Hero>& hero, const std::vector<Ref<Hero>>& heroes) {
  const int step = guideStep();
  if (step < GuideStoryType::GUIDE_EQUIP_END) selfPlayer().sendOperationLog(StatID::ID_CLICK_HERO);
  if (step == GuideStoryType::GUIDE_STONE_ONE) selfPlayer().sendOperationLog(StatID::ID_STONE_2);
  // The skill page needs to know whether its prices are halved.
  activityList().reloadQuietly(Activities::HalfPriceSkill);

  const auto found = std::ranges::find(heroes, hero->getTableID(), &Hero::getTableID);
  openWindow(WindowName::heroMainWnd,
             found == heroes.end()
                 ? Value{{"heros", std::vector{hero}}, {"current", 1}}
                 : Value{{"heros", heroes}, {"current", found - heroes.begin() + 1}});
}

void showHowToGetHero(const Ref<Hero>& hero, std::function<void()> summoned) {
  if (!hero->canSummon()) {
    openWindow("stone", {{"hero", hero}, {"itemComposeID", hero->getSuiPianID()}});
    return;
  }
  const int price = tables::star->summonPrice(hero->getStar());
  const auto greet = [hero, summoned] {
    openWindow(WindowName::summonHeroWnd, {{"toStone", false}, {"partnerID", hero->getTableID()}});
    summoned();
  };
  offer(selfPlayer(),
        {.cost = {{MANA_ICON, price}, {hero->getSuiPianID(), TotalStarSuipian[hero->getStar()]}},
         .brings = {{hero->getTableID(), 1}},
         .words = tr("SUMMON_HERO", price),
         .settings = {{"guideID", guideStep()}}},
        [hero, greet] { hero->stoneSummonHero(doneIfOk(selfPlayer(), greet)); });
}

void openRecommendations(BaseWindow& asker) {
  auto open = [] { openWindow("hero_recommend"); };
  HeroRecommend& recommend = model<HeroRecommend>();
  if (recommend.recommendInfo.isNothing()) return recommend.getRecommendInfo({}, asker.ifOk(open));
  open();
}

}  // namespace vyn
