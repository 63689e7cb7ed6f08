#include "game/campus/courses/course_window.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/marked_text.h"
#include "engine/widgets/gauge.h"
#include "game/shops/shop/shop.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_icon.h"
#include "names/RuleStyle.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {

WINDOW(CourseWindow)

namespace {

constexpr int subjectsOfColumns[] = {3, 2, 1, 4};

std::vector<int> coursesOfSubject(int subject) {
  std::vector<int> courses;
  for (int department : tables::objectSubject->department(subject)) {
    for (int course : tables::objectClass->book(department)) courses.push_back(course);
  }
  return courses;
}

std::string timeLeftOf(const StudyRecord& study) {
  const int64_t left = study.secondsLeft();
  return left > 0 ? secondsToString(static_cast<double>(left)) : tr("COURSE_STUDY_ENDED");
}

}  // namespace

void CourseWindow::willOpen(const Value& params) {
  hero_ = heroParam(params);
  callback_ = params["callback"];
  addTopSidebar(*this, {.rule = "OBJECT_MAIN_RULE_TEXT",
                        .ruleTitle = "OBJECT_MAIN_RULE_TITLE",
                        .ruleStyle = RuleStyle::YELLOW,
                        .hasMoney = false});
  wireButtons();
  books_.build(*node("books"));
  select(0);
  // A new day brings a box.
  listen(event::CHECK_MIDDLE_RED_MARK, *this, [this](const Event&) {
    showRedPoint(*node("bookstore_btn"), course_.isBookStoreRedPointShow());
  });
  updateRedMarkShow();
  every(1, [this] { tick(); });
}

void CourseWindow::wireButtons() {
  auto changed = [this] { refresh(); };
  onTap("bookstore_btn", [this] { openBookstore(); });
  onTap("change_hero_btn", [this] {
    openWindow("course_hero_list", {{"callback", [this](const Value& it) { onSelectHero(it); }}});
  });
  onTap("recommend_btn", [this] { openRecommendedCourses(*this, hero_); });
  onTap("info_btn", [this, changed] {
    openWindow("course_info", {{"hero", hero_}, {"callback", changed}});
  });
  onTap("studyroom_btn", [this, changed] {
    course_.getStudyroomInfo({}, ifOk([this, changed] {
                               openWindow("course_studyroom", {{"callback", changed}});
                             }));
  });

  onTap("learn_btn", [this] { learn(); });
  onTap("continue_btn", [this] {
    if (requireFreeHero() && requireFreePlace()) course_.continueStudy(chosen(), thenRefresh());
  });
  onTap("abandon_btn", [this] {
    if (isStudying()) askToGiveUp(*this, hero_, selected_, [this] { forget(); });
  });
  onTap("speed_btn", [this] { offerSpeedUp(); });
  onTap("forget_btn", [this] {
    askToForget(*this, lookUp(hero_->getCoursesInfo(), selected_), false, [this] { forget(); });
  });
}

void CourseWindow::updateRedMarkShow() { course_.refreshCourseWindow(); }

void CourseWindow::onSelectHero(const Value& params) {
  hero_ = heroParam(params);
  select(0);
}

void CourseWindow::select(int courseID) {
  selected_ = courseID;
  books_.setCourse(hero_, courseID);
  refresh();
}

void CourseWindow::refresh() {
  updateLevelUpItems();
  showColumns();
  showHero();
  showDetail();
}

// -- The state of the hero's courses

int CourseWindow::colorOf(int courseID) const {
  const std::optional<CourseRecord> course = hero_->getCourseInfo(courseID);
  if (!course || !isLearned(*course)) return 1;
  const bool isBeingFed = courseID == selected_ && books_.exp() != course->exp;
  return isBeingFed ? books_.color() : course->quality;
}

std::optional<StudyRecord> CourseWindow::studyOf(int courseID) const {
  const std::optional<CourseRecord> course = hero_->getCourseInfo(courseID);
  if (!course || isLearned(*course)) return {};
  return course_.studyOf(hero_->getHeroID(), courseID);
}

