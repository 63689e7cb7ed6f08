#include "base/names/constants.h"
#include "base/pictures/icon.h"
#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "engine/files/files.h"
#include "game/home/profile/avatars.h"
#include "game/state/player/avatar_table.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/window.h"
#include "names/EquipQuality.h"
#include "names/event.h"

// Where the player chooses a face and its frame.
namespace vyn {
namespace {

// In place of a colour, as the code of a face's border.
constexpr int awakenBorder = -1, specialBorder = -2;

void showAvatarPicture(Node& place, int row, int border) {
  const AvatarTable& table = *tables::avatar;
  const std::string own = format("images/avatars/%d.png", table.icon_(row));
  const Mask mask{"windows/common/avatar_mask.png"};
  IconSpec design{.picture = files().exists(own) ? own : "windows/common/common_avatar.png",
                  .mask = mask,
                  .fitsWidth = true,
                  .frame = avatarFrame({.color = border < 0 ? EquipQuality::ORANGE : border,
                                        .awake = border == awakenBorder})};
  if (table.isActive(row)) design.moving = {table.iconJson(row), AvatarWidth, mask};
  buildIcon(place, design);
}

void showFramePicture(Node& place, int row) {
  auto pathOf = [](int id) {
    return format("images/avatar_frames/%d.png", tables::avatar->icon_(id));
  };
  const std::string path =
      pathOf(files().exists(pathOf(row)) ? row : tables::misc->defaultAvatarFrameId);
  Sprite& frame = addPicture(place, path, {0.5f, 0.5f}, middleOf(place), -1);
  frame.setScale(place.contentSize().width / frame.contentSize().width);
}

std::string avatarTimeLeft(int64_t seconds) {
  constexpr std::pair<int64_t, const char*> units[] = {{OneDaySec, "AVATAR_LEFT_TIME_DAY"},
                                                       {3600, "AVATAR_LEFT_TIME_HOUR"},
                                                       {60, "AVATAR_LEFT_TIME_MINUTE"}};
  for (const auto& [unit, text] : units) {
    if (seconds >= unit) return tr(text, (seconds + unit - 1) / unit);
  }
  return tr("AVATAR_LEFT_TIME_SECOND", seconds);
}

// Heads a section of either list.
class AvatarTypeTitle : public BaseNode {
 public:
  static float height(bool hasTip) { return hasTip ? 78 : 54; }

  AvatarTypeTitle(const std::string& title, const std::string& tip) {
    loadRes("windows/playerwindow/touxiang_title");
    setTexts({{"touxiang_type_txt", title}, {"tip_text", tip}});
    const float outwards = (label("touxiang_type_txt")->contentSize().width - 120) / 2;
    node("left_hua")->setPosition(node("left_hua")->position() - Point{outwards, 0});
    node("right_hua")->setPosition(node("right_hua")->position() + Point{outwards, 0});
    if (!tip.empty()) contentView()->setPosition(contentView()->position() + Point{0, 12});
  }
};

// A list of sections. A tap puts an entry on, or explains it when it is locked.
class AvatarListWindow : public BaseWindow {
 protected:
  struct Entry {
    const char *title = nullptr, *tip = nullptr;  // of a section
    int row = 0, border = 0;
    bool isLocked = false;
    bool operator==(const Entry&) const = default;
  };
  virtual void gather() = 0;
  virtual Ref<BaseNode> makeCell(const Entry& entry) = 0;
  virtual bool isWorn(int row) const = 0;
  virtual void wear(int row, Done done) = 0;

  void addSection(const char* title, const char* tip, const AvatarSection& rows, int border = 0) {
    entries_.push_back({title, tip});
    for (int row : rows.owned) entries_.push_back({.row = row, .border = border});
    for (int row : rows.locked)
      entries_.push_back({.row = row, .border = border, .isLocked = true});
  }

  void rebuild() {
    entries_.clear();
    gather();
    list("list")->replaceRows(
        {.count = [this] { return entries_.size(); },
         .length =
             [this](size_t i) {
               return entries_[i].title ? AvatarTypeTitle::height(entries_[i].tip) : 116;
             },
         .fill = [this](size_t i, Ref<Node>) { return makeRow(entries_[i]); },
         .isTitle = [this](size_t i) { return entries_[i].title != nullptr; }});
  }

  ChangeAvatar& avatars_ = model<ChangeAvatar>();

 private:
  void willOpen(const Value&) override {
    listen(event::UPDATE_AVATAR_LIST, *this, [this](const Event&) { rebuild(); });
    rebuild();
  }

  void showState() override {
    const auto lastsForDays = [](const Entry& entry) {
      return !entry.isLocked && tables::avatar->getAvatarTime(entry.row) > 0;
    };
    // A purchase in a window above may have brought a VIP level, and with it a frame.
    const std::vector<Entry> before = std::exchange(entries_, {});
    gather();
    if (entries_ != before || std::ranges::any_of(entries_, lastsForDays)) rebuild();
  }

  void didOpen(const Value&) override { dispatchEvent(event::MAIN_SCENE_RIGHT_PULL); }

