#include "game/coop/rooms/team_fight_windows.h"

#include "engine/widgets/gauge.h"
#include "game/social/chat/chat_message.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/DistanceType.h"

namespace vyn {
namespace {

constexpr int petPosition = 0, petSlot = 3;

void showFace(Node& container, const Ref<Unit>& unit, bool hidePetName = true) {
  container.removeAllChildren();
  if (const Ref<Pet> pet = unit.as<Pet>()) {
    setPetAvatar(container, pet, {.hideName = hidePetName});
  } else if (unit) {
    setAvatarBorderWithLevelAndHp(*unit, container);
  }
}

// Side by side, around the middle of the area.
Ref<LayoutHost> addToRow(Node& area, const char* layout, size_t index, size_t count) {
  const Ref<BaseNode> cell = make<BaseNode>();
  cell->loadRes(layout);
  const float step = std::min(cell->contentSize().width + 20,
                              area.contentSize().width / static_cast<float>(count));
  const float place = static_cast<float>(index) - static_cast<float>(count - 1) / 2;
  cell->setAnchor(0.5f, 0);
  cell->setPosition(area.contentSize().width / 2 + place * step, 0);
  area.addChild(cell);
  return cell;
}

}  // namespace

// -- The team

void TeamFightWindow::willOpen(const Value&) {
  addStands();
  for (const TeamFightRoom::Seat& seat : room_.seats()) {
    if (seat.playerID == selfPlayer().playerID) addSlots(seat);
  }
  addChat(room_);
  node("btn_fight")->setVisible(isLeader());
  onTap("btn_prepare", [this] {
    const bool isReady = !isSelfPrepared();
    if (isReady && !checkCanPrepareFight()) return toast(tr("CREATS_TIPS_19"));
    askToPrepare(isReady, ifOk([this] { showState(); }));
  });
  onTap("btn_fight", [this] {
    if (!checkCanFight()) return toast(tr("ILLUSION_TEAM_TIPS_16"));
    askToFight(ifOk([this](const Value& reply) { playReport(reply["battle_report"]); }));
  });
  onTap("close", [this] {
    askPlayer(tr(ways_.leaveQuestion), [this] { askToLeave(always([this] { close(); })); });
  });
  follow(room_);
}

void TeamFightWindow::addStands() {
  for (const TeamFightRoom::Seat& seat : room_.seats()) {
    for (int position = seat.hasPet ? petPosition : 1; position <= seat.heroes; ++position) {
      stands_.push_back({seat.playerID, position});
    }
  }
  for (size_t index = 0; Stand & stand : stands_) {
    stand.cell =
        addToRow(*node("team"), "windows/illusion/cooperation/team_item", index++, stands_.size());
    const Value member = room_.getPlayerInfoByID(stand.playerID);
    stand.cell->setTexts({{"owner", inOneLine(member["player_name"].text())}});
    stand.cell->touch().listen([this, &stand](Touch& touch) { touched(stand, touch); });
  }
}

void TeamFightWindow::addSlots(const TeamFightRoom::Seat& own) {
  for (int position = 1; position <= own.heroes; ++position) {
    slots_.push_back({own.playerID, position});
  }
  if (own.hasPet) slots_.push_back({own.playerID, petPosition});
  for (size_t index = 0; Stand & slot : slots_) {
    const bool isPet = slot.position == petPosition;
    const int number = isPet ? std::max(petSlot, own.heroes + 1) : slot.position;
    slot.cell =
        addToRow(*node("slots"), "windows/illusion/cooperation/slot_item", index++, slots_.size());
    slot.cell->setName(format("bottom_item_%d", number));
    slot.cell->setTexts({{"kind", tr(isPet ? "ROOM_SLOT_PET" : "ROOM_SLOT_HERO")}});
    onTap(*slot.cell, [this, number, isPet] {
      if (!isSelfPrepared()) openBeside(ways_.pickWindow, {{"index", number}, {"isPet", isPet}});
    });
  }
}

Ref<Unit> TeamFightWindow::pickOf(int64_t playerID, int position) const {
  const Value& setup = room_.setupOf(playerID);
  const Value& record = position == petPosition ? setup["pet"] : setup["formation"][position - 1];
  if (record["table_id"].toInt() == 0) return {};
  if (position == petPosition) return Pet::from(record);
  return Hero::from(record);
}

void TeamFightWindow::showState() {
  for (const Stand& slot : slots_) {
    const Ref<Unit> unit = pickOf(slot.playerID, slot.position);
    slot.cell->setShown({{"add", !unit}, {"kind", !unit}});
    showFace(*slot.cell->node("face"), unit);
  }
  updateHeroList();
  setTexts({{"btn_prepare", tr(isSelfPrepared() ? "ROOM_NOT_READY" : "ROOM_GET_READY")}});
}

void TeamFightWindow::updateHeroList() {
  for (Stand& stand : stands_) {
    const Ref<Unit> unit = pickOf(stand.playerID, stand.position);
    if (unit && (!stand.unit || stand.unit->getTableID() != unit->getTableID())) {
      stand.unit = unit;
      summon(stand);
    }
    stand.cell->setShown({{"prepared", stand.unit && room_.isPrepared(stand.playerID)}});
  }
}

void TeamFightWindow::summon(Stand& stand) {
  Node& ground = *stand.cell->node("figure");
  ground.removeAllChildren();
  const Ref<Node> figure = getHeroModel(*stand.unit);
  figure->setScale(0.75f);
  ground.addChild(figure);
  const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/effect_summon/effect_summon");
  if (!effect) return;
  figure->setVisible(false);
  effect->setName("effect");
  ground.addChild(effect);
  effect->play([figure] { figure->setVisible(true); });
}

void TeamFightWindow::touched(const Stand& stand, const Touch& touch) {
  constexpr float drag = 20;
  if (touch.phase == Touch::Phase::Began) {
    if (stand.unit) showDetail(stand);
  } else if (touch.phase != Touch::Phase::Moved || std::max(touch.reach.x, touch.reach.y) >= drag) {
    node("hero_detail")->setVisible(false);
  }
}

void TeamFightWindow::showDetail(const Stand& stand) {
  const Unit& unit = *stand.unit;
  const Value member = room_.getPlayerInfoByID(stand.playerID);
  showFace(*node("detail_face"), stand.unit);
  setTexts({{"detail_name", unit.getName()},
            {"detail_force", format("%s %'d", tr("HERO_INFO_ZHANDOULI"), unit.getZhandouli())},
            {"detail_owner", tr("ILLUSION_TEAM_TIPS_15") + inOneLine(member["player_name"].text())},
            {"detail_des", unit.getDes()}});
  Node& panel = *node("hero_detail");
  const float half = panel.contentSize().width / 2;
  const float x = node("team")->bounds().x + stand.cell->position().x;
  panel.setPosition(std::clamp(x, half, contentSize().width - half), panel.position().y);
  panel.setVisible(true);
}

bool TeamFightWindow::isSelfPrepared() const { return room_.isPrepared(selfPlayer().playerID); }

bool TeamFightWindow::checkCanPrepareFight() const {
  return hasEnoughPicks(room_.ownSetup(), static_cast<int>(slots_.size()));
}

bool TeamFightWindow::checkCanFight() const {
  return std::ranges::all_of(room_.seats(), [this](const TeamFightRoom::Seat& seat) {
    return room_.isPrepared(seat.playerID);
  });
}

void TeamFightWindow::teamFight(const Value& reportKey) {
  // A frame later: a request made during a push fails silently, and the team waits for this.
  scheduler().once(0, *this, [this, reportKey] {
    askForReport(reportKey, ifOk([this](const Value& reply) {
                   playReport(reply["report"]);
                   close();
                 }));
  });
}

void TeamFightWindow::playReport(const Value& report) {
  if (hasPlayed_) return;
  const std::optional<BattleParams> replay =
      replayParams(report.isList() ? report[0]["content"] : report, battleParams());
  if (!replay) return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
  hasPlayed_ = true;
  setReturnWindow(ways_.returnWindow);
  pushBattleScene(*replay);
}

// -- Picking

void TeamPickWindow::willOpen(const Value& params) {
  const bool isPet = static_cast<bool>(params["isPet"]);
  index_ = params["index"].toInt();
  if (isPet) {
    for (const Ref<Pet>& pet : selfPlayer().getPets()) {
      if (pet->isBorn() == 1) units_.push_back(pet);
    }
  } else {
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) units_.push_back(hero);
  }
  std::ranges::sort(units_, isPet ? petNormalSort : heroNormalSort);
  setTexts({{"title", tr(isPet ? "OCCULT_TEAM_TIPS_13" : "OCCULT_TEAM_TIPS_12")}});
  list("units")->setEmptyText(tr(isPet ? "ROOM_NO_PETS" : "ROOM_NO_HEROES"));

