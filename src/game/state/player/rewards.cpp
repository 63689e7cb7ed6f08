#include <deque>

#include "base/registered.h"
#include "base/requests/reply_extras.h"
#include "base/tables/item.h"
#include "base/tables/translation.h"
#include "base/windows/unasked_news.h"
#include "base/windows/window_manager.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "game/state/player/missing_rewards.h"
#include "game/state/player/player_table.h"
#include "game/state/player/self_player.h"
#include "game/state/player/summon_hero_params.h"
#include "names/ItemType.h"

// Rewards that the server grants.
namespace vyn {
namespace {

constexpr const char* heroWindow = "summon_hero";
constexpr const char* listWindow = "alert_award";

// Shows rewards that the player has got already, one list after the other.
class RewardShow : public Object {
 public:
  struct Rewards {
    Value hero;  // the params of the hero's own show, if there is one
    Value awards, spiritAwards;
    Done done;
    std::string title = {};  // says what they are for
  };

  void add(Rewards rewards) {
    waiting_.push_back(std::move(rewards));
    proceed();
    if (!waiting_.empty() && !timer_.running()) {
      timer_ = scheduler().eachFrame(*this, [this](double) { proceed(); });
    }
  }

 private:
  // Continues whenever no reward is shown any more, however its window was closed. A window that
  // doesn't exist is skipped.
  void proceed() {
    auto isShowing = [] {
      const WindowManager& windows = WindowManager::get();
      return windows.isWindowOpen(heroWindow) || windows.isWindowOpen(listWindow);
    };
    while (!waiting_.empty() && !isShowing()) {
      Rewards& next = waiting_.front();
      if (next.hero) {
        openWindow(heroWindow, std::exchange(next.hero, {}));
      } else if (!next.awards.empty() || !next.spiritAwards.empty()) {
        openWindow(listWindow, {{"name", next.title},
                                {"awards", std::exchange(next.awards, {})},
                                {"spiritAwards", std::exchange(next.spiritAwards, {})}});
      } else {
        Done done = std::move(next.done);
        waiting_.pop_front();
        fenced("a callback after rewards", [&] { done(); });
      }
    }
    if (waiting_.empty()) timer_.cancel();
  }

  std::deque<Rewards> waiting_;
  Timer timer_;
};

const ReplyExtra drops{"extra_drops_",
                       [](const Value& awards) { selfPlayer().handleRewards(awards); }};

bool bringsHero(const Value& award) { return award["is_partner"].integer() != 0; }
bool cameAsPieces(const Value& award) { return award["to_stone"].integer() != 0; }

int idOf(const Value& award) {
  return award[award.has("table_id") ? "table_id" : "item_id"].toInt();
}

// A list of rewards as windows show it: without counts of 0, and with every id as table_id.
Value shown(const Value& awards) {
  Value list = Value::list();
  for (Value award : awards) {
    if (bringsHero(award)) award.set("item_num", 1);
    if (!award.has("table_id")) award.set("table_id", award["item_id"]);
    if (award["item_num"] != Value(0)) list.add(award);
  }
  return list;
}

void showAll(const Value& awards, Done done, const Value& spiritAwards,
             const std::string& title = {}) {
  const Value list = shown(awards);
  singleton<RewardShow>().add({.hero = summonHeroParams(list),
                               .awards = list,
                               .spiritAwards = spiritAwards,
                               .done = std::move(done),
                               .title = title});
}

const Registered<PlayersGoods> goods{
    {.player = []() -> Object& { return selfPlayer(); },
     .spend =
         [](const Value& goods) {
           Backpack& bag = selfPlayer().getBackpack();
           for (const Value& one : goods) {
             if (one.has("spirit_id")) {
               bag.removeSpiritItems(Value::list({one["spirit_id"]}));
             } else if (tables::item->type(idOf(one)) == ItemType::ESSENCE) {
               selfPlayer().changeEssence(idOf(one), -one["item_num"].integer());
             } else {
               bag.removeItem(idOf(one), one["item_num"].integer());
             }
           }
         },
     .credit = [](const Value& rewards) { selfPlayer().handleRewardsWithoutShow(rewards); },
     .show = [](const Value& rewards) { showAll(rewards, {}, {}); }}};

}  // namespace

Value summonHeroParams(const Value& awards) {
  const auto hero = std::ranges::find_if(
      awards, [](const Value& award) { return bringsHero(award) || cameAsPieces(award); });
  if (hero == awards.end()) return {};
  const Value& id = (*hero)["table_id"];
  if (bringsHero(*hero)) return {{"partnerID", id}, {"toStone", false}};
  return {{"partnerID", tables::item->heroID(id.integer())},
          {"toStone", (*hero)["item_num"].integer()}};
}

void reloadIfRewardsMissing(const Value& reply) {
  constexpr const char* fields[] = {"awards", "award", "extra_drops_"};
  const auto isTold = [&reply](const char* field) { return reply.has(field); };
  if (std::ranges::none_of(fields, isTold)) backend().markOutOfDate();
}

void SelfPlayer::handleRewards(const Value& awards, Done done, const Value& spiritAwards) {
  handleRewardsWithoutShow(awards, spiritAwards);
  showAll(awards, std::move(done), spiritAwards);
}

void SelfPlayer::handlePushedRewards(const Value& awards) {
  handleRewardsWithoutShow(awards);
  tellWhenFree([awards] { showAll(awards, {}, {}); });
}

void SelfPlayer::showPurchase(const Value& goods) { showAll(goods, {}, {}, tr("PURCHASE_TITLE")); }

Value SelfPlayer::handleRewardsWithoutShow(const Value& awards, const Value& spiritAwards) {
  Value heroes = Value::list();
  for (Value award : awards) {
    if (award.has("spirit_id")) {
      getBackpack().addSpiritItem(award);
      continue;
    }
    if (bringsHero(award)) {
      heroes.add(award.set("item_num", 1));
      continue;
    }
    if (cameAsPieces(award)) heroes.add(award);
    const int id = idOf(award);
    if (tables::item->type(id) == ItemType::ESSENCE) {
      changeEssence(id, award["item_num"].integer());
    } else {
      getBackpack().addItemsByID(id, award["item_num"].integer());
    }
  }
  for (const Value& award : heroes) {
    if (bringsHero(award)) addHeroWithHeroInfo(award);
  }
  for (const Value& record : spiritAwards) getBackpack().addSpiritItem(record);
  return heroes;
}

void SelfPlayer::showRewards(const Value& awards, Done done, const Value& spiritAwards) {
  singleton<RewardShow>().add(
      {.hero = {}, .awards = shown(awards), .spiritAwards = spiritAwards, .done = std::move(done)});
}

void SelfPlayer::addBattleAward(const Value& award) {
  for (const Value& gain : award["exp"]) {
    if (Ref<Hero> hero = getHero(gain["partner_id"].integer())) {
      hero->addExp(gain["exp"].integer(), tables::player->heroMaxLev(lev));
    }
  }
  const Value& item = award["drop"]["item"];
  const int id = item["table_id"].toInt();
  const int64_t count = std::max<int64_t>(item["num"].integer(), 0);
  switch (award["drop"]["item_type"].integer()) {
    case ItemType::HERO:
      addHeroWithHeroInfo(item);
      break;
    case ItemType::SCROLL:
      changeScroll(id, count);
      break;
    case ItemType::ESSENCE:
      changeEssence(id, count);
      break;
  }
}

}  // namespace vyn
