#include "base/pictures/effect.h"
#include "base/time/calendar.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_view.h"
#include "game/home/restore.h"
#include "game/tasks/rank_list/rank_list.h"
#include "names/GuildWarStep.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

// The map of the war, and the way to everything else about it. It keeps nothing of the war: each
// second it shows the model again, and has it loaded again when a step has run out.
class GuildWarWindow : public BaseWindow {
  static constexpr int paths = 3, expiryGrace = 6, ticksBetweenLoads = 60;
  static constexpr const char* colours[] = {"blue", "red"};

  // What a step shows.
  struct Display {
    const char *headline = "NOT_IN_ENROLL", *until = "TILL_ENROLL_TIME";
    std::optional<int64_t> target;
    bool isDuel = true;
    enum { None, Troop, Fights } teamButton = None;
    enum { Hidden, AtHome, Walking, Met } flags = Hidden;
    bool showsFights = false;
  };

 public:
  void willOpen(const Value&) override {
    closeOnGuildLoss(*this);
    addEffects();
    every(1, [this] { showState(); });
    checkUpdateForce();
    layout();
  }

 private:
  // -- The map

  void addEffects() {
    auto play = [this](const std::string& place, const char* effect, float scale = 1) {
      const Ref<SpineEffect> made =
          createEffect("skeletons/ui_effect/" + std::string(effect), std::abs(scale));
      if (!made) return;
      if (scale < 0) made->setScaleX(-made->scaleX());
      node(place)->addChild(made);
      made->play({}, true);
    };
    play("lights", "guild_battle/guild_battle1");
    play("mist", "guild_battle/guild_battle2");
    for (int path = 1; path <= paths; ++path) {
      play(nameOf("blue", "pole", path), "qizhi/qizi2_2");
      play(nameOf("red", "pole", path), "qizhi/qizi2_1", -1);
      play(nameOf("fight", "sign", path), "qizhi/battle", 0.7f);
    }
  }

  static std::string nameOf(std::string_view owner, const char* thing, int number) {
    return std::string(owner) + "_" + thing + "_" + std::to_string(number);
  }
  Point spot(std::string_view colour, const char* thing, int path) const {
    return node(nameOf(colour, thing, path))->position();
  }
  void showAll(std::string_view owner, const char* thing, bool isShown) {
    for (int path = 1; path <= paths; ++path) node(nameOf(owner, thing, path))->setVisible(isShown);
  }
  std::string otherSide() const { return side_ == "blue" ? "red" : "blue"; }

  Display display() const {
    const std::optional<int64_t> end = war_.warEndTime;
    if (war_.step() == GuildWarStep::ENROLL) {
      return withLastPairing({"IS_ENROLLING", "TILL_ENROLL_OVER", end});
    }
    if (!war_.isEnrolled()) return withLastPairing({.target = war_.warNextStartTime});
    switch (war_.step()) {
      case GuildWarStep::MATCH:
        return {"STATE_MATCHING", "STATE_MATCH", end, false};
      case GuildWarStep::PREPARE:
        return {"STATE_PREPARING", "STATE_PREPARE", end, true, Display::Troop, Display::AtHome};
      case GuildWarStep::WALK:
        return {"STATE_WALKING", "STATE_WALK", end, true, Display::None, Display::Walking};
      case GuildWarStep::FIGHT:
        return {"STATE_FIGHTING", "STATE_FIGHT", end, true, Display::Fights, Display::Met, true};
      case GuildWarStep::ACCOUNT:
        return {"STATE_ACCOUNT", "STATE_ACCOUNT", end, true, Display::Fights, Display::Met};
    }
    return {.target = end};
  }

  // Between two wars the map shows how the last one ended.
  Display withLastPairing(Display shown) const {
    const bool hasResult = war_.guildWarWin && (war_.guildWarWin != -1 || war_.warEnemy);
    shown.isDuel = hasResult || (war_.warEnemy && war_.warEnemy->guildId == 0);
    if (shown.isDuel) {
      shown.teamButton = Display::Fights;
      shown.flags = Display::Met;
    }
    return shown;
  }

  void showState() override {
    const int64_t now = serverTime().getServerTime();
    const Display shown = display();
    setTexts({{"date", tr("TEAM_DATA_DATE", date("%m", now), date("%d", now)) + date("%H:%M", now)},
              {"headline", tr(shown.headline)},
              {"until", tr(shown.until)},
              {"time", shown.target ? warCountdown(*shown.target) : ""}});
    setShown({{"team_btn", shown.teamButton != Display::None},
              {"team_words", shown.teamButton == Display::Troop},
              {"self_state", shown.teamButton == Display::Fights},
              {"enroll_mark", war_.canEnrol()}});
    side_ = shown.isDuel ? ownColour() : "blue";
    showFlags(shown, now);
    showEmblems(shown.isDuel);
    showStars(side_, war_.guildWarStar);
    showStars(otherSide(), war_.guildWarStarEn);
    reloadIfExpired(shown.target && *shown.target + expiryGrace < now);
    war_.markSeen();
    const bool isPreparing = war_.step() == GuildWarStep::PREPARE;
    if (std::exchange(wasPreparing_, isPreparing) && !isPreparing) endPreparation();
  }

