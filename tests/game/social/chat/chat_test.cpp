#include "server/answers/social/chat.h"
#include "engine/device/host.h"
#include "engine/scene/edit_box.h"
#include "game/social/chat/bubbles/chat_bubble.h"
#include "game/social/chat/chat_links.h"
#include "game/social/chat/chat_window.h"
#include "game/social/chat/group_chat.h"
#include "game/social/chat/message_manager.h"
#include "game/social/friends/social_system.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/ChatWndType.h"
#include "names/FriendMsgSelectType.h"
#include "names/FriendMsgType.h"
#include "names/event.h"
#include "server/belongings.h"
#include "server/people.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class ChatTest : public VeteranTest {
 protected:
  using Chat = MessageManager;
  static constexpr int everywhere = server::crossServerRoom;

  ChatTest() { player().set("chat_is_quiet", true); }
  static Chat& chat() { return model<Chat>(); }
  int region() { return player()["region"].toInt(); }
  static Value someone(int number = 1) { return server::otherPlayer(number, 30); }

  void hear(int room, const std::string& words, int type = 0, const Value& who = someone()) {
    server::say(world(), room, who, words, type);
    passTime(0.1);
  }
  void send(const std::string& words) {
    type("input_box", words);
    tap("send_btn");
    passTime(0.1);
  }
  static std::string newest(int channel) {
    return chat().linesOf(channel).empty() ? "" : chat().linesOf(channel).back()->summary();
  }
  static std::string own(const std::string& words) {
    return selfPlayer().playerName + ": " + words;
  }
  static std::string typed() { return node("input_box").as<EditBox>()->text(); }
  static bool isToasted(const std::string& words) {
    return static_cast<bool>(node("toast/\"" + words + "\""));
  }
  static bool isAtEnd() {
    const Ref<ListView> list = node("lines").as<ListView>();
    return std::abs(list->scrolled() - list->lastPosition()) < 1;
  }
};

TEST_F(ChatTest, WordsComeBackFilteredAndTheNextHaveToWait) {
  walkTo("chat");
  play("send_btn");
  EXPECT_FALSE(node("input_box").as<EditBox>()->isEditing()) << "nothing is written";
  send("Hello, idiot");
  EXPECT_EQ(newest(Chat::SERVICE_CHANNEL), own("Hello,******"));
  EXPECT_EQ(typed(), "");

  send("Again");
  EXPECT_EQ(typed(), "Again");
  play("tag_btn0, send_btn, wait 0.1");
  EXPECT_EQ(newest(Chat::WORLD_CHANNEL), own("Again"));

  play("tag_btn4, wait 5");
  send("3|[s&i?g&n]");
  EXPECT_EQ(typed(), "");
  send("@mana 5");
  EXPECT_EQ(typed(), "@mana 5");
  EXPECT_EQ(newest(Chat::SERVICE_CHANNEL), own("Hello,******"));
}

TEST_F(ChatTest, TheBarShowsTheNewestLineAndMarksWhatIsUnread) {
  logIn();
  hear(everywhere, "First");
  passTime(1);
  hear(everywhere, "Second\nline");
  passTime(2.5);
  EXPECT_EQ(text("msg-tag"), someone()["player_name"].text() + ": Second line");
  passTime(0.6);
  EXPECT_FALSE(node("msg-tag"));
  EXPECT_FALSE(node("chat_icon")->find("red_point"));

  hear(region(), "In the world");
  EXPECT_TRUE(node("chat_icon")->find("red_point"));
  play("chat_icon, wait 1");
  EXPECT_TRUE(node("tag_btn0")->find("red_point"));
  tap("tag_btn0");
  hear(region(), "While open");
  EXPECT_FALSE(node("msg-tag"));
  tap("close");
  EXPECT_TRUE(text("msg-tag").ends_with("While open"));
  EXPECT_FALSE(node("chat_icon")->find("red_point"));
}

