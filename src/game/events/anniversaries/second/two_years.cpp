#include "game/events/anniversaries/second/two_years.h"

#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/award_list.h"
#include "game/home/restore.h"
#include "game/state/backpack/item_count.h"
#include "names/Activities.h"

namespace vyn {

MODEL(TwoYears)

namespace {

AwardSteps starGifts(const ActivityFacts& facts) {
  const TwoYearsCampaignAwardTable& table = *tables::twoYearsCampaignAward;
  AwardSteps steps;
  for (int level : table.ids()) {
    steps.push_back({.id = level,
                     .shop = "two_years_stars",
                     .text = tr("TWO_YEARS_STARS_NEEDED", table.star(level)),
                     .gifts = {table.reward(level)},
                     .progress = facts["base_info"]["stars"],
                     .target = table.star(level),
                     .counter = "star_awards." + std::to_string(level)});
  }
  return steps;
}

void loadRoad(Done done) { model<TwoYears>().loadInfo(std::move(done)); }

const Registered<Feature> road{{.name = "two_years_main", .load = loadRoad}};

const Registered<Activity> oldFriendsRoad{{.id = Activities::TwoYears,
                                           .steps = starGifts,
                                           .entries = {{.text = "TWO_YEARS_ENTER",
                                                        .feature = "two_years_main",
                                                        .hasNews = hasNewsIn<TwoYears>}},
                                           .status = [](const Value& details) {
                                             return statusText("TWO_YEARS_STARS",
                                                               details["base_info"]["stars"]);
                                           }}};

const Registered<ReopenAfterBattle> backOnTheRoad{{.names = {"two_years_main"}, .load = loadRoad}};

// What a souvenir changes: what its guest still wants, who comes along, or how many a friend got.
void applyGift(Value& details, const Value& params, const Value& reply) {
  if (const Value& guest = reply["hero_info"]) {
    Value& guests = details.edit("uninvited_list");
    const auto known =
        std::ranges::find(guests, guest["table_id"],
                          [](const Value& one) -> const Value& { return one["table_id"]; });
    if (known != guests.end()) guests.edit(static_cast<size_t>(known - guests.begin())) = guest;
  } else if (const Value& lists = reply["hero_list"]) {
    for (const char* list : {"invited_list", "uninvited_list"}) {
      if (lists.has(list)) details.set(list, lists[list]);
    }
  } else if (params.has("player_id")) {
    addToField(details, "given." + params["player_id"].text(), 1);
  }
}

// The record in the form that a fight takes, with `health`.
Value woundsOf(const Value& record) { return Value(record).set("health", 1); }

}  // namespace

TwoYears::TwoYears() : EventModel(Activities::TwoYears) {}

EventNews TwoYears::news() const {
  const TwoYearsMissionTable& missions = *tables::twoYearsMission;
  const auto canJoin = [&missions](const Value& guest) {
    const int mission = guest["mission_info"]["id"].toInt();
    return itemCount(missions.item(mission)) >= missions.num(mission);
  };
  const bool isFighting = !hasAllStars();
  return {{"guests_mark", isFighting && std::ranges::any_of(uninvitedList(), canJoin)},
          {"refresh_mark", isFighting && priceOfRefresh() == 0 &&
                               std::ranges::any_of(invitedList(), friendsRoad::hasFallen)},
          {"stars_mark", hasReadyStep(stepsOf(activity, "two_years_stars"))}};
}

bool TwoYears::hasAllStars() const {
  return std::ranges::all_of(tables::twoYearsCampaign->ids(),
                             [this](int stage) { return starsOf(stage) == 3; });
}

int TwoYears::priceOfRefresh() const {
  const Value& free = baseInfo()["refresh_time"];
  const bool isFree = !free.isNothing() && free.integer() <= serverTime().getServerTime();
  return isFree ? 0 : tables::misc->twoYearsRefreshCost;
}

void TwoYears::getAnniFightHeroList(Done done) {
  ask(mid::GET_ANNI_FIGHT_HERO_LIST).onOk(keeps("uninvited_list")).then(done.onlyOk());
}

void TwoYears::getFriendLimit(Done done) {
  ask(mid::GIVE_FRIEND_LIMIT).onOk(keeps("given")).then(done.onlyOk());
}

void TwoYears::getAnniFightStarAward(int level, Done done) {
  ask(mid::GET_ANNI_FIGHT_STAR_AWARD, {{"lv", level}})
      .grant("awards")
      .onOk(claims(level))
      .onOk(keeps("base_info"))
      .then(done.onlyOk());
}

void TwoYears::getPreFightDetails(int stage, Done done) {
  ask(mid::GET_FIGHT_MONSTER_DETAILS, {{"campaign_id", stage}})
      .onOk([this](const Value& reply) { monsterInfos = reply["monster_infos"]; })
      .then(done.onlyOk());
}

void TwoYears::anniStartFight(const Value& params, Done done) {
  ask(mid::ANNI_START_FIGHT, params).grant("twoYearsAwards", Show::ByCaller).then(std::move(done));
}

void TwoYears::giveAnniMissionItem(const Value& params, Done done) {
  ask(mid::GIVE_ANNI_MISSION_ITEM, params)
      .spend(params["item_id"].toInt(), params["item_num"].integer())
      .grant("awards")
      .onOk([this, params](const Value& reply) {
        change([&](Value& details) { applyGift(details, params, reply); });
      })
      .then(done.onlyOk());
}

// The fallen leave, unless the reply says who is invited now.
void TwoYears::anniRefreshHeroes(Done done) {
  ask(mid::ANNI_REFRESH_HEROES)
      .onOk(keeps("base_info"))
      .onOk([this](const Value& reply) {
        change([&reply](Value& details) {
          const Value& lists = reply["hero_list"];
          Value invited = lists["invited_list"];
          if (invited.isNothing()) {
            invited = Value::list();
            for (const Value& one : details["invited_list"]) {
              if (!friendsRoad::hasFallen(one)) invited.add(one);
            }
          }
          details.set("invited_list", invited).set("uninvited_list", lists["uninvited_list"]);
        });
      })
      .then(done.onlyOk());
}

std::vector<Ref<Hero>> TwoYears::getFightHeroes() const {
  std::vector<Ref<Hero>> heroes;
  for (const Value& record : invitedList()) {
    heroes.push_back(friendsRoad::friendOf(record["table_id"].toInt()));
  }
  return heroes;
}

Value TwoYears::getHeroStatus() const {
  Value status{{"self_list", Value::record()}, {"rent_list", Value::record()}};
  for (const Value& record : invitedList()) {
    status.edit("self_list").set(record["table_id"].text(), woundsOf(record));
  }
  return status;
}

TwoYears::Enemies TwoYears::initEnemies(const Value& records) {
  constexpr int pet = 4;
  Enemies enemies;
  for (const Value& record : records) {
    const int monster = record["monster_id"].toInt();
    const Ref<Hero> hero = Hero::fromTable(monster);
    if (tables::hero->summonType(monster) == pet) {
      enemies.pet = Pet::from(hero->toParams());
    } else {
      hero->notes.set("healthStatus", woundsOf(record));
      enemies.heroes.push_back(hero);
    }
  }
  return enemies;
}

}  // namespace vyn
