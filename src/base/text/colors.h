#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/geometry.h"

// The colours of the game's labels, and colours written as text.
namespace vyn {
using engine::Color;

namespace color {

// Plain
inline constexpr Color WHITE{255, 255, 255, 255};
inline constexpr Color BLACK{0, 0, 0, 255};
inline constexpr Color RED{255, 0, 0, 255};
inline constexpr Color GREEN{0, 255, 0, 255};
inline constexpr Color BLUE{0, 0, 255, 255};
inline constexpr Color GRAY{128, 128, 128, 255};

// Labels, each with the shadow and outline that go with it
inline constexpr Color FONT_YELLOW{255, 210, 0, 255};
inline constexpr Color FONT_A{255, 255, 255, 255};
inline constexpr Color FONT_SHADOW_A{0, 0, 0, 255};
inline constexpr Color FONT_OUTLINE_A{29, 14, 0, 255};
inline constexpr Color FONT_OUTLINE_B{0, 0, 0, 255};
inline constexpr Color FONT_B{242, 90, 220, 255};
inline constexpr Color FONT_SHADOW_B{0, 0, 0, 255};
inline constexpr Color FONT_C{228, 196, 146, 255};
inline constexpr Color FONT_D{247, 176, 15, 255};
inline constexpr Color FONT_OUTLINE_D{0, 0, 0, 255};
inline constexpr Color FONT_E{228, 196, 146, 255};
inline constexpr Color FONT_SHADOW_E{0, 0, 0, 255};
inline constexpr Color FONT_OUTLINE_E{27, 19, 17, 255};
inline constexpr Color FONT_F{108, 255, 0, 255};
inline constexpr Color FONT_SHADOW_F{0, 0, 0, 255};
inline constexpr Color FONT_OUTLINE_F{0, 0, 0, 255};
inline constexpr Color FONT_G{255, 255, 255, 255};
inline constexpr Color FONT_OUTLINE_G{68, 34, 0, 255};
inline constexpr Color FONT_H{151, 113, 56, 255};
inline constexpr Color FONT_I{222, 174, 100, 255};
inline constexpr Color FONT_J{255, 249, 228, 255};
inline constexpr Color FONT_K{115, 103, 85, 255};
inline constexpr Color FONT_L{176, 177, 177, 255};
inline constexpr Color FONT_M{255, 231, 74, 255};
inline constexpr Color FONT_OUTLINE_M{0, 0, 0, 255};
inline constexpr Color FONT_N{242, 90, 220, 255};
inline constexpr Color FONT_O{223, 223, 223, 255};
inline constexpr Color FONT_P{108, 255, 0, 255};
inline constexpr Color FONT_Q{0, 152, 255, 255};
inline constexpr Color FONT_R{234, 0, 255, 255};
inline constexpr Color FONT_S{255, 150, 0, 255};
inline constexpr Color FONT_Y{166, 223, 253, 255};

// A second set of labels
inline constexpr Color FONT_B1 = BLACK;
inline constexpr Color FONT_SHADOW_B1{254, 230, 117, 255};
inline constexpr Color FONT_D1{164, 141, 114, 255};
inline constexpr Color FONT_OUTLINE_D1{65, 32, 1, 255};
inline constexpr Color FONT_E1{248, 240, 207, 255};
inline constexpr Color FONT_OUTLINE_E1{29, 14, 0, 255};
inline constexpr Color FONT_F1{247, 232, 172, 255};
inline constexpr Color FONT_OUTLINE_F1{29, 14, 0, 255};
inline constexpr Color FONT_G1{255, 247, 128, 255};
inline constexpr Color FONT_H1{254, 222, 101, 255};
inline constexpr Color FONT_OUTLINE_H1{72, 44, 17, 255};
inline constexpr Color FONT_I1{174, 193, 64, 255};
inline constexpr Color FONT_OUTLINE_I1{67, 41, 14, 255};
inline constexpr Color FONT_J1{251, 240, 196, 255};
inline constexpr Color FONT_OUTLINE_J1{61, 45, 15, 255};

// Chat
inline constexpr Color CHAT_HANGUP{138, 107, 214, 255};
inline constexpr Color CHAT_SYSTEM{65, 74, 84, 255};
inline constexpr Color CHAT_NORMAL{58, 58, 57, 255};
inline constexpr Color CHAT_GUILD{164, 141, 114, 255};
inline constexpr Color CHAT_GUILD_OUTLINE{65, 32, 1, 255};
inline constexpr Color CHAT_NAME{254, 90, 7, 255};
inline constexpr Color CHAT_REGION{255, 111, 40, 255};

// Others
inline constexpr Color REVIEW_ITEM_1{71, 61, 50, 255};
inline constexpr Color REVIEW_ITEM_2{53, 41, 26, 255};
inline constexpr Color RULE_TITLE{255, 168, 65, 255};

// A hero's name, by the hero's colour from 1 to 16.
Color HERO_QUALITY(int heroColor);
inline constexpr Color SUPER_HERO{251, 205, 168};

}  // namespace color

// "ff8800", or followed by its alpha "ff880080". Nothing for any other text.
std::optional<Color> hex2color4b(std::string_view digits, bool hasAlpha = false);
// "#ff8800", or with its alpha in front "#80ff8800".
std::optional<Color> convertHex2RGB(std::string_view text);
// Without leading zeros, and without alpha: "ff" is blue.
std::string color4b2hex(Color color);

}  // namespace vyn
