#include "base/tables/misc.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/rules/battle_setup.h"
#include "game/battle/scene/story_gate.h"

// The feast's special battle. A story opens its third wave, and there the first enemy to fall
// decides.
namespace vyn {
namespace {

constexpr int specialBattle = 939020, specialWave = 3;

const Registered<OwnBattleRules> specialMonster{
    {specialBattle, [](BattleRules& rules) {
       const Value monster = tables::misc->getValue("activity_chocolate_campaign_special_monster");
       rules.deciding = {specialWave, monster.toInt()};
     }}};

class SpecialWave : public BattleScript {
 public:
  explicit SpecialWave(Fight& fight) : fight_(fight) {}

  void waveBegan() override { showStory_ = fight_.battle().wave() == specialWave; }

  void ticked() override {
    if (!std::exchange(showStory_, false)) return;
    fight_.pauseBattle();
    playStoryThen(
        fight_, "story",
        {{"is_chocolate_story", true},
         {"story_state", 1},
         {"story_id", tables::misc->getValue("activity_chocolate_campaign_special_story")},
         {"campaign_id", fight_.campaignID()},
         {"campaign_type", fight_.campaignType()}},
        1, 1, [this] { fight_.startBattle(); });
  }

 private:
  Fight& fight_;
  bool showStory_ = false;
};

const Registered<BattleScriptRow> specialStory{{[](Fight& fight) -> Ref<BattleScript> {
  return fight.battleID() == specialBattle ? make<SpecialWave>(fight) : nullptr;
}}};

}  // namespace
}  // namespace vyn
