#pragma once

#include <optional>

#include "base/models/model.h"

namespace vyn {

// Each may be drunk once a day, for energy. The better two take a cup that was bought or given.
struct TeaKind {
  enum { Free = 1, Normal, Special };

  int energy = 0;
  int price = 0, cups = 0, coins = 0;  // of a round for the guild: crystals, and what it brings

  static TeaKind of(int kind);
};

// How many pieces of this hero a member may wish for; 0 for a hero without any.
int piecesToWishFor(int heroTableID);

// The guild's tea talk: the player's cups, and the members' wishes for pieces of heroes. A wish is
// {item_id, current_num, need_num}.
class TeaTalk : public BaseModel {
 public:
  void onRegister() override;

  // -- Drinks, by their {type}

  void loadDrinkInfo(Done done);
  void buyDrink(const Value& params, Done done);
  void doDrink(const Value& params, Done done);
  // {num} normal cups become activity of the guild.
  void setExchangeDrink(const Value& params, Done done);

  int normal_drink_times = 0, special_drink_times = 0;  // cups that the player has
  int64_t normal_time = 0, special_time = 0;            // when the last ones came
  std::vector<int> drink_status;  // the kinds of which a round was bought today
  int daily_exchange = 0;
  // 1 for what was drunk today, and for all until they are loaded.
  int free_have_drink = 1, normal_have_drink = 1, special_have_drink = 1;
  int drink_times = 3;       // their sum
  std::string treat_player;  // who paid for the last drink

  // -- Wishes

  // With {is_self}, only the player's own.
  void getTeaTalkInfo(Done done = {}, const Value& params = {});
  void teaTalkRequest(const Value& params, Done done = {});  // {item_id}
  void teaTalkPresent(const Value& params, Done done = {});  // {player_id, item_id}: one piece
  void teaTalkConfirm(Done done = {});                       // takes what was wished for
  // Takes what the red mark depends on: the player's wish, and what was drunk if the reply has it.
  void teaTalkInitRed(const Value& reply);

  bool hasNews() const { return teaTalkFinish || free_have_drink == 0; }

  Value teaTalkSelfWishInfo = Value::record();
  Value::List teaTalkWishList;  // members with their wish_info, the unfulfilled ones first
  Value::List teaTalkGiftList;  // who has given to the player
  int teaTalkOnceFlay = 0;      // 1 once the player has wished today
  bool teaTalkFinish = false;   // the player's wish is fulfilled

 private:
  void followWish();
  void applyDrinkStatus(const Value& info);
  void applyWishes(const Value& reply);
  void applyWishList(const Value& reply);
};

}  // namespace vyn
