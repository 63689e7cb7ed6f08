#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "base/windows/tied.h"
#include "game/guild/members/guild_cards.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {
namespace {

// For those without a guild: the ones to join, and the way to found one.
class TeamMainWindow : public Preloaded<> {
 public:
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "GUILD_RULE", .ruleTitle = "GUILD"});
    listen(event::DRINK_NOTIF, *this, [this](const Event&) { enterIfMember(); });
    node<EditBox>("search")->setMaxLength(tables::misc->guildIdLengthLimit);
    setTexts({{"cost", tables::misc->guildCreateDiamond},
              {"create_tip", tr("GUILD_CREATE_TIP", tables::misc->guildCreateLevel)}});
    onTap("search_btn", [this] { search(); });
    onTap("create_btn", [this] { create(); });
  }

  void reloadState(Done loaded) override { loadOwn(std::move(loaded)); }

  void showState() override { show(found_ ? found_ : guild_.allTeams); }

 private:
  void show(const Value& guilds) {
    showGuildCards(*list("rows"), guilds, [this](LayoutHost& cell, const Value& guild) {
      const char* caption = isInvited(guild)    ? "GUILD_ACCEPT_INVITATION"
                            : hasApplied(guild) ? "GUILD_CANCEL_APPLY"
                            : guild["apply_type"].toInt() == GuildApplyType::Open ? "GUILD_JOIN"
                                                                                  : "GUILD_APPLY";
      const int level = guild["min_allow_level"].toInt();
      const bool isOpen = isInvited(guild) || hasApplied(guild) || selfPlayer().lev >= level;
      cell.setTexts({{"join_btn", isOpen ? tr(caption) : levelText(level)}});
      cell.button("join_btn")->setEnabled(isOpen);
      if (isInvited(guild)) cell.setTexts({{"terms", tr("GUILD_INVITES_YOU")}});
      cell.setShown({{"join_btn",
                      isInvited(guild) || guild["apply_type"].toInt() != GuildApplyType::Closed}});
      cell.onTap("join_btn", [this, guild] { join(guild); });
    });
  }

  static bool isInvited(const Value& guild) { return guild["is_invited"].integer() == 1; }
  bool hasApplied(const Value& guild) const {
    return std::ranges::any_of(guild_.applyTeams, [&](const Value& one) {
      return (one.isRecord() ? one["guild_id"] : one).integer() == guild["guild_id"].integer();
    });
  }

  void search() {
    const std::string id = trimString(node<EditBox>("search")->text());
    const Value before = std::exchange(found_, {});
    if (id.empty() && before) return showState();
    if (id.empty()) return toast(tr("GUILD_SEARCH_EMPTY"));
    guild_.getGuildInfo({{"guild_id", id}}, ifOk([this](const Value& reply) {
                          if (!reply.has("guild_info")) return toast(tr("GUILD_NOT_FOUND"));
                          found_ = Value::list({reply["guild_info"]});
                          showState();
                        }));
  }

  void join(const Value& guild) {
    const Value which{{"guild_id", guild["guild_id"]}};
    const Done done = ifOk([this] { reload(); });
    if (isInvited(guild)) return guild_.acceptInviteToGuild(which, done);
    if (hasApplied(guild)) return guild_.cancelApply(which, done);
    guild_.applyTeam(which, done);
  }

  void create() {
    const int level = tables::misc->guildCreateLevel;
    if (selfPlayer().lev < level) return toast(tr("GUILD_NEEDS_LEVEL", level));
    openWindow("guild_setting", {{"changed", tied(*this, [this] { reload(); })}});
  }

  void reload() {
    loadOwn(ifOk([this] { showState(); }));
  }

  // Loads where the player has applied. A player who was accepted goes on to the guild.
  void loadOwn(Done loaded) {
    guild_.loadSelfGuild(ifOk([this, loaded] {
      if (guild_.guild_id != 0) return dispatchEvent(event::DRINK_NOTIF);
      guild_.loadApplyList(loaded);
    }));
  }

  void enterIfMember() {
    if (guild_.guild_id == 0 || !WindowManager::isReady(*this)) return;
    toast(tr("GUILD_WELCOME", guild_.guild_name));
    closeWindows({"guild_detail", "guild_setting"});
    close();
    openFeature("team");
  }

  SelfGuild& guild_ = model<SelfGuild>();
  Value found_;  // by the search; else all are shown
};
WINDOW(TeamMainWindow)

void loadGuildsToJoin(Done done) {
  SelfGuild& guild = model<SelfGuild>();
  guild.loadAllTeam(doneIfOk(
      guild, [&guild, done] { guild.loadApplyList(done); }, done));
}

const Registered<Feature> guildsToJoin{
    {.name = "team_main", .function = FunctionID::ID_GUILD, .load = loadGuildsToJoin}};

}  // namespace
}  // namespace vyn
