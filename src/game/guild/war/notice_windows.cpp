#include "base/tables/misc.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/war/war_view.h"
#include "names/event.h"

namespace vyn {
namespace {

std::string noticeOrUsual(const std::string& notice) {
  return notice.empty() ? tr("GUILD_WAR_NOTICE") : notice;
}

// The card of the player's guild in the war, with its officers' notice to the members.
class GuildWarSelfMsgWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const SelfGuild& guild = model<SelfGuild>();
    showGuildIcon(*node("emblem"), guild.guild_icon);
    setTexts({{"name", guild.guild_name},
              {"id", "ID:" + std::to_string(guild.guild_id)},
              {"notice", noticeOrUsual(war_.guildWarNotice)}});
    setShown({{"change_btn", isOfficer(guild.job)}});
    onTap("change_btn", [this] {
      openWindow("guild_war_setting_des", {{"notice", war_.guildWarNotice}});
    });
    listen(event::REFRESH_GUILD_WAR_DES, *this, [this](const Event& event) {
      if (event.params().isText()) setTexts({{"notice", noticeOrUsual(event.params().text())}});
    });
  }

  GuildWar& war_ = model<GuildWar>();
};

WINDOW(GuildWarSelfMsgWindow)

// Edits the `notice`. A label shows it in several lines, and gives way to the box that lies over it
// while the player types.
class GuildWarSettingDesWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    notice_ = noticeOrUsual(params["notice"].text());
    setTexts({{"notice", notice_}});
    node<EditBox>("edit")->setCapitalFirst(true);
    node<EditBox>("edit")->onEdit([this](EditEvent event) {
      if (event == EditEvent::Began) beginEditing();
      if (event == EditEvent::Return) endEditing();
    });
    onTap("ok_btn", [this] { save(); });
    onTap("cancel_btn", [this] { close(); }, {.sound = "ui_close_window"});
  }

  void beginEditing() {
    node<EditBox>("edit")->setText(notice_);
    setTexts({{"notice", ""}});
  }

  void endEditing() {
    const std::string typed = node<EditBox>("edit")->text();
    const int limit = tables::misc->guildWarNoticeNum;
    if (getTextLen(typed) <= limit) {
      notice_ = typed;
    } else {
      notice(tr("GUILD_WAR_NOTICE_LIMMIT_ALERT", limit));
    }
    node<EditBox>("edit")->setText("");
    setTexts({{"notice", notice_}});
  }

  // The reply comes when this window is gone.
  void save() {
    GuildWar& war = model<GuildWar>();
    war.guildWarSaveNotice({{"notice", notice_}}, doneIfOk(war, [text = notice_] {
                             dispatchEvent(event::REFRESH_GUILD_WAR_DES, {{"params", text}});
                           }));
    close();
  }

  std::string notice_;
};

WINDOW(GuildWarSettingDesWindow)

}  // namespace
}  // namespace vyn
