#include "game/ui/icons/pet_icon.h"

#include "base/assets/asset_loader.h"
#include "base/pictures/placing.h"
#include "game/state/hero/pet.h"

namespace vyn {
namespace {

// Around the lower edge of the ring.
const std::vector<std::vector<Point>> starPlaces{
    {},
    {{50, 10}},
    {{34, 16}, {66, 16}},
    {{50, 10}, {18, 24}, {82, 24}},
    {{38, 12}, {62, 12}, {18, 24}, {82, 24}},
    {{50, 10}, {34, 16}, {66, 16}, {18, 24}, {82, 24}}};

void addStars(Node& avatar, int count) {
  const auto& places = starPlaces[static_cast<size_t>(std::clamp(count, 0, 5))];
  for (size_t star = places.size(); star > 0; --star) {
    addPicture(avatar, "images/battle/star_small2.png", centerAnchor, places[star - 1]);
  }
}

void addNamePlate(Node& container, const Node& layout, const std::string& name,
                  const char* picture) {
  Sprite& plate = container.add(make<Sprite>(picture));
  plate.setName("name_bg");
  plate.setSlice(5, 5, 5, 5);
  plate.setContentSize({119, 25});
  const Size size = container.contentSize(), own = layout.contentSize();
  plate.setAnchor(0.5f, 1);
  plate.setPosition(size.width / 2, -4);
  plate.setScale(size.width / own.width * 1.2f, size.height / own.height * 1.2f);
  Label& label = plate.add(make<Label>(name, 20));
  label.setAnchor(centerAnchor);
  label.setPosition(middleOf(plate));
}

void addPet(Node& container, const Ref<Pet>& pet, const PetIcon& options, const char* layoutPath,
            const char* namePlate) {
  if (!pet) return;
  Ref<Node> layout = petInRing(*pet, layoutPath, options.plainBorder);
  if (!layout) return;
  if (Ref<Label> name = layout->find("name").as<Label>()) {
    name->setText(options.hideName ? "" : pet->getName());
  }
  if (options.hideName) layout->find("name_label_bg")->setVisible(false);
  addStars(*layout->find("avatar"), pet->getStar());
  layout->setAnchor(centerAnchor);
  layout->setPosition(middleOf(container));
  if (options.enlarge) {
    layout->setScale(container.contentSize().width / layout->contentSize().width * 1.3f);
  }
  container.addChild(layout);
  if (options.namePlate) addNamePlate(container, *layout, pet->getName(), namePlate);
}

}  // namespace

Ref<Node> petInRing(const Pet& pet, const char* layoutPath, bool plainBorder) {
  Ref<Node> layout = loadNodeFromJson(layoutPath);
  if (!layout) return {};
  layout->setName("layout");
  const float side = layout->find("background")->contentSize().width;
  layout->setContentSize({side, side});
  layout->find("avatar_mask")->setVisible(false);
  layout->find("chosen")->setVisible(false);

  Node& avatar = *layout->find("avatar");
  const char* kind =
      pet.isAwaken() && !plainBorder ? "b_pet_awake_avatar_border_" : "b_pet_avatar_border_";
  addPicture(avatar, "images/battle/" + (kind + std::to_string(pet.getColor())) + ".png",
             centerAnchor, {50, 50});
  addPicture(avatar, pet.getAvatar(2), {0.5f, 0}, {50, 0});
  return layout;
}

void setPetAvatar(Node& container, const Ref<Pet>& pet, const PetIcon& options) {
  addPet(container, pet, options, "windows/battle/select_team/pet_avatar",
         "windows/common/name_label_bg.png");
}

void setPetAvatarNewUI(Node& container, const Ref<Pet>& pet, const PetIcon& options) {
  addPet(container, pet, options, "windows/battle/select_team_new/pet_avatar",
         "windows/common/bg_pet_name.png");
}

}  // namespace vyn
