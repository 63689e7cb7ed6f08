#pragma once

#include "game/battle/rules/battle.h"
#include "game/battle/rules/field.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {

// Fights under tables that each test writes itself. Nobody dodges or hits critically, and no
// attribute is more than its test says.
class SmallFights : public CustomTables {
 protected:
  static constexpr int blow = 1;  // of 100 damage, at the nearest foe within 100

  SmallFights() {
    write("model", "id scale duration1 hurt_duration\n1 1 1 0.4");
    write("model_points",
          "ID PleftX PrightX PshoujiY PattackNum PattackXs PattackYs\n1 -50 50 80 1 0 80");
    write(
        "battle_config",
        "key value\nbuff_harm_base_duration 30\nrevive_count 60\nmove_speed_accelerate 2\n"
        "arena_hp_increase 2\nchallenge_remp 25\ninterval 1000\nattack_unit_paowuxian_duration 2");
    write("skill.blow",
          "id type select_type attack_index pretime unit_num distance ad\n1 1 B1 1 5 1 100 10000");
    write("buff.none", "id time");
    for (const char* kind : {"partner", "pet", "activity_partner", "super_partner", "monster"}) {
      write(kind, "id name");
    }
  }

  static FighterRecord plain(std::vector<int> circle = {blow}, double hp = 10000) {
    FighterRecord record;
    record.modelID = 1;
    record.interval = 60;
    record.speed = 10;
    record.circle = std::move(circle);
    for (auto [type, value] : {std::pair{AttributeType::HP, hp},
                               {AttributeType::AD, 100},
                               {AttributeType::AP, 100},
                               {AttributeType::SPEED, 10},
                               {AttributeType::ACK_SPEED, 10000},
                               {AttributeType::AD_HIT_RATE, 1},
                               {AttributeType::AD_JIANSHANG, 1},
                               {AttributeType::AP_JIANSHANG, 1},
                               {AttributeType::CURE, 1}}) {
      record.attributes[static_cast<size_t>(type)] = value;
    }
    return record;
  }

  // It neither walks nor attacks.
  static FighterRecord dummy(double hp = 10000) { return plain({}, hp); }

  static FighterRecord with(FighterRecord record, int skillID, int level = 1) {
    record.skills.push_back({skillID, level});
    return record;
  }

  // A fight that only its test ends, with fighters put where it wants them.
  static Battle open(BattleRules rules = {}) {
    BattleSetup setup;
    setup.rules = rules;
    setup.rules.end = EndRule::ByMode;
    return Battle(std::move(setup));
  }
  static const Fighter& putA(Battle& battle, FighterRecord record, double x) {
    return battle.join(std::move(record), TeamType::A, {x, 200}, false);
  }
  static const Fighter& putB(Battle& battle, FighterRecord record, double x) {
    return battle.join(std::move(record), TeamType::B, {x, 200}, true);
  }

  static BattleSetup setupOf(std::vector<FighterRecord> teamA,
                             std::vector<std::vector<FighterRecord>> waves) {
    BattleSetup setup;
    setup.teamA = std::move(teamA);
    setup.waves = std::move(waves);
    return setup;
  }

  // The events of one kind in the next ticks, each with the frame in which it happened.
  template <class Event>
  static std::vector<std::pair<int, Event>> watch(Battle& battle, int ticks) {
    std::vector<std::pair<int, Event>> seen;
    for (int i = 0; i < ticks; ++i) {
      const int frame = battle.frame();
      battle.tick();
      for (const BattleEvent& event : battle.takeEvents()) {
        if (auto* wanted = std::get_if<Event>(&event)) seen.emplace_back(frame, *wanted);
      }
    }
    return seen;
  }
  static void play(Battle& battle, int ticks) { watch<battleEvent::Hit>(battle, ticks); }
};

}  // namespace vyn
