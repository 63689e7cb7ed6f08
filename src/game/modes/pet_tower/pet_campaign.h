#pragma once

#include <map>
#include <optional>

#include "base/models/model.h"

namespace vyn {

// The Sky Tower: normal floors that are climbed again and swept over time, and super floors that
// are swept with a pass. The server counts the floors that are behind the player; the fields here
// name the next one, and are those of the floor type that `state` says.
class PetCampaign : public BaseModel {
 public:
  void onRegister() override;

  void getCampaignInfo(Done done);
  // Takes {is_win, floor, floor_type, pet_id}. A lost normal floor isn't sent.
  void battleResult(Done done, const Value& params);
  void restart(Done done);
  void beginSweep(Done done);
  void finishSweep(Done done, const Value& params);
  // `done` is only called after a success that has brought an `info`.
  void awakeSweep(Done done, const Value& params = {});
  void sweepSuper(const Value& params, Done done);
  void buySuper(const Value& params, Done done);
  void saveSuperFloor(const Value& params, Done done = {});  // {state, floor}

  void initData(const Value& record = {});
  void toInnerArr(const Value& source, int floorType);
  void onLoadPetCampaignAwards(const Value& part);
  void setStateBaseOnCampaignID(int campaignID);
  Value takeAwards();  // the red mark is for them
  bool isSuper() const;
  std::optional<int64_t> sweepEnd() const;  // nothing while none runs

  int state = 0;  // of PetCampaignFloorType; 0 before the first load
  bool openSuper = false, has_red = false;
  Value normal = Value::record(), super = Value::record();  // as the server has them
  int now_floor = 0, real_now_floor = 0;                    // only the first stops at the top floor
  int max_floor = 0, last_now_floor = 0, lastSuperMaxFloor = 0;
  std::optional<int> superFloor;
  int64_t begin_sweep_time = 0;
  int is_can_sweep = 0, mission_sweep_times = 0, can_sweep_times = 0, challenge_times = 0;
  Value superBuyInfo, superSweepInfo;
  Value awards;  // of a sweep that ended before the login

  struct TestFormation {
    std::vector<int> heros;
    std::optional<int> pet;
  };
  std::map<int, TestFormation> testFormation;  // by super floor

 private:
  void applyInfo(const Value& info);
  void applyFloor(const Value& reached, int floorType);
  void applyNormal(const Value& record);
  void applyWin(const Value& reply);
  void takeTestFormations();
  void checkSweep();
  void clearRed();
};

}  // namespace vyn
