#include "game/campus/courses/course.h"

#include "base/data/lists.h"
#include "base/requests/push.h"
#include "base/tables/vip.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "base/windows/window_manager.h"
#include "game/home/home_button.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/player/self_player.h"
#include "names/CheckMiddleRed.h"
#include "names/FunctionID.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(Course)

namespace {

const OnPush studiesAtLogin{Push::LoginPart, mid::GET_STUDY_INFOS,
                            [](const Value& reply) { model<Course>().setStudyInfos(reply); }};
const OnPush giftAtLogin{Push::LoginPart, mid::GET_GIFT_BOX_INFO,
                         [](const Value& reply) { model<Course>().handleInfos(reply); }};

const Registered<Feature> school{{.name = "course",
                                  .function = FunctionID::ID_COURSE,
                                  .open = [](const Value& params, const Value&) {
                                    model<Course>().enterCourseWindow(params["hero"].as<Hero>(),
                                                                      params["callback"]);
                                  }}};

const Registered<HomeButton> schoolButton{
    {.id = "course",
     .place = "school",
     .text = "COURSE_TEXT",
     .picture = "images/icon/function/school.png",
     .function = FunctionID::ID_COURSE,
     .hasNews = [] { return model<Course>().isCourseRedPointShow(); }}};

Value orEmpty(const Value& params) { return params ? params : Value::record(); }

StudyLogRecord logLineFrom(const Value& record) {
  StudyLogRecord line;
  update(line.log_id, record["log_id"]);
  update(line.partner_id, record["partner_id"]);
  update(line.course_id, record["course_id"]);
  update(line.param, record["param"]);
  update(line.time, record["time"]);
  return line;
}

}  // namespace

int64_t StudyRecord::secondsLeft() const { return end() - serverTime().getServerTime(); }

StudySlotState StudyRecord::state() const {
  if (start_time == 0) return StudySlotState::ENTER;
  return secondsLeft() > 0 ? StudySlotState::STUDYING : StudySlotState::ENDED;
}

bool StudyEnds::hasJustEnded(const StudyRecord& study) {
  const std::pair key{study.partner_id, study.start_time};
  if (study.state() == StudySlotState::ENDED) return known_.insert(key).second;
  known_.erase(key);  // a reply may have set the clock back
  return false;
}

Value courseParams(int64_t heroID, int courseID) {
  return {{"partner_id", heroID}, {"course_id", courseID}};
}

// Each day brings a free box.
void Course::onRegister() {
  registerEvent(event::NEW_DAY, [this](const Event&) {
    if (!isFuncOpen(FunctionID::ID_COURSE)) return;
    ask(mid::GET_GIFT_BOX_INFO)
        .quiet()
        .onOk([this](const Value& reply) { handleInfos(reply); })
        .then({});
  });
}

// -- Requests

void Course::request(int mid, const Value& params, Done done, int form) {
  Ask question(*this, mid, orEmpty(params));
  if (form != 0) question.spend(form, 1);
  question.onOk([this, params](const Value& reply) { handleInfos(reply, params); }).then(done);
}

void Course::applyCourse(const Value& params, Done done) {
  request(mid::APPLY_COURSE, params, done, applicationFormOf(params["course_id"].toInt()));
}

void Course::getStudyroomInfo(const Value& params, Done done) {
  ask(mid::GET_STUDYROOM_INFO, orEmpty(params))
      .onOk([this](const Value& reply) {
        roomInfo = {};
        handleInfos(reply);
      })
      .then(done);
}

void Course::getCourseInfo(const Value& params, Done done) {
  request(mid::GET_COURSE_INFO, params, done);
}

void Course::study(const Value& params, Done done) {
  const Ref<Hero> hero = selfPlayer().getHero(params["partner_id"].integer());
  const int course = params["course_id"].toInt();
  const bool isNew = hero && !hero->getCourseInfo(course);
  request(mid::STUDY, params, done, isNew ? applicationFormOf(course) : 0);
}

void Course::continueStudy(const Value& params, Done done) {
  request(mid::CONTINUE_STUDY, params, done);
}

void Course::speedStudy(const Value& params, Done done) { request(mid::SPEED_STUDY, params, done); }
void Course::addSkill(const Value& params, Done done) { request(mid::ADD_SKILL, params, done); }
void Course::enterRoom(const Value& params, Done done) { request(mid::ENTER_ROOM, params, done); }
void Course::leaveRoom(const Value& params, Done done) { request(mid::LEAVE_ROOM, params, done); }

void Course::cancelStudy(const Value& params, Done done) {
  request(mid::CANCEL_STUDY, params, done);
}

void Course::forgetCourse(const Value& params, Done done) {
  ask(mid::FORGET_COURSE, orEmpty(params))
      .grant("return_items")
      .onOk([this, params](const Value& reply) { handleInfos(reply, params); })
      .then(done);
}

void Course::getGiftBoxInfo(const Value& params, Done done) {
  request(mid::GET_GIFT_BOX_INFO, params, done);
}

