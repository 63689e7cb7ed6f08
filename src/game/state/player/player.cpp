#include "game/state/player/player.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/look_up.h"
#include "base/text/text.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/state/progress/story_data.h"
#include "names/FormationType.h"
#include "names/GuideStoryType.h"
#include "names/mid.h"

namespace vyn {

MODEL(OtherPlayers)

void Player::populate(const Value& record) {
  playerID = record["player_id"].integer();
  playerName = record["player_name"].text();
  lev = record["lev"].toInt();
}

void Player::load(Done done, int64_t playerID) {
  ask(mid::LOAD_PLAYER_INFO, {{"player_id", playerID}})
      .onOk([this](const Value& reply) { onPlayerInfo(reply); })
      .then(done);
}

void Player::onPlayerInfo(const Value& record) {
  if (!isSomebodyElse(record["player_id"])) populate(record);
}

// A player without an id takes the first record that comes.
bool Player::isSomebodyElse(const Value& playerID) const {
  return this->playerID != 0 && this->playerID != playerID.integer();
}

// -- Heroes

void Player::loadHeros(const Value& params, Done done) {
  if (herosLoaded_) return done();
  ask(mid::LOAD_HEROS, params)
      .userdata({{"player_id", playerID}})
      .onOk([this](const Value& reply) { applyHeros(reply); })
      .then(done);
}

void Player::applyHeros(const Value& reply, int conquerLev) {
  const std::vector<Ref<Hero>> before = std::exchange(heros_, {});
  for (const Value& record : reply["heros"]) {
    Ref<Hero> hero = Hero::from(record);
    // An open window may hold the hero from before, so that object is kept.
    for (const Ref<Hero>& held : before) {
      if (held->getHeroID() != hero->getHeroID() || held->getTableID() != hero->getTableID())
        continue;
      hero = held;
      hero->populate(record);
    }
    hero->setPlayerID(playerID);
    hero->setConquerSchoolLev(conquerLev);
    heros_.push_back(hero);
  }
  sortType = reply["sort_type"].toInt();
  // Filters without a row for the kinds of awakening used to save it as empty.
  if (sortType > 0 && (sortType & SavedFilter::anyAwakening) == 0) {
    sortType |= SavedFilter::anyAwakening;
  }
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
      .onOk([this, type, whose](const Value& reply) {
        if (type != FormationType::DEFENSE) return;
        const bool hasChosen = guideStep() >= GuideStoryType::GUIDE_ID_SET_DEFENSE;
        formations_[{type, whose}] = hasChosen ? reply["list"].integers() : std::vector<int>();
      })
      .then(done);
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
  return isInTable(team, heroID);
}

// -- Lists of players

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
