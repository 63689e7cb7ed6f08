#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"
#include "names/PopularityHeroPollType.h"

namespace vyn {
using engine::Value;

// The candidates, by their ids in the hero table. Each stands in one form or several.
struct ActivityVotePartnerTable : ConfigTable {
  Column<std::vector<int>> models{this, "model"};
  Column<std::vector<std::string>> modelName{this, "model_name"};
  Column<std::vector<std::string>> name{this, "name"};  // under which they are found
  Column<bool> isPreChampion{this, "is_pre_champion"};  // of last year
  Column<bool> canVote{this, "can_vote"};
  ActivityVotePartnerTable() { parse("activity_vote_partner"); }

  std::vector<int> getAllPreChampion() const;
  int getTableIdByName(const std::string& typed) const;  // ignores case; 0 if nobody has it
};
TABLE(ActivityVotePartnerTable, activityVotePartner)

// The two kinds of ballots, by PopularityHeroPollType.
struct ActivityVoteTicketTable : ConfigTable {
  Column<int> itemID{this, "item_id"};
  Column<double> weight{this, "weight"};
  Column<int> hide{this, "hide"};
  ActivityVoteTicketTable() { parse("activity_vote_ticket"); }

  // How many ordinary votes a golden ballot is worth.
  double superWeight() const {
    const double normal = weight(PopularityHeroPollType::NORMAL);
    return normal > 0 ? weight(PopularityHeroPollType::SUPER) / normal : 0;
  }
};
TABLE(ActivityVoteTicketTable, activityVoteTicket)

// The phases of the contest.
struct ActivityVoteTimelineTable : ConfigTable {
  Column<std::string> name{this, "name"}, des{this, "des"};
  Column<std::string> longDes{this, "long_des", lines};
  Column<std::vector<int>> time{this, "time"};     // the day before it begins, and its last day
  Column<int> isChooseFav{this, "is_choose_fav"};  // a favourite can be named
  Column<int> isShowSuper{this, "is_show_super"};  // golden ballots count
  ActivityVoteTimelineTable() { parse("activity_vote_timeline"); }

  int getStage(int64_t day) const;  // 0 for none
};
TABLE(ActivityVoteTimelineTable, activityVoteTimeline)

// A form of a candidate, and its votes. An entry of the contest has the votes of each form by the
// text of its model, as a list by the kinds of ballots.
struct ShownModel {
  int model = 0;
  double score = 0;
  int place = 0;  // among the forms, from 1
};
// The form with the most votes.
ShownModel getShowModel(bool countsSuper, const Value& entry);
double votesOf(const Value& entry, int model, bool countsSuper);
double allVotesOf(int hero, const Value& entry, bool countsSuper);  // in all forms

}  // namespace vyn
