#include "game/arenas/champions/league_window.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "game/arenas/champions/league_widgets.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/records/fight_reports.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/shops/shop/shop.h"
#include "game/ui/window.h"
#include "names/RuleStyle.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {

WINDOW(ChampionsLeagueWinodw)

namespace {

void loadLeague(Done done) { model<ChampionsLeague>().loadInfo(done); }

const Registered<Feature> wayToLeague{
    {.name = "champions_league",
     .function = ChampionsLeague::function,
     .load = loadLeague,
     .open = [](const Value&, const Value& reply) { openWindow("champions_league", reply); }}};
const Registered<HomeButton> leagueButton{
    {.id = "champions_league",
     .place = "arena",
     .order = 30,
     .text = "CHAMPIONS_LEAGUE_TITLE",
     .picture = "windows/champions_league/group3.png",
     .function = ChampionsLeague::function,
     .hasNews = [] { return model<FightReports>().championsRedMarkEnable; }}};
const Registered<ReopenAfterBattle> leagueAfterBattle{
    {.names = {"champions_league"},
     .load = loadLeague,
     .open = [](const SuspendedWindow& window, const Value& reply) {
       openWindow(window.name, reply);
     }}};

}  // namespace

void ChampionsLeagueWinodw::willOpen(const Value& params) {
  addTopSidebar(*this, {.onRule = [this] { openRules(); }, .money = {cubeSlot()}});
  setShown({{"red_point", model<FightReports>().championsRedMarkEnable}});
  listen(event::CHAMPIONS_DEFENSE_UPDATE, *this,
         [this](const Event& event) { saveDefense(event.params()); });
  listen(event::CHAMPIONS_ECONOMY_AFTER, *this,
         [this](const Event&) { node<CurrencyBar>("eco_sidebar")->update(); });
  listen(event::CHAMPIONS_CHECK_REDMARK, *this, [this](const Event&) {
    setShown({{"red_point", true}});
    loadState(ifOk([this] { showStateSoon(); }));
  });

  addButtons();
  seasonPlace_ = node("season")->position();
  showStage(params);
  every(1, [this] { tick(); });
}

// The days of rest, or a season.
void ChampionsLeagueWinodw::showStage(const Value& reply) {
  info_ = LeagueInfo(reply);
  stage_ = reply["stage"].toInt();
  group_ = leagueGroupOf(selfPlayer().lev);
  clockShift_ = info_.serverTime - serverTime().getServerTime();
  const Point inPlaceOfStanding{0, 116};
  node("season")->setPosition(isFightStage() ? seasonPlace_ : inPlaceOfStanding);
  setShown({{"bg_hero", !isFightStage()},
            {"standing", isFightStage()},
            {"list_rank", isFightStage()},
            {"first_win", isFightStage()}});
  showParty();
  showHeader();
  initDefenceTeam();
  if (!isFightStage()) return;
  showStanding();
  enemies_.show(info_, group_, leagueTime());
  enemies_.scrollToOwnRow();
  protection_ = Protection(info_.lastAttacked, info_.serverTime);
  box_.show(info_);
}

void ChampionsLeagueWinodw::didOpen(const Value&) {
  hasOpened_ = true;
  offerSwitch();
  if (isFightStage()) celebrateClimb();
}

void ChampionsLeagueWinodw::offerSwitch() {
  if (league_.isChangeGroup) openWindow("champions_switch");
}

void ChampionsLeagueWinodw::celebrateClimb() {
  if (std::exchange(league_.oldRank, info_.rank) > info_.rank) myRankEffect();
}

// The window makes its entrance with the state from its params. Only later ones are loaded.
void ChampionsLeagueWinodw::loadState(Done loaded) {
  if (!hasOpened_) return loaded();
  league_.loadInfo(loaded.after(*this, [this](const Value& reply) {
    if (reply["stage"].toInt() != stage_) {
      showStage(reply);
      return offerSwitch();
    }
    info_ = LeagueInfo(reply);
    protection_ = Protection(info_.lastAttacked, info_.serverTime);
  }));
}

