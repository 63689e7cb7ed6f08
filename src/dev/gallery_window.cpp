#include "dev/gallery_window.h"

#include "base/pictures/placing.h"
#include "base/pictures/radar_chart.h"
#include "base/pictures/rank_label.h"
#include "base/pictures/star_row.h"
#include "base/widgets/chosen_tab.h"
#include "game/modes/treasure/treasure_item.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_card.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/spirit_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/speech/chat_bubble.h"
#include "names/TreasureProductType.h"

namespace vyn {
namespace {

// Sets things side by side in rows, with a few words under each.
class Sheet {
 public:
  explicit Sheet(Node& page) : page_(page), top_(page.contentSize().height) {}

  Node& place(std::string_view words, Size size = {90, 90}) {
    if (left_ + size.width > page_.contentSize().width) nextRow();
    Node& thing = page_.add(make<Node>());
    thing.setContentSize(size);
    thing.setPosition(left_, top_ - size.height);
    Label& label = page_.add(make<Label>(words, 14));
    label.setTextColor({110, 84, 66, 255});
    label.setAnchor(0.5f, 1);
    label.setPosition(left_ + size.width / 2, top_ - size.height - 5);
    left_ += size.width + gap;
    height_ = std::max(height_, size.height);
    return thing;
  }
  void nextRow() {
    top_ -= height_ + 28;
    left_ = height_ = 0;
  }

