#include "base/pictures/placing.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/time/server_time.h"
#include "base/windows/widget.h"
#include "engine/core/singleton.h"
#include "game/social/chat/bubbles/chat_bubble.h"
#include "game/social/chat/chat_links.h"
#include "game/social/chat/lines/chat_line.h"
#include "game/social/chat/message_manager.h"
#include "game/social/chat/writing/emotion.h"
#include "game/state/player/avatar_table.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/speech/chat_bubble.h"
#include "game/ui/speech/chat_bubble_table.h"
#include "names/ChatPlayerType.h"

namespace vyn {
namespace {

Ref<Label> speechLabel(std::string_view text, Color color) {
  const Ref<Label> label = chatLabel("", color);
  label->setWrapWidth(ChatLine::textWidth);
  label->setText(text);
  return label;
}

// Measures how many lines a text will take, without a cell.
struct SpeechGauge {
  const Ref<Label> label = speechLabel("", {});
};

// The layout is that of another speaker. The player's own cell is its mirror image.
class SpeechLine : public ChatLine {
 public:
  explicit SpeechLine(ChatMessage message) : said_(std::move(message)), extras_(said_.npInfo) {
    said_.refreshOwnProfile();
    if (isOwn_) {
      extras_.conquerLev = selfPlayer().conquerLev;
      extras_.conquerLoop = std::max(selfPlayer().conquerLoopID, 1);
    }
    if (said_.time == 0) said_.time = serverTime().getServerTime();
    if (!tables::chatBubble->has(extras_.bubble)) extras_.bubble = ChatBubble::defaultBubble();
    if (said_.type != 0) readLink();
    emoticon_ = emoticonIn(said_.text);
  }

  float height() override {
    if (emoticon_) return oneLineHeight + emoticonHeight;
    if (lines_ == 0) lines_ = std::max(singleton<SpeechGauge>().label->linesFor(said_.text), 1);
    return oneLineHeight + lineHeight * (lines_ - 1);
  }
  std::string summary() const override {
    const std::string words =
        emoticon_ ? "[" + tables::emoticon->words(*emoticon_) + "]" : said_.text;
    return said_.speakerName + ": " + words;
  }
  int invitationType() const override {
    return reportParams_ && isRoomInvitation(said_.type) ? said_.type : 0;
  }

 private:
  static constexpr float oneLineHeight = lineHeight + 98, emoticonHeight = 60, gap = 10;
  static constexpr int topLevel = 100;

  // A payload that can't be read stays the plain text that it is.
  void readLink() {
    const Value payload = parseJson(said_.text).value_or(Value());
    if (std::optional<std::string> text = chatLinkText(said_.type, payload)) {
      reportParams_ = payload;
      said_.text = std::move(*text);
    }
  }

  Ref<Node> build() override {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes("windows/chat_window/chat_item");
    Node& container = *cell->node("container");
    container.setPosition(0, height() - oneLineHeight);
    showAvatar(*cell);
    showNameRow(*cell);
    const Point corner = cell->node("message_bg")->position();
    place(container.add(emoticon_ ? createEmoticon(*emoticon_, true) : createBubble()), corner, 1);
    return cell;
  }

  // `at.x` counts from the speaker's side to the node's near edge.
  void place(Node& node, Point at, float anchorY) const {
    node.setAnchor(isOwn_ ? 1 : 0, anchorY);
    node.setPosition(isOwn_ ? rowWidth - at.x : at.x, at.y);
  }

  void showAvatar(LayoutHost& cell) const {
    Node& slot = *cell.node("icon_container");
    place(slot, slot.position(), 0);
    setPlayerAvatar(slot,
                    {.avatarId = said_.avatar, .avatarFrameId = said_.frame, .isFlipX = isOwn_});
    if (said_.playerType == ChatPlayerType::FreshManGuide) {
      place(cell.node("container")->add(make<Sprite>("images/chat_fresh_guide.png"), 2),
            {0, oneLineHeight}, 1);
    }
    if (said_.speakerID == 0 || said_.speakerID == gameMasterID) return;
    // The card of a robot shows no more than it is given here.
    const Value playerInfo{{"player_id", said_.speakerID},
                           {"player_name", said_.speakerName},
                           {"avatar_id", said_.avatar},
                           {"avatar_frame_id", said_.frame},
                           {"lev", said_.lev}};
    onTap(slot, [playerInfo] { playerAvatarTouchEvent(playerInfo); },
          {.swallow = false, .scale = PressScale(), .limit = {10, 10}});
  }

