#include "game/events/specials/popularity/popularity_tables.h"

namespace vyn {

std::vector<int> ActivityVotePartnerTable::getAllPreChampion() const {
  std::vector<int> champions;
  std::ranges::copy_if(ids(), std::back_inserter(champions),
                       [this](int id) { return isPreChampion(id); });
  return champions;
}

int ActivityVotePartnerTable::getTableIdByName(const std::string& typed) const {
  const auto lower = [](unsigned char letter) { return std::tolower(letter); };
  const auto isTyped = [&](const std::string& name) {
    return std::ranges::equal(name, typed, {}, lower, lower);
  };
  const auto found =
      std::ranges::find_if(ids(), [&](int id) { return std::ranges::any_of(name(id), isTyped); });
  return found == ids().end() ? 0 : *found;
}

int ActivityVoteTimelineTable::getStage(int64_t day) const {
  const auto phase = std::ranges::find_if(ids(), [&](int id) {
    return time(id).size() == 2 && time(id).front() < day && day <= time(id).back();
  });
  return phase == ids().end() ? 0 : *phase;
}

double votesOf(const Value& entry, int model, bool countsSuper) {
  const Value& votes = entry[std::to_string(model)];
  const double weight = countsSuper ? tables::activityVoteTicket->superWeight() : 0;
  return votes[PopularityHeroPollType::NORMAL - 1].number() +
         votes[PopularityHeroPollType::SUPER - 1].number() * weight;
}

double allVotesOf(int hero, const Value& entry, bool countsSuper) {
  double votes = 0;
  for (int model : tables::activityVotePartner->models(hero)) {
    votes += votesOf(entry, model, countsSuper);
  }
  return votes;
}

ShownModel getShowModel(bool countsSuper, const Value& entry) {
  const std::vector<int>& models = tables::activityVotePartner->models(entry["table_id"].integer());
  if (models.empty()) return {};
  ShownModel shown{models.front(), 0, 1};
  for (int place = 0; int model : models) {
    ++place;
    const double score = votesOf(entry, model, countsSuper);
    if (score > shown.score) shown = {model, score, place};
  }
  return shown;
}

}  // namespace vyn
