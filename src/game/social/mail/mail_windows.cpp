#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/gift.h"
#include "game/home/home_button.h"
#include "game/social/chat/chat_message.h"
#include "game/social/mail/mailbox.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

const Registered<HomeButton> mailButton{{.id = "mail",
                                         .bar = HomeBar::Bottom,
                                         .order = 95,
                                         .text = "MAIL_TITLE",
                                         .picture = "images/icon/function/mail.png",
                                         .hasNews = [] { return model<Mailbox>().hasNewMail(); }}};

const Registered<Feature> mailFeature{
    {.name = "mail", .load = [](Done done) { model<Mailbox>().loadMailList({}, done); }}};

Reward rewardOfAttachment(const Value& entry) {
  const Value& item = entry["item"];
  const int64_t count = entry["num"].integer();
  if (item.toInt() > 0) return {item.toInt(), count};
  if (const auto money = tables::asset->getIdByBackendName(item.text())) return {*money, count};
  return {.count = count, .picture = tables::ecoType->getEcoPath(item.text())};
}

void showAttachments(Node& row, const Value& attach, float align) {
  std::vector<Reward> rewards;
  for (const Value& entry : attach) rewards.push_back(rewardOfAttachment(entry));
  const bool lacksCounts = isInTable(rewards, 0, &Reward::id);
  showRewards(row, rewards, {.align = align, .countsBeside = lacksCounts});
}

bool isUnread(const Value& mail) { return mail["is_new"].toInt() != 0; }

// A letter that only waits for room in the bag isn't marked: the server doesn't count it as new.
bool hasRedMark(const Value& mail) {
  return isUnread(mail) && (mail["attach"].empty() || Mailbox::hasRoomForSome(mail["attach"]));
}

std::string dayOf(const Value& mail) {
  const int64_t time = mail["time"].integer();
  return time > 0 ? date("%Y-%m-%d", time) : "";
}

// The rewards are shown even if the window that asked has gone.
void claimMail(const Value& mail) {
  Mailbox& mailbox = model<Mailbox>();
  mailbox.readMail(mail, {mailbox, [](int, const Value& reply) {
                            closeWindow("mail_new_detail");
                            selfPlayer().showRewards(Mailbox::rewardsFrom(reply));
                          }});
}

// The window "mail": all letters, the new ones first.
class MailListWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("claim_all", [this] { offerAll(); });
    onTap("more", [this] { load(mailbox_.getMailsNum() + MailPerLoadNum); });
    follow(mailbox_);
  }

  void load(int count) {
    mailbox_.loadMailList({{"load_num", std::max(count, MailPerLoadNum)}},
                          ifOk([this] { showState(); }));
  }

  void showState() override {
    const std::optional<int> known = std::exchange(shownNew_, mailbox_.newMailTotal);
    if (known && shownNew_ > known) load(mailbox_.getMailsNum() + 1);
    setTexts(
        {{"count", tr("MAIL_COUNT", mailbox_.getTotal(), std::max(shownNew_.value_or(0), 0))}});
    setShown({{"more", mailbox_.getMailsNum() < mailbox_.getTotal()}});
    setDull(*button("claim_all"), !Mailbox::hasRoomForSome(unclaimed()));
    list("mails")->show(mailbox_.getMails().items(), [this](LayoutHost& cell, const Value& mail) {
      cell.setTexts({{"subject", inOneLine(mail["title"].text())},
                     {"sender", inOneLine(mail["sender"].text())},
                     {"date", dayOf(mail)}});
      cell.setShown({{"red_point", hasRedMark(mail)}});
      if (!isUnread(mail)) cell.node("letter")->setOpacity(110);
      showAttachments(*cell.node("attach"), mail["attach"], 1);
      const auto open = [this, mail] { openWindow("mail_new_detail", {{"mail", mail}}); };
      cell.onTap("read", open);
      cell.onTap(cell, open, {.scale = PressScale()});
    });
  }

  Value unclaimed() const {
    Value attach = Value::list();
    for (const Value& mail : mailbox_.getMails()) {
      if (!isUnread(mail)) continue;
      for (const Value& entry : mail["attach"]) attach.add(entry);
    }
    return attach;
  }

  // Claims only the letters in the list: the player couldn't be warned of what others bring.
  void offerAll() {
    auto claim = [this] {
      Value ids = Value::list();
      for (const Value& mail : mailbox_.getMails()) ids.add(mail["id"]);
      mailbox_.onekey({{"ids", ids}}, ifOk([this](const Value& reply) {
                        showState();
                        selfPlayer().showRewards(reply["awards"]);
                      }));
    };
    const Value waiting = unclaimed();
    if (waiting.empty()) return toast(tr("CLAIM_NONE"));
    if (!Mailbox::hasRoomForSome(waiting)) return toast(tr("SHOP_BACKPACK_IS_FULL"));
    const Value excess = Mailbox::overflowOf(waiting);
    if (excess.empty()) return claim();
    openWindow("excess_notice", {{"overItem", excess}, {"onekey", claim}});
  }

  Mailbox& mailbox_ = model<Mailbox>();
  std::optional<int> shownNew_;
};
WINDOW(MailListWindow)

// The window "mail_new_detail" {mail}. A letter that brings nothing is read by being opened.
class MailDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value mail = params["mail"];
    const std::string sender = inOneLine(mail["sender"].text());
    setTexts({{"subject", inOneLine(mail["title"].text())},
              {"sender", sender.empty() ? "" : tr("MAIL_FROM", sender)},
              {"content", mail["content"].text()}});
    const Ref<ScrollView> paper = node<ScrollView>("paper");
    paper->setLength(std::max(paper->contentSize().height, label("content")->contentSize().height));
    label("content")->setPosition(0, paper->length());
    showAttachments(*node("attach"), mail["attach"], 0.5f);

    const bool bringsSomething = isUnread(mail) && !mail["attach"].empty();
    setShown({{"claim", bringsSomething}, {"ok", !bringsSomething}});
    onTap("ok", [this] { close(); });
    onTap("claim", [this, mail] {
      if (!Mailbox::hasRoomForSome(mail["attach"])) return toast(tr("SHOP_BACKPACK_IS_FULL"));
      if (Mailbox::overflowOf(mail["attach"]).empty()) return claimMail(mail);
      openWindow("excess_notice", {{"attach", mail["attach"]}, {"mail", mail}});
    });
    if (isUnread(mail) && !bringsSomething) model<Mailbox>().readMail(mail);
  }
};
WINDOW(MailDetailWindow)

// The window "excess_notice": the items that the bag has no room for when `mail` with its `attach`
// is claimed, or all letters by the function `onekey`. The opener may pass them as `overItem`.
class ExcessNoticeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value excess =
        params.has("overItem") ? params["overItem"] : Mailbox::overflowOf(params["attach"]);
    const Ref<CellList> row = list("items");
    constexpr float cellWidth = 100;
    const Size room = row->contentSize();
    const float width = std::min(room.width, cellWidth * static_cast<float>(excess.size()));
    row->setContentSize({width, room.height});
    row->setPosition(row->position() + Point{(room.width - width) / 2, 0});
    row->show(excess.items(), [](LayoutHost& cell, const Value& entry) {
      showRewards(*cell.node("icon"), {rewardOfAttachment(entry)});
    });
    onTap("btn_later", [this] { close(); });
    onTap("btn_get", [this, params] {
      if (params.has("onekey")) {
        params["onekey"]();
      } else {
        claimMail(params["mail"]);
      }
      close();
    });
  }
};
WINDOW(ExcessNoticeWindow)

}  // namespace
}  // namespace vyn
