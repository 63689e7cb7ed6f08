#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/name_plate.h"
#include "game/heroes/summon/summon.h"
#include "game/home/home_button.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "names/FunctionID.h"
#include "names/SkinDynamicPosType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "super_partner": each super hero, and the heroes that summon it and give it its first
// stars. It begins with the one that `tableID` is, or is a part of.
class SuperPartnerWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::vector<int>& all = tables::hero->getSuperHeros();
    if (all.empty()) throw Error("super_partner: there are no super heroes");
    const int asked = params["tableID"].toInt(), first = tables::hero->beforeAwaken(asked);
    const auto found = std::ranges::find_if(all, [&](int id) {
      return id == asked || isInTable(tables::hero->materialHero(id), first != 0 ? first : asked);
    });
    current_ = found == all.end() ? 0 : found - all.begin();

    name_ = node("name_label")->add(make<NamePlate>());
    setShown({{"last", all.size() > 1}, {"next", all.size() > 1}});
    onTap("last", [this, count = all.size()] { turnTo((current_ + count - 1) % count); });
    onTap("next", [this, count = all.size()] { turnTo((current_ + 1) % count); });
    onTap("summon", [this] { summon(); });
    onTap("details", [this] { showHero(tableID()); });
    listen(event::HERO_ADDED, *this, [this](const Event&) { updateViews(); });
  }

  void showState() override { updateViews(); }

  int tableID() const { return tables::hero->getSuperHeros().at(current_); }

  void turnTo(size_t index) {
    current_ = index;
    updateViews();
  }

  void updateViews() {
    const Ref<Hero> own = selfPlayer().getHeroByTableID(tableID());
    const Ref<Hero> hero = own ? own : Hero::uncollected(tableID());
    name_->show(*hero);
    node("card")->removeAllChildren();
    node("card")
        ->add(getTransparentCard(*hero, SkinDynamicPosType::LIBRARY).card)
        .setAnchor(0.5f, 0);

    const std::vector<Ref<Hero>> materials = materialHeroesOf(tableID());
    const int finished = countFinished(materials);
    const bool areAllThere = std::ranges::all_of(materials, &Ref<Hero>::operator bool);
    setTexts({{"story", hero->getDes()},
              {"progress", tr("SUPER_PARTNER_FINISHED", finished, materials.size())}});
    node("summon")->setVisible(!own);
    button("summon")->setEnabled(areAllThere && finished > 0);
    constexpr float beside = 130;
    const Ref<Node> details = node("details");
    details->setPosition(middleOf(*node("paper")).x - (own ? 0 : beside), details->position().y);

    list("materials")->show(tables::hero->materialHero(tableID()), [](LayoutHost& cell, int id) {
      const Ref<Hero> material = selfPlayer().getHeroIgnoreAwaken(id);
      if (material) {
        setAvatarBorder(*material, *cell.node("face"), {.hideHouse = true});
      } else {
        setAvatarBorder(id, *cell.node("face"), {.gray = true});
      }
      writeNarrowName(*cell.label("name"), tables::hero->name(id));
      cell.node("finished")->setVisible(material && material->getStar() >= MAX_STAR_LEVEL);
      cell.onTap("face", [id] { showHero(id); });
    });
  }

  static void showHero(int tableID) {
    if (const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(tableID)) return showHeroAlone(own);
    vyn::openWindow("hero_attribute", Hero::uncollected(tableID));
  }

  void summon() {
    model<Summon>().summonSuperHero(
        {{"table_id", tableID()}}, ifOk([id = tableID()] {
          vyn::openWindow("summon_hero", {{"partnerID", id}, {"toStone", false}});
        }));
  }

  size_t current_ = 0;
  Ref<NamePlate> name_;
};

WINDOW(SuperPartnerWindow)

const Registered<Feature> superPartnerFeature{
    {.name = "super_partner", .function = FunctionID::ID_SUPER_PARTNER}};

const Registered<HomeButton> superPartnerButton{
    {.id = "super_partner",
     .bar = HomeBar::Left,
     .order = 65,
     .text = "SUPER_PARTNER_TITLE",
     .picture = "images/icon/function/super_heroes.png",
     .function = FunctionID::ID_SUPER_PARTNER,
     .hasNews = [] { return selfPlayer().checkSuperPartnerRedMark(); }}};

}  // namespace
}  // namespace vyn
