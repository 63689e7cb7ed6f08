#include "game/events/festivals/grab_gifts/gift_windows.h"

#include "base/widgets/frames.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/dialogs/typed_text.h"
#include "game/ui/icons/player_icon.h"

namespace vyn {

static std::string pictureOf(const GrabGifts& gifts, int kind) {
  return format(gifts.look.picture, std::clamp(kind, 1, 3));
}

// How many were thrown at once.
static int64_t numberIn(const Value& gift) { return gift["num"].integer(1); }

void showGiftRecord(BaseWindow& asker, GrabGifts& gifts, const Value& gift) {
  gifts.loadRecord(
      gift["packet_id"].integer(), asker.ifOk([&asker, &gifts, gift](const Value& reply) {
        const Value log = reply["log_list"];
        const int kind = gift["id"].toInt();
        const int64_t count = reply["num"].integer(numberIn(gift));
        const int64_t crystals = gifts.event.crystalsIn(kind, count);
        std::string summary = tr("HAVE_RECIEVE", log.size(), gifts.event.sharesIn(kind, count));
        if (crystals > 0) summary = tr("TOTAL_WORD", crystals) + " " + summary;
        openPeople(asker,
                   {.title = "GIFT_RECORD_TITLE",
                    .note = [summary] { return summary; },
                    .window = gifts.look.record},
                   {.people = [log](size_t) { return std::vector<Value>(log.begin(), log.end()); },
                    .note =
                        [](const Value& grabber) {
                          return tr("ENVELOPE_RECORD_TIP", grabber["grab_money"].integer());
                        },
                    .empty = "GIFT_RECORD_EMPTY"});
      }));
}

// -- All gifts

void GiftsWindow::willOpen(const Value&) {
  follow(gifts_);
  node<PageFrame>("background")->setBackdrop(gifts_.look.ground);
  tabs("pages")->setTabs({tr("GIFTS_OFFERED"), tr("GIFTS_EMPTIED"), tr("GIFTS_OWN")},
                         [this](size_t page) {
                           if (page == Own) gifts_.loadOwn();
                           showState();
                           list("gifts")->scrollTo(0);
                         });
  tabs("pages")->highlight(Offered);
  // Others grab shares while the player watches.
  constexpr double secondsBetween = 5;
  watching_ = every(secondsBetween, [this] { loadState({}); });
  addTopSidebar(*this, {.rule = gifts_.look.rules, .ruleTitle = gifts_.look.title});
}

void GiftsWindow::loadState(Done loaded) {
  if (tabs("pages")->chosen() == Own) gifts_.loadOwn();
  gifts_.loadInfo(std::move(loaded));
}

void GiftsWindow::showState() {
  const std::array pages{&gifts_.offered(), &gifts_.emptied(), &gifts_.own()};
  setTexts({{"grabs_left", tr("GIFTS_GRABS_LEFT", gifts_.grabsLeft())}});
  list("gifts")->show(*pages.at(tabs("pages")->chosen().value_or(Offered)),
                      [this](LayoutHost& cell, const Value& gift) { fillGift(cell, gift); });
  list("kinds")->show(gifts_.event.kinds().ids(),
                      [this](LayoutHost& cell, int kind) { fillKind(cell, kind); });
}

void GiftsWindow::fillGift(LayoutHost& cell, const Value& gift) {
  const std::optional<int64_t> grabbed = gifts_.grabbed(gift);
  // A server needn't count the shares of what it offers.
  const bool isOffered = tabs("pages")->chosen().value_or(Offered) == Offered;
  const bool isEmpty = gift["left"].integer(isOffered ? 1 : 0) <= 0;
  const bool isOver = gifts_.isOwn(gift) || grabbed || isEmpty;
  setPlayerInfoContainer(cell, gift);
  cell.picture("picture")->setPicture(pictureOf(gifts_, gift["id"].toInt()));
  cell.picture("picture")->setOpacity(isOver ? 130 : 255);
  const int64_t shares = gifts_.event.sharesIn(gift["id"].toInt(), numberIn(gift));
  cell.setTexts(
      {{"words", gift["content"].text()},
       {"shares", gift.has("left") ? format("%'d/%'d", gift["left"].integer(), shares) : ""},
       {"act", tr(isOver ? gifts_.look.check : "GIFT_GRAB")}});
  cell.setShown({{"got", grabbed.has_value()}});
  if (grabbed) cell.setTexts({{"got", tr("GIFT_GOT", *grabbed)}});
  cell.button("act")->setStyle(isOver ? "blue" : "green");
  cell.onTap("act", [this, gift, isOver] {
    if (isOver) return showGiftRecord(*this, gifts_, gift);
    if (gifts_.grabsLeft() == 0) return toast(tr("GIFTS_NO_MORE_TODAY"));
    reachFor(gift);
  });
}

void GiftsWindow::fillKind(LayoutHost& cell, int kind) {
  const GrabGiftTable& kinds = gifts_.event.kinds();
  const bool canSend = gifts_.canSend(kind) > 0;
  cell.picture("picture")->setPicture(pictureOf(gifts_, kind));
  cell.setTexts({{"name", kinds.name(kind)},
                 {"count", tr("HAS_NUM", gifts_.canSend(kind))},
                 {"how", tr("GIFT_FROM_CHARGE", kinds.amount(kind), kinds.activityAmount(kind))}});
  const char* captions[] = {"GIFT_CHARGE", "GIFT_SEND", "GIFT_SEND_AGAIN", "GIFT_CHARGE"};
  cell.setTexts({{"send", tr(captions[gifts_.stateOf(kind)])}});
  cell.button("send")->setStyle(canSend ? "green" : "gold");
  cell.onTap("send", [this, kind, canSend] {
    if (canSend) return openWindow(gifts_.look.sending, {{"kind", kind}});
    openFeature("vip_recharge");
  });
}

void GiftsWindow::reachFor(const Value& gift) {
  gifts_.grab(gift, ifOk([this, gift](const Value& reply) { showResult(gift, reply); }));
}

void GiftsWindow::showResult(const Value& gift, const Value& reply) {
  Value params{{"gift", gift}, {"awards", reply["awards"]}};
  if (reply.has("crystal")) params.set("crystal", reply["crystal"]);
  openWindow(gifts_.look.result, params);
}

// -- Sending one

void GiftSendWindow::willOpen(const Value& params) {
  const int kind = params["kind"].toInt();
  picture("picture")->setPicture(pictureOf(gifts_, kind));
  setTexts({{"name", gifts_.event.kinds().name(kind)}});
  node<EditBox>("words")->setText(tr("GIFT_WORDS"));
  picker_.attach(
      *this, {.max = [this, kind] { return std::min(gifts_.canSend(kind), GiftEvent::maxAtOnce); }},
      [](int) {});
  onTap("ok", [this, kind] {
    const std::string& typed = node<EditBox>("words")->text();
    if (!checkLegible(typed)) return;
    send(kind, picker_.count(), model<FilterWordManager>().warningStrGsub(typed).text);
  });
}

void GiftSendWindow::send(int kind, int count, const std::string& words) {
  gifts_.send(kind, count, words, 0, ifOk([this] { close(); }));
}

// -- What was in it

void GrabbedGiftWindow::willOpen(const Value& params) {
  const Value gift = params["gift"];
  for (const char* name : {"closed", "gone"}) {
    picture(name)->setPicture(pictureOf(gifts_, gift["id"].toInt()));
  }
  setTexts({{"tip", tr(gifts_.look.tip)},
            {"failed_txt", tr(gifts_.look.failed)},
            {"check_btn", tr(gifts_.look.check)},
            {"close", tr(gifts_.look.goOn)},
            {"reward_num", params["crystal"].integer()}});
  onTap("check_btn", [this, gift] { showGiftRecord(*this, gifts_, gift); });
  if (params.has("crystal")) return playSuccess(params);
  playFailed();
}

void GrabbedGiftWindow::playSuccess(const Value& params) {
  const std::string effects = "skeletons/ui_effect/effect_redpacket/";
  setShown({{"success_node", false},
            {"failed_node", false},
            {"awards", false},
            {"check_btn", false},
            {"close", false}});
  if (const auto shine = createEffect(effects + "effect_redpacket2")) {
    node("shine_pos")->addChild(shine);
    shine->play({}, true);
  }
  if ((glow_ = createEffect(effects + "effect_redpacket1"))) {
    node("glow_pos")->addChild(glow_);
    glow_->play({}, true);
  }
  showRewards(*node("awards"), rewardsOf(params["awards"]));
  if (params["revealed"]) {
    node("closed")->setVisible(false);
    return playAward();
  }
  onTap("closed", [this] { playAward(); });
}

void GrabbedGiftWindow::playFailed() {
  setShown({{"success_node", false}, {"closed", false}, {"tip", false}});
  picture("ground")->setPicture(gifts_.look.ground);
  Node& line = *node("black_line");
  line.setScale(1, 0.5f);
  line.run(scaleTo(1, 1, 1));
  // It flies off and grows smaller.
  node("gone")->run(sequence(
      delay(0.5), together(ease(Ease::SineInOut, bezierBy(2.2, {140, -40}, {120, 130}, {270, 130})),
                           ease(Ease::SineIn, scaleTo(2.2, 0.3f)), rotateBy(2.2, 24))));
}

void GrabbedGiftWindow::playAward() {
  if (std::exchange(isRevealed_, true)) return;
  if (glow_) glow_->run(fadeOut(0.1));
  node("tip")->run(fadeOut(0.15));
  node("closed")->run(together({scaleTo(0.3, 0), fadeOut(0.3)}));
  Node& success = *node("success_node");
  success.setVisible(true);
  success.setScale(0);
  const auto showRest = [this] {
    setShown({{"awards", true}, {"check_btn", true}, {"close", true}});
  };
  success.run(sequence(delay(0.3), scaleTo(0.15, 1), call([this, showRest] {
                         playSound("coin");
                         const auto burst =
                             createEffect("skeletons/ui_effect/effect_redpacket/effect_redpacket3");
                         if (!burst) return showRest();
                         node("shine_pos")->addChild(burst);
                         burst->play(showRest);
                       })));
}

}  // namespace vyn
