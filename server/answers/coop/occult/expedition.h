#pragma once

#include "server/answers/coop/team_picks.h"

namespace server {

// Their texts are in content/tables/coop/occult/message.tsv.
constexpr int noOccultTicket = 75'801, fightIsTaken = 75'802, tooManyDispatched = 75'803,
              stillOnTheMap = 75'804, chapterNotReached = 75'805, heroHasFallen = 75'806;

// A room of the occult on its chapter's map. The player and the mates act through the same
// functions, which refuse what the rules don't allow; their callers notify the client.
class Expedition {
 public:
  // One fight of a campaign; `sub` counts from 1.
  struct Stage {
    int campaign = 0, sub = 0;
    static Stage of(const Value& record) {
      return {record["campaign_id"].toInt(), record["sub_id"].toInt()};
    }
    bool operator==(const Stage&) const = default;
  };

  static bool isUnderWay(const Value& player);
  static Expedition begin(Room room);  // takes the player's ticket
  explicit Expedition(World& world);   // refuses unless one is under way

  Room room;
  int chapter() const { return room.info()["chapter_id"].toInt(); }
  int64_t now() const { return room.world().now(); }

  // -- The map

  Value campaigns() { return room.state()["campaigns"]; }  // the open ones, by id
  Value campaign(int id);                                  // refuses one that isn't open
  Value& editCampaign(int id) { return room.state().edit("campaigns").edit(std::to_string(id)); }
  double progress();
  // progress, open_campaigns, hero_stat and self_dispatch
  Value news();

  // -- The members

  // {stay_pos, hero_status, stage}, and a mate's plans.
  Value member(int64_t id) { return room.state()["members"][std::to_string(id)]; }
  Value& editMember(int64_t id) { return room.state().edit("members").edit(std::to_string(id)); }
  Value heroesOfMember(int64_t id);        // records
  Value move(int64_t id, int campaignID);  // returns {player_id, stay_pos}
  int dispatchLimit() { return room.state()["dispatch_limit"].toInt(); }
  // For a mate, who can be called back at any time. Tells the client of a change.
  void setOnline(int64_t id, bool isOnline);
  // Whether a hero stands, and was sent already or still can be, together with `newOnes` others.
  bool canSend(int64_t id, int64_t heroID, int newOnes = 0);
  bool canFight(int64_t id);  // somebody is left to send
  void dispatch(int64_t id, Hero& hero);

  // -- Fights

  bool isFree(Stage stage);
  Stage stageOf(int64_t id) { return Stage::of(member(id)["stage"]); }  // empty for none
  // Nobody else can begin it for `seconds`, or until it is settled or released.
  void claim(int64_t id, Stage stage, int64_t seconds);
  void release(int64_t id);

  struct Fighter {
    int64_t member;
    Ref<Unit> unit;
  };
  // Plays the fight that `starter` has claimed, settles it, and returns its report.
  Value fight(int campaignType, int64_t starter, const std::vector<Fighter>& team);
  // Both take {hp, mp, is_reborn} by hero id.
  void wound(int64_t id, const Value& statuses);
  void settle(int64_t starter, bool isWon, bool isTogether, const Value& monsters);
  void bringAbout(int campaignID);  // triggers its event

  // When the goal is passed, ends it and returns true: then this object must not be used any more.
  bool endIfCrossed();
  // Nobody has a hero left to send, and no event is on its way that might change that.
  bool isBeaten();
  // What it has brought is kept for the player's next GET_INFO.
  void keepAward();

 private:
  explicit Expedition(Room room) : room(room) {}
  std::vector<int> campaignIDs() const;
  void open(int id);
  void pass(int64_t member, int id);
  void log(int line, int64_t member, int campaignID);
  void changeWounds(void (*change)(Value& status));
  void clearWayBehind(int campaignID);
  double shareOfWins();
  int64_t points();
};

// The player's own record: {room_id, chapter_id, dispatch_limit, max_points, has_award}.
Value occultBaseInfo(World& world);
// Gives a share of what a chapter brings, and returns the rewards.
Value grantChapter(Value& player, int chapter, double share);

}  // namespace server
