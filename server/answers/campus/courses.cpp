#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/vip.h"
#include "engine/core/random.h"
#include "game/campus/courses/course_rules.h"
#include "names/FunctionID.h"
#include "names/StudyRoomLogType.h"
#include "names/mid.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/people.h"
#include "server/veteran.h"

// The school. A hero's courses are in its record; the room's places are the player's "study_infos".
// A hero who was sent to a place keeps it after a study, and one who came only to study leaves.
namespace server {
using vyn::mid, vyn::CourseRecord, vyn::StudyRoomLogType;

INITIAL_VALUE("study_infos") { return Value::list(); }
INITIAL_VALUE("study_log") { return Value::list(); }
DAILY_RESET("course_gift") { return 1; }

namespace {

constexpr int studyRoomIsFull = 76101, heroStudiesAlready = 76102, noRoomForCourse = 76103,
              heroHasCourse = 76104, studyIsOver = 76105;

using Courses = std::map<int, CourseRecord>;

void requireSchool(const Value& player) {
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_COURSE)) {
    throw Refusal{notPossible};
  }
}

// The hero that a request or a place names, with the course that it names.
class SchoolPupil {
 public:
  SchoolPupil(Value& player, const Value& names)
      : id(names["partner_id"].integer()),
        courseID(names["course_id"].toInt()),
        player_(player),
        hero_(loadHero(player, id)),
        courses_(hero_->getCoursesInfo()) {}

  const int64_t id;
  const int courseID;

  bool hasCourse() const { return courses_.contains(courseID); }
  CourseRecord& course() {
    if (!hasCourse()) throw Refusal{notPossible};
    return courses_[courseID];
  }
  CourseRecord& learnedCourse() {
    if (!isLearned(course())) throw Refusal{notPossible};
    return course();
  }

  void enrol(int64_t now) {
    requireSchool(player_);
    if (!vyn::tables::objectBook->has(courseID)) throw Refusal{notPossible};
    if (hasCourse()) throw Refusal{heroHasCourse};
    if (!hero_->canApplyCourse()) throw Refusal{noRoomForCourse};
    takeItem(player_, vyn::applicationFormOf(courseID), 1);
    courses_[courseID] = {.quality = 1};
    log(StudyRoomLogType::HandleCourse, courseID, now);
  }
  void forget() { courses_.erase(courseID); }
  void attach(int slot) {
    if (!hero_->getCourseSkills().contains(slot)) throw Refusal{notPossible};
    for (auto& [other, course] : courses_) {
      if (course.add_skill == slot) course.add_skill = 0;
    }
    learnedCourse().add_skill = slot;
  }

  // -- Its place. Nothing while it has none.

  Value place() const { return player_["study_infos"][seat()]; }
  bool isStudying() const { return place()["start_time"].integer() != 0; }
  bool studiesCourse() const { return isStudying() && place()["course_id"].toInt() == courseID; }

  Value& takePlace(int64_t now) {
    if (!place()) {
      const int places = vyn::tables::vip->numStudy(player_["vip"].toInt());
      if (static_cast<int>(seat()) >= places) throw Refusal{studyRoomIsFull};
      player_.edit("study_infos")
          .add({{"partner_id", id}, {"course_id", 0}, {"enter_time", now}, {"start_time", 0}});
    }
    return player_.edit("study_infos").edit(seat());
  }
  void leave() { player_.edit("study_infos").remove(seat()); }

  void beginStudy(int64_t now) {
    if (isLearned(course())) throw Refusal{notPossible};
    if (isStudying()) throw Refusal{heroStudiesAlready};
    takePlace(now).set("course_id", courseID).set("start_time", now);
    log(StudyRoomLogType::StartStudying, courseID, now);
  }
  void completeStudy(int64_t time) {
    int& progress = course().progress;
    progress =
        std::min(progress + vyn::tables::misc->objectClassRoomKnowledge, vyn::fullCourseProgress);
    log(StudyRoomLogType::EndStudying, courseID, time, progress);
    countDeed(player_, {.name = deed::courseStudied, .id = courseID});
    getUp();
  }
  void cancelStudy(int64_t now) {
    log(StudyRoomLogType::CancelStudying, place()["course_id"].toInt(), now);
    getUp();
  }

  // Writes the courses into the hero's record, and returns all that a client keeps.
  Value keep() {
    Value ids = Value::list(), progress = ids, skill = ids, quality = ids, exp = ids;
    for (const auto& [each, course] : courses_) {
      ids.add(each);
      progress.add(course.progress);
      skill.add(course.add_skill);
      quality.add(course.quality);
      exp.add(course.exp);
    }
    heroOf(player_, id)
        .set("courses", ids)
        .set("courses_progress", progress)
        .set("courses_skill", skill)
        .set("courses_quality", quality)
        .set("courses_exp", exp);
    return {{"partner_courses", vyn::coursesAsValue(courses_)},
            {"study_infos", player_["study_infos"]},
            {"log_infos", player_["study_log"]}};
  }

