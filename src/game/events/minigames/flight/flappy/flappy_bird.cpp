#include "game/events/minigames/flight/flappy/flappy_bird.h"

#include "game/activities/centre/activity.h"
#include "game/events/minigames/flight/flappy/flappy_tables.h"

namespace vyn {
namespace {

FlappyBird::Mission missionOf(const Value& record) {
  return {.id = record["mission_id"].toInt(),
          .count = record["count"].toInt(),
          .isAwarded = record["is_award"].toInt() != 0};
}

// Whether a finished mission still has points to claim.
bool hasMissionDue(const ActivityFacts& facts) {
  for (const Value& record : facts["mission_list"]) {
    const FlappyBird::Mission mission = missionOf(record);
    if (mission.isDone() && !mission.isAwarded) return true;
  }
  return false;
}

// Whether a reached level still has gifts to claim.
bool hasLevelDue(const ActivityFacts& facts) {
  const PointTrack track = flappyTrack();
  const Value& info = facts["base_info"];
  return !track
              .due(info["points"].toInt(), info["award_step_n"].toInt(),
                   info["award_step_s"].toInt(), facts.owned(track.unlockItem) > 0)
              .empty();
}

const Registered<Activity> wingsOverTheIsles{
    {.id = Activities::FlappyBird,
     .entries = {{.text = "FLAPPY_BIRD_ENTER",
                  .feature = "flappy_bird_main",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return hasMissionDue(facts) || hasLevelDue(facts);
                      }}},
     .status = [](const Value& details) {
       return statusText("FLAPPY_BIRD_TEXT_8", details["base_info"]["challenge_times"]);
     }}};

}  // namespace

bool FlappyBird::Mission::isDone() const { return count >= tables::flappyBirdMission->taskNum(id); }

bool FlappyBird::isUnlocked(int partner) const {
  return baseInfo()["status"][static_cast<size_t>(partner - 1)].toInt() == 1;
}

TrackPlace FlappyBird::place() const {
  return {.points = baseInfo()["points"].toInt(),
          .awardStepNormal = baseInfo()["award_step_n"].toInt(),
          .awardStepSpecial = baseInfo()["award_step_s"].toInt()};
}

std::vector<FlappyBird::Mission> FlappyBird::missions() const {
  std::vector<Mission> missions;
  for (const Value& record : details()["mission_list"]) missions.push_back(missionOf(record));
  return missions;
}

bool FlappyBird::isMissionDue() const { return hasMissionDue(ActivityFacts::of(record())); }
bool FlappyBird::isLevelDue() const { return hasLevelDue(ActivityFacts::of(record())); }

void FlappyBird::startGame(int partner, Done done) {
  ask(mid::FLAPPY_BIRD_START_GAME, {{"hero_idx", partner}})
      .onOk([this, partner](const Value&) {
        flight.begin({{"hero_idx", partner}});
        change([](Value& details) {
          addToField(details, "base_info.challenge_times", -1);
          addToField(details, "base_info.play_times", 1);
        });
      })
      .then(std::move(done));
}

void FlappyBird::getAward(int mission, Done done) {
  ask(mid::FLAPPY_BIRD_GET_AWARD, {{"id", mission}})
      .onOk(keeps(points))
      .onOk([this, mission](const Value&) {
        change([mission](Value& details) {
          Value& missions = details.edit("mission_list");
          for (size_t place = 0; place < missions.size(); ++place) {
            if (missions[place]["mission_id"].toInt() == mission)
              missions.edit(place).set("is_award", 1);
          }
        });
      })
      .then(std::move(done));
}

MODEL(FlappyBird)

}  // namespace vyn
