#include "base/assets/preload.h"
#include "base/data/lists.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/scenes.h"
#include "engine/scene/director.h"
#include "game/heroes/growth/awakening_trials.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/window.h"
#include "names/DistanceType.h"
#include "names/mid.h"

namespace vyn {

TrialStart trialStart(const AwakeningTrials& trials, int trial,
                      const std::vector<Ref<Hero>>& lineUp) {
  constexpr int preloadedWaves = 20;
  TrialStart start{{{"isAwakeTwice", true},
                    {"id", trial},
                    {"herosA", std::vector(lineUp.begin() + 1, lineUp.end())},
                    {"partner", trials.partner(trial)},
                    {"guard", trials.guard(trial)}},
                   {}};
  auto need = [&ids = start.characters](int id) {
    if (id != 0 && !isInTable(ids, id)) ids.push_back(id);
  };
  for (const Ref<Hero>& hero : lineUp) need(hero->getTableID());
  for (int wave = 1; wave <= preloadedWaves; ++wave) {
    std::ranges::for_each(trials.monsters(int64_t{trial} * 1000 + wave), need);
  }
  need(trials.partner(trial));
  std::ranges::for_each(trials.guard(trial), need);
  return start;
}

namespace {

// The window "awake_twice_select_team": which heroes help a hero (`heroId`, a table id) in the
// trial of its second awakening (`missionId`).
class AwakeTwiceSelectTeamWindow : public BaseWindow {
  static constexpr size_t places = 16, placesInView = 5;
  static constexpr std::pair<const char*, int> rows[] = {
      {"button_all", DistanceType::ALL},
      {"button_qianpai", DistanceType::QIANPAI},
      {"button_zhongpai", DistanceType::ZHONGPAI},
      {"button_houpai", DistanceType::HOUPAI}};

  void willOpen(const Value& params) override {
    missionId_ = params["missionId"].toInt();
    guardHero = selfPlayer().getHeroByTableID(params["heroId"].toInt());
    if (!guardHero) return close();
    setTexts({{"select_tips_txt", tr("BLOODLINE_INCUBUS_TIPS1", guardHero->getName())}});
    for (const auto& [name, row] : rows) {
      onTap(name, [this, row = row] { showRow(row); }, {.sound = "ui_switch_page"});
    }
    onTap("button_battle", [this] { startTrial(); });
    showRow(DistanceType::ALL);
    add(guardHero);
  }

  // -- The heroes and the line-up

  static void showFace(LayoutHost& cell, const Hero& hero, bool isChosen = false) {
    setAvatarBorder(hero, *cell.node("avatar"));
    cell.setTexts({{"lv_txt", hero.getLevel()}});
    writeNameAndGrade(cell, hero);
    cell.setShown({{"avatar_mask", isChosen}, {"chosen", isChosen}});
  }

  static Ref<BaseNode> makeFace(const Hero& hero) {
    const Ref<BaseNode> face = make<BaseNode>();
    face->loadRes("windows/awake_twice/select_team/hero_avatar");
    face->setAnchor(0.5f, 0.5f);
    showFace(*face, hero);
    return face;
  }

  bool isChosen(const Ref<Hero>& hero) const { return isInTable(lineUp_, hero); }

  void showRow(int chosen) {
    for (const auto& [name, row] : rows) showChosen(*button(name), row == chosen);
    shown_ = selfPlayer().getHeros();
    std::erase_if(shown_, [chosen](const Ref<Hero>& hero) {
      return chosen != DistanceType::ALL && hero->getDistanceType() != chosen;
    });
    std::ranges::sort(shown_, heroNormalSort);
    std::stable_partition(shown_.begin(), shown_.end(),
                          [&](const Ref<Hero>& hero) { return hero == guardHero; });
    list("list_layer")->scrollTo(0);
    list("list_layer")->show(shown_, [this](LayoutHost& cell, const Ref<Hero>& hero) {
      showFace(cell, *hero, isChosen(hero));
      onTap(cell, [this, hero] { toggle(hero); }, {.swallow = false, .limit = {5, 5}});
    });
  }

  void showLineUp() {
    setTexts({{"select_num_txt", format("%'d/%'d", lineUp_.size() - 1, places - 1)}});
    list("list_layer")->refresh();
    list("bottom_scroll")->showCount(places, [this](LayoutHost& slot, size_t place) {
      if (place >= lineUp_.size() || lineUp_[place] == arriving_) return;
      const Ref<Hero> hero = lineUp_[place];
      Node& face = slot.node("seat")->add(makeFace(*hero));
      onTap(face, [this, hero] { toggle(hero); }, {.swallow = false, .limit = {4.99f, unlimited}});
    });
  }

