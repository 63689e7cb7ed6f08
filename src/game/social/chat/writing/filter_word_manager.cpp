#include "game/social/chat/writing/filter_word_manager.h"

#include "game/home/profile/player_names.h"

namespace vyn {

MODEL(FilterWordManager)

namespace {

const Registered<BadWords> bannedInNames{{[](const std::string& text) {
  return model<FilterWordManager>().warningStrGsub(text).replaced;
}}};

// Whole letters; broken bytes stay as they are.
std::vector<std::string_view> getCharArray(std::string_view text) {
  std::vector<std::string_view> letters;
  while (!text.empty()) {
    const size_t longest = (text[0] & 0xc0) == 0xc0 ? std::min<size_t>(4, text.size()) : 1;
    size_t bytes = 1;
    while (bytes < longest && (text[bytes] & 0xc0) == 0x80) ++bytes;
    letters.push_back(text.substr(0, bytes));
    text.remove_prefix(bytes);
  }
  return letters;
}

uint64_t branchOf(uint32_t node, std::string_view letter) {
  uint32_t bytes = 0;
  std::memcpy(&bytes, letter.data(), letter.size());
  return uint64_t{node} << 32 | bytes;
}

}  // namespace

FilterWordManager::FilterWordManager(const std::deque<std::string>& words) {
  for (const std::string& word : words) {
    uint32_t node = 0;
    for (std::string_view letter : getCharArray(word)) {
      const auto [child, isNew] = children_.try_emplace(branchOf(node, letter), endsWord_.size());
      if (isNew) endsWord_.push_back(false);
      node = child->second;
    }
    endsWord_[node] = node != 0;
  }
}

size_t FilterWordManager::endOfWord(const std::vector<std::string_view>& letters,
                                    size_t first) const {
  uint32_t node = 0;
  for (size_t i = first; i < letters.size(); ++i) {
    if (letters[i] == " ") continue;
    const auto child = children_.find(branchOf(node, letters[i]));
    if (child == children_.end()) break;
    node = child->second;
    if (endsWord_[node]) return i + 1;
  }
  return 0;
}

FilterWordManager::Filtered FilterWordManager::warningStrGsub(std::string_view text) const {
  const std::vector<std::string_view> letters = getCharArray(text);
  Filtered filtered;
  for (size_t next = 0; next < letters.size();) {
    if (const size_t end = endOfWord(letters, next)) {
      filtered.text.append(end - next, '*');
      filtered.replaced = true;
      next = end;
      continue;
    }
    // A try from any of the blanks, or from the letter behind them, would fail in the same way.
    do {
      filtered.text += letters[next];
    } while (letters[next++] == " " && next < letters.size());
  }
  return filtered;
}

}  // namespace vyn
