#include "game/guild/war/path_window.h"

#include "names/GuildWarPath.h"

namespace vyn {
namespace {

constexpr float pathDrag = 20;

MixedRow mateRow(const Value& mate) {
  return {"guild_path/player_item", [mate](LayoutHost& row) {
            showWarPlayer(*row.node("face"), mate, "player_avatar_frame");
            row.setTexts({{"name", mate["player_name"].text()},
                          {"sent", tr("PLAYER_SEND_TEAM", mate["team_num"].toInt(),
                                      mate["hero_num"].toInt())}});
          }};
}

MixedRow pathTitleRow(const std::string& title, const std::string& count = {}) {
  return {"guild_path/fu_title", [title, count](LayoutHost& row) {
            row.setTexts({{"heading", title}, {"count", count}});
          }};
}

// Moves the team `teamId` from its `path` to one of the two others.
class GuildWarChangePathWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addBlockLayer({.color = {0, 0, 0, 1}});
    const int path = params["path"].toInt();
    const bool isBottom = path != GuildWarPath::TOP && path != GuildWarPath::MID;
    offer("upper_btn", params["teamId"],
          path == GuildWarPath::TOP ? GuildWarPath::MID : GuildWarPath::TOP);
    offer("lower_btn", params["teamId"], isBottom ? GuildWarPath::MID : GuildWarPath::BOTTOM);
  }

  void offer(const char* button, const Value& teamId, int path) {
    setTexts({{button, pathName(path)}});
    onTap(button, [this, teamId, path] {
      model<GuildWar>().guildWarChangePath(
          {{"team_ids", Value::list({teamId})}, {"path", path}}, ifOk([this] {
            withWindow<GuildWarPathWindow>("guild_war_path",
                                           [](auto& window) { window.updateLeftList(); });
            close();
          }));
    });
  }
};

WINDOW(GuildWarChangePathWindow)

}  // namespace

void GuildWarPathWindow::willOpen(const Value& params) {
  path_ = params["path"].toInt();
  isWalking_ = static_cast<bool>(params["isWalking"]);
  setTexts({{"title", pathName(path_)}});
  updateLeftList();
  showPanel(false);
  onTap("team_btn", [this] {
    if (isWalking_) return toast(tr("GUILD_WAR_HAVE_SET_OUT"));
    openWindow("guild_war_troop");
  });
  onTap("send_btn", [this] { send(); });
}

std::vector<int> GuildWarPathWindow::teamsOn(int path) const {
  std::vector<int> ids;
  for (const auto& [id, team] : war_.troopInfo) {
    if (team.path == path) ids.push_back(id);
  }
  return ids;
}

void GuildWarPathWindow::updateLeftList() {
  const std::vector<int> sent = teamsOn(path_);
  std::vector<MixedRow> rows{pathTitleRow(tr(sent.empty() ? "NOT_SEND_TEAM_TO_PATH" : "MY_TEAM"))};
  for (int id : sent) rows.push_back(ownTeamRow(id));
  if (!isWalking_) {
    rows.push_back({"guild_path/add_team_item", [this](LayoutHost& row) {
                      row.setTexts({{"free", tr("LEFT_FREE_TEAM", teamsOn(0).size())}});
                      row.onTap(
                          "add_btn", [this] { showPanel(!node("right_container")->visible()); },
                          unlessDragged(pathDrag));
                    }});
  }
  int64_t teams = 0;
  for (const Value& mate : war_.guildWarOtherPlayer) teams += mate["team_num"].toInt();
  rows.push_back(pathTitleRow(tr("GUILD_MEMBER_TEAM"), tr("GUILD_MEMBER_TEAM_NUM", teams)));
  for (const Value& mate : war_.guildWarOtherPlayer) rows.push_back(mateRow(mate));
  showMixedRows(*list("left_list"), "windows/guild_war", std::move(rows));
}

MixedRow GuildWarPathWindow::ownTeamRow(int teamId) {
  const GuildWar::Troop team = war_.troopInfo.at(teamId);
  return {"guild_path/team_item", [this, teamId, team](LayoutHost& row) {
            WarTeam(team.formation, team.petId).show(*row.node("members"));
            row.setShown({{"change_btn", !isWalking_}});
            auto change = [this, teamId, &button = *row.node("change_btn")] {
              showPanel(false);
              openWindow("guild_war_change_path", {{"path", path_}, {"teamId", teamId}});
              withWindow("guild_war_change_path", [&](BaseWindow& popup) {
                adaptToWorldPosition(button, popup);
                popup.resetBlockLayer();
              });
            };
            row.onTap("change_btn", change, unlessDragged(pathDrag));
          }};
}

void GuildWarPathWindow::showPanel(bool isOpen) {
  setShown({{"right_container", isOpen}, {"right_hint", !isOpen}});
  if (isOpen) updateRightList();
}

void GuildWarPathWindow::updateRightList() {
  // The server would refuse the whole choice for a team that was dissolved meanwhile.
  std::erase_if(selected_, [this](int id) { return !war_.troopInfo.contains(id); });
  std::vector<MixedRow> rows;
  for (int path = 0; path <= GuildWarPath::BOTTOM; ++path) {
    if (path != path_) rows.push_back(groupRow(path));
    if (path != rightPath_) continue;
    for (int id : teamsOn(path)) rows.push_back(pickRow(id));
  }
  showMixedRows(*list("right_list"), "windows/guild_war", std::move(rows));
}

MixedRow GuildWarPathWindow::groupRow(int path) {
  return {"guild_path/right_title_item", [this, path](LayoutHost& row) {
            row.setTexts(
                {{"heading", path == 0 ? tr("FREE_TEAM") : tr("PREPARE_SEND_TEAM", pathName(path))},
                 {"count", tr("GUILD_MEMBER_TEAM_NUM", teamsOn(path).size())}});
            row.setShown({{"expanded", path == rightPath_}});
            auto expand = [this, path] {
              rightPath_ = path;
              updateRightList();
            };
            row.onTap(row, expand, unlessDragged(pathDrag));
          }};
}

MixedRow GuildWarPathWindow::pickRow(int teamId) {
  const GuildWar::Troop team = war_.troopInfo.at(teamId);
  return {"guild_path/right_team_item", [this, teamId, team](LayoutHost& row) {
            const WarTeam members(team.formation, team.petId);
            members.show(*row.node("members"));
            row.setTexts({{"power", members.power()}});
            row.setShown({{"mark", selected_.contains(teamId)}});
            auto toggle = [this, teamId, &row] {
              if (selected_.erase(teamId) == 0) selected_.insert(teamId);
              row.setShown({{"mark", selected_.contains(teamId)}});
            };
            row.onTap("select", toggle, unlessDragged(pathDrag));
          }};
}

void GuildWarPathWindow::send() {
  if (selected_.empty()) return toast(tr("GUILD_WAR_CHOOSE_TEAM"));
  auto sent = [this] {
    selected_.clear();
    updateLeftList();
    updateRightList();
  };
  const std::vector<int> ids(selected_.begin(), selected_.end());
  war_.guildWarChangePath({{"team_ids", ids}, {"path", path_}},
                          ifOk(sent, [] { toast(tr("SEND_TEAM_NOT_EXIST")); }));
}

WINDOW(GuildWarPathWindow)

}  // namespace vyn
