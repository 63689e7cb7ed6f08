#pragma once

#include <set>

#include "base/data/config_table.h"
#include "base/models/model.h"
#include "names/PlayerCardButtonStyle.h"
#include "names/PlayerCardHistory.h"

namespace vyn {

// What a card holds at most: heroes, figures, and letters of an intro or a comment.
constexpr int maxShowCaseHeroes = 5, maxShowTypes = 4, maxCardTextLength = 60;

// The figures that a card can show off. Each text takes the number.
struct PersonDisplayWordsTable : ConfigTable {
  Column<std::string> personDisplayDesc{this, "person_display_desc"}, range{this, "range"};
  Column<int> isRandom{this, "is_random"};  // 1: robots may show it
  Column<std::vector<int>> randomRange{this, "range_random_nums"};
  PersonDisplayWordsTable() { parse("person_display_words"); }
  // One to four of them with made-up numbers, by id.
  Value getRobotRandomList() const;
};
TABLE(PersonDisplayWordsTable, personDisplayWords)

// The card of the one player who is being looked at: its pages are loaded as they are asked for.
// From a card the player can go on to one more, and back. `done` runs only on success, unless
// its line says otherwise.
class PersonDisplay : public BaseModel {
 public:
  // {to_player_id, sub_type}; for a robot isRobot and player_info. With `clears` it is a new card.
  void getPlayerInfo(const Value& params, Done done, bool clears = false);
  void updateInfo(int subType, const Value& reply);
  void clear() { card_ = {}; }

  // -- The main page

  const Value& getBasicInfo() const { return card_.basicInfo; }
  int64_t getPlayerID() const { return card_.playerID; }
  std::string getPlayerName() const { return basic("player_info")["player_name"].text(); }
  const Value& getShowCase() const { return basic("show_case"); }
  Value getShowTypes() const;  // numbers by the id of their words
  const Value& getHideTypes() const { return basic("hide_types"); }  // pages kept from others
  std::string getIntroduce() const { return basic("intro").text(); }
  int getPraiseNum() const { return basic("praise_num").toInt(); }
  int getIsHasPraise() const { return basic("is_has_praise").toInt(); }
  bool checkIsRobot() const { return basic("isRobot").toInt() != 0; }
  bool checkYouIsInBlackList() const { return basic("is_in_blacklist").toInt() != 0; }
  bool isFuncOpen(int function) const;
  bool checkIsFirstTime() const { return basic("is_first_time").toInt() == 1; }

  void updateFirstTime(int flag) { card_.basicInfo.set("is_first_time", flag); }
  void updatePlayerInfo(const Value& info);  // face, frame and name, where it has them

  void modifyShowCase(const Value& ids, Done done = {});
  void modifyShowTypes(const Value& types, Done done = {});
  void modifyIntro(std::string_view text, Done done = {});
  void hideSubType(const Value& subTypes, Done done = {});
  void addPraise(int64_t playerID, Done done = {});
  void getAllShowTypeInfos(Done done);                     // the reply is `all_show_types`
  void getShowcaseDetail(const Value& params, Done done);  // {index, playerID}
  void uploadAvatar(const Value& params, Done done = {});  // {form_name, file_path, file_name}

  // -- Arenas, by PlayerCardHistory

  const Value& getHistoryInfo(int kind) const { return lookUp(history_, kind); }
  const Value& getRecordInfo(int kind) const { return lookUp(card_.records, kind); }

  // -- Comments. Pages count from 1; the best comments lead the first.

  Value getCommentInfos(int page) const;
  Value getSpaceInfo(int page) const;  // the ordinary ones from that page to the end
  int getMaxCommentPage() const;
  void removeComment(const Value& commentID);
  void getCommentList(const Value& params, Done done = {});  // {playerID, pageNum}; failures too
  void addComment(const Value& params, Done done = {});      // {to_player_id, content}
  void delComment(const Value& params, Done done = {});      // {commentID, pageNum}
  // {comment_id, to_player_id}; the reply is `comment_info`.
  void addCommentPraise(const Value& params, Done done = {});

  // -- Who has praised the player's own card

  // Loads one more page. Does nothing when all are there.
  void getPraiseList(bool resets, Done done);
  const Value& getPraiseInfos() const { return praiseList_; }

  // -- The chain of open cards

  bool checkCanTouch() const { return getTouchCount() < 2; }
  int getTouchCount() const { return static_cast<int>(oldPlayerInfos.size()); }
  void updateTouchCount(bool opens = false);
  bool checkNeedReturn() const { return getTouchCount() > 1 && lastPlayerID; }
  std::optional<int64_t> getLastPlayerID() const { return lastPlayerID; }
  void endChain();
  std::vector<Value> oldPlayerInfos;  // the basic info of each, the first card first

  // Where the first card stood: its page, and its kind of records.
  void updatePlayerStatus(int page = PlayerCardButtonStyle::MAIN,
                          int recordKind = PlayerCardHistory::ARENA);
  std::pair<int, int> getLastPlayerLeftInfo() const { return {leftBtnStyle, recordTabType}; }
  void updateLeftBtnStyle(int page) { leftBtnStyle = page; }
  void updateRecordTabType(int kind) { recordTabType = kind; }

  void setRegion(int64_t playerID);
  int getRegion() const { return region; }

 private:
  struct Card {
    int64_t playerID = 0;
    Value basicInfo = Value::record();
    std::map<int, Value> records;
    Value::List bestComments, commenList;
    int commentNum = 0;
    std::set<int> isLoadInfo;
  };

  const Value& basic(const char* field) const { return card_.basicInfo[field]; }
  // Sends a request whose reply brings these fields of the main page.
  void changeCard(int mid, Value params, std::vector<const char*> fields, Done done);
  void updateMainPage(const Value& reply);
  void updateSpacePage(const Value& reply);

  Card card_;
  Value praiseList_ = Value::list();  // it stays while the card is reloaded
  int praiseTotalum_ = 0;
  std::map<int, Value> history_;
  std::optional<int64_t> lastPlayerID;
  int region = 1;
  int leftBtnStyle = PlayerCardButtonStyle::MAIN, recordTabType = PlayerCardHistory::ARENA;
};

}  // namespace vyn
