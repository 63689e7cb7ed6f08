#pragma once

#include "game/campus/courses/book_feeder.h"

namespace vyn {

// The window "course": all courses by their subjects, one hero with its slots, and what it can do
// with the chosen course. Course::enterCourseWindow opens it with {hero, callback}.
class CourseWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void showState() override { refresh(); }
  void willClose(const Value&) override { callback_(); }

  void updateRedMarkShow();
  void updateLevelUpItems() { books_.showCounts(); }
  void onSelectHero(const Value& params);
  void onAddSkill() { showHero(); }

 private:
  void wireButtons();
  void refresh();
  void select(int courseID);

  void showColumns();
  void showCell(LayoutHost& cell, int courseID);
  void showHero();
  void showPower();
  void showSlot(LayoutHost& cell, int slot, int skillID);
  void showSkillTips(const Node& icon, int slot, int skillID);
  void showDetail();
  void showProficiency();
  void tick();

  int colorOf(int courseID) const;
  std::optional<StudyRecord> studyOf(int courseID) const;
  std::optional<StudyRecord> currentStudy() const;
  bool isStudying() const { return currentStudy().has_value(); }
  Value chosen() const { return courseParams(hero_->getHeroID(), selected_); }
  Done thenRefresh();

  bool requireFreeHero() const, requireFreePlace() const;
  void learn();
  void offerSpeedUp();
  void forget();
  void reloadHero();
  void openBookstore();

  Course& course_ = model<Course>();
  Ref<Hero> hero_;
  Value callback_;
  int selected_ = 0;
  Weak<Label> cellCountdown_;
  StudyEnds ends_;
  BookFeeder books_{*this,
                    {.changed =
                         [this] {
                           showProficiency();
                           showPower();
                         },
                     .colorChanged = [this] { refresh(); },
                     .locksAllBooks = true,
                     .refusesPress = true,
                     .cellScale = 64.f / 84,
                     .effectScale = 0.5f}};
};

}  // namespace vyn
