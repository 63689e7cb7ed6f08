#include "game/social/mail/mailbox.h"

#include "base/names/constants.h"
#include "base/requests/push.h"
#include "base/tables/item.h"
#include "engine/device/host.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/bottom_marks.h"
#include "names/NoticeType.h"
#include "names/event.h"
#include "names/mid.h"
#include "names/specialMail.h"

namespace vyn {

MODEL(Mailbox)

namespace {

constexpr int fewMails = 5;

const OnPush mailsAtLogin{Push::LoginPart, mid::LOAD_MAIL_LIST,
                          [](const Value& reply) { model<Mailbox>().onMailList_(reply); }};
const OnPush mailHasCome{Push::Notice, NoticeType::MAIL,
                         [](const Value&) { model<Mailbox>().onMailNotice(); }};

bool isForAnotherPhone(const Value& mail) {
  const int category = mail["category"].toInt();
  return (category == specialMail::onlyAndroid && !engine::isAndroid()) ||
         (category == specialMail::onlyIos && !engine::isIOS());
}

// Money always fits, and so does an item whose excess isn't kept for later.
int64_t roomFor(int item) {
  return tables::item->stackMail(item) == 0 ? INT64_MAX : bagRoomFor(item);
}

}  // namespace

void Mailbox::loadMailList(const Value& params, Done done) {
  isLoaded = true;
  ask(mid::LOAD_MAIL_LIST, params)
      .onOk([this](const Value& reply) { onMailList_(reply); })
      .then(done);
}

void Mailbox::readMail(const Value& mail, Done done) {
  const Value which{{"id", mail["id"]}, {"is_region", mail["is_region"]}};
  ask(mid::SET_MAIL_READ, which)
      .quiet()
      .grant(rewardsFrom, Show::ByCaller)
      .onOk([this, which](const Value& reply) { onMailRead_(reply, which); })
      .then(done.onlyOk());
}

void Mailbox::onekey(const Value& params, Done done) {
  isLoaded = true;
  ask(mid::MAIL_ONEKEY, params)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) { onMailList_(reply["mail_list"]); })
      .then(done);
}

void Mailbox::onMailList_(const Value& reply) {
  if (reply.empty()) return;
  mails_ = reply["mail_list"].items();
  total = reply["total"].toInt();
  newMailTotal = reply["new_mail_total"].toInt();
  checkNewMail();
}

void Mailbox::onMailNotice() {
  if (newMailTotal < 0) newMailTotal = 0;
  incrNewMail();
  checkNewMail();
}

void Mailbox::decrNewMail() {
  if (newMailTotal) --*newMailTotal;
}

void Mailbox::checkNewMail() {
  for (size_t place = mails_.size(); place-- > 0;) {
    if (!isForAnotherPhone(mails_[place])) continue;
    mails_.remove(place);
    --total;
    decrNewMail();
  }
  tellOfMark();
}

void Mailbox::onMailRead_(const Value& reply, const Value& which) {
  if (reply["changed"].toInt() == 0) return;
  const auto found = std::ranges::find_if(mails_, [&](const Value& mail) {
    return mail["id"] == which["id"] && mail["is_region"] == which["is_region"];
  });
  const auto place = static_cast<size_t>(found - mails_.begin());
  const bool isHeld = place < mails_.size();
  if (reply.has("attach")) {  // this waits for room in the bag
    if (isHeld) mails_.edit(place).set("attach", reply["attach"]);
    decrNewMail();
  }
  if (reply["is_new"].toInt(1) == 0) {
    if (isHeld) mails_.edit(place).set("is_new", 0);
    decrNewMail();
  }
  if (reply["is_shown"].toInt(1) == 0) {
    if (isHeld) mails_.remove(place);
    --total;
  }
  if (getMailsNum() == total || getMailsNum() > fewMails) return tellOfList();
  loadMailList({{"load_num", getMailsNum() + MailPerLoadNum}},
               doneIfOk(*this, [this] { tellOfList(); }));
}

Value Mailbox::rewardsFrom(const Value& reply) {
  Value awards = Value::list();
  for (const Value& entry : reply["rewards"]) {
    awards.add({{"table_id", entry["item"].toInt() > 0 ? entry["item"] : -1},
                {"type", entry["item"]},
                {"item_num", entry["num"]}});
  }
  return awards;
}

void Mailbox::tellOfMark() {
  changed();
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY,
                {{"params", {{"index", BottomMarks::Mail}, {"show", hasNewMail()}}}});
}

void Mailbox::tellOfList() {
  dispatchEvent(event::UPDATE_MAIL_LIST);
  tellOfMark();
}

Value Mailbox::overflowOf(const Value& attach) {
  std::map<int, int64_t> coming;
  for (const Value& entry : attach) coming[entry["item"].toInt()] += entry["num"].toInt();
  Value excess = Value::list();
  for (const auto& [item, count] : coming) {
    const int64_t over = count - roomFor(item);
    if (over > 0) excess.add({{"item", item}, {"num", over}});
  }
  return excess;
}

bool Mailbox::hasRoomForSome(const Value& attach) {
  return std::ranges::any_of(attach,
                             [](const Value& entry) { return roomFor(entry["item"].toInt()) > 0; });
}

}  // namespace vyn
