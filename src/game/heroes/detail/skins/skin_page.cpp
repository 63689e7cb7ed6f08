#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/item.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/portrait/live_card.h"
#include "game/heroes/detail/portrait/posing_figure.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/detail/skins/skin_use.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/skins/skin_mall_tables.h"
#include "game/state/hero/skins/skin_skill_red_mark.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_icon.h"
#include "names/DefaultImageType.h"
#include "names/FunctionID.h"
#include "names/SkinDynamicPosType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// A look of the hero, and how to get it.
struct SkinEntry : SkinData {
  int tempItem = 0;       // the same skin for a time
  int64_t timeStamp = 0;  // until when the hero has that
  int shopIndex = 0;      // its offer in the mall

  bool isOnTrial() const { return !isHave && timeStamp > 0; }
  bool isHeld() const { return isHave || timeStamp > 0; }
  // The item that makes it the hero's own, or lets it be tried on; 0 for none.
  int itemInBag() const {
    if (isHave) return 0;
    if (itemCount(skinItem)) return skinItem;
    return !isOnTrial() && itemCount(tempItem) ? tempItem : 0;
  }
};

std::vector<SkinEntry> skinEntriesOf(const Hero& hero) {
  const std::map<int, int> offers = tables::avartarMall->getItems();
  std::vector<SkinEntry> entries;
  for (const SkinData& look : hero.getSkinDatas()) {
    SkinEntry& entry = entries.emplace_back(SkinEntry{look});
    if (look.skinItem == 0) continue;
    entry.tempItem = hero.getTempSkinItemId(look.skinItem);
    entry.timeStamp = lookUp(hero.getTimeLimitSkins(), tables::item->skinModel(look.skinItem));
    for (int index = 1; offers.contains(index) && entry.shopIndex == 0; ++index) {
      if (offers.at(index) == look.skinItem) entry.shopIndex = index;
    }
  }
  return entries;
}

// A hero has two choices among its looks: the one that it is seen in, and the skin whose skill it
// has.
class SkinPage : public HeroPage {
 public:
  explicit SkinPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/skins", HeroPart::Skins) {}

 private:
  void build() override {
    preview_ = PosingFigure::addTo(*node("skin_model_container"), 0.5f);
    list("skin_list")->setDragThreshold(10);
    onTap("btn_skin_live", [this] {
      toggleLiveCard(screen_, chosen().modelID, [this] {
        screen_.refresh(HeroPart::Portrait);
        showChosen();
      });
    });
    onTap("skin_skill_icon", [this] { chooseSkill(); });
  }

  void refresh(unsigned) override {
    skins_ = skinEntriesOf(hero());
    skinIllusionEquip_ = entryInUse();
    const int tried = screen_.trySkinModelID();
    if (tried == 0 || skinSelect_ >= skins_.size()) skinSelect_ = skinIllusionEquip_;
    if (skins_.empty()) return;
    showChosen();
    if (tried == 0) list("skin_list")->scrollToEntry(std::max<size_t>(skinSelect_, 2) - 2);
    showSkill();
  }

  const SkinEntry& chosen() const { return skins_.at(skinSelect_); }

  // A hero that has never chosen, or whose look is gone, is seen in the last one that fits.
  size_t entryInUse() const {
    const int look = hero().getIllusionSkinId();
    size_t found = 0;
    for (size_t index = 0; index < skins_.size() && look != 0; ++index) {
      const SkinEntry& entry = skins_[index];
      if (look == 1 ? entry.isAwaken : entry.isHeld() && entry.modelID == hero().getModelID()) {
        found = index;
      }
    }
    return found;
  }

  void choose(size_t index) {
    if (index == skinSelect_) return;
    skinSelect_ = index;
    screen_.trySkin(index == skinIllusionEquip_ ? 0 : chosen().modelID);
    showChosen();
  }

