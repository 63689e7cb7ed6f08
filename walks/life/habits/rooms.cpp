#include <regex>

#include "walks/life/resident.h"

// Plays with others: opens a room or follows an invitation, gathers mates, puts a team together
// with them and fights beside them.
namespace vyn {
namespace {

// What is done in a room's windows.
struct Deed {
  Deed(const char* place, const char* words, int max, const char* sign = nullptr)
      : place(place), words(words), max(max), sign(sign) {}

  bool isMeant(const Control& control) const {
    const Ref<Node> shown = sign ? control.node->find(sign) : control.node;
    return shown && shown->isShown() && std::regex_match(control.place, place) &&
           std::regex_match(control.words, words);
  }

  std::regex place, words;
  int max;           // times in a room
  const char* sign;  // has to stand there
};

// The first that can be done is done first.
const std::vector<Deed>& deeds() {
  static const std::vector<Deed> all{
      {".*_(story_talk|map_story)/.*skip", ".*", 20},
      // To gather mates
      {".*_invite/.*btn_invite", ".*", 1},
      {".*_invite/.*btn_(region|guild)", ".*", 1},
      {".*_prepare/.*add", ".*", 3},
      {".*_prepare/.*btn_prepare", "Start|I'm ready", 12},
      // To put a team together
      {".*_select_hero/.*pick", "((?!Picked|Fallen|No room).)*", 60},
      {".*_show_team/.*bottom_item_.*", "Hero|Pet", 60},
      {".*_show_team/.*btn_prepare", "I'm ready", 20},
      {".*_show_team/.*btn_fight", ".*", 60},
      // On a map, at the gate and at the fjord
      {"occult_confirm_invited/.*btn_accept", ".*", 9},
      {"occult_campaign_detail/.*btn_(award|single|team)", ".*", 9},
      {"occult_sub_map/.*place_.*", ".*", 1, "chest"},
      {"occult_sub_map/.*place_.*", ".*", 6, "guard"},
      {"adventure_defense_monster_detail/.*btn_challenge", ".*", 9},
      {"adventure_defense/.*btn_invite", ".*", 1},
      {"adventure_defense/.*area", ".*", 9},
      {"activity_ragnarok_map_detail/.*start", ".*", 9},
      {"activity_ragnarok_map/.*point.*", ".*", 1},
      {"ragnarok_battle_detail/.*fight", ".*", 20},
      {"ragnarok_battle/.*area", ".*", 9},
      // Into a room
      {"ragnarok_rooms/.*", "Join.*|Open a room", 2},
      {"ragnarok_main/.*(map|rooms|alone)", ".*", 1},
      {"activities/.*", "To the fjord", 2},
      {"(adventure_)?illusion/.*btn_(coop|single|bet)", ".*", 1},
      {"count/.*ok", ".*", 20},
      {"illusion_bet/.*raise", ".*", 1},
      {"illusion_bet/.*btn_place", ".*", 1},
      {"occult/.*btn_create", ".*", 1},
      {"adventure_(battle|favor|shop|summon)/.*btn_(challenge|send|buy)", ".*", 1},
      {"adventure_event/.*border", ".*", 2},
      {"chat/.*chat_content", ".*", 3},
      {"chat/.*tag_btn5", ".*", 1},
  };
  return all;
}

std::optional<Control> nextDeed(Resident& player, Memory& done) {
  const std::vector<Control> controls = controlsInFront();
  for (const Deed& deed : deeds()) {
    std::optional<Control> chosen;
    for (const Control& control : controls) {
      const bool isOpen = done.count("deeds", control.place) < deed.max && deed.isMeant(control);
      if (isOpen && (!chosen || player.chance(0.6))) chosen = control;
    }
    if (!chosen) continue;
    done.add("deeds", chosen->place);
    return chosen;
  }
  return {};
}

bool endsInOneOf(const std::string& window, std::initializer_list<const char*> endings) {
  return std::ranges::any_of(endings, [&](const char* one) { return window.ends_with(one); });
}

// The others don't wait for long.
void putPhoneAway(Resident& player) {
  player.diary.write("puts the phone away");
  if (player.chance(0.5)) player.game.kill();
  player.game.sleep(player.chance(0.5) ? 40 : 1200);
  if (!player.game.hasStarted()) player.logIn();
}

void playTogether(Resident& player) {
  constexpr int patience = 200, maxDeeds = 150;
  Memory done;
  std::string last;
  for (int deeds = 0, idle = 0; deeds < maxDeeds && idle < patience;) {
    if (player.chance(0.02)) putPhoneAway(player);
    player.answerAll();
    player.wait(1);
    if (!frontWindow()) return;
    const std::string front = frontWindow()->name();
    if (const std::optional<Control> next = nextDeed(player, done)) {
      if (std::exchange(last, next->place) == next->place) player.wait(6);  // the others are slow
      player.tap(*next);
      ++deeds, idle = 0;
    } else if (endsInOneOf(front, {"_invite", "_detail", "_select_hero", "_result", "_info"})) {
      player.stepBack();
    } else if (endsInOneOf(front, {"_prepare", "_waiting", "_team", "sub_map", "ragnarok_battle",
                                   "_defense"})) {
      ++idle;  // it's the others' turn
    } else {
      return;
    }
  }
}

bool openEvent(Resident& player, const std::string& name) {
  constexpr int max = 20;
  if (!player.enter("activities")) return false;
  for (int row = 1; row <= max; ++row) {
    const auto event = seenAt(format("activities/right_list_container[%d]/container", row));
    if (!event) return false;
    if (event->words.starts_with(name)) return player.tap(*event);
  }
  return false;
}

void visitRooms(Resident& player) {
  for (const char* entrance : {"occult", "illusion", "adventure_event"}) {
    if (player.chance(0.4) && player.enter(entrance)) playTogether(player);
  }
  if (player.chance(0.4) && openEvent(player, "When the Giants Wake")) playTogether(player);
  player.goHome();
  if (player.chance(0.4) && player.tap("chat_bar/chat_icon")) playTogether(player);
}

const Registered<Habit> rooms{{"rooms", 65, visitRooms}};

}  // namespace
}  // namespace vyn