 private:
  // Behind the last one for a hero who has none.
  size_t seat() const {
    const Value& places = player_["study_infos"];
    size_t seat = 0;
    while (seat < places.size() && places[seat]["partner_id"].integer() != id) ++seat;
    return seat;
  }

  void getUp() {
    if (!place()["stays"]) return leave();
    player_.edit("study_infos").edit(seat()).set("course_id", 0).set("start_time", 0);
  }

  void log(int kind, int course, int64_t time, int percent = 0) {
    Value& lines = player_.edit("study_log");
    lines.add({{"log_id", kind},
               {"partner_id", id},
               {"course_id", course},
               {"param", percent},
               {"time", time}});
    if (static_cast<int>(lines.size()) > vyn::tables::misc->objectClassRoomLogLimit) {
      lines.remove(size_t{0});
    }
  }

  Value& player_;
  Ref<Hero> hero_;
  Courses courses_;
};

int64_t endOfStudy(const Value& place) {
  return place["start_time"].integer() + vyn::studyPeriod();
}

const AsTimePasses studiesEnd{[](Value& player, int64_t now) {
  if (player["study_infos"].empty()) return;
  Value::List places = player["study_infos"].items();
  // A hero who was dismissed keeps no place.
  auto isGone = [&](const Value& place) {
    return std::ranges::none_of(player["heros"].items(), [&](const Value& hero) {
      return hero["partner_id"] == place["partner_id"];
    });
  };
  if (std::erase_if(places, isGone) > 0) player.set("study_infos", places);
  std::ranges::stable_sort(places, {}, endOfStudy);
  for (const Value& place : places) {
    if (place["start_time"].integer() == 0 || endOfStudy(place) > now) continue;
    SchoolPupil pupil(player, place);
    pupil.completeStudy(endOfStudy(place));
    pupil.keep();
  }
}};

std::vector<Gift> drawFromBox(int box) {
  const vyn::ObjectBookShopTable& boxes = *vyn::tables::objectBookShop;
  const int items[] = {boxes.slot1Drop(box), boxes.slot2Drop(box), boxes.slot3Drop(box),
                       boxes.slot4Drop(box), boxes.slot5Drop(box), boxes.slot6Drop(box)};
  const int rates[] = {boxes.slot1Rate(box), boxes.slot2Rate(box), boxes.slot3Rate(box),
                       boxes.slot4Rate(box), boxes.slot5Rate(box), boxes.slot6Rate(box)};
  const std::vector<double> weights(std::begin(rates), std::end(rates));
  std::map<int, int64_t> drawn;
  for (int draw = 0; draw < vyn::tables::misc->objectBoxBookNumb; ++draw) {
    ++drawn[items[engine::dice().weighted(weights)]];
  }
  std::vector<Gift> gifts;
  for (const auto& [item, count] : drawn) gifts.push_back({item, count});
  return gifts;
}

}  // namespace

ANSWER(mid::GET_STUDY_INFOS) { return {{"study_infos", player["study_infos"]}}; }

ANSWER(mid::GET_STUDYROOM_INFO) {
  return {{"study_infos", player["study_infos"]}, {"log_infos", player["study_log"]}};
}

ANSWER(mid::GET_COURSE_INFO) { return SchoolPupil(player, request).keep(); }

ANSWER(mid::APPLY_COURSE) {
  SchoolPupil pupil(player, request);
  pupil.enrol(world.now());
  return pupil.keep();
}

ANSWER(mid::STUDY) {
  SchoolPupil pupil(player, request);
  if (!pupil.hasCourse()) pupil.enrol(world.now());
  pupil.beginStudy(world.now());
  return pupil.keep();
}

ANSWER(mid::CONTINUE_STUDY) {
  SchoolPupil pupil(player, request);
  pupil.beginStudy(world.now());
  return pupil.keep();
}

ANSWER(mid::SPEED_STUDY) {
  SchoolPupil pupil(player, request);
  if (!pupil.studiesCourse()) throw Refusal{studyIsOver};
  const double price = vyn::studySpeedUpPrice(endOfStudy(pupil.place()) - world.now());
  pay(player, "crystal", static_cast<int64_t>(std::ceil(price)));
  pupil.completeStudy(world.now());
  return pupil.keep();
}

ANSWER(mid::CANCEL_STUDY) {
  SchoolPupil pupil(player, request);
  if (!pupil.isStudying()) throw Refusal{studyIsOver};
  pupil.cancelStudy(world.now());
  return pupil.keep();
}

ANSWER(mid::ENTER_ROOM) {
  requireSchool(player);
  SchoolPupil pupil(player, request);
  if (pupil.place()) throw Refusal{notPossible};
  pupil.takePlace(world.now()).set("stays", true);
  return pupil.keep();
}

ANSWER(mid::LEAVE_ROOM) {
  SchoolPupil pupil(player, request);
  if (pupil.isStudying()) throw Refusal{heroStudiesAlready};
  if (pupil.place()) pupil.leave();
  return pupil.keep();
}

