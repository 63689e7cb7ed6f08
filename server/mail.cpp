#include "server/mail.h"

#include <functional>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"

// The player's "mails" stand with the newest last. One that has no `time` wasn't announced yet.
namespace server {
namespace {

bool bringsNothing(const Value& mail) { return mail["attach"].empty(); }

// Takes the oldest letters of a kind out until there are no more than `max`.
std::vector<Value> takeOldest(Value& mails, size_t max,
                              const std::function<bool(const Value& mail)>& isOfKind) {
  std::vector<Value> taken;
  auto left = static_cast<size_t>(std::ranges::count_if(mails, isOfKind));
  for (size_t place = 0; left > max;) {
    if (!isOfKind(mails[place])) {
      ++place;
      continue;
    }
    taken.push_back(mails[place]);
    mails.remove(place);
    --left;
  }
  return taken;
}

// The letter that it joins: one that holds the same, or else one with a place for more.
size_t excessLetterFor(const Value& mails, int item) {
  constexpr size_t maxKinds = 4;  // that a letter shows well
  size_t found = mails.size();
  for (size_t place = 0; place < mails.size(); ++place) {
    if (!mails[place].has("is_excess")) continue;
    const Value& attach = mails[place]["attach"];
    const auto isSame = [&](const Value& entry) { return entry["item"].toInt() == item; };
    if (std::ranges::any_of(attach, isSame)) return place;
    if (attach.size() < maxKinds) found = place;
  }
  return found;
}

void post(Value& player, const Mail& mail) {
  Value attach = Value::list();
  for (const auto& [name, amount] : mail.money) attach.add({{"item", name}, {"num", amount}});
  for (const Gift& gift : mail.items) attach.add({{"item", gift.item}, {"num", gift.count}});
  const int64_t id = player["last_mail"].integer() + 1;
  player.set("last_mail", id);
  player.edit("mails").add({{"id", id},
                            {"is_region", 0},
                            {"is_new", mail.isNew ? 1 : 0},
                            {"category", 0},
                            {"title", mail.title},
                            {"content", mail.content},
                            {"sender", mail.sender},
                            {"attach", attach}});
}

// Letters that bring nothing are thrown away in the end. Others that the full bag can't take would
// pile up day by day: the oldest of those that were claimed before, or have the newest one's title,
// are merged. The rest stay until somebody has read them.
void tidyMails(Value& player) {
  constexpr size_t maxEmpty = 100, maxWaiting = 5;
  Value& mails = player.edit("mails");
  takeOldest(mails, maxEmpty, bringsNothing);
  const auto isKnown = [title = mails[mails.size() - 1]["title"]](const Value& mail) {
    return mail.has("is_claimed") || mail["title"] == title;
  };
  const auto waits = [&](const Value& mail) {
    return isKnown(mail) && !mail.has("is_excess") && !bringsNothing(mail) &&
           !hasRoomForSome(player, mail);
  };
  for (const Value& mail : takeOldest(mails, maxWaiting, waits)) {
    for (const Value& entry : mail["attach"]) {
      mailExcess(player, {entry["item"].toInt(), entry["num"].integer()});
    }
  }
}

}  // namespace

int64_t fitting(const Value& player, const Value& entry) {
  const int item = entry["item"].toInt();
  const int64_t count = entry["num"].integer();
  const bool canWait = item > 0 && vyn::tables::item->stackMail(item) != 0;
  return canWait ? std::min(count, vyn::tables::item->room(item, itemCount(player, item))) : count;
}

bool hasRoomForSome(const Value& player, const Value& mail) {
  return std::ranges::any_of(mail["attach"],
                             [&player](const Value& entry) { return fitting(player, entry) > 0; });
}

// More of the same item or money is added to its entry.
void Mail::add(const Gift& gift) {
  const vyn::HeroTable& heroes = *vyn::tables::hero;
  if (gift.item < 0) {
    const std::string& name = vyn::tables::asset->backendName(gift.item);
    const auto same = std::ranges::find(money, name, &std::pair<std::string, int64_t>::first);
    if (same == money.end()) {
      money.emplace_back(name, gift.count);
    } else {
      same->second += gift.count;
    }
    return;
  }
  const Gift added =
      heroes.has(gift.item)
          ? Gift{heroes.stoneID(gift.item), vyn::TotalStarSuipian[heroes.initialStar(gift.item)]}
          : gift;
  const auto same = std::ranges::find(items, added.item, &Gift::item);
  if (same == items.end()) {
    items.push_back(added);
  } else {
    same->count += added.count;
  }
}

void Mail::add(const std::vector<Gift>& gifts) {
  for (const Gift& gift : gifts) add(gift);
}

void Mail::unwrap(const Value& player, int gift) { add(unwrapGift(player, gift)); }

void sendMail(Value& player, const Mail& mail) {
  post(player, mail);
  tidyMails(player);
}

void sendMailUnlessEmpty(Value& player, const Mail& mail) {
  if (!mail.items.empty() || !mail.money.empty()) sendMail(player, mail);
}

void mailGift(Value& player, std::string title, std::string content, int gift, int64_t times) {
  Mail mail{.title = std::move(title), .content = std::move(content)};
  for (; times > 0; --times) mail.unwrap(player, gift);
  sendMailUnlessEmpty(player, mail);
}

void sendRankPrize(Value& player, const std::string& period, int rank, Mail prize) {
  prize.content = "You finished the " + period + " at rank " + std::to_string(rank) + ".";
  std::erase_if(prize.money, [](const auto& money) { return money.second == 0; });
  sendMail(player, prize);
}

void mailExcess(Value& player, const Gift& excess) {
  Mail letter{.title = "Your bag was full",
              .content = "There was no room for these, so we have kept them for you."};
  const size_t place = excessLetterFor(player["mails"], excess.item);
  const Value before = player["mails"][place];
  for (const Value& entry : before["attach"]) {
    letter.add({entry["item"].toInt(), entry["num"].integer()});
  }
  if (before) player.edit("mails").remove(place);
  letter.add(excess);
  post(player, letter);
  Value& mails = player.edit("mails");
  Value& sent = mails.edit(mails.size() - 1).set("is_excess", 1);
  // The client may know it already.
  if (before.has("time") || before.has("has_grown")) {
    sent.set("id", before["id"]).set("has_grown", 1);
  }
}

}  // namespace server
