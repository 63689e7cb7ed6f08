#include "game/modes/dream_world/explore_window.h"

#include "base/tables/misc.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/DreamWorldEventType.h"

namespace vyn {

WINDOW(DreamWorldExploreWindow)

void DreamWorldExploreWindow::willOpen(const Value&) {
  DreamWorld& dream = model<DreamWorld>();
  map_ = make<DreamMapView>(dream.floor());
  map_->onCellTap = [this](GridCell cell) { tapCell(cell); };
  node("map_container")->addChild(map_);
  currentPoint_ =
      tables::dreamWorldMapReplayTable->placeOf(dream.floor(), dream.baseInfo["is_going"].toInt());
  map_->focusOnHero(currentPoint_);
  map_->refreshTouchNode();
  refreshMap();
  dream.onChange(*this, [this] { map_->refreshMap(); });
  createHeroModel();
}

// Windows lie as they were opened, so those over the map wait for it.
void DreamWorldExploreWindow::didOpen(const Value& params) {
  constexpr int openStory = 101011;
  for (const char* name :
       {"dream_world_diary", "dream_world_collect", "dream_world_explore_menu"}) {
    openWindow(name);
  }
  if (model<DreamWorld>().autoEvent) gridEvent();
  if (params["showOpenStory"]) {
    openWindow("dream_world_story", {{"notSendMid", true}, {"dialogueID", openStory}});
  }
}

// The reply that ended the walk may have been lost.
void DreamWorldExploreWindow::showState() {
  if (model<DreamWorld>().mapType <= 0) close();
}

void DreamWorldExploreWindow::willClose(const Value&) {
  isClosing_ = true;
  closeWindows({"dream_world_explore_menu", "dream_world_diary", "dream_world_collect"});
}

void DreamWorldExploreWindow::createHeroModel() {
  const int tableID = tables::misc->getValue("dreamworld_player_model_id").toInt();
  Ref<Hero> hero = selfPlayer().getHeroByTableID(tableID);
  if (!hero) hero = Hero::fromTable(tableID);
  hero_ = getHeroModel(*hero);
  hero_->setName("hero");
  heroScale_ = static_cast<float>(tables::model->scale(hero->getModelID()));
  hero_->setScale(heroScale_);
  map_->addHero(hero_, currentPoint_);
}

void DreamWorldExploreWindow::refreshMap() {
  map_->clearFog(currentPoint_);
  map_->refreshMap();
}

void DreamWorldExploreWindow::updateMapInfo() {
  if (model<DreamWorld>().mapType <= 0) return;
  model<DreamWorld>().updateMapInfo(
      {.map = map_->convertMapToArray(), .pos = dreamGrid.convertPositionToNum(currentPoint_)});
}

// -- Walking

void DreamWorldExploreWindow::tapCell(GridCell cell) {
  const std::vector<GridCell> road =
      dreamGrid.findRoad(currentPoint_, cell, [this](int grid) { return map_->passage(grid); });
  const bool isPlain = map_->typeOf(dreamGrid.convertPositionToNum(cell)) == 0;
  eventPoint_ = road.empty() || (road.back() != cell && !isPlain) ? cell : GridCell{};
  moveModel(currentPoint_, road);
}

void DreamWorldExploreWindow::moveModel(GridCell from, const std::vector<GridCell>& road) {
  removeBubble();
  hero_->stopActions();
  // A walk that was cut short has left the hero between two cells.
  if (road.empty()) hero_->setPosition(DreamMapView::heroPlace(from));
  std::vector<Action> steps;
  for (const GridCell cell : road) {
    if (cell.x != from.x) faceTo_ = cell.x < from.x ? -1 : 1;
    steps.push_back(together(moveTo(1, DreamMapView::heroPlace(cell)),
                             scaleTo(0.1, heroScale_ * faceTo_, heroScale_)));
    steps.push_back(call([this, cell] {
      currentPoint_ = cell;
      hero_->setZ(DreamMapView::depthOf(cell));
      refreshMap();
    }));
    from = cell;
  }
  const auto arrive = [this] {
    map_->isHeld = false;
    hero_->idle();
    faceTo_ = hero_->scaleX() < 0 ? -1 : 1;
    gridEvent(eventPoint_);
  };
  if (road.empty()) return arrive();
  steps.push_back(call(arrive));
  map_->isHeld = true;
  hero_->walk(true);
  hero_->run(sequence(std::move(steps)));
}

// -- Events

void DreamWorldExploreWindow::gridEvent(std::optional<GridCell> given) {
  if (isClosing_) return;
  DreamWorld& dream = model<DreamWorld>();
  dream.autoEvent = false;
  const GridCell cell = given.value_or(dreamGrid.convertNumToPosition(dream.lastEventInfo.grid_id));
  if (!dreamGrid.contains(cell) || !isNeighBour(cell, currentPoint_)) return;
  const int grid = dreamGrid.convertPositionToNum(cell);
  if (map_->typeOf(grid) == DreamWorldMapCellTable::door) return showDoorTip();
  const int index = dream.eventAt(grid);
  if (index == 0) return;

  const int eventID = nth(tables::dreamWorldMapCellTable->events(map_->cellID(grid)), index);
  dream.setMapInfo({.grid_id = grid,
                    .event_idx = index,
                    .map = map_->convertMapToArray(),
                    .pos = dreamGrid.convertPositionToNum(currentPoint_)});
  const DreamWorldMapEventTable& events = *tables::dreamWorldMapEventTable;
  switch (events.eventType(eventID)) {
    case DreamWorldEventType::STORY:
      return openWindow("dream_world_story",
                        {{"dialogueID", tables::dreamWorldMapStoryBranchTable->choose(
                                            events.dialogueID(eventID), dream.mapRoles)}});
    case DreamWorldEventType::BATTLE:
      return openWindow("dream_world_enemy_detail", {{"eventID", eventID}});
    case DreamWorldEventType::AWARD:
      return takeAward(grid);
  }
}

void DreamWorldExploreWindow::takeAward(int grid) {
  // As it is now: another event may begin while the lid rises.
  DreamWorld::MapInfo info = model<DreamWorld>().getMapInfo();
  info.extra_data = {};
  const auto deal = [this, info] {
    model<DreamWorld>().dealEvent(info, ifOk([this] { gridEvent(); }));
  };
  if (!tables::dreamWorldMapCellTable->isBox(map_->cellID(grid))) return deal();
  map_->openBox(grid);
  if (!std::exchange(canGetAward_, false)) return;
  after(1, [this, deal] {
    deal();
    canGetAward_ = true;
  });
}

void DreamWorldExploreWindow::showDoorTip() {
  removeBubble();
  const Ref<Node> bubble =
      DreamMapView::makeBubble(tr("DREAM_WORLD_DOOR_TIP"), hero_->headPoint().y);
  bubble->setScale(faceTo_ / heroScale_, 1 / heroScale_);
  bubble->run(sequence(delay(2), removeSelf()));
  hero_->addChild(bubble);
  bubble_ = bubble;
}

void DreamWorldExploreWindow::removeBubble() {
  if (const Ref<Node> bubble = bubble_.lock()) bubble->removeFromParent();
}

}  // namespace vyn
