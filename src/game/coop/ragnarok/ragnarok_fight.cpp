#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/rooms/room_windows.h"
#include "game/shops/energy/energy.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ColorMode.h"
#include "names/RagnarokType.h"
#include "names/event.h"

// The fight against the three giants, and who may be taken into it.
namespace vyn {
namespace {

void tellOfDefeat() {
  vyn::notice(tr("RAGNAROK_BOSS_16"), {},
              {{"title", tr("RAGNAROK_BOSS_15")}, {"colorMode", ColorMode::PURPLE}});
}

}  // namespace

// -- What it takes

bool Ragnarok::checkTicket() { return itemCount(ragnarok::ticket()) > 0; }

bool Ragnarok::checkEnergy() {
  if (selfPlayer().getEnergy() >= ragnarok::setting("boss_energy_cost").integer()) return true;
  offerEnergy(*this, ColorMode::PURPLE, EnergyCap::Skip);
  return false;
}

// -- Its course

void Ragnarok::singleEnter() {
  clear();
  ask(mid::RAGNAROK_ENTER_SINGLE_FIGHT).onOk([this](const Value& reply) {
    begin({.type = RagnarokType::SINGLE, .start = reply["single_start_time"].integer()});
    applyGiants(reply["moster_status"], reply["hero_status"]);
    activityList().setDetail(Activities::Ragnarok, "fight", {{"start_time", fight_.start}});
    openWindow("ragnarok_battle");
  });
}

void Ragnarok::onTeamFight(const Value& push) {
  if (leftRoomID_ != 0 && push["room_info"]["room_id"].integer() == leftRoomID_) return;
  roomInfo = push["room_info"];
  Fight fight{.type = RagnarokType::TEAM,
              .position = fight_.position,
              .start = roomInfo["start_time"].integer(),
              .players = push["pos_infos"]};
  for (int position = giants; position >= 1; --position) {
    const bool isOwn = fight.players[position - 1].integer() == selfPlayer().playerID;
    if (isOwn) fight.position = position;
  }
  begin(std::move(fight));
  applyGiants(push["monster_infos"], push["hero_infos"]);
  chat = getChatWindow("ragnarok_battle");
  closeWindows({"ragnarok_prepare", "common_alert"});
  // The master has paid with the reply.
  if (!isSelfMaster()) {
    selfPlayer().energy -= ragnarok::setting("boss_energy_cost").integer();
    dispatchEvent(event::ECONOMY_AFTER, {{"energy", selfPlayer().getEnergy()}});
  }
  waitsForHome_ = true;
  showTeamFight();
}

void Ragnarok::showTeamFight() {
  if (!mayShowRoom() || !std::exchange(waitsForHome_, false)) return;
  checkIsEnd([] { openWindow("ragnarok_battle"); });
}

void Ragnarok::begin(Fight fight) {
  fight_ = std::move(fight);
  timer_.cancel();
  timer_ = scheduler().every(1, *this, [this] { onTimer(); });
}

void Ragnarok::applyGiants(const Value& monsters, const Value& fallen) {
  fight_.monsters = monsters;
  fight_.fallen = fallen;
}

void Ragnarok::setFighting(const Value& push) {
  const int position = push["pos"].toInt();
  if (position < 1 || position > giants) return;
  if (fight_.isFighting.empty()) fight_.isFighting = std::vector<int>(giants);
  fight_.isFighting.edit(static_cast<size_t>(position - 1)) = push["is_fighting"];
}

void Ragnarok::reportBattle(const Value& result, Done done) {
  const bool isSingle = getType() == RagnarokType::SINGLE;
  const auto whenWon = [isSingle](const Value& reply, const Value& goods) {
    const bool isWon = reply["is_finish"].toInt() == 1 && reply["is_pass"].toInt() == 1;
    return isSingle && isWon ? goods : Value();
  };
  ask(isSingle ? mid::RAGNAROK_SINGLE_FIGHT_RESULT : mid::RAGNAROK_TEAM_FIGHT_RESULT, result)
      .spend([=](const Value& reply) {
        return whenWon(reply, {{"item_id", ragnarok::ticket()}, {"item_num", 1}});
      })
      .grant([=](const Value& reply) { return whenWon(reply, reply["awards"]); }, Show::Nobody)
      .onOk([this, isSingle](const Value& reply) {
        if (!isSingle) return;  // a push reports it to all
        applyGiants(reply["monster_status"], reply["hero_status"]);
        if (reply["is_finish"].toInt() == 1) applyOutcome(reply, reply);
      })
      .then(done);
}

int64_t Ragnarok::secondsLeft() const {
  const int64_t passed = serverTime().getServerTime() - fight_.start;
  return ragnarok::setting("boss_time_limit").integer() - passed;
}

std::string Ragnarok::createTimeStr(int64_t seconds) {
  return seconds < 60 ? std::to_string(seconds) : format("%d:%02d", seconds / 60, seconds % 60);
}

void Ragnarok::onTimer() {
  if (secondsLeft() >= 0 && !fight_.isFinished) return;
  timer_.cancel();
  if (fight_.isFinished) return;
  if (getType() == RagnarokType::SINGLE) return singleEnd();
  // A refusal means that the room is gone, and that its last pushes were missed.
  teamEnd({*this, [this](int code, const Value&) {
             if (code != error::OK) onRoomChange(Value::record());
           }});
}

// Also when the server refuses: nobody is held in a fight that is gone.
void Ragnarok::singleEnd() {
  ask(mid::RAGNAROK_END_SINGLE_FIGHT)
      .onOk([this](const Value& reply) { applyOutcome(reply, reply); })
      .then({*this, [this] {
               if (!WindowManager::get().isWindowOpen("ragnarok_battle")) return;
               closeFightWindows();
               if (fight_.hasEnded) showOutcome();
               clear();
             }});
}

// -- Its end. It is shown once, when the player sees the fjord again: whichever of reply, push,
// clock and return comes first.

void Ragnarok::applyOutcome(const Value& record, const Value& won) {
  if (std::exchange(fight_.hasEnded, true)) return;
  fight_.isFinished = record["is_finish"].toInt() == 1;
  fight_.isWon = record["is_pass"].toInt() == 1;
  fight_.won = won;
  activityList().changeDetails(Activities::Ragnarok, [this](Value& details) {
    if (getType() == RagnarokType::SINGLE) details.remove("fight");
    if (fight_.isWon) addToField(details, "wins", 1);
  });
}

void Ragnarok::showOutcome() {
  if (std::exchange(fight_.isShown, true)) return;
  if (fight_.isWon) {
    openWindow("ragnarok_battle_win", fight_.won);
  } else if (fight_.hasEnded) {
    tellOfDefeat();
  } else {
    toast(tr("RAGNAROK_BOSS_TEAM_29"));
  }
}

void Ragnarok::checkIsEnd(const std::function<void()>& goOn) {
  if (!fight_.isFinished) return goOn();
  // A win is shown once the server has sent what it brings.
  if (fight_.hasEnded || !fight_.isWon) showOutcome();
  clear();
}

void Ragnarok::clear() {
  roomInfo = Value::record();
  resetInvited();
  fight_ = {};
  waitsForHome_ = false;
  leftRoomID_ = 0;
  timer_.cancel();
  chat = {};
  heroes_.clear();
  pets_.clear();
  teams_.clear();
  changed();
}

// -- The current state

int64_t Ragnarok::lifeOf(int position) const {
  return ragnarok::lifeOf(fight_.monsters[position - 1]["monster_id"].toInt());
}

int64_t Ragnarok::lifeLeft(int position) const {
  return lifeOf(position) - fight_.monsters[position - 1]["damage"].integer();
}

bool Ragnarok::isDead(int position) const {
  return fight_.monsters[position - 1]["is_dead"].toInt() == 1;
}

const Value& Ragnarok::fallenOf(int64_t playerID) const {
  return getType() == RagnarokType::TEAM ? fight_.fallen[std::to_string(playerID)] : fight_.fallen;
}

int Ragnarok::getHeroDeadNum(int position) const {
  return static_cast<int>(fallenOf(fight_.players[position - 1].integer()).fields().size());
}

bool Ragnarok::checkHeroIsDead(int64_t heroID) const {
  return fallenOf(selfPlayer().playerID).has(std::to_string(heroID));
}

std::vector<int> Ragnarok::getBuffs() const {
  std::vector<int> buffs;
  for (int position : {2, 3}) {
    if (!isDead(position)) continue;
    std::ranges::copy(ragnarok::setting(position == 2 ? "boss_debuff1" : "boss_debuff2").integers(),
                      std::back_inserter(buffs));
  }
  return buffs;
}

// -- Who may fight

const std::vector<Ref<Hero>>& Ragnarok::getHeros() {
  if (!heroes_.empty()) return heroes_;
  for (const Ref<Hero>& own : selfPlayer().getHeros()) {
    ragnarok::strengthen(*heroes_.emplace_back(Hero::from(own->toParams())));
  }
  return heroes_;
}

const std::vector<Ref<Pet>>& Ragnarok::getPets() {
  if (!pets_.empty()) return pets_;
  for (const Ref<Pet>& own : selfPlayer().getPets()) {
    ragnarok::strengthen(*pets_.emplace_back(Pet::from(own->toParams())));
  }
  return pets_;
}

// Their pets stay as the player has them.
const std::vector<SavedTeams::Team>& Ragnarok::getPresetTeams() {
  if (!teams_.empty()) return teams_;
  teams_ = model<SavedTeams>().getSaveTeams();
  for (const SavedTeams::Team& saved : teams_) {
    for (const Ref<Hero>& hero : saved.team) ragnarok::strengthen(*hero);
  }
  return teams_;
}

}  // namespace vyn
