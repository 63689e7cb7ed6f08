#pragma once

#include <string_view>

namespace vyn {

// The small things that the device remembers for each player, by their names in the record of state
// variables. They are texts; a missing one reads as 0.
namespace state {

// Friends
inline constexpr std::string_view IS_HAS_NEW_NOTICE = "is_has_new_notice";  // 1: not all seen
inline constexpr std::string_view NOTICE_COUNT = "notice_count";
inline constexpr std::string_view FRIEND_INVERTED_ORDER = "friend_inverted_order";  // 1: backwards

// The order of the avatar list: numbers joined by "@"
inline constexpr std::string_view CHANGE_AVATAR_ORDER = "change_avatar_order";

// The end times of the adventures that were seen on the board, joined by "|"
inline constexpr std::string_view ADVENTURES_SEEN = "adventures_seen";

// Events: the partner of the last one, the last team, what was shown or taken over already
inline constexpr std::string_view LAST_FELLOW_ID = "last_fellow_id";
inline constexpr std::string_view LAST_FELLOW_NAME = "last_fellow_name";
inline constexpr std::string_view REMOVE_APPLY_STATE = "remove_apply_state";
inline constexpr std::string_view ADD_FELLOW_TIP_STATE = "add_fellow_tip_state";
// The misspelling stands in saved files.
inline constexpr std::string_view SAKURA_PRE_HEROS_FORMATION = "skaura_pre_heros_formation";
inline constexpr std::string_view SAKURA_PRE_PET_FORMATION = "skaura_pre_pet_formation";
inline constexpr std::string_view DRAGON_BOAT2017_BOATID = "dragon_boat2017_boatid";
inline constexpr std::string_view CHOCOLATE_FRUIT_ALREADY_PLAYED = "chocolate_fruit_already_played";
inline constexpr std::string_view LAST_RECALL_TIME = "last_recall_time";
inline constexpr std::string_view BRANNOC_DOOR_OPEN_TIME = "brannoc_door_open_time";

// The number of the last purchase for real money that the player was told of
inline constexpr std::string_view LAST_PURCHASE_TOLD = "last_purchase_told";

inline constexpr std::string_view IS_SECOND_CHAPTER_GUIDE = "is_second_chapter_guide";

}  // namespace state
}  // namespace vyn
