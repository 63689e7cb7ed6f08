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

// A button by which a feature is reached from home. It stands in the feature's own .cpp:
//
//   static const Registered<HomeButton> mail{
//       {.id = "mail", .bar = HomeBar::Bottom, .order = 40, .text = "HOME_MAIL",
//        .picture = "images/icon/function/mail.png",
//        .hasNews = [] { return model<Mailbox>().newMailTotal > 0; }}};
//
// A place in the picture has its isle and its function in windows/main_scene/middle.layout, under
// the same id.
struct HomeButton {
  std::string id;  // its name for guides and tests, and the feature that it opens
  HomeBar bar = HomeBar::Picture;
  int order = 0;          // in its bar, from 0 up
  std::string text = {};  // the key of its name
  std::string picture = {};
  int function = 0;          // until this has opened, the button isn't there
  std::string feature = {};  // what it opens, if that has another name
  Value params = {};
  std::function<bool()> isShown = {};  // for what comes and goes, such as offers
  // Whether it has a red mark. Asked again with each event MAIN_SCENE_BOTTOM_NOTIFY and
  // CHECK_MIDDLE_RED_MARK, so a model answers from what it already knows.
  std::function<bool()> hasNews = {};

  void open() const { openFeature(feature.empty() ? id : feature, params); }
};

}  // namespace vyn
