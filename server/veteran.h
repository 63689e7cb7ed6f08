#pragma once

#include "base/registered.h"
#include "server/world.h"

// The veteran is a player of the top level to whom everything is open: the one in the walks and in
// `./play --veteran`. Each feature adds its part beside its answers:
//
//   VETERAN(arena, Features) { player.set("arena_rank", 42); }
//
// What only some walks and tests need is a preparation, which they ask for by its name:
//
//   PREPARATION(auction_running) { startAuction(player, world.now()); }
//   PREPARATION(arena_rank) { player.set("arena_rank", words[0]); }    // "given arena_rank 1"
//
// Both have `player` and `world`, as an answer has, and may push and move the game's clock.
namespace server {

// A part may rely on those of the stages before its own.
enum class VeteranStage { Level, Belongings, Features };

// Adds the parts that the player hasn't got yet, so a saved veteran grows with the game.
void makeVeteran(World& world);
// `words` is a list. Throws for a name that no preparation has.
void prepare(World& world, const std::string& name, const Value& words = Value::list());

struct VeteranPart {
  const char* name;
  VeteranStage order;
  void (*add)(Value& player, World& world);
};
struct Preparation {
  const char* name;
  void (*run)(const Value& words, Value& player, World& world);
};

}  // namespace server

#define VETERAN(name, stage)                                               \
  static void veteran_##name(::server::Value&, ::server::World&);          \
  static const ::vyn::Registered<::server::VeteranPart> addVeteran_##name{ \
      {#name, ::server::VeteranStage::stage, veteran_##name}};             \
  static void veteran_##name([[maybe_unused]] ::server::Value& player,     \
                             [[maybe_unused]] ::server::World& world)

#define PREPARATION(name)                                                                 \
  static void prepare_##name(const ::server::Value&, ::server::Value&, ::server::World&); \
  static const ::vyn::Registered<::server::Preparation> addPreparation_##name{            \
      {#name, prepare_##name}};                                                           \
  static void prepare_##name([[maybe_unused]] const ::server::Value& words,               \
                             [[maybe_unused]] ::server::Value& player,                    \
                             [[maybe_unused]] ::server::World& world)
