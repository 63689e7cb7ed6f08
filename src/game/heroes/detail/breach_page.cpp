#include "base/data/lists.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/backpack/item_count.h"
#include "names/RuleStyle.h"

namespace vyn {
namespace {

// Stones are poured into the attributes of a stage; when all are full, the next stage begins.
class BreachPage : public HeroPage {
 public:
  explicit BreachPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/breach", HeroPart::Breach) {}

  void leaveHero() override { pouring_ = {}; }

 private:
  enum class Stone { Origin, Normal, Super };
  static constexpr std::pair<Stone, const char*> papers[] = {{Stone::Origin, "paper_origin"},
                                                             {Stone::Normal, "paper_normal"},
                                                             {Stone::Super, "paper_super"}};
  // What the finger has added and the server hasn't been sent yet. Rows count from 1.
  struct Pouring {
    int row = 0, stones = 0;
  };

  void build() override {
    for (const auto& [stone, paper] : papers) {
      onTap(paper,
            [this, stone = stone] {
              useStoneType_ = stone;
              showStones();
            },
            {.scale = PressScale()});
    }
    onTap("breach_btn", [this] { nextStage(); });
    onTap("rule_btn", [] {
      openWindow("new_text_rule", {{"rule", "STONE_EVOLUTION_RULE"},
                                   {"title_name", "STONE_EVOLUTION_RULE_TITLE"},
                                   {"style", RuleStyle::BLUE}});
    });
  }

  void refresh(unsigned) override {
    pouring_ = {};
    std::vector<Ref<Node>> rows;
    for (int row = 1; row <= std::ssize(attrs()); ++row) rows.push_back(createBreachItem(row));
    showRows(*node<ListView>("breach_scroll"), std::move(rows));

    const bool goesOn = showProgress() >= 1 && stage() < table_.getMaxStage();
    label("stage")->setText(tr("STONE_EVOLUTION_STAGE", stage()));
    node("breach_btn")->setVisible(goesOn);
    showEffect(*node("breach_btn"), HeroMainEffect::CanBreach, goesOn && isGrownFor(stage() + 1));
    showStones();
  }

  int stage() const { return hero().getEvoStage(); }
  const std::vector<int>& attrs() const { return table_.attrs(stage()); }
  int pointsOf(int row) const {
    return hero().getEvoAttrPoints()[std::to_string(nth(attrs(), row))].toInt() +
           (row == pouring_.row ? pouring_.stones : 0);
  }
  bool isGrownFor(int stage) const {
    return hero().getLevel() >= table_.level(stage) && hero().getStar() >= table_.star(stage);
  }
  void tellWhatItNeeds(int stage) const {
    toast(tr("STONE_EVOLUTION_STAR_LEVEL_TIP", table_.star(stage), table_.level(stage)));
  }

  // Returns the share of the stage that is full.
  double showProgress() {
    const double progress = noteEvoProgress(hero(), pouring_.stones);
    label("breach_progress_txt")
        ->setText(engine::numberText(std::floor(progress * 1000 + 1e-6) / 10) + "%");
    return progress;
  }

  // -- Stones

  int itemOf(Stone stone) const {
    return stone == Stone::Normal  ? tables::misc->stoneTicketLow
           : stone == Stone::Super ? tables::misc->stoneTicketHigh
                                   : hero().getSuiPianID();
  }
  int getUseStoneId() const { return itemOf(useStoneType_); }

  bool mayUse(Stone stone) const {
    const int tickets = tables::hero->stoneTicket(hero().getTableID());
    return stone == Stone::Origin ||
           isInTable(tables::stoneTicket->stoneTicketItems(tickets), itemOf(stone));
  }

