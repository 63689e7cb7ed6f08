#include "base/names/window_names.h"
#include "base/tables/misc.h"
#include "base/widgets/frames.h"
#include "base/windows/add_layout.h"
#include "game/arenas/arena/arena_reward.h"
#include "game/arenas/arena/challenge.h"
#include "game/arenas/common/rank_rule_window.h"
#include "game/social/chat/chat_window.h"
#include "game/state/hero/teams/saved_teams.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/PresetHeroType.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {
namespace {

// What both cards of an opponent show of their param `team`: name, level, avatar_id,
// avatar_frame_id, conquer_lev, conquer_loop_id, guild, rank, heroes, and the record of a pet.
class OpponentCard : public BaseWindow {
 protected:
  void showTeam(const Value& team, const PlayerAvatar& avatar, const TeamStrip& looks) {
    team_ = team;
    background()->touch().setSwallow(true);
    background()->touch().listen([this](Touch& touch) {
      if (touch.phase == Touch::Phase::Began) close();
    });
    setPlayerAvatar(*node("face"), avatar);
    const bool hasGuild = !team["guild"].text().empty();
    setShown({{"guild_title", hasGuild}, {"guild", hasGuild}});
    setTexts({{"name", team["name"].text()},
              {"guild", team["guild"].text()},
              {"rank_title", tr("RANKING") + tr("COLON")},
              {"rank", team["rank"].isNumber() ? num2ThousandsStr(team["rank"].integer()) : ""}});
    for (const Value& hero : team["heroes"]) heroes_.push_back(hero.as<Hero>());
    pet_ = opponentPet(team["pet"]);
    if (!heroes_.empty()) setTeam(*node("heroes"), heroes_, pet_, looks);
  }

  Value team_;
  std::vector<Ref<Hero>> heroes_;
  Ref<Pet> pet_;
};

// An opponent's card with `force` and `win`, whose team can be copied with the player's own heroes.
class ArenaTeamInfoWindow : public OpponentCard {
  void willOpen(const Value& params) override {
    node<DialogFrame>("background")->setRibbon(params["is_red"] ? "red" : "yellow");
    showTeam(params["team"], playerBadge(params["team"], true),
             {.petPlace = TeamStrip::PetPlace::NextToHeroes, .showLevel = true});
    setTexts({{"force", team_["force"]}, {"win", team_["win"]}});
    if (params.has("force_title")) setTexts({{"force_title", params["force_title"]}});
    setShown({{"win_title", team_.has("win")},
              {"team_title", !heroes_.empty()},
              {"copy_btn", !heroes_.empty()}});
    if (heroes_.empty()) dropTeamArea();
    for (size_t i = 0; i < heroes_.size(); ++i) addCaption(*heroes_[i], i);
    if (pet_ && !heroes_.empty()) addCaption(*pet_, heroes_.size());
    if (team_.has("player_id")) onTap("face", [this] { openPersonDisplayWindow(team_); });
    onTap("copy_btn", [this] { copyTeam(); });
  }

  void dropTeamArea() {
    constexpr float height = 250;
    const Size whole = background()->contentSize();
    background()->setContentSize({whole.width, whole.height - height});
    background()->setPosition(background()->position() + Point{0, height / 2});
    node("player")->setPosition(0, -height);
  }

  void addCaption(const Unit& member, size_t place) {
    BaseNode& caption = addLayout(*node("heroes"), "windows/arena/team_info_item");
    caption.setPosition(108.f * place, -30);
    writeNarrowName(*caption.label("member"), member.getName());
    caption.setShown({{"leader", static_cast<bool>(member.notes["isLeader"])}});
  }

  void copyTeam() {
    const int saved = static_cast<int>(model<SavedTeams>().getSaveTeams().size());
    if (saved >= SavedTeams::maxTeams(selfPlayer().vip)) {
      return toast(tr("PRESET_MEMBER_IS_MAX_NUM"));
    }
    Value params{{"type", SelectTeamType::HERO_PRESET},
                 {"presetHeroType", PresetHeroType::NEW_TEAM},
                 {"presetHeroIndex", saved}};
    for (const Ref<Hero>& hero : heroes_) {
      params.edit("selected").add(hero->getFirstTableID());
      if (Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(hero->getFirstTableID())) {
        params.edit("preHeros").add(own);
      }
    }
    if (Ref<Pet> own = pet_ ? selfPlayer().getPetIgnoreAwaken(pet_->getFirstTableID()) : nullptr) {
      params.edit("prePet").add(own);
    }
    vyn::openWindow(WindowName::SelectTeamWnd, params);
    close();
  }
};
WINDOW(ArenaTeamInfoWindow)

// The opponent of a record, on whom a lost defence can be avenged.
class ArenaRecordPlayerInfoWindow : public OpponentCard {
  static constexpr int rankTooLow = 3, rankTooHigh = 4;

