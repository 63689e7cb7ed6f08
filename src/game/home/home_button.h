#pragma once

#include <functional>
#include <string>

#include "base/registered.h"
#include "base/windows/features.h"

namespace vyn {

// Where on the home screen: at a place in the picture, such as the arena's isle; in the row at the
// bottom, for what is needed all the time; on the left, for what is looked at now and then; or on
// the right, for offers and events.
enum class HomeBar { Picture, Bottom, Left, Right };

// A button by which a feature is reached from home. It is registered in the feature's own .cpp:
//
//   static const Registered<HomeButton> mail{
//       {.id = "mail", .bar = HomeBar::Bottom, .order = 95, .text = "MAIL_TITLE",
//        .picture = "images/icon/function/mail.png",
//        .hasNews = [] { return model<Mailbox>().hasNewMail(); }}};
//
// A bar that is full folds its last buttons into a menu behind "More". Several buttons may share a
// place in the picture; a tap on it then offers the choice. The places, each with the function that
// opens it, are in windows/main_scene/middle.layout:
//
//   arena     the arenas of all kinds
//   school    courses, library, the conquered school
//   trials    the daily round and the bosses
//   wonders   dream world, memories, team rooms
//   shop      shops and the auction
//   garden    the workshops
//   guild, dormitory, treasure, cloud_city, summon
//
// Below are heroes, pets, bag, fragments, tasks, friends and mail, and at the end the campaign.
struct HomeButton {
  std::string id;  // its name for guides and tests, and the feature that it opens
  HomeBar bar = HomeBar::Picture;
  std::string place = {};  // in the picture, if it isn't named as the button is
  int order = 0;           // in its bar, from 0 up
  std::string text = {};   // the key of its name
  std::string picture = {};
  int function = 0;          // until this has opened, it is in no bar, and grey in a menu
  std::string feature = {};  // what it opens, if that has another name
  Value params = {};
  std::function<bool()> isShown = {};  // for what comes and goes, such as offers
  // Whether it has a red mark. Asked again whenever a window has closed, and with events such as
  // CHECK_MIDDLE_RED_MARK, so a model answers from what it already knows.
  std::function<bool()> hasNews = {};

  const std::string& placeName() const { return place.empty() ? id : place; }
  const std::string& featureName() const { return feature.empty() ? id : feature; }
  // Whether it leads anywhere just now, whether or not that is open to the player.
  bool exists() const { return hasFeature(featureName()) && (!isShown || isShown()); }
  bool isOpen() const { return !function || isFuncOpen(function); }
  void open() const { openFeature(featureName(), params); }

  static const HomeButton* withId(std::string_view id) {
    const auto& all = Registered<HomeButton>::all();
    const auto found = std::ranges::find(all, id, &HomeButton::id);
    return found == all.end() ? nullptr : &*found;
  }
};

}  // namespace vyn