  void showStones() {
    if (!mayUse(useStoneType_)) useStoneType_ = Stone::Origin;
    for (const auto& [stone, name] : papers) {
      Node& paper = *node(name);
      paper.removeAllChildren();
      setItemBorder(paper, itemOf(stone), {.gray = !mayUse(stone)});
      if (stone == useStoneType_) node("select")->setPosition(paper.position());
    }
    label("stone_num_text")
        ->setText((useStoneType_ == Stone::Origin ? tr("STONE_NUMS_TEXT")
                                                  : tables::item->name(getUseStoneId())) +
                  ":");
    showStonesLeft();
  }

  void showStonesLeft() {
    setTexts({{"stone_num_txt", itemCount(getUseStoneId()) - pouring_.stones}});
  }

  // -- Rows

  Ref<Node> createBreachItem(int row) {
    const Ref<BaseNode> cell = loadCell("windows/hero/breach/breach_item");
    cell->label("attr_name_txt")->setText(tables::attr->name(nth(attrs(), row)) + ":");
    updateStoneProgress(*cell, row);
    cell->button("add")->setEnabled(pointsOf(row) < table_.limitNum(stage()));
    onHold(*cell->node("add"), [this, &shown = *cell, row] { addStone(shown, row); },
           {.tick = 0.05,
            .firstStep = 6,
            .fastFrom = std::numeric_limits<int>::max(),
            .release = [this, &shown = *cell, row] { sendStones(shown, row); }});
    return cell;
  }

  void updateStoneProgress(BaseNode& cell, int row) {
    auto hundredths = [](double value) { return amountText(std::round(value * 100) / 100); };
    const auto [reached, full] = table_.getCumAttr(stage(), pointsOf(row), row);
    cell.label("progress_txt")->setText(hundredths(reached) + "/" + hundredths(full));
    fillGauge(cell, "progress_bar", reached, full);
  }

  void addStone(BaseNode& cell, int row) {
    if (pouring_.stones > 0 && pouring_.row != row) return;  // a second finger
    pouring_.row = row;
    if (!isGrownFor(stage())) {
      tellWhatItNeeds(stage());
    } else if (itemCount(getUseStoneId()) <= pouring_.stones) {
      toast(tr("STONE_ITEM_ABSENCE", tables::item->name(getUseStoneId())));
    } else if (pointsOf(row) >= table_.limitNum(stage())) {
      toast(tr("STONE_ADD_LIMIT"));
    } else {
      ++pouring_.stones;
      playButtonSound();
    }
    showStonesLeft();
    showProgress();
    updateStoneProgress(cell, row);
    model<GiftPush>().setSceneCondition(GiftCondition::STONES_ADDED);
  }

  void sendStones(BaseNode& cell, int row) {
    if (pouring_.row != row || pouring_.stones == 0) return;
    const int stones = std::exchange(pouring_, {}).stones;
    cell.button("add")->setEnabled(false);
    selfPlayer().breachStoneAdd({{"partner_id", hero().getHeroID()},
                                 {"attr_id", nth(attrs(), row)},
                                 {"add_num", stones},
                                 {"cost_item", getUseStoneId()}},
                                always([this] { showChange(); }));
  }

  void nextStage() {
    if (!isGrownFor(stage() + 1)) return tellWhatItNeeds(stage() + 1);
    auto reached = [this] {
      playSound("hero_upgrade");
      playEffect(*this, HeroMainEffect::Upgrade);
      showChange();
    };
    selfPlayer().breachStoneEvolve({{"partner_id", hero().getHeroID()}},
                                   ifOk(reached, [this] { showChange(); }));
  }

  void showChange() {
    screen_.refresh(HeroPart::Breach | HeroPart::Power | HeroPart::Stars | HeroPart::Attributes);
    screen_.updateCollectWindow();
  }

  const StoneEvolutionTable& table_ = *tables::stoneEvolution;
  Stone useStoneType_ = Stone::Origin;
  Pouring pouring_;
};

}  // namespace

Ref<HeroPage> makeBreachPage(HeroMainWindow& screen) { return make<BreachPage>(screen); }

}  // namespace vyn
