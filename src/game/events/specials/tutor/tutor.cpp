#include "game/events/specials/tutor/tutor.h"

#include "base/pictures/feedback.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "engine/scene/sprite.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/standards/hero_standard.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"
#include "names/AwakeTwiceStage.h"

namespace vyn {

MODEL(Tutor)

namespace {

using Row = HeroStandard::Row;
using BySlot = HeroStandard::BySlot;

const BySlot allGear(6, 1), withoutAwakening{0, 1, 1, 1, 1, 1};
const BySlot twice{100, 100, 80, 60, 40, 40}, once{100, 100, 80, 60, 40, 0},
    never{100, 100, 80, 60, 0, 0};

bool canAwaken(const Unit& hero) { return tables::hero->isCanAwaken(hero.getFirstTableID()) == 1; }
// It is the awakened form that awakens again.
bool canAwakeTwice(const Unit& hero) {
  return tables::hero->isCanAwakeTwice(tables::hero->afterAwaken(hero.getFirstTableID())) == 1;
}

// Skill levels, capped for exams below the top level.
BySlot capped(BySlot skills, int level) {
  constexpr int reductions[] = {0, 0, 20, 40, 60, 60};
  if (level >= exams::topLevel) return skills;
  for (size_t slot = 0; slot < skills.size(); ++slot) {
    skills[slot] = std::max(std::min(skills[slot], level - reductions[slot]), 0);
  }
  return skills;
}

const std::vector<Row> rowsWithoutLevel = {
    {canAwakeTwice, twice, allGear}, {canAwaken, once, allGear}, {{}, never, withoutAwakening}};

std::vector<Row> rowsAt(int level) {
  std::vector<Row> rows;
  if (level >= 100) rows.push_back({canAwakeTwice, capped(twice, level), allGear});
  if (level >= 90) rows.push_back({canAwaken, capped(once, level), allGear});
  rows.push_back({[](const Unit& hero) { return hero.isHaveAwakenItem(); }, capped(never, level),
                  withoutAwakening});
  rows.push_back({{}, capped(never, level), allGear});
  return rows;
}

int itemOf(const char* key) { return tables::misc->getValue(key).toInt(); }
bool holds(int item) { return itemCount(item) > 0; }

}  // namespace

Tutor::Tutor() : EventModel(Activities::Tutor) {}

void Tutor::loadInfo(Done done) { load(done.onlyOk()); }

void Tutor::tutorEndCampaign(Value told, Done done) {
  const int campaign = told["campaign_id"].toInt();
  ask(mid::TUTOR_END_CAMPAIGN, told.set("mode", mode_))
      .onOk([this, campaign](const Value& reply) { keepExam(campaign, reply["campaign_info"]); })
      .then(std::move(done));
}

void Tutor::tutorResetHero(int campaign, Done done) {
  ask(mid::TUTOR_RESET_HERO, {{"campaign_id", campaign}, {"mode", mode_}})
      .onOk([this, campaign](const Value& reply) { keepExam(campaign, reply["campaign_info"]); })
      .then(std::move(done));
}

void Tutor::keepExam(int campaign, Value exam) {
  if (!exam.isRecord()) return;
  exam.set("campaign_id", campaign);
  change(
      [&](Value& details) { details.edit("campaign_infos").set(std::to_string(campaign), exam); });
}

// -- Who can sit in an exam

Tutor::Form Tutor::getAwakenTableID(int tableID, std::optional<int> level) {
  const HeroTable& heroes = *tables::hero;
  if (heroes.isCanAwaken(tableID) > 0 && level.value_or(90) >= 90) {
    tableID = heroes.afterAwaken(tableID);
  }
  const bool isTwice = heroes.isCanAwakeTwice(tableID) > 0 && level.value_or(100) >= 100;
  return {tableID, isTwice ? AwakeTwiceStage::COMPLETE : AwakeTwiceStage::UNSTART};
}

// The player's own hero keeps whatever the exam's standard strength doesn't set.
Ref<Hero> Tutor::heroOf(int tableID, std::optional<int> level) const {
  const Form form = getAwakenTableID(tableID, level);
  const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(tableID);
  const Ref<Hero> hero = own ? Hero::from(own->toParams().set("table_id", form.tableID))
                             : Hero::fromTable(form.tableID);
  // A team tells its members apart by their numbers.
  hero->setHeroID(tableID);
  hero->setAwakeTwiceStage(form.stage);
  return hero;
}

Tutor::Heroes Tutor::getHeros(int campaign, std::optional<int> level) const {
  Heroes heroes;
  for (const auto& [id, uses] : campaignInfo(campaign)["rent_heroes"].fields()) {
    heroes.push_back(heroOf(Value(id).toInt(), level));
    heroes.back()->notes.set("useTime", uses);
  }
  if (level) {
    formatRentHeros(heroes, *level);
  } else {
    formatNewHeros(heroes);
  }
  return heroes;
}

Tutor::Heroes Tutor::getRentHeros(const Value& records, int level) const {
  Heroes heroes;
  for (const Value& record : records) {
    heroes.push_back(heroOf(record["hero_id"].toInt(), level));
    heroes.back()->notes.set("can_rent", true).set("tutorInfo", record);
  }
  formatRentHeros(heroes, level);
  return heroes;
}

void Tutor::formatNewHeros(const Heroes& heroes) const {
  HeroStandard standard{.rows = rowsWithoutLevel};
  for (const Ref<Hero>& hero : heroes) {
    const bool isSpecial = tables::hero->isSX(hero->getFirstTableID());
    standard.star = holds(isSpecial ? seniorBook() : book()) ? 5 : 3;
    standard.apply(*hero);
  }
}

void Tutor::formatRentHeros(const Heroes& heroes, int level) const {
  HeroStandard standard{.rows = rowsAt(level),
                        .level = level,
                        .color = tables::activityTutorPartnerCost->rowFor(level)};
  for (const Ref<Hero>& hero : heroes) {
    const bool isSpecial = tables::hero->isSX(hero->getFirstTableID());
    standard.star = holds(seniorBook()) || (!isSpecial && holds(book())) ? 5 : 3;
    standard.apply(*hero);
  }
}

// -- The books

int Tutor::book() { return itemOf("activity_tutor_book_item"); }
int Tutor::seniorBook() { return itemOf("activity_tutor_senior_book_item"); }

void Tutor::updateIcon(Sprite& icon) {
  if (holds(seniorBook())) {
    icon.setPicture("windows/tutor/book1.png");
  } else if (holds(book())) {
    icon.setPicture("windows/tutor/book2.png");
  } else {
    return GrayNode(icon);
  }
  unGrayNode(icon);
}

}  // namespace vyn