  void showChosen() {
    list("skin_list")->show(skins_, [this](LayoutHost& cell, const SkinEntry& entry, size_t index) {
      fillCell(cell, entry, index);
    });
    const SkinEntry& entry = chosen();
    preview_->show(screen_.hero(), entry.modelID);
    node("skin_avatar")->removeAllChildren();
    setAvatarBorderNewUI(hero().getTableID(), *node("skin_avatar"), {.modelId = entry.modelID});

    const bool moves = isShowDynamicCard(hero(), entry.modelID);
    setShown({{"bg_skin_live", entry.isHave && hasLiveSwitch(entry.modelID)},
              {"icon_on", moves},
              {"icon_off", !moves},
              {"trial", entry.isOnTrial()}});
    label("txt_btn_skin_live")->setText(moves ? "ON" : "OFF");
    countdown("text_skin_last_time", entry.timeStamp,
              {.format = [](int64_t left) { return timeFormatAsHMS(static_cast<double>(left)); }});
    showAction();
  }

  void fillCell(LayoutHost& cell, const SkinEntry& entry, size_t index) {
    const bool isSkin = entry.skinItem != 0;
    cell.setTexts({{"txt_type", tr(entry.isAwaken    ? "AVARTAR_STATE_BREAKUP"
                                   : !isSkin         ? "AVARTAR_STATE_NOMAL"
                                   : entry.shopIndex ? "AVARTAR_STATE_MALL"
                                                     : "AVARTAR_STATE_ACTIVE")},
                   {"txt_name", isSkin ? tables::item->name(entry.skinItem)
                                       : tr(entry.isAwaken ? "AWAKEN_TEXT" : "NORMAL_TEXT")}});
    cell.node("card")->addChild(cardOf(entry));
    cell.setShown({{"select", index == skinSelect_},
                   {"bg_select", index == skinIllusionEquip_},
                   {"bg_skill", entry.skinSkillID > 0},
                   {"bg_skin_time", entry.isOnTrial()},
                   {"red_point", entry.itemInBag() != 0}});
    if (!entry.isHeld()) GrayNode(*cell.node("container"));
    cell.onTap(cell, [this, index] { choose(index); }, {.scale = PressScale()});
  }

  Ref<Node> cardOf(const SkinEntry& entry) const {
    const int look = entry.modelID;
    Ref<Node> card;
    if (entry.isHave && isShowDynamicCard(hero(), look)) {
      const SkinDynamicTable& table = *tables::skinDynamic;
      card = make<EffectLoader>(table.path(look), EffectLoader::SmallCard,
                                table.oldSmallCardScale(look),
                                table.pos(look, SkinDynamicPosType::PERSON_DISPLAY));
    } else {
      card = make<SpriteLoader>(
          tables::model->smallCard(look), DefaultImageType::SMALL_CARD,
          SpriteLoader::Settings{.mask = {"images/dynamic_card_small_old.png", true}});
    }
    card->setAnchor(0, 0);
    return card;
  }

  // -- The look

  void showAction() {
    const SkinEntry entry = chosen();
    // What was bought during a trial can be unpacked at once, also while it is worn.
    const int packed = entry.itemInBag();
    const bool isInUse = skinSelect_ == skinIllusionEquip_ && packed == 0;
    setShown({{"btn_skin2", !isInUse}, {"txt_skin_is_equipping", isInUse}});
    auto offer = [this](const char* caption, std::function<void()> action = {}) {
      button("btn_skin2")->setTitle(tr(caption));
      button("btn_skin2")->setEnabled(action != nullptr);
      onTap("btn_skin2", std::move(action));
    };
    if (packed != 0) {
      offer("AVARTAR_POSE_ACTIVATION", [this, packed] { activate(packed); });
    } else if (entry.isHeld()) {
      const int item = entry.skinItem == 0 ? entry.isAwaken
                       : entry.isHave      ? entry.skinItem
                                           : entry.tempItem;
      offer("AVARTAR_POSE_APPLY", [this, item] { applyLook(item); });
    } else if (entry.isAwaken) {
      offer("AVARTAR_POSE_BREAKUP");
    } else if (entry.shopIndex != 0) {
      offer("AVARTAR_POSE_PAY", [entry] { openSkinShop(entry.shopIndex); });
    } else {
      offer("AVARTAR_POSE_CHANEL_ACTIVITY");
    }
  }

