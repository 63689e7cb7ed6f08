#include "base/tables/misc.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/home/profile/player_names.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"

namespace server {
using vyn::mid;

namespace {

constexpr int nameIsTaken = 71601, nameIsUnfit = 71602;

// The names of the academy's people, and of those who write its letters, are reserved.
bool isNameTaken(const std::string& name) {
  const auto lower = [](unsigned char letter) { return std::tolower(letter); };
  return std::ranges::any_of(
      vyn::tables::misc->getValue("reserved_names").items(),
      [&](const Value& taken) { return std::ranges::equal(name, taken.text(), {}, lower, lower); });
}

}  // namespace

PREPARATION(nameless) { player.set("player_name", ""); }

ANSWER(mid::EDIT_PLAYER_NAME) {
  const std::string name = request["player_name"].text();
  const bool hasControls = std::ranges::any_of(name, [](unsigned char byte) { return byte < ' '; });
  const bool isFirst = player["player_name"].text().empty();
  // Where the first name is asked for, wide characters count twice.
  const bool fits = vyn::checkNewName(name).empty() || (isFirst && vyn::checkName(name).empty());
  if (hasControls || vyn::trimString(name).empty() || !fits) throw Refusal{nameIsUnfit};
  if (isNameTaken(name)) throw Refusal{nameIsTaken};
  const bool isNew = player["player_name"].text() != name;  // the last reply may have been lost
  if (!isFirst && isNew) pay(player, "crystal", vyn::tables::misc->editNameCost);
  player.set("player_name", name);
  return {{"player_name", name}};
}

ANSWER(mid::GENERATE_PLAYER_NAME) {
  constexpr int proposals = 10;
  auto anyWord = [](int type) {
    const std::vector<std::string> words = vyn::tables::randomName->nameClassified(type);
    return vyn::nth(words, engine::dice().whole(1, static_cast<int>(words.size())));
  };
  Value names = Value::list();
  for (int i = 0; i < proposals; ++i) {
    const std::string first = anyWord(1);
    names.add(first + anyWord(2));
  }
  return {{"player_name_list", names}};
}

}  // namespace server
