#pragma once

#include <set>

#include "base/models/model.h"
#include "game/campus/courses/course_rules.h"

namespace vyn {

enum class StudySlotState { FREE = 1, ENTER, STUDYING, ENDED };

// A place in the study room that a hero has taken.
struct StudyRecord {
  int64_t partner_id = 0;
  int course_id = 0;
  int64_t enter_time = 0;
  int64_t start_time = 0;  // 0 while the hero only sits there

  int64_t end() const { return start_time + studyPeriod(); }
  int64_t secondsLeft() const;
  StudySlotState state() const;
};

struct StudyLogRecord {
  int log_id = 0;  // of StudyRoomLogType
  int64_t partner_id = 0;
  int course_id = 0;
  int param = 0;  // the percent that a study has reached
  int64_t time = 0;
  friend bool operator==(const StudyLogRecord&, const StudyLogRecord&) = default;
};

// The school: who sits in the study room, and whether a free box waits in the bookstore. The
// courses themselves are kept by the heroes, and written there from the replies.
//
// Forms, books and boxes leave the bag here, and what comes back is credited here, so nothing is
// lost when a window closes before its reply.
class Course : public BaseModel {
 public:
  void onRegister() override;

  // -- Requests. Most name the hero by `partner_id`, and the course by `course_id`.

  void applyCourse(const Value& params, Done done = {});
  void getStudyroomInfo(const Value& params = {}, Done done = {});
  void getCourseInfo(const Value& params, Done done = {});
  void study(const Value& params, Done done = {});  // takes a form for a course that is new
  void continueStudy(const Value& params, Done done = {});
  void speedStudy(const Value& params, Done done = {});
  void addSkill(const Value& params, Done done = {});  // with `skill_index`
  void forgetCourse(const Value& params, Done done = {});
  void enterRoom(const Value& params, Done done = {});
  void leaveRoom(const Value& params, Done done = {});
  void cancelStudy(const Value& params, Done done = {});
  void getGiftBoxInfo(const Value& params = {}, Done done = {});
  void incrCoureseExp(const Value& params, Done done = {});  // with item_id, item_num, total_num
  void openGiftBox(const Value& params, Done done = {});     // {item_id}
  void getCoursesRecommend(const Value& params, Done done = {});  // {table_id}

  // Applies everything that a reply contains. The params are those of its request.
  void handleInfos(const Value& reply, const Value& params = {});
  void setStudyInfos(const Value& reply);

  bool isPatnerInRoom(int64_t heroID) const;
  // The study of that course, also when its time is over. Empty while it rests.
  std::optional<StudyRecord> studyOf(int64_t heroID, int courseID) const;
  int placeCount() const;

  bool isBookStoreRedPointShow() const { return isHasGift == 1; }
  bool isCourseRedPointShow() const;
  void refreshCourseWindow();

  // Those with something to do at school come first.
  std::vector<Ref<Hero>>& sortHeros(std::vector<Ref<Hero>>& heroes) const;
  // Without a hero, for the first of them. The callback is called when the window closes.
  void enterCourseWindow(Ref<Hero> hero = {}, Value callback = {});

  struct Room {
    std::vector<StudyRecord> study_infos;  // in the order of coming
    std::vector<StudyLogRecord> log_infos;
  } roomInfo;
  int isHasGift = 0;

 private:
  // `form` is an item of which a success takes one.
  void request(int mid, const Value& params, Done done, int form = 0);
};

// Lets a window ask once about each study whose time is over, however long the server lists it.
class StudyEnds {
 public:
  bool hasJustEnded(const StudyRecord& study);

 private:
  std::set<std::pair<int64_t, int64_t>> known_;  // hero and start
};

// The params that name a hero's course.
Value courseParams(int64_t heroID, int courseID);

}  // namespace vyn
