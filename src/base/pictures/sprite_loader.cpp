#include "base/pictures/sprite_loader.h"

namespace vyn {
namespace {

using Placeholder = std::pair<int, std::string_view>;
constexpr Placeholder placeholders[] = {
    {DefaultImageType::SKILL_ICON, "images/icon/skill_icon/wenhao.png"},
    {DefaultImageType::ITEM_ICON, "images/icon/black_bg.png"},
    {DefaultImageType::HOME_CARD, "images/common/home_card_common.png"},
    {DefaultImageType::SMALL_CARD, "images/common/small_card_common.png"},
    {DefaultImageType::MAP, "images/maps/map_images/lt_2.png"},
    {DefaultImageType::AVATAR, "images/avatars/10002003.png"},
    {DefaultImageType::HERO_CARD, "images/common/hero_card_common.png"},
    {DefaultImageType::AVATAR_FRAME, "images/avatar_frames/120001001.png"},
    {DefaultImageType::ACTIVITIY_ICON, "images/activities/common_activity.png"},
    {DefaultImageType::CHAPTER_MAP, "images/maps/chapter_bg1.png"},
    {DefaultImageType::ACHIEVEMENT_ICON, "images/achievement/100001_icon_1.png"},
    {DefaultImageType::BLOODLINE, "images/bust/common.png"},
    {DefaultImageType::AWAKE_HERO_ICON, "images/bust/common.png"},
    {DefaultImageType::AWAKE_PET_ICON, "images/bust/common.png"},
    {DefaultImageType::CAMPAIGN_CARD, "images/maps/map_avatar/10002001.png"},
    {DefaultImageType::SERVER_SELECT, "images/server_select/100200.png"},
    {DefaultImageType::INSCRIPTION, "images/icon/transparent_icon/common.png"},
    {DefaultImageType::SMALL_MAP_BG, "images/maps/map_small_bg/sakura02.png"},
    {DefaultImageType::CG, "images/cg/0.png"},
    {DefaultImageType::BG_MAIN, "images/main_scene.png"},
    {DefaultImageType::BG_ROOM, "windows/library/dialog/bg.png"},
    {DefaultImageType::CHARGE, "images/vip_recharge/default.png"},
    {DefaultImageType::MAIN_ACT, "images/main_act/common.png"},
    {DefaultImageType::S_CARD, "images/common/s_card_common.png"},
    {DefaultImageType::COMMON_TITLE, "images/common/unknown.png"},
    {DefaultImageType::ACTIVITIY_ICON_CLICK, "images/activities/common_activity_0.png"},
    {DefaultImageType::BUBBLE_BG, "images/bubble/bg/10001.png"},
    {DefaultImageType::BUBBLE_ARROW, "images/bubble/arrow/10001.png"},
    {DefaultImageType::QUESTION_MARK, "images/question_mark.png"},
    {DefaultImageType::QUESTION_MARK2, "images/question_mark.png"},
};

float percentSizeOf(int kind) {
  using Kind = DefaultImageType;
  if (kind == Kind::AVATAR_FRAME || kind == Kind::BUBBLE_BG || kind == Kind::BUBBLE_ARROW) return 0;
  return kind == Kind::CG || kind == Kind::BG_MAIN || kind == Kind::BG_ROOM ? 120 : 28;
}

// The picture itself, or what is shown when nobody has it.
Ref<Texture> textureFor(const std::string& path, int kind, const Mask& mask) {
  auto found = [&](const std::string& path) {
    Ref<Texture> texture = path.empty() ? nullptr : pictures().texture(path, mask);
    return texture && texture->isFromFile() ? texture : nullptr;
  };
  if (Ref<Texture> texture = found(path)) return texture;
  for (const PictureForMissing& other : Registered<PictureForMissing>::all()) {
    if (other.kind != kind) continue;
    if (Ref<Texture> texture = found(other.path())) return texture;
  }
  return pictures().texture(placeholderOf(kind), mask);
}

}  // namespace

std::string_view placeholderOf(int kind) {
  auto found = std::ranges::find(placeholders, kind, &Placeholder::first);
  return found == std::end(placeholders) ? "images/question_mark.png" : found->second;
}

void setGray(Node& node, bool gray) {
  if (gray) {
    node.setMaterial(Material::gray(0.2f, 0.3f, 0.5f, 0.1f));
  } else {
    node.clearMaterial();
  }
}

SpriteLoader::SpriteLoader(std::string path, int kind, Settings settings)
    : settings_(std::move(settings)) {
  if (settings_.gray) setGray(*this);
  await(*this, {.files = {path},
                .fontSize = percentSizeOf(kind),
                .showStandIn =
                    [this, kind] {
                      show(pictures().texture(placeholderOf(kind), settings_.mask));
                      fit(0);
                    },
                .show = [this, path, kind] { showLoaded(path, kind); }});
}

void SpriteLoader::show(const Ref<Texture>& texture) {
  setFrame(Frame::whole(texture));
  if (!settings_.capInsets) return;
  const Rect& middle = *settings_.capInsets;
  const Size whole = pictureSize();
  setSlice(middle.x, whole.height - middle.y - middle.height, whole.width - middle.x - middle.width,
           middle.y);
  if (settings_.size != Size()) setContentSize(settings_.size);
}

void SpriteLoader::fit(float margin) {
  Ref<Node> node = settings_.fitNode.lock();
  if (node) setScale(node->contentSize().width / (contentSize().width + margin));
}

void SpriteLoader::showLoaded(const std::string& path, int kind) {
  show(textureFor(path, kind, settings_.mask));
  fit(3);
  if (settings_.onLoaded) settings_.onLoaded(*this);
}

}  // namespace vyn