  // Its parts follow each other from the avatar on, so none leaves a hole when it is missing.
  void showNameRow(LayoutHost& cell) const {
    Node& container = *cell.node("container");
    Point next = cell.node("name_row")->position();
    const auto append = [&](Node& part) {
      place(part, next, 0.5f);
      next.x += part.contentSize().width + gap;
    };

    if (showLevel(cell)) append(*cell.node("level"));
    append(container.add(genUserName(said_.speakerName, said_.speakerID, color::CHAT_NAME)));
    if (said_.channel == MessageManager::SERVICE_CHANNEL) {
      const std::string region = tr("SERVICE_CHAT_ID", said_.speakerID / 100'000);
      append(container.add(chatLabel(region, color::CHAT_REGION)));
    }
    if (said_.playerType == ChatPlayerType::GM) {
      append(container.add(make<Sprite>("images/chat_game_manager.png"), -1));
    }
    Node& title = *cell.node("title_container");
    if (const std::optional<Size> size = showTitle(title)) {
      title.setContentSize(*size);
      append(title);
    }
    cell.setTexts({{"time_txt", genChatTime(said_.time)}});
    append(*cell.node("time_txt"));
  }

  std::optional<Size> showTitle(Node& slot) const {
    const TitleInfo& title = extras_.title;
    if (!tables::titleSystemTable->has(title.title_id)) return {};
    return setPlayerTitle(slot, title.title_id, title.unique_id);
  }

  bool showLevel(LayoutHost& cell) const {
    const bool isConqueror = said_.lev == topLevel && extras_.conquerLev > 0;
    const bool isPlain = said_.lev > 0 && said_.lev <= topLevel && extras_.conquerLev <= 0;
    cell.setShown({{"level_bg", isPlain}, {"conquer_lev_bg", isConqueror}});
    if (!isPlain && !isConqueror) return false;
    cell.setTexts({{"level_txt", isConqueror ? extras_.conquerLev : said_.lev}});
    if (isConqueror) {
      cell.picture("conquer_lev_bg")
          ->setPicture(conquerBadge(getLoopBy(extras_.conquerLev, extras_.conquerLoop)));
    }
    return true;
  }

  Color textColor() const {
    if (reportParams_) return {54, 100, 71, 255};
    return said_.playerType == ChatPlayerType::FreshManGuide ? color::CHAT_HANGUP
                                                             : color::CHAT_NORMAL;
  }

  Ref<Node> createBubble() const {
    const Ref<Label> words = speechLabel(said_.text, textColor());
    const Size text = words->contentSize();
    const float min = tables::chatBubble->minLength(extras_.bubble).value_or(0);
    const Ref<Node> bubble = make<Node>();
    bubble->setContentSize(
        {std::max(text.width + 26, min), std::max(text.height, lineHeight) + 21});

    Node& frame = bubble->add(make<Node>());
    frame.setContentSize(bubble->contentSize());
    frame.setAnchor(0.5f, 0.5f);
    frame.setPosition(middleOf(*bubble));
    frame.setScaleX(isOwn_ ? -1 : 1);
    addBubbleFrame(frame, extras_.bubble);

    words->setName("chat_content");
    words->setAnchor(0.5f, 0.5f);
    words->setPosition(middleOf(*bubble) + Point{0, -2});
    bubble->addChild(words);
    if (reportParams_) {
      underline(*words);
      const bool isTeamView = said_.channel == MessageManager::TEAM_CHANNEL;
      onTap(*words, [payload = reportParams_, isTeamView] { openChatLink(payload, isTeamView); },
            {.swallow = false, .scale = PressScale(), .limit = {unlimited, 20}});
    }
    return bubble;
  }

  ChatMessage said_;
  const bool isOwn_ = said_.isOwn();
  SpeakerExtras extras_;
  Value reportParams_;  // the payload of a link
  std::optional<int> emoticon_;
  int lines_ = 0;  // once they were counted
};

}  // namespace

Ref<ChatLine> genChatMessage(ChatMessage message) { return make<SpeechLine>(std::move(message)); }

Ref<ChatLine> genGmChatMessage(const Value& record) {
  ChatMessage message{.channel = MessageManager::GM_CHANNEL,
                      .text = record["msg"].text(),
                      .time = record["created_time"].integer()};
  if (record["talker_id"].integer() == gameMasterID) {
    message.speakerID = gameMasterID;
    message.speakerName = "GM";
    message.playerType = ChatPlayerType::GM;
    message.avatar = 10001001;
  } else {
    message.speakerID = record["player_id"].integer();
    message.speakerName = record["talker_name"].text();
    message.playerType = record["player_type"].toInt();
    message.npInfo = SpeakerExtras::own();
  }
  return genChatMessage(std::move(message));
}

}  // namespace vyn