void ChampionsLeagueWinodw::showState() {
  if (!hasOpened_ || !isFightStage()) return;
  enemies_.show(info_, group_, leagueTime());
  showHeader();
  showStanding();
  box_.show(info_);
  celebrateClimb();
}

void ChampionsLeagueWinodw::reloadIfOpen() {
  withWindow("champions_league", [](BaseWindow& window) {
    window.loadState(window.ifOk([&window] { window.showState(); }));
  });
}

// -- The standing

void ChampionsLeagueWinodw::showHeader() {
  setTexts({{"num_win_rate", info_.winRate()}, {"num_wins", info_.winFight}});
  setShown({{"icon_group", group_ > 0}});
  if (group_ == 0) return;
  const std::string number = std::to_string(group_);
  picture("icon_group")->setPicture(leaguePicture("group" + number));
  setTexts({{"txt_group", tr("PLAYER_LEV") + tr("CHAMPIONS_LEAGUE_RANK_" + number)}});
}

void ChampionsLeagueWinodw::showStanding() {
  setTexts({{"num_my_score", info_.point}});
  const int rank = info_.rank;
  node("my_rank")->removeAllChildren();
  node("my_rank")
      ->add(rankDigits(rank, "r_", 8))
      .setScale(rank < 10     ? 1
                : rank < 100  ? 0.86f
                : rank < 1000 ? 0.72f
                              : 0.58f);
  // A better rank makes its entrance once the window stands.
  setShown({{"my_rank", league_.oldRank <= rank}});
}

// The number trembles aside, leaps to its place and lights up there.
void ChampionsLeagueWinodw::myRankEffect() {
  constexpr double beat = 0.06;
  constexpr Point aside{72, -120}, stepBack{-18, 30};
  Node& rank = *node("my_rank");
  const Point place = rank.position();
  const auto leap = [](float turn, float scale, Point way) {
    return together(rotateBy(beat, turn), scaleTo(beat, scale), moveBy(beat, way));
  };
  const auto lightUp = [&rank, place] {
    const Ref<SpineEffect> light = addLeagueEffect(*rank.parent(), "paimingtisheng", place, 2);
    if (light) light->play([&light = *light] { light.setVisible(false); });
  };
  rank.setVisible(true);
  rank.setPosition(place + aside);
  rank.setScale(1.38f);
  rank.run(sequence(repeat(2, sequence(moveBy(beat, {2, 0}), moveBy(beat, {-2, 0}))), delay(beat),
                    leap(5, 1.43f, {}), leap(5, 1.52f, stepBack), leap(-5, 1.15f, stepBack),
                    leap(-5, 1.05f, stepBack), leap(-5, 0.9f, stepBack), call(lightUp),
                    together(rotateTo(0.1, 0), scaleTo(0.1, 1)), scaleTo(beat, 1.05f),
                    scaleTo(beat, 0.95f), scaleTo(beat, 1)));
}

// -- The buttons

std::function<void()> ChampionsLeagueWinodw::ifFightStage(std::function<void()> action) const {
  return [this, action = std::move(action)] {
    if (isFightStage()) return action();
    toast(tr("CROSS_ARENA_REST"));
  };
}

void ChampionsLeagueWinodw::addButtons() {
  const TapOptions releaseAnywhere{.mustEndInside = false};
  onTap("btn_record", ifFightStage([this] { openRecords(); }), releaseAnywhere);
  onTap("btn_change", ifFightStage([this] { openShop(); }), releaseAnywhere);
  onTap(
      "btn_honor", [this] { openHonors(); }, releaseAnywhere);
}

void ChampionsLeagueWinodw::openShop() {
  model<Shop>().loadShopList({}, always([this] {
                               openWindow("champions_shop", {{"shop_type", ShopType::CHAMPIONS}});
                             }));
}