  // The teams can't be changed any more.
  static void endPreparation() {
    for (const char* name : {"guild_war_path", "guild_war_troop"}) {
      const Ref<BaseWindow> window = WindowManager::get().getWindow(name);
      if (!window) continue;
      closeWithAllAbove(*window);
      return toast(tr("GUILD_WAR_HAVE_SET_OUT"));
    }
  }

  void showFlags(const Display& shown, int64_t now) {
    const bool isDecided =
        shown.flags == Display::Met && war_.guildWarWin && war_.step() != GuildWarStep::WALK;
    const std::string winner = war_.guildWarWin == 1 ? ownColour() : enemyColour();
    showAll("fight", "mark", shown.showsFights && !isDecided);
    for (const char* colour : colours) {
      const bool holdsTheField = war_.guildWarWin != -1 && colour == winner;
      showAll(colour, "flag", isDecided ? holdsTheField : shown.flags != Display::Hidden);
    }

    if (isDecided) {
      for (int path = 1; path <= paths; ++path) {
        node(nameOf(winner, "flag", path))
            ->setPosition(spot(winner == "blue" ? "red" : "blue", "start", path));
      }
    } else if (shown.flags == Display::Walking) {
      const int64_t start = war_.warStartTime.value_or(now);
      updateFlagPos(war_.warEndTime.value_or(start) - start, now - start);
    } else {
      updateFlagPos(100, shown.flags == Display::Met ? 93 : 0);
    }

    const bool awaitsResult =
        shown.flags == Display::Met && !isDecided && war_.step() == GuildWarStep::FIGHT;
    if (awaitsResult && ++fightTicks_ == ticksBetweenLoads) {
      fightTicks_ = 0;
      war_.loadGuildWarInfo();
    }
  }

  void updateFlagPos(int64_t total, int64_t elapsed) {
    const float share = total > 0 ? static_cast<float>(elapsed) / static_cast<float>(total) : 1;
    for (const char* colour : colours) {
      for (int path = 1; path <= paths; ++path) {
        node(nameOf(colour, "flag", path))->setPosition(pointOnPath(colour, path, share));
      }
    }
  }

