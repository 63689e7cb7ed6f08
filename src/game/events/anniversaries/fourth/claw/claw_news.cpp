#include "game/events/anniversaries/fourth/claw/claw_news.h"

#include "base/text/format.h"
#include "base/text/text.h"
#include "game/activities/centre/activity.h"
#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "names/Activities.h"

namespace vyn {

std::string clawPrizeText(int kind, int choice) {
  std::vector<std::string> prizes;
  for (const Reward& reward : rewardsOfGift(clawGift(kind, choice))) {
    prizes.push_back(num2ThousandsStr(reward.count) + " x " + reward.name());
  }
  return joinText(prizes, ", ");
}

// Others' luck, at the top of the home screen.
static const Registered<Activity> clawNews{
    {.id = Activities::FourthAnniversary,
     .broadcast = [](const std::string& sentence, const Value& msg) {
       return format(sentence, msg["region"].toInt(), msg["player_name"],
                     clawPrizeText(msg["table_id"].toInt(), msg["sub_id"].toInt()));
     }}};

}  // namespace vyn
