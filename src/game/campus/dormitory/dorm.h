#pragma once

#include "base/models/model.h"
#include "game/campus/dormitory/house.h"
#include "names/DormType.h"
#include "names/FunctionID.h"

namespace vyn {

class Hero;

// The dormitory that is on show, be it the player's or another's, and the room in it that was last
// entered, with its comments and praise. Windows read it in the callbacks of their requests.
class Dorm : public BaseModel {
 public:
  Dorm();

  // -- The building

  // Loads and opens it: the player's own, or with {host_id, host_info} another's. With `isrank`
  // the ranking opens again when the player leaves.
  void getHouseList(const Value& params = {}, Done done = {});
  void reloadHouses(Done done);  // of the dormitory on show, for its open windows
  void visitRandomHouse(Done done = {});
  void openHouse(const Value& params, Done done);  // {item_id, floor, pos}
  // {item_id, item_num}. Sends SELL_DORM_KEY_EVENT.
  void exchangeDormKey(const Value& params, Done done);

  bool isSelfDorm() const;
  // Whether the dormitory's owner has unlocked this FunctionID.
  bool checkDormOpen(int function) const;
  bool checkOtherDormOpen(int function) const;
  void setOpenSelfRoom(bool opens) { willOpenSelfRoom = opens; }

  const std::vector<HouseRecord>& housesOf(int kind) const { return lookUp(dormBaseInfo, kind); }
  const HouseRecord* getHouseBaseInfo(int64_t houseId) const;
  const HouseRecord* getLoungeHouseInfo() const;
  // Replaces the house with the same id, and makes it the room on show.
  void setHouseBaseInfo(const HouseRecord& house);
  void updateBaseInfo(int kind, HouseRecord house) { dormBaseInfo[kind].push_back(house); }

  std::map<int, std::vector<HouseRecord>> dormBaseInfo;  // by DormType
  std::vector<int> openFunctions;
  int64_t dormPlayerID = 0;       // its owner; 0 until one was loaded
  Value dormPlayerInfo;           // of another player
  bool willOpenSelfRoom = false;  // leaving another's leads back to the player's own

  // -- The room. Requests name it by `house_id`.

  // `entered` is called only on success.
  void toHouse(const HouseRecord& house, Done entered = {});
  std::vector<Ref<Hero>> residentsOf(const HouseRecord& house) const;  // who is seen in its room
  void toLoungeHouse();
  void toHeroHouse(const Hero& hero);
  void getHouseDetail(Value params, Done done = {});
  void saveFurnitures(const Value& params, Done done);        // {furniture_record}
  void houseEquip(const Value& params, int item, Done done);  // {index}
  void enterHero(const Value& params, Done done);             // {partner_ids}
  void changeHouseName(const Value& params, Done done);       // {house_name}
  void hideHouse(const Value& params, Done done);             // or shows it again
  void startExpandHouse(const Value& params, Done done);
  void finishExpandHouse(const Value& params, Done done);

  struct HouseDetail {
    int64_t house_id = 0;
    Value record;  // its furniture as last saved
  } houseDetail;
  HouseRecord houseInfo;
  AreaSize houseSize;

  // -- Its praise

  void praiseHouse(Value params, Done done);
  void getPraiseList(const Value& params, Done done);  // {start, offset}, in place of those loaded
  // The next page. `done` is called only on success, and not at all when everything is loaded.
  void getDormPraiseList(bool reset, Done done);
  const Value::List& getPraiseInfos() const { return praiseList; }

  Value::List praiseList;
  int praiseTotalum = 0;

  // -- Its comments. Pages count from 1, and the first begins with the best ones.

  void commentHouse(Value params, Done done);               // {content}
  void getCommentList(Value params, Done done);             // {start, offset, total_num}
  void getDormCommentList(const Value& params, Done done);  // fills the page {pageNum}
  void praiseComment(Value params, Done done);              // {comment_id}
  void deleteComment(Value params, Done done);              // {comment_id, pageNum}
  Value::List getCommentInfos(int page) const;
  Value::List getSpaceInfo(int page) const;  // all from that page on, not counting the best
  int getMaxCommentPage() const;

  Value::List commenList, bestComments;
  int commentNum = 0;
  const int singlePageMsgNum;

 private:
  void applyHouses(const Value& houses);
  void showBuilding(const Value& houses, const Value& params);
  void showRoom(Value reply);
  void initRoomInfo();
  void askAndApply(int mid, const Value& params, Done done);
  // Returns the reply's `exp_partners`, each with its oldExp, oldLev and newLev.
  Value handleResponse(const Value& reply);
  Value updateExpPartners(const Value& partners);
  void replaceListed(const HouseRecord& house);
  void updateSpaceInfo(const Value& reply);
  void updateCommentItemInfo(const Value& comment);
  size_t removeComment(const Value& commentId);
  int64_t hostID() const;
};

// "floor_view" and "my_house", which are notified when a room was opened or left.
class HouseListScreen {
 public:
  virtual ~HouseListScreen() = default;
  // With `showUnlock`, a floor that has just been added is celebrated.
  virtual void updateListInfo(bool showUnlock) = 0;
};

// The kinds of houses that stand in buildings with floors.
struct DormBuilding {
  int kind, function;
  const char* name;  // of its nodes and pictures
};
inline constexpr DormBuilding dormBuildings[] = {
    {DormType::NORMAL, FunctionID::ID_DORM_NORMAL, "normal"},
    {DormType::FOREIGN, FunctionID::ID_DORM_FOREIGN, "foreign"},
    {DormType::VILLA, FunctionID::ID_DORM_VILLA, "villa"}};

// The `visit_type` of "dorm_friend_list".
enum class DormVisit { Friends = 1, Guild = 2 };

}  // namespace vyn
