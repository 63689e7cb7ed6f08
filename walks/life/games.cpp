#include "walks/life/games.h"

namespace vyn {
namespace {

// A round of each, in the steps of a walk (walks/walk.h, walks/features).
const std::map<std::string, std::vector<std::string>>& rounds() {
  static const std::map<std::string, std::vector<std::string>> rounds{
      {"activity_fishing_main", {"btn_start_1", "pull_line in_time"}},
      {"beach_main_wnd", {"join_fish", "attack_btn", "wait 4"}},
      {"card_match", {"find_pair"}},
      {"chocolate_fruits_catch", {"catch_fruit"}},
      {"cv_link", {"name_voices 6", "answer_btn", "cv_link_confirm/sure_btn", "wait 2"}},
      {"dragon_boat_boating", {"row 200"}},
      {"dragon_boat_select_team", {"list[1]", "list[2]", "list[3]", "button_boating"}},
      {"dragon_boat2017_boating", {"row_by_moonlight 100"}},
      {"firework_main", {"photograph 3"}},
      {"flappy_bird_main", {"btn_start", "fly 200", "until flappy_bird_result"}},
      {"fourth_anni_ufocatcher", {"play_claw"}},
      {"gold_catch", {"dig"}},
      {"playoffs_vs_ready", {"ready_btn", "until sync_select_team 30"}},
      {"sync_select_team", {"draft_until 8", "until battle_top 30"}},
      {"text_paper_quiz", {"answer_1", "next_btn"}},
      {"third_diglett_hammer", {"hit_moles"}},
      {"throw_sandbag", {"btn_start", "dodge 100", "wait 2"}},
  };
  return rounds;
}

}  // namespace

bool playGame(Resident& player) {
  constexpr int maxRounds = 40;
  const Ref<BaseWindow> front = frontWindow();
  const auto round = rounds().find(front ? front->name() : "");
  if (round == rounds().end()) return false;
  if (player.today.add("games", round->first) > maxRounds) return false;
  player.diary.write("plays " + round->first);
  const size_t asked = player.requests();
  try {
    player.take(round->second);
  } catch (const Error& error) {
    player.diary.write(error.what());  // the day's tries are used up
    player.today.set("games", round->first, maxRounds);
  }
  return player.requests() > asked;
}

}  // namespace vyn
