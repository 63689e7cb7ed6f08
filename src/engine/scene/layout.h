#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/node.h"

// Layouts: files of named nodes, short enough to write by hand.
//
//   # What the player sees first
//   node background size 600,400
//     picture frame "images/ui/panel.png" size 100%,100% slice 24
//     text title "@ARENA_TITLE" font 28 color #fff4d8 outline #3a2a1a,2 at 50%,100%-40
//     button close "images/ui/close" anchor 1,1
//
// One line makes one node: its kind, its name, its text or picture in quotes if it has one, and
// then settings by name, each followed by its values. The indent says whose child it is. Blank
// lines are skipped, and so is everything from a "#" that stands where a setting could begin.
//
// Settings of every kind:
//   at 300,360        where its anchor stands in the parent. Without this, a node stands where its
//                     anchor is in the parent: with "anchor 1,1" in the top right corner
//   size 600,400      anchor 0.5,0.5      scale 0.8 or -1,1      rotate 45 (degrees, clockwise)
//   z 5               tag 3               color #rrggbb or #rrggbbaa
//   opacity 128 (of 255)                  hidden
//   style body        the settings of the line named "body" in styles.layout; the line's own win
// and motions, by the seconds of a cycle: floats 10,3 (units)  sways 4,3 (degrees)  spins 24
//                                        breathes 1,4 (percent)  glows 120,2 (least opacity)
// Places and sizes may count from the parent's size: "50%", "100%-20". For the outermost nodes that
// is the design size. In texts \n, \" and \\ may stand; one with "@" is a translation's key.
//
// The kinds "node" and "include" have no other settings; an include's text is the path of the
// layout that stands there. All others list theirs where they register, at the end of their own
// .cpp: text (label), picture (sprite), color (shapes), button, check, slider, edit, scroll. Texts,
// pictures and buttons have their anchor in the middle, nodes at the bottom left. layout_kind.h
// explains how to add a kind.
namespace engine {

// Builds the nodes of a layout, below a root that is as large as the first of them. A file is read
// once; after that a layout is built about as fast as by hand. An error in a line is reported with
// its place, and everything else is built. Throws when there is no such file.
Ref<Node> loadLayout(std::string_view path);
// Every file is read again: after an update.
void forgetLayouts();

// Returns the text for a key; the game sets it once at its start.
using Translator = std::function<std::string(std::string_view key)>;
void setLayoutTranslator(Translator translator);

}  // namespace engine
