#include "base/data/lists.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "engine/scene/label.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_tables.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/world_map.h"
#include "names/LibraryMissionState.h"

namespace vyn {
namespace {

LibraryProgress playerLibraryProgress() {
  LibraryProgress progress;
  progress.lev = selfPlayer().lev;
  progress.chapter = model<WorldMap>().normal_chapter_id;
  progress.levelOfHero = [](int tableID) {
    const Ref<Hero> hero = selfPlayer().getHeroByTableID(tableID);
    return hero ? hero->getLevel() : 0;
  };
  progress.hasSkin = [](int item) { return selfPlayer().isHaveSkin(item); };
  return progress;
}

bool hasRecordWith(const Value& records, const char* field, int value) {
  return std::ranges::any_of(records,
                             [&](const Value& record) { return record[field].toInt(-1) == value; });
}

}  // namespace

// -- Stories

bool Library::isTalkOpen(int id) const { return playerLibraryProgress().opensTalk(id); }

void Library::initTalkOPenList() {
  talkOpenList.clear();
  for (const auto& [key, state] : talkInfo.fields()) {
    const int id = Value(key).toInt();
    talkOpenList[id] = isTalkOpen(id);
  }
}

bool Library::isStoryItemRedPointShow(int story) {
  initTalkOPenList();
  return std::ranges::any_of(tables::libraryTalkTable->getTalkIdsByIdPrefix(story), [this](int id) {
    return lookUp(talkOpenList, id) && talkInfo[std::to_string(id)].toInt() == 0;
  });
}

bool Library::isSchoolStoryRedPointShow() {
  for (int story = 1; story <= tables::libraryTalkTable->getStoryTotalNum(); ++story) {
    if (isStoryItemRedPointShow(story)) return true;
  }
  return false;
}

// -- Memories

void Library::initMemoryCollectInfoList() {
  const LibraryProgress progress = playerLibraryProgress();
  memories_.clear();
  for (int position = 1; position <= static_cast<int>(tables::libraryCG->size()); ++position) {
    const std::vector<bool> met = progress.memoryConditions(position);
    memories_.push_back({!isInTable(met, false), met});
  }
}

bool Library::isMemoryCollectRedPointShow() {
  initMemoryCollectInfoList();
  for (int position = 1; position <= std::ssize(memories_); ++position) {
    if (isMemoryCollectItemRedPointShow(position)) return true;
  }
  return false;
}

const Library::Memory& Library::getMemoryCollectItemInfo(int position) const {
  return nth(memories_, position);
}

bool Library::isMemoryCollectItemRedPointShow(int position) const {
  return nth(memories_, position).isOpen && nth(memoryCollectInfo, position) == 0;
}

void Library::isLibraryRedPointShow(std::function<void(bool)> tell) {
  getLibraryInfos({*this, [this, tell] {
                     const bool isDue =
                         isSchoolStoryRedPointShow() || isMemoryCollectRedPointShow();
                     if (tell) tell(isDue);
                   }});
}

// -- A hero's talks and missions

bool Library::isDialogRedPointShow(const Hero& hero) const {
  return hasRecordWith(infoOf(hero)["partner_dialogs"], "is_read", 0);
}

bool Library::isMissionRedPointShow(const Hero& hero) const {
  return hasRecordWith(infoOf(hero)["partner_missions"], "mission_state",
                       LibraryMissionState::SUCCESS);
}

bool Library::isVisitRedPointShow(const Hero& hero) const {
  return isDialogRedPointShow(hero) || isMissionRedPointShow(hero);
}

bool Library::isMissionOpen(int missionID) {
  return selfPlayer().lev >= tables::libraryMission->openLev(missionID);
}

Value Library::getPartnerMissions(const Hero& hero) const {
  Value open = Value::list();
  for (const Value& mission : infoOf(hero)["partner_missions"]) {
    if (isMissionOpen(mission["mission_id"].toInt())) open.add(mission);
  }
  return open;
}

void Library::formatDifficultyText(Label& label, int missionID) {
  static const std::map<int, Color> colors = {
      {1, {100, 222, 128, 255}}, {2, {117, 106, 109, 255}}, {3, {248, 63, 64, 255}}};
  const int difficulty = tables::libraryMission->difficulty(missionID);
  const std::vector<std::string> names = split(tr("LIBRARY_MISSION_LEVEL"), ',');
  label.setText("(" + nth(names, difficulty) + ")");
  if (colors.contains(difficulty)) label.setTextColor(colors.at(difficulty));
  label.setShadow();
}

}  // namespace vyn
