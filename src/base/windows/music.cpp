#include "base/windows/music.h"

#include "base/storage/settings.h"
#include "base/tables/media.h"
#include "engine/core/singleton.h"
#include "engine/device/sound.h"

namespace vyn {
namespace {

struct Piece {
  const Node* owner = nullptr;  // which may be on its way out
  std::string file;             // empty for silence
  bool loop = true;
  float volume = 1;
};

struct Playlist {
  std::vector<Piece> pieces;  // the last one is heard
  float lowered = 1;
};

Playlist& playlist() { return singleton<Playlist>(); }

auto pieceOf(const Node& owner) {
  return std::ranges::find(playlist().pieces, &owner, &Piece::owner);
}

void applyVolume() {
  if (!db::isOpen()) return;
  const auto& [pieces, lowered] = playlist();
  const bool isOn = db::record<Settings>().getBackgroudMusicOn() == 1;
  sound().setMusicVolume(isOn ? lowered * (pieces.empty() ? 1 : pieces.back().volume) : 0);
}

void hearLast(double fadeOutSeconds = 0) {
  const std::vector<Piece>& pieces = playlist().pieces;
  if (pieces.empty()) {
    sound().playMusic(tables::sound->getSound("home_bg_music"));
  } else if (pieces.back().file.empty()) {
    return sound().stopMusic(fadeOutSeconds);
  } else {
    sound().playMusic(pieces.back().file, pieces.back().loop);
  }
  applyVolume();
}

// An owner that has begun before keeps its place.
void beginPiece(Piece piece, double fadeOutSeconds = 0) {
  std::vector<Piece>& pieces = playlist().pieces;
  auto own = pieceOf(*piece.owner);
  if (own == pieces.end()) own = pieces.emplace(own);
  *own = std::move(piece);
  if (own + 1 == pieces.end()) hearLast(fadeOutSeconds);
}

}  // namespace

void playMusic(const Node& owner, std::string_view key, bool loop) {
  playMusicFile(owner, tables::sound->getSound(key), loop);
}

void playMusicFile(const Node& owner, std::string file, bool loop) {
  beginPiece({.owner = &owner, .file = std::move(file), .loop = loop});
}

void stopMusic(const Node& owner, double fadeOutSeconds) {
  beginPiece({.owner = &owner, .file = {}}, fadeOutSeconds);
}

void endMusic(const Node& owner) {
  std::vector<Piece>& pieces = playlist().pieces;
  const auto own = pieceOf(owner);
  if (own == pieces.end()) return;
  const bool wasHeard = own + 1 == pieces.end();
  pieces.erase(own);
  if (wasHeard) hearLast();
}

void setMusicVolume(const Node& owner, float volume) {
  const auto own = pieceOf(owner);
  if (own == playlist().pieces.end()) return;
  own->volume = volume;
  applyVolume();
}

void lowerMusic(float to) {
  playlist().lowered = to;
  applyVolume();
}

std::string currentMusic() {
  const std::vector<Piece>& pieces = playlist().pieces;
  return pieces.empty() ? "" : pieces.back().file;
}

void playThemeOfHome() {
  if (playlist().pieces.empty()) hearLast();
}

}  // namespace vyn
