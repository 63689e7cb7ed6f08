#pragma once

#include <string>

namespace vyn {

// Makes every run from now on begin alike, whatever the machine, the day and the runs before it: at
// noon on a Wednesday, in UTC, with the same dice for client and server. The environment can choose
// others: DICE=7, MOMENT='2040-02-29 20:00' and ZONE=America/New_York.
void makeRunsDeterministic();

// Moves the device to another time zone, until the next run begins.
void useZone(const std::string& zone);

// Gives the dice their first seed again, in the middle of a run.
void reseedDice();

// How long the next frame of a walk lasts: a thirtieth of a second. FPS=144 in the environment
// chooses other frames, and HITCH=0.8 lets one in forty last that many seconds.
double nextFrameLength();

}  // namespace vyn
