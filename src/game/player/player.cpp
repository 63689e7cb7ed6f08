#include "game/player/player.h"

namespace vyn {

void Player::onRegister() {
  registerEvent(event::PLAYER_INFO, [this](const Event& event) { onPlayerInfo(event.params()); });
}

void Player::populate(const Value& record) {
  playerID = record["player_id"].integer();
  playerName = record["player_name"].text();
  lev = static_cast<int>(record["lev"].integer());
}

void Player::load(Done done, int64_t playerID) {
  ask(mid::LOAD_PLAYER_INFO, {{"player_id", playerID}}).then(done);
}

// One that doesn't know yet who it is takes the first record that comes.
bool Player::isSomebodyElse(const Value& playerID) const {
  return this->playerID != 0 && this->playerID != playerID.integer();
}

void Player::onPlayerInfo(const Value& record) {
  if (!isSomebodyElse(record["player_id"])) populate(record);
}

}  // namespace vyn
