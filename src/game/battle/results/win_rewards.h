#pragma once

#include "game/ui/rewards/reward.h"
