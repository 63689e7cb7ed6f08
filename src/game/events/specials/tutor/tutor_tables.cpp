#include "game/events/specials/tutor/tutor_tables.h"

#include "base/names/constants.h"

namespace vyn {

std::vector<int> ActivityTutorPartnerCostTable::playerLevels() const {
  std::vector<int> levels;
  for (int row : ids()) levels.push_back(playerLevel(row));
  return levels;
}

int ActivityTutorPartnerCostTable::rowFor(int level) const {
  const std::vector<int> levels = playerLevels();
  const auto row = std::ranges::find_if(levels, [level](int last) { return last >= level; });
  return row == levels.end() ? MAX_HERO_COLOR : static_cast<int>(row - levels.begin()) + 1;
}

int ActivityTutorRankTable::rowFor(int place) const {
  for (int row : ids()) {
    if (rank(row).size() == 2 && place >= rank(row)[0] && place <= rank(row)[1]) return row;
  }
  return 0;
}

namespace exams {

int starOf(const Value& exam, int mode) {
  return exam[mode == TutorMode::HARD ? "hard_star" : "star"].toInt();
}

int triesLeft(const Value& exam) {
  const int all = tables::activityTutorCampaign->challengeTimes(exam["campaign_id"].integer());
  return std::max(all - exam["challenge_times"].toInt(), 0);
}

bool isOpen(const Value& records, int campaign, int mode) {
  const std::vector<int>& all = tables::activityTutorCampaign->ids();
  const auto place = std::ranges::find(all, campaign);
  if (place == all.end()) return false;
  if (mode == TutorMode::NORMAL && place == all.begin()) return true;
  const int before = mode == TutorMode::HARD ? campaign : *(place - 1);
  const Value& star = records[std::to_string(before)]["star"];
  return star.isNothing() || star.toInt() > 0;
}

int levelOf(int campaign, int mode) {
  const std::vector<int>& levels = tables::activityTutorCampaign->monsterLevel(campaign);
  return mode == TutorMode::HARD || levels.empty() ? topLevel : std::ranges::max(levels);
}

int coins(int campaign, int mode) {
  const int normal = tables::activityTutorCampaign->coins(campaign);
  return mode == TutorMode::HARD ? normal * 3 / 2 : normal;
}

int tutorsFee(int campaign, int mode) {
  const ActivityTutorPartnerCostTable& costs = *tables::activityTutorPartnerCost;
  return costs.partnerPrice(costs.rowFor(levelOf(campaign, mode)));
}

}  // namespace exams
}  // namespace vyn
