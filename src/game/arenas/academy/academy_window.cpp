#include "game/arenas/academy/academy_window.h"

#include <numbers>

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "base/windows/leaving.h"
#include "engine/scene/clip.h"
#include "engine/scene/layout.h"
#include "game/arenas/academy/academy_widgets.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/ShopType.h"

namespace vyn {
WINDOW(AcademyArenaWindow)

namespace {

constexpr Color attackRed{255, 0, 0}, moveGreen{0, 255, 0};
constexpr float dragLimit = 50;

std::string academyPicture(const std::string& name) {
  return "windows/academy_arena/" + name + ".png";
}

const Registered<Feature> wayToAcademy{{.name = "academy_arena", .function = academyFunction}};
const Registered<HomeButton> academyButton{{.id = "academy_arena",
                                            .place = "arena",
                                            .order = 40,
                                            .text = "ACADEMY_ARENA_TITLE",
                                            .picture = "images/icon/function/academy_arena.png",
                                            .function = academyFunction}};
const Registered<ReopenAfterBattle> academyAfterReplay{{.names = {"academy_arena"}}};

}  // namespace

void AcademyArenaWindow::willOpen(const Value&) {
  onTap("rule_btn", [this] {
    openWindow("activity_gacha_rule",
               {{"rule", "ACADEMY_ARENA_RULE_TEXT"}, {"title", "ACADEMY_ARENA_RULE_TITLE"}});
  });
  onTap("award_btn", [] { openFeature("shop", {{"shop_type", ShopType::ACADEMY_ARENA}}); });
  onTap("record_btn",
        [this] { arena_.getRecordList(ifOk([this] { openWindow("academy_arena_record"); })); });
  onTap("zoom_in_btn", [this] { setMapScale(2); });
  onTap("zoom_out_btn", [this] {
    zoomPosition_ = map_->position();
    setMapScale(1);
  });
  for (const char* bar : {"top_container", "bg_bottom", "side_bar"}) {
    node(bar)->touch().setSwallow(true);
  }
  onTap("detail_btn", [this] { openDetail(); });
  onTap("visible_btn1", [this] { showBars(false); });
  onTap("visible_btn2", [this] { showBars(true); });
  interceptBack(*node("visible_btn2"), [this] { showBars(true); });
  buildMap();
}

// The command window may be waiting, unseen, for a target.
void AcademyArenaWindow::willClose(const Value&) { closeWindow("academy_arena_command"); }

// -- Zoom and drag

void AcademyArenaWindow::buildMap() {
  Node& holder = *node("map_container");
  holder.removeAllChildren();
  baseTeamNum_ = {};
  map_ = engine::loadLayout("windows/academy_arena/academy_map.layout");
  holder.add(make<engine::ClipNode>(holder.contentSize())).addChild(map_);
  engine::TouchArea& ground = map_->find("bg")->touch();
  ground.listen([this](engine::Touch& touch) { drag(touch); });
  ground.setWheel([this](float steps) { moveMap({0, -90 * steps}); });
  setMapScale(mapScale_);
}

void AcademyArenaWindow::drag(engine::Touch& touch) {
  if (mapScale_ == 1) return touch.pass();
  if (touch.phase == engine::Touch::Phase::Moved) moveMap(touch.point - touch.previous);
}

void AcademyArenaWindow::moveMap(Point by) {
  if (mapScale_ == 1) return;
  const Size holder = node("map_container")->contentSize(), whole = map_->contentSize() * 2;
  const Point wanted = map_->position() + by;
  map_->setPosition(std::clamp(wanted.x, holder.width - whole.width, 0.f),
                    std::clamp(wanted.y, holder.height - whole.height, 0.f));
}

void AcademyArenaWindow::setMapScale(int scale) {
  mapScale_ = scale;
  const bool isNear = scale == 2;
  map_->setScale(static_cast<float>(scale));
  map_->setPosition(isNear ? zoomPosition_ : Point{});
  button("zoom_in_btn")->setEnabled(!isNear);
  button("zoom_out_btn")->setEnabled(isNear);
  map_->find("production")->setVisible(!isNear);
  map_->find("arrows")->setVisible(isNear);
  map_->find("team_counts")->setVisible(isNear);
}

Ref<Node> AcademyArenaWindow::landNode(int land) const {
  return map_->find("bg")->childByName(std::to_string(land));
}

// -- The stage

void AcademyArenaWindow::clearStage() {
  if (mapScale_ == 2) zoomPosition_ = map_->position();
  endChoice();
  buildMap();
  stopCountdown("phase_time");
  setTexts({{"phase_time", ""}});
  setShown({{"top_container", true},
            {"bg_bottom", false},
            {"sign_up_btn", false},
            {"visible_btn1", false},
            {"visible_btn2", false}});
}

void AcademyArenaWindow::showState() {
  const std::optional<Choice> begun = choice_;
  clearStage();
  const auto say = [this](const char* key) { label("round_num")->setText(tr(key)); };
  const AcademyStage stage = arena_.stage;
  if (stage == AcademyStage::SignUp) {
    say("ACADEMY_ARENA_SIGN_UP");
    showSignUp(!arena_.hasSignup);
  } else if (stage != AcademyStage::EndSignUp && stage != AcademyStage::Battle) {
    say("ACADEMY_ARENA_END");
  } else if (!arena_.hasSignup) {
    say("ACADEMY_ARENA_NOT_SIGN_UP");
  } else if (stage == AcademyStage::EndSignUp) {
    say("ACADEMY_ARENA_SIGN_UP_END");
    showSignUp(false);
  } else {
    initBottom();
    initBattle();
  }
  if (begun) continueWith(*begun);
}

void AcademyArenaWindow::showSignUp(bool isOpen) {
  setShown({{"sign_up_btn", true}, {"txt", isOpen}, {"gray_txt", !isOpen}});
  button("sign_up_btn")->setEnabled(isOpen);
  label("phase_time")->setText(isOpen ? "" : tr("ACADEMY_ARENA_COME_BACK"));
  onTap("sign_up_btn", [this] { arena_.signup(ifOk([this] { showSignUp(false); })); });
}

void AcademyArenaWindow::openDetail() {
  if (arena_.stage == AcademyStage::SignUp) return toast(tr("ACADEMY_ARENA_DETAIL_TIP_SIGN_UP"));
  if (!arena_.hasSignup) return toast(tr("ACADEMY_ARENA_DETAIL_TIP_SIGN_UP_NOT"));
  openWindow("academy_arena_detail");
}

// -- The bars

void AcademyArenaWindow::initBottom() {
  onTap("recurit_btn", [this] {
    arena_.getRecruitList(ifOk([this] { openWindow("academy_arena_recruit", Value::record()); }));
  });
  const auto explain = [this](const std::string& point, const char* title, const char* text,
                              float x) {
    const auto show = [this, point, title, text, x] {
      picture("icon")->setPicture(academyPicture("icon_" + point + "_p"));
      setTexts({{"title", tr(title)}, {"content", tr(text)}});
      node("bg_tip")->setPosition(x, 245);
      node("bg_tip")->setVisible(true);
    };
    engine::onTap(*node("icon_" + point + "_point"), [] {},
                  {.press = show, .release = [this] { node("bg_tip")->setVisible(false); }});
  };
  explain("action", "ACADEMY_ARENA_CANDY_TITLE", "ACADEMY_ARENA_CANDY_TEXT", 150);
  explain("summon", "ACADEMY_ARENA_WATER_TITLE", "ACADEMY_ARENA_WATER_TEXT", 500);
  explain("agility", "ACADEMY_ARENA_FLOWER_TITLE", "ACADEMY_ARENA_FLOWER_TEXT", 700);
  updateBottom();
}

void AcademyArenaWindow::updateBottom() {
  const AcademyArena::Points& points = arena_.playerInfo;
  const AcademyYield income = arena_.getResourceInc();
  setTexts({{"action_point", format("%'d/%'d", points.actionPoint, tables::misc->academyApUpper)},
            {"action_point_inc", format("(+%d)", income.action)},
            {"summon_point_inc", format("(+%d)", income.summon)}});
  showRecruitingPoints(*this);
}

void AcademyArenaWindow::showBars(bool shown) {
  hidesBars_ = !shown;
  setShown({{"top_container", shown},
            {"bg_bottom", shown},
            {"visible_btn1", shown},
            {"visible_btn2", !shown}});
}

// -- The battle

void AcademyArenaWindow::initBattle() {
  showBars(!hidesBars_);
  const bool takesOrders = arena_.phase == AcademyPhase::Order;
  label("round_num")
      ->setText(tr(takesOrders ? "ACADEMY_ARENA_ROUND_ORDER" : "ACADEMY_ARENA_ROUND_READY",
                   arena_.round));
  if (arena_.phaseEnd > 0) {
    countdown("phase_time", arena_.phaseEnd, {.format = [](int64_t left) {
                return left > 0 ? format("%d:%02d", left / 60, left % 60)
                                : tr("ACADEMY_ARENA_PHASE_OVER");
              }});
  }

  const std::set<int> seen = initFog();
  for (int land : tables::academyArenaMap->getIds()) {
    const Ref<Node> place = landNode(land);
    if (!place || !arena_.areaInfo.contains(land)) continue;
    showLand(land, *place, seen.contains(tables::academyArenaMap->type(land)));
  }
  updateArrow();
}

std::set<int> AcademyArenaWindow::initFog() {
  const AcademyArenaMapTable& table = *tables::academyArenaMap;
  std::set<int> seen;
  for (int land : arena_.visitedList) {
    seen.insert(table.type(land));
    for (int next : table.adj(land)) seen.insert(table.type(next));
  }
  for (int region = 1; region <= table.lastRegion; ++region) {
    map_->find("fog" + std::to_string(region))->setVisible(!seen.contains(region));
  }
  return seen;
}

void AcademyArenaWindow::showLand(int land, Node& place, bool isSeen) {
  place.setVisible(true);
  place.childByName("light")->setVisible(land == lit_);
  place.childByName("name").as<Label>()->setText(isSeen ? tables::academyArenaMap->name(land) : "");
  if (arena_.isOwned(land)) {
    place.childByName("gray")->setVisible(false);
    addTeamCount(land, place.position());
  } else if (const std::optional<Color> owner = arena_.getColor(land)) {
    place.childByName("color")->setColor(*owner);
    place.childByName("color")->setVisible(true);
  }
  if (arena_.land(land).produces && isSeen) addProduction(land, place.position());
  onTap(place, [this, land] { tapLand(land); },
        {.swallow = false,
         .scale = engine::PressScale{},
         .limit = {dragLimit, dragLimit},
         .mustEndInside = false});
}

void AcademyArenaWindow::addTeamCount(int land, Point at) {
  const AcademyLand& entry = arena_.land(land);
  BaseNode& marker = addLayout(*map_->find("team_counts"), "windows/academy_arena/team_num");
  marker.setName("teams_" + std::to_string(land));
  marker.setPosition(at);
  marker.setShown({{"icon1", entry.hasV}, {"icon2", !entry.hasV}});
  marker.setTexts({{"num", entry.teams}});
  if (land == arena_.baseMapId) baseTeamNum_ = marker.label("num");
}

void AcademyArenaWindow::updateBaseTeamNum() {
  if (!baseTeamNum_) return;
  const auto atBase = std::ranges::count(arena_.teamInfo, arena_.baseMapId, &AcademyTeam::mapID);
  baseTeamNum_->setText(std::to_string(atBase));
}

void AcademyArenaWindow::addProduction(int land, Point at) {
  const bool isOwn = arena_.isOwned(land);
  const bool isDoubled = isOwn && arena_.occupy.contains(tables::academyArenaMap->type(land));
  const AcademyYield yield = yieldOfLand(arena_.land(land).kind, isDoubled);
  BaseNode& marker = addLayout(*map_->find("production"), "windows/academy_arena/area_resource");
  marker.setName("yield_" + std::to_string(land));
  marker.setPosition(at);
  int slots = 0;
  for (const auto& [point, amount] : {std::pair{"icon_agility_p", yield.agility},
                                      {"icon_summon_p", yield.summon},
                                      {"icon_action_p", yield.action}}) {
    if (amount <= 0) continue;
    Sprite& slot = *marker.picture("icon" + std::to_string(++slots));
    slot.setPicture(academyPicture(point));
    slot.setVisible(true);
    Label& number = *slot.childByName("num").as<Label>();
    if (isOwn) number.setText(std::to_string(amount));
    if (isDoubled) number.setColor(moveGreen);
  }
}

void AcademyArenaWindow::updateArrow() {
  Node& arrows = *map_->find("arrows");
  arrows.removeAllChildren();
  for (const AcademyCommand& command : arena_.commandList) {
    const Ref<Node> from = landNode(command.from), to = landNode(command.to);
    if (!from || !to || from == to) continue;
    const std::string kind = arena_.isOwned(command.to) ? "arrow_move" : "arrow_attack";
    const Point way = to->position() - from->position();
    Sprite& arrow = arrows.add(make<Sprite>(academyPicture(kind)));
    arrow.setName(kind);
    arrow.setSlice(15, 6, 16, 6);
    arrow.setContentSize({way.length(), 13});
    arrow.setAnchor(0, 0.5f);
    arrow.setPosition(from->position());
    const float turn = std::asin(-way.y / way.length()) * 180 / std::numbers::pi_v<float>;
    arrow.setRotation(way.x < 0 ? 180 - turn : turn);
  }
}

// -- Orders

void AcademyArenaWindow::tapLand(int land) {
  if (!choice_) {
    if (!arena_.isOwned(land)) return;
    light(land);
    const auto darken = [this, self = Weak<Node>(this)] {
      if (self.lock()) light(0);  // when all windows close, this one may go first
    };
    openWindow("academy_arena_command", {{"mapId", land}, {"callback", darken}});
  } else if (land == choice_->from) {
    endChoice();
    withWindow("academy_arena_command", [](BaseWindow& command) { command.setVisible(true); });
  } else if (const std::string_view objection = objectionTo(land); !objection.empty()) {
    toast(tr(objection));
  } else {
    arena_.move(choice_->from, land, choice_->teams, ifOk([this] {
                  endChoice();
                  closeWindow("academy_arena_command");
                  updateBottom();
                  updateArrow();
                }));
  }
}

void AcademyArenaWindow::setAct(Act act, int from, std::vector<int> teams) {
  endChoice();
  const AcademyArenaMapTable& table = *tables::academyArenaMap;
  const bool isMove = act == Act::Move;
  choice_ = {act, from, arena_.round, std::move(teams),
             isMove ? table.move(from) : table.adj(from)};
  for (int land : choice_->targets) {
    const Ref<Node> place = landNode(land);
    if (!place || arena_.isOwned(land) != isMove) continue;
    const std::string id = std::to_string(land);
    Sprite& mark = map_->find("targets")->add(make<Sprite>(academyPicture("map/" + id + "_light")));
    mark.setName("target_" + id);
    mark.setColor(isMove ? moveGreen : attackRed);
    mark.setAnchor(engine::centerAnchor);
    mark.setPosition(place->toParent()(place->childByName("light")->position()));
    mark.setRotation(place->rotation());
    if (table.manor(land) == 0) addPrice(land, place->position());
  }
  node("choice_tip")->setVisible(true);
}

int AcademyArenaWindow::priceOf(int target) const {
  return AcademyCommand{choice_->from, target, choice_->teams}.price();
}

void AcademyArenaWindow::addPrice(int target, Point at) {
  BaseNode& marker = addLayout(*map_->find("targets"), "windows/academy_arena/target_price");
  marker.setName("price_" + std::to_string(target));
  marker.setPosition(at);
  marker.setTexts({{"num", -priceOf(target)}});
}

std::string_view AcademyArenaWindow::objectionTo(int target) const {
  const AcademyArenaMapTable& table = *tables::academyArenaMap;
  const bool isMove = choice_->act == Act::Move;
  if (arena_.isOwned(target) != isMove) {
    return isMove ? "ACADEMY_ARENA_MOVE_TIP" : "ACADEMY_ARENA_ATTACK_TIP";
  }
  if (table.manor(target) > 0) {
    return isMove ? "ACADEMY_ARENA_MOVE_BASE" : "ACADEMY_ARENA_IS_BORN_AREA";
  }
  if (!isInTable(choice_->targets, target)) return "ACADEMY_ARENA_CANNOT_MOVE";
  if (priceOf(target) > arena_.playerInfo.actionPoint) return "ACADEMY_ARENA_ACTION_NOT_ENOUGH";
  return {};
}

// Resumes the choice of a target after a redraw, unless the round has ended or the land was lost.
void AcademyArenaWindow::continueWith(const Choice& begun) {
  const bool isOpen = arena_.stage == AcademyStage::Battle && arena_.round == begun.round &&
                      arena_.phase == AcademyPhase::Order && arena_.isOwned(begun.from);
  if (isOpen) return setAct(begun.act, begun.from, begun.teams);
  closeWindow("academy_arena_command");
}

void AcademyArenaWindow::light(int land) {
  for (const auto& [id, isLit] : {std::pair{lit_, false}, {land, true}}) {
    if (const Ref<Node> place = landNode(id)) place->childByName("light")->setVisible(isLit);
  }
  lit_ = land;
}

void AcademyArenaWindow::endChoice() {
  choice_.reset();
  map_->find("targets")->removeAllChildren();
  node("choice_tip")->setVisible(false);
}

}  // namespace vyn
