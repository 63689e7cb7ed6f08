#include "game/campus/event_centre/event_centre.h"

#include "base/requests/push.h"
#include "base/tables/misc.h"
#include "base/time/server_time.h"
#include "base/windows/window_manager.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

using Place = EventCentreBuildingType;

const OnPush buildingsAtLogin{Push::LoginPart, mid::GET_BUILDING_LIST, [](const Value& reply) {
                                model<EventCentre>().onLoadBuildingInfo(reply);
                              }};

EventCentre::Work workOf(const Value& start, const Value& need) {
  EventCentre::Work work;
  update(work.startTime, start);
  update(work.needTime, need);
  return work;
}

}  // namespace

MODEL(EventCentre)

int64_t EventCentre::Work::secondsLeft() const { return end() - serverTime().getServerTime(); }

float EventCentre::Work::percentDone() const {
  if (needTime <= 0) return 100;
  const double share =
      static_cast<double>(needTime - secondsLeft()) / static_cast<double>(needTime);
  return static_cast<float>(100 * std::clamp(share, 0.0, 1.0));
}

void EventCentre::onRegister() {
  serverTime().every(1, *this, [this] { tick(); });
}

// -- The clock

std::vector<EventCentre::Work> EventCentre::runningWork() const {
  std::vector<Work> all{making(Place::DESK).work, making(Place::PETROOM).work, study};
  for (const auto& [type, building] : buidingInfo) all.push_back(building.upgrade);
  std::erase_if(all, [](const Work& work) { return !work.isRunning(); });
  return all;
}

bool EventCentre::isOverdue() const {
  return std::ranges::any_of(runningWork(),
                             [](const Work& work) { return work.secondsLeft() <= 0; });
}

void EventCentre::tick() {
  constexpr int patience = 30;  // seconds, after an answer that didn't help
  if (buidingInfo.empty()) return;
  mark_.check();
  const int64_t now = serverTime().getServerTime();
  if (isAsking_ || now < nextAsking_ || (deskInfo && !isOutOfDate_ && !isOverdue())) return;
  // The answer may make heroes stronger, which must not happen in the middle of their fight.
  if (!WindowManager::get().isWindowOpen("main_scene_middle")) return;
  isAsking_ = true;
  nextAsking_ = now + patience;
  ask(mid::GET_BUILDING_LIST)
      .quiet()
      .noRetryPrompt()
      .onOk([this](const Value& reply) { applyBuildings(reply); })
      .then({*this, [this] { isAsking_ = false; }});
}

EventCentre::Making EventCentre::making(int type) const {
  if (type == Place::DESK) return deskInfo.value_or(Making());
  return type == Place::PETROOM ? petRoomInfo.value_or(Making()) : Making();
}

bool EventCentre::hasNews(int type) const {
  return building(type).newEvolve || making(type).makeItem > 0 ||
         (type == Place::CABINET && recentCompleteSkill != 0);
}

EventCentre::RedPoint EventCentre::getRedPointInfo() const {
  RedPoint point;
  for (int type = Place::CABINET; type <= Place::PETROOM; ++type) {
    if (type != Place::BOARD && hasNews(type)) point.red = true;
  }
  for (const Work& work : runningWork()) {
    const int64_t left = work.secondsLeft();
    if (left >= 0 && (point.seconds < 0 || left < point.seconds)) point.seconds = left;
  }
  return point;
}

void EventCentre::marksChanged() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK,
                {{"params", mark_.isOn() ? CheckMiddleRed::EVENT_CENTRE
                                         : CheckMiddleRed::EVENT_CENTRE_CANCEL}});
}

// -- Buildings

void EventCentre::onLoadBuildingInfo(const Value& reply) {
  creditedAwards_ = 0;
  curLearnSkill = 0;  // the heroes were just told what they have studied
  applyBuildings(reply);
}

void EventCentre::applyBuildings(const Value& reply) {
  if (!reply.has("building_list")) return;
  buidingInfo.clear();
  for (const auto& [type, record] : reply["building_list"].fields()) {
    applyBuilding(Value(type).toInt(), record);
  }
  applyMaking(Place::DESK, reply["desk_info"]);
  applyMaking(Place::PETROOM, reply["pet_cabin_info"]);
  applyStudy(reply["cabinet_info"]);
  updateHeroBookshelfLevel();
  isOutOfDate_ = false;
  if (deskInfo && !isOverdue()) nextAsking_ = 0;
  changed();
}

void EventCentre::applyBuilding(int type, const Value& record) {
  if (!record.has("lev")) return;
  buidingInfo[type] = {record["lev"].toInt(), workOf(record["start_time"], record["need_time"]),
                       record["new_evolve"].toInt() == 1};
}

void EventCentre::updateHeroBookshelfLevel() {
  const Building& shelf = building(Place::BOOKSHELF);
  if (shelf.newEvolve) selfPlayer().updateBookShelfLev(shelf.lev);
}

