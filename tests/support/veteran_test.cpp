#include "tests/support/veteran_test.h"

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

void VeteranTest::answer(int mid, const Value& reply) {
  wire().meddleOnce(mid, [reply](auto&) {
    return HttpReply{200, toJson(reply.isFunction() ? reply() : reply)};
  });
}

std::vector<Value> VeteranTest::asked(int mid) {
  std::vector<Value> params;
  for (const Wire::Exchange& exchange : wire().exchanges) {
    if (exchange.mid == mid) params.push_back(exchange.params);
  }
  return params;
}

void VeteranTest::expectSameBelongings() {
  for (const std::string& difference : differences()) ADD_FAILURE() << difference;
}

}  // namespace vyn
