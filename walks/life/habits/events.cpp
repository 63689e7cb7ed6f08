#include <regex>

#include "game/activities/centre/activity_list.h"
#include "walks/life/search.h"
#include "walks/walk.h"

// Plays what the events of these days have to play, until nothing more comes of it.
namespace vyn {
namespace {

// Out of the event, or only to what explains a thing.
bool leadsAway(const Control& control) {
  static const std::regex names(
      ".*(_sidebar|rank_list)/.*|.*(close|return).*|.*/(avatar|icon|speaker|reward_.*)");
  return control.words == "Cancel" || isDestructive(control.words) ||
         std::regex_match(control.place, names);
}

bool belongsToEvent(const BaseWindow& window) {
  static const std::regex wings("(events|activities|campus)/.*");
  const bool isAboutGoods = window.name() == "count";
  return isAboutGoods || std::ranges::any_of(allWalks(), [&](const Walk& walk) {
           return walk.window() == window.name() && std::regex_match(walk.folder, wings);
         });
}

// Taps all that is there, and again whatever has brought something.
class Playing {
 public:
  explicit Playing(Resident& player) : player_(player) {}

  void play() {
    constexpr int max = 500;
    std::string window;
    for (int deeds = 0; deeds < max; ++deeds) {
      player_.answerAll();
      const Ref<BaseWindow> front = frontWindow();
      if (!front || front->name() == "activities") return;
      if (std::exchange(window, front->name()) != front->name()) {
        player_.wait(2);  // it may come in slowly
        if (tried_.isNew("sights", window + withoutNumbers(wordsOn(*front)))) tried_.forget(window);
        continue;
      }
      seeWhatHasCome(*front);
      if (listen()) continue;
      const std::optional<Control> next =
          belongsToEvent(*front) ? choose(window, controlsOf(*front)) : std::optional<Control>();
      if (next) {
        tap(*next, *front);
      } else {
        player_.tap("buy_tili/list[1]");  // a bottle, when there is no energy left
        player_.stepBack();
      }
    }
  }

 private:
  struct Deed {
    std::string place, words;  // all that stood in the window before
    size_t requests;
  };

  // A story goes on where it is touched.
  bool listen() {
    return std::ranges::any_of(openedWindows(), [this](const Ref<BaseWindow>& window) {
      const std::string place = window->name() + "/touch";
      return player_.sees(place) && tried_.add("stories", wordsOn(*window)) < 4 &&
             player_.tapAt(place);
    });
  }

  void tap(const Control& control, const BaseWindow& front) {
    last_[front.name()] = {control.place, withoutTimes(wordsOn(front)), player_.requests()};
    if (!player_.tap(control)) {
      player_.game.tapAt(front.worldBounds().middle());  // somebody speaks in front of it
    }
    player_.wait(3);  // a wheel turns, a piece walks
  }

  void seeWhatHasCome(const BaseWindow& front) {
    const auto deed = last_.find(front.name());
    if (deed == last_.end()) return;
    const auto [place, words, before] = deed->second;
    last_.erase(deed);
    tried_.forget("brings", place);
    if (player_.requests() == before || withoutTimes(wordsOn(front)) == words) return;
    tried_.add("brings", place);
    tried_.forget("without words");
  }

  std::optional<Control> choose(const std::string& window, const std::vector<Control>& controls) {
    constexpr int maxOfOne = 12;
    const auto isMeant = [&](const Control& control) {
      return !leadsAway(control) && !player_.wasRefused(control);
    };
    for (const Control& control : controls) {
      const bool brings = tried_.count("brings", control.place) > 0;
      if (isMeant(control) && brings && tried_.add("times", control.place) < maxOfOne) {
        return control;
      }
    }
    for (const Control& control : controls) {
      const std::string topic = control.words.empty() ? "without words" : window;
      if (isMeant(control) && tried_.isNew(topic, control.told())) return control;
    }
    return {};
  }

  Resident& player_;
  Memory tried_;
  std::map<std::string, Deed> last_;  // by window
};

void claimAwards(Resident& player) {
  constexpr int max = 20;
  for (int claims = 0; claims < max; ++claims) {
    const auto claim = firstInFront([&](const Control& control) {
      return control.words == "Claim" && !player.wasRefused(control);
    });
    if (!claim) return;
    player.tapAndAnswer(*claim, Doing::Claims);
    while (!isInFront("activities") && !Playthrough::isHome()) player.stepBack();
  }
}

// Each of them once a day.
void playEvents(Resident& player) {
  std::vector<int> events;
  for (const Value& record : activityList().getActivitiesList()) {
    const int event = record["table_id"].toInt();
    const bool isPlayable = activityList().isActivityOpen(event);
    if (isPlayable && player.today.isNew("events", std::to_string(event))) events.push_back(event);
  }
  for (const int event : events) {
    for (int entry = 1;; ++entry) {
      player.goHome();
      player.take({format("activity_page %d", event)});
      if (entry == 1) claimAwards(player);
      const std::string button = format("activities/entries[%d]", entry);
      if (!player.tapAndAnswer(button)) break;
      if (isInFront("activities")) continue;
      if (player.chance(0.2)) {
        Search(player, Search::Care::Curious).look();
      } else {
        Playing(player).play();
      }
    }
  }
}

const Registered<Habit> events{{"events", 66, playEvents}};

}  // namespace
}  // namespace vyn
