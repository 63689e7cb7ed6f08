#include "game/activities/announce/notice_board.h"

#include "game/activities/centre/activity_marks.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

MODEL(NoticeBoard)
RECORD(BoardRedMark, "boardRedMark")

namespace {

// The content is plain text, or JSON with the text and a picture's address.
NoticeBoard::Notice readNotice(const Value& entry) {
  const std::string raw = entry["content"].text();
  const Value parts = parseJson(raw).value_or(Value());
  return {.notice_id = entry["notice_id"].integer(),
          .table_id = entry["table_id"].integer(),
          .title = entry["title"].text(),
          .start_date = entry["start_date"].text(),
          .content = parts.has("content") ? parts["content"].text() : raw,
          .url = parts["img_url"].text()};
}

}  // namespace

const std::vector<NoticeBoard::Notice>& NoticeBoard::loadBoardInfoList() {
  ask(mid::GET_BOARD_INFO).quiet().onOk([this](const Value& reply) { applyBoard(reply); });
  return boardInfo_;
}

void NoticeBoard::applyBoard(const Value& reply) {
  boardInfo_.clear();
  std::set<int64_t> onBoard;
  for (const Value& entry : reply["contents"]) {
    onBoard.insert(boardInfo_.emplace_back(readNotice(entry)).table_id);
  }
  std::ranges::stable_sort(boardInfo_, std::greater(), &Notice::notice_id);
  db::record<BoardRedMark>().updateMarkedNoticeIDs(selfPlayer().playerID, onBoard);
  noticeIDs_ = db::record<BoardRedMark>().getAllNoticeIDs(selfPlayer().playerID);
  activityMarks().refreshBoardMark();
}

void NoticeBoard::setRead(const Notice& notice) {
  db::record<BoardRedMark>().updateNoticeID(selfPlayer().playerID, notice.table_id);
  noticeIDs_.insert(notice.table_id);
}

void NoticeBoard::refreshBoardMark() {
  isBoardRedMark_ =
      !std::ranges::all_of(boardInfo_, [this](const Notice& notice) { return isRead(notice); });
}

std::set<int64_t> BoardRedMark::getAllNoticeIDs(int64_t playerID) const {
  std::set<int64_t> ids;
  for (const Value& row : rows_.all({{"playerID", playerID}}))
    ids.insert(row["noticeID"].integer());
  return ids;
}

void BoardRedMark::updateNoticeID(int64_t playerID, int64_t noticeID) {
  rows_.add({{"playerID", playerID}, {"noticeID", noticeID}});
}

void BoardRedMark::deleteNoticeID(int64_t playerID, int64_t noticeID) {
  rows_.remove({{"playerID", playerID}, {"noticeID", noticeID}});
}

void BoardRedMark::updateMarkedNoticeIDs(int64_t playerID, const std::set<int64_t>& onBoard) {
  for (int64_t id : getAllNoticeIDs(playerID)) {
    if (!onBoard.contains(id)) deleteNoticeID(playerID, id);
  }
}

}  // namespace vyn