  Ref<Node> makeRow(const Entry& entry) {
    if (entry.title) return make<AvatarTypeTitle>(tr(entry.title), entry.tip ? tr(entry.tip) : "");
    const Ref<BaseNode> cell = makeCell(entry);
    cell->setName(std::to_string(entry.row));
    cell->setShown({{"lock", entry.isLocked}, {"worn", !entry.isLocked && isWorn(entry.row)}});
    onTap(*cell->node("container"), [this, entry] { choose(entry); },
          {.swallow = false, .scale = PressScale::to(0.95f), .limit = {unlimited, 20}});
    return cell;
  }

  void choose(const Entry& entry) {
    const AvatarTable& table = *tables::avatar;
    if (!entry.isLocked) {
      wear(entry.row, ifOk([this] {
             close();
             dispatchEvent(event::REFRESH_AVATAR);
           }));
    } else if (table.value1_(entry.row) == 0) {
      toast(table.description_(entry.row));
    } else if (table.avatar_type_(entry.row) == AvatarTable::Frame) {
      openWindow("avatar_detail_window", {{"ID", entry.row}, {"isFrame", true}});
    } else {
      openWindow("avatar_detail_window", {{"ID", entry.row}, {"color", entry.border}});
    }
  }

  std::vector<Entry> entries_;
};

}  // namespace

// "change_avatar": the faces, five in a row.
class ChangeAvatarWindow : public AvatarListWindow {
  void gather() override {
    const auto sections = avatarsOf(avatars_.owner());
    addSection("BASE_AVATAR", nullptr, sections[BaseAvatars], 1);
    addSection("HERO_AVATAR", "HERO_AVATAR_ALERT", sections[HeroAvatars], EquipQuality::PURPLE);
    addSection("AWAKEN_AVATAR", "AWAKEN_AVATAR_ALERT", sections[AwakenAvatars], awakenBorder);
    addSection("SPECIL_AVATAR", nullptr, sections[SpecialAvatars], specialBorder);
  }

  Ref<BaseNode> makeCell(const Entry& entry) override {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/playerwindow/avatar_item");
    showAvatarPicture(*cell->node("face"), entry.row, entry.border);
    if (entry.isLocked || entry.border != specialBorder) return cell;
    const std::optional<int64_t> left = avatars_.owner().secondsLeft(entry.row);
    if (left > 0) {
      cell->setTexts({{"time", avatarTimeLeft(*left)}});
    } else if (left) {
      // Deferred, since the list is just building this row.
      after(0, [this, row = entry.row] {
        avatars_.forget(row);
        rebuild();
      });
    }
    return cell;
  }

  bool isWorn(int row) const override {
    return tables::avatar->icon_(row) == selfPlayer().getMyCurrentAvatarID();
  }
  void wear(int row, Done done) override {
    avatars_.changeAvatar(tables::avatar->icon_(row), done);
  }
};
WINDOW(ChangeAvatarWindow)

// "change_avatar_frame": the frames, with their names.
class ChangeAvatarFrameWindow : public AvatarListWindow {
  void gather() override {
    const AvatarSection frames = framesOf(avatars_.owner());
    addSection("UNLOCK_AVATAR_FRAME", nullptr, {frames.owned, {}});
    addSection("LOCK_AVATAR_FRAME", nullptr, {{}, frames.locked});
  }

  Ref<BaseNode> makeCell(const Entry& entry) override {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/playerwindow/frame_item");
    showFramePicture(*cell->node("frame_icon"), entry.row);
    cell->setTexts({{"name_text", tables::avatar->name_(entry.row)},
                    {"desc_text", tables::avatar->description_(entry.row)}});
    return cell;
  }

  bool isWorn(int row) const override { return row == selfPlayer().avatarFrame; }
  void wear(int row, Done done) override { avatars_.editAvatarFrame(row, done); }
};
WINDOW(ChangeAvatarFrameWindow)

// "avatar_detail_window" sells the locked row `ID`: a face in the border `color`, or with `isFrame`
// a frame.
class AvatarDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const AvatarTable& table = *tables::avatar;
    const int row = params["ID"].toInt(), price = table.value2_(row);
    setTexts({{"name_txt", table.name_(row)},
              {"desc1_txt", table.description_(row)},
              {"price_txt", price},
              {"price_txt_1", table.value1_(row)},
              {"buy_button", tr(price > 0 ? "AVATAR_BUY" : "OK")}});
    if (table.getAvatarTime(row) > 0)
      setTexts({{"days", tr("AVATAR_LASTS", table.getAvatarTime(row))}});
    setShown({{"price_container", price > 0}});
    if (params["isFrame"]) {
      showFramePicture(*node("img_icon"), row);
    } else {
      showAvatarPicture(*node("img_icon"), row, params["color"].toInt());
    }
    onTap("buy_button", [this, row, price] {
      if (price > 0) return buy(row, price);
      close();
    });
  }

  void buy(int row, int price) {
    if (!checkFunds({{CRYSTAL_ICON, price}})) return;
    model<ChangeAvatar>().buyAvatar(row, ifOk([this] {
                                      dispatchEvent(event::UPDATE_AVATAR_LIST);
                                      close();
                                    }));
  }
};
WINDOW(AvatarDetailWindow)

}  // namespace vyn