void EventCentre::getBuildingList(Done done) {
  ask(mid::GET_BUILDING_LIST)
      .onOk([this](const Value& reply) { applyBuildings(reply); })
      .then(done);
}

void EventCentre::upgradeBuilding(int type, Done done) {
  ask(mid::UPGRADE_BUILDING, {{"type", type}})
      .onOk([this, type](const Value& reply) {
        Building& building = buidingInfo[type];
        update(building.lev, reply["lev"]);
        building.upgrade = workOf(reply["start_time"], reply["need_time"]);
      })
      .then(done);
}

void EventCentre::cancelEvolveBuilding(int type, Done done) {
  ask(mid::CANCEL_EVOLVE_BUILDING, {{"type", type}})
      .onOk([this, type](const Value& reply) { applyBuilding(type, reply["building_info"]); })
      .then(done);
}

void EventCentre::speedUpBuilding(int type, Done done) {
  ask(mid::SPEED_UP_BUILDING, {{"type", type}})
      .onOk([this, type](const Value& reply) {
        if (!reply.has("lev")) return;
        buidingInfo[type] = {.lev = reply["lev"].toInt(), .upgrade = {}, .newEvolve = true};
        updateHeroBookshelfLevel();
      })
      .then(done);
}

void EventCentre::confirmBuildingUpgrade(int type, Done done) {
  ask(mid::CONFIRM_BUILDING_UPGRADE, {{"type", type}})
      .onOk([this, type](const Value&) {
        if (buidingInfo.contains(type)) buidingInfo[type].newEvolve = false;
        changed();
      })
      .then(done);
}

void EventCentre::finishUpgrade(int type) {
  if (!building(type).upgrade.isRunning()) return;
  ++buidingInfo[type].lev;
  buidingInfo[type].upgrade = {};
  isOutOfDate_ = true;
}

// -- The desk and the pet room

void EventCentre::applyMaking(int type, const Value& record) {
  if (record.empty()) return;
  Making making{.work = {},
                .item = record["item_id"].toInt(),
                .makeItem = record["make_item"].toInt(),
                .petID = record["pet_id"].toInt()};
  if (record["is_making"].toInt() == 1) {
    making.work = workOf(record["make_start_time"], record["make_need_time"]);
  }
  (type == Place::DESK ? deskInfo : petRoomInfo) = making;
  applyBuilding(type, record["building_info"]);
}

void EventCentre::loadMaking(int type, Done done) {
  ask(type == Place::DESK ? mid::GET_DESKP_INFO : mid::GET_PET_ROOM_INFO)
      .onOk([this, type](const Value& reply) {
        applyMaking(type, reply);
        changed();
      })
      .then(done);
}

// For requests whose replies don't contain the new state of the work.
Done EventCentre::afterLoading(int type, Done done) {
  const auto load = [this, type, done](const Value& reply) {
    loadMaking(type, {*this, [this, done, reply](int code, const Value&) {
                        if (code != error::OK) isOutOfDate_ = true;
                        done(error::OK, reply);
                      }});
  };
  return doneIfOk(*this, load, done);
}

void EventCentre::getDeskpInfo(Done done) { loadMaking(Place::DESK, done); }
void EventCentre::getPetRoomInfo(Done done) { loadMaking(Place::PETROOM, done); }

void EventCentre::makeItem(int item, Done done) {
  ask(mid::MAKE_ITEM, {{"item_id", item}}).then(afterLoading(Place::DESK, done));
}

void EventCentre::makePetItem(int item, Done done) {
  ask(mid::MAKE_PET_ITEM, {{"item_id", item}}).then(afterLoading(Place::PETROOM, done));
}

void EventCentre::cancelMaking(int type, Done done) {
  ask(mid::CANCEL_MAKE_ITEM, {{"building_type", type}}).then(afterLoading(type, done));
}

void EventCentre::accelerateMakeItem(int type, int glue, Done done) {
  ask(mid::ACCELERATE_MAKE_ITEM, {{"building_type", type}, {"num", glue}})
      .spend(tables::misc->eventCentreAccelerateItem, glue)
      .then(afterLoading(type, done));
}

void EventCentre::confirmMakeItem(int type, Done done) {
  const int item = making(type).makeItem;
  ask(mid::CONFIRM_MAKE_ITEM, {{"building_type", type}})
      .grant(item, tables::eventCentreRecipeTable->count(item), Show::AtOnce)
      .onOk([this, type](const Value&) {
        if (auto& info = type == Place::DESK ? deskInfo : petRoomInfo) info->makeItem = 0;
        changed();
      })
      .then(done);
}

// -- Recycling and the administration

void EventCentre::getRecycleInfo(Done done) {
  ask(mid::GET_RECYCLE_INFO)
      .onOk([this](const Value& reply) { applyBuilding(Place::TRASH, reply["building_info"]); })
      .then(done);
}

