// The memories of school: the choice of a heroine, and her maze.
#include "base/data/lists.h"
#include "base/names/window_names.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/common/wounds.h"
#include "game/modes/memories/memories_of_school.h"
#include "game/shops/energy/energy.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/redmark.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/MazeType.h"

namespace vyn {
namespace {

const TopSidebar memoriesBar{.rule = "MEMORIES_RULE", .ruleTitle = "MEMORIES_OF_SCHOOL"};

class MemoriesOfSchoolMainWindow : public BaseWindow {
 public:
  void showState() override {
    const int going = memories_.heroine();
    const Value& left = memories_.baseInfo["left_times"];
    label("left_times")->setText(left.isNothing() ? "" : tr("MEMORIES_LEFT_TIMES", left.toInt()));
    list("heroines")
        ->show(tables::misc->memoriesOfSchoolMazeGirls, [=, this](LayoutHost& cell, int id) {
          cell.setTexts(
              {{"name", tables::hero->name(id)},
               {"best", tr("MEMORIES_BEST", memories_.maxFloorInfo[std::to_string(id)].toInt(),
                           finalMazeFloor)},
               {"enter", tr(going == id ? "MEMORIES_CONTINUE" : "MEMORIES_ENTER")}});
          cell.node("figure")->removeAllChildren();
          cell.node("figure")->addChild(makeMonsterFigure(id, 1.2f));
          std::vector<Reward> awards;
          for (int item : tables::mazePartnerCampaign->awards(id)) awards.push_back({item, 1});
          showRewards(*cell.node("awards"), awards);
          cell.node("enter")->setVisible(going == 0 || going == id);
          cell.onTap("enter", [this, id] { enter(id); });
        });
  }

 private:
  void willOpen(const Value&) override { addTopSidebar(*this, memoriesBar); }

  void enter(int heroine) {
    if (memories_.heroine() == heroine) return openWindow("memories_of_school");
    if (memories_.baseInfo["left_times"].toInt(1) <= 0) return toast(tr("MEMORIES_NO_TIMES"));
    memories_.startGame({{"hero_id", heroine}}, ifOk([this] { openWindow("memories_of_school"); }));
  }

  MemoriesOfSchool& memories_ = model<MemoriesOfSchool>();
};
WINDOW(MemoriesOfSchoolMainWindow)

// One floor. A tap sends the heroine to a grid, or beside what stands on it.
class MemoriesOfSchoolWindow : public BaseWindow {
  static constexpr float cellSize = 150;  // of the pictures

  void willOpen(const Value&) override {
    if (memories_.heroine() == 0) return close();
    TopSidebar bar = memoriesBar;
    bar.back = [this] {
      memories_.updateMapInfo(open_, at_);
      close();
    };
    addTopSidebar(*this, bar);
    Node& board = *node("board");
    board.setScale(board.contentSize().width / cellSize / std::max(grid_.columns, grid_.rows));
    figure_ = makeMonsterFigure(memories_.heroine(), 0.75f);
    board.addChild(figure_, 1);
    onTap("onward", [this] { goOn(); });
    onTap("abandon", [this] {
      confirm(tr("MEMORIES_ABANDON_TIP"),
              [this] { memories_.abandonGame({}, ifOk([this] { close(); })); });
    });
    beginFloor();
  }

  // A game that was given up is over, even if the reply was lost.
  void showState() override {
    if (memories_.heroine() == 0) return close();
    showPanel();
  }

  void willClose(const Value&) override {
    withWindow<MemoriesOfSchoolMainWindow>("memories_of_school_main",
                                           [](auto& main) { main.showState(); });
  }

  void beginFloor() {
    open_.clear();
    for (int grid = 1; grid <= grid_.size(); ++grid)
      open_.push_back(memories_.mazeFog.contains(grid));
    at_ = std::clamp(memories_.baseInfo["now_pos"].toInt(), 1, grid_.size());
    figure_->setPosition(footOf(at_));
    for (int grid = 1; grid <= grid_.size(); ++grid) drawGrid(grid);
    reveal();
    showPanel();
  }

  // -- The board

  Point footOf(int grid) const {
    const auto [x, y] = grid_.convertNumToPosition(grid);
    return {(x - 0.5f) * cellSize, (y - 0.8f) * cellSize};
  }

