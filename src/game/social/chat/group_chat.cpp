#include "game/social/chat/group_chat.h"

#include "base/look_up.h"
#include "base/phone/identity.h"
#include "base/pictures/placing.h"
#include "base/text/colors.h"
#include "game/social/chat/message_manager.h"
#include "game/social/chat/writing/emoticon_pager.h"
#include "game/social/chat/writing/emotion.h"
#include "game/social/friends/social_system.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/ChatTextType.h"
#include "names/ChatWndType.h"
#include "names/FriendMsgType.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr size_t maxGroupMessages = 200;

Value payloadOf(const Value& push) { return parseJson(push["message"].view()).value_or(Value()); }

Ref<Node> groupMessageContent(const Value& payload) {
  const int emoticon = payload["message"].toInt();
  if (payload["msgType"].toInt() == FriendMsgType::EMOTICON && tables::emoticon->has(emoticon)) {
    const Ref<Node> picture = createEmoticon(emoticon, false);
    picture->setScale(1.2f);
    return picture;
  }
  const Ref<Label> words = make<Label>("", 24);
  words->setTextColor(color::BLACK);
  words->setWrapWidth(310);
  words->setText(payload["message"].text());
  return words;
}

void mirrorChildren(Node& parent) {
  for (const Ref<Node>& part : parent.children()) {
    part->setAnchor(1 - part->anchor().x, part->anchor().y);
    part->setPosition(parent.contentSize().width - part->position().x, part->position().y);
  }
}

}  // namespace

GroupChatWnd::GroupChatWnd(float aroundBubble) : aroundBubble_(aroundBubble) {
  loadRes("windows/chat_window/group");
  background()->touch().setSwallow(true);
  listen(event::FRIEND_CHAT_MESSAGE, *this,
         [this](const Event& event) { onFriendChatMessage(event.params()); });
  listen(event::SERVICE_CHAT_ROOM_MESSAGE, *this,
         [this](const Event& event) { onServiceChatMessage(event.params()); });
}

GroupChatWnd::~GroupChatWnd() = default;

void GroupChatWnd::setParams(const Value& params) {
  params_ = params;
  params_.set("room_id", params["room_id"].integer()).set("my_camp", params["my_camp"].integer());
  isService_ = params["chat_wnd_type"].toInt() == ChatWndType::SERVICE;
  if (!isService_) {
    const Value& members = params["member_infos"];
    for (const auto& [id, member] : members.fields()) changeMember(Value(id).integer(), member);
    for (const Value& member : members) changeMember(member["player_id"].integer(), member);
  }

  const Size area = node("list")->contentSize();
  const float more = static_cast<float>(params["change_height"].number());
  list_ = make<ListView>(Size{area.width, area.height + more});
  list_->setName("messages");
  list_->setRows({.count = [this] { return msgItems_.size(); },
                  .length = [this](size_t index) { return msgItems_[index]->contentSize().height; },
                  .fill = [this](size_t index, const Ref<Node>&) { return msgItems_[index]; },
                  .areLent = true});
  node("list")->addChild(list_);

  emoticons_ = EmoticonPager::addTo(*this, "btn_emotion",
                                    {.columns = 4, .first = {10, 135}, .step = {148, 110}},
                                    [this](int id) { send(id, FriendMsgType::EMOTICON); });
  node("emotion_cover")->touch().setHitTest([](Point) { return true; });
  EditBox& input = *node<EditBox>("edit_box");
  input.setCapitalFirst(true);
  input.onEdit([this](EditEvent) { updateSendButton(); });
  onTap("btn_send", [this, &input] { send(input.text(), FriendMsgType::COMMON); });
  updateSendButton();
}

void GroupChatWnd::updateSendButton() {
  button("btn_send")->setEnabled(!node<EditBox>("edit_box")->text().empty());
}

void GroupChatWnd::changeMember(int64_t playerID, const Value& memberInfo) {
  memberInfos_.erase(playerID);
  if (memberInfo) memberInfos_[playerID] = memberInfo;
}

Value GroupChatWnd::getPlayerInfoByID(int64_t playerID) const {
  return lookUp(memberInfos_, playerID);
}

// -- Sending

void GroupChatWnd::send(const Value& message, int msgType) {
  if (isService_) return chatToService(message, msgType);
  chatToFriends(message, msgType);
}

void GroupChatWnd::chatToFriends(const Value& message, int msgType) {
  Value others = Value::list();
  for (const auto& [id, member] : memberInfos_) {
    if (id != selfPlayer().playerID) others.add(id);
  }
  if (others.empty()) return toast(tr("GROUP_CHAT_ALONE"));
  const Value payload{{"message", message},
                      {"msgType", msgType},
                      {"selectType", params_["select_type"]},
                      {"roomID", params_["room_id"]}};
  // The message counts as sent once all have answered, if it has reached at least one.
  struct Progress {
    size_t waiting;
    bool hasArrived = false;
  };
  const auto progress = std::make_shared<Progress>(Progress{others.size()});
  const Done answered{*this, [this, progress, payload](int code, const Value&) {
                        progress->hasArrived |= code == error::OK;
                        if (--progress->waiting > 0 || !progress->hasArrived) return;
                        addMsgItem(getPlayerInfoByID(selfPlayer().playerID), payload, true);
                        clearInput();
                      }};
  model<SocialSystem>().chatToFriends({{"data", {{"text", message}, {"msgType", msgType}}},
                                       {"player_ids", others},
                                       {"select_type", params_["select_type"]},
                                       {"room_id", params_["room_id"]}},
                                      answered);
}

