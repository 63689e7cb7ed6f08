#include "game/modes/incubus/battle_unlimit.h"

#include "base/windows/leaving.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "engine/core/fence.h"
#include "engine/device/sound.h"
#include "game/battle/hud/battle_sound.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/scene/battle_scene.h"
#include "game/heroes/growth/awakening_trials.h"
#include "game/modes/incubus/incubus_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

SCENE(BattleUnlimit)

static const Registered<BattleMode> defenceMode{{.types = {CampaignType::INCUBUS}}};
static const Registered<AwakeningTrials> awakeningDefences{
    {.partner = [](int trial) { return tables::incubusTable->partner(trial); },
     .guard = [](int trial) { return tables::incubusTable->guard(trial); },
     .monsters = [](int64_t wave) { return tables::incubusMonsterTable->monsters(wave); }}};

BattleUnlimit::BattleUnlimit(const Value& params)
    : params_(params),
      unlimitID_(params["id"].toInt()),
      isAwakeSecond_(params["isAwakeTwice"]),
      fight_(make<Fight>(Value{{"campaignType", CampaignType::INCUBUS}, {"campaignID", unlimitID_}},
                         false)) {
  fight_->setHost(this);
}

BattleUnlimit::~BattleUnlimit() { fight_->setHost(nullptr); }

// -- Coming and going

void BattleUnlimit::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  // A scene pushed over this one has closed its windows.
  if (std::exchange(hasBegun_, true)) return fight_->leave();
  playBattleMusic(*this);
  if (!fenced("setting a defence up", [this] { fight_->begin(); })) {
    return fight_->leave([] { toast(tr("BATTLE_CANNOT_SHOW")); });
  }
  eachFrame([this](double seconds) { passTime(seconds); });
}

void BattleUnlimit::onExit() {
  BaseScene::onExit();
  sound().stopAll();
}

void BattleUnlimit::onCleanup() {
  fight_->setHost(nullptr);
  if (left_) scheduler().once(0, WindowManager::get(), std::exchange(left_, {}));
  BaseScene::onCleanup();
}

void BattleUnlimit::leave(std::function<void()> left) {
  isHeld_ = true;
  left_ = std::move(left);
  WindowManager::get().closeAllWindows();
  director().popScene();
}

void BattleUnlimit::clearStage() {
  closeWindows({"battle_top", "battle_bottom"});
  view_->clearFormation();
}

// The field waits to the left of the stage until the opening words are said.
void BattleUnlimit::beginRound() {
  const Size stage = stageSize();
  view_ = add(make<BattleView>(battle(), std::vector<std::string>{defenceGround}));
  view_->setTimeScale(battleTimeScale());
  Node& ground = view_->ground();
  ground.setContentSize(
      {ground.contentSize().width + stage.width / 2, ground.contentSize().height});
  ground.setPosition(ground.position() - Point{stage.width / 2, 0});
  view_->playerLayer().setPosition(-stage.width, 0);
  setupWindows();
}

void BattleUnlimit::setupWindows() {
  auto bindBoth = [this] {
    withWindow<BattleBottomWindow>("battle_bottom", [this](BattleBottomWindow& bottom) {
      withWindow<BattleTopWindow>("battle_top", [&](BattleTopWindow& top) {
        if (!hud_) init(bottom, top);
      });
    });
  };
  openWindow("battle_bottom",
             {{"heros", params_["herosA"]},
              {"optionHeros", params_["supportHeros"]},
              {"isUnlimit", true},
              {"isAwakeSecond", isAwakeSecond_}},
             tied(*this, bindBoth));
  openWindow("battle_top", {}, tied(*this, bindBoth));
}

