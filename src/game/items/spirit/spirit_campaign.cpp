#include "game/items/spirit/spirit_campaign.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "names/mid.h"

namespace vyn {

MODEL(SpiritCampaign)

static const OnPush runsAtLogin{
    Push::LoginPart, mid::HUNQI_START_GAME_GET_INFO,
    [](const Value& info) { model<SpiritCampaign>().spiritCampaignInfo = info; }};

void SpiritCampaign::onRegister() {
  constexpr int ofRuns = 12;
  serverTime().setNotificationDelay(ofRuns, *this, [this] { return secondsOfRunsLeft(); });
}

int64_t SpiritCampaign::secondsOfRunsLeft() const {
  const int64_t start = spiritCampaignInfo["auto_start_time"].integer();
  if (start < 1) return -1;
  const double minutes = spiritCampaignInfo["auto_times"].number() *
                         tables::misc->getValue("spirit_auto_time").number();
  const int64_t left = start + static_cast<int64_t>(minutes * 60) - serverTime().getServerTime();
  return left < 1 ? -1 : left;
}

}  // namespace vyn
