#include "game/events/festivals/dragon_boat/later/moonlit_boat.h"

#include "game/events/festivals/dragon_boat/later/dragon_boat2017.h"

namespace vyn {

Ref<BoatView> addMoonlitBoat(Node& container, const DragonBoat2017& boats) {
  std::vector<Rower> crew;
  for (const Ref<Hero>& hero : boats.getTeams()) crew.push_back(Rower::of(*hero));
  const Ref<BoatView> boat =
      make<BoatView>("windows/activities/1104/boat" + std::to_string(boats.getBoatID()) + ".png",
                     crew, BoatSeats{{400, 68}, 90, 0.7f});
  container.removeAllChildren();
  container.addChild(boat);
  boat->setPosition(container.contentSize().width / 2, 0);
  return boat;
}

}  // namespace vyn