  void toggle(const Ref<Hero>& hero) {
    if (isAnimated_) return;
    if (isChosen(hero)) return remove(hero);
    auto isItsOtherForm = [&](const Ref<Hero>& member) {
      return member->getFirstTableID() == hero->getFirstTableID();
    };
    if (std::ranges::none_of(lineUp_, isItsOtherForm)) add(hero);
  }

  void add(const Ref<Hero>& hero) {
    if (lineUp_.size() == places) return toast(tr("BLOODLINE_INCUBUS_TIPS4"));
    lineUp_.push_back(hero);
    arriving_ = hero;
    showLineUp();
    scrollToPlace(std::ssize(lineUp_) - 3);
    fly(*hero, placeInList(hero), moveTo(0.19, placeInStrip(lineUp_.size() - 1)), [this] {
      arriving_ = {};
      list("bottom_scroll")->refresh();
    });
  }

  void remove(const Ref<Hero>& hero) {
    if (hero == guardHero) return toast(tr("BLOODLINE_INCUBUS_TIPS2"));
    const auto member = std::ranges::find(lineUp_, hero);
    const auto place = static_cast<size_t>(member - lineUp_.begin());
    lineUp_.erase(member);

    const CellList& strip = *list("bottom_scroll");
    const auto number = static_cast<ptrdiff_t>(place) + 1;
    if (!strip.shown(place)) {
      scrollToPlace(strip.startOf(place) > strip.scrolled() ? number - 4 : number);
    } else if (lineUp_.size() < placesInView) {
      scrollToPlace(1);
    }
    fly(*hero, placeInStrip(place), together(fadeOut(0.2), moveTo(0.3, placeInList(hero))), [] {});
    showLineUp();
    // A gap further back is closed from the left.
    if (place + 1 >= placesInView)
      list("bottom_scroll")->scrollTo(strip.scrolled() - strip.startOf(1), 0.19);
  }

  // -- Flights

  void scrollToPlace(ptrdiff_t number) {
    const ptrdiff_t first = std::clamp<ptrdiff_t>(number, 1, places - placesInView + 1);
    CellList& strip = *list("bottom_scroll");
    strip.scrollTo(strip.startOf(static_cast<size_t>(first - 1)));
  }

  Point middleOfNode(const Node& node) const {
    return fromWorld(node.toWorld({node.contentSize().width / 2, node.contentSize().height / 2}));
  }
  Point placeInCells(const char* name, size_t index) const {
    const Ref<Node> cell = list(name)->shown(index);
    return middleOfNode(cell ? *cell : *node(name));
  }
  Point placeInStrip(size_t place) const { return placeInCells("bottom_scroll", place); }
  Point placeInList(const Ref<Hero>& hero) const {
    return placeInCells("list_layer",
                        static_cast<size_t>(std::ranges::find(shown_, hero) - shown_.begin()));
  }

  void fly(const Hero& hero, Point from, Action flight, std::function<void()> landed) {
    isAnimated_ = true;
    const Ref<BaseNode> face = makeFace(hero);
    addChild(face, 100);
    face->cascadeOpacityBelow();
    face->setPosition(from);
    face->run(sequence(std::move(flight), call([this, landed] {
                         isAnimated_ = false;
                         landed();
                       }),
                       removeSelf()));
  }

  // -- The trial

  void startTrial() {
    if (lineUp_.size() < 2) return toast(tr("BLOODLINE_INCUBUS_TIPS3"));
    const auto& trials = Registered<AwakeningTrials>::all();
    if (trials.empty()) return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
    const TrialStart start = trialStart(trials.front(), missionId_, lineUp_);
    Ask(*this, mid::UNLIMIT_START_FIGHT,
        {{"twice_awake_mission", missionId_}, {"incubus_id", missionId_}})
        .onOk([this, start](const Value&) {
          preloadCharacters(start.characters, [self = Weak<Node>(this), params = start.params] {
            if (self.lock()) director().pushScene(makeScene("BattleUnlimit", params));
          });
        });
  }

  int missionId_ = 0;
  Ref<Hero> guardHero;
  std::vector<Ref<Hero>> shown_, lineUp_;
  Ref<Hero> arriving_;  // has its place, but is still on the way there
  bool isAnimated_ = false;
};
WINDOW(AwakeTwiceSelectTeamWindow)

}  // namespace
}  // namespace vyn
