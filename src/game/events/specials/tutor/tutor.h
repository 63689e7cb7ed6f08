#pragma once

#include "game/activities/centre/event_model.h"
#include "game/state/hero/hero.h"
#include "names/mid.h"

namespace vyn {

// Master Orrin's Exams. For each the academy lends some heroes, all equally strong, and each of
// them can sit in it only a few times a day. Two books make them stronger.
class Tutor : public EventModel {
 public:
  using Heroes = std::vector<Ref<Hero>>;
  Tutor();

  void setMode(int mode = 0) { mode_ = mode; }  // of TutorMode
  int getMode() const { return mode_; }

  // The exams by their ids, as tutor_tables.h describes them.
  const Value& campaignInfos() const { return details()["campaign_infos"]; }
  const Value& campaignInfo(int campaign) const {
    return campaignInfos()[std::to_string(campaign)];
  }
  Detail<int> score{*this, "score"};

  void loadInfo(Done done);  // calls `done` only on success
  // The reply has also the ranking: {rank_list, self_rank}.
  Request<> tutorInfo{*this, mid::TUTOR_INFO, {}, keeps("campaign_infos")};
  // {campaign_id, star, alive_num, hero_ids, hero_stars}
  void tutorEndCampaign(Value told, Done done = {});
  void tutorResetHero(int campaign, Done done = {});  // others are lent for it

  // -- Who can sit in an exam. Without a level they are as strong as can be.

  // Their notes have useTime: how often each can still sit in an exam today.
  Heroes getHeros(int campaign, std::optional<int> level = {}) const;
  // Tutors who want to be paid, from records {hero_id}.
  Heroes getRentHeros(const Value& records, int level) const;

  struct Form {
    int tableID, stage;  // of AwakeTwiceStage
  };
  static Form getAwakenTableID(int tableID, std::optional<int> level = {});
  void formatNewHeros(const Heroes& heroes) const;
  void formatRentHeros(const Heroes& heroes, int level) const;

  // -- The books

  static int book();
  static int seniorBook();
  // Shows the better of the two books that the player has; without any, the picture turns grey.
  static void updateIcon(Sprite& icon);

 private:
  void keepExam(int campaign, Value exam);
  Ref<Hero> heroOf(int tableID, std::optional<int> level) const;

  int mode_ = 0;
};

}  // namespace vyn