  void willOpen(const Value& params) override {
    const bool hasPet = !params["team"]["pet"].empty();
    showTeam(params["team"], playerBadge(params["team"]),
             {.petPlace = hasPet ? TeamStrip::PetPlace::First : TeamStrip::PetPlace::None,
              .cell = hasPet ? 65.f : 80.f,
              .gap = 5,
              .isNew = false});
    const int refusal = team_["avenge_type"].toInt();
    const bool isOffered =
        team_["is_attack"].toInt() != 1 && team_["has_win"].toInt() != 1 &&
        (team_["can_avenge"].toInt() != 0 || refusal == rankTooLow || refusal == rankTooHigh);
    setShown({{"avenge_btn", isOffered}});
    if (!isOffered) node("chat_btn")->setPosition(node("chat_btn")->position() + Point{100, 0});
    const auto askForFight = [this, refusal] {
      if (refusal == rankTooLow) return toast(tr("ARENA_RECORD_RANK_TOO_LOW"));
      if (refusal == rankTooHigh) return toast(tr("ARENA_RECORD_RANK_TOO_HIGH"));
      playButtonSound();
      Ask(*this, mid::query_arena_formation, {{"other_player_id", playerID()}})
          .onOk([this](const Value& reply) { avenge(reply); });
    };
    onTap("avenge_btn", askForFight, {.sound = "none"});
    onTap("chat_btn", [this] { talk(); });
  }

  int64_t playerID() const { return playerIDInRegion(team_["table_id"]); }

  void avenge(const Value& formation) {
    const Arena& arena = model<Arena>();
    if (!mayChallenge(arena.leftTime, arena.cooldownLeft() > 0)) return;
    prepareChallenge(*this, 0, Value::record(),
                     OpponentTeam(formation, {.isRobot = isRobotID(formation["table_id"])}),
                     {{"is_avenge", 1}, {"fighterInfo", {{"enemy_id", team_["table_id"]}}}});
  }

  void talk() {
    vyn::openWindow("chat");
    withWindow<ChatWindow>("chat", [this](ChatWindow& chat) {
      chat.updatePersonLabel(team_["name"].text());
      chat.toPlayerID = playerID();
    });
    close();
  }
};
WINDOW(ArenaRecordPlayerInfoWindow)

// Takes rank and bestRank.
class ArenaRuleWindow : public RankRuleWindow {
  void layout(const Value& params) override {
    const int rank = params["rank"].toInt();
    const Bands& bands = tables::arenaReward->bands;
    setTitle(tr("ARENA_RULE_WINDOW_TITLE"));
    addHeading(tr("ARENA_RULE_TEXT_2"));
    addOwnBand(bands, rank, dailyRewards);
    addBestRank(params["bestRank"].toInt(rank));
    addDivider();
    addSection("ARENA_RULE_TEXT_3", "ARENA_RULE_TEXT_4");
    addSection("ARENA_RULE_TEXT_5", "ARENA_RULE_TEXT_6");
    addSection("ARENA_RULE_TEXT_7", "ARENA_RULE_TEXT_8");
    addRankBands(bands, rank, dailyRewards);
  }

  void addBestRank(int rank) {
    const Ref<BaseNode> row = make<BaseNode>();
    row->loadRes("windows/arena/best_rank");
    row->node("rank_pos")->add(colorNumLabel(rank, "yellow1")).setAnchor({0, 0.5f});
    addRow(row);
  }

  // A row has room for two items. If there are more, it shows none.
  static std::vector<Reward> dailyRewards(int id) {
    const auto isItem = [](const Reward& reward) { return reward.id > 0; };
    std::vector<Reward> rewards = tables::arenaReward->dailyRewards(id);
    if (std::ranges::count_if(rewards, isItem) > 2) std::erase_if(rewards, isItem);
    return rewards;
  }
};
WINDOW(ArenaRuleWindow)

// "highest_record": the best rank has risen from oldRank to newRank, for `reward` crystals.
class HighestRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int before = params["oldRank"].toInt(), now = params["newRank"].toInt();
    setTexts({{"old_rank", before}, {"climbed", tr("ARENA_RANKS_CLIMBED", before - now)}});
    Node& rank = node("new_rank")->add(colorNumLabel(now, "yellow1"));
    rank.setAnchor({0.5f, 0.5f});
    rank.setScale(0);
    rank.run(sequence(delay(0.2), ease(Ease::BackOut, scaleTo(0.35, 1.5f))));
    showRewards(*node("reward"), {{CRYSTAL_ICON, params["reward"].integer()}},
                {.countsBeside = true});
    onTap("ok_btn", [this] { close(); });
  }
};
WINDOW(HighestRecordWindow)

// New opponents, after a wait or for crystals.
class ArenaRefreshWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const int price = tables::misc->arenaRefreshCrystal;
    setTexts({{"cost", price}});
    onTap("refresh_button", [this] {
      const int64_t wait = arena_.playerRefreshTime_ - serverTime().getServerTime() +
                           static_cast<int64_t>(tables::misc->arenaRefreshDuration);
      refresh(false, wait > 0 ? tr("NEXT_REFRESH_TIME", wait) : "");
    });
    onTap("keep_refresh_button", [this, price] {
      refresh(true, selfPlayer().crystal < price ? tr("LACK_OF_CRYSTAL") : "");
    });
  }

  void refresh(bool isPaid, const std::string& refusal) {
    if (refusal.empty()) return arena_.refreshArenaPlayerList(ifOk([this] { close(); }), isPaid);
    notice(refusal);
  }

  Arena& arena_ = model<Arena>();
};
WINDOW(ArenaRefreshWindow)

}  // namespace
}  // namespace vyn