std::optional<StudyRecord> CourseWindow::currentStudy() const {
  for (const auto& [id, course] : hero_->getCoursesInfo()) {
    if (const std::optional<StudyRecord> study = studyOf(id)) return study;
  }
  return {};
}

// -- The subjects

void CourseWindow::showColumns() {
  cellCountdown_ = {};
  for (int column = 1; int subject : subjectsOfColumns) {
    picture(format("subject_%d", column))
        ->setPicture(format("windows/course/main/subject/%d.png", subject));
    label(format("subject_title_%d", column))->setText(tables::objectSubject->desc(subject));
    CellList& courses = *list(format("courses_%d", column++));
    courses.setDragThreshold(10);
    courses.show(coursesOfSubject(subject),
                 [this](LayoutHost& cell, int courseID) { showCell(cell, courseID); });
  }
}

void CourseWindow::showCell(LayoutHost& cell, int courseID) {
  const std::optional<StudyRecord> study = studyOf(courseID);
  cell.setName(format("course_%d", courseID));
  showCourseIcon(*cell.node("icon"), courseID, colorOf(courseID));
  showCourseChosen(cell, courseID == selected_);
  cell.setShown(
      {{"marker", hero_->getCourseInfo(courseID).has_value()}, {"studying", study.has_value()}});
  if (study) {
    cellCountdown_ = cell.label("time");
    cell.setTexts({{"time", timeLeftOf(*study)}});
  }
  cell.onTap(cell, [this, courseID] {
    if (courseID != selected_) select(courseID);
  });
}

void CourseWindow::tick() {
  // The end of another hero's study may free a place.
  bool oneHasEnded = false;
  for (const StudyRecord& any : course_.roomInfo.study_infos)
    oneHasEnded |= ends_.hasJustEnded(any);
  if (oneHasEnded) reloadHero();

  const std::optional<StudyRecord> study = currentStudy();
  if (!study) return;
  if (const Ref<Label> time = cellCountdown_.lock()) time->setText(timeLeftOf(*study));
  setTexts({{"time_left", tr("COURSE_TEXT_16", timeLeftOf(*study))}});
}

// -- The hero

void CourseWindow::showHero() {
  node("avatar")->removeAllChildren();
  setAvatarBorder(*hero_, *node("avatar"));
  setTexts({{"hero_name", hero_->getName()}});
  showPower();
  const std::map<int, int> skills = hero_->getCourseSkills();
  std::vector<int> inOrder;
  for (int slot = 1; skills.contains(slot); ++slot) inOrder.push_back(skills.at(slot));
  list("slots")->show(inOrder, [this](LayoutHost& cell, int skillID, size_t index) {
    showSlot(cell, static_cast<int>(index) + 1, skillID);
  });
}

void CourseWindow::showPower() {
  setTexts({{"power", tr("COURSE_TEXT_3", hero_->getCoursesForce())}});
}

void CourseWindow::showSlot(LayoutHost& cell, int slot, int skillID) {
  Node& icon = *cell.node("skill");
  setSkillBorder(icon, skillID, 1);
  cell.onTap(icon, [this, &icon, slot, skillID] { showSkillTips(icon, slot, skillID); });

  if (const int attached = hero_->getCourseIDByColor(slot)) {
    showCourseIcon(*cell.node("attach"), attached, colorOf(attached));
  }
  cell.onTap("attach", [this, slot, skillID] {
    openWindow("course_add_skill",
               {{"idx", slot}, {"hero", hero_}, {"skill_id", skillID}, {"callback", [this] {
                                                                          onAddSkill();
                                                                        }}});
  });
}

void CourseWindow::showSkillTips(const Node& icon, int slot, int skillID) {
  const Ref<BaseWindow> tips = vyn::openAnew(
      "skill_tips", {{"id", skillID},
                     {"skillLev", hero_->getSkillLevel(slot)},
                     {"extraSkillLevel", hero_->getExtraSkillLevel()},
                     {"tipIndex", slot},
                     {"skills", tables::hero->getSkillTable(hero_->getTableID(), slot)},
                     {"courseId", hero_->getSkillCourseId(skillID)},
                     {"hero", hero_}});
  if (tips) adaptToWorldPosition(icon, *tips);
}

