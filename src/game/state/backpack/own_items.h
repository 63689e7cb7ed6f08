#pragma once

#include "base/requests/load_once.h"
#include "game/state/backpack/backpack.h"
#include "names/mid.h"

namespace vyn {

// The local player's bag, and the requests that use its items. It is a part of SelfPlayer. The bag
// changes only once the server has accepted a request.
//
// An amount of an item is {item_id, item_num}; several are a list `items`.
class OwnItems {
 public:
  explicit OwnItems(Object& player) : player_(player) {}

  Backpack& getBackpack() { return backpack_; }  // empty until it is loaded
  bool hasBackpack() const { return backpackOnce_.isLoaded(); }
  void loadBackpack(Done done = {}) { backpackOnce_.load(done); }
  void applyBackpack(const Value& reply);

  int backpack_sort_type = 0;  // the bag's window defines its values
  void saveFilterType(int sortType);

  // -- `done` is called only on success

  void sellItem(const Value& amount, Done done = {});
  void sellItems(const Value& params, Done done = {});
  void useMagicItems(const Value& params, Done done = {});  // for what the workshops need
  // From the materials of its recipe; one, unless item_num says more.
  void makeItem(const Value& amount, Done done = {});

  // -- `done` is called on success and on failure

  void useEnergyItem(const Value& amount, Done done = {});
  void useSkillPointItem(const Value& amount, Done done = {});

  void openActItem(const Value& params, Done done = {});  // one of item_id
  // Experience for the hero partner_id. The caller raises its level.
  void addPartnerExp(const Value& amount, Done done = {});
  void addPartnerExps(const Value& params, Done done = {});
  // Breakthrough: add_num stones of cost_item for the attribute attr_id, and the next stage.
  void breachStoneAdd(const Value& params, Done done = {});
  void breachStoneEvolve(const Value& params, Done done = {});
  void sellRunes(const std::vector<int>& runeIDs, Done done = {});

 private:
  // Sends the params, and spends the amount or the amounts that they name.
  void use(int mid, const Value& params, Done done);

  Object& player_;
  Backpack backpack_;
  LoadOnce backpackOnce_{player_, mid::LOAD_BACKPACK,
                         [this](const Value& reply) { applyBackpack(reply); }};
};

}  // namespace vyn
