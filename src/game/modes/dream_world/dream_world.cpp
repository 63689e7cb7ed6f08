#include "game/modes/dream_world/dream_world.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/standards/hero_standard.h"
#include "game/ui/window.h"
#include "names/mid.h"
#include "names/ui_align.h"

namespace vyn {

MODEL(DreamWorld)

namespace {

void setAtGrid(std::vector<int>& flags, int grid, int value) {
  if (grid < 1) return;
  if (std::ssize(flags) < grid) flags.resize(grid);
  flags[grid - 1] = value;
}

}  // namespace

void DreamWorld::applyBaseInfo(const Value& reply) {
  update(baseInfo, reply["base_info"]);
  mapType = baseInfo["map_type"].toInt();
}

void DreamWorld::applyState(const Value& reply) {
  update(coolTimeInfo, reply["cooltime_info"]);
  update(mapRoles, reply["map_roles"]);
  applyBaseInfo(reply);
}

void DreamWorld::applyMap(const Value& reply) {
  if (reply.has("map_detail")) dealWithMapDetail(reply["map_detail"]);
  applyState(reply);
}

void DreamWorld::dealWithMapDetail(const Value& list) {
  mapDetail = list;
  int grid = 0;
  for (const Value& entry : list) {
    const std::vector<int> parts = splitToNumber(entry.text(), '@');
    setAtGrid(mazeFog, ++grid, nth(parts, 1));
    setAtGrid(eventIndex, grid, nth(parts, 2));
  }
}

int DreamWorld::eventAt(int grid) const { return nth(eventIndex, grid); }

void DreamWorld::loadInfo(Done done) {
  ask(mid::GET_DREAM_WORLD_INFO)
      .onOk([this](const Value& reply) {
        applyBaseInfo(reply);
        update(ticketNum, reply["ticket_num"]);
      })
      .then(done.onlyOk());
}

void DreamWorld::startExplore(int kind, Done done) {
  ask(mid::START_DREAM_WORLD_EXPLORE, {{"map_type", kind}})
      .onOk([this](const Value& reply) {
        applyMap(reply);
        --ticketNum;
        changed();
      })
      .then(done.onlyOk());
}

void DreamWorld::getMap(Done done) {
  ask(mid::GET_DREAM_WORLD_MAP)
      .onOk([this](const Value& reply) { applyMap(reply); })
      .then(done.onlyOk());
}

std::vector<int> DreamWorld::openedGrids(const MapInfo& info) const {
  if (!info.map) return {};
  return changedGrids(*info.map, [this](int grid) { return nth(mazeFog, grid); });
}

void DreamWorld::updateMapInfo(const MapInfo& info, Done done) {
  const std::vector<int> opened = openedGrids(info);
  ask(mid::DREAM_WORLD_UPDATE_MAP,
      {{"open_grid_ids", opened}, {"current_grid", info.pos.value_or(0)}})
      .onOk([this, opened](const Value&) {
        for (int grid : opened) setAtGrid(mazeFog, grid, 0);
      })
      .then(done.onlyOk());
}

void DreamWorld::dealEvent(const MapInfo& info, Done done, Done failed) {
  const int grid = info.grid_id.value_or(0);
  lastEventInfo = {info.pos.value_or(0), grid};
  ask(mid::DREAM_WORLD_DEAL_EVENT, {{"grid_id", grid},
                                    {"event_idx", info.event_idx.value_or(0)},
                                    {"open_grid_ids", openedGrids(info)},
                                    {"current_grid", lastEventInfo.pos},
                                    {"extra_data", info.extra_data}})
      .grant("awards", Show::ByCaller)
      .then(doneIfOk(
          *this, [this, grid, done](const Value& reply) { applyEventResult(grid, reply, done); },
          failed));
}

void DreamWorld::applyEventResult(int grid, const Value& reply, const Done& done) {
  // A reply without the cell's state would start the same event again and again.
  const Value& next = reply["grid_info"]["event_idx"];
  autoEvent = !next.isNothing();
  applyState(reply);
  setAtGrid(eventIndex, grid, next.toInt(eventAt(grid)));
  if (!autoEvent) lastEventInfo.grid_id = 0;
  changed();
  if (reply.has("awards")) {
    selfPlayer().showRewards(reply["awards"], done);
  } else {
    done(error::OK, reply);
  }
  if (baseInfo["is_going"].toInt() != 0) return;
  autoEvent = false;
  notice(tr("DREAM_WORLD_END_TIP"), [] { model<DreamWorld>().leaveMap(); },
         {{"align", ui_align::CENTER}});
}

void DreamWorld::leaveMap() {
  closeWindow("dream_world_explore");
  changed();
}

void DreamWorld::resetCoolTime(const Value& params, Done done) {
  ask(mid::DREAM_WORLD_RESET_COOL_TIME, params)
      .onOk([this](const Value& reply) { update(coolTimeInfo, reply["cooltime_info"]); })
      .then(done.onlyOk());
}

void DreamWorld::giveUpExplore(Done done) {
  ask(mid::DREAM_WORLD_GIVE_UP)
      .onOk([this](const Value& reply) {
        applyBaseInfo(reply);
        leaveMap();
      })
      .then(done.onlyOk());
}

void DreamWorld::setMapInfo(const MapInfo& info) {
  if (info.grid_id) tempInfo.grid_id = info.grid_id;
  if (info.event_idx) tempInfo.event_idx = info.event_idx;
  if (info.map) tempInfo.map = info.map;
  if (info.pos) tempInfo.pos = info.pos;
}

// -- Tasks

const Value& DreamWorld::tasksOf(int kind) const { return taskList[kind - 1]; }

void DreamWorld::getTaskList(Done done) {
  ask(mid::DREAM_WORLD_GET_TASK_LIST)
      .onOk([this](const Value& reply) { update(taskList, reply["task_list"]); })
      .then(done);
}

void DreamWorld::getTaskAward(int kind, int taskID, int index, Done done) {
  ask(mid::DREAM_WORLD_GET_TASK_AWARD, {{"map_type", kind}, {"task_id", taskID}})
      .grant("awards", Show::ByCaller)
      .onOk([this, kind, index, done](const Value& reply) {
        if (tasksOf(kind)[index - 1]) {
          update(taskList.edit(size_t(kind - 1)).edit(size_t(index - 1)), reply["task_info"]);
        }
        selfPlayer().showRewards(reply["awards"], done);
        if (reply["is_get_title"].toInt() != 0) {
          if (reply["title_info"]) selfPlayer().changeTitleInfo(reply["title_info"]);
          toast(tr("DREAM_WORLD_TITLE_TIP"));
        }
      });
}

// -- Full strength

namespace {

// The flags are those of the form before any awakening, and what is possible counts as done.
HeroStandard dreamStandard() {
  auto awakensTwice = [](const Unit& unit) {
    return tables::hero->isCanAwakeTwice(unit.getFirstTableID()) == 1;
  };
  auto awakens = [](const Unit& unit) {
    return tables::hero->isCanAwaken(unit.getFirstTableID()) == 1;
  };
  return {.rows = {{awakensTwice, {100, 100, 80, 60, 40, 40}, {1, 1, 1, 1, 1, 1}},
                   {awakens, {100, 100, 80, 60, 40, 0}, {1, 1, 1, 1, 1, 1}},
                   {{}, {100, 100, 80, 60, 0, 0}, {0, 1, 1, 1, 1, 1}}},
          .second = HeroStandard::IfPossible};
}

}  // namespace

void DreamWorld::formatNewHeros(const std::vector<Ref<Hero>>& heroes) {
  constexpr int superStars = 8;
  HeroStandard standard = dreamStandard();
  for (const Ref<Hero>& hero : heroes) {
    standard.star = isSuperHero(hero->getTableID()) ? superStars : MAX_STAR_LEVEL;
    standard.apply(*hero);
  }
}

void DreamWorld::formatNewPets(const std::vector<Ref<Pet>>& pets) {
  dreamStandard().applyToAll(pets);
}

}  // namespace vyn
