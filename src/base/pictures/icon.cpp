#include "base/pictures/icon.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "engine/clip.h"

namespace vyn {
namespace {

constexpr Point middle{0.5f, 0.5f};

Ref<Node> stillPicture(const IconSpec& spec, Size box) {
  // Also when it arrives later, in another size than its placeholder.
  auto fit = [box, fitsWidth = spec.fitsWidth](SpriteLoader& picture) {
    const Size own = picture.contentSize();
    picture.setScale(fitsWidth ? box.width / own.width : box.height / own.height);
  };
  Ref<SpriteLoader> picture = make<SpriteLoader>(
      spec.picture, spec.placeholder,
      SpriteLoader::Settings{.gray = spec.gray, .mask = spec.mask, .onLoaded = fit});
  fit(*picture);
  picture->setFlippedX(spec.flipped);
  picture->setAnchor(middle);
  return picture;
}

Ref<Node> movingPicture(const IconSpec& spec, Size box) {
  Ref<SpineEffect> effect = createEffect(spec.moving.path);
  if (!effect) return {};
  effect->setScale(box.height / spec.moving.size);
  effect->setFlippedX(spec.flipped);
  effect->play({}, true);
  return effect;
}

// What moves can't be cut beforehand.
Ref<Node> clipFor(const IconSpec::Moving& moving, Size box) {
  Ref<Sprite> mask = make<Sprite>(moving.mask.path);
  mask->setAnchor(middle);
  mask->setPosition(box.width / 2, box.height / 2);
  mask->setScale(box.height / (mask->contentSize().height - 2 * moving.maskMargin));
  Ref<ClipNode> clip = make<ClipNode>(mask);
  clip->setInverted(moving.mask.inverted);
  return clip;
}

void addGround(Node& clipper, const IconSpec& spec, Size box) {
  Ref<Sprite> ground = make<Sprite>(Frame::whole(pictures().texture(spec.ground, spec.mask)));
  ground->setAnchor(middle);
  ground->setPosition(box.width / 2, box.height / 2);
  ground->setScale(box.height / ground->contentSize().height);
  clipper.addChild(ground, -100);
}

}  // namespace

Icon buildIcon(Node& container, const IconSpec& spec) {
  const Size box = container.contentSize();
  const Point center{box.width / 2, box.height / 2};
  if (spec.showsMask) {
    Sprite& behind = addPicture(container, spec.mask.path, middle, center, -1);
    behind.setScale((box.width - 3) / behind.contentSize().width);
  }

  Icon icon;
  const bool moves = !spec.moving.path.empty();
  icon.clipper = moves ? clipFor(spec.moving, box) : make<Node>();
  icon.clipper->setName("clipper");
  icon.clipper->setContentSize(box);
  if (!spec.ground.empty()) addGround(*icon.clipper, spec, box);
  icon.picture = moves ? movingPicture(spec, box) : stillPicture(spec, box);
  if (icon.picture) {
    icon.picture->setPosition(center);
    icon.clipper->addChild(icon.picture);
  }
  container.addChild(icon.clipper, spec.z);

  if (!spec.frame.empty()) {
    icon.frame = make<Sprite>(spec.frame);
    icon.frame->setName(spec.frameName);
    displaySpriteOnContainer(icon.frame, container);
  }
  return icon;
}

}  // namespace vyn
