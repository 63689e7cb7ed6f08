#include "game/guild/members/tea_talk.h"

#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "game/guild/members/self_guild.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(TeaTalk)

static const OnPush wishAtLogin{Push::LoginPart, mid::GET_TEA_TALK_INFO,
                                [](const Value& reply) { model<TeaTalk>().teaTalkInitRed(reply); }};

TeaKind TeaKind::of(int kind) {
  const auto& misc = *tables::misc;
  if (kind == Normal) {
    return {misc.drinkEnergyNum2, misc.drinkCost1, misc.drinkBuyNum1, misc.drinkInvite1};
  }
  if (kind == Special) {
    return {misc.drinkEnergyNum3, misc.drinkCost2, misc.drinkBuyNum2, misc.drinkInvite2};
  }
  return {misc.drinkEnergyNum1};
}

int piecesToWishFor(int heroTableID) {
  if (tables::hero->stoneID(heroTableID) == 0) return 0;
  return tables::hero->isSX(heroTableID) ? tables::misc->guildSXScrollRequestNum
                                         : tables::misc->guildNormalScrollRequestNum;
}

void TeaTalk::onRegister() {
  registerEvent(event::NEW_DAY, [this](const Event&) {
    applyDrinkStatus({{"free_have_drink", 0}, {"normal_have_drink", 0}, {"special_have_drink", 0}});
    dispatchEvent(event::DRINK_NOTIF);
  });
  serverTime().every(60, *this, [this] { followWish(); });
}

// No message says that a mate has given the last piece, so the client has to ask.
void TeaTalk::followWish() {
  if (teaTalkSelfWishInfo.empty() || teaTalkFinish) return;
  getTeaTalkInfo(doneIfOk(*this, [this] {
    if (teaTalkFinish) dispatchEvent(event::DRINK_NOTIF);
  }));
}

void TeaTalk::loadDrinkInfo(Done done) {
  ask(mid::LOAD_DRINK_INFO)
      .onOk([this](const Value& reply) {
        normal_drink_times = reply["normal_drink_times"].toInt();
        special_drink_times = reply["special_drink_times"].toInt();
        normal_time = reply["normal_time"].integer();
        special_time = reply["special_time"].integer();
        drink_status = reply["buy_drink_status"].integers();
        daily_exchange = reply["daily_exchange"].toInt();
        applyDrinkStatus(reply);
      })
      .then(done);
}

void TeaTalk::buyDrink(const Value& params, Done done) {
  ask(mid::BUY_DRINK, params)
      .onOk([this](const Value& reply) {
        const Value& info = reply["drink_info"];
        update(normal_have_drink, info["normal_have_drink"]);
        update(special_have_drink, info["special_have_drink"]);
        update(drink_status, info["buy_drink_status"]);
      })
      .then({*this, [done](int code, const Value& reply) {
               done(code, reply);
               dispatchEvent(event::DRINK_NOTIF);
             }});
}

void TeaTalk::doDrink(const Value& params, Done done) {
  ask(mid::DO_DRINK, params)
      .onOk([this, kind = params["type"].toInt()](const Value& reply) {
        treat_player = reply["member_name"].text();
        if (treat_player.empty()) treat_player = tr("GUILD");
        if (kind == TeaKind::Normal) --normal_drink_times;
        if (kind == TeaKind::Special) --special_drink_times;
        applyDrinkStatus(reply["drink_info"]);
      })
      .then({*this, [done](int code, const Value& reply) {
               dispatchEvent(event::DRINK_NOTIF);
               done(code, reply);
             }});
}

void TeaTalk::setExchangeDrink(const Value& params, Done done) {
  ask(mid::EXCHANGE_DRINK, params)
      .onOk([this](const Value& reply) {
        const Value& info = reply["drink_info"];
        update(normal_drink_times, info["normal_drink_times"]);
        update(daily_exchange, info["daily_exchange"]);
        update(normal_time, info["normal_time"]);
        model<SelfGuild>().applyHuoyue(reply["guild_huoyue"]);
      })
      .then(done);
}

void TeaTalk::applyDrinkStatus(const Value& info) {
  const auto drunk = [&](const char* field) { return std::clamp(info[field].toInt(1), 0, 9999); };
  free_have_drink = drunk("free_have_drink");
  normal_have_drink = drunk("normal_have_drink");
  special_have_drink = drunk("special_have_drink");
  drink_times = free_have_drink + normal_have_drink + special_have_drink;
}

void TeaTalk::getTeaTalkInfo(Done done, const Value& params) {
  ask(mid::GET_TEA_TALK_INFO, params)
      .onOk([this, isSelf = static_cast<bool>(params["is_self"])](const Value& reply) {
        if (isSelf) return teaTalkInitRed(reply);
        applyWishes(reply);
      })
      .then(done);
}

void TeaTalk::teaTalkRequest(const Value& params, Done done) {
  ask(mid::TEA_TALK_QUEST, params)
      .onOk([this](const Value& reply) { applyWishes(reply); })
      .then(done);
}

void TeaTalk::teaTalkPresent(const Value& params, Done done) {
  ask(mid::TEA_TALK_PRESENT, params)
      .spend(params["item_id"].toInt(), 1)
      .onOk([this](const Value& reply) { applyWishList(reply); })
      .then(done);
}

void TeaTalk::teaTalkConfirm(Done done) {
  const Value& wish = teaTalkSelfWishInfo;
  ask(mid::TEA_TALK_CONFIRM_GIFT)
      .grant(wish["item_id"].toInt(), wish["need_num"].integer(), Show::AtOnce)
      .onOk([this](const Value& reply) { applyWishes(reply); })
      .then(done);
}

void TeaTalk::teaTalkInitRed(const Value& reply) {
  const Value& wish = reply["self_wish_info"];
  teaTalkSelfWishInfo = wish.isRecord() ? wish : Value::record();
  teaTalkFinish = wish["current_num"].integer() != 0 &&
                  wish["current_num"].integer() == wish["need_num"].integer();
  if (reply.has("drink_info")) applyDrinkStatus(reply["drink_info"]);
}

void TeaTalk::applyWishes(const Value& reply) {
  teaTalkOnceFlay = reply["guild_wish_flag"].toInt();
  teaTalkGiftList = reply["gift_list"].items();
  applyWishList(reply);
  teaTalkInitRed(reply);
}

void TeaTalk::applyWishList(const Value& reply) {
  teaTalkWishList = reply["wish_list"].items();
  std::stable_partition(teaTalkWishList.begin(), teaTalkWishList.end(), [](const Value& entry) {
    return entry["wish_info"]["current_num"].integer() != entry["wish_info"]["need_num"].integer();
  });
}

}  // namespace vyn
