#pragma once

#include "server/game.h"

// The Cocoa Feast. Each of its games keeps its own part of the details.
namespace server {

// What the stars of the map have earned and nobody has taken, by mail.
void payFeastStars(const Value& details, Value& player);

}  // namespace server