  TabBar& classes = *tabs("classes");
  classes.look.size = {140, 54};
  std::vector<std::string> titles{tr("ALL_BUTTON")};
  if (!isPet) {
    for (const char* key : {"QIANPAI_BUTTON", "ZHONGPAI_BUTTON", "HOUPAI_BUTTON", "FILTER_TEXT"}) {
      titles.push_back(tr(key));
    }
  }
  classes.setTabs(titles, [this](size_t tab) { refreshSelectedHeroClass(tab); });
  classes.choose(0);
  follow(room_);
}

// The others go on picking meanwhile.
void TeamPickWindow::showState() { list("units")->refresh(); }

void TeamPickWindow::refreshSelectedHeroClass(size_t tab) {
  constexpr int rows[] = {DistanceType::QIANPAI, DistanceType::ZHONGPAI, DistanceType::HOUPAI};
  const SavedFilter::Flags filter = model<SavedFilter>().getInitSortType();
  const auto belongs = [&](const Ref<Unit>& unit) {
    if (tab == 0) return true;
    if (tab <= std::size(rows)) return unit->getDistanceType() == rows[tab - 1];
    return nth(filter.herosPos, unit->getDistanceType() - 1) &&
           nth(filter.herosType, unit->getHeroType()) &&
           nth(filter.herosPower, unit->getFromType());
  };
  std::vector<Ref<Unit>> shown;
  std::ranges::copy_if(units_, std::back_inserter(shown), belongs);
  list("units")->show(std::move(shown),
                      [this](LayoutHost& cell, const Ref<Unit>& unit) { showUnit(cell, unit); });
  list("units")->scrollTo(0);
}

void TeamPickWindow::showUnit(LayoutHost& cell, const Ref<Unit>& unit) {
  const bool isFree = checkCanSelect(*unit);
  showFace(*cell.node("face"), unit, false);
  const std::optional<double> life = lifeLeft(*unit);
  cell.setShown({{"picked", !isFree}, {"life", life.has_value()}});
  if (life) cell.node<Gauge>("hp_bar")->setPercent(static_cast<float>(100 * *life));
  if (!isFree) cell.setTexts({{"picked_text", tr(whyNot(*unit))}});
  if (isFree || !unit->isPet()) cell.onTap("pick", [this, unit] { clickAvatar(unit); });
}

void TeamPickWindow::clickAvatar(const Ref<Unit>& unit) {
  const Ref<Pet> pet = unit.as<Pet>();
  askToPick(pet ? Value{{"pet_id", pet->getPetID()}}
                : Value{{"partner_id", unit.as<Hero>()->getHeroID()}, {"pos", index_}},
            ifOk([this] { close(); }));
}

}  // namespace vyn
