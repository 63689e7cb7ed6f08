#include "base/phone/identity.h"
#include "game/arenas/academy/academy_widgets.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The standings of the map, and the buffs that the player's lands have earned.
class AcademyArenaDetailWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setNamedTabs(*this, "pages",
                 {{"player_btn", "ACADEMY_ARENA_DETAIL_PLAYERS"},
                  {"buff_btn", "ACADEMY_ARENA_DETAIL_BUFFS"}},
                 [this](size_t page) {
                   setShown({{"bg1", page == 0}, {"bg2", page == 1}});
                 });
  }

  void showState() override {
    showPlayers();
    showBuffs();
  }

  void showPlayers() {
    // Without a map, the model still holds last season's.
    std::vector<int64_t> players;
    for (const auto& [id, player] : arena_.enermyInfo) {
      if (arena_.battleMapInfo && arena_.getColor2(player.baseMapId)) players.push_back(id);
    }
    std::ranges::stable_sort(players, std::greater(),
                             [this](int64_t id) { return standingOf(arena_.areaInfo, id); });
    node("no_players")->setVisible(players.empty());
    int row = 0;
    for (int64_t id : players) {
      const Ref<Label> name = nodeByName("name" + std::to_string(++row)).as<Label>();
      if (!name) return;
      const AcademyArena::Rival& player = arena_.enermyInfo.at(id);
      name->setText(player.name);
      name->setTextColor(*arena_.getColor2(player.baseMapId));
      name->find("land_num").as<Label>()->setText(std::to_string(lookUp(arena_.score, id)));
      name->find("server").as<Label>()->setText(regionText(getPlayerRegion(id)));
      node("row" + std::to_string(row))->setVisible(true);
      if (id != selfPlayer().playerID) continue;
      node("you")->setPosition(name->bounds().right() + 14, name->bounds().middle().y);
      node("you")->setVisible(true);
    }
  }

  void showBuffs() {
    const int earned = arena_.battleMapInfo ? arena_.buffCount : 0;
    int number = 0;
    for (const std::string& text : split(tr("ACADEMY_ARENA_BUFF"), ',')) {
      const Ref<Label> buff = nodeByName("buff" + std::to_string(++number)).as<Label>();
      if (!buff) return;
      buff->setText(text);
      if (number <= earned) buff->setColor({0, 255, 0});
    }
  }

  const AcademyArena& arena_ = model<AcademyArena>();
};
WINDOW(AcademyArenaDetailWindow)

}  // namespace
}  // namespace vyn
