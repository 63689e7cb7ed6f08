#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/guild/members/guild_cards.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/social/friends/social_system.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/typed_text.h"
#include "game/ui/window.h"

// The dialogs in which a guild is founded and run.
namespace vyn {
namespace {

// It closes after a success, and its param `changed` is then called.
class GuildDialog : public BaseWindow {
 public:
  void willOpen(const Value& params) final {
    changed_ = params["changed"];
    layout(params);
  }

 protected:
  virtual void layout(const Value& params) = 0;

  Done closing() {
    return ifOk([this] {
      changed_();
      close();
    });
  }
  std::string typed(std::string_view box) const { return trimString(node<EditBox>(box)->text()); }
  // If not, a short text says what it has to be like.
  static bool isFit(const std::string& text, int min, int max) {
    if (isValidGuildText(text, min, max)) return true;
    toast(tr("GUILD_TEXT_UNFIT", min, max));
    return false;
  }

  SelfGuild& guild_ = model<SelfGuild>();
  Value changed_;
};

// Has a button for each thing that the player may do, and none for the others.
class GuildMenuWindow : public GuildDialog {
 protected:
  struct Choice {
    bool isAllowed;
    const char* name;
    const char* text;
    std::function<void()> choose;
  };
  void offer(std::vector<Choice> choices) {
    std::erase_if(choices, [](const Choice& choice) { return !choice.isAllowed; });
    fitTo(choices.size());
    list("choices")->show(choices, [](LayoutHost& cell, const Choice& choice) {
      cell.setTexts({{"choice", tr(choice.text)}});
      cell.onTap("choice", choice.choose);
      cell.node("choice")->setName(choice.name);
    });
  }

 private:
  void fitTo(size_t choices) {
    constexpr float rowsInLayout = 5, rowHeight = 74;
    const float spare = (rowsInLayout - static_cast<float>(choices)) * rowHeight;
    for (Node* part : {static_cast<Node*>(this), node("background").get(), node("choices").get()}) {
      part->setContentSize({part->contentSize().width, part->contentSize().height - spare});
    }
    node("note")->setPosition(node("note")->position() - Point{0, spare});
  }
};

class GuildManageWindow : public GuildMenuWindow {
  void layout(const Value&) override {
    const bool leads = guild_.job == GuildJob::Leader, officer = isOfficer(guild_.job);
    setTexts({{"note", tr("GUILD_OWN_JOB", nameOfJob(guild_.job))}});
    offer({{leads, "setting_btn", "GUILD_SETTINGS", opening("guild_setting")},
           {officer, "des_btn", "GUILD_DECLRATION_TEXT", opening("guild_declaration")},
           {officer, "letter_btn", "GUILD_LETTER", opening("guild_letter")},
           {officer, "invite_btn", "GUILD_INVITE_FRIENDS", opening("guild_invite")},
           {leads, "dissolve_btn", "GUILD_DISSOLVE", [this] { dissolve(); }},
           {!leads, "quit_btn", "GUILD_QUIT", [this] { quit(); }}});
  }
  std::function<void()> opening(const char* window) {
    return [this, window] {
      vyn::openWindow(window, {{"changed", changed_}});
      close();
    };
  }
  void dissolve() {
    confirm(tr("GUILD_DISSOLVE_ALERT", guild_.guild_name), [this] { guild_.dissolutionTeam({}); });
  }
  void quit() {
    confirm(tr("GUILD_QUIT_ALERT", guild_.guild_name), [this] { guild_.quitTeam({}); });
  }
};
WINDOW(GuildManageWindow)

// {member}: what an officer can do about one.
class GuildMemberWindow : public GuildMenuWindow {
  void layout(const Value& params) override {
    member_ = params["member"];
    const int job = member_["job"].toInt();
    const bool leads = guild_.job == GuildJob::Leader;
    setTexts({{"title", nameOfMember(member_)}, {"note", nameOfJob(job)}});
    offer({{leads && !isOfficer(job), "promote_btn", "GUILD_PROMOTE",
            [this] { appoint(GuildJob::Deputy); }},
           {leads && isOfficer(job), "demote_btn", "GUILD_DEMOTE",
            [this] { appoint(GuildJob::Member); }},
           {leads, "hand_over_btn", "GUILD_HAND_OVER", [this] { handOver(); }},
           {mayKick(guild_.job, job), "kick_btn", "GUILD_KICK", [this] { kick(); }}});
  }
  void appoint(int job) {
    guild_.setJob({{"player_id", member_["player_id"]}, {"job", job}}, closing());
  }
  void handOver() {
    confirm(tr("GUILD_HAND_OVER_ALERT", nameOfMember(member_)),
            [this] { appoint(GuildJob::Leader); });
  }
  void kick() {
    confirm(tr("GUILD_KICK_ALERT", nameOfMember(member_)), [this] {
      guild_.kickTeam({{"player_id", member_["player_id"]}}, closing());
    });
  }