  void applyLook(int item) {
    Ask(selfPlayer(), mid::USE_ILLUSION_SKIN_ITEM,
        {{"partner_id", hero().getHeroID()}, {"item_id", item}})
        .onOk([hero = screen_.hero()](const Value& reply) {
          hero->setIllusionSkinId(reply["illusion_skin_id"].toInt(hero->getIllusionSkinId()));
          ifShown(hero, [](HeroMainWindow& screen) { screen.lookChanged(); });
          if (WindowManager::get().isWindowOpen("hero_list"))
            dispatchEvent(event::HERO_LIST_REFRESH);
        });
  }

  void activate(int item) {
    const Ref<Hero> hero = screen_.hero();
    useSkin(hero, item, doneIfOk(selfPlayer(), [hero] {
              ifShown(hero, [](HeroMainWindow& screen) {
                screen.refresh(HeroPart::Skins | HeroPart::Skills);
              });
            }));
  }

  static void openSkinShop(int offer) {
    if (requireFunction(FunctionID::ID_SHOP) && requireFunction(FunctionID::ID_SKIN_SHOP)) {
      openFeature("skin_shop_detail_window", {{"id", offer}});
    }
  }

  // -- The skill

  // The one that is worn comes first.
  Value::List skillChoices() const {
    Value::List choices;
    for (int position = 0; const SkinEntry& entry : skins_) {
      ++position;
      if (entry.skinItem == 0 || entry.skinSkillID <= 0) continue;
      const bool isWorn = hero().getSkinId() == tables::item->skinModel(entry.skinItem);
      if (!isWorn && !entry.isHeld()) continue;
      const Value choice{{"is_equip", isWorn},
                         {"item_id", entry.skinItem},
                         {"skill_id", entry.skinSkillID},
                         {"idx", position},
                         {"isHasTemp", entry.isOnTrial()}};
      choices.insert(isWorn ? choices.begin() : choices.end(), choice);
    }
    return choices;
  }

  void showSkill() {
    const Value::List choices = skillChoices();
    const bool isWorn = !choices.empty() && choices[0]["is_equip"];
    const std::optional<int> mark = db::record<SkinSkillRedMark>().getSkinSkillRedMark(
        selfPlayer().playerID, hero().getHeroID());
    setShown({{"skin_skill_pos", isWorn},
              {"txt_skin_skill_null", !isWorn},
              {"skin_skill_red_point", mark.value_or(0) != 0}});
    node("skin_skill_item")->removeAllChildren();
    if (!isWorn) {
      return label("txt_skin_skill_null")
          ->setText(
              tr(choices.empty() ? "AVARTAR_POSE_NOTOWN_EQUIP" : "AVARTAR_POSE_HAVENT_EQUIP"));
    }
    const int item = choices[0]["item_id"].toInt();
    setItemBorder(*node("skin_skill_item"), item);
    label("txt_skin_skill_name")->setText(tables::item->name(item));

    ListView& intro = *node<ListView>("skin_skill_intro");
    const Ref<Label> words =
        createLabel(skillText(choices[0]["skill_id"].toInt(), hero().getLevel()), "fine");
    words->setContentSize({intro.contentSize().width, 0});
    intro.clear();
    intro.push(words);
  }

  void chooseSkill() {
    if (node("skin_skill_red_point")->visible()) {
      db::record<SkinSkillRedMark>().updateSkinSkillRedMark(selfPlayer().playerID,
                                                            hero().getHeroID(), 0);
      showSkill();
    }
    const Value::List choices = skillChoices();
    if (choices.empty()) return toast(tr("AVARTAR_POSE_SKILL_UNFOUND"));
    auto changed = [this] {
      screen_.refresh(HeroPart::Growth | HeroPart::Skins | HeroPart::Portrait | HeroPart::Figure);
    };
    screen_.openWindow("skin_skill_select",
                       {{"items", choices}, {"hero", &hero()}, {"callback", changed}});
  }

  std::vector<SkinEntry> skins_;
  size_t skinSelect_ = 0, skinIllusionEquip_ = 0;  // the one looked at, and the one in use
  Ref<PosingFigure> preview_;
};

}  // namespace

Ref<HeroPage> makeSkinPage(HeroMainWindow& screen) { return make<SkinPage>(screen); }

}  // namespace vyn