 private:
  static constexpr float gap = 16;
  Node& page_;
  float top_, left_ = 0, height_ = 0;
};

void showItems(Sheet& sheet) {
  for (int quality = 1; quality <= 6; ++quality) {
    setItemBorder(sheet.place("quality " + std::to_string(quality)), 50010010 + quality,
                  {.num = quality * quality * quality});
  }
  setItemBorder(sheet.place("piece"), 50020001, {.num = 30});
  setItemBorder(sheet.place("egg piece"), 50021001, {.num = 8});
  setItemBorder(sheet.place("grey"), 50010015, {.gray = true});
  setItemBorder(sheet.place("super"), 50010026, {.superLev = 12});
  setItemBorder(sheet.place("element"), 50060005);
  sheet.nextRow();
  for (int quality : {3, 4, 5})
    setItemBorder(sheet.place("glow"), 50010030 + quality, {.effect = true});
  for (int id : {1, 2, int{MANA_ICON}, int{CRYSTAL_ICON}, int{BLANK_ICON}}) {
    setItemBorder(sheet.place("money " + std::to_string(id)), id, {.num = 1234567});
  }
  setItemBorder(sheet.place("moving face"), 110006002);
  setItemBorder(sheet.place("unknown"), 99999999);
  setItemBorder(sheet.place("plain"), 50010043, {.num = 5, .hideBg = true});
  sheet.nextRow();
  setSpecialItemBorder(sheet.place("older slot"), 50010056, {.superLev = 8});
  setSpecialItemBorderNewUI(sheet.place("slot"), 50010056, {.superLev = 8, .num = 3});
  setSpecialItemBorderNewUI(sheet.place("empty slot"), 50010056, {.gray = true});
  for (int quality : {2, 4, 6})
    setSpriteBorder(sheet.place("skill"), "images/icon/skill_icon/fireball.png",
                    {.quality = quality, .skillStyle = quality > 2});
  setSpriteBorder(sheet.place("no frame"), "images/icon/skill_icon/ice.png");
  setItemBorder(sheet.place("small", {54, 54}), 50010014, {.num = 99});
  setItemBorder(sheet.place("small", {54, 54}), 50020003, {.num = 12345});
  sheet.nextRow();
  for (int slot = 1; slot <= 6; ++slot) {
    setHunqiBorder(sheet.place("spirit " + std::to_string(slot)),
                   {.item = {{"table_id", 50061000 + slot + slot % 3 * 10},
                             {"lev", slot * 3},
                             {"is_lock", slot % 2}}});
  }
  setHunqiBorder(sheet.place("no ground"), {.tableID = 50061012, .noBorder = true});
}

Ref<Hero> hero(int tableID, int color, int star, Value more = {}) {
  Value record{{"table_id", tableID}, {"color", color}, {"star", star}, {"lev", color * 6}};
  for (const auto& [name, value] : more.fields()) record.set(name, value);
  Ref<Hero> hero = make<Hero>();
  hero->populate(record);
  return hero;
}

Ref<Pet> pet(int tableID, int color, int star) {
  Ref<Pet> pet = make<Pet>();
  pet->populate({{"table_id", tableID}, {"color", color}, {"star", star}});
  return pet;
}

// The same hero in one look after the other.
void showHeroes(Sheet& sheet, void (*draw)(const Unit&, Node&, const HeroIcon&)) {
  for (int color : {1, 6, 9, 15}) {
    draw(*hero(10001000 + color, color, 1 + color / 3),
         sheet.place("colour " + std::to_string(color)), {});
  }
  draw(*hero(10001010, 11, 5, {{"inscript_items", Value::list({50016701, 50016702, 50016703})}}),
       sheet.place("suit"), {});
  draw(*hero(11001001, 8, 3), sheet.place("awakened"), {});
  draw(*hero(9001001, 12, 7), sheet.place("super"), {});
  draw(
      *hero(10001001, 3, 2, {{"current_skin_id", 10002101}, {"skin_ids", Value::list({10002101})}}),
      sheet.place("skin"), {});
  draw(*hero(10001001, 13, 4, {{"element_equips", Value::list({5})}}), sheet.place("own core"), {});
  draw(*hero(10001007, 8, 3, {{"house_table_id", 2}}), sheet.place("villa"), {.gray = true});
  draw(*hero(10001005, 10, 2), sheet.place(""), {.showName = true, .glow = true});
  sheet.nextRow();
}

void showHeroes(Sheet& sheet) {
  showHeroes(sheet, setAvatarBorder);
  showHeroes(sheet, setAvatarBorderNewUI);
  for (int color : {2, 5, 14}) {
    setAvatarBorderWithLevelAndHp(*hero(10001011, color, 3), sheet.place("level"));
    setAvatarBorderWithLevelAndHpNewUI(*hero(10001012, color, 3), sheet.place("level"));
  }
  setTeamBorder("3", sheet.place("team"));
  justSetAvatar(10001015, sheet.place("face"));
  justSetAvatarBorderAndStar(sheet.place("frame"), 7, 4);
  setPetAvatar(sheet.place(""), pet(10003001, 4, 3));
  setPetAvatarNewUI(sheet.place(""), pet(10003002, 9, 5),
                    {.hideName = true, .enlarge = true, .namePlate = true});
  sheet.nextRow();
  setNameLabel(sheet.place("name", {220, 40}), *hero(10001007, 11, 2));
  setTeam(sheet.place("a team", {630, 90}),
          {hero(10001009, 12, 5), hero(10001002, 9, 4), hero(10001008, 10, 4)},
          pet(10003003, 7, 2));
}

// As lists of heroes show them.
void addListCard(Node& place, const Hero& hero) {
  Ref<Node> card = make<Node>();
  card->setContentSize({172, 252});
  displaySpriteOnContainer(getNewSmallCard(hero), *card);
  displaySpriteOnContainer(getSmallCardBorder(hero), *card);
  auto stand = [&](const Ref<Node>& node, float x, float y) {
    node->setAnchor(0.5f, 0.5f);
    node->setPosition(x, y);
    card->addChild(node);
  };
  stand(createHeroStars(hero), 86, 26);
  stand(getHeroAttrIcon(hero.getTableID()), 28, 224);
  displaySpriteOnContainer(card, place);
}

void showCards(Sheet& sheet) {
  auto large = [&](const char* words, const Ref<Node>& card) {
    displaySpriteOnContainer(card, sheet.place(words, {235, 360}));
  };
  large("still", getHeroCard(*hero(10001003, 9, 4)));
  large("moving, married", getNewHeroCard(*hero(10001001, 14, 5,
                                                {{"unlocked_dynamic_card", "10001001"},
                                                 {"dynamic_card_state", "1"},
                                                 {"is_married", 1}}),
                                          {.showLive = true}));
  large("pet", getPetCard(*pet(10003001, 4, 2)));
  for (bool isPet : {false, true}) {
    Node& slot = sheet.place("slot", isPet ? Size{130, 240} : Size{110, 200});
    Node& card = slot.add(make<Node>());
    card.setName("card");
    card.setContentSize(slot.contentSize());
    if (isPet) {
      setPetAvatarCard(*pet(10003002, 6, 3), slot);
    } else {
      setAvatarCard(*hero(10001016, 12, 5), slot);
    }
  }
  addListCard(sheet.place("list", {137, 200}), *hero(10001008, 11, 5));
}

void showPlayers(Sheet& sheet) {
  for (int frame = 1; frame <= 5; ++frame) {
    setPlayerAvatar(sheet.place("frame " + std::to_string(frame)),
                    {.avatarId = 10001000 + frame,
                     .avatarFrameId = 120001000 + frame,
                     .level = 9 * frame,
                     .showLevel = true,
                     .isNew = frame > 3});
  }
  setPlayerAvatar(sheet.place("offline"), {.avatarId = 10001009, .isGray = true});
  setPlayerAvatar(sheet.place("moving"),
                  {.avatarId = 110006002, .level = 60, .conquerLev = 12, .conquerLoopID = 3});
  setPlayerAvatar(sheet.place("usual"), {});
  setAvatarClip(sheet.place("round face"), 10001011);
  sheet.nextRow();
  setLev(sheet.place("level", {52, 52}), {.lev = 42});
  for (int loop = 1; loop <= 5; ++loop)
    setLev(sheet.place("loop " + std::to_string(loop), {52, 52}),
           {.conquerLev = 11 * loop, .loopID = loop});
  for (int rank : {1, 2, 3, 4, 27}) {
    Node& place = sheet.place("rank", {64, 70});
    Node& middle = place.add(make<Node>());
    middle.setPosition(middleOf(place));
    setRankLabel(middle, rank, "middle");
  }
  sheet.nextRow();
  for (int title = 1; title <= 4; ++title)
    setPlayerTitle(sheet.place("title", {220, 64}), title, title == 3 ? 2 : 0);
  sheet.nextRow();
  for (int bubble = 10001; bubble <= 10004; ++bubble) {
    Node& place = sheet.place("bubble", {240, 92});
    Node& words = place.add(make<Node>());
    words.setContentSize({150, 36});
    words.setPosition(45, 30);
    setBubble(words, bubble);
  }
}

void showFrames(Sheet& sheet) {
  auto show = [&](const std::string& words, const HeroRank& rank) {
    displaySpriteOnContainer(getAvatarBorder(rank), sheet.place(words, {64, 64}));
  };
  for (int color = 0; color <= 16; ++color) show(std::to_string(color), {.color = color});
  for (int suit = 1; suit <= 3; ++suit) show("suit", {.suit = suit});
  for (int color : {2, 8, 16}) show("awake", {.color = color, .awake = true});
  for (int color : {2, 8, 16}) show("twice", {.color = color, .awakeTwice = true});
  show("super", {.isSuper = true});
  sheet.nextRow();

  for (int count : {1, 3, 5}) setItemStarOnTop(sheet.place("on top", {110, 40}), count);
  for (int count : {0, 2, 3}) addCampaignStar(sheet.place("stage", {98, 40}), count);
  sheet.nextRow();

  auto chart = [&](const char* words, const std::vector<double>& values) {
    Node& place = sheet.place(words, {240, 240});
    displaySpriteOnContainer(make<Sprite>("images/battle/pet_back.png"), place);
    Node& shape = place.add(make<Node>());
    drawColorPentagon(shape, {.values = values});
  };
  chart("all 100", {100, 100, 100, 100, 100, 100});
  chart("a hero", {90, 40, 65, 80, 55, 30});
}

void showRewards(Sheet& sheet) {
  const ItemLook look{.color = {110, 84, 66, 255}, .fontSize = 22};
  for (int gift : {1, 8, 15}) {
    const Ref<Node> row = getItemsWithNum(getFormatItemsByGiftId(gift), 150, look);
    sheet.place("gift", {900, 50}).addChild(row);
    sheet.nextRow();
  }
  for (int product = TreasureProductType::BLUE_STAR; product <= TreasureProductType::STONE;
       ++product) {
    const Reward found = getTreasureItem(product, 100000);
    sheet.place("treasure", {200, 50}).addChild(getItemWithNumBorder(found, look));
  }
}

struct Page {
  const char* name;
  void (*show)(Sheet& sheet);
};
constexpr Page pages[] = {{"Items", showItems},   {"Heroes", showHeroes},
                          {"Cards", showCards},   {"Players", showPlayers},
                          {"Frames", showFrames}, {"Rewards", showRewards}};

}  // namespace

void GalleryWindow::willOpen(const Value& params) {
  show(
      static_cast<size_t>(std::clamp<int64_t>(params["page"].integer(1), 1, std::size(pages)) - 1));
}

void GalleryWindow::show(size_t page) {
  Ref<Node> tabs = node("tabs"), sheet = node("page");
  tabs->removeAllChildren();
  sheet->removeAllChildren();
  for (size_t i = 0; i < std::size(pages); ++i) {
    Button& tab = tabs->add(make<Button>("images/ui/tab-normal.png", "images/ui/tab-selected.png"));
    tab.setSlice(24, 24, 24, 24);
    tab.setContentSize({130, 50});
    tab.setAnchor(0, 0);
    tab.setPosition(static_cast<float>(i) * 138, 0);
    tab.setTitle(pages[i].name);
    showChosen(tab, i == page);
    onTap(tab, [this, i] { show(i); });
  }
  Sheet things(*sheet);
  pages[page].show(things);
}

WINDOW(GalleryWindow)

}  // namespace vyn
