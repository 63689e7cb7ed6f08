#pragma once

#include "engine/core/value.h"

// What client and server both compute at the founders' fair.
namespace vyn::fair {
using engine::Value;

// Which of the day's guests is there, from 1 on, when `left` of the strength `limit` remains; and
// who that is.
int bossStage(int64_t left, int64_t limit);
int bossOn(int day, int stage);
// By the second of the game's day.
bool isGuestThere(int secondOfDay);
int coinsReached(int secondOfDay);  // how many have turned up by the pool so far today

// How often a word was found, and how often any word.
int64_t wordsHad(const Value& details, int word);
int64_t allWordsHad(const Value& details);

constexpr int bags = 3;  // of luck; one a day

// Where the ids of the event's steps begin. The row is added to them.
enum : int { cakes = 0, damage = 100, wishes = 200, missions = 300, parts = 400, finds = 450 };

}  // namespace vyn::fair
