#include "game/home/help/faq_tables.h"

#include <cctype>
#include <numeric>
#include <set>

#include "base/tables/translation.h"
#include "base/text/format.h"
#include "base/text/text.h"

namespace vyn {
namespace {

std::vector<std::string> wordsOfPhrase(std::string_view text) {
  std::vector<std::string> words = split(text, ' ');
  std::erase(words, "");
  return words;
}

std::string shortened(const std::string& names) {
  constexpr size_t longest = 45, shortestCut = 35;
  const size_t comma = names.find(',', shortestCut - 1);
  return names.size() <= longest || comma == names.npos ? names
                                                        : names.substr(0, comma + 1) + "etc.";
}

}  // namespace

std::vector<int> FAQGuideCellTable::itemsOf(int id) const {
  int first = 1;
  for (int before = 1; before < id; ++before) first += getNum(before);
  std::vector<int> items(static_cast<size_t>(std::max(getNum(id), 0)));
  std::iota(items.begin(), items.end(), first);
  return items;
}

std::vector<FAQPediaTable::Group> FAQPediaTable::groups() const {
  std::vector<Group> groups;
  int lastLevel = 0;
  for (int id : ids()) {
    if (groups.empty() || getLev(id) != lastLevel) {
      groups.push_back({format("LV%d~%d", lastLevel + 1, getLev(id))});
      lastLevel = getLev(id);
    }
    Group& group = groups.back();
    group.summary += (group.entries.empty() ? "" : ",") + getName(id);
    group.entries.push_back(id);
  }
  for (Group& group : groups) group.summary = shortened(group.summary);
  if (groups.size() > 1) groups[groups.size() - 2].name = tr("FAQ_GLOSSARY");
  if (!groups.empty()) groups.back().name = tr("FAQ_EXPLANATION");
  return groups;
}

EnFaqTable::EnFaqTable() {
  parse("en_faq");
  for (int id : ids()) {
    for (std::string phrase : key(id)) {
      for (char& letter : phrase)
        letter = static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
      if (const auto words = wordsOfPhrase(phrase); !words.empty()) phrases_[words] = id;
    }
  }
}

std::string EnFaqTable::answer(int id) const { return joinText(answer_(id), "\n"); }

std::vector<int> EnFaqTable::getIdByWords(std::string_view text) const {
  const std::vector<std::string> words = wordsOfPhrase(text);
  std::set<int> found;
  for (const auto& [phrase, id] : phrases_) {
    const auto place = std::search(words.begin(), words.end(), phrase.begin(), phrase.end());
    if (place != words.end()) found.insert(id);
  }
  return {found.begin(), found.end()};
}

}  // namespace vyn
