#pragma once

#include "base/registered.h"
#include "base/windows/base_window.h"

namespace engine {
class EditBox;
class ListView;
}  // namespace engine

namespace vyn {

class Barrage;
class EmoticonPager;
class MessageManager;

// The window "chat": the lines of one channel, and the row in which the player writes. It opens on
// the channel that was shown last, or with the params player_id and player_name on a private talk.
class ChatWindow : public BaseWindow {
 public:
  ChatWindow();
  ~ChatWindow() override;
  void willOpen(const Value& params) override;
  void showState() override { updateBarrageBtn(); }
  void didOpen(const Value& params) override;
  void didClose(const Value& params) override;

  void enterRoom(int channel);
  void switchToGMChannel();
  // Private messages go to this player from now on.
  void talkTo(int64_t playerID, const std::string& name, bool keepsChannel = false);
  void updatePersonLabel(const std::string& name, bool keepsChannel = false);
  int64_t toPlayerID = 0;

  // Without a text, what was typed.
  void sendMsg(std::optional<std::string> text = {}, bool isEmoticon = false);
  // Follows the newest line, unless the player is reading older ones; `reload` jumps there anyway.
  void scrollToEnd(bool reload = false);
  // Pins announcements above the list.
  void refreshMainScene(const std::vector<std::string>& texts = {});
  void addBarrageMessage(const Value& record);

 private:
  enum class Move { None, Glide, Jump };

  void initMainScene();
  void initLabelTag();
  void runTagBtnAction(const std::vector<int>& channels);
  void initChatBox();
  void initTeamChoose();
  Button& tab(int channel) const;
  void updateTagBtn(int channel);

  void planMove(bool reload);
  void updateList();
  float seenUpTo() const;
  void showUnread();

  EditBox& input() const;
  std::string filteredInput() const;
  static bool runCommand(const std::string& text);
  void sendAcrossRegions(const std::string& text, bool isEmoticon);
  void sendBarrage(const std::string& text);
  void updateBarrageBtn();

  MessageManager& messages_;
  Ref<ListView> list_;
  Ref<EmoticonPager> emoticons_;
  Ref<Barrage> barrage_;
  int slidingTabs_ = 0;
  bool isBarrageMessage_ = false;
  Move move_ = Move::None;  // what the list does with the next frame
  Timer updating_, gliding_;
};

// What developers type into the chat. "@debug" works in every run, the others in a debug run.
struct ChatCommands {
  void (*debugInfo)();
  void (*showReport)();
  void (*gmOperation)(const std::string& text);      // what follows "@"
  void (*helperOperation)(const std::string& text);  // what follows "!"
};

}  // namespace vyn