  Point pointOnPath(const char* colour, int path, float share) const {
    auto between = [](Point from, Point to, float part) { return from + (to - from) * part; };
    auto distance = [](Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); };
    const Point start = spot(colour, "start", path), meeting = spot("fight", "mark", path);
    const Ref<Node> bend = nodeByName(nameOf(colour, "turn", path));
    if (!bend) return between(start, meeting, share);
    const Point turn = bend->position();
    const float first = distance(start, turn), second = distance(turn, meeting);
    const float walked = (first + second) * share;
    return walked < first ? between(start, turn, walked / first)
                          : between(turn, meeting, (walked - first) / second);
  }

  void showEmblems(bool isDuel) {
    setShown({{"red_emblem", isDuel}});
    showEmblem(side_, model<SelfGuild>().guild_icon);
    std::optional<std::string> enemy;
    if (isDuel && war_.warEnemy) {
      enemy = war_.warEnemy->icon.empty() ? standInIcon() : war_.warEnemy->icon;
    }
    showEmblem(otherSide(), enemy);
    setTexts({{side_ + "_name", model<SelfGuild>().guild_name},
              {otherSide() + "_name", enemy ? enemyName() : ""}});
  }

  void showEmblem(const std::string& colour, const std::optional<std::string>& icon) {
    if (std::exchange(emblems_[colour], icon) == icon) return;
    const Ref<Node> place = node(colour + "_emblem");
    place->removeAllChildren();
    if (icon) showGuildIcon(*place, *icon);
  }

  void showStars(const std::string& colour, int count) {
    for (int star : {1, 2}) node(nameOf(colour, "star", star))->setVisible(count >= star);
  }

  // At once, and then once a minute for as long as the server sends an end that has passed.
  void reloadIfExpired(bool isExpired) {
    if (!isExpired) {
      expiredTicks_ = 0;
    } else if (expiredTicks_++ % ticksBetweenLoads == 0) {
      war_.loadGuildWarInfo();
    }
  }

  // Once in a run; later changes of a team bring its power along.
  void checkUpdateForce() {
    if (war_.hasUpdatedForce) return;
    Value params;
    for (const auto& [id, team] : war_.troopInfo) {
      const int64_t power = WarTeam(team.formation, team.petId).power();
      if (power <= 0) continue;
      params.edit("team_ids").add(id);
      params.edit("forces").add(power);
    }
    if (params) {
      war_.guildWarUpdateForce(params);
    } else {
      war_.hasUpdatedForce = true;
    }
  }

  // -- The controls

  void layout() {
    onTap("exchange_btn", [] { openFeature("shop", {{"shop_type", ShopType::HONOR}}); });
    onTap("schedule_btn", [this] {
      if (!war_.isInWar) return toastNoWar();
      // An enrolment costs activity, and the members have earned some since the guild was loaded.
      model<SelfGuild>().loadSelfGuild(
          ifOk([this] { war_.loadGuildWarInfo(thenOpen("guild_war_schedule")); }));
    });
    onTap("rank_btn", [this] {
      if (!war_.isInWar) return toastNoWar();
      openWindow("new_rank_list",
                 {{"rankData", model<RankList>().getRankData({12001, 12002, 13001, 14001})}});
    });
    onTap("team_btn", [this] { openTeams(); });
    for (const std::string colour : colours) {
      onTap(colour + "_emblem", [this, colour] {
        if (colour == side_) return openWindow("guild_war_self_msg");
        openEnemyCard();
      });
      for (int path = 1; path <= paths; ++path) {
        onTap(nameOf(colour, "flag", path), [this, colour, path] { openPath(colour, path); },
              {.sound = "none"});
      }
    }
  }

  // A reply may come while the map is closing because the player was thrown out.
  void openOverMap(const char* window, const Value& params) {
    if (WindowManager::isReady(*this)) openWindow(window, params);
  }
  Done thenOpen(const char* window, const Value& params = {}) {
    return ifOk([this, window, params] { openOverMap(window, params); });
  }

  static void toastNoWar() { toast(tr("GUILD_WAR_IS_NONE")); }

  // Buttons and flags lead to what the map shows: to the last war while the guild isn't in this
  // one.
  void openTeams() {
    if (display().teamButton == Display::Troop) return openWindow("guild_war_troop");
    war_.loadFighters(thenOpen("guild_war_personal_state"));
  }

  void openEnemyCard() {
    constexpr int standInID = 911;
    if (!war_.warEnemy) return;
    GuildWar::Enemy enemy = *war_.warEnemy;
    if (enemy.guildId == 0) {
      enemy = {standInID,     standInName(),
               standInIcon(), tr("TEAM_JOIN_ITEM_DEFAULT_DES"),
               standInName(), 1};
    }
    openWindow("team_icon", {{"guild_id", enemy.guildId},
                             {"member_nums", enemy.memberNum},
                             {"guild_des", enemy.des},
                             {"guild_name", enemy.name},
                             {"guild_leader_name", enemy.leaderName},
                             {"guild_icon", enemy.icon}});
  }

  void openPath(const std::string& colour, int path) {
    if (display().flags == Display::Met) return openFights(colour, path);
    const bool isWalking = war_.step() == GuildWarStep::WALK;
    if (colour != side_ || (!isWalking && war_.step() != GuildWarStep::PREPARE)) return;
    playButtonSound();
    Value params{{"path", path}};
    if (isWalking) params.set("isWalking", true);
    war_.guildWarLoadPath({{"path", path}}, thenOpen("guild_war_path", params));
  }

  // Flags that have met stand side by side, and one finger must not load for both.
  void openFights(const std::string& colour, int path) {
    if (!loadingFor_.empty() && loadingFor_ != colour) return;
    loadingFor_ = colour;
    auto open = [this, path] {
      loadingFor_.clear();
      playButtonSound();
      openOverMap("guild_war_path_state", {{"path", path}});
    };
    war_.guildWarFightListUpdate({{"path", path}}, ifOk(open, [this] { loadingFor_.clear(); }));
  }

  GuildWar& war_ = model<GuildWar>();
  std::string side_ = "blue";  // of the guild's own emblem, which is blue while it stands alone
  std::map<std::string, std::optional<std::string>> emblems_;  // as drawn, by colour
  std::string loadingFor_;                                     // the colour of the tapped flag
  int expiredTicks_ = 0, fightTicks_ = 0;
  bool wasPreparing_ = false;
};

WINDOW(GuildWarWindow)

const Registered<Feature> warFeature{
    {.name = "guild_war",
     .refusal = guildRefusal,
     .load = [](Done done) { model<GuildWar>().loadGuildWarInfo(done); },
     .open =
         [](const Value&, const Value&) {
           if (guildRefusal().empty()) openWindow("guild_war");  // still, after the reply
         }}};
const Registered<GuildButton> warButton{{.id = "guild_war",
                                         .order = 20,
                                         .text = "GUILD_WAR_TITLE",
                                         .picture = "images/icon/function/guild_war.png",
                                         .hasNews = [] { return model<GuildWar>().hasNews(); }}};
const Registered<ReopenAfterBattle> warAfterReplay{
    {.names = {"guild_war", "guild_war_path_state"},
     .fits = [](const SuspendedWindow&) { return model<SelfGuild>().guild_id != 0; }}};

}  // namespace
}  // namespace vyn
