#pragma once

#include <optional>

#include "base/models/model.h"
#include "game/state/backpack/backpack.h"
#include "game/state/hero/hero.h"

namespace engine {
class Sprite;
}

namespace vyn {

// Making, changing, carrying and taking apart inscriptions, and what screens show of them. It
// changes no hero. `done` is called on success and on failure.
class Inscription : public BaseModel {
 public:
  // {inscript_id}, a row of the inscription table.
  void make(const Value& params, Done done = {});
  // {item_id, use_crystal}; the reply's item_id is on offer until it is saved or abandoned.
  void rebuild(const Value& params, Done done = {});
  void saveRedo(int old, int drawn, Done done = {});  // takes what is on offer
  void abandonRedo(const Value& params, Done done = {});
  // {partner_id, item_id}, and replace_item_id for the one that leaves the slot.
  void insert(const Value& params, Done done = {});
  void remove(const Value& params, Done done = {});   // {partner_id, item_id}
  void resolve(const Value& params, Done done = {});  // {item_id, resolve_num}
  void exchangeMaterials(const Value& params, Done done = {});

  // Turns the old cost items that the bag still has into materials, and tells the player.
  void handleExchangeMaterials();

  // -- What the bag has

  // Of one kind: the highest level first, then the newest.
  static std::vector<Backpack::Entry> getRedoItemsBaseOnType(int kind);
  static std::vector<int> getRedoItemsBaseOnLev(int level);
  // What could go into a hero's slot: first what adds to a suit that it has begun.
  static std::vector<Backpack::Entry> getInscriptionItemsBaseOnTypeAndLevel(int pos, int level,
                                                                            const Hero& hero);
  static std::map<int, bool> getSuitInfo(const Hero& hero) { return hero.getSuitInfo(); }

  // -- What screens show

  struct AttrText {
    std::string name = {};
    double value = 0;  // never below 0
    std::string suffix = {};
  };
  static AttrText getInscriptionAttrLabelText(int itemID);
  static AttrText getInscriptionSuitAttrLabelText(int suitID);
  // The node has icon_container, txt_lv, name_txt, desc_txt1 and desc_txt2.
  static void setInscriptionInfo(Node& node, int itemID);
  static void setTransparentBorder(Node& node, int itemID);
  static std::string levelName(int level);  // "" beyond the last

  // -- Materials: 19, 20 and 21 are money, all others are items

  static const std::string& materialPicture(int id);
  static Ref<Sprite> getMaterialIcon(int id);
  static int64_t getMaterialNumByID(int id);  // 0 for an item

  // The kind that the player last looked at.
  void setCurrentInscriptionType(int kind) { currentInscriptionType_ = kind; }
  std::optional<int> getCurrentInscriptionType() const { return currentInscriptionType_; }

 private:
  std::optional<int> currentInscriptionType_;
};

}  // namespace vyn
