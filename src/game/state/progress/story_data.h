#pragma once

#include "base/vyn.h"

namespace vyn {

// How far the player has come through the opening story and the first guide. The screens involved
// advance it; it goes back only with `force`. The server keeps it, and the device too, so that a
// guide resumes at the later of the two.
class StoryData : public Object {
 public:
  static StoryData& get();
  StoryData();

  int getStoryID() const { return storyID_; }
  int getStoryState() const { return storyState_; }  // within the story
  void setStoryID(int id, int state = 0, bool force = false);

  // The step of the first guide, of GuideStoryType.
  int getGuideID() const { return guideID_; }
  void setGuideID(int id, bool force = false);

  // Whether the guide to the hidden boss, the arena or the school waits for the first visit there.
  // All guides share one step number, so the others mustn't change it while one is waiting.
  bool awaitsVisit() const;

  // The furthest campaign stage that was won. Some guides wait for one of these two.
  static constexpr int SECOND_STAGE = 101002, FIRST_MAP_LAST_STAGE = 101007;
  int getStageID() const { return stageID_; }
  void setStageID(int id) { stageID_ = std::max(stageID_, id); }
  // Whether the story that opens the map of this stage has been told.
  bool isMapOpen(int stageID) const;

  // Whether the player is still being led by the hand through the first fights.
  bool isDuaringGuide() const;

  // Parts of the game that have opened and whose guide hasn't been played yet.
  const std::vector<int>& getFuncIDs() const { return funcIDs_; }
  void setFuncIDs(std::vector<int> ids);
  void removeFuncID(int id);

  // Saves all this. A guide that can't resume in the middle passes the step to resume at.
  void persist(int resumeID = 0);

  // What the login brings, and then what this device remembers of the same player.
  void onDataFromBackend(const Value& playerInfo);
  void updateDataFromStorage();

  void reset();

  int heroGuideStep = 0;  // where the guide on the hero's page is

 private:
  int storyID_ = 0, storyState_ = 0, guideID_ = 0, stageID_ = 0;
  std::vector<int> funcIDs_;
};

// Where the player is in the first guide, of GuideStoryType.
inline int guideStep() { return StoryData::get().getGuideID(); }

}  // namespace vyn
