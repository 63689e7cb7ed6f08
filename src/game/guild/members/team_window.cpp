#include "base/tables/misc.h"
#include "base/windows/tied.h"
#include "game/guild/members/guild_cards.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/guild_table.h"
#include "game/guild/members/self_guild.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The guild's hall: its card, its people, and the ways to all that a guild does.
class TeamWindow : public Preloaded<> {
 public:
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "GUILD_RULE", .ruleTitle = "GUILD"});
    closeOnGuildLoss(*this);
    listen(event::DRINK_NOTIF, *this, [this](const Event&) { showNews(); });
    follow(guild_);  // the features over the hall spend and earn activity
    // Energy spent on the map earns activity too, but no message says how much.
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
      if (event["windowName"].view() != "map_window") return;
      backend().askQuietly([this] { reloadState(ifOk([this] { showStateSoon(); })); });
    });
    tabs("pages")->setTabs(
        {tr("GUILD_STAFF_NUM_TEXT"), tr("GUILD_LOG"), tr("RANKING_LIST"), tr("GUILD_APPLICANTS")},
        [this](size_t page) { turnTo(static_cast<Page>(page)); });
    tabs("pages")->setLoader(
        [this](size_t page, const Done& loaded) { loadPage(static_cast<Page>(page), loaded); });
    onTap("manage_btn", [this] { openWindow("guild_manage", {{"changed", reloading()}}); });
  }

  // The members come with the card, which stands beside every page.
  void reloadState(Done loaded) override {
    guild_.loadTeam(page_ == Members ? loaded : ifOk([this, loaded] { loadPage(page_, loaded); }));
  }

  void showState() override {
    showCard();
    tabs("pages")->highlight(page_);
    switch (page_) {
      case Members:
        return showMembers();
      case Log:
        return showLog();
      case Ranking:
        return showGuildCards(*list("rows"), ranks_);
      case Applicants:
        return showApplicants();
    }
  }

 private:
  enum Page { Members, Log, Ranking, Applicants };

  void loadPage(Page page, const Done& loaded) {
    ask(page, loaded.after(*this, [this](const Value& reply) { ranks_ = reply["rank_list"]; }));
  }

  Value reloading() {
    return tied(*this, [this] { tabs("pages")->choose(Members); });
  }

  void showCard() {
    const auto leader = std::ranges::find(guild_.members, GuildJob::Leader,
                                          [](const Value& one) { return one["job"].toInt(); });
    showGuildIcon(*node("icon"), guild_.guild_icon);
    setTexts({{"name", guild_.guild_name},
              {"id", std::to_string(guild_.guild_id)},
              {"leader", leader == guild_.members.end() ? "" : nameOfMember(*leader)},
              {"count", format("%'d/%'d", guild_.members.size(), tables::misc->teamPeopleLimit)},
              {"huoyue", guild_.huoyue},
              {"des", guild_.guild_des}});
    tabs("pages")->setTabVisible(Applicants, isOfficer(guild_.job));
    showNews();
  }

  void showNews() {
    showRedPoint(tabs("pages")->tab(Applicants), guild_.hasApplicants());
    list("features")
        ->show(Registered<GuildButton>::all(), [](LayoutHost& cell, const GuildButton& button) {
          const Size size = cell.node("icon")->contentSize();
          cell.picture("icon")->setPicture(button.picture);
          cell.node("icon")->setContentSize(size);
          cell.setTexts({{"name", tr(button.text)}});
          cell.setShown({{"mark", button.hasNews && button.hasNews()}});
          cell.onTap("way", [=] { openFeature(button.id, button.params); });
          cell.node("way")->setName(button.id);
        });
  }

  void turnTo(Page page) {
    if (std::exchange(page_, page) != page) list("rows")->scrollTo(0);
    showState();
  }

  void ask(Page page, const Done& done) {
    switch (page) {
      case Members:
        return guild_.loadTeam(done);
      case Log:
        return guild_.getData(done);
      case Ranking:
        return guild_.getGuildRank(done);
      case Applicants:
        return guild_.loadAllApply(done);
    }
  }

  void showMembers() {
    Value::List members = guild_.members.items();
    std::ranges::stable_sort(members, std::greater(), [](const Value& one) {
      const int job = one["job"].toInt();
      return std::tuple(job == GuildJob::Leader, isOfficer(job), one["is_online"].integer(),
                        one["lev"].integer());
    });
    list("rows")->setCell("windows/guild/member");
    list("rows")->show(members, [this](LayoutHost& cell, const Value& member) {
      showPerson(cell, member);
      const int job = member["job"].toInt();
      const Value& points = member["huoyue_num"];
      cell.setTexts(
          {{"job", nameOfJob(job)},
           {"huoyue",
            points.isNothing() ? "" : tr("GUILD_OWN_HUOYUE", num2ThousandsStr(points.integer()))}});
      cell.setShown({{"job_btn", mayKick(guild_.job, job)}});
      cell.onTap("job_btn", [this, member] {
        openWindow("guild_member", {{"member", member}, {"changed", reloading()}});
      });
    });
  }

  void showLog() {
    list("rows")->setCell("windows/guild/log_line");
    list("rows")->show(guild_.guild_data, [](LayoutHost& cell, const Value& entry) {
      const std::optional<std::string> words = tables::guildData->words(entry["type"].toInt());
      cell.setTexts({{"time", date("%m-%d %H:%M", entry["time"].integer())},
                     {"words", words ? format(*words, entry["player_name"].text()) : ""}});
    });
  }

  void showApplicants() {
    list("rows")->setCell("windows/guild/applicant");
    list("rows")->show(guild_.apply_players.items(), [this](LayoutHost& cell, const Value& one) {
      showPerson(cell, one);
      const Value who{{"player_id", one["player_id"]}};
      const Done settled = ifOk([this] { guild_.loadTeam(always([this] { showState(); })); });
      cell.onTap("accept_btn", [=, this] { guild_.acceptApply(who, settled); });
      cell.onTap("refuse_btn", [=, this] { guild_.refuseApply(who, settled); });
    });
  }

  SelfGuild& guild_ = model<SelfGuild>();
  Page page_ = Members;
  Value ranks_;  // of the page Ranking
};
WINDOW(TeamWindow)

// Those without a guild come to the list of guilds instead.
const Registered<Feature> hall{{.name = "team",
                                .function = FunctionID::ID_GUILD,
                                .load = [](Done done) { model<SelfGuild>().loadTeam(done); },
                                .open =
                                    [](const Value&, const Value&) {
                                      if (model<SelfGuild>().guild_id == 0)
                                        return openFeature("team_main");
                                      openWindow("team");
                                    }}};

// Not for one who was thrown out during the fight.
const Registered<ReopenAfterBattle> hallAfterBattle{
    {.names = {"team"}, .fits = [](const SuspendedWindow&) { return guildRefusal().empty(); }}};

bool hasGuildNews() {
  const SelfGuild& guild = model<SelfGuild>();
  return guild.guild_id != 0 &&
         (guild.hasApplicants() ||
          std::ranges::any_of(Registered<GuildButton>::all(), [](const GuildButton& button) {
            return button.hasNews && button.hasNews();
          }));
}

const Registered<HomeButton> isle{{.id = "guild",
                                   .text = "GUILD",
                                   .picture = "images/icon/function/guild.png",
                                   .function = FunctionID::ID_GUILD,
                                   .feature = "team",
                                   .hasNews = hasGuildNews}};

}  // namespace
}  // namespace vyn
