#pragma once

#include "base/vyn.h"
#include "engine/scene/action.h"

// How pictures in every window come in, call for attention, and show that they can't be used.
//
// How they are touched is in base/widgets/taps.h.
namespace vyn {

// The items of a row appear one after the other. Positions count from 1:
//
//   for (int i = 1; const Ref<Node>& icon : icons) setItemAnimation(*icon, i++);
void setItemAnimation(Node& item, int position, double step = 0.04);

// Bobs up and down: the mark "new".
Action newIconAnimation();
// Glows and fades: what is chosen.
Action highlightAnimation();

// A red point at the top right corner of a button or tab: something waits there.
void showRedPoint(Node& node, bool shown, Point fromCorner = {-15, -10});

// Bursts once over the running scene.
void playLevelUpAnimation();

// Greys a node with all that is visible below it. What is hidden now, or added later, keeps its
// colours. For one picture, setGray() is enough.
void GrayNode(Node& node);
void unGrayNode(Node& node);

}  // namespace vyn
