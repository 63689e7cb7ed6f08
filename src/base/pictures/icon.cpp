#include "base/pictures/icon.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "engine/scene/clip.h"

namespace vyn {
namespace {

constexpr Point middle{0.5f, 0.5f};

Ref<Node> stillPicture(const IconSpec& design, Size box) {
  // Runs again when the picture arrives, whose size may differ from its placeholder's.
  auto fit = [box, fitsWidth = design.fitsWidth](SpriteLoader& picture) {
    const Size own = picture.contentSize();
    picture.setScale(fitsWidth ? box.width / own.width : box.height / own.height);
  };
  Ref<SpriteLoader> picture = make<SpriteLoader>(
      design.picture, design.placeholder,
      SpriteLoader::Settings{.gray = design.gray, .mask = design.mask, .onLoaded = fit});
  fit(*picture);
  picture->setFlippedX(design.flipped);
  picture->setAnchor(middle);
  return picture;
}

Ref<Node> movingPicture(const IconSpec& design, Size box) {
  Ref<SpineEffect> effect = createEffect(design.moving.path);
  if (!effect) return {};
  effect->setScale(box.height / design.moving.size);
  effect->setFlippedX(design.flipped);
  effect->play({}, true);
  return effect;
}

// An animation can't be cut beforehand, as a picture can.
Ref<Node> clipFor(const IconSpec::Moving& moving, Size box) {
  Ref<Sprite> mask = make<Sprite>(moving.mask.path);
  mask->setAnchor(middle);
  mask->setPosition(box.width / 2, box.height / 2);
  mask->setScale(box.height / (mask->contentSize().height - 2 * moving.maskMargin));
  Ref<ClipNode> clip = make<ClipNode>(mask);
  clip->setInverted(moving.mask.inverted);
  return clip;
}

void addGround(Node& clipper, const IconSpec& design, Size box) {
  Ref<Sprite> ground = make<Sprite>(Frame::whole(pictures().texture(design.ground, design.mask)));
  ground->setAnchor(middle);
  ground->setPosition(box.width / 2, box.height / 2);
  ground->setScale(box.height / ground->contentSize().height);
  clipper.addChild(ground, -100);
}

}  // namespace

Icon buildIcon(Node& container, const IconSpec& design) {
  const Size box = container.contentSize();
  const Point center{box.width / 2, box.height / 2};
  if (design.showsMask) {
    Sprite& behind = addPicture(container, design.mask.path, middle, center, -1);
    behind.setScale((box.width - 3) / behind.contentSize().width);
  }

  Icon icon;
  const bool moves = !design.moving.path.empty();
  icon.clipper = moves ? clipFor(design.moving, box) : make<Node>();
  icon.clipper->setName("clipper");
  icon.clipper->setContentSize(box);
  if (!design.ground.empty()) addGround(*icon.clipper, design, box);
  icon.picture = moves ? movingPicture(design, box) : stillPicture(design, box);
  if (icon.picture) {
    icon.picture->setPosition(center);
    icon.clipper->addChild(icon.picture);
  }
  container.addChild(icon.clipper, design.z);

  if (!design.frame.empty()) {
    icon.frame = make<Sprite>(design.frame);
    icon.frame->setName(design.frameName);
    displaySpriteOnContainer(icon.frame, container);
  }
  return icon;
}

}  // namespace vyn
