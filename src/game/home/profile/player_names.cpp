#include "game/home/profile/player_names.h"

#include <cctype>

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {
namespace {

bool hasBadWord(const std::string& name) {
  return std::ranges::any_of(Registered<BadWords>::all(),
                             [&](const BadWords& words) { return words.occurIn(name); });
}

}  // namespace

std::vector<std::string> RandomNameTable::nameClassified(int type) const {
  std::vector<std::string> words;
  for (int id : ids()) {
    if (nameType(id) == type) words.push_back(nameTxt(id));
  }
  return words;
}

std::string checkName(const std::string& name) {
  if (hasBadWord(name)) return tr("INPUT_WITH_BAD_WORDS");
  int units = 0;
  for (std::string_view rest = name; !rest.empty();) {
    const std::string letter = utf8str(rest, 1, 1);
    rest.remove_prefix(letter.size());
    const bool isWide = letter.size() > 1;
    if (!isWide && !std::isalnum(static_cast<unsigned char>(letter[0]))) {
      return tr("INVALID_PLAYER_NAME");
    }
    units += isWide ? 2 : 1;
  }
  if (units < tables::misc->playerNameMinLength) return tr("PLAYER_NAME_TOO_SHORT");
  return units > tables::misc->playerNameMaxLength ? tr("PLAYER_NAME_TOO_LONG") : "";
}

std::string checkNewName(const std::string& name) {
  const int min = tables::misc->playerNameMinLength, max = tables::misc->playerNameMaxLength;
  if (utf8len(name) > max) return tr("NAME_LEN_MAX", max);
  if (utf8len(name) < min) return tr("NAME_LEN_LEAST", min);
  return hasBadWord(name) ? tr("INPUT_WITH_BAD_WORDS") : "";
}

MODEL(EditPlayerName)

void EditPlayerName::editPlayerName(const Value& params, Done done) {
  selfPlayer().editName(params, done);
}

void EditPlayerName::getGenerateName(Done done) {
  ask(mid::GENERATE_PLAYER_NAME)
      .onOk([this](const Value& reply) {
        nameList.clear();
        for (const Value& name : reply["player_name_list"]) nameList.push_back(name.text());
      })
      .then(done);
}

}  // namespace vyn
