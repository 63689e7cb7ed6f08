#include "game/social/player_card/person_display.h"

#include "base/console.h"
#include "base/data/lists.h"
#include "base/phone/identity.h"
#include "base/tables/misc.h"
#include "base/windows/window_manager.h"
#include "engine/core/random.h"
#include "engine/files/files.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/ui/icons/player_icon.h"
#include "names/mid.h"

namespace vyn {

MODEL(PersonDisplay)

namespace {

int entriesOfPage() { return std::max(tables::misc->personCommentEveryPageMsgNum, 1); }

auto findComment(Value::List& comments, const Value& id) {
  return std::ranges::find(comments, id.integer(),
                           [](const Value& comment) { return comment["comment_id"].integer(); });
}

// A change of the scene closes the cards without notifying the model.
bool mayOpenCard() {
  PersonDisplay& cards = model<PersonDisplay>();
  if (!WindowManager::get().isWindowOpen("person_display")) cards.endChain();
  return cards.checkCanTouch();
}

const Registered<PlayerCards> playerCards{
    {.mayOpen = mayOpenCard,
     .load = [](const Value& request,
                Done done) { model<PersonDisplay>().getPlayerInfo(request, done, true); },
     .opened = [] { model<PersonDisplay>().updateTouchCount(true); }}};

}  // namespace

Value PersonDisplayWordsTable::getRobotRandomList() const {
  std::vector<int> rows = ids();
  std::erase_if(rows, [this](int id) { return isRandom(id) != 1 || randomRange(id).size() < 2; });
  Value words = Value::record();
  for (int id : engine::dice().draw(rows, static_cast<size_t>(engine::dice().whole(1, 4)))) {
    words.set(std::to_string(id), engine::dice().whole(randomRange(id)[0], randomRange(id)[1]));
  }
  return words;
}

// The previous card is kept until the new one has come, since its window stays open until then.
void PersonDisplay::getPlayerInfo(const Value& params, Done done, bool clears) {
  if (!clears && card_.isLoadInfo.contains(params["sub_type"].toInt())) return done();
  if (params["isRobot"]) {
    if (clears) clear();
    updateInfo(PlayerCardButtonStyle::MAIN, params);
    return done();
  }
  constexpr int64_t lastRobot = 25'000, idsOfRegion = 100'000;
  int64_t id = params["to_player_id"].integer();
  if (id > lastRobot && id < idsOfRegion) id += getRegion() * idsOfRegion;
  const int subType = params["sub_type"].toInt(PlayerCardButtonStyle::MAIN);
  ask(mid::GET_PLAYER_CARD_INFO, {{"to_player_id", id}, {"sub_type", params["sub_type"]}})
      .onOk([this, id, subType, clears](const Value& reply) {
        if (clears) clear();
        card_.playerID = id;
        setRegion(id);
        updateInfo(subType, reply);
      })
      .then(done.onlyOk());
}

void PersonDisplay::updateInfo(int subType, const Value& reply) {
  using Kind = PlayerCardHistory;
  switch (subType) {
    case PlayerCardButtonStyle::HISTORY:
      history_ = {{Kind::ARENA, reply["arena_performance"]},
                  {Kind::REGION_ARENA, reply["region_arena_performance"]},
                  {Kind::SUPER_ARENA, reply["super_arena_performance"]}};
      break;
    case PlayerCardButtonStyle::BATTLE_RECORD:
      card_.records[Kind::ARENA] = reply["arena_records"];
      card_.records[Kind::SUPER_ARENA] = reply["super_arena_records"];
      if (const Value& region = reply["region_arena_records"]) {
        card_.records[Kind::REGION_ARENA] = region["records"];
      }
      break;
    case PlayerCardButtonStyle::SPACE:
      updateSpacePage(reply);
      break;
    default:
      updateMainPage(reply);
  }
  card_.isLoadInfo.insert(subType);
}

void PersonDisplay::updateMainPage(const Value& reply) {
  card_.basicInfo = reply;
  const Value& player = reply["player_info"];
  if (!player.empty()) card_.playerID = player["player_id"].integer();
  if (!lastPlayerID) lastPlayerID = card_.playerID;
}

void PersonDisplay::updateSpacePage(const Value& reply) {
  if (!reply["best_comments"].empty()) card_.bestComments = reply["best_comments"].items();
  if (!reply["comment_list"].empty()) card_.commenList = reply["comment_list"].items();
  update(card_.commentNum, reply["comment_num"]);
}

void PersonDisplay::setRegion(int64_t playerID) { region = getPlayerRegion(playerID); }

// -- The main page

Value PersonDisplay::getShowTypes() const {
  return checkIsRobot() ? tables::personDisplayWords->getRobotRandomList() : basic("show_types");
}

bool PersonDisplay::isFuncOpen(int function) const {
  return isInTable(basic("open_functions").integers(), function);
}

void PersonDisplay::updatePlayerInfo(const Value& info) {
  for (const char* field : {"avatar_id", "avatar_frame_id", "player_name"}) {
    if (info.has(field)) card_.basicInfo.edit("player_info").set(field, info[field]);
  }
}

void PersonDisplay::changeCard(int mid, Value params, std::vector<const char*> fields, Done done) {
  ask(mid, std::move(params))
      .onOk([this, fields](const Value& reply) {
        for (const char* field : fields) {
          if (reply.has(field)) card_.basicInfo.set(field, reply[field]);
        }
      })
      .then(done.onlyOk());
}

void PersonDisplay::modifyShowCase(const Value& ids, Done done) {
  changeCard(mid::MODIFY_SHOW_CASE, {{"ids", ids}}, {"show_case"}, done);
}

void PersonDisplay::modifyShowTypes(const Value& types, Done done) {
  changeCard(mid::MODIFY_SHOW_TYPES, {{"show_types", types}}, {"show_types"}, done);
}

void PersonDisplay::modifyIntro(std::string_view text, Done done) {
  const std::string masked = model<FilterWordManager>().warningStrGsub(text).text;
  changeCard(mid::MODIFY_INTRO, {{"content", masked}}, {"intro"}, done);
}

void PersonDisplay::hideSubType(const Value& subTypes, Done done) {
  changeCard(mid::HIDE_SUB_TYPE, {{"sub_types", subTypes}}, {"hide_types"}, done);
}

void PersonDisplay::addPraise(int64_t playerID, Done done) {
  changeCard(mid::PLAYER_CARD_ADD_PRAISE, {{"to_player_id", playerID}},
             {"praise_num", "is_has_praise"}, done);
}

void PersonDisplay::getAllShowTypeInfos(Done done) {
  ask(mid::GET_ALL_SHOW_TYPE_INFOS).then(doneIfOk(*this, [done](int code, const Value& reply) {
    done(code, reply["all_show_types"]);
  }));
}

void PersonDisplay::getShowcaseDetail(const Value& params, Done done) {
  ask(mid::GET_SHOWCASE_DETAIL, {{"index", params["index"]}, {"to_player_id", params["playerID"]}})
      .then(done.onlyOk());
}

void PersonDisplay::uploadAvatar(const Value& params, Done done) {
  Value request;
  for (const char* field : {"form_name", "file_path", "file_name"}) {
    if (!params.has(field)) return;
    request.set(field, params[field]);
  }
  const std::string path = params["file_path"].text();
  const std::optional<std::string> md5 = engine::md5OfFile(path);
  if (!md5) return console("File path is not exists. filePath = " + path);
  if (*md5 == basic("avatar_md5_code").view()) return;
  changeCard(mid::UPLOAD_SPACE_AVATAR, request.set("md5_code", *md5),
             {"avatar_file_path", "avatar_md5_code"}, done);
}

// -- Comments

Value PersonDisplay::getCommentInfos(int page) const {
  if (page < 1) return {};
  const auto size = static_cast<size_t>(entriesOfPage());
  Value comments = Value::list();
  size_t next = static_cast<size_t>(page - 1) * size;
  if (page == 1) {
    for (Value best : card_.bestComments) comments.add(best.set("isBest", true));
  } else {
    next -= std::min(next, card_.bestComments.size());
  }
  while (comments.size() < size && next < card_.commenList.size()) {
    comments.add(card_.commenList[next++]);
  }
  return comments;
}

Value PersonDisplay::getSpaceInfo(int page) const {
  if (page < 1) return {};
  const Value::List& all = card_.commenList;
  const auto first = std::min<ptrdiff_t>(ptrdiff_t{page - 1} * entriesOfPage(), std::ssize(all));
  return Value::List(all.begin() + first, all.end());
}

int PersonDisplay::getMaxCommentPage() const {
  return std::max(1, (card_.commentNum + entriesOfPage() - 1) / entriesOfPage());
}

void PersonDisplay::removeComment(const Value& commentID) {
  for (Value::List* comments : {&card_.commenList, &card_.bestComments}) {
    const auto found = findComment(*comments, commentID);
    if (found == comments->end()) continue;
    comments->erase(found);
    --card_.commentNum;  // which counts the best ones twice, as the pages show them
  }
}

void PersonDisplay::getCommentList(const Value& params, Done done) {
  if (std::ssize(getCommentInfos(params["pageNum"].toInt())) == entriesOfPage()) return done();
  Value request{{"to_player_id", params["playerID"]},
                {"start", card_.commenList.size()},
                {"offset", entriesOfPage()}};
  if (card_.commentNum > 0) request.set("comment_num", card_.commentNum);
  ask(mid::GET_COMMENT_LIST, request)
      .onOk([this](const Value& reply) {
        for (const Value& comment : reply["comment_list"]) card_.commenList.push_back(comment);
      })
      .then(done);
}

void PersonDisplay::addComment(const Value& params, Done done) {
  ask(mid::ADD_COMMENT, {{"to_player_id", params["to_player_id"]}, {"content", params["content"]}})
      .onOk([this](const Value& reply) { updateInfo(PlayerCardButtonStyle::SPACE, reply); })
      .then(done.onlyOk());
}

void PersonDisplay::delComment(const Value& params, Done done) {
  auto refill = [this, params, done](int code, const Value& reply) {
    removeComment(params["commentID"]);
    const int64_t page = params["pageNum"].toInt();
    if (std::ssize(card_.commenList) > page * entriesOfPage()) return done(code, reply);
    getCommentList({{"playerID", getPlayerID()}, {"pageNum", page}}, done);
  };
  ask(mid::DEL_COMMENT, {{"comment_id", params["commentID"]}}).then(doneIfOk(*this, refill));
}

void PersonDisplay::addCommentPraise(const Value& params, Done done) {
  auto takeOver = [this, done](int code, const Value& reply) {
    if (reply.has("best_comments")) card_.bestComments = reply["best_comments"].items();
    const Value comment = reply.has("comment_info") ? reply["comment_info"] : Value::record();
    const auto found = findComment(card_.commenList, comment["comment_id"]);
    if (found != card_.commenList.end()) *found = comment;
    done(code, comment);
  };
  ask(mid::ADD_COMMENT_PRAISE,
      {{"comment_id", params["comment_id"]}, {"to_player_id", params["to_player_id"]}})
      .then(doneIfOk(*this, takeOver));
}

void PersonDisplay::getPraiseList(bool resets, Done done) {
  if (resets) praiseList_ = Value::list();
  Value request{{"start", praiseList_.size()}, {"offset", entriesOfPage()}};
  if (praiseTotalum_ > 0) {
    if (std::ssize(praiseList_) == praiseTotalum_) return;
    request.set("total_num", praiseTotalum_);
  }
  ask(mid::GET_PRAISE_LIST, request)
      .onOk([this](const Value& reply) {
        for (const Value& praise : reply["praise_list"]) praiseList_.add(praise);
        update(praiseTotalum_, reply["total_num"]);
      })
      .then(done.onlyOk());
}

// -- The chain of open cards

void PersonDisplay::updateTouchCount(bool opens) {
  if (opens) {
    oldPlayerInfos.push_back(card_.basicInfo);
  } else if (!oldPlayerInfos.empty()) {
    oldPlayerInfos.pop_back();
  }
}

void PersonDisplay::endChain() {
  oldPlayerInfos.clear();
  updatePlayerStatus();
}

void PersonDisplay::updatePlayerStatus(int page, int recordKind) {
  if (checkNeedReturn()) return;
  leftBtnStyle = page;
  recordTabType = recordKind;
}

}  // namespace vyn