void ChampionsLeagueWinodw::openHonors() {
  league_.getHonorRankInfo(
      ifOk([this](const Value& reply) { openWindow("champions_honor_rank", reply); }));
}

void ChampionsLeagueWinodw::openRecords() {
  league_.getRecord(ifOk([this](const Value& reply) {
    setShown({{"red_point", false}});
    model<FightReports>().championsRedMarkEnable = false;
    dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
    openWindow("champions_record", {{"records", reply}});
  }));
}

void ChampionsLeagueWinodw::openRules() {
  Value params{
      {"group", info_.awardGroup}, {"rank", info_.awardRank}, {"style", RuleStyle::YELLOW}};
  if (!isFightStage()) {
    params = Value{{"stage", stage_}}.set("group", group_ > 0 ? Value(group_) : Value());
  }
  openWindow("champions_rule", params);
}

// -- The defence

void ChampionsLeagueWinodw::initDefenceTeam() {
  constexpr float step = 132;
  SelfPlayer& self = selfPlayer();
  Node& row = *node("pos_team");
  row.removeAllChildren();
  for (size_t place = 0; place <= MAX_TEAM_MEMBER_NUM; ++place) {
    const Ref<Pet> pet = place == 0 ? self.getPetByID(info_.defensePet) : Ref<Pet>();
    const Ref<Hero> hero = self.getHeroByID(nth(info_.defenseHeroes, static_cast<int>(place)));
    Node& card = row.add(makeDefenseCard(place, hero, pet));
    card.setPosition((static_cast<float>(place) + 0.5f) * step, middleOf(row).y);
    onTap(card, ifFightStage([this] { editDefense(); }), {.scale = PressScale::times(0.95f)});
  }
}

void ChampionsLeagueWinodw::editDefense() {
  Value params{{"type", SelectTeamType::CHAMPIONS_DEFENSE},
               {"selected", info_.defenseHeroes},
               {"preHeros", Value::list()}};
  for (int id : info_.defenseHeroes) {
    if (const Ref<Hero> hero = selfPlayer().getHeroByID(id)) params.edit("preHeros").add(hero);
  }
  if (const Ref<Pet> pet = selfPlayer().getPetByID(info_.defensePet)) {
    params.set("prePet", Value::list().add(pet)).set("petSelect", Value::list().add(pet));
  }
  openWindow("champions_select_team", params);
}

void ChampionsLeagueWinodw::saveDefense(const Value& params) {
  if (!params.has("defenseHeroes")) return;
  info_.defenseHeroes = defenseIDs(params["defenseHeroes"]);
  info_.defensePet = params["pet_id"].integer();
  league_.setDefense(params);
  initDefenceTeam();
}

// -- The clocks

int64_t ChampionsLeagueWinodw::leagueTime() const {
  return serverTime().getServerTime() + clockShift_;
}

void ChampionsLeagueWinodw::tick() {
  showParty();
  protection_.tick(isParty_);
  setShown({{"txt_myprotect", protection_.isOn()}});
  setTexts({{"txt_myprotect", tr("CHAMPIONS_LEAGUE_PROTECT_TIME") + protection_.text()}});
  enemies_.tick(isParty_);
}

void ChampionsLeagueWinodw::showParty() {
  isParty_ = isPartyTime(leagueTime());
  setShown({{"party", isParty_ && isFightStage()}});
  if (!isParty_) {
    for (const Ref<SpineEffect>& effect : std::exchange(partyEffects_, {})) {
      effect->removeFromParent();
    }
  } else if (!std::exchange(hasHadParty_, true)) {
    const Node& rank = *node("my_rank");
    Node& page = *node("container");
    partyEffects_ = {addLeagueEffect(*rank.parent(), "kuangre", rank.position() - Point{15, 2}, 0),
                     addLeagueEffect(page, "huoxing", middleOf(page), -1)};
    std::erase(partyEffects_, Ref<SpineEffect>());
    for (const Ref<SpineEffect>& effect : partyEffects_) effect->play({}, true);
  }
}

}  // namespace vyn
