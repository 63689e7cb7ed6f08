#include "walks/life/manner.h"

#include "base/data/lists.h"
#include "base/vyn.h"
#include "walks/life/resident.h"
#include "walks/words.h"

namespace vyn {
namespace {

std::string habitNamed(const std::string& name) {
  if (!isInTable(Registered<Habit>::all(), name, &Habit::name)) {
    throw Error("no habit in walks/life/habits is called '" + name + "'");
  }
  return name;
}

double numberIn(const std::string& word) {
  char* end = nullptr;
  const double number = std::strtod(word.c_str(), &end);
  if (*end != 0) throw Error("expected a number, not '" + word + "'");
  return number;
}

}  // namespace

Manner Manner::of(std::string_view text) {
  Manner manner;
  for (const std::string& trait : splitUnquoted(text, ',')) {
    const std::vector<std::string> words = splitUnquoted(trait, ' ');
    const std::string &kind = words.front(), &last = words.back();
    if (trait == "slow") {
      manner.secondsToRead = 8;
    } else if (trait == "pays") {
      manner.pays = true;
    } else if (trait == "shy") {
      manner.isShy = true;
    } else if (kind == "at" && words.size() > 1) {
      manner.hours.clear();
      for (size_t i = 1; i < words.size(); ++i) manner.hours.push_back(numberIn(words[i]));
    } else if (kind == "every" && words.size() == 2) {
      manner.daysBetween = std::max(static_cast<int>(numberIn(last)), 1);
    } else if (kind == "without" && words.size() == 2) {
      manner.without.insert(habitNamed(last));
    } else if (kind == "only" && words.size() == 2) {
      manner.only.insert(habitNamed(last));
    } else {
      throw Error("unknown trait '" + trait + "'; walks/life/manner.h lists them");
    }
  }
  return manner;
}

}  // namespace vyn
