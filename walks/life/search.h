#pragma once

#include "walks/life/resident.h"

namespace vyn {

// Goes through the open windows, and taps what can be claimed or has a red mark. Another look with
// the same search goes on with what is left.
class Search {
 public:
  enum class Care {
    Quick,
    Curious,  // also taps whatever was never tapped in this life, and looks behind known doors
    Thorough  // where a trail of marks ends, also all that is there
  };
  Search(Resident& player, Care care) : player_(player), care_(care) {}

  // `entrance` is what was tapped to get there.
  void look(const Control& entrance = {});

  bool isOver() const;   // the last look found nothing more to tap, or was too long
  bool isWhole() const;  // and all was tapped
  std::set<std::string> remainingMarks() const;

 private:
  std::optional<Control> next(const std::vector<Control>& controls, const std::string& window);
  bool isOnTrail(const Control& control, const std::string& door);
  bool isNewInLife(const Control& control, const std::string& window) const;
  std::optional<Control> knownDoor(const std::vector<Control>& controls, const std::string& window);
  void take(const Control& control, const Ref<BaseWindow>& front);
  void seeWhatHasCome(const BaseWindow& front);
  void findLeads(const Control& last);
  bool scrollOn(const Node& node);
  int max() const;

  struct Taken {
    std::string lead, window, words;  // all that stood in the window before
    Ref<Node> node = {};
  };

  Resident& player_;
  const Care care_;
  int deeds_ = 0;
  Taken last_;
  Memory tapped_;
  std::map<std::string, std::set<std::string>> lit_;  // by window
  std::map<std::string, std::string> doors_;          // what was tapped before a window opened
  std::map<std::string, int> leads_;                  // how far they are from the last mark
};

}  // namespace vyn
