#include "game/events/festivals/grab_gifts/grab_gifts.h"

#include "base/models/on_login.h"
#include "base/requests/messages.h"
#include "base/tables/translation.h"
#include "base/text/format.h"
#include "base/windows/window_manager.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/broadcasts.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"

namespace vyn {

// -- The three events

namespace {

constexpr GrabGifts::Look letterLook{.window = "red_envelope",
                                     .sending = "send_letter",
                                     .result = "grab_result",
                                     .record = "envelope_record",
                                     .ground = "windows/grab_gifts/street.png",
                                     .picture = "windows/grab_gifts/letter_%d.png",
                                     .title = "ENVELOPE_TITLE",
                                     .rules = "ENVELOPE_RULES",
                                     .tip = "CLICK_ENVELOPE_TIP",
                                     .failed = "GRAB_FAILED_TXT",
                                     .news = "ENVELOPE_BROCAST",
                                     .check = "CHECK_ENVELOPE",
                                     .goOn = "CONFIRM_TEXT"};
constexpr GrabGifts::Look packetLook{.window = "lucky_packet",
                                     .sending = "send_packet",
                                     .result = "grab_packet_result",
                                     .record = "packet_record",
                                     .ground = "windows/grab_gifts/street.png",
                                     .picture = "windows/grab_gifts/packet_%d.png",
                                     .title = "PACKET_TITLE",
                                     .rules = "PACKET_RULES",
                                     .tip = "CLICK_PACKET_TIP",
                                     .failed = "GRAB_PACKET_FAILED_TXT",
                                     .news = "PACKET_BROCAST",
                                     .check = "CHECK_PACKET",
                                     .goOn = "CONFIRM_TEXT"};
constexpr GrabGifts::Look kiteLook{.window = "kite",
                                   .sending = "send_kite",
                                   .result = "grab_kite_result",
                                   .record = "kite_record",
                                   .ground = "windows/grab_gifts/meadow.png",
                                   .picture = "windows/grab_gifts/kite_%d.png",
                                   .title = "KITE_TITLE",
                                   .rules = "KITE_RULES",
                                   .tip = "CLICK_KITE_TIP",
                                   .failed = "GRAB_KITE_FAILED_TXT",
                                   .news = "",
                                   .check = "CHECK_KITE",
                                   .goOn = "GIFT_GO_SEND"};

}  // namespace

RedEnvelope::RedEnvelope() : GrabGifts(redLetters, letterLook) {}
SakuraLuckyPacket::SakuraLuckyPacket() : GrabGifts(luckyPackets, packetLook) {}
Kite::Kite() : GrabGifts(kites, kiteLook) {}

MODEL(RedEnvelope)
MODEL(SakuraLuckyPacket)
MODEL(Kite)

// The models listen from login on, so that the home screen announces what others throw.
static const OnLogin listening{[](const Value&) {
  model<RedEnvelope>();
  model<SakuraLuckyPacket>();
  model<Kite>();
}};

// -- What they have in common

GrabGifts::GrabGifts(const GiftEvent& event, const Look& look)
    : EventModel(event.activity), event(event), look(look) {}

void GrabGifts::onRegister() {
  EventModel::onRegister();
  registerEvent(*eventOf(event.sentPush),
                [this](const Event& push) { hearOf(push.params()["msg"]); });
  registerEvent(*eventOf(event.emptiedPush), [this](const Event&) {
    if (WindowManager::get().isWindowOpen(look.window)) loadInfo();
  });
}

void GrabGifts::hearOf(const Value& msg) {
  constexpr int seconds = 7;
  if (WindowManager::get().isWindowOpen(look.window)) return loadInfo();
  withWindow<MainSceneTop>("main_scene_top", [&](MainSceneTop& top) {
    top.showBroadcast({{"msg", newsOf(msg)}, {"time", seconds}});
  });
}

std::string GrabGifts::newsOf(const Value& msg) const {
  return Broadcasts::escapedName(msg) + tr(look.news);
}

GrabGifts::SendState GrabGifts::stateOf(int64_t canSend, int64_t haveSent) {
  if (canSend > 0) return haveSent > 0 ? CAN_SEND_AGIN : FIRST_CAN_SEND;
  return haveSent > 0 ? GO_TO_CHARGE : INITIAL;
}

static std::string countOf(const char* list, int kind) {
  return std::string("gifts.") + list + "." + std::to_string(kind);
}

int64_t GrabGifts::canSend(int kind) const {
  const int64_t held = itemCount(event.kinds().item(kind));
  return fieldAt(details(), countOf("can_send", kind)).integer(held);
}
int64_t GrabGifts::haveSent(int kind) const {
  return fieldAt(details(), countOf("have_send", kind)).integer();
}
int GrabGifts::grabsLeft() const {
  return std::max(0, event.grabsPerDay - details()["gifts"]["grabs_today"].toInt());
}

bool GrabGifts::isOwn(const Value& gift) const {
  return gift["player_id"].integer() == selfPlayer().playerID;
}

std::optional<int64_t> GrabGifts::grabbed(const Value& gift) const {
  const Value& share = details()["gifts"]["grabbed"][gift["packet_id"].text()];
  return share ? std::optional(share["money"].integer()) : std::nullopt;
}

void GrabGifts::loadInfo(Done done) {
  ask(event.info, Value::record())
      .quiet()
      .onOk([this](const Value& reply) {
        offered_ = reply["red_packets"];
        emptied_ = reply["last_packets"];
      })
      .onOk(keeps(Kept{"self_info.self_info", "gifts.can_send"},
                  Kept{"self_info.have_send", "gifts.have_send"},
                  Kept{"self_info.grab_packet_id", "gifts.grab_packet_id"},
                  Kept{"self_info.daily_grab_times", "gifts.grabs_today"}))
      .thenOrQuietly(std::move(done));
}

void GrabGifts::loadOwn(Done done) {
  ask(event.ownLog, Value::record())
      .quiet()
      .onOk([this](const Value& reply) {
        own_ = reply["log_list"];
        changed();
      })
      .thenOrQuietly(std::move(done));
}

void GrabGifts::send(int kind, int count, const std::string& words, int answer, Done done) {
  ask(event.send,
      {{"id", kind}, {"num", count}, {"content", words}, {"ans_id", answer}, {"problem_id", 0}})
      .spend(event.kinds().item(kind), count)
      .grant("awards")
      .onOk([this, kind, count](const Value&) {
        change([&](Value& details) {
          addToField(details, countOf("can_send", kind), -count);
          addToField(details, countOf("have_send", kind), count);
          addToField(details, "gifts.crystals_sent", event.crystalsIn(kind, count));
        });
        loadInfo();
        loadOwn();
      })
      .then(std::move(done));
}

void GrabGifts::grab(const Value& gift, Done done) {
  ask(event.grab, {{"packet_id", gift["packet_id"]}})
      .grant("awards", Show::ByCaller)
      .onOk([this, packet = gift["packet_id"].integer()](const Value& reply) {
        noteGrab(packet, reply);
        loadInfo();
      })
      .then(std::move(done));
}

void GrabGifts::noteGrab(int64_t packet, const Value& reply) {
  if (reply.has("crystal")) noteShare(packet, reply["crystal"]);
}

void GrabGifts::noteShare(int64_t packet, const Value& crystals) {
  change([&](Value& details) {
    setField(details, "gifts.grabbed." + std::to_string(packet), {{"money", crystals}});
    if (details["gifts"].has("grabs_today")) addToField(details, "gifts.grabs_today", 1);
  });
}

// -- Purchases

static Value kitesFor(int64_t crystals) {
  Value brought = Value::list();
  for (int kind : tables::kite->ids()) {
    if (tables::kite->amount(kind) > crystals) continue;
    brought.add(
        {{"item_id", tables::kite->item(kind)}, {"item_num", tables::kite->activityAmount(kind)}});
  }
  return brought;
}

// If the server doesn't list what comes with a purchase, the client grants the kites itself.
static const Registered<OnRecharge> giftsForPurchases{
    {OnRecharge::Goods, [](const Value& recharge) {
       if (!recharge.has("event_items") && activityList().isActivityOpen(Activities::Kite)) {
         selfPlayer().handleRewardsWithoutShow(kitesFor(recharge["delta"].integer()));
       }
       const std::initializer_list<GrabGifts*> all{&model<RedEnvelope>(),
                                                   &model<SakuraLuckyPacket>(), &model<Kite>()};
       for (GrabGifts* gifts : all) {
         if (activityList().isActivityOpen(gifts->activity)) gifts->loadInfo();
       }
     }}};

// -- The kite king

void Kite::noteGrab(int64_t packet, const Value& reply) {
  if (reply["failed"]) return;
  change([packet](Value& details) { setField(details, "gifts.grab_packet_id", packet); });
}

void Kite::letGo(int64_t packet, const Value& crystals) {
  noteShare(packet, crystals);
  change([](Value& details) { setField(details, "gifts.grab_packet_id", 0); });
}

std::string Kite::newsOf(const Value& msg) const {
  constexpr int row = 2001;
  return format(tables::announce->content(row), Broadcasts::escapedName(msg),
                event.kinds().name(msg["id"].integer()));
}

void Kite::getElectionList(Done done) {
  ask(mid::LOAD_KITE_KING_INFO, Value::record())
      .onOk([this](const Value& reply) {
        election_ = reply;
        changed();
      })
      .then(std::move(done));
}

void Kite::signUpKiteKing(Done done) {
  ask(mid::SIGN_UP_KITE_KING, Value::record())
      .then(doneIfOk(
          *this, [this, done] { getElectionList(done); }, done));
}

void Kite::kiteKingVote(const Value& playerID, Done done) {
  ask(mid::kITE_KING_VOTE, {{"player_id", playerID}})
      .then(doneIfOk(
          *this, [this, done] { getElectionList(done); }, done));
}

// -- Their pages

namespace {

template <const GiftEvent& event>
bool canGrabToday(const ActivityFacts& facts) {
  return facts["gifts"]["grabs_today"].integer() < event.grabsPerDay;
}

const Registered<Activity> lettersOfLuck{
    {.id = Activities::RedEnvelope,
     .entries = {
         {.text = "ENVELOPE_ENTER", .feature = "red_envelope", .hasNews = canGrabToday<redLetters>},
         {.text = "ACTIVITY_RANKS", .feature = "activity_ranks", .isInfoOnly = true},
         {.text = "ACTIVITY_PRIZES", .feature = "activity_prizes", .isInfoOnly = true}}}};

const Registered<Activity> packetsBesideCards{
    {.id = Activities::ScratchCard,
     .steps = [](const ActivityFacts&) -> AwardSteps {
       constexpr int smallest = 1;
       return {{.id = 1,
                .text = tr("PACKET_OF_TODAY"),
                .items = {{tables::activityLuckyPacket->item(smallest), 1}},
                .isDaily = true,
                .counter = "packet_of_today"}};
     },
     .entries = {{.text = "PACKET_ENTER",
                  .feature = "lucky_packet",
                  .hasNews = canGrabToday<luckyPackets>}}}};

AwardSteps overTheMeadow(const ActivityFacts& facts) {
  constexpr int ofSent = 100;  // their ids come after those of the days
  const Value& ofKinds = facts["gifts"]["have_send"];
  int64_t sent = 0;
  for (int kind : tables::kite->ids()) sent += fieldAt(ofKinds, std::to_string(kind)).integer();
  AwardSteps steps = milestones(
      *tables::activityKiteLogin, [](int day) { return day; }, facts["came"], "is_login");
  for (AwardStep& step : milestones(*tables::activityKiteSet, tables::activityKiteSet->sent,
                                    ofKinds.isNothing() ? Value() : Value(sent))) {
    step.id += ofSent;
    steps.push_back(std::move(step));
  }
  return steps;
}

const Registered<Activity> kitesOverTheMeadow{
    {.id = Activities::Kite,
     .counts = {{.place = "came", .deed = deed::came}},
     .steps = overTheMeadow,
     .entries = {{.text = "KITE_ENTER", .feature = "kite", .hasNews = canGrabToday<kites>},
                 {.text = "KITE_KING", .feature = "kite_king"}}}};

}  // namespace
}  // namespace vyn
