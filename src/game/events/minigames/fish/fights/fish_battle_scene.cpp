#include <array>

#include "base/figures/floats.h"
#include "base/pictures/picture_budget.h"
#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "engine/scene/skeleton.h"
#include "game/events/minigames/fish/fights/fish_battle_window.h"
#include "game/events/minigames/fish/fights/fish_fight.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/ui/window.h"
#include "names/BattleType.h"
#include "names/FishEvent.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

// One fighter as it is seen. Side A faces right.
class FishModel : public Node {
 public:
  explicit FishModel(const FishFighter& fighter)
      : direction_(fighter.getTeamType() == TeamType::A ? 1.f : -1.f),
        hp_(fighter.maxHp()),
        maxHp_(fighter.maxHp()) {
    // A mimic looks like the one whose form it has taken, except for its colour.
    const int form = fighter.form();
    const std::string figure =
        "skeletons/ui_effect/activity_fish_fight/" + tables::activityFish->model(form);
    figure_ = add(make<Skeleton>(figure, static_cast<float>(tables::activityFish->scale(form))));
    figure_->setFlippedX(direction_ < 0);
    if (form != fighter.fish()) figure_->setColor({214, 170, 255});
    figure_->play("idle", true);
    setScale(0);
  }

  void enterAction() { run(ease(Ease::BackOut, scaleTo(0.4, 1))); }

  // Swims over, bites, and is back before the next turn.
  void strike(double approach) {
    constexpr float way = 330;
    setZ(1);
    figure_->play("swim", true);
    run(sequence(ease(Ease::QuadIn, moveBy(approach, {way * direction_, 0})),
                 call([this] { figure_->play("bite", false); }), delay(0.3), call([this] {
                   figure_->play("idle", true);
                   setZ(0);
                 }),
                 ease(Ease::QuadOut, moveTo(0.35, {}))));
  }
  void play(const char* animation) {
    figure_->play(animation, false);
    figure_->queue("idle", true);
  }
  void end(bool hasWon) { figure_->play(hasWon ? "win" : "dead", hasWon); }

  // The bar has its own count, since it is updated later than the fighter.
  double change(int amount) {
    hp_ = std::clamp(hp_ + amount, 0, maxHp_);
    return static_cast<double>(hp_) / maxHp_;
  }
  void playHPDeltas(int amount, std::string_view font) {
    const std::string text = (amount > 0 ? "+" : "") + std::to_string(amount);
    playFloats(*this, {floatingNumber(text, font, {0, 70})}, popAndRise());
  }
  void say(const std::string& text) {
    const Ref<Label> label = createLabel(text, "banner");
    label->setFontSize(30);
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(0, 90);
    playFloats(*this, {label}, popAndRise());
  }

 private:
  const float direction_;
  int hp_;
  const int maxHp_;
  Ref<Skeleton> figure_;
};

// Shows a fight between two fish: {battleType ReplayReport, reportData}, or a new one with
// {fighterATableID, fighterBTableID}. It lasts as long as it takes to show its steps.
class FishBattleCreate : public GameScene {
 public:
  explicit FishBattleCreate(const Value& params) : GameScene("douyu_bgm") {
    dropUnusedPictures();
    if (params["battleType"] == Value(BattleType::ReplayReport)) {
      fight_ = FishFight::ofReport(params["reportData"]);
    } else {
      fight_.emplace(params["fighterATableID"].toInt(), params["fighterBTableID"].toInt());
    }
  }

  void onEnterTransitionFinish() override {
    GameScene::onEnterTransitionFinish();
    if (!fight_ || std::exchange(hasBegun_, true)) return leave();
    const Ref<BaseWindow> window = openWindow(
        "fight_fish_battle",
        {{"fighterATableID", fight_->a().fish()}, {"fighterBTableID", fight_->b().fish()}});
    if (!window || !WindowManager::isReady(*window)) return leave();
    hud_ = window.as<FightFishBattleWindow>();
    for (int side : {TeamType::A, TeamType::B}) {
      models_[side - 1] = make<FishModel>(fight_->fighter(side));
      hud_->node(side == TeamType::A ? "node_1" : "node_2")->addChild(models_[side - 1]);
    }
    runEnterAction();
  }

 private:
  FishModel& model(int side) { return *models_[side - 1]; }

  void runEnterAction() {
    after(0.5, [this] {
      for (int side : {TeamType::A, TeamType::B}) {
        model(side).enterAction();
        const FishFighter& fighter = fight_->fighter(side);
        if (fighter.form() == fighter.fish()) continue;
        const std::string& form = tables::activityFish->name(fighter.form());
        hud_->addMessage(tr("FIGHT_FISH_FORM", fighter.getName(), form), side);
      }
    });
    after(1, [this] { startBattle(); });
  }

