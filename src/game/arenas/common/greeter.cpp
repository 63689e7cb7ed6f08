#include "game/arenas/common/greeter.h"

#include "base/tables/misc.h"
#include "game/ui/icons/hero_model.h"

namespace vyn {

void addGreeter(LayoutHost& host, std::string_view place) {
  const auto setting = [](const char* key) { return tables::misc->getValue(key); };
  Node& stand = *host.node(place);
  HeroAnimation& figure = stand.add(make<HeroAnimation>(setting("arena_hero_id").toInt(),
                                                        setting("arena_first_hero_model").toInt(),
                                                        setting("arena_hero_scaling").number()));
  figure.setPosition(stand.contentSize().width / 2, 0);
  figure.idle();
  host.onTap(stand, [&figure, isCheering = std::make_shared<bool>(false)] {
    if (std::exchange(*isCheering, true)) return;
    figure.win(false, [&figure, isCheering] {
      *isCheering = false;
      figure.idle();
    });
  });
}

}  // namespace vyn
