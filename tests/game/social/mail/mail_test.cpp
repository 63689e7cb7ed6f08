#include "base/tables/item.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/input.h"
#include "game/social/mail/mailbox.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/specialMail.h"
#include "server/belongings.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using MailTest = VeteranTest;
constexpr int sweepTicket = 50001013;

TEST_F(MailTest, AGiftIsCreditedOnce) {
  walkTo("mail_new_detail");
  const int64_t crystals = selfPlayer().crystal;
  const int64_t tickets = itemCount(sweepTicket);
  const Value mail = model<Mailbox>().getMails()[0];
  model<Mailbox>().readMail(mail);
  model<Mailbox>().readMail(mail);
  play("wait 1");
  EXPECT_EQ(selfPlayer().crystal, crystals + 200);
  EXPECT_EQ(itemCount(sweepTicket), tickets + 10);
  EXPECT_EQ(model<Mailbox>().newMailTotal, 2);
}

TEST_F(MailTest, ALetterThatComesIsShownAndClaimedWithTheRest) {
  walkTo("mail");
  play("prepare mail 50001001 3, wait 2");
  EXPECT_EQ(text("mail/count"), "4 letters, 4 new");
  play("claim_all, see_awards, mails[1]/read, mail_new_detail/ok, wait 1");
  EXPECT_EQ(text("mail/count"), "1 letter, 0 new");
  EXPECT_FALSE(model<Mailbox>().hasNewMail());
}

TEST_F(MailTest, WhatSeveralLettersBringIsOneSum) {
  player().set("mails", Value::list());
  walkTo("mail");
  play("prepare mail 50001001 3, prepare mail 50001001 4, wait 2, claim_all, wait 2");
  EXPECT_TRUE(node("\"Cocoa X 7\""));
}

TEST_F(MailTest, ALetterToTheWholeGuildIsNotNewToItsWriter) {
  walkTo("guild_letter");
  const int newMails = *model<Mailbox>().newMailTotal;
  play("type subject Tonight, type content Hello, ok_btn, wait 2");
  EXPECT_EQ(model<Mailbox>().newMailTotal, newMails);
  walkTo("mail");
  EXPECT_TRUE(node("\"Tonight\""));
}

TEST_F(MailTest, ATapBesideALetterFirstOnlyEndsTheTyping) {
  walkTo("guild_letter");
  play("content");
  input().textEntered("Hello");
  const auto tapBeside = [this] {
    tapAt(onStage({640, 3}));
    passTime(1);
    return node("guild_letter/content").as<EditBox>();
  };
  const Ref<EditBox> letter = tapBeside();
  ASSERT_TRUE(letter);
  EXPECT_EQ(letter->text(), "Hello");
  EXPECT_FALSE(letter->isEditing());
  EXPECT_FALSE(tapBeside());
}

TEST_F(MailTest, ALetterMayComeFromNobody) {
  const Value letter{{"id", 1}, {"title", "Hello"}, {"is_new", 0}};
  walkTo("mail");
  model<Mailbox>().onMailList_({{"mail_list", Value::list({letter})}, {"total", 1}});
  play("wait 1");
  EXPECT_EQ(text("mails[1]/date"), "");
  play("mails[1]/read, wait 1");
  EXPECT_EQ(text("mail_new_detail/sender"), "");
}

TEST_F(MailTest, WhatTheBagHasNoRoomForWaitsInOneLetter) {
  constexpr int cocoa = 50001001, glimmerDust = 50013001;
  for (int item : {cocoa, glimmerDust}) {
    server::grant(player(), {{item, tables::item->room(item, server::itemCount(player(), item))}});
    for (int count : {4, 7}) server::grant(player(), {{item, count}});
  }
  server::takeItem(player(), cocoa, 5);
  const auto letter = [] { return model<Mailbox>().getMails()[0]["attach"]; };
  walkTo("mail_new_detail");
  EXPECT_EQ(letter(),
            Value::list({{{"item", cocoa}, {"num", 11}}, {{"item", glimmerDust}, {"num", 11}}}));
  play("claim, btn_later, wait 1, claim, btn_get, see_awards, wait 1");
  const Value rest =
      Value::list({{{"item", cocoa}, {"num", 6}}, {{"item", glimmerDust}, {"num", 11}}});
  EXPECT_EQ(letter(), rest);
  // What is left doesn't fit into the bag, so nothing calls for a claim.
  play(
      "mails[1]/read, claim, wait 1, mail_new_detail/close, claim_all, btn_get, see_awards, wait "
      "1");
  EXPECT_EQ(letter(), rest);
  EXPECT_FALSE(node("claim_all").as<Button>()->isEnabled());
  play("claim_all, wait 0.3");
  EXPECT_EQ(text("toast/message"), tr("SHOP_BACKPACK_IS_FULL"));
  EXPECT_EQ(text("mail/count"), "2 letters, 1 new");
  EXPECT_FALSE(isShown("mails[1]/red_point"));
  EXPECT_TRUE(isShown("mails[2]/red_point"));
  goHome();
  const Value id = player()["mails"][1]["id"];
  server::grant(player(), {{cocoa, 3}});
  play("wait 2");
  EXPECT_EQ(model<Mailbox>().newMailTotal, 1) << "items added to a letter aren't announced";
  EXPECT_EQ(player()["mails"][1]["id"], id);
}

TEST_F(MailTest, TheRewardsNameOnlyWhatAFullBagHadRoomFor) {
  const int64_t room = tables::item->stack(sweepTicket) - server::itemCount(player(), sweepTicket);
  server::grant(player(), {{sweepTicket, room - 4}});
  walkTo("mail_new_detail");
  play("claim, btn_get, until alert_award, wait 3");
  std::string lines;
  for (int line : {1, 2, 3}) {
    lines += text("alert_award/list_award[" + std::to_string(line) + "]/text") + "\n";
  }
  EXPECT_NE(lines.find(tables::item->name(sweepTicket) + " X 4\n"), std::string::npos) << lines;
}

TEST_F(MailTest, LettersForAnotherPhoneAreNotCounted) {
  play("wait 0.1");
  model<Mailbox>().onMailList_(
      {{"mail_list", Value::list({{{"id", 1}, {"category", specialMail::onlyIos}}, {{"id", 2}}})},
       {"total", 2},
       {"new_mail_total", 1}});
  EXPECT_EQ(model<Mailbox>().getTotal(), 1);
  EXPECT_FALSE(model<Mailbox>().hasNewMail());
}

}  // namespace
}  // namespace vyn
