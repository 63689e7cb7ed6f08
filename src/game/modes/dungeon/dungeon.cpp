#include "game/modes/dungeon/dungeon.h"

#include "base/names/constants.h"
#include "base/time/server_time.h"
#include "names/InstanceType.h"
#include "names/StageLevel.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Dungeon)

void DungeonItem::populate(const Value& entry) {
  isOpen_ = entry["is_open"].toInt() == 1;
  mapID_ = entry["table_id"].toInt();
  progress_ = {entry["passed_stage_id"].toInt(), entry["current_stage_id"].toInt()};
  startTime_ = entry["start_time"].integer();
  endTime_ = entry["end_time"].integer();
  stages_.clear();
  for (const Value& stage : entry["stages"]) {
    stages_.push_back({stage["table_id"].toInt(), stage["player_id"].integer(),
                       stage["player_name"].text(), stage["start_time"].integer(),
                       stage["end_time"].integer()});
  }
  if (entry.has("stages")) return;
  for (int id : tables::stage->stages(mapID_, StageLevel::NORMAL)) stages_.push_back({id});
}

int DungeonItem::getNextOpenDay() const {
  const int64_t wait = startTime_ - serverTime().getServerTime();
  return wait > 0 ? static_cast<int>((wait - 1) / OneDaySec + 1) : 0;
}

int DungeonItem::getStageIdx(int stageID) const {
  for (int place = static_cast<int>(stages_.size()); place >= 1; --place) {
    if (nth(stages_, place).stageID == stageID) return place;
  }
  return -1;
}

void DungeonItem::pass(int stageID) { progress_.pass(stageID, StageLevel::NORMAL); }

Dungeon::Dungeon()
    : once_(*this, mid::LOAD_DUNGEON, [this](const Value& reply) {
        items_.clear();
        for (const Value& entry : reply["list"]) items_.emplace_back().populate(entry);
      }) {}

void Dungeon::onRegister() {
  registerEvent(event::BATTLE_ENDED, [this](const Event& event) {
    if (event["instance_type"].toInt() != InstanceType::DUNGEON || !event["is_win"]) return;
    const int stage = event["instance_id"].toInt();
    if (DungeonItem* item = getDungeonItemByID(tables::stage->mapID(stage))) item->pass(stage);
  });
  registerEvent(event::RELOAD, [this](const Event& event) {
    if (event["params"]["secret_open"].toInt() == 1) once_.forget();
  });
}

void Dungeon::load(bool reset, Done done) {
  if (reset) {
    once_.forget();
    items_.clear();
  }
  once_.load(done);
}

std::vector<DungeonItem> Dungeon::getOpenDungeonItems() const {
  std::vector<DungeonItem> open = items_;
  std::erase_if(open, [](const DungeonItem& item) { return !item.isOpen(); });
  return open;
}

DungeonItem* Dungeon::getDungeonItemByID(int mapID) {
  const auto found = std::ranges::find(items_, mapID, &DungeonItem::getMapID);
  return found == items_.end() ? nullptr : &*found;
}

}  // namespace vyn