TEST_F(ChatTest, AReaderOfOlderLinesIsNotDraggedAway) {
  walkTo("chat");
  for (int i = 0; i < 12; ++i) hear(everywhere, "Line");
  passTime(1.1);
  EXPECT_TRUE(isAtEnd());

  node("lines").as<ListView>()->scrollTo(0);
  hear(everywhere, "One");
  hear(everywhere, "Two");
  EXPECT_EQ(text("unread_text"), tr("CHAT_UNREAD_NUM", 2));
  EXPECT_FALSE(isAtEnd());
  tap("unread_message");
  EXPECT_TRUE(isAtEnd());
  EXPECT_FALSE(isShown("unread_text"));
}

TEST_F(ChatTest, ListsAndHistoryAreBoundedAndBelongToOnePlayer) {
  logIn();
  chat().clear();
  const std::string nasty = "'); DROP TABLE chatMessageRecord; -- %s%n{#ff0000#";
  for (int i = 1; i <= 51; ++i)
    server::say(world(), region(), someone(), nasty + std::to_string(i));
  passTime(0.2);
  EXPECT_EQ(chat().linesOf(Chat::WORLD_CHANNEL).size(), 41u);

  restart();
  const Chat::Lines& lines = chat().linesOf(Chat::WORLD_CHANNEL);
  ASSERT_EQ(lines.size(), tables::chatConfig->maxRecordNum(0) + 1u);  // and the room's greeting
  EXPECT_TRUE(lines.front()->summary().ends_with(nasty + "32"));
  EXPECT_TRUE(lines.end()[-2]->summary().ends_with(nasty + "51"));

  ++selfPlayer().playerID;
  EXPECT_TRUE(ChatHistory().load(Chat::WORLD_CHANNEL).empty());
  --selfPlayer().playerID;
}

TEST_F(ChatTest, WhateverOthersSendIsShownAsItIs) {
  walkTo("chat");
  Value odd = someone().set("player_name", "{#ff0000#%s}\n" + std::string(300, 'W'));
  odd.set("np_info", toJson({{"bubble_info", "777"}, {"title_info", "1e99@x"}})).set("lev", "high");
  const std::pair<int, std::string> texts[] = {{ChatTextType::REPORT, "[1, 2"},
                                               {ChatTextType::REPORT, R"({"player_name": "A"})"},
                                               {77, "{}"},
                                               {0, "x|[s&i?g&n]"},
                                               {0, std::string(400, 'm') + "好😀"}};
  for (const auto& [kind, words] : texts) {
    hear(everywhere, words, kind, odd);
    const Ref<Label> shown =
        chat().linesOf(Chat::SERVICE_CHANNEL).back()->cell().find("chat_content").as<Label>();
    EXPECT_EQ(shown->text(), words);
    EXPECT_LE(shown->contentSize().width, ChatLine::textWidth);
    EXPECT_EQ(chat().linesOf(Chat::SERVICE_CHANNEL).back()->height(), 98 + 30 * shown->lines());
  }
  hear(everywhere, "99999|[s&i?g&n]");
  passTime(1.1);

  const size_t before = chat().linesOf(Chat::SERVICE_CHANNEL).size();
  hear(everywhere, "{}", ChatTextType::WAR_CAMP);
  model<SocialSystem>().addBlackList(someone());
  passTime(0.1);
  hear(everywhere, "Blocked");
  EXPECT_EQ(chat().linesOf(Chat::SERVICE_CHANNEL).size(), before);
  model<SocialSystem>().removeBlackList({{"player_id", someone()["player_id"]}});
  passTime(0.1);
  hear(everywhere, "Forgiven");
  EXPECT_EQ(chat().linesOf(Chat::SERVICE_CHANNEL).size(), before + 1);
}

