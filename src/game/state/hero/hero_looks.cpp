#include <algorithm>

#include "base/data/lists.h"
#include "base/models/on_login.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/self_player.h"
#include "names/CardStatus.h"
#include "names/SKILL_INDEX.h"
#include "names/mid.h"

// A hero's models, skins and cards.
namespace vyn {
namespace {

constexpr int neverExpires = -1;  // in place of the time at which a skin expires

// The looks that a hero can have besides its skins.
constexpr int noChoice = -1, beforeAwaking = 0, asItIs = 1;

// Removes temporary skins when they expire, but never in the middle of a fight.
class SkinExpiry : public BaseModel {
 public:
  void onRegister() override {
    scheduler().repeat(5, *this, [](double) {
      if (director().runningSceneName() != "MainScene") return;
      const int64_t now = serverTime().getServerTime();
      for (const Ref<Hero>& hero : selfPlayer().getHeros()) hero->expireSkins(now);
    });
  }
};
MODEL(SkinExpiry)

const OnLogin watchSkins{[](const Value&) { model<SkinExpiry>(); }};

}  // namespace

int Hero::getModelID() const {
  switch (illusionSkinId_) {
    case noChoice:
      return getOldModelID();
    case beforeAwaking:
      return tables::hero->modelID(getFirstTableID());
    case asItIs:
      return tables::hero->modelID(tableID_);
    default:
      return illusionSkinId_;
  }
}

int Hero::getOldModelID() const { return isSkinOn() ? skinId_ : tables::hero->modelID(tableID_); }

const std::string& Hero::getCard() const { return tables::model->card(getModelID()); }

const std::string& Hero::getSmallCard() const { return tables::model->smallCard(getModelID()); }

// -- Skins

void Hero::setSkinInfo(int skinId, const Value& skinIds, std::optional<int> illusionSkinId) {
  skinId_ = skinId;
  if (illusionSkinId) illusionSkinId_ = *illusionSkinId;
  if (!skinIds.empty()) apartSkinIds(skinIds);
}

// A list contains permanent skins; a record maps each skin to the time at which it expires.
void Hero::apartSkinIds(const Value& skinIds) {
  skinIds_ = skinIds.integers();
  timeLimitSkins.clear();
  for (const auto& [id, until] : skinIds.fields()) {
    int skin = 0;
    update(skin, Value(id));
    if (until.integer() == neverExpires) {
      skinIds_.push_back(skin);
    } else {
      timeLimitSkins[skin] = until.integer();
    }
  }
}

Value Hero::mergeSkinIds() const {
  Value skins = Value::record();
  for (int skin : skinIds_) skins.set(std::to_string(skin), neverExpires);
  return skins;
}

void Hero::expireSkins(int64_t now) {
  for (auto& [skin, until] : timeLimitSkins) {
    if (until <= 0 || until >= now) continue;
    until = 0;
    if (skin == skinId_) {
      setSkinInfo(0);
      Ask(selfPlayer(), mid::SKIN_CANCEL, {{"partner_id", heroID_}});
    }
    if (skin != illusionSkinId_) continue;
    const int plain = isAwaken() ? asItIs : beforeAwaking;
    Ask(selfPlayer(), mid::USE_ILLUSION_SKIN_ITEM, {{"partner_id", heroID_}, {"item_id", plain}})
        .onOk([self = Ref<Hero>(this), plain](const Value&) { self->illusionSkinId_ = plain; });
  }
}

std::vector<SkinData> Hero::getSkinDatas() const {
  const HeroTable& table = *tables::hero;
  const int first = getFirstTableID(), awakened = table.afterAwaken(first);
  std::vector<SkinData> cards;
  if (first > 0) cards.push_back({table.modelID(first), CardStatus::NORMAL_CARD, isCollected_});
  if (awakened > 0 && table.isCanAwaken(first) == 1) {
    cards.push_back({.modelID = table.modelID(awakened),
                     .cardState = CardStatus::AWAKE_CARD,
                     .isHave = isAwaken(),
                     .isAwaken = true,
                     .skinSkillID = table.getSkill(awakened, SKILL_INDEX::Awake)});
  }
  for (int item : table.skinItem(first)) {
    if (item <= 0 || tables::item->skinLastTime(item) > 0) continue;
    const int modelID = tables::skinSkill->getModelID(item);
    const bool isHave = isInTable(skinIds_, modelID);
    if (!isHave && isInTable(table.skinHide(tableID_), item)) continue;
    cards.push_back({.modelID = modelID,
                     .cardState = CardStatus::SKIN_CARD,
                     .isHave = isHave,
                     .skinItem = item,
                     .skinSkillID = tables::skinSkill->getSkillID(item)});
  }
  return cards;
}

int Hero::getTempSkinItemId(int skinItem) const {
  const ItemTable& items = *tables::item;
  for (int item : tables::hero->skinItem(getFirstTableID())) {
    if (items.skinLastTime(item) > 0 && items.skinModel(item) == items.skinModel(skinItem)) {
      return item;
    }
  }
  return 0;
}

// -- Animated cards

std::optional<int> Hero::getDynamicCardState(int modelID) const {
  auto card = std::ranges::find(unlockedDynamicCards, modelID);
  if (card == unlockedDynamicCards.end()) return {};
  return nth(dynamicCardState, static_cast<int>(card - unlockedDynamicCards.begin()) + 1);
}

void Hero::unlockDynamicCard(int modelID, const Done& done) {
  Ask(selfPlayer(), mid::UNLOCK_DYNAMIC_CARD, {{"model_id", modelID}, {"partner_id", heroID_}})
      .spend(tables::misc->getValue("dymisic_item").toInt(),
             tables::skinDynamic->num(modelID).value_or(0))
      .onOk([self = Ref<Hero>(this)](const Value& reply) { self->readDynamicCards(reply); })
      .then(done.onlyOk());
}

void Hero::changeDynamicCardState(int modelID, const Done& done) {
  const std::optional<int> state = getDynamicCardState(modelID);
  if (!state) return;
  const int shown = 1 - *state;
  Ask(selfPlayer(), mid::SHOW_DYNAMIC_CARD,
      {{"model_id", modelID}, {"partner_id", heroID_}, {"is_show", shown}})
      .onOk([self = Ref<Hero>(this), modelID, shown](const Value&) {
        const std::vector<int>& cards = self->unlockedDynamicCards;
        self->dynamicCardState.resize(cards.size());
        for (size_t i = 0; i < cards.size(); ++i) {
          if (cards[i] == modelID) self->dynamicCardState[i] = shown;
        }
      })
      .then(done.onlyOk());
}

}  // namespace vyn
