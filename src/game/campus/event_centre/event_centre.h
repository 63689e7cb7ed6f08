#pragma once

#include <optional>

#include "base/models/model.h"
#include "base/models/red_mark.h"
#include "game/campus/event_centre/cabinet_books.h"
#include "game/campus/event_centre/centre_rules.h"
#include "names/EventCentreBuildingType.h"

namespace vyn {

// The event centre: seven buildings (EventCentreBuildingType) and what goes on in them. The server
// completes whatever takes time; when something is due, the model asks for the new state.
class EventCentre : public BaseModel, public CabinetBooks {
 public:
  // Something that runs by the server's clock.
  struct Work {
    int64_t startTime = 0, needTime = 0;

    bool isRunning() const { return startTime > 0; }
    int64_t end() const { return isRunning() ? startTime + needTime : 0; }
    int64_t secondsLeft() const;  // below 0 once it is overdue
    float percentDone() const;
  };
  struct Building {
    int lev = 0;
    Work upgrade;
    bool newEvolve = false;  // it has a new level that the player hasn't been shown yet
  };
  // Of the desk and of the pet room.
  struct Making {
    Work work;
    int item = 0;      // on the table
    int makeItem = 0;  // finished, and waits to be taken
    int petID = 0;
  };
  struct RedPoint {
    bool red = false;
    int64_t seconds = -1;  // until the next thing ends; -1 when nothing runs
  };

  void onRegister() override;

  std::map<int, Building> buidingInfo;
  std::optional<Making> deskInfo, petRoomInfo;
  Work study;  // in the cabinet
  int curLearnSkill = 0, recentCompleteSkill = 0;

  const Building& building(int type) const { return lookUp(buidingInfo, type); }
  Making making(int type) const;
  // Whether something waits for the player there.
  bool hasNews(int type) const;
  RedPoint getRedPointInfo() const;
  const std::vector<int>& getBusyPartners() const { return busyPartners_; }
  static int64_t getUpgradeCost(int64_t seconds) { return centreSpeedUpPrice(seconds); }

  // -- Buildings
  void onLoadBuildingInfo(const Value& reply);
  void getBuildingList(Done done = {});
  void upgradeBuilding(int type, Done done);
  void cancelEvolveBuilding(int type, Done done);
  void speedUpBuilding(int type, Done done);
  void confirmBuildingUpgrade(int type, Done done);
  // The time of its upgrade is over: it has the next level, until the server sends its state.
  void finishUpgrade(int type);
  void updateHeroBookshelfLevel();

  // -- The desk and the pet room
  void getDeskpInfo(Done done);
  void getPetRoomInfo(Done done);
  void makeItem(int item, Done done);
  void makePetItem(int item, Done done);
  void cancelMaking(int type, Done done);
  void accelerateMakeItem(int type, int glue, Done done);
  void confirmMakeItem(int type, Done done);

  // -- Recycling and the administration
  void getRecycleInfo(Done done);
  void recycleItems(int item, int count, Done done);
  void getAdminInfo(Done done);
  void adminConversion(int from, int to, Done done);

  // -- The cabinet
  void getCabinetInfo(Done done);
  void learnSkill(int skill, Done done);
  void giveUpLearnSkill(Done done);
  void speedUpSkill(Done done);
  void confirmSkillUpgrade(Done done);

  // -- The notice board. Loading it puts the items of the award log into the bag.
  void getNoticeBoardInfo(Done done);
  void receiveMission(const Value& params,
                      Done done);  // {mission_id, leader, partners, wish_crystal}
  void giveUpMission(int mission, Done done);
  void confirmNewAwardLog(Done done);
  void getNoticeBoardReport(int64_t battle, Done done);

 private:
  void applyBuildings(const Value& reply);
  void applyBuilding(int type, const Value& record);
  void applyMaking(int type, const Value& record);
  void applyStudy(const Value& record);
  void loadMaking(int type, Done done);
  Done afterLoading(int type, Done done);
  void loadBusyPartners_(const Value& missions);
  Value newPay(const Value& log);
  void showFinishedStudy();
  std::vector<Work> runningWork() const;
  bool isOverdue() const;
  void tick();
  void marksChanged();

  std::vector<int> busyPartners_;
  size_t creditedAwards_ = 0;  // how many entries of the unconfirmed log are in the bag
  bool isOutOfDate_ = false, isAsking_ = false;
  int64_t nextAsking_ = 0;
  RedMark mark_{*this, [this] { return getRedPointInfo().red; }, [this] { marksChanged(); }};
};

}  // namespace vyn
