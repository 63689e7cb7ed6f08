#pragma once

#include <set>

#include "base/models/model.h"
#include "base/storage/rows.h"

namespace vyn {

// The notices on the second tab of the activity centre, and which of them the player has read.
class NoticeBoard : public BaseModel {
 public:
  struct Notice {
    int64_t notice_id;  // the highest comes first
    int64_t table_id;   // by which it is marked as read
    std::string title, start_date;
    std::string content;  // lines separated by "|", with colours and links
    std::string url;      // of its picture, if it has one
  };

  // Returns what has been loaded so far. The reply updates the activities' red marks.
  const std::vector<Notice>& loadBoardInfoList();
  const std::vector<Notice>& getBoardInfoList() const { return boardInfo_; }

  bool isRead(const Notice& notice) const { return noticeIDs_.contains(notice.table_id); }
  void setRead(const Notice& notice);
  bool isBoardRedMark() const { return isBoardRedMark_; }
  void refreshBoardMark();

 private:
  void applyBoard(const Value& reply);

  std::vector<Notice> boardInfo_;
  std::set<int64_t> noticeIDs_;  // those that were read
  bool isBoardRedMark_ = false;
};

// The notices that each player of this device has read.
class BoardRedMark : public LocalRecord {
 public:
  std::set<int64_t> getAllNoticeIDs(int64_t playerID) const;
  void updateNoticeID(int64_t playerID, int64_t noticeID);
  void deleteNoticeID(int64_t playerID, int64_t noticeID);
  // Forgets all but those that are still on the board.
  void updateMarkedNoticeIDs(int64_t playerID, const std::set<int64_t>& onBoard);

 private:
  db::Rows rows_{"boardRedMark"};
};

}  // namespace vyn