  void reveal() {
    std::vector<int> seen = grid_.visibleGrids(grid_.convertNumToPosition(at_), [this](int grid) {
      return memories_.kindAt(grid) == mazeWall;
    });
    seen.push_back(at_);
    for (int grid : seen) {
      if (!std::exchange(open_[grid - 1], 1)) drawGrid(grid);
    }
  }

  void drawGrid(int grid) {
    const std::string name = "grid_" + std::to_string(grid);
    if (const Ref<Node> old = node("board")->childByName(name)) old->removeFromParent();
    Node& cell = node("board")->add(make<Node>(), -grid);
    cell.setName(name);
    cell.setContentSize({cellSize, cellSize});
    cell.setPosition(footOf(grid) - Point{cellSize / 2, cellSize * 0.2f});
    const auto lay = [&cell](const std::string& picture, Point place = {}) {
      Sprite& sprite = cell.add(make<Sprite>("windows/dream_world/explore/" + picture + ".png"));
      sprite.setAnchor(0, 0);
      sprite.setPosition(place);
    };
    lay(format("ground_2_%d", grid % 3 + 1), {0, -25});
    if (!open_[grid - 1]) return lay("fog", {-30, -30});

    static const std::map<int, std::string> things{{mazeWall, "wall_2_2"},
                                                   {MazeType::SMALL_BOX, "box"},
                                                   {MazeType::SMALL_BOX_OPEN, "box_open"},
                                                   {MazeType::BIG_BOX, "big_box"},
                                                   {MazeType::BIG_BOX_OPEN, "big_box_open"}};
    const int kind = memories_.kindAt(grid), enemy = enemyAt(grid)["monster_id"].toInt();
    if (things.contains(kind)) {
      lay(things.at(kind));
    } else if (kind != MazeType::EMPTY && enemy > 0) {
      HeroAnimation& figure = cell.add(makeMonsterFigure(enemy, kind == mazeMonster ? 1.1f : 0.7f));
      figure.flipX(true);
      figure.setPosition(cellSize / 2, cellSize * 0.2f);
    }
    onTap(cell, [this, grid] { walkTo(grid); }, {.scale = PressScale(), .sound = "none"});
  }

  const Value& enemyAt(int grid) const { return memories_.enemyInfos[std::to_string(grid)]; }

  void walkTo(int target) {
    const auto passage = [this](int grid) {
      return open_[grid - 1] ? mazePassage(memories_.kindAt(grid)) : Passage::Excluded;
    };
    std::vector<Action> steps;
    for (const GridCell cell : grid_.findRoad(grid_.convertNumToPosition(at_),
                                              grid_.convertNumToPosition(target), passage)) {
      const int grid = grid_.convertPositionToNum(cell);
      steps.push_back(call([this, grid] {
        if (std::abs(grid - at_) == 1) figure_->flipX(grid < at_);
      }));
      steps.push_back(moveTo(0.3, footOf(grid)));
      steps.push_back(call([this, grid] {
        at_ = grid;
        reveal();
      }));
    }
    steps.push_back(call([this, target, passage] {
      figure_->idle();
      figure_->setPosition(footOf(at_));
      const bool isBeside =
          isNeighBour(grid_.convertNumToPosition(at_), grid_.convertNumToPosition(target));
      if (!isBeside || passage(target) != Passage::Blocked) return;
      // The server has to know where she stands.
      memories_.updateMapInfo(open_, at_, ifOk([this, target] { meet(target); }));
    }));
    figure_->stopActions();
    figure_->walk(true);
    figure_->run(sequence(std::move(steps)));
  }

  // -- What she meets

  void meet(int grid) {
    const int kind = memories_.kindAt(grid);
    if (const int key = mazeKeyOf(kind)) return openBox(grid, key);
    const int cost = tables::mazeFloor->costOf(memories_.floor(), kind);
    if (selfPlayer().getEnergy() < cost) return offerEnergy(*this);
    memories_.setBattleGrid(grid);
    Value team{{"type", mazeTeamType},
               {"campaignType", CampaignType::MEMORIES_OF_SCHOOL},
               {"battleID", enemyAt(grid)["battle_id"]}};
    if (kind != mazeRival) {
      return memories_.getEnemyInfo({{"grid_pos", grid}}, ifOk([this, team] {
                                      openWindow(WindowName::SelectTeamWnd, team);
                                    }));
    }
    memories_.getPlayerInfo({{"grid_pos", grid}}, ifOk([this, team](const Value& reply) mutable {
                              Value rivals = Value::list();
                              for (const Value& record : reply["enemy_info"]["heros"])
                                rivals.add(Hero::from(record));
                              team.set("pvp", 1).set("showEnemy", true).set("enemyHeroes", rivals);
                              openWindow(WindowName::SelectTeamWnd, team);
                            }));
  }

