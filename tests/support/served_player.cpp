#include "tests/support/served_player.h"

#include "base/requests/backend.h"
#include "server/belongings.h"

namespace vyn {

int64_t ServedPlayer::held(int item) { return server::itemCount(player(), item); }

void ServedPlayer::keep(int item, int64_t count) {
  if (held(item) > count) server::takeItem(player(), item, held(item) - count);
  if (held(item) < count) server::grant(player(), {{item, count - held(item)}});
}

int ServedPlayer::letters(std::string_view title) {
  return static_cast<int>(std::ranges::count_if(
      player()["mails"], [title](const Value& mail) { return mail["title"].text() == title; }));
}

int ServedPlayer::refusalOf(int mid, const Value& request) {
  return served().ask(mid, backend().withSession(request))["error_code"].toInt();
}

}  // namespace vyn