void BattleUnlimit::init(BattleBottomWindow& bottom, BattleTopWindow& top) {
  const double scale = battle().setup().rules.spacing.scale;
  const BattleBottomWindow::Border border = bottom.getUnlimitBorder();
  std::vector<FighterRecord> bench;
  for (const char* part : {"herosA", "supportHeros"}) {
    for (const Value& hero : params_[part]) bench.push_back(recordOf(*hero.as<Unit>()));
  }
  view_->warmUp(bench);
  defence_ = std::make_unique<Defence>(
      battle(), Defence::Setup{.trial = unlimitID_,
                               .partner = params_["partner"].toInt(),
                               .guards = params_["guard"].integers(),
                               .drops = params_["drops"],
                               .benchSize = static_cast<int>(bench.size()),
                               .hasMissions = !isAwakeSecond_,
                               .leftEntry = {border.left / scale, border.down / scale}});
  defence_->onMission = [this](Defence::MissionNews news) { showMission(news); };
  hud_ = make<DefenceHud>(*defence_, bottom, top, params_);
  drops_ = add(make<DropBoxes>(top, scale), 1);
  bindControls(bottom, top);
  showChanges();
  talk(Talk::Begin, [this] {
    slideField(1, [this] {
      defence_->killGuards();
      startBattle();
    });
  });
}

void BattleUnlimit::bindControls(BattleBottomWindow& bottom, BattleTopWindow& top) {
  auto pause = [this](const Event& event) {
    isPaused_ = event.name == event::BATTLE_PAUSED;
    if (isPaused_) return view_->stopAllFighter();
    view_->resumeAllFighter();
  };
  top.events().listen(event::BATTLE_PAUSED, *this, pause);
  top.events().listen(event::BATTLE_RESUMED, *this, pause);
  top.events().listen(event::EXIT_BATTLE, *this, [this](const Event&) {
    Ask(*this, mid::UNLIMIT_TEMP_RESULT, {{"incubus_id", unlimitID_}});
    fight_->leave();
  });

  Node& lit = *bottom.getSpeedBtn()->find("lit");
  lit.setVisible(battleTimeScale() > 1);
  bottom.onTap(*bottom.getSpeedBtn(), [this, &lit] {
    battleTimeScale() = battleTimeScale() > 1 ? 1 : 1.5f;
    lit.setVisible(battleTimeScale() > 1);
    view_->setTimeScale(battleTimeScale());
  });

  auto place = [this](Touch& touch) {
    if (touch.phase != Touch::Phase::Ended || !isTicking()) return;
    hud_->placeChosen(view_->fromWorld(touch.point), battle().setup().rules.spacing.scale);
    showChanges();
  };
  view_->touch().listen(place);
  bottom.getSummonArea()->touch().listen(place);
}

// -- Before and after

void BattleUnlimit::talk(Talk occasion, std::function<void()> then) {
  const IncubusTable& table = *tables::incubusTable;
  struct Script {
    const IncubusTable::Texts &lines, &names, &pictures;
    const IncubusTable::Numbers& sides;
  };
  const Script scripts[] = {{table.begin, table.beginName, table.beginImg, table.beginPosition_},
                            {table.win, table.winName, table.winImg, table.winPosition},
                            {table.lose, table.loseName, table.loseImg, table.losePosition}};
  const Script& own = scripts[static_cast<size_t>(occasion)];
  const Script script =
      isAwakeSecond_ ? own : Script{own.lines, table.dialogName, table.img, table.position};

  Value lines = Value::list();
  for (int i = 1; i <= std::ssize(script.names(unlimitID_)); ++i) {
    lines.add({{"name", nth(script.names(unlimitID_), i)},
               {"img", nth(script.pictures(unlimitID_), i)},
               {"dialog", nth(script.lines(unlimitID_), i)},
               {"position", nth(script.sides(unlimitID_), i)}});
  }
  const Ref<BaseWindow> dialog =
      lines.empty() ? Ref<BaseWindow>() : openWindow("dialog", {{"dialog_data", lines}});
  if (!dialog) return then();
  dialog->events().listen(event::DIALOG_COMPLETE, *this, [then](const Event&) { then(); });
}

void BattleUnlimit::slideField(float direction, std::function<void()> then) {
  const float way = direction * stageSize().width;
  view_->ground().run(moveBy(1, {way / 2, 0}));
  view_->playerLayer().run(sequence(moveBy(1, {way, 0}), call(std::move(then))));
}

// -- The fight

void BattleUnlimit::passTime(double seconds) {
  constexpr double longestFrame = 0.1;  // after a hitch the fight doesn't race
  if (!isTicking() || isAskedToLeave()) return;
  tickShare_ += std::min(seconds, longestFrame) * battleTimeScale() * battleConst::frames;
  for (; tickShare_ >= 1 && isTicking(); --tickShare_) mainLoop();
  view_->interpolate(isTicking() ? tickShare_ : 1);
}

