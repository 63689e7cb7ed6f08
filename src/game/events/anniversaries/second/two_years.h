#pragma once

#include "game/activities/centre/event_model.h"
#include "game/events/anniversaries/second/friends_road.h"
#include "game/events/common/event_news.h"
#include "game/state/hero/pet.h"
#include "names/mid.h"

namespace vyn {

// Old Friends' Road: a chain of fights with invited heroes, who keep their wounds from one to the
// next. Guests come along for a souvenir. The server plays the fights.
class TwoYears : public EventModel {
 public:
  TwoYears();
  EventNews news() const;

  // All except anniStartFight() call `done` only on success.
  void loadInfo(Done done) { load(done.onlyOk()); }
  void getAnniFightHeroList(Done done);
  void getAnniFightRankList(Done done) { ask(mid::GET_ANNI_FIGHT_RANK_LIST).then(done.onlyOk()); }
  void getAnniFightStarAward(int level, Done done);
  void getPreFightDetails(int stage, Done done);
  void anniStartFight(const Value& params, Done done);  // {campaign_id, formation}
  void getFriendLimit(Done done);
  // {item_id, item_num}, and whom they are for: a guest's table_id, or a friend's player_id.
  void giveAnniMissionItem(const Value& params, Done done);
  // How many souvenirs a friend has got today.
  int givenTo(const Value& friendID) const { return details()["given"][friendID.text()].toInt(); }
  void anniRefreshHeroes(Done done);

  // -- The road

  const Value& campaignList() const { return details()["campaign_list"]; }  // {star} by stage
  const Value& baseInfo() const { return details()["base_info"]; }
  Detail<int> openCampaignID{*this, "base_info.open_id", friendsRoad::firstStage};
  int starsOf(int stage) const { return campaignList()[std::to_string(stage)]["star"].toInt(); }
  bool hasAllStars() const;  // nobody is needed any more

  // -- The friends: {table_id, hp, mp, is_reborn}. With hp 0 one has fallen. A guest who isn't
  // invited yet has a mission_info {id, num} instead.

  const Value& invitedList() const { return details()["invited_list"]; }
  const Value& uninvitedList() const { return details()["uninvited_list"]; }
  int priceOfRefresh() const;  // of friends who have fallen
  // The friends who can fight, and the wounds of all of them in the form that the team selection
  // takes.
  std::vector<Ref<Hero>> getFightHeroes() const;
  Value getHeroStatus() const;

  struct Enemies {
    std::vector<Ref<Hero>> heroes;
    Ref<Pet> pet;
  };
  // From records {monster_id, hp, mp, is_reborn}, with their wounds.
  static Enemies initEnemies(const Value& records);
  Value monsterInfos;  // of the fight to come
};

}  // namespace vyn
