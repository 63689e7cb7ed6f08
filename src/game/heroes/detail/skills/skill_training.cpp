#include "game/heroes/detail/skills/skill_training.h"

#include "base/names/constants.h"
#include "game/activities/centre/activity_list.h"
#include "game/heroes/detail/hero_page.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/hero/growth_tables.h"
#include "names/event.h"

namespace vyn {

MODEL(SkillTraining)

void SkillTraining::onRegister() {
  selfPlayer();  // created first, so that it is notified of money first
  listen(event::ECONOMY, *this, [this](const Event& event) { onEconomy(event.params()); });
  listen(event::LOGIN_RELOADED, *this, [this](const Event&) { reapplyLevels(); });
  // The game may never come back from there.
  listen(event::APP_ENTER_BACKGROUND_EVENT, *this, [this](const Event&) { send(); });
}

double SkillTraining::getSkillUpgradeDiscount() {
  return activityList().isHalfPriceOpen() ? SkillUpgradeDiscount::FIVE_DISCOUNT
                                          : SkillUpgradeDiscount::NOT_DISCOUNT;
}

int64_t SkillTraining::priceOf(const Hero& hero, int slot, double discount) {
  return static_cast<int64_t>(tables::skillPrice->gold(hero.getSkillLevel(slot)) * discount *
                              (hero.hasSuperRules() ? 10 : 1));
}

bool SkillTraining::isBelowLimit(const Hero& hero, int slot) {
  const int level = hero.getSkillLevel(slot);
  return level > 0 && level < hero.getLevel() + hero.getBookShelfSkillLevel();
}

void SkillTraining::levelUp(Hero& hero, int slot) {
  auto batch = std::ranges::find_if(
      batches_, [&](const Batch& open) { return !open.isSent && open.heroID == hero.getHeroID(); });
  if (batch == batches_.end()) batch = batches_.insert(batch, {++lastNumber_, hero.getHeroID()});

  const int64_t price = priceOf(hero, slot);
  pay(price, 1);
  hero.setSkillLevel(slot, hero.getSkillLevel(slot) + 1);
  ++batch->levels[slot];
  batch->gold += price;
  ++batch->points;
}

void SkillTraining::pay(int64_t gold, int64_t points) {
  SelfPlayer& player = selfPlayer();
  const bool wasFull = player.getSkillPoint() == player.getSkillPointLimit();
  player.mana -= gold;
  for (int64_t i = 0; i < points; ++i) player.skillPointDecr();
  if (wasFull) player.updateLastSkillPoint(serverTime().getServerTime());
}

// The login has brought heroes and money without these levels, so they are applied again.
void SkillTraining::reapplyLevels() {
  if (batches_.empty()) return;
  for (const Batch& batch : batches_) {
    pay(batch.gold, batch.points);
    const Ref<Hero> hero = selfPlayer().getHero(batch.heroID);
    if (!hero) continue;
    for (const auto& [slot, count] : batch.levels) {
      hero->setSkillLevel(slot, hero->getSkillLevel(slot) + count);
    }
  }
  dispatchEvent(event::ECONOMY_AFTER);
}

bool SkillTraining::hasUnsent() const {
  return std::ranges::any_of(batches_, [](const Batch& batch) { return !batch.isSent; });
}

void SkillTraining::send(const Done& done) {
  if (!hasUnsent()) return done();
  while (hasUnsent()) {
    Batch& batch = *std::ranges::find(batches_, false, &Batch::isSent);
    batch.isSent = true;
    sendBatch(batch, hasUnsent() ? Done() : done);
  }
}

void SkillTraining::sendBatch(Batch& batch, const Done& done) {
  std::vector<int> slots, counts;
  int total = 0;
  for (const auto& [slot, count] : batch.levels) {
    slots.push_back(slot);
    counts.push_back(count);
    total += count;
  }
  auto joined = [](const std::vector<int>& list) {
    return list.size() == 1 ? Value(list[0]) : Value(joinText(list, "|"));
  };
  model<GiftPush>().setSceneCondition(GiftCondition::SKILL_LEVELS, total);
  selfPlayer().setAllSkillLevel(
      {{"partner_id", batch.heroID},
       {"skill_colors", joined(slots)},
       {"skill_counts", joined(counts)}},
      {*this, [this, number = batch.number, done](int code, const Value& reply) {
         settle(number, code, reply);
         const bool isPutOff = reply["is_success"].toInt(1) == 0;
         done(isPutOff ? error::ERROR : code, reply);
       }});
}

void SkillTraining::settle(int number, int code, const Value& reply) {
  const auto found = std::ranges::find(batches_, number, &Batch::number);
  if (found == batches_.end()) return;
  Batch batch = std::move(*found);
  batches_.erase(found);

  // Levels that the server puts off are sent again.
  const bool isPutOff = code == error::OK && reply["is_success"].toInt(1) == 0;
  if (isPutOff && !batch.wasPutOff) {
    batch.isSent = false;
    batch.wasPutOff = true;
    batches_.push_back(batch);
  } else if (isPutOff || code != error::OK) {
    rollBack(batch);
  }
  applyLevels(batch, reply);

  dispatchEvent(event::ECONOMY_AFTER);
  if (const Ref<Hero> hero = selfPlayer().getHero(batch.heroID)) {
    dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", hero->getTableID()}});
  }
  withHeroScreen([](HeroScreen& screen) {
    screen.refresh(HeroPart::Skills | HeroPart::Power | HeroPart::Attributes | HeroPart::Actions);
  });
}

// Applies what the server says, and on top of it what it hasn't confirmed yet.
void SkillTraining::applyLevels(const Batch& batch, const Value& reply) {
  SelfPlayer& player = selfPlayer();
  if (reply.has("skill_point")) {
    player.skillPoint = reply["skill_point"].toInt();
    update(player.lastSkillPoint, reply["skill_time"]);
    for (const Batch& waiting : batches_) player.skillPoint -= waiting.points;
  }
  const Ref<Hero> hero = player.getHero(batch.heroID);
  const std::vector<int> levels = splitToNumber(reply["skills"].text(), '|');
  for (const auto& [slot, count] : batch.levels) {
    if (!hero || slot > std::ssize(levels)) continue;
    int level = nth(levels, slot) + SKILL_EXTRA[slot];
    for (const Batch& waiting : batches_) {
      if (waiting.heroID == batch.heroID) level += lookUp(waiting.levels, slot);
    }
    hero->setSkillLevel(slot, level);
  }
}

void SkillTraining::rollBack(const Batch& batch) {
  SelfPlayer& player = selfPlayer();
  player.mana += batch.gold;
  player.skillPoint += batch.points;
  const Ref<Hero> hero = player.getHero(batch.heroID);
  if (!hero) return;
  for (const auto& [slot, count] : batch.levels) {
    hero->setSkillLevel(slot, hero->getSkillLevel(slot) - count);
  }
}

// The server's figures don't include what wasn't sent, and are final for what was.
void SkillTraining::onEconomy(const Value& changes) {
  if (batches_.empty()) return;
  SelfPlayer& player = selfPlayer();
  for (Batch& batch : batches_) {
    if (changes.has("mana")) {
      if (batch.isSent) batch.gold = 0;
      player.mana -= batch.gold;
    }
    if (changes.has("skill_point")) {
      if (batch.isSent) batch.points = 0;
      player.skillPoint -= batch.points;
    }
  }
  dispatchEvent(event::ECONOMY_AFTER);
}

}  // namespace vyn
