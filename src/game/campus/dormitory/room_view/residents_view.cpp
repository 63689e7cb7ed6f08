#include "game/campus/dormitory/room_view/residents_view.h"

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/state/hero/hero.h"

namespace vyn {

void ResidentsView::changeHeros(const std::vector<Ref<Hero>>& heroes) {
  heros_ = heroes;
  std::vector<int64_t> ids;
  for (const Ref<Hero>& hero : heroes) ids.push_back(hero->getHeroID());
  std::erase_if(nodes_, [&](const auto& resident) {
    const bool stays = isInTable(ids, resident.first);
    if (!stays) resident.second->removeFromParent();
    return !stays;
  });
  for (const Ref<Hero>& hero : heroes) {
    const int64_t id = hero->getHeroID();
    if (nodes_.contains(id)) continue;
    nodes_[id] = room_.add(make<ResidentNode>(plan_.geometry(), *hero));
    nodes_[id]->touchNode().touch().listen([this, id](Touch& touch) { touchResident(id, touch); });
  }
  residents_.changeHeros(ids);
}

void ResidentsView::playExpEffect(const Value& gains) {
  for (const Value& gain : gains) {
    const Ref<ResidentNode> node = lookUp(nodes_, gain["partner_id"].integer());
    if (!node) continue;
    if (gain["newLev"].integer() > gain["oldLev"].integer()) node->playLevelUpEffect();
    node->playExpEffect(gain["exp"].integer() - gain["oldExp"].integer());
  }
}

void ResidentsView::leave() {
  ticks_.cancel();
  for (const auto& [id, node] : nodes_) node->setVisible(false);
  room_.clearBedItemEffect();
}

void ResidentsView::comeBack() {
  for (const auto& [id, node] : nodes_) node->setVisible(true);
  residents_.reInitHeroItems();
  ticks_.cancel();
  ticks_ = room_.every(tables::misc->dormGirlsSpeedTime, [this] { residents_.updateHeroModel(); });
}

void ResidentsView::residentMoved(const RoomResident& resident, bool isStep) {
  ResidentNode& node = *nodes_.at(resident.heroID);
  node.setKey(resident.at, isStep);
  node.setZ(resident.isOnTouch ? DormRoomItem::frontZ
                               : room_.zAt(resident.at.cell()).value_or(node.z()));
}

void ResidentsView::residentActs(const RoomResident& resident) {
  nodes_.at(resident.heroID)->setHeroState(resident.state);
}

void ResidentsView::bedChanged(const FurnitureKey& bed, bool isUsed) {
  if (const Ref<FurnitureNode> node = room_.nodeOf(bed)) node->setSleeping(isUsed);
}

ResidentNode& ResidentsView::pickUp(RoomResident& resident) {
  ResidentNode& node = *nodes_.at(resident.heroID);
  grips_[resident.heroID] = {resident.at, node.position()};
  resident.isOnTouch = true;
  node.stopActions();
  node.setZ(DormRoomItem::frontZ);
  return node;
}

void ResidentsView::letGo(RoomResident& resident) {
  residents_.putDown(resident, nodes_.at(resident.heroID)->position(),
                     grips_[resident.heroID].before);
}

void ResidentsView::touchResident(int64_t heroID, const Touch& touch) {
  constexpr float tapReach = 5;
  RoomResident* resident = residents_.find(heroID);
  if (!resident || !nodes_.contains(heroID)) return;
  ResidentNode& node = *nodes_.at(heroID);
  Grip& grip = grips_[heroID];
  if (touch.phase == Touch::Phase::Began) {
    pickUp(*resident);
  } else if (touch.phase == Touch::Phase::Moved) {
    if (!grip.hasMoved && std::max(touch.reach.x, touch.reach.y) >= tapReach) {
      grip.hasMoved = true;
      node.startle();
    }
    residents_.carry(*resident,
                     grip.start + room_.fromWorld(touch.point) - room_.fromWorld(touch.start));
  } else {
    letGo(*resident);
    if (grip.hasMoved && !resident->sleeps()) residents_.rest(*resident);
    if (resident->state != DormGirlState::Rest) return;
    if (!grip.hasMoved) node.resetModelState();
    node.playExpression();
  }
}

bool ResidentsView::touchBed(const FurnitureNode& bed, const Touch& touch) {
  RoomResident* sleeper = residents_.getBedAddHero(getKeyByAttrs(bed.attrs()));
  if (!sleeper) return false;
  if (touch.phase == Touch::Phase::Began) {
    pickUp(*sleeper).startle();
  } else if (!sleeper->isOnTouch) {
    return false;  // it lay down during this touch
  } else if (touch.phase == Touch::Phase::Moved) {
    nodes_.at(sleeper->heroID)
        ->setPosition(room_.fromWorld(touch.point) - Point{0, DormUnit::yunit / 2});
  } else {
    letGo(*sleeper);
  }
  return true;
}

}  // namespace vyn
