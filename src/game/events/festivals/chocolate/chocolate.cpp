#include "game/events/festivals/chocolate/chocolate.h"

#include "base/tables/translation.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "game/events/festivals/chocolate/fruit/fruit_setup.h"
#include "game/events/festivals/chocolate/map/chocolate_map_tables.h"
#include "names/Activities.h"

namespace vyn {

MODEL(Chocolate)

Chocolate::Chocolate() : EventModel(Activities::CHOCOLATE), fruit(*this, fruitSetup()) {}

void Chocolate::enterMap(Done done) {
  ask(mid::CHOCOLATE_MAP_INFO)
      .onOk([this](const Value& reply) {
        takeMap(reply);
        if (stage() != 1) return toast(tr("ACTIVITY_MAP_CLOSED"));
        const auto open = [] { openWindow("chocolate_map"); };
        if (mapInfo["base_info"]["first_enter"].toInt() != 1) return open();
        openWindow("school_story_talk", {{"talk_id", "story11771000"}, {"callback", open}});
      })
      .then(std::move(done), Ask::OnlyOk);
}

// The map goes on from where it was only if the fight leads from there to what the server says.
void Chocolate::takeMap(const Value& reply) {
  if (lastFight) {
    Value stages = mapInfo["campaign_list"];
    stageMap::settle(*tables::chocolateCampaignTable, stages, lastFight->stage,
                     lastFight->told["star"].toInt());
    if (stages != reply["campaign_list"]) lastFight.reset();
  }
  const Value before = mapInfo["campaign_list"];
  mapInfo = reply;
  if (lastFight) mapInfo.set("campaign_list", before);
}

}  // namespace vyn