void EventCentre::recycleItems(int item, int count, Done done) {
  ask(mid::RECYCLE_ITEMS, {{"item_id", item}, {"item_num", count}}).spend(item, count).then(done);
}

void EventCentre::getAdminInfo(Done done) { ask(mid::GET_ADMIN_INFO).then(done); }

void EventCentre::adminConversion(int from, int to, Done done) {
  ask(mid::ADMIN_CONVERSION, {{"from_type", from}, {"to_type", to}}).then(done);
}

// -- The cabinet

void EventCentre::applyStudy(const Value& record) {
  if (record.empty()) return;
  const int studied = curLearnSkill;
  study = workOf(record["start_time"], record["need_time"]);
  update(curLearnSkill, record["cur_learn_skill"]);
  if (!study.isRunning()) curLearnSkill = 0;
  update(recentCompleteSkill, record["recent_complete_skill"]);
  // The hero has it from now on, whether or not the player looks into the cabinet.
  const bool hasEnded = studied != 0 && studied != curLearnSkill && studied == recentCompleteSkill;
  if (hasEnded) levUp(studied);
}

void EventCentre::getCabinetInfo(Done done) {
  ask(mid::GET_CABINET_INFO)
      .onOk([this](const Value& reply) {
        applyStudy(reply["cabinet_info"]);
        applyBooks(reply["book_info"]);
      })
      .then(done);
}

void EventCentre::learnSkill(int skill, Done done) {
  ask(mid::LEARN_SKILL, {{"skill_id", skill}})
      .onOk([this](const Value& reply) { applyStudy(reply["cabinet_info"]); })
      .then(done);
}

void EventCentre::giveUpLearnSkill(Done done) {
  ask(mid::GIVE_UP_LEARN_SKILL)
      .onOk([this](const Value& reply) { applyStudy(reply["cabinet_info"]); })
      .then(done);
}

void EventCentre::speedUpSkill(Done done) {
  ask(mid::SPEED_UP_SKILL)
      .onOk([this](const Value& reply) {
        applyStudy(reply["cabinet_info"]);
        applySkills(reply["book_id"].toInt(), reply["book_info"]);
      })
      .then(done);
}

void EventCentre::confirmSkillUpgrade(Done done) {
  const auto confirmed = [this, done](const Value& reply) {
    done(error::OK, reply);
    showFinishedStudy();
  };
  ask(mid::CABINET_SKILL_CONFIRM).then(doneIfOk(*this, confirmed, done));
}

void EventCentre::showFinishedStudy() {
  if (recentCompleteSkill == 0) return;
  openWindow("junk_chest_skill_up_ok");
  const auto book = allBooks.find(tables::cabinetSkillTable->skillbook(recentCompleteSkill));
  if (book != allBooks.end() && book->second.isFinished()) openWindow("junk_chest_finish_book");
  recentCompleteSkill = 0;
  changed();
}

// -- The notice board

void EventCentre::getNoticeBoardInfo(Done done) {
  ask(mid::GET_NOTICE_BOARD_INFO)
      .grant([this](const Value& reply) { return newPay(reply["award_log"]); }, Show::Nobody)
      .onOk([this](const Value& reply) { loadBusyPartners_(reply["doing_mission_list"]); })
      .then(done);
}

void EventCentre::loadBusyPartners_(const Value& missions) {
  busyPartners_.clear();
  for (const Value& mission : missions) {
    busyPartners_.push_back(mission["leader"].toInt());
    for (int partner : mission["partners"].integers()) busyPartners_.push_back(partner);
  }
  changed();
}

// The server sends the log again until it is confirmed, and marks as in_bag what it gave before the
// bag was last loaded.
Value EventCentre::newPay(const Value& log) {
  Value items = Value::list();
  for (size_t i = creditedAwards_; i < log.size(); ++i) {
    const MissionPay pay = MissionPay::earned(log[i]);
    if (log[i].has("in_bag")) continue;
    items.add({{"item_id", pay.item}, {"item_num", pay.itemCount}});
  }
  creditedAwards_ = log.size();
  return items;
}

void EventCentre::receiveMission(const Value& params, Done done) {
  Ask asking(*this, mid::RECEIVE_MISSION, params);
  if (params["wish_crystal"].toInt() == 1) {
    asking.spend(static_cast<int>(tables::misc->blessing_crystal), 1);
  }
  asking.then(done);
}

void EventCentre::giveUpMission(int mission, Done done) {
  ask(mid::GIVE_UP_MISSION, {{"mission_id", mission}}).then(done);
}

void EventCentre::confirmNewAwardLog(Done done) {
  ask(mid::CONFIRM_NEW_AWARD_LOG).onOk([this](const Value&) { creditedAwards_ = 0; }).then(done);
}

void EventCentre::getNoticeBoardReport(int64_t battle, Done done) {
  ask(mid::GET_NOTICE_BOARD_REPORT, {{"battle_id", battle}}).then(done);
}

}  // namespace vyn
