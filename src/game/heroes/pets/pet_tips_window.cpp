#include "base/tables/hero.h"
#include "game/state/hero/pet_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "cloud_pet_tips": what pets are like, each trait with those that have it.
class CloudPetTipsWindow : public BaseWindow {
  static constexpr float titleHeight = 60, side = 80, pitch = 90;
  static constexpr int perRow = 5;

  void willOpen(const Value&) override {
    initPets();
    layout();
  }

  void initPets() {
    for (int id : tables::hero->getPetsIgnoreShow()) {
      if (tables::hero->beforeAwaken(id) != 0) continue;
      for (double gift : tables::hero->getHolyAttr(id)) {
        totalPets[static_cast<int>(gift)].push_back(Pet::uncollected(id));
      }
    }
  }

  void layout() {
    ListView& petList = *node<ListView>("pet_container");
    for (const auto& [gift, pets] : totalPets) {
      const Ref<Node> title = make<Node>();
      title->setContentSize({petList.contentSize().width, titleHeight});
      Label& text = title->add(
          createLabel(tr("PET_ATTR_TIPS_3", tables::petHolyAttr->name(gift)), "heading"));
      text.setFontSize(24);
      text.setPosition(10, titleHeight / 2);
      petList.push(title);
      petList.push(grid(pets));
    }
  }

  static Ref<Node> grid(const std::vector<Ref<Pet>>& pets) {
    const int count = static_cast<int>(pets.size()), rows = (count + perRow - 1) / perRow;
    Ref<Node> grid = make<Node>();
    grid->setContentSize({perRow * pitch, rows * pitch});
    for (int i = 0; i < count; ++i) {
      Node& face = grid->add(make<Node>());
      face.setContentSize({side, side});
      face.setPosition(i % perRow * pitch + 5, (rows - 1 - i / perRow) * pitch + 5);
      setAvatarBorder(*pets[i], face);
    }
    return grid;
  }

  std::map<int, std::vector<Ref<Pet>>> totalPets;  // by the gift's id
};
WINDOW(CloudPetTipsWindow)

}  // namespace
}  // namespace vyn
