#include "game/campus/dormitory/room_view/building_site.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "engine/scene/action.h"
#include "game/state/attributes/house_tables.h"

namespace vyn {
namespace {

constexpr float largestVilla = 19;  // cells
constexpr double workStage = 3;     // seconds

void addWorker(RoomView& room, int number, const std::string& name, const char* way, Point site) {
  const Ref<SpineEffect> worker = createEffect("skeletons/ui_effect/dorm_expand/" + name, 0.7f);
  if (!worker) return;
  const auto place = static_cast<float>(number);
  room.add(worker, DormRoomItem::frontZ - static_cast<int>(site.y));
  worker->setPosition(DormUnit::xunit * (largestVilla + place * 2),
                      -DormUnit::yunit * largestVilla / 2);
  worker->setFlippedX(true);
  worker->Skeleton::play(way, true);
  Skeleton* figure = worker.get();
  worker->run(sequence(moveBy(workStage, {-DormUnit::xunit * (largestVilla + (4 - place) * 2), 0}),
                       call([figure, number] { figure->setFlippedX(number <= 2); }),
                       moveBy(workStage, site), call([figure, number] {
                         figure->play("treasure", true);
                         figure->setFlippedX(number > 2);
                       })));
}

}  // namespace

Node& addExpansionSign(RoomView& room, const HouseRecord& house) {
  const int next = house.expansions() + 1, left = DormExpandTable::levels - house.expansions();
  const float depth = DormUnit::yunit * largestVilla;
  Sprite& ground =
      addPicture(room, tables::dormExpand->houseExpand(next), {0.5f, 0}, {0, -depth - 28}, 100000);
  ground.setName("house_expand");
  // The ground's picture begins at the left corner of the largest villa.
  Sprite& sign = addPicture(
      ground, tables::dormExpand->brand(next), {0.5f, 0},
      Point{0, depth / 2} + getPiexlPosition({left / 2.0 + 0.3, -3}, DormPanelType::Floor));
  sign.setName("brand");
  return sign;
}

void playExpandEffect(RoomView& room, std::function<void()> ended) {
  room.hideFurniture();
  addWorker(room, 1, "tallisk", "run", {-250, 100});
  addWorker(room, 2, "dalvern", "run", {-250, -100});
  addWorker(room, 3, "pellumdorm", "treasure", {250, 100});
  addWorker(room, 4, "sabrin", "run", {250, -100});
  room.after(3 * workStage, std::move(ended));
}

}  // namespace vyn