  // Each action has its moment, and the next step comes when all have been seen.
  void startBattle() {
    const FishActions actions = fight_->step();
    double begin = 0;
    for (const FishAction& action : actions) {
      after(begin, [this, action] { show(action); });
      begin += secondsOf(action);
    }
    if (!fight_->isEnded()) after(secondsOf(actions), [this] { startBattle(); });
  }

  void show(const FishAction& action) {
    switch (action.kind) {
      case FishAction::Blow:
        model(action.side).strike(secondsOf(action));
        break;
      case FishAction::Skill:
        beginSkill(action);
        break;
      case FishAction::Hit:
        changeHp(action, -action.amount, "battle_float_physical", "hurt");
        break;
      case FishAction::Critical:
        changeHp(action, -action.amount, "battle_float_physical_baoji", "hurt");
        break;
      case FishAction::Healed:
        changeHp(action, action.amount, "battle_float_cure");
        break;
      case FishAction::Dodged:
        model(action.side).play("dodge");
        model(action.side).say(tr("FIGHT_FISH_DODGED"));
        break;
      case FishAction::Blocked:
        model(action.side).say(tr("FIGHT_FISH_BLOCKED"));
        break;
      case FishAction::Shielded:
        model(action.side).say(tr("FIGHT_FISH_SHIELD"));
        break;
      case FishAction::Late:
        addMessage("houqi");
        break;
      case FishAction::Ended:
        battleEnd();
        break;
      case FishAction::Changed:
      case FishAction::Sea:
        break;
    }
    if (action.event) addEventMessage(action);
  }

  void beginSkill(const FishAction& action) {
    constexpr double strike = 0.45;
    const double rage = secondsOf(action) - strike;
    const int form = fight_->fighter(action.side).form();
    playSound("battle_use_skill");
    model(action.side).play("rage");
    model(action.side).say(tables::activityFish->skill(form));
    after(rage, [this, side = action.side] { model(side).strike(strike); });
  }

  void changeHp(const FishAction& action, int amount, std::string_view font,
                const char* pose = "") {
    hud_->setHPProgress(model(action.side).change(amount), action.side);
    model(action.side).playHPDeltas(amount, font);
    if (!*pose) return playSound("heal");
    model(action.side).play(pose);
    playSound(action.kind == FishAction::Critical ? "hit_heavy" : "hit");
  }

  void addEventMessage(const FishAction& action) {
    const std::map<int, std::string_view> cases = {
        {FishEvent::NUAN_LIU, "nuanliu"},      {FishEvent::BING_HE, "binghe"},
        {FishEvent::CHI_CHAO, "chichao"},      {FishEvent::XIE_LOU, "xielou"},
        {FishEvent::BAO_FENG_YU, "baofengyu"}, {FishEvent::KOU_XUE, "huoshan"},
        {FishEvent::HUI_XUE, "huixue2"},       {FishEvent::GONG_JI, "gongjibuff"},
        {FishEvent::SU_DU, "sudubuff"},        {FishEvent::XING_DONG, "wufaxingdong2"}};
    const std::string name = action.side ? fight_->fighter(action.side).getName() : "";
    addMessage(lookUp(cases, action.event), action.side, name, action.amount);
  }

  // One of the sentences for a case, with its values filled in.
  template <class... Values>
  void addMessage(std::string_view about, int side = 0, const Values&... values) {
    const std::vector<std::string>& sentences = tables::activityFishBattleText->getDesc(about);
    if (sentences.empty()) return;
    const int drawn = dice().whole(0, static_cast<int>(sentences.size()) - 1);
    hud_->addMessage(format(sentences[static_cast<size_t>(drawn)], values...), side);
  }

  void battleEnd() {
    const FishFighter* winner = fight_->winner();
    if (winner) {
      const int won = winner->getTeamType(), lost = won == TeamType::A ? TeamType::B : TeamType::A;
      addMessage("jieshu", 0, fight_->fighter(lost).getName(), winner->getName());
      model(won).end(true);
      model(lost).end(false);
    }
    playSound("battle_win");
    hud_->addEndEffect();
  }

  std::optional<FishFight> fight_;
  Ref<FightFishBattleWindow> hud_;
  std::array<Ref<FishModel>, 2> models_;
  bool hasBegun_ = false;
};
SCENE(FishBattleCreate)

}  // namespace
}  // namespace vyn
