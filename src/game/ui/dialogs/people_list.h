#pragma once

#include "game/ui/dialogs/ready_window.h"

namespace vyn {

// Players, and one thing to do with each:
//
//   openPeople(*this, {.title = "PRESENT_WHOM"},
//              {.people = [this] { return event_.neighbours(); },
//               .act = [this](const Value& person, Done done) { event_.give(person, done); },
//               .caption = "PRESENT_GIVE"});
//
// A person is a record as servers send it, or has one below `player_info`.
struct PeopleList {
  // Called again after each action. The tab counts from 0.
  std::function<std::vector<Value>(size_t tab)> people;
  std::function<void(const Value& person, Done done)> act = {};  // without it there are no buttons
  std::string caption = "CONFIRM_TEXT";
  // Why `act` isn't possible for this person, as the button's caption; empty if it is.
  std::function<std::string(const Value& person)> refusal = {};
  std::function<std::string(const Value& person)> note = {};  // a score, or since when

  std::vector<std::string> tabs = {};  // where people come from; keys of translations
  std::function<void(size_t tab, Done done)> load = {};  // when a tab is chosen, also the first
  // With it the player can look for somebody. A success shows `people` again.
  std::function<void(const std::string& typed, Done done)> search = {};
  std::string searchHint = "PEOPLE_SEARCH_HINT";

  std::string empty = "PEOPLE_NONE";
  std::function<void(LayoutHost& row, const Value& person)> decorate = {};  // called last
};
Ref<BaseWindow> openPeople(Object& asker, ReadyFrame frame, PeopleList people);
// The same inside a window with the nodes `people` and, where needed, `pages`, `typed` and
// `search`. Returns the function that draws it, which the window calls in its showState().
std::function<void()> showPeople(BaseWindow& window, PeopleList people);

}  // namespace vyn
