#include "game/modes/pet_tower/pet_campaign.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "game/modes/pet_tower/pet_campaign_table.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/CheckMiddleRed.h"
#include "names/FunctionID.h"
#include "names/PetCampaignFloorType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

using FloorType = PetCampaignFloorType;

MODEL(PetCampaign)

static const OnPush towerAtLogin{
    Push::LoginPart, mid::PET_CAMPAIGN_RED_POINT,
    [](const Value& part) { model<PetCampaign>().onLoadPetCampaignAwards(part); }};

void PetCampaign::onRegister() {
  serverTime().every(1, *this, [this] { checkSweep(); });
}

bool PetCampaign::isSuper() const { return state == FloorType::SUPER; }

// -- Records

void PetCampaign::applyFloor(const Value& reached, int floorType) {
  const int floor = reached.toInt();
  real_now_floor = floor + 1;
  now_floor = floor < tables::petCampaign->getMaxLimitFloor(floorType) ? floor + 1 : floor;
}

void PetCampaign::applyNormal(const Value& record) {
  applyFloor(record["now_floor"], FloorType::NORMAL);
  begin_sweep_time = record["begin_sweep_time"].integer();
  is_can_sweep = record["is_can_sweep"].toInt();
  can_sweep_times = record["can_sweep_times"].toInt();
  challenge_times = record["challenge_times"].toInt();
  last_now_floor = now_floor;
}

void PetCampaign::initData(const Value& given) {
  const Value& record = given ? given : isSuper() ? super : normal;
  if (isSuper()) {
    applyFloor(record["now_floor"], FloorType::SUPER);
    last_now_floor = now_floor;
    update(superBuyInfo, record["buy_info"]);
    update(superSweepInfo, record["sweep_info"]);
  } else {
    applyNormal(record);
  }
  max_floor = record["max_floor"].toInt() + 1;
  mission_sweep_times = record["mission_sweep_times"].toInt();
}

void PetCampaign::toInnerArr(const Value& source, int floorType) {
  Value& record = floorType == FloorType::NORMAL ? normal : super;
  for (const char* field : {"now_floor", "max_floor", "begin_sweep_time", "is_can_sweep",
                            "mission_sweep_times", "can_sweep_times", "challenge_times"}) {
    if (source.has(field)) record.set(field, source[field]);
  }
}

void PetCampaign::applyInfo(const Value& info) {
  update(normal, info["normal"]);
  update(super, info["super"]);
  if (info["is_super_open"].toInt() == 1) openSuper = true;
  if (state == 0) {
    state = super["state"].toInt() == FloorType::SUPER ? FloorType::SUPER : FloorType::NORMAL;
  }
  initData();
  if (const Value& gifts = info["super"]["awards"]; !gifts.empty()) {
    openWindow("alert_award", {{"awards", gifts}, {"name", tr("SKYCITY_HARD_OPEN_TIP_1")}});
  }
}

void PetCampaign::takeTestFormations() {
  for (const auto& [floor, formation] : super["test_formation"].fields()) {
    const std::string text = formation.text();
    const size_t at = text.find('@');
    TestFormation& team = testFormation[Value(floor).toInt()];
    team = {splitToNumber(text.substr(0, at), '|'), {}};
    const int pet = at == std::string::npos ? 0 : Value(text.substr(at + 1)).toInt();
    if (pet != 0) team.pet = pet;
  }
}

void PetCampaign::getCampaignInfo(Done done) {
  ask(mid::PET_CAMPAIGN_LOAD_INFO)
      .grant([](const Value& info) { return info["super"]["awards"]; }, Show::Nobody)
      .onOk([this](const Value& reply) {
        applyInfo(reply);
        if (isSuper() && !superFloor) superFloor = super["now_floor"].toInt();
        takeTestFormations();
      })
      .then(done);
}

void PetCampaign::onLoadPetCampaignAwards(const Value& part) {
  normal = part;
  initData();  // the login may be repeated while the super floors are open
  if (part["awards"].empty()) return;
  awards = part["awards"];
  has_red = true;
  begin_sweep_time = 1;
}

Value PetCampaign::takeAwards() {
  if (!awards.empty()) clearRed();
  return std::exchange(awards, {});
}

void PetCampaign::clearRed() {
  has_red = false;
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::SKY}});
}

void PetCampaign::setStateBaseOnCampaignID(int campaignID) {
  const CampaignTable& stages = *tables::campaign;
  if (openSuper && stages.campaignType(campaignID) == CampaignType::PET &&
      stages.getFloorType(campaignID) == FloorType::SUPER) {
    state = FloorType::SUPER;
  }
  initData();
}

