#include "game/events/specials/super_rich/super_rich.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "base/windows/toast.h"
#include "game/activities/centre/activity_fields.h"
#include "game/events/common/daily_finds.h"
#include "game/events/specials/super_rich/super_rich_tables.h"
#include "names/Activities.h"

namespace vyn {

MODEL(SuperRich)

namespace {

// A free die each time the player has bought a certain number of crystals.
AwardSteps diceForCharges(const ActivityFacts& facts) {
  const int64_t each = std::max(tables::misc->activityRichDiceCharge, 1);
  const Value& charged = facts["charge_count"];
  const int64_t had = facts["charge_dice"].integer();
  return {{.id = 1,
           .text = tr("SUPER_RICH_DIE_FOR_CHARGE", each),
           .items = {{tables::misc->activityRichDiceItem, 1}},
           .progress = charged.isNothing() ? charged : leftOf(charged.integer(), had * each),
           .target = each,
           .limit = 0,
           .counter = "charge_dice"}};
}

bool canGoOn(const ActivityFacts& facts) {
  return facts.owned(tables::misc->activityRichDiceItem) > 0 ||
         model<SuperRich>().canGetMisstionAward();
}

const Registered<Activity> marketSquare{withDailyFinds(
    {.id = Activities::SuperRich,
     .counts = {{.place = "charge_count", .deed = deed::charged}},
     .steps = diceForCharges,
     .entries = {{.text = "SUPER_RICH_GO", .feature = "super_rich_main", .hasNews = canGoOn}},
     .status = [](const Value& details) {
       return statusText("SUPER_RICH_STAMPS", details["base_info"]["stamps"]);
     }})};

const Registered<Feature> board{{.name = "super_rich_main", .load = [](Done done) {
                                   model<SuperRich>().monoplyInfo(std::move(done));
                                 }}};

}  // namespace

SuperRich::SuperRich() : EventModel(Activities::SuperRich) {}

bool SuperRich::canGetMisstionAward() const { return rich::isErrandDone(missionInfo()); }
bool SuperRich::notFinishMisstion() const {
  return hasValue(missionInfo()["times"], 1) && counts() != reqs();
}

void SuperRich::payDie(Ask& ask, int number) { ask.spend(rich::dieFor(number), 1); }

void SuperRich::payPasserBy(Ask& ask, int skip) {
  if (skip == 1) ask.spend(tables::misc->activityRichPasserByCardItem, 1);
}

void SuperRich::payGuestCard(Ask& ask, int type) {
  if (rich::takesGuestCard(type)) ask.spend(tables::misc->activityRichVipCardItem, 1);
}

void SuperRich::monoplyOperate(Value params, Done done) {
  Ask ask(*this, mid::MONOPLY_OPERATE, std::move(params));
  takesReply()(ask);
  ask.then(std::move(done));
}

void SuperRich::monopolyFightWin(Done done) {
  Ask ask(*this, mid::MONOPOLY_FIGHT_WIN, Value::record());
  applyChanges(ask);
  ask.then(std::move(done));
}

std::function<void(Ask&)> SuperRich::takesReply() {
  return [this](Ask& ask) {
    ask.grant("awards");
    applyChanges(ask);
  };
}

void SuperRich::applyChanges(Ask& ask) {
  const auto dice = [](int sign) {
    return [sign](const Value& reply) {
      const int64_t count = sign * reply["event_item_num"].integer();
      const int item = reply["event_item"].toInt();
      return item > 0 && count > 0 ? Value{{"item_id", item}, {"item_num", count}} : Value();
    };
  };
  ask.spend(dice(-1)).grant(dice(1), Show::ByCaller).onOk([this](const Value& reply) {
    applySquare(reply);
    const Value& fight = reply["fight_info"];
    const bool isLastLetter =
        hasValue(fight["lev"], rich::letters + 1) && hasValue(fight["times"], 0);
    if (reply.has("awards") && isLastLetter) toast(tr("SUPER_RICH_CHALLENGE_OVER_TIP"));
  });
}

namespace {

// Copies the fields that the reply has. A false one counts as missing.
void copyTold(Value& part, const Value& reply, std::initializer_list<const char*> fields) {
  for (const char* field : fields) {
    if (reply[field] || reply[field].isNumber()) part.set(field, reply[field]);
  }
}

// A place and its record, under these names.
void copyPlace(Value& details, const Value& reply, const char* record, const char* place) {
  const int number = reply[place].toInt();
  if (!reply[record] || !tables::activityRichMap->has(number)) return;
  setField(details, "grid_info." + std::to_string(number), reply[record]);
}

}  // namespace

void SuperRich::applySquare(const Value& reply) {
  change([&reply](Value& details) {
    copyTold(details.edit("base_info"), reply,
             {"can_operate", "last_dice", "total_move", "pos", "stamps", "event_type",
              "choose_skip", "forward"});
    copyTold(details.edit("pipe_info"), reply, {"pipe_nums"});
    copyTold(details, reply, {"fight_info", "pipe_info", "mission_info"});
    copyPlace(details, reply, "event_grid_info", "event_pos");
    copyPlace(details, reply, "grid_info", "pos");
  });
}

std::function<void(Ask&, int)> SuperRich::noteSkip() {
  return [this](Ask& ask, int skip) {
    ask.onOk([this, skip](const Value&) {
      activityList().setDetail(activity, "base_info.averted", skip == 1 ? eventType() : 0);
    });
  };
}

std::function<void(Ask&, int, int)> SuperRich::countsPurchase() {
  return [this](Ask& ask, int row, int count) {
    ask.onOk([=, this](const Value&) {
      change(
          [=](Value& details) { addToField(details, "shop_info." + std::to_string(row), count); });
    });
  };
}

int rich::dieFor(int number) {
  return number > 0 ? tables::misc->activityRichRemoteDiceItem : tables::misc->activityRichDiceItem;
}
bool rich::isErrandDone(const Value& mission) {
  return hasValue(mission["times"], 1) &&
         flagsIn(mission["counts"]).integers() == flagsIn(mission["reqs"]).integers();
}
int rich::priceOfShop(int level) { return nth(tables::misc->activityRichBoutiqueCost, level + 1); }
int rich::gainOfShop(int level) { return nth(tables::misc->activityRichBoutiqueGain, level); }

}  // namespace vyn