void Course::incrCoureseExp(const Value& params, Done done) {
  const auto books = [params](const Value& reply) {
    if (!reply.has("item_id")) return params;
    const int64_t held = itemCount(reply["item_id"].toInt());
    return Value{{"item_id", reply["item_id"]}, {"item_num", held - reply["total_num"].integer()}};
  };
  ask(mid::INCR_COURESE_EXP, orEmpty(params))
      .spend(books)
      .onOk([this, params](const Value& reply) { handleInfos(reply, params); })
      .then(done);
}

void Course::openGiftBox(const Value& params, Done done) {
  const int box = params["item_id"].toInt();
  const bool isFree = isFirstBox(box) && isHasGift != 0;
  ask(mid::OPEN_GIFT_BOX, orEmpty(params))
      .spend(box, isFree ? 0 : 1)
      .grant("awards")
      .onOk([this, isFree](const Value& reply) {
        if (isFree) isHasGift = 0;
        handleInfos(reply);
      })
      .then(done);
}

void Course::getCoursesRecommend(const Value& params, Done done) {
  ask(mid::GET_COURSES_RECOMMEND, orEmpty(params)).then(done);
}

// -- Replies

void Course::handleInfos(const Value& reply, const Value& params) {
  if (reply.has("study_infos")) {
    setStudyInfos(reply);
    std::ranges::stable_sort(roomInfo.study_infos, {}, &StudyRecord::enter_time);
  }
  if (reply.has("log_infos")) {
    roomInfo.log_infos.clear();
    for (const Value& line : reply["log_infos"]) roomInfo.log_infos.push_back(logLineFrom(line));
  }
  if (const Ref<Hero> hero = selfPlayer().getHero(params["partner_id"].integer())) {
    if (reply.has("partner_courses")) hero->setCoursesInfo(coursesFrom(reply["partner_courses"]));
    if (reply.has("course_info") && params.has("course_id")) {
      hero->setCourseInfo(courseFrom(reply["course_info"]), params["course_id"].toInt());
    }
  }
  update(isHasGift, reply["is_has_gift"]);
  update(isHasGift, reply["gift_box_info"]["is_has_gift"]);
  changed();
  for (const char* field : {"study_infos", "study_info", "is_has_gift", "gift_box_info"}) {
    if (reply.has(field)) return refreshCourseWindow();
  }
}

void Course::setStudyInfos(const Value& reply) {
  if (!reply.has("study_infos")) return;
  roomInfo.study_infos.clear();
  for (const Value& record : reply["study_infos"]) {
    StudyRecord& study = roomInfo.study_infos.emplace_back();
    update(study.partner_id, record["partner_id"]);
    update(study.course_id, record["course_id"]);
    update(study.enter_time, record["enter_time"]);
    update(study.start_time, record["start_time"]);
  }
}

// -- Questions

bool Course::isPatnerInRoom(int64_t heroID) const {
  return isInTable(roomInfo.study_infos, heroID, &StudyRecord::partner_id);
}

std::optional<StudyRecord> Course::studyOf(int64_t heroID, int courseID) const {
  for (const StudyRecord& study : roomInfo.study_infos) {
    if (study.partner_id == heroID && study.course_id == courseID && study.start_time != 0) {
      return study;
    }
  }
  return {};
}

int Course::placeCount() const { return tables::vip->numStudy(selfPlayer().vip); }

bool Course::isCourseRedPointShow() const {
  return isFuncOpen(FunctionID::ID_COURSE) && isBookStoreRedPointShow();
}

void Course::refreshCourseWindow() {
  dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::COURSE}});
}

std::vector<Ref<Hero>>& Course::sortHeros(std::vector<Ref<Hero>>& heroes) const {
  auto urgency = [this](const Hero& hero) {
    bool isStudying = false, hasUnattached = false;
    for (const auto& [id, course] : hero.getCoursesInfo()) {
      if (course.progress > 0 && !isLearned(course)) {
        isStudying = true;
      } else if (course.add_skill == 0) {
        hasUnattached = true;
      }
    }
    return std::tuple{isStudying, hasUnattached, isPatnerInRoom(hero.getHeroID()),
                      hero.getCoursesInfo().size()};
  };
  std::ranges::sort(heroes, [&](const Ref<Hero>& a, const Ref<Hero>& b) {
    const auto first = urgency(*a), second = urgency(*b);
    return first != second ? first > second : heroNormalSort(a, b);
  });
  return heroes;
}

void Course::enterCourseWindow(Ref<Hero> hero, Value callback) {
  if (!hero) {
    std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
    if (heroes.empty()) return;
    hero = sortHeros(heroes).front();
  }
  const auto open = [hero, callback](const Value& reply) {
    openWindow("course",
               {{"hero", hero},
                {"partner_courses", reply["partner_courses"]},
                {"callback", callback},
                {"study_infos", reply.has("study_infos") ? reply["study_infos"] : Value::list()}});
  };
  getCourseInfo({{"partner_id", hero->getHeroID()}}, doneIfOk(*this, open));
}

}  // namespace vyn
