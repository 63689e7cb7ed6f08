#include "tests/support/veteran_test.h"

#include "base/requests/backend.h"
#include "server/belongings.h"
#include "walks/words.h"

namespace vyn {

void VeteranTest::TearDown() {
  expectSameBelongings();
  for (const std::string& problem : takeProblems()) ADD_FAILURE() << problem;
}

void VeteranTest::walkTo(std::string_view walk) {
  if (hasStarted()) goHome();
  walkNamed(walk).take(*this);
  settle();
}

void VeteranTest::play(std::string_view steps) {
  takeSteps(*this,
            Walk{.name = {}, .folder = {}, .written = splitOutside(steps, ',')}.route().steps);
}

int64_t VeteranTest::held(int item) { return server::itemCount(player(), item); }

void VeteranTest::keep(int item, int64_t count) {
  if (held(item) > count) server::takeItem(player(), item, held(item) - count);
  if (held(item) < count) server::grant(player(), {{item, count - held(item)}});
}

int VeteranTest::letters(std::string_view title) {
  return static_cast<int>(std::ranges::count_if(
      player()["mails"], [title](const Value& mail) { return mail["title"].text() == title; }));
}

std::vector<Value> VeteranTest::asked(int mid) {
  std::vector<Value> params;
  for (const Wire::Exchange& exchange : wire().exchanges) {
    if (exchange.mid == mid) params.push_back(exchange.params);
  }
  return params;
}

int VeteranTest::refusalOf(int mid, const Value& request) {
  return world().ask(mid, backend().withSession(request))["error_code"].toInt();
}

void VeteranTest::expectSameBelongings() {
  for (const std::string& difference : differences()) ADD_FAILURE() << difference;
}

}  // namespace vyn
