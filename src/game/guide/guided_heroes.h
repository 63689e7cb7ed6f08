#pragma once

// The heroes whom the first guide brings.
namespace vyn {

constexpr int firstHeroID = 10001051, secondHeroID = 10001001;
constexpr int heroOfSecondFightID = 10001003;  // who shows what an energy skill is
constexpr int pieceHeroID = 10001004;          // whose pieces the first task pays

// Whether the player lacks that hero, and has enough pieces to summon him.
bool canSummonPieceHero();

}  // namespace vyn
