#include "server/mail.h"

#include "names/mid.h"
#include "tests/fixtures/server_alone.h"

namespace server {
namespace {

class MailboxTest : public ServerAlone {
 protected:
  // In the bag and in letters.
  int64_t owned(int item) const {
    int64_t count = held(item);
    for (const Value& mail : world.player["mails"]) {
      for (const Value& entry : mail["attach"]) {
        if (entry["item"].toInt() == item) count += entry["num"].integer();
      }
    }
    return count;
  }
};

TEST_F(MailboxTest, DailyGiftsWithoutRoomFillNoMailbox) {
  constexpr int cocoa = 50001001, days = 60, daysAway = 20;
  world.player.remove("has_all_events");
  grant(world.player, {{cocoa, 10'000}});
  sendMail(world.player, {.title = "Your prize", .items = {{cocoa, 1}}});
  const auto isPrize = [](const Value& mail) { return mail["title"] == "Your prize"; };
  const int64_t before = owned(cocoa);
  for (int day = 0; day < days; ++day) {
    const int64_t yesterday = owned(cocoa);
    sleep();
    if (day == daysAway) {
      EXPECT_TRUE(std::ranges::any_of(world.player["mails"], isPrize)) << "nobody has read it";
    }
    if (day >= daysAway) ask(vyn::mid::MAIL_ONEKEY);
    EXPECT_GE(owned(cocoa), yesterday);
  }
  EXPECT_GT(owned(cocoa), before + days);
  const auto waits = [this](const Value& mail) {
    return !mail["attach"].empty() && !hasRoomForSome(world.player, mail);
  };
  EXPECT_LT(std::ranges::count_if(world.player["mails"], waits), 8);
}

TEST_F(MailboxTest, ALetterWithoutGiftsStaysAmongManyWithThem) {
  for (int i = 0; i < 150; ++i) {
    sendMail(world.player, {.title = "A gift", .money = {{"crystal", 1}}});
  }
  sendMail(world.player, {.title = "A word"});
  EXPECT_EQ(world.player["mails"][world.player["mails"].size() - 1]["title"], "A word");
}

}  // namespace
}  // namespace server
