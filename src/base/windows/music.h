#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// A window or scene with music of its own says so when it opens, and no more:
//
//   void willOpen(const Value&) override { playMusic(*this, "dorm_bg_music"); }
//
// The piece that began last is heard. When its owner closes, the one before it comes back, and
// after the last the theme of home.
void playMusic(const Node& owner, std::string_view key, bool loop = true);
void playMusicFile(const Node& owner, std::string file, bool loop = true);
// Silence, until the owner plays something or closes.
void stopMusic(const Node& owner, double fadeOutSeconds = 0);
// For an owner that is neither window nor scene.
void endMusic(const Node& owner);

// How loud the owner's piece is, from 0 to 1. What the player has switched off stays silent.
void setMusicVolume(const Node& owner, float volume);
// Lowers all music while somebody speaks; 1 brings it back.
void lowerMusic(float to);

// For a scene that goes on with what the one before it plays. Empty at home, and in silence.
std::string currentMusic();
void playThemeOfHome();  // unless other music has begun

}  // namespace vyn
