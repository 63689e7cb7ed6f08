#include "base/data/lists.h"
#include "base/tables/function_open.h"
#include "base/windows/tied.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/scene/battle_scene.h"
#include "game/battle/scene/story_gate.h"
#include "game/ui/window.h"
#include "names/Abtests.h"
#include "names/CampaignType.h"

// Scripts that interrupt a fight to tell a story.
namespace vyn {
namespace {

// One enemy can't be killed. At half its life it speaks, and then runs off the field.
class EscapingEnemy : public BattleScript {
 public:
  explicit EscapingEnemy(Fight& fight) : fight_(fight) {}

  void ticked() override {
    if (!std::exchange(isLookedUp_, true)) hold();
    if (!enemy_ || enemy_->isDeath() || enemy_->hpRatio() > 0.5) return;
    const Fighter& enemy = *std::exchange(enemy_, nullptr);
    fight_.pauseBattle();
    playStoryThen(fight_, "battle_special_story",
                  {{"is_reopen", true},
                   {"story_state", 1},
                   {"story_id", tables::battle->escapeStory(fight_.battleID())},
                   {"campaign_id", fight_.campaignID()},
                   {"campaign_type", fight_.campaignType()}},
                  1, 1, [this, &enemy] { letGo(enemy); });
  }

  // It may wait in a later wave.
  void waveBegan() override { isLookedUp_ = isFound_; }

 private:
  void hold() {
    Battle& battle = fight_.battle();
    const int tableID = tables::battle->escapeEnemy(fight_.battleID());
    for (const Fighter* enemy : battle.team(TeamType::B)) {
      if (enemy->isDeath() || enemy->getTableID() != tableID) continue;
      battle.addBuffs(*enemy, {ESCAPE_HOLD_BUFF}, *enemy);
      battle.setMinHpValue(*enemy, 0.1);
      enemy_ = enemy;
      isFound_ = true;
      return;
    }
  }

  void letGo(const Fighter& enemy) {
    constexpr int runningBuff = 40010720;
    fight_.battle().addBuffs(enemy, {runningBuff}, enemy);
    fight_.battle().escape(enemy);
    const Ref<FighterModel> model = BattleCreate::running()->view().modelOf(enemy);
    if (auto sweat = createEffect("skeletons/ui_effect/library/expression/bq_liuhan")) {
      model->add(sweat, 100).setPosition(-70, model->contentSize().height + 35);
      sweat->setFlippedX(true);
      sweat->play([&shown = *sweat] { shown.setVisible(false); });
    }
    fight_.startBattle();
  }

  Fight& fight_;
  const Fighter* enemy_ = nullptr;  // until it speaks
  bool isLookedUp_ = false, isFound_ = false;
};

bool ifPlayHeroShow() {
  return selfPlayer().getAbtestGroupByKey(tables::abtest->uniqueKey(Abtests::N7GSO)) != "A";
}

// Enemy heroes whom the player hasn't met are introduced as they walk in.
class HeroIntroductions : public BattleScript {
 public:
  explicit HeroIntroductions(Fight& fight)
      : fight_(fight), preBattleShow_(fight.params["preBattleShow"].integers()) {}

  void ticked() override {
    constexpr double margin = 100;
    const Fighter* hero = nextHero();
    if (!hero || fight_.battle().count() % 10 == 0) return;
    if (hero->getX() > fight_.battle().setup().rules.stage.x - margin) return;
    std::erase(preBattleShow_, hero->getTableID());

    BattleView& view = BattleCreate::running()->view();
    fight_.pauseBattle();
    view.pauseAndDuskAllEffectAllRole({hero});
    const Point place = view.playerLayer().toWorld(pointOf(hero->position));
    const Value goOn = tied(*this, [this, &view] {
      view.removeDusk();
      fight_.startBattle();
      if (fight_.hasHost()) ticked();
    });
    const Value params{{"table_id", hero->getModelID()},
                       {"position", {{"x", place.x}, {"y", place.y}}},
                       {"callback", goOn}};
    if (!openWindow("hero_show", params)) goOn();
  }

 private:
  const Fighter* nextHero() const {
    if (preBattleShow_.empty() || !ifPlayHeroShow()) return nullptr;
    for (const Fighter* enemy : fight_.battle().team(TeamType::B)) {
      const bool isListed = isInTable(preBattleShow_, enemy->getTableID());
      const bool looksLikeHero = std::to_string(enemy->getModelID()).starts_with('1');
      if (isListed && looksLikeHero && enemy->isHero() && !enemy->isDeath()) return enemy;
    }
    return nullptr;
  }

  Fight& fight_;
  std::vector<int> preBattleShow_;
};

Ref<BattleScript> escapeOf(Fight& fight) {
  const bool isArmed =
      fight.params["isEscapeStory"] && fight.campaignType() != CampaignType::CHALLENGE;
  return isArmed ? make<EscapingEnemy>(fight) : nullptr;
}

Ref<BattleScript> introductionsOf(Fight& fight) {
  if (fight.campaignType() != CampaignType::NORMAL || fight.params["preBattleShow"].empty())
    return {};
  ifPlayHeroShow();  // asks the server before the first enemy walks in
  return make<HeroIntroductions>(fight);
}

const Registered<BattleScriptRow> heroIntroductions{{introductionsOf, 2}};
const Registered<BattleScriptRow> escapingEnemy{{escapeOf, 3}};

}  // namespace
}  // namespace vyn
