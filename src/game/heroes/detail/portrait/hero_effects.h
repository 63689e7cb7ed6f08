#pragma once

#include "base/pictures/effect.h"

namespace vyn {

// The lights of the hero's detail screen.
namespace HeroMainEffect {
inline constexpr const char
    *AddItem = "skeletons/ui_effect/common_effect_hero2/common_effect_hero2_new",
    *CanUpgrade = "skeletons/ui_effect/common_effect_hero12/new_advanced", *CanBreach = CanUpgrade,
    *Upgrade = "skeletons/ui_effect/common_effect_hero3/common_effect_hero3",
    *Evolve = "skeletons/ui_effect/common_effect_hero4/common_effect_hero4",
    *LevelUp = "skeletons/ui_effect/common_effect_exp_lv_up/common_effect_exp_lv_up",
    *Fuwen2 = "skeletons/ui_effect/huizhang/fuwenlizi",
    *Fuwen3 = "skeletons/ui_effect/huizhang/fuwenxian2",
    *Background1 = "skeletons/ui_effect/hero/hero_bg_effect01",
    *Background2 = "skeletons/ui_effect/hero/hero_bg_effect02",
    *Starup = "skeletons/ui_effect/hero/star_up",
    *AwakenItem = "skeletons/ui_effect/effect_awaken_item/effect_awaken_item_new",
    *AwakeTwice = "skeletons/ui_effect/awake_twice/awake_twice_effect2_new";
}

// A node has one effect of each path, in its middle. It is made when it is first played; empty
// when there is no such file.
Ref<SpineEffect> playEffect(Node& parent, const std::string& path, bool loop = false);
// Keeps one playing while `shown` is true.
void showEffect(Node& parent, const std::string& path, bool shown);
// Sparks around the badge of an element.
void addActiveEffeft(Node& badge, int element, float scale = 1, bool small = false);

}  // namespace vyn