TEST_F(ChatTest, APrivateTalkBeginsWithATapOnAName) {
  walkTo("chat");
  tap("tag_btn1");
  send("Anybody?");
  EXPECT_TRUE(isToasted(tr("PERSONAL_CHAT_TO_NO_MAN")));
  tap("tag_btn4");
  hear(everywhere, "Hi");
  play("lines[2]/name_txt, refuse CHAT_TO_PLAYER");
  EXPECT_EQ(text("tag_btn1"), "Silver ...");
  send("Lost");
  EXPECT_EQ(newest(Chat::PERSONAL_CHANNEL), "");
  send("Hello");
  EXPECT_EQ(newest(Chat::PERSONAL_CHANNEL), own("Hello"));

  play("tag_btn0, wait 4");
  EXPECT_TRUE(newest(Chat::PERSONAL_CHANNEL).starts_with(someone()["player_name"].text()));
  EXPECT_TRUE(node("tag_btn1")->find("red_point"));
  EXPECT_EQ(chat().getChannel(), Chat::WORLD_CHANNEL);
}

TEST_F(ChatTest, TheGameMasterAnswers) {
  walkTo("chat");
  play("tag_btn3, refuse ASK_GM_QUESTION");
  send("Lost");
  EXPECT_EQ(newest(Chat::GM_CHANNEL), "");
  send("@help");
  EXPECT_EQ(newest(Chat::GM_CHANNEL), own("@help"));
  play("close, wait 7");
  EXPECT_TRUE(node("chat_icon")->find("red_point"));
  tap("chat_icon");
  EXPECT_TRUE(newest(Chat::GM_CHANNEL).starts_with("GM: "));
  EXPECT_EQ(chat().linesOf(Chat::GM_CHANNEL).size(), 2u);
}

TEST_F(ChatTest, AnnouncementsTakeTurns) {
  logIn();
  std::vector<Value> shown;
  listen(event::SHOW_BROADCAST, chat(),
         [&](const Event& event) { shown.push_back(event.params()); });
  play(R"(push GM_BROADCAST {"msg": "One"}, push GM_BROADCAST {"msg": "And another"})");
  ASSERT_EQ(shown.size(), 1u);
  passTime(shown[0]["time"].number() + 1);
  ASSERT_EQ(shown.size(), 2u);
  EXPECT_EQ(shown[1]["time"], shown[0]["time"]);
}

TEST_F(ChatTest, EmoticonsAreSwipedAndSomeAreLocked) {
  walkTo("chat.emoticons");
  play("drag emotion_scroll -100 0, wait 0.5");
  EXPECT_FALSE(node("emoticon_11"));
  play("drag emotion_scroll 101 0, wait 0.5");  // around the beginning
  ASSERT_TRUE(node("emoticon_12"));

  Backpack& bag = selfPlayer().getBackpack();
  const int item = 50150001;
  const int64_t held = bag.getItemNumByID(item);
  bag.removeItem(item, held);
  tap("emoticon_12");
  EXPECT_TRUE(isShown("emotion_container"));
  bag.addItem(item, held);
  play("emoticon_11, wait 0.1");
  EXPECT_FALSE(isShown("emotion_container"));
  EXPECT_EQ(newest(Chat::SERVICE_CHANNEL), own("[Cool]"));
}

TEST_F(ChatTest, AMegaphoneCarriesShortTextsInFiveLanes) {
  walkTo("chat");
  const int64_t held = server::itemCount(player(), 50095001);
  tap("barrage_btn");
  send(std::string(21, 'a'));
  tap("@OK");
  EXPECT_EQ(typed().size(), 21u);
  EXPECT_TRUE(asked(mid::SEND_BARRAGE_MESSAGE).empty());
  node("input_box").as<EditBox>()->setText("Hi");
  play("send_btn, @OK, wait 0.2");
  EXPECT_EQ(server::itemCount(player(), 50095001), held - 1);
  EXPECT_EQ(node("barrage")->children().size(), 1u);

  play("tag_btn0, tag_btn4");
  for (int i = 0; i < 6; ++i) {
    withWindow<ChatWindow>("chat", [](ChatWindow& window) {
      window.addBarrageMessage({{"region", 1}, {"player_name", "Ann"}, {"msg", "Hello"}});
    });
  }
  passTime(0.3);
  EXPECT_EQ(node("barrage")->children().size(), 5u);
  passTime(1.2);
  EXPECT_EQ(node("barrage")->children().size(), 6u);
  passTime(4);
  EXPECT_TRUE(node("barrage")->children().empty());
}