// -- The chosen course

void CourseWindow::showDetail() {
  setShown({{"detail", selected_ != 0}, {"choose_tip", selected_ == 0}});
  if (selected_ == 0) return;
  const std::optional<CourseRecord> course = hero_->getCourseInfo(selected_);
  const std::optional<StudyRecord> study = studyOf(selected_);
  const bool learned = course && isLearned(*course), rests = course && !learned && !study;
  setShown({{"learn", !course},
            {"learning", study.has_value()},
            {"continue", rests},
            {"level_up", learned}});
  if (!course) {
    const int form = applicationFormOf(selected_);
    node("form_icon")->removeAllChildren();
    setItemBorder(*node("form_icon"), form);
    setColoredText(*label("form_txt"),
                   tables::item->name(form) + " " + format("x({#e02f2f#1}/%'d)", itemCount(form)));
  } else if (study) {
    setTexts({{"time_left", tr("COURSE_TEXT_16", timeLeftOf(*study))}});
  } else if (rests) {
    node<engine::Gauge>("study_bar")->setPercent(static_cast<float>(course->progress));
    setTexts({{"study_txt", format("%d%%", course->progress)}});
  } else {
    showProficiency();
  }
  const int color = learned || study ? books_.color() : 1;
  showCourseIcon(*node("course_icon"), selected_, color);
  setTexts({{"course_name", tables::objectBook->name(selected_)},
            {"course_desc", tables::objectBook->des(selected_, color)}});
}

void CourseWindow::showProficiency() {
  const ObjectBookColorTable& colors = *tables::objectBookColor;
  const int color = books_.color();
  if (color == colors.maxColorLev()) {
    return showCourseProgress(*this, colors.proficiency(color), colors.proficiency(color));
  }
  showCourseProgress(*this, books_.exp() - colors.totalProficiency(color),
                     colors.proficiency(color + 1));
}

// -- What the player does

Done CourseWindow::thenRefresh() {
  return ifOk([this] { refresh(); });
}

bool CourseWindow::requireFreeHero() const {
  if (isStudying()) toast(tr("COURSE_TEXT_12"));
  return !isStudying();
}

bool CourseWindow::requireFreePlace() const {
  const bool isFull = !course_.isPatnerInRoom(hero_->getHeroID()) &&
                      std::ssize(course_.roomInfo.study_infos) >= course_.placeCount();
  if (isFull) toast(tr("COURSE_TEXT_14"));
  return !isFull;
}

void CourseWindow::learn() {
  if (!requireFreeHero() || !requireApplicationForm(applicationFormOf(selected_))) return;
  if (!hero_->canApplyCourse()) return toast(tr("COURSE_TEXT_13"));
  if (requireFreePlace()) course_.study(chosen(), thenRefresh());
}

void CourseWindow::offerSpeedUp() {
  const std::optional<StudyRecord> study = studyOf(selected_);
  if (!study) return;
  if (study->state() == StudySlotState::ENDED) return reloadHero();
  const double price = studySpeedUpPrice(study->secondsLeft());
  offer(*this,
        {.cost = {{CRYSTAL_ICON, static_cast<int64_t>(std::ceil(price))}},
         .words = tr("COURSE_SPEED_COST_TIPS", price),
         .until = study->end()},
        [this, params = chosen()] { course_.speedStudy(params, thenRefresh()); });
}

void CourseWindow::forget() { course_.forgetCourse(chosen(), thenRefresh()); }

void CourseWindow::reloadHero() {
  course_.getCourseInfo({{"partner_id", hero_->getHeroID()}}, thenRefresh());
}

void CourseWindow::openBookstore() {
  auto open = [this](const Value& box) {
    Value params = box;
    // Forms may be bought there too.
    openWindow("course_bookstore", params.set("callback", [this] { refresh(); }));
  };
  model<Shop>().loadShopInfo({{"shop_type", ShopType::COURSE}},
                             ifOk([this, open] { course_.getGiftBoxInfo({}, ifOk(open)); }));
}

}  // namespace vyn