// -- Climbing

void PetCampaign::battleResult(Done done, const Value& params) {
  const bool isWin = static_cast<bool>(params["is_win"]);
  if (!isWin && !isSuper()) return done(error::OK, Value::record());
  ask(mid::PET_CAMPAIGN_BATTLE_RESULT, params)
      .grant([](const Value& reply) { return reply["info"]["super"]["awards"]; }, Show::Nobody)
      .onOk([this, isWin](const Value& reply) {
        if (isSuper()) lastSuperMaxFloor = max_floor;
        if (isWin) applyWin(reply);
      })
      .then(done);
}

void PetCampaign::applyWin(const Value& reply) {
  toInnerArr({{"now_floor", reply["now_floor"]}, {"max_floor", reply["max_floor"]}}, state);
  if (reply.has("info")) {
    applyInfo(reply["info"]);
    if (isSuper()) lastSuperMaxFloor = max_floor;
  }
  const Value& record = isSuper() ? super : normal;
  applyFloor(record["now_floor"], state);
  max_floor = record["max_floor"].toInt() + 1;
}

void PetCampaign::restart(Done done) {
  ask(mid::PET_CAMPAIGN_RESTART)
      .onOk([this](const Value& reply) {
        toInnerArr(reply, FloorType::NORMAL);
        applyNormal(normal);
        last_now_floor = now_floor = real_now_floor;
      })
      .then(done);
}

void PetCampaign::saveSuperFloor(const Value& params, Done done) {
  ask(mid::PET_CAMPAIGN_SAVE_SUPER, params)
      .onOk([this, params](const Value&) {
        state = params["state"].toInt();
        super.set("now_floor", params["floor"]);
        initData();
      })
      .then(done);
}

// -- Sweeping

std::optional<int64_t> PetCampaign::sweepEnd() const {
  const int64_t start = normal["begin_sweep_time"].integer();
  if (start <= 0) return {};
  return start + tables::petCampaign->getSweepTime(normal["now_floor"].toInt(),
                                                   normal["max_floor"].toInt());
}

void PetCampaign::checkSweep() {
  const std::optional<int64_t> end = sweepEnd();
  if (has_red || !end || *end > serverTime().getServerTime()) return;
  if (!isFuncOpen(FunctionID::ID_PET)) return;
  has_red = true;
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::SKY}});
}

void PetCampaign::beginSweep(Done done) {
  ask(mid::PET_CAMPAIGN_RECORD_SWEEP_TIME)
      .onOk([this](const Value& reply) {
        toInnerArr(reply, FloorType::NORMAL);
        begin_sweep_time = normal["begin_sweep_time"].integer();
        can_sweep_times = normal["can_sweep_times"].toInt();
      })
      .then(done);
}

void PetCampaign::finishSweep(Done done, const Value& params) {
  ask(mid::PET_CAMPAIGN_SWEEP, params)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) {
        toInnerArr(reply, FloorType::NORMAL);
        if (!isSuper()) applyNormal(normal);
        clearRed();
      })
      .then(done);
}

void PetCampaign::awakeSweep(Done done, const Value& params) {
  ask(mid::PET_CAMPAIGN_AWAKE_SWEEP, params ? params : Value{{"floor", 50}})
      .onOk([this, done](const Value& reply) {
        if (reply["info"].empty()) return;
        toInnerArr(reply["info"]["normal"], FloorType::NORMAL);
        mission_sweep_times = normal["mission_sweep_times"].toInt();
        done(error::OK, reply);
      });
}

void PetCampaign::sweepSuper(const Value& params, Done done) {
  ask(mid::PET_CAMPAIGN_SWEEP_SUPER, params)
      .spend(tables::misc->skyCitySuperPaper, 1)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) {
        update(superSweepInfo, reply["sweep_info"]);
        super.set("sweep_info", superSweepInfo);
      })
      .then(done);
}

void PetCampaign::buySuper(const Value& params, Done done) {
  ask(mid::PET_CAMPAIGN_BUY_SUPER, params)
      .onOk([this](const Value& reply) {
        update(superSweepInfo, reply["sweep_info"]);
        update(superBuyInfo, reply["buy_info"]);
        super.set("sweep_info", superSweepInfo).set("buy_info", superBuyInfo);
      })
      .then(done);
}

}  // namespace vyn
