#include "base/pictures/effect.h"

#include "base/assets/asset_loader.h"
#include "engine/core/fence.h"
#include "engine/scene/clip.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

struct KindOfEffect {
  const char* placeholder;  // gives the size
  const char* track;
  const char* mask = nullptr;  // cuts cards to their shape
};
constexpr KindOfEffect kinds[] = {
    {"images/common/hero_card_common.png", "texiao01", "images/dynamic_card.png"},
    {"images/common/s_card_common.png", "texiao01", "images/dynamic_card_small.png"},
    {"images/common/home_card_common.png", "texiao02"},
    {"images/common/old_small_card_common.png", "texiao01", "images/dynamic_card_small_old.png"},
    {"images/common/home_card_common.png", "texiao03"},
    {"images/title_system/unknown.png", "texiao"},
};

// Shows only what stands on the card, where its mask is clear.
Ref<Node> cutToCard(const Ref<Node>& effect, Size card, const char* mask) {
  Ref<Sprite> stencil = make<Sprite>(mask);
  stencil->setAnchor(0.5f, 0.5f);
  stencil->setPosition(card.width / 2, card.height / 2);
  Ref<ClipNode> clip = make<ClipNode>(stencil);
  clip->setInverted(true);
  clip->addChild(effect);
  Ref<ClipNode> edges = make<ClipNode>(card);
  edges->addChild(clip);
  return edges;
}

}  // namespace

SpineEffect::SpineEffect(const std::string& skeletonPath, const std::string& atlasPath, float scale)
    : Skeleton(skeletonPath, atlasPath, scale),
      leftPoint(bonePosition("Pleft")),
      rightPoint(bonePosition("Pright")) {}

void SpineEffect::play(std::function<void()> onDone, bool loop, std::optional<float> timeScale,
                       std::string_view trackName) {
  auto finish = [this, onDone = std::move(onDone)] {
    onEvent({});
    onComplete({});
    if (onDone) onDone();
  };
  onComplete(finish);
  onEvent([finish](const std::string& event) {
    if (event == "hit") finish();
  });
  if (timeScale) setTimeScale(*timeScale);
  // Nobody waits for a track that isn't there.
  if (!Skeleton::play(trackName.empty() ? "texiao" : trackName, loop)) finish();
}

Ref<SpineEffect> createEffect(const std::string& path, float scale) {
  if (!assetDownloadErrorLog(path + ".json")) return {};
  return make<SpineEffect>(path + ".json", path + ".atlas", scale);
}

EffectLoader::EffectLoader(const std::string& path, Kind kind, float scale, Point position,
                           bool flip) {
  const KindOfEffect& looks = kinds[std::clamp(static_cast<int>(kind), 1, 6) - 1];
  setContentSize(make<Sprite>(looks.placeholder)->contentSize());
  auto show = [=, this] {
    Ref<SpineEffect> effect = createEffect(path, scale);
    if (!effect) return;
    effect->setFlippedX(flip);
    effect->setPosition(position);
    effect->play({}, true, {}, looks.track);
    addChild(looks.mask ? cutToCard(effect, contentSize(), looks.mask) : effect);
  };
  await(*this, {.files = {path + ".json", path + ".atlas", path + ".png"}, .show = show});
}

}  // namespace vyn
