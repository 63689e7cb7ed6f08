#include "game/campus/courses/course_views.h"
#include "game/campus/courses/study_log.h"
#include "game/ui/icons/hero_icon.h"
#include "names/CheckMiddleRed.h"
#include "names/event.h"

namespace vyn {

// The window "course_studyroom": the places at which heroes study, and the log of what they did. It
// is opened once the room is loaded, perhaps with a `callback` for when it has closed.
class CourseStudyroomWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    refresh(0);
    eachFrame([this](double) { noticeEnds(); });
    // It may bring more places.
    listen(event::VIP_LEVEL_CHANGE, *this, [this](const Event&) { refresh(); });
  }

  void didOpen(const Value&) override {
    dispatchEvent(event::CHECK_MIDDLE_RED_MARK, {{"params", CheckMiddleRed::PRACTICE}});
  }

  void didClose(const Value&) override { callback_(); }

  void refresh(double scrollSeconds = 0.5) {
    std::vector<std::optional<StudyRecord>> places(course_.roomInfo.study_infos.begin(),
                                                   course_.roomInfo.study_infos.end());
    places.resize(static_cast<size_t>(std::max(course_.placeCount(), 0)));
    list("places")->show(places, [this](LayoutHost& cell, const std::optional<StudyRecord>& study) {
      showPlace(cell, study);
    });
    showLog(scrollSeconds);
  }

  Done thenRefresh() {
    return ifOk([this] { refresh(); });
  }

  void showLog(double scrollSeconds) {
    ListView& log = *node<ListView>("log");
    const std::vector<StudyLogRecord>& lines = course_.roomInfo.log_infos;
    // A full log loses its oldest lines.
    if (std::ranges::mismatch(logged_, lines).in1 != logged_.end()) {
      logged_.clear();
      log.clear();
    }
    for (size_t next = logged_.size(); next < lines.size(); ++next) {
      log.push(makeStudyLogCell(lines[next]));
    }
    logged_ = lines;
    log.scrollTo(log.lastPosition(), scrollSeconds);
  }

  void showPlace(LayoutHost& cell, const std::optional<StudyRecord>& place) {
    const StudySlotState state = place ? place->state() : StudySlotState::FREE;
    const bool isFree = state == StudySlotState::FREE, studies = state == StudySlotState::STUDYING;
    cell.setShown({{"add", isFree},
                   {"avatar", !isFree},
                   {"study_btn", !isFree && !studies},
                   {"leave_btn", !isFree && !studies},
                   {"speed_btn", studies},
                   {"cancel_btn", studies},
                   {"time_bg", studies}});
    cell.setTexts({{"desc", tr(isFree    ? "COURSE_POSITION_FREE_TIP"
                               : studies ? "COURSE_ON_STUDYING_TIP"
                                         : "COURSE_SELECT_STUDY_TIP")}});
    const TapOptions steady{.limit = {4.9f, engine::unlimited}};
    if (isFree)
      return cell.onTap(
          "add", [this] { chooseHero(); }, steady);

    const StudyRecord study = *place;
    const Value who{{"partner_id", study.partner_id}};
    if (const Ref<Hero> hero = selfPlayer().getHero(study.partner_id)) {
      setAvatarBorder(*hero, *cell.node("avatar"));
    }
    if (studies) {
      cell.countdown(
          "time", [study] { return std::min(study.secondsLeft(), studyPeriod()); },
          {.format = [](int64_t left) { return secondsToString(static_cast<double>(left)); }});
    }
    cell.onTap(
        "study_btn", [this, who] { chooseCourse(who); }, steady);
    cell.onTap(
        "leave_btn", [this, who] { course_.leaveRoom(who, thenRefresh()); }, steady);
    cell.onTap(
        "speed_btn", [this, study] { offerSpeedUp(study); }, steady);
    const auto offerToStop = [this, who, study] {
      confirm(tr("COURSE_STOP_ASK"), [this, who] { course_.cancelStudy(who, thenRefresh()); },
              {{"until", study.end()}});
    };
    cell.onTap("cancel_btn", offerToStop, steady);
  }

  // The room's reply doesn't say how far a hero has come, so the hero's courses are requested too.
  void noticeEnds() {
    for (const StudyRecord& study : std::vector(course_.roomInfo.study_infos)) {
      if (!ends_.hasJustEnded(study)) continue;
      refresh();
      course_.getCourseInfo({{"partner_id", study.partner_id}}, thenRefresh());
    }
  }

  void chooseHero() {
    auto enter = [this](const Value& hero) {
      course_.enterRoom({{"partner_id", hero.as<Hero>()->getHeroID()}}, thenRefresh());
    };
    openWindow("course_select_hero", {{"is_apply_course", false}, {"callback", enter}});
  }

  void chooseCourse(const Value& who) {
    auto study = [this, who](const Value& course) {
      course_.study(courseParams(who["partner_id"].integer(), course.toInt()), thenRefresh());
    };
    course_.getCourseInfo(who, ifOk([this, who, study](const Value& reply) {
                            openWindow("course_study_select",
                                       {{"partner_id", who["partner_id"]},
                                        {"partner_courses", reply["partner_courses"]},
                                        {"callback", study}});
                          }));
  }

  void offerSpeedUp(const StudyRecord& study) {
    if (study.state() != StudySlotState::STUDYING) return;
    const double price = studySpeedUpPrice(study.secondsLeft());
    const Deal deal{.cost = {{CRYSTAL_ICON, static_cast<int64_t>(std::ceil(price))}},
                    .words = tr("COURSE_SPEED_COST_TIPS", price),
                    .checksFundsFirst = true,
                    .until = study.end()};
    offer(*this, deal, [this, study] {
      course_.speedStudy(courseParams(study.partner_id, study.course_id), thenRefresh());
    });
  }

  Course& course_ = model<Course>();
  Value callback_;
  std::vector<StudyLogRecord> logged_;
  StudyEnds ends_;
};
WINDOW(CourseStudyroomWindow)

}  // namespace vyn
