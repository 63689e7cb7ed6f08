#include "game/state/progress/story_data.h"

#include "base/models/events.h"
#include "base/models/on_login.h"
#include "base/phone/identity.h"
#include "base/requests/ask.h"
#include "base/storage/single_row.h"
#include "base/text/text.h"
#include "engine/core/singleton.h"
#include "game/state/progress/map_tables.h"
#include "names/GuideStoryType.h"
#include "names/InstanceType.h"
#include "names/StageLevel.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The device's own memory of it.
struct StoryGuideData : SingleRow {
  StoredField<int> storyID{this, "storyID"}, guideID{this, "guideID"};
  StoredField<std::string> funcIDs{this, "funcIDs"};
  StoryGuideData() : SingleRow(db::openGameData(), "storyGuideData") { load(); }
};
RECORD(StoryGuideData, "storyGuideData")

StoryGuideData& remembered() { return db::record<StoryGuideData>(); }

const OnLogin resuming{[](const Value&) { StoryData::get().updateDataFromStorage(); }};

}  // namespace

StoryData& StoryData::get() { return singleton<StoryData>(); }

StoryData::StoryData() {
  listen(event::BATTLE_ENDED, *this, [this](const Event& event) {
    const int stage = event["instance_id"].toInt();
    if (event["instance_type"].toInt() == InstanceType::INSTANCE && event["is_win"] &&
        tables::stage->lev(stage) == StageLevel::NORMAL) {
      setStageID(stage);
    }
  });
}

bool StoryData::isMapOpen(int stageID) const {
  return storyID_ >= tables::map->openStoryID(stageID - stageID % 1000).value_or(0);
}

void StoryData::setStoryID(int id, int state, bool force) {
  if (!force && std::pair(id, state) <= std::pair(storyID_, storyState_)) return;
  storyID_ = id;
  storyState_ = state;
  remembered().storyID = id;
}

void StoryData::setGuideID(int id, bool force) {
  if (!force && id <= guideID_) return;
  guideID_ = id;
  remembered().guideID = id;
}

bool StoryData::awaitsVisit() const {
  return guideID_ == GuideStoryType::GUIDE_CHAPTER_BOSS_START ||
         guideID_ == GuideStoryType::GUIDE_ARENA_START ||
         guideID_ == GuideStoryType::GUIDE_CONQUER_SCHOOL_START;
}

bool StoryData::isDuaringGuide() const {
  return guideID_ < GuideStoryType::GUIDE_ID_HERO_QIANGHUA ||
         (guideID_ < GuideStoryType::GUIDE_ID_SECOND_XIANGQIAN && stageID_ == SECOND_STAGE) ||
         (guideID_ < GuideStoryType::GUIDE_ID_SET_DEFENSE && stageID_ == FIRST_MAP_LAST_STAGE);
}

void StoryData::setFuncIDs(std::vector<int> ids) {
  funcIDs_ = std::move(ids);
  remembered().funcIDs = joinText(funcIDs_, "|");
  remembered().persist();
}

void StoryData::removeFuncID(int id) {
  auto place = std::ranges::find(funcIDs_, id);
  if (place == funcIDs_.end()) return;
  funcIDs_.erase(place);
  setFuncIDs(funcIDs_);
}

void StoryData::persist(int resumeID) {
  Ask(*this, mid::SAVE_STORY,
      {{"story_id", storyID_},
       {"story_state", storyState_},
       {"guide_id", resumeID > 0 ? resumeID : guideID_}})
      .quiet()
      .onOk([this](const Value&) {
        if (guideID_ == GuideStoryType::GUIDE_END)
          fbTracking(FBInAppEventName::TUTORIAL_COMPLETION);
      });
  remembered().persist();
}

void StoryData::reset() {
  storyID_ = storyState_ = guideID_ = stageID_ = 0;
  funcIDs_.clear();
}

void StoryData::onDataFromBackend(const Value& playerInfo) {
  storyID_ = playerInfo["story_id"].toInt();
  storyState_ = playerInfo["story_state"].toInt();
  guideID_ = playerInfo["guide_id"].toInt();
}

void StoryData::updateDataFromStorage() {
  setStoryID(remembered().storyID);
  setGuideID(remembered().guideID);
  std::vector<int> waiting = parseNumberArray(*remembered().funcIDs);
  if (!waiting.empty()) funcIDs_ = std::move(waiting);
}

}  // namespace vyn
