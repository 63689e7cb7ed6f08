#include "base/data/lists.h"
#include "game/arenas/academy/academy_widgets.h"
#include "game/arenas/academy/academy_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Orders for the teams on one of the player's lands. Takes mapId, and a callback for its closing.
class AcademyArenaCommandWindow : public BaseWindow {
  enum class Mode { None, Attack, Move, Cancel };

  void willOpen(const Value& params) override {
    land_ = params["mapId"].toInt();
    callback_ = params["callback"];
    setTexts({{"txt_name", tables::academyArenaMap->name(land_)},
              {"txt_dec", tables::academyArenaMap->description(land_)}});
    node("converge")->setVisible(!arena_.land(land_).hasV);
    updateList();
  }

  void willClose(const Value&) override { callback_(); }

  void updateList() {
    changeStatus(Mode::None);
    arena_.loadTeam(
        land_, ifOk([this](const Value& teams) { showTeams(AcademyArena::teamsFrom(teams)); }));
  }

  void showTeams(std::vector<AcademyTeam> teams) {
    teamList_ = std::move(teams);
    label("txt_team_num")
        ->setText(tr("ACADEMY_ARENA_GARRISON_TEAM_NUM", teamList_.size(),
                     tables::academyArenaMap->ceiling(land_)));
    list("team_container1")->show(teamList_, [this](LayoutHost& row, const AcademyTeam& team) {
      fillRow(row, team);
    });
    for (const auto& [name, mode] : modeButtons) {
      onTap(name, [this, mode = mode] {
        if (arena_.phase == AcademyPhase::Ready) return toast(tr("ACADEMY_ARENA_PHASE_TIP"));
        changeStatus(mode);
      });
    }
    onTap("close_team", [this] { changeStatus(Mode::None); });
    onTap("btn_confirm", [this] { confirmChoice(); });
  }

  void fillRow(LayoutHost& row, const AcademyTeam& team) {
    showRecruits(row, team.tableIDs);
    const std::optional<int> target = arena_.getCommandInfo(team.id);
    const std::string status = !target ? "free" : arena_.isOwned(*target) ? "move" : "attack";
    row.picture("icon_status")->setPicture("windows/academy_arena/command/icon_" + status + ".png");
    row.setTexts({{"txt_order", target ? tables::academyArenaMap->name(*target)
                                       : tr("ACADEMY_ARENA_NO_ORDER")}});
  }

  void changeStatus(Mode mode) {
    mode_ = mode;
    chooseList_.clear();
    for (const auto& [name, its] : modeButtons) {
      button(name)->setHighlighted(its == mode);
      if (its == mode) label("txt_mode")->setText(button(name)->title().text());
    }
    setShown({{"bg_detail2", mode != Mode::None}, {"hint", mode == Mode::None}});
    button("btn_confirm")->setEnabled(false);
    if (mode == Mode::None) return;

    std::vector<AcademyTeam> offered = teamList_;
    std::erase_if(offered, [this, mode](const AcademyTeam& team) {
      return arena_.getCommandInfo(team.id).has_value() != (mode == Mode::Cancel);
    });
    label("txt_team_num2")
        ->setText(tr("ACADEMY_ARENA_ACTION_TEAM_NUM", offered.size(), teamList_.size()));
    list("team_container2")->show(offered, [this](LayoutHost& row, const AcademyTeam& team) {
      fillRow(row, team);
      offerTick(row, team.id);
    });
  }

  void offerTick(LayoutHost& row, int team) {
    Node& tick = *row.node("icon_check");
    tick.setVisible(isInTable(chooseList_, team));
    const auto toggle = [this, &tick, team] {
      const bool wasTicked = std::erase(chooseList_, team) > 0;
      if (!wasTicked) chooseList_.push_back(team);
      tick.setVisible(!wasTicked);
      button("btn_confirm")->setEnabled(!chooseList_.empty());
    };
    row.onTap("check", toggle, {.swallow = false, .limit = {20, engine::unlimited}});
  }

  void confirmChoice() {
    if (mode_ == Mode::Cancel) {
      return arena_.cancelTeam(chooseList_, ifOk([this] {
                                 updateList();
                                 withWindow<AcademyArenaWindow>("academy_arena", [](auto& map) {
                                   map.updateBottom();
                                   map.updateArrow();
                                 });
                               }));
    }
    withWindow<AcademyArenaWindow>("academy_arena", [this](AcademyArenaWindow& map) {
      using Act = AcademyArenaWindow::Act;
      map.setAct(mode_ == Mode::Attack ? Act::Attack : Act::Move, land_, chooseList_);
      setVisible(false);
    });
  }

  static constexpr std::pair<const char*, Mode> modeButtons[] = {
      {"btn_attack", Mode::Attack}, {"btn_move", Mode::Move}, {"btn_cancel", Mode::Cancel}};

  AcademyArena& arena_ = model<AcademyArena>();
  int land_ = 0;
  Value callback_;
  Mode mode_ = Mode::None;
  std::vector<AcademyTeam> teamList_;
  std::vector<int> chooseList_;  // in the order in which they were ticked
};
WINDOW(AcademyArenaCommandWindow)

}  // namespace
}  // namespace vyn