void GroupChatWnd::chatToService(const Value& message, int msgType) {
  MessageManager& chat = model<MessageManager>();
  if (!chat.isCooledDown(chat.SERVICE_CHANNEL)) return;
  const Value payload{{"type", ChatTextType::WAR_CAMP},
                      {"message", message},
                      {"msgType", msgType},
                      {"selectType", params_["select_type"]},
                      {"roomID", params_["room_id"]},
                      {"camp", params_["my_camp"]}};
  chat.say(chat.SERVICE_CHANNEL, toJson(payload), ChatTextType::WAR_CAMP);
  clearInput();
}

void GroupChatWnd::clearInput() {
  emoticons_->close();
  node<EditBox>("edit_box")->setText("");
  updateSendButton();
}

// -- Receiving

bool GroupChatWnd::isForThisRoom(const Value& payload) const {
  return list_ && payload.isRecord() && payload["selectType"] == params_["select_type"] &&
         payload["roomID"].integer() == params_["room_id"].integer();
}

void GroupChatWnd::onFriendChatMessage(const Value& push) {
  const Value payload = payloadOf(push);
  const int64_t sender = push["friend_id"].integer();
  if (!isForThisRoom(payload) || sender == selfPlayer().playerID) return;
  addMsgItem(getPlayerInfoByID(sender), payload, false);
  raiseRedMark();
}

void GroupChatWnd::onServiceChatMessage(const Value& push) {
  if (!isService_ || push["type"].toInt() != ChatTextType::WAR_CAMP) return;
  const Value payload = payloadOf(push);
  const Value camp = params_["isAll"] ? Value(0) : params_["my_camp"];
  if (!isForThisRoom(payload) || payload["camp"] != camp) return;
  addMsgItem(push, payload, push["player_id"].integer() == selfPlayer().playerID);
  raiseRedMark();
}

void GroupChatWnd::raiseRedMark() {
  hasNews = true;
  withWindow<ChatRedMark>(params_["add_wnd_name"].view(),
                          [](ChatRedMark& window) { window.updateRedMark(true); });
}

// -- The list

void GroupChatWnd::addMsgItem(const Value& sender, const Value& payload, bool isOwn) {
  if (!sender) return;
  if (msgItems_.size() == maxGroupMessages) msgItems_.erase(msgItems_.begin());
  msgItems_.push_back(createChatMsgContent(sender, payload, isOwn));
  updateList();
}

void GroupChatWnd::updateList() {
  list_->refresh();
  list_->scrollTo(list_->lastPosition());
}

Ref<Node> GroupChatWnd::createChatMsgContent(const Value& sender, const Value& payload,
                                             bool isOwn) const {
  constexpr float minTextHeight = 36, widestName = 300;
  const Ref<BaseNode> source = make<BaseNode>();
  source->loadRes("windows/chat_window/group_item");
  const Size layout = source->background()->contentSize();

  PlayerAvatar avatar = PlayerAvatar::of(sender);
  if (params_["no_click_avatar"]) avatar.playerInfo = {};
  setPlayerAvatar(*source->node("avtar_container"), avatar);
  source->setTexts({{"text_name", inOneLine(sender["player_name"].text())},
                    {"text_region", regionText(getPlayerRegion(sender["player_id"]))}});
  Label& name = *source->label("text_name");
  name.setShrinkWidth(widestName);
  source->node("text_region")->setPosition(name.bounds().right() + 5, name.position().y);

  Node& bubble = *source->node("duihua_bg");
  Node& content = bubble.add(groupMessageContent(payload));
  const Rect needed = content.bounds();
  bubble.setContentSize({needed.width + 60, std::max(needed.height, minTextHeight) + 16});
  content.setName("chat_msg");
  content.setAnchor(0.5f, 0.5f);
  content.setPosition(middleOf(bubble));

  if (isOwn) mirrorChildren(*source->background());

  const Ref<Node> item = make<Node>();
  item->setContentSize({layout.width, bubble.contentSize().height + aroundBubble_});
  item->add(source).setPosition(0, item->contentSize().height - layout.height);
  return item;
}

Ref<Label> GroupChatWnd::createChatMsgTimeLabelContent(int64_t time) {
  const Ref<Label> label = make<Label>(date("%p %H:%M ", time), 20);
  label->setAnchor(0, 0);
  return label;
}

}  // namespace vyn