TEST_F(ChatTest, ABubbleIsKeptUntilItsTimeIsOver) {
  walkTo("chat_bubble");
  EXPECT_EQ(text("bubble_10003/txt_time"), "Left: 4 days");
  play("bubble_10003/bubble, close");
  restart();
  EXPECT_EQ(model<ChatBubble>().getBubbleID(), 10003);
  play("sleep 4d");
  EXPECT_EQ(model<ChatBubble>().getBubbleID(), 10001);
}

TEST_F(ChatTest, InvitationsAreFilteredAndCheckedBeforeTheyAreFollowed) {
  std::vector<Value> joined;
  bool mayTry = true;
  const auto join = [&](const Value& params, Done done) {
    joined.push_back(params);
    done(error::ERROR);
  };
  const Registered<InvitationHandler> defense{
      {ChatTextType::ADVENTURE_DEFENSE, [&](int64_t) { return mayTry; }, join}};
  const auto rows = [] { return chat().sourceDelegate().count(); };
  walkTo("chat.teams");
  EXPECT_EQ(rows(), 3);
  play("click_node1, click_node2, lines[1]/chat_content");
  EXPECT_EQ(rows(), 1);
  EXPECT_EQ(joined, (std::vector{Value{{"room_id", 3}, {"table_id", 2}}}));

  const int level = selfPlayer().lev;
  const struct {
    int own, room;
    bool mayTry;
    const char* refusal;
  } cases[] = {{9, 10, true, "ILLUSION_TEAM_TIPS_20"},
               {29, 50, true, "ILLUSION_TEAM_TIPS_21"},
               {71, 50, true, "ILLUSION_TEAM_TIPS_21"},
               {50, 50, false, "ILLUSION_TEAM_TIPS_22"},
               {30, 50, true, nullptr},
               {70, 50, true, nullptr}};
  for (const auto& one : cases) {
    joined.clear();
    selfPlayer().lev = one.own;
    mayTry = one.mayTry;
    openChatLink({{"type", ChatTextType::ADVENTURE_DEFENSE}, {"room_lev", one.room}}, false);
    EXPECT_EQ(joined.empty(), one.refusal != nullptr) << one.own;
    EXPECT_TRUE(!one.refusal || isToasted(tr(one.refusal))) << one.own;
  }
  selfPlayer().lev = level;
}

TEST_F(ChatTest, AnInvitationThatComesAfterTheLastTrySaysSo) {
  play("via chat, prepare room_offer 3 friend, tag_btn1");
  player().set("illusion_tries", {{"used", 99}});
  play("chat_content");
  EXPECT_TRUE(isToasted("You have no tries left."));
}

TEST_F(ChatTest, ASharedFightThatIsGoneSaysSo) {
  walkTo("chat");
  const Value fight{{"player_name", "A%s"}, {"enemy_name", "B"}, {"player_id", 5}, {"id", 9}};
  hear(everywhere, toJson(fight), ChatTextType::REPORT);
  EXPECT_EQ(text("chat_content"), "[A%s VS B]");
  answer(mid::LOAD_ARENA_FIGHT_RECORDS, Value::record());
  tap("chat_content");
  EXPECT_EQ(asked(mid::LOAD_ARENA_FIGHT_RECORDS).back()["fighter_id"], Value(5));
  EXPECT_TRUE(isToasted(tr("ARENA_RECORD_OUT_OF_DATE")));

  // The cell outlives the window, and so does its link.
  play("close, chat_icon, wait 3, refuse LOAD_ARENA_FIGHT_RECORDS");
  const size_t before = asked(mid::LOAD_ARENA_FIGHT_RECORDS).size();
  tap("chat_content");
  EXPECT_EQ(asked(mid::LOAD_ARENA_FIGHT_RECORDS).size(), before + 1);
}