  void openBox(int grid, int key) {
    if (itemCount(key) <= 0) return toast(tr("MEMORIES_NO_KEY", tables::item->name(key)));
    memories_.openBox({{"grid_pos", grid}}, ifOk([this, grid] {
                        drawGrid(grid);
                        showPanel();
                      }));
  }

  void goOn() {
    if (memories_.floor() >= finalMazeFloor) {
      return memories_.getFinalAward({}, ifOk([this] { close(); }));
    }
    figure_->stopActions();
    figure_->idle();
    memories_.enterNextFloor({}, ifOk([this] { beginFloor(); }));
  }

  // -- The panel

  void showPanel() {
    const bool isGuarded = isInTable(memories_.mapInfo, Value(MazeType::GUARDIAN));
    const int floor = memories_.floor();
    setTexts(
        {{"floor", tr("MEMORIES_FLOOR", floor, finalMazeFloor)},
         {"story", tr(format("MEMORIES_STORY_%d", std::clamp(floor, 1, finalMazeFloor)),
                      tables::hero->name(memories_.heroine()))},
         {"small_keys", itemCount(mazeKeyOf(MazeType::SMALL_BOX))},
         {"big_keys", itemCount(mazeKeyOf(MazeType::BIG_BOX))},
         {"cost", tr("MEMORIES_COST", tables::mazeFloor->costOf(floor, mazeMonster),
                     tables::mazeFloor->costOf(floor, MazeType::GUARDIAN))},
         {"onward", tr(floor >= finalMazeFloor ? "MEMORIES_FINAL_AWARD" : "MEMORIES_NEXT_FLOOR")}});
    setShown({{"onward", !isGuarded}, {"guarded", isGuarded}});

    std::vector<Ref<Hero>> fallen = selfPlayer().getHeros();
    std::erase_if(fallen, [this](const Ref<Hero>& hero) {
      return !hasFallen(memories_.getHeroStatus()["self_list"], hero->getHeroID());
    });
    list("fallen")->show(fallen, [this](LayoutHost& cell, const Ref<Hero>& hero) {
      setAvatarBorder(*hero, *cell.node("face"), {.gray = true});
      cell.onTap("face", [this, hero] { revive(*hero); }, {.swallow = false});
    });
  }

  void revive(const Hero& hero) {
    const int cost = mazeRevivalCost(memories_.baseInfo["reborn_times"].toInt());
    offer(
        *this,
        {.cost = {{CRYSTAL_ICON, cost}}, .words = tr("MEMORIES_REVIVE_TIP", hero.getName(), cost)},
        [this, id = hero.getHeroID()] {
          memories_.rebornHero({{"partner_id", id}}, ifOk([this] { showPanel(); }));
        });
  }

  MemoriesOfSchool& memories_ = model<MemoriesOfSchool>();
  const FogGrid grid_ = mazeGrid();
  std::vector<int> open_;  // by grid; sent to the server when something happens
  int at_ = 1;
  Ref<HeroAnimation> figure_;
};
WINDOW(MemoriesOfSchoolWindow)

const Registered<Feature> wayToMemories{
    {.name = "memories_of_school_main", .function = memoriesFunction, .load = [](Done done) {
       model<MemoriesOfSchool>().getInfo({}, done);
     }}};

const Registered<HomeButton> memoriesButton{
    {.id = "memories",
     .place = "wonders",
     .order = 20,
     .text = "MEMORIES_OF_SCHOOL",
     .picture = "images/icon/function/memories.png",
     .function = memoriesFunction,
     .feature = "memories_of_school_main",
     .hasNews = [] { return model<Redmark>().isRedmark(memoriesFunction); }}};

const Registered<ReopenAfterBattle> mazeAfterBattle{
    {.names = {"memories_of_school"}, .open = [](auto&, auto&) {
       for (const char* name : {"memories_of_school_main", "memories_of_school"}) {
         openWindow(name, {{"response", model<MemoriesOfSchool>().getLocalParams()}});
       }
     }}};

}  // namespace
}  // namespace vyn
