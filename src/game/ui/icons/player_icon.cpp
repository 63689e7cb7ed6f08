#include "game/ui/icons/player_icon.h"

#include "base/assets/asset_loader.h"
#include "base/names/constants.h"
#include "base/phone/identity.h"
#include "base/pictures/effect.h"
#include "base/pictures/icon.h"
#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/files/files.h"
#include "game/state/player/avatar_table.h"
#include "game/ui/icons/level_badge.h"
#include "names/PlayerCardButtonStyle.h"

namespace vyn {
namespace {

constexpr int grayState = 6;

std::string facePath(int avatarId) {
  if (avatarId == 0) avatarId = tables::avatar->icon_(tables::misc->defaultAvatarId);
  return "images/avatars/" + std::to_string(avatarId) + ".png";
}

const Registered<PictureForMissing> defaultAvatar{
    {DefaultImageType::AVATAR, [] { return facePath(0); }}};

std::string framePath(int frameId) {
  int icon = tables::avatar->icon_(frameId);
  if (icon == 0) icon = tables::avatar->icon_(tables::misc->defaultAvatarFrameId);
  return "images/avatar_frames/" + std::to_string(icon) + ".png";
}

// A round face, which may move.
IconSpec faceSpec(int avatarId, const char* mask) {
  IconSpec design{
      .picture = facePath(avatarId), .placeholder = DefaultImageType::AVATAR, .mask = {mask, true}};
  const int row = tables::avatar->rowOfIcon(avatarId);
  if (tables::avatar->isActive(row)) {
    design.moving = {
        tables::avatar->iconJson(row), AvatarWidth, {"images/avatars/touxiang_clip.png", true}, 98};
  }
  return design;
}

void addFace(Node& container, const PlayerAvatar& avatar) {
  IconSpec design = faceSpec(avatar.avatarId, "images/avatars/mask1.png");
  if (!avatar.avatarPath.empty()) {
    design.picture = avatar.avatarPath;
    design.moving = {};
  }
  design.gray = avatar.isGray;
  design.flipped =
      avatar.isFlipX && !tables::avatar->noTurn(tables::avatar->rowOfIcon(avatar.avatarId));
  buildIcon(container, design);
}

void addFrame(Node& circle, const PlayerAvatar& avatar, float scale) {
  SpriteLoader& frame =
      circle.add(make<SpriteLoader>(framePath(avatar.avatarFrameId), DefaultImageType::AVATAR_FRAME,
                                    SpriteLoader::Settings{.gray = avatar.isGray}));
  frame.setAnchor(centerAnchor);
  frame.setPosition(middleOf(circle));
  frame.setScale(scale);
}

}  // namespace

PlayerAvatar PlayerAvatar::of(const Value& record) {
  PlayerAvatar avatar;
  avatar.avatarId = record["avatar_id"].toInt();
  avatar.avatarFrameId = record["avatar_frame_id"].toInt();
  avatar.playerInfo = record;
  return avatar;
}

PlayerAvatar playerBadge(const Value& record, bool isNew) {
  PlayerAvatar badge{.avatarId = record["avatar_id"].toInt(),
                     .avatarFrameId = record["avatar_frame_id"].toInt(),
                     .level = record["level"].toInt(record["lev"].toInt()),
                     .conquerLev = record["conquer_lev"].toInt(),
                     .showLevel = true,
                     .isNew = isNew};
  if (record.has("conquer_loop_id")) badge.conquerLoopID = record["conquer_loop_id"].toInt();
  return badge;
}

void setPlayerAvatar(Node& container, const PlayerAvatar& avatar) {
  Ref<Node> layout =
      loadNodeFromJson(avatar.isNew ? "windows/arena/avatar_new" : "windows/arena/avatar");
  if (!layout) return;
  constexpr int tag = 1;
  if (const Ref<Node> last = container.childByTag(tag)) last->removeFromParent();
  layout->setName("avatar");
  const Size size = container.contentSize();
  layout->setContentSize(size);
  Node& face = *layout->find("container");
  face.setAnchor(centerAnchor);
  face.setPosition(middleOf(container));
  face.setScale(size.height / face.contentSize().height);

  addFace(face, avatar);
  addFrame(*layout->find("circle"), avatar, avatar.isNew ? face.contentSize().width / 112 : 1);
  if (avatar.conquerLev > 0 || (avatar.showLevel && avatar.level > 0)) {
    LevelBadge badge{
        .lev = avatar.level, .conquerLev = avatar.conquerLev, .loopID = avatar.conquerLoopID};
    if (avatar.isNew) badge.fontColor = {102, 30, 30, 255};
    setLev(*layout->find("level_container"), badge);
  }

  if (avatar.callback) {
    layout->touch().listen(avatar.callback);
    layout->touch().setSwallow(false);
  } else if (avatar.playerInfo["player_id"].integer() != 0) {
    setPlayerAvatarTouch(*layout, avatar.playerInfo, size);
  }
  container.addChild(layout, 1, tag);
}

// -- Plainer faces

void setAvatarClip(Node& container, int avatarId, int state) {
  IconSpec design = faceSpec(avatarId, "images/avatars/mask1.png");
  design.gray = state == grayState;
  buildIcon(container, design);
}

bool setCircleClip(Node& container, const std::string& picture, int state) {
  if (!files().exists(picture)) return false;
  buildIcon(
      container,
      {.picture = picture, .gray = state == grayState, .mask = {"images/avatars/mask1.png", true}});
  return true;
}

// -- Titles

std::optional<Size> setPlayerTitle(Node& container, int titleId, int64_t uniqueId) {
  const TitleSystemTable& table = *tables::titleSystemTable;
  if (titleId == 0) return {};
  Ref<Node> layout = loadNodeFromJson("windows/person_display/person_main/title");
  if (!layout) return {};
  layout->setName("node");
  Node& plate = *layout->find("bg");
  Size size = plate.contentSize();
  if (table.isDynamic(titleId) == 1) {
    plate.add(make<EffectLoader>(table.dynamicPath(titleId), EffectLoader::PlayerTitle, 1.f,
                                 middleOf(plate)),
              -1);
  } else {
    size = addPicture(plate, table.bg(titleId), {}, {}).contentSize();
  }
  Node& number = *layout->find("txt_img");
  number.setVisible(uniqueId != 0);
  if (uniqueId != 0) {
    addPicture(number, table.textImg(titleId) + std::to_string(uniqueId) + ".png", centerAnchor,
               {});
  }
  const float scale = container.contentSize().height / size.height;
  layout->find("container")->setScale(scale);
  container.addChild(layout);
  return size * scale;
}

// -- Rows of lists

void setPlayerInfoContainer(Node& plate, const Value& player, const PlayerPlate& looks) {
  auto number = [&](const char* name) {
    const Value& own = player[name];
    return (own.isNothing() ? player["player_info"][name] : own).toInt();
  };
  auto write = [&](const std::string& name, const std::string& text) {
    if (name.empty()) return;
    if (Ref<Label> label = plate.find(name).as<Label>()) label->setText(text);
  };
  if (Ref<Node> slot = plate.find(looks.avatar)) {
    PlayerAvatar avatar = PlayerAvatar::of(player);
    avatar.isGray = looks.isGray;
    if (!looks.opensCard) avatar.playerInfo = {};
    setPlayerAvatar(*slot, avatar);
  }

  const int conquerLev = number("conquer_lev");
  Ref<Node> badge = plate.find(looks.conquerBadge), levelBg = plate.find(looks.levelBg);
  if (badge) badge->setVisible(conquerLev > 0);
  const int lev = std::max(number("lev"), player["level"].toInt());
  if (levelBg) levelBg->setVisible(conquerLev <= 0 && lev > 0);  // not every ranking has it
  if (Ref<Sprite> picture = badge.as<Sprite>(); picture && conquerLev > 0) {
    picture->setPicture(conquerBadge(getLoopBy(conquerLev, number("conquer_loop_id"))));
  }
  const int level = conquerLev > 0 ? conquerLev : lev;
  write(looks.level, level > 0 ? std::to_string(level) : "");
  write(looks.name, player[player.has("player_name") ? "player_name" : "name"].text());
  int region = number("region");
  if (region == 0) region = getPlayerRegion(player["player_id"]);
  write(looks.region, regionText(region));
}

// -- The player's card

static void openPlayersCard(const Value& player, bool closesPraise) {
  if (Registered<PlayerCards>::all().empty()) return;
  const PlayerCards& cards = Registered<PlayerCards>::all().back();
  if (!cards.mayOpen()) return toast(tr("PERSON_NOT_TOUCH_MORE"));
  auto show = [&cards, closesPraise] {
    cards.opened();
    if (closesPraise) closeWindow("person_praise");
    openAnew("person_display");
  };
  const Value& id = player["player_id"];
  cards.load({{"to_player_id", id},
              {"sub_type", PlayerCardButtonStyle::MAIN},
              {"isRobot", checkPlayerIsRobot(id)},
              {"player_info", player}},
             {*director().runningScene(), show});
}

void openPersonDisplayWindow(const Value& player) { openPlayersCard(player, true); }
void playerAvatarTouchEvent(const Value& player) { openPlayersCard(player, false); }

void setPlayerAvatarTouch(Node& node, const Value& player, Size size) {
  Node& area = node.add(make<Node>());
  area.setContentSize(size);
  onTap(area, [player] { openPersonDisplayWindow(player); },
        {.swallow = false,
         .scale = PressScale(),
         .limit = {5, 5},
         .limitAtEnd = true,
         .mustEndInside = false});
}

}  // namespace vyn
