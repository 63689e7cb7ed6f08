#include <numeric>

#include "game/events/specials/voice_link/cv_link.h"
#include "game/events/specials/voice_link/voice_tables.h"
#include "walks/finger.h"
#include "walks/walk.h"

namespace vyn {
namespace {

Point middleOfVoice(const std::string& place) {
  const Node& node = *findPlace("cv_link/" + place);
  return node.toWorld({node.contentSize().width / 2, node.contentSize().height / 2});
}

// "name_voices 4": each of today's heroes gets an actor's name, and four of them the right one.
void nameVoicesStep(Playthrough& game, Words words) {
  const std::vector<int> heroes = model<CvLink>().dailyIDs();
  std::vector<int> cards(heroes.size());
  std::iota(cards.begin(), cards.end(), 1);
  const auto right = [&] {
    int count = 0;
    for (size_t hero = 0; hero < heroes.size(); ++hero) {
      count += textAt(format("cv_link/name_%d/name_txt", cards[hero])) ==
               tables::activityCvLink->cv(heroes[hero]);
    }
    return count;
  };
  while (right() != std::stoi(words[0])) {
    if (!std::next_permutation(cards.begin(), cards.end()))
      throw Error("no order of the names has exactly " + words[0] + " right");
  }
  for (int hero = 1; hero <= std::ssize(heroes); ++hero) {
    const std::string card = format("name_%d", cards[static_cast<size_t>(hero - 1)]);
    const Point way = middleOfVoice(format("hero_%d/name_bg", hero)) - middleOfVoice(card);
    game.drag("cv_link/" + card, way);
  }
}
const Registered<WalkStep> nameVoices{{"name_voices", nameVoicesStep, 1}};

}  // namespace
}  // namespace vyn
