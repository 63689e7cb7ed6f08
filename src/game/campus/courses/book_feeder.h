#pragma once

#include "base/pictures/effect.h"
#include "game/campus/courses/course_views.h"

namespace vyn {

// The row of books that raise a learned course. A tap feeds one and holding feeds a stream; they
// count on the screen at once, and go to the server together when the finger lifts.
//
// Its window has a node "effect_pos", at which a new colour is celebrated.
class BookFeeder {
 public:
  struct Settings {
    std::function<void()> changed;  // the experience has changed
    std::function<void()> colorChanged = {};
    bool locksAllBooks = false;  // while some are on their way; otherwise only that kind
    bool refusesPress = false;   // on a course that is full, instead of each single book
    bool showsFedCount = false;  // "X3" on the book
    float cellScale = 1, effectScale = 0.7f;
  };
  BookFeeder(LayoutHost& window, Settings settings)
      : window_(window), settings_(std::move(settings)) {}

  // Called once. The books stand side by side from the container's left.
  void build(Node& container);
  void setCourse(Ref<Hero> hero, int courseID);
  void showCounts();

  int confirmedExp() const;  // as the server knows it
  int64_t exp() const;       // with the books that it hasn't confirmed yet
  int color() const { return tables::objectBookColor->getColorByProficiency(exp()); }

 private:
  struct Book {
    int item;
    Ref<LayoutHost> cell;
    // Those that the server hasn't confirmed, and what they were fed to.
    int fed = 0;
    Value course = {};
    bool isSent = false, isPressRefused = false;
    Timer hideFedCount = {};

    int64_t left() const;
  };
  Value course() const;
  void press(Book& book);
  void feed(Book& book);
  void showFed(Book& book);
  void celebrate();
  void send(Book& book);

  LayoutHost& window_;
  Settings settings_;
  std::vector<Book> books_;
  Ref<Hero> hero_;
  int courseID_ = 0;
  Ref<SpineEffect> levelUpEffect_, clickEffect_;
};

}  // namespace vyn
