#include "game/battle/results/partner_cell.h"

#include "base/node_limits.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/battle/team/team_sources.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/hero/pet_tables.h"
#include "game/state/player/player_table.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"

namespace vyn {

double PartnerCell::Progress::fill(const ExpTable& levels) const {
  const auto need = static_cast<double>(levels.exp(level));
  const auto missing = static_cast<double>(levels.totalExp(level) - exp);
  return need > 0 ? std::clamp(1 - missing / need, 0.0, 1.0) : 0;
}

PartnerCell::PartnerCell(const Ref<Unit>& unit, const Value& win)
    : model_(getHeroModel(*unit)),
      before_{unit->getLevel(), unit->getExp()},
      after_(before_),
      isPet_(unit->isPet()) {
  if (isPet_) {
    gained_ = unit->notes["add_exp"].integer();
    unit->notes.remove("add_exp");
  } else if (const Ref<Hero> hero = unit.as<Hero>(); hero && !isRented(*hero)) {
    // A rented hero gains nothing here, though it may have the id of one of the player's own.
    const std::string id = std::to_string(hero->getHeroID());
    const Ref<Hero> own = selfPlayer().getHero(hero->getHeroID());
    const Value& was = win["expBefore"][id];
    if (was && own) {
      before_ = {was["level"].toInt(), was["exp"].integer()};
      after_ = {own->getLevel(), own->getExp()};
      gained_ = std::max<int64_t>(after_.exp - before_.exp, 0);
    }
    hasFavorRisen_ = static_cast<bool>(win["favorDegreeUp"][id]);
  }

  setupContentView("windows/battle/battle_win/partner_item");
  Node& stand = *node("partner_pos");
  stand.setScale(0.7f);
  stand.addChild(model_);
  model_->walk(true);
  addStars(unit->getStar());
  addHouseMark(*unit);
}

void PartnerCell::addStars(int stars) {
  constexpr int maxPlain = 5;
  const bool isSuper = stars > maxPlain;
  const int count = decorationCount(isSuper ? stars - maxPlain : stars);
  for (int i = 0; i < count; ++i) {
    Sprite& star = node("star_pos")
                       ->add(make<Sprite>(std::string("windows/battle/battle_win/small_") +
                                          (isSuper ? "super" : "normal") + "_star.png"));
    star.setAnchor(0.5f, 0.5f);
    star.setPosition(static_cast<float>(20 * i - 10 * (count - 1)), 0);
  }
}

void PartnerCell::addHouseMark(const Unit& unit) {
  const auto* hero = dynamic_cast<const Hero*>(&unit);
  const int type =
      hero && hero->houseTableId > 0 ? tables::dormHouse->maintype(hero->houseTableId) : 0;
  if (type < 1) return;
  picture("icon_pos")
      ->setPicture(hero->houseExpandLev > 0 ? "images/dorm/choose/orange.png"
                                            : tables::dormHouseType->icon(type));
}

void PartnerCell::arrive() {
  model_->win(false, [this] { model_->idle(); });
  node("figures")->setVisible(true);
  setTexts({{"exp", countText(gained_, "EXP+")}});
  setProgress();
  if (hasFavorRisen_) showFavor();
}

Action PartnerCell::fillBar(double from, double to, double seconds) {
  return count(seconds, from, to, [bar = node<Gauge>("bar_pos").get()](double fill) {
    bar->setPercent(static_cast<float>(100 * fill));
  });
}

void PartnerCell::setProgress() {
  constexpr double whole = 0.6;
  const ExpTable& table =
      isPet_ ? static_cast<const ExpTable&>(*tables::petExp) : *tables::partnerExp;
  const double first = before_.fill(table), last = after_.fill(table);
  node<Gauge>("bar_pos")->setPercent(isPet_ ? 0 : static_cast<float>(100 * first));
  if (isPet_) return run(fillBar(0, first, whole * first));

  const int64_t cap = tables::partnerExp->totalExp(tables::player->heroMaxLev(selfPlayer().lev));
  auto showCap = [this] { setShown({{"red_bar", true}, {"bar_pos", false}}); };
  if (before_.exp >= cap) return showCap();

  std::vector<Action> steps;
  const int risen = after_.level - before_.level;
  if (risen > 0) {
    // A hero that was held back by an earlier cap begins with a full bar, so `levels` can be 0.
    const double levels = risen - first, eachLevel = levels > 0 ? whole / levels : 0;
    steps.push_back(fillBar(first, 1, eachLevel * (1 - first)));
    for (int level = 1; level < risen; ++level) steps.push_back(fillBar(0, 1, eachLevel));
    steps.push_back(call([this] { node("level_up")->setVisible(true); }));
    steps.push_back(fillBar(0, last, whole * last));
  } else if (last > first) {
    steps.push_back(fillBar(first, last, whole * (last - first)));
  }
  if (after_.exp >= cap) steps.push_back(call(showCap));
  if (!steps.empty()) run(sequence(std::move(steps)));
}

void PartnerCell::showFavor() {
  constexpr float slowly = 0.3f;
  if (const Ref<SpineEffect> hearts = createEffect("skeletons/ui_effect/battle_end/loveheart_up")) {
    node("partner_pos")->addChild(hearts, 1);
    hearts->play([hearts = hearts.get()] { hearts->setVisible(false); }, false, slowly);
  }
  if (const Ref<SpineEffect> mark = createEffect("skeletons/ui_effect/battle_end/love_up")) {
    node("favor_pos")->addChild(mark);
    mark->play({}, false, slowly);
  }
}

}  // namespace vyn