ANSWER(mid::ADD_SKILL) {
  SchoolPupil pupil(player, request);
  pupil.attach(request["skill_index"].toInt());
  return pupil.keep();
}

// Forgetting a learned course costs crystals; giving up an unfinished one costs only its form.
ANSWER(mid::FORGET_COURSE) {
  SchoolPupil pupil(player, request);
  std::vector<Gift> returned;
  if (const CourseRecord course = pupil.course(); isLearned(course)) {
    pay(player, "crystal", vyn::tables::misc->objectClassForget);
    for (const vyn::Reward& books : vyn::refundedBooks(course)) {
      returned.push_back({books.id, books.count});
    }
  }
  if (pupil.studiesCourse()) pupil.cancelStudy(world.now());
  pupil.forget();
  return pupil.keep().set("return_items", grant(player, returned));
}

ANSWER(mid::INCR_COURESE_EXP) {
  SchoolPupil pupil(player, request);
  CourseRecord& course = pupil.learnedCourse();
  const int book = request["item_id"].toInt();
  const int64_t count = request["item_num"].toInt(), each = vyn::tables::item->proficiency(book);
  const int max = vyn::tables::objectBookColor->maxTotalProficiency();
  // Only the last book may carry it past the top.
  if (count < 1 || each < 1 || course.exp + (count - 1) * each >= max) throw Refusal{notPossible};
  takeItem(player, book, count);
  course.exp = static_cast<int>(std::min<int64_t>(course.exp + count * each, max));
  course.quality = vyn::tables::objectBookColor->getColorByProficiency(course.exp);
  pupil.keep();
  countDeed(player, {.name = "course_book_read", .id = book, .count = count});
  return {{"course_info", vyn::courseAsValue(course)},
          {"item_id", book},
          {"total_num", itemCount(player, book)}};
}

ANSWER(mid::GET_GIFT_BOX_INFO) { return {{"is_has_gift", player["course_gift"].integer()}}; }

ANSWER(mid::OPEN_GIFT_BOX) {
  requireSchool(player);
  const int box = request["item_id"].toInt();
  if (!vyn::tables::objectBookShop->has(box)) throw Refusal{notPossible};
  if (vyn::isFirstBox(box) && player["course_gift"].integer() == 1) {
    player.set("course_gift", 0);
  } else {
    takeItem(player, box, 1);
  }
  const Value awards = grant(player, drawFromBox(box));
  return {{"awards", awards}, {"is_has_gift", player["course_gift"]}};
}

// Made-up players recommend the same courses each time for a kind of hero.
ANSWER(mid::GET_COURSES_RECOMMEND) {
  const auto& all = vyn::tables::objectBook->ids();
  const int table = request["table_id"].toInt(), kind = std::abs(table % 100);
  if (!vyn::tables::hero->hasHero(table)) throw Refusal{notPossible};
  Value ranked = Value::list();
  for (int rank = 1; rank <= 6; ++rank) {
    Courses courses;
    for (int slot = 1; slot <= 4 - rank / 4; ++slot) {
      const int quality = std::max(7 - (rank + slot) / 2, 1);
      courses[vyn::inTurn(all, kind + rank + slot * 5)] = {
          .progress = vyn::fullCourseProgress,
          .quality = quality,
          .add_skill = slot,
          .exp = vyn::tables::objectBookColor->totalProficiency(quality)};
    }
    const int level = 101 - rank * 2;
    const Ref<Hero> pupil = generateHero(
        table, {{"level", level}, {"star", vyn::MAX_STAR_LEVEL}, {"color", vyn::MAX_HERO_COLOR}});
    pupil->setCoursesInfo(courses);
    ranked.add({{"player_info", neighbourOfLevel(level, kind)},
                {"force", pupil->getZhandouli()},
                {"partner_courses", vyn::coursesAsValue(courses)}});
  }
  return {{"recommend_list", ranked}};
}

VETERAN(courses, Features) {
  std::vector<Gift> supplies;
  for (int book : vyn::tables::misc->objectBoxBooks) supplies.push_back({book, 30});
  for (int department : vyn::tables::objectClass->ids()) {
    supplies.push_back({vyn::tables::objectClass->application(department), 5});
  }
  grant(player, supplies);
}

// The hero of this table id has one course on its first skill, one on none, and half of a third.
PREPARATION(pupil) {
  for (const Value& hero : Value(player["heros"])) {
    if (hero["table_id"] != Value(words[0].integer())) continue;
    heroOf(player, hero["partner_id"])
        .set("courses", Value::list({1, 2, 3}))
        .set("courses_progress", Value::list({100, 100, 50}))
        .set("courses_skill", Value::list({1, 0, 0}))
        .set("courses_quality", Value::list({3, 1, 1}))
        .set("courses_exp", Value::list({650, 90, 0}));
  }
}

}  // namespace server