TEST_F(ChatTest, DevelopersGiveThemselvesThingsInADebugRun) {
  player().set("takes_commands", true);
  walkTo("chat");
  setHost(std::make_unique<DesktopHost>(DesktopHost::Settings{.debug = true}));
  const auto command = [&](const char* words) {
    withWindow<ChatWindow>("chat", [&](ChatWindow& window) { window.sendMsg(words); });
    passTime(0.1);
  };
  const int64_t gold = selfPlayer().mana;
  for (const char* words : {"@MANA 100", "@mana  100", "@mana", "@nothing 1", "@", "!", "@report",
                            "@item 50001013 5", "@debug"}) {
    command(words);
  }
  EXPECT_EQ(selfPlayer().mana, gold + 100);
  EXPECT_TRUE(director().runningScene()->find("memory_use"));

  wire().refuseOnce(36870);
  command("@open f 1 x 2");
  EXPECT_EQ(asked(36870).at(0)["ids"], Value::list({1, 2}));
  EXPECT_TRUE(asked(36870).at(0)["force"]);
  command("!Battle test");
  EXPECT_TRUE(isOpen("battle_test"));
}

// -- The panel of a team's room

class GroupChatTest : public ChatTest {
 protected:
  void show(Value params) {
    walkTo("chat");
    panel = make<GroupChatWnd>();
    panel->setParams(params.set("select_type", FriendMsgSelectType::OCCULT).set("room_id", 7));
    panel->setPosition(300, 50);
    WindowManager::get().getWindow("chat")->addChild(panel, 5);
  }
  void TearDown() override {
    panel = nullptr;
    ChatTest::TearDown();
  }
  static Value payload(int room) {
    return {{"message", "Hi"},
            {"msgType", FriendMsgType::COMMON},
            {"selectType", FriendMsgSelectType::OCCULT},
            {"roomID", room}};
  }
  size_t shown() { return node("messages").as<ListView>()->content().children().size(); }

  Ref<GroupChatWnd> panel;
};

TEST_F(GroupChatTest, AMessageIsShownOnceItHasReachedSomebody) {
  logIn();
  show({{"member_infos", Value::list({server::asOthersSee(player()), someone()})}});
  play("refuse CHAT_TO_FRIEND, type edit_box Ready?, btn_send");
  EXPECT_EQ(shown(), 0u);
  answer(mid::CHAT_TO_FRIEND, Value::record());
  tap("btn_send");
  EXPECT_EQ(text("chat_msg"), "Ready?");
  EXPECT_EQ(asked(mid::CHAT_TO_FRIEND).size(), 2u);

  const auto tell = [&](int number, const std::string& message) {
    const Value push{{"friend_id", someone(number)["player_id"]}, {"message", message}};
    dispatchEvent(event::FRIEND_CHAT_MESSAGE, {{"params", push}});
  };
  tell(1, toJson(payload(8)));
  tell(2, toJson(payload(7)));
  tell(1, "7");
  EXPECT_EQ(shown(), 1u);
  tell(1, toJson(payload(7)));
  panel->changeMember(someone()["player_id"].integer());
  tell(1, toJson(payload(7)));
  EXPECT_EQ(shown(), 2u);
}

TEST_F(GroupChatTest, ACampHearsOnlyItself) {
  show({{"chat_wnd_type", ChatWndType::SERVICE}, {"my_camp", 2}});
  play("btn_emotion, emoticon_3, wait 0.1");
  EXPECT_EQ(shown(), 1u);
  for (int camp : {1, 2}) {
    hear(everywhere, toJson(payload(7).set("camp", camp)), ChatTextType::WAR_CAMP);
  }
  EXPECT_EQ(shown(), 2u);
}

TEST_F(ChatTest, NothingIsLeftOfTheGuildsChannelAfterLeavingIt) {
  walkTo("chat");
  play(format("tag_btn%d, wait 1, go_home", Chat::GUILD_CHANNEL));
  ASSERT_EQ(chat().getChannel(), Chat::GUILD_CHANNEL);
  chat().isNews[Chat::GUILD_CHANNEL] = true;
  dispatchEvent(event::CLOSE_GUILD_CHAT);
  EXPECT_FALSE(chat().hasNews());
  walkTo("chat");
  EXPECT_EQ(chat().getChannel(), Chat::SERVICE_CHANNEL);
}

}  // namespace
}  // namespace vyn