  Value member_;
};
WINDOW(GuildMemberWindow)

// Name, emblem and who may come in: of the player's guild, or without one of a new guild.
class GuildSettingWindow : public GuildDialog {
  void layout(const Value&) override {
    const int lowest = tables::misc->teamLevelMin;
    node<EditBox>("name")->setMaxLength(tables::misc->guildNameMaxCharNum);
    if (isNew_) {
      setTexts({{"title", tr("GUILD_CREATE")}, {"ok_btn", tr("GUILD_CREATE")}});
    } else {
      node<EditBox>("name")->setText(guild_.guild_name);
      icon_ = guild_.guild_icon;
    }
    tabs("apply_types")
        ->setTabs(
            {nameOfApplyType(GuildApplyType::Open), nameOfApplyType(GuildApplyType::ByApproval),
             nameOfApplyType(GuildApplyType::Closed)},
            [this](size_t type) { applyType_ = static_cast<int>(type); });
    tabs("apply_types")
        ->choose(isNew_ ? GuildApplyType::ByApproval
                        : std::clamp<int>(guild_.apply_type, GuildApplyType::Open,
                                          GuildApplyType::Closed));
    level_.attach(*this,
                  {.start = isNew_ ? lowest : guild_.min_lev,
                   .min = lowest,
                   .max = tables::misc->teamLevelMax},
                  [this](int level) {
                    setTexts({{"level", level}});
                  });
    list("icons")->show(tables::misc->teamIcons, [this](LayoutHost& cell, const std::string& icon) {
      showGuildIcon(*cell.node("icon"), icon);
      cell.setShown({{"chosen", icon == icon_}});
      cell.onTap("icon", [this, icon] {
        icon_ = icon;
        list("icons")->refresh();
      });
    });
    onTap("ok_btn", [this] { save(); });
  }

  void save() {
    const std::string name = typed("name");
    if (!isFit(name, tables::misc->guildNameMinCharNum, tables::misc->guildNameMaxCharNum)) return;
    if (!checkLegible(name)) return;
    const Value settings{{"name", name},
                         {"icon", icon_},
                         {"icon_frame", 1},
                         {"min_allow_level", level_.count()},
                         {"apply_type", applyType_}};
    if (!isNew_) return guild_.settingTeam(settings, closing());
    const int price = tables::misc->guildCreateDiamond;
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("GUILD_CREATE_ALERT", name, price)},
          [this, settings] { guild_.createTeam(settings, closing()); });
  }

  const bool isNew_ = guild_.guild_id == 0;
  std::string icon_ = nth(tables::misc->teamIcons, 1);
  int applyType_ = GuildApplyType::ByApproval;
  CountPicker level_;
};
WINDOW(GuildSettingWindow)

class GuildDeclarationWindow : public GuildDialog {
  void layout(const Value&) override {
    const int min = tables::misc->guildDescMinCharNum, max = tables::misc->guildDescMaxCharNum;
    node<EditBox>("des")->setMaxLength(max);
    node<EditBox>("des")->setText(guild_.guild_des);
    onTap("ok_btn", [=, this] {
      if (isFit(typed("des"), min, max)) guild_.updateDes({{"des", typed("des")}}, closing());
    });
  }
};
WINDOW(GuildDeclarationWindow)

class GuildLetterWindow : public GuildDialog {
  void layout(const Value&) override {
    node<EditBox>("subject")->setMaxLength(tables::misc->teamMailTitleLimit);
    node<EditBox>("content")->setMaxLength(tables::misc->teamMailBodyLimit);
    onTap("ok_btn", [this] { send(); });
  }
  void send() {
    if (!isFit(typed("subject"), 1, tables::misc->teamMailTitleLimit)) return;
    if (!isFit(typed("content"), 1, tables::misc->teamMailBodyLimit)) return;
    guild_.sendMessage({{"title", typed("subject")}, {"content", typed("content")}}, ifOk([this] {
                         toast(tr("GUILD_LETTER_SENT"));
                         close();
                       }));
  }
};
WINDOW(GuildLetterWindow)

// The friends who aren't members yet.
class GuildInviteWindow : public GuildDialog {
  void layout(const Value&) override {
    Value::List friends = model<SocialSystem>().friendlist.items();
    std::erase_if(friends, [this](const Value& one) {
      return std::ranges::any_of(guild_.members, [&](const Value& member) {
        return member["player_id"] == one["player_id"];
      });
    });
    list("rows")->show(friends, [this](LayoutHost& cell, const Value& one) {
      const int64_t id = one["player_id"].integer();
      showPerson(cell, one);
      cell.button("invite_btn")->setEnabled(!isInTable(invited_, id));
      cell.onTap("invite_btn", [this, id] { invite(id); });
    });
  }
  void invite(int64_t id) {
    guild_.inviteToGuild({{"player_id", id}}, ifOk([this, id] {
                           invited_.push_back(id);
                           list("rows")->refresh();
                           toast(tr("GUILD_INVITED"));
                         }));
  }

  std::vector<int64_t> invited_;
};
WINDOW(GuildInviteWindow)

}  // namespace
}  // namespace vyn