void BattleUnlimit::mainLoop(bool seen) {
  defence_->tick();
  view_->setQuiet(!seen);
  showChanges();
  view_->setQuiet(false);
  if (defence_->isWin().has_value()) battleEnd();
}

void BattleUnlimit::showChanges() {
  const std::vector<BattleEvent> events = battle().takeEvents();
  view_->handleEvents(events);
  hud_->update();
  for (const BattleEvent& event : events) {
    if (const auto* dropped = std::get_if<battleEvent::Dropped>(&event)) {
      drops_->playDrop(*dropped->fighter);
    }
  }
  if (std::exchange(preloadedWave_, defence_->wave()) != defence_->wave()) {
    view_->warmUp(defence_->nextWave());
    drops_->after(1, [this] { drops_->showAwardActions(); });
  }
}

void BattleUnlimit::showMission(Defence::MissionNews news) {
  hud_->showMission(news);
  if (missionArea_) std::exchange(missionArea_, {})->removeFromParent();
  if (!defence_->mission() || defence_->mission()->radius <= 0) return;
  missionArea_ = view_->unitBottomLayer().add(make<Sprite>("windows/battle/mission_di.png"), -1);
  missionArea_->setContentSize({2 * static_cast<float>(defence_->mission()->radius), 300});
  missionArea_->setAnchor(0.5f, 0.5f);
  missionArea_->setPosition(pointOf(defence_->mainTarget().position));
}

// -- The result

void BattleUnlimit::battleEnd() {
  const bool isWin = *defence_->isWin();
  isHeld_ = hud_->top().isEnd = true;
  hud_->top().hidePauseButton();
  if (!battle().error().empty()) reportError("a defence was broken off: " + battle().error());
  drops_->after(0.6, [this] { drops_->showAwardActions(); });
  view_->unitLayer().setVisible(false);
  view_->unitBottomLayer().setVisible(false);
  slideField(-1, [this, isWin] {
    talk(isWin ? Talk::Win : Talk::Lose, [this, isWin] {
      fight_->report();
      endBattleMusic(*this, isWin);
      playSound(isWin ? "battle_win" : "battle_lose");
      fight_->after(0.5, [this] { unlimitResult(); });
    });
  });
}

void BattleUnlimit::unlimitResult() {
  const auto finish = [&fight = *fight_, won = winParams()](const Value& reply) {
    Value items = Value::list();
    for (const Value& group : reply["items"]) {
      for (const Value& entry : group) items.add(entry);
    }
    fight.rewards.add(items);
    fight.rewards.setWindowParams(won);
    fight.rewards.setWindowParams(
        {{"historyRecordNum", reply["old_num"].toInt()}, {"addExp", reply["add_exp"].toInt()}});
    finishAfter(fight, 1, [&fight] { openEndWindow(fight, winWindow(fight)); });
  };
  if (isAwakeSecond_ && !*defence_->isWin()) return finish({});
  Value request{{"incubus_id", unlimitID_},
                {"npc_ids", isAwakeSecond_ ? std::vector<int>() : defence_->killedMonsters()},
                {"num", defence_->clearedWaves()}};
  if (isAwakeSecond_) request.set("twice_awake_mission", unlimitID_);
  submitResult(*fight_, mid::UNLIMIT_FIGHT_RESULT, request, finish);
}

// All that is known before the server has answered.
Value BattleUnlimit::winParams() const {
  Value heroes = Value::list();
  for (const Fighter* hero : defence_->summoned()) {
    heroes.add(make<FighterHandle>(fight_->sharedBattle(), *hero));
  }
  return {{"mana", 0},
          {"campaignID", unlimitID_},
          {"campaignType", CampaignType::INCUBUS},
          {"fighterA", heroes},
          {"fighterB", Value::list()},
          {"favorDegreeUp", params_["favorDegreeUp"]},
          {"thisRecordNum", defence_->clearedWaves()},
          {"isAwakeSecond", isAwakeSecond_}};
}

}  // namespace vyn
