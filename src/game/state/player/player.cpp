#include "game/state/player/player.h"

#include <algorithm>

#include "base/look_up.h"
#include "base/text/text.h"
#include "game/state/progress/story_data.h"
#include "names/FormationType.h"
#include "names/GuideStoryType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(OtherPlayers)

void Player::onRegister() {
  registerEvent(event::HEROS, [this](const Event& event) {
    if (!isSomebodyElse(event["userdata"]["player_id"])) {
      takeHeros(event.params(), event["userdata"]);
    }
  });
  registerEvent(event::PLAYER_INFO, [this](const Event& event) { onPlayerInfo(event.params()); });
  registerEvent(event::LOAD_BATTLE_FORMATION, [this](const Event& event) {
    onLoadBattleFormation(event.params(), event["userdata"]);
  });
}

void Player::populate(const Value& record) {
  playerID = record["player_id"].integer();
  playerName = record["player_name"].text();
  lev = record["lev"].toInt();
}

void Player::load(Done done, int64_t playerID) {
  ask(mid::LOAD_PLAYER_INFO, {{"player_id", playerID}}).then(done);
}

void Player::onPlayerInfo(const Value& record) {
  if (!isSomebodyElse(record["player_id"])) populate(record);
}

// One that doesn't know yet who it is takes the first record that comes.
bool Player::isSomebodyElse(const Value& playerID) const {
  return this->playerID != 0 && this->playerID != playerID.integer();
}

// -- Heroes

void Player::loadHeros(const Value& params, Done done) {
  const Value target = params.has("player_id") ? params["player_id"] : Value(playerID);
  const bool isOwn = !isSomebodyElse(target);
  if (isOwn && herosLoaded_) return done();
  const Value whose{{"player_id", target}};
  ask(mid::LOAD_HEROS, params)
      .userdata(whose)
      .onOk([this, isOwn, whose](const Value& reply) {
        // Most have taken them already, with the event. Some listen to none.
        if (isOwn && !herosLoaded_) takeHeros(reply, whose);
      })
      .then(done);
}

void Player::takeHeros(const Value& reply, const Value& whose) {
  const std::vector<Ref<Hero>> before = std::exchange(heros_, {});
  for (const Value& record : reply["heros"]) {
    Ref<Hero> hero = Hero::from(record);
    // An open window may hold the one from before.
    for (const Ref<Hero>& held : before) {
      if (held->getHeroID() != hero->getHeroID() || held->getTableID() != hero->getTableID())
        continue;
      hero = held;
      hero->populate(record);
    }
    hero->setPlayerID(playerID);
    hero->setConquerSchoolLev(whose["conquer_lev"].toInt());
    heros_.push_back(hero);
  }
  sortType = reply["sort_type"].toInt();
  herosLoaded_ = true;
}

void Player::sortHeros(HeroOrder order) { std::ranges::sort(heros_, order); }

Ref<Hero> Player::getHeroByID(int64_t heroID) const {
  for (const Ref<Hero>& hero : heros_) {
    if (hero->getHeroID() == heroID) return hero;
  }
  return {};
}

std::vector<Ref<Hero>> Player::getHerosByIDs(const std::vector<int>& ids) const {
  std::vector<Ref<Hero>> heroes;
  for (auto id = ids.begin(); id != ids.end(); ++id) {
    const bool comesAgain = std::find(id + 1, ids.end(), *id) != ids.end();
    heroes.push_back(comesAgain ? Ref<Hero>() : getHeroByID(*id));
  }
  return heroes;
}

// -- Teams

void Player::loadBattleFormation(int type, int num, Done done, std::optional<int64_t> player) {
  const int64_t whose = player.value_or(playerID);
  if (whose == playerID && formations_.contains({type, whose})) return done();
  ask(mid::LOAD_BATTLE_FORMATION, {{"type", type}, {"num", num}, {"player_id", whose}})
      .userdata({{"type", type}, {"player_id", whose}})
      .then(done);
}

void Player::onLoadBattleFormation(const Value& reply, const Value& asked) {
  if (asked["type"].integer() != FormationType::DEFENSE) return;
  const bool hasChosen = guideStep() >= GuideStoryType::GUIDE_ID_SET_DEFENSE;
  formations_[{FormationType::DEFENSE, asked["player_id"].integer()}] =
      hasChosen ? reply["list"].integers() : std::vector<int>();
}

void Player::saveFormation(const Value& params, int type, Done done) {
  ask(mid::SET_FORMATION, params)
      .onOk([this, type, ids = params["partner_ids"]](const Value&) {
        formations_[{type, playerID}] =
            ids.isText() ? splitToNumber(ids.text(), '|') : ids.integers();
      })
      .then(done);
}

bool Player::isDefenceHero(int64_t heroID) const {
  const std::vector<int>& team =
      lookUp(formations_, std::pair(int{FormationType::DEFENSE}, playerID));
  return std::ranges::find(team, heroID) != team.end();
}

// -- Lists of players

void OtherPlayers::onRegister() {
  registerEvent(event::HEROS, [this](const Event& event) {
    const Value& whose = event["userdata"];
    if (Ref<Player> player = getPlayerByID(whose["player_id"].integer())) {
      player->takeHeros(event.params(), whose);
    }
  });
}

Ref<Player> OtherPlayers::getPlayerByID(int64_t playerID) const {
  for (const Ref<Player>& player : players_) {
    if (player->playerID == playerID) return player;
  }
  return {};
}

void OtherPlayers::deletePlayer(int64_t playerID) {
  auto place = std::ranges::find(players_, playerID,
                                 [](const Ref<Player>& player) { return player->playerID; });
  if (place != players_.end()) players_.erase(place);
}

}  // namespace vyn
