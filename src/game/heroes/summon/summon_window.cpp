#include "base/tables/hero.h"
#include "base/widgets/price_button.h"
#include "game/guide/guide_window.h"
#include "game/heroes/summon/summon.h"
#include "game/heroes/summon/summon_result_window.h"
#include "game/home/home_button.h"
#include "game/state/progress/story_data.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/SummonType.h"
#include "names/event.h"

namespace vyn {
namespace {

// "summon": three lanterns that summon heroes, for gold, for crystals, and for those of the week.
class SummonWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "SUMMON_RULE", .ruleTitle = "SUMMON_TITLE"});
    for (int type : {SummonType::Mana, SummonType::Crystal}) {
      const std::string of = nameOf(type);
      onTap(of + "_one", [this, type] { summon(single(type)); });
      offer(of + "_ten", {type, SummonType::Ten});
      onTap(of + "_list", [this, type] { openWindow("summon_list", {{"type", type}}); });
    }
    offer("mana_hundred", {SummonType::Mana, SummonType::Hundred});
    offer("soul_one", {SummonType::Stone, SummonType::Single});
    offer("wish_one", {SummonType::Magic, SummonType::Single});
    serverTime().every(1, *this, [this] { showFreeSummons(); });
  }

  void showState() override {
    showFeatured();
    showFreeSummons();
  }

  void didOpen(const Value&) override { playGuide(); }

  // The first guide takes both free summons, and then leads home.
  void playGuide() override {
    const int step = story_.getGuideID();
    if (step < GuideStoryType::GUIDE_SUMMON_START ||
        step > GuideStoryType::GUIDE_SUMMON_CRYSTAL_THREE) {
      return;
    }
    constexpr int maxFailures = 3;
    const bool goesOn = failures_ < maxFailures;
    if (goesOn && step <= GuideStoryType::GUIDE_SUMMON_FREE_TWO && isFree(SummonType::Mana)) {
      story_.setGuideID(GuideStoryType::GUIDE_SUMMON_FREE_TWO);
      return showGuideWnd(*node("mana_one"), {.hand = Side::Below, .tip = {760, 300}});
    }
    if (goesOn && isFree(SummonType::Crystal)) {
      story_.setGuideID(GuideStoryType::GUIDE_SUMMON_CRYSTAL_THREE);
      return showGuideWnd(*node("crystal_one"), {.hand = Side::Below});
    }
    story_.setGuideID(GuideStoryType::GUIDE_CAMPAIGN_START);
    story_.persist();
    close([] {
      dispatchEvent(event::PLAY_GUIDE,
                    {{"params", {{"guide_id", GuideStoryType::GUIDE_CAMPAIGN_START}}}});
    });
  }

  static std::string nameOf(int type) { return type == SummonType::Mana ? "mana" : "crystal"; }

  bool isFree(int type) {
    if (type == SummonType::Crystal) return summon_.getNextFreeCrystalSummonTime() == 0;
    return summon_.getFreeManaNum() > 0 && summon_.getNextFreeManaSummonTime() == 0;
  }

  SummonOrder single(int type) {
    return {type, isFree(type) ? SummonType::Free : SummonType::Single};
  }

  void offer(const std::string& name, SummonOrder order) {
    node<PriceButton>(name)->setPrice(order.price());
    onTap(name, [this, order] { summon(order); });
  }

  void showFreeSummons() {
    for (int type : {SummonType::Mana, SummonType::Crystal}) {
      const std::string of = nameOf(type);
      const bool isGold = type == SummonType::Mana;
      const auto wait =
          isGold ? summon_.getNextFreeManaSummonTime() : summon_.getNextFreeCrystalSummonTime();
      std::string note;
      if (isGold && summon_.getFreeManaNum() < 1) {
        note = tr("SUMMON_FREE_USED_UP");
      } else if (wait > 0) {
        note = tr("SUMMON_FREE_IN", formatDuration(*wait, DurationStyle::TwoUnits));
      } else if (wait) {
        note = isGold ? tr("SUMMON_FREE_LEFT", summon_.getFreeManaNum()) : tr("SUMMON_FREE_NOW");
      }
      setTexts({{of + "_free", note}});
      node<PriceButton>(of + "_one")->setPrice(single(type).price());
      showRedPoint(*node(of + "_one"), isFree(type));
    }
  }

  void showFeatured() {
    const Summon::Featured& featured = summon_.getHotSummonStone();
    const int heroes[] = {featured.main_ids[0].toInt(), featured.second_ids[0].toInt(),
                          featured.second_ids[1].toInt(), featured.magic_show_id};
    for (int place = 1; int hero : heroes) {
      Node& face = *node("featured_" + std::to_string(place++));
      face.removeAllChildren();
      if (!tables::hero->hasHero(hero)) continue;
      setAvatarBorder(hero, face, {.star = tables::hero->initialStar(hero)});
      onTap(face, [this, hero] { openWindow("hero_info", {{"partner_table_id", hero}}); });
    }
  }

  void summon(SummonOrder order) {
    closeWindow("guide");
    auto showResult = [this, order](const Value& reply) {
      if (story_.getGuideID() == GuideStoryType::GUIDE_SUMMON_FREE_TWO) {
        story_.setGuideID(GuideStoryType::GUIDE_SUMMON_FREE_THREE);
        story_.persist();
      }
      showFreeSummons();
      openSummonResult(reply, order.type, order.index);
      untilResultHasClosed_ = eachFrame([this](double) {
        if (WindowManager::get().isWindowOpen("summon_result")) return;
        untilResultHasClosed_.cancel();
        playGuide();
      });
    };
    summon_.order(order, ifOk(showResult, [this] {
                    ++failures_;
                    playGuide();
                  }));
  }

  Summon& summon_ = model<Summon>();
  StoryData& story_ = StoryData::get();
  int failures_ = 0;
  Timer untilResultHasClosed_;
};
WINDOW(SummonWindow)

// "summon_list": who may come to the summon of a `type`.
class SummonListWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::vector<int>& heroes = tables::summonListShow->herolist(params["type"].toInt());
    list("heroes")->show(heroes, [this](LayoutHost& cell, int hero) {
      setAvatarBorder(hero, *cell.node("icon"), {.star = tables::hero->initialStar(hero)});
      cell.setTexts({{"name", tables::hero->name(hero)}});
      cell.node("owned")->setVisible(static_cast<bool>(selfPlayer().getHeroIgnoreAwaken(hero)));
      cell.onTap("icon", [this, hero] { openWindow("hero_info", {{"partner_table_id", hero}}); });
    });
  }
};
WINDOW(SummonListWindow)

const Registered<Feature> summonFeature{
    {.name = "summon",
     .load = [](Done done) { model<Summon>().loadSummonInfo({}, done); },
     .opensAnyway = true}};

const Registered<HomeButton> summonButton{
    {.id = "summon",
     .text = "SUMMON_TITLE",
     .picture = "images/icon/function/summon.png",
     .function = FunctionID::ID_SUMMON,
     .hasNews = [] { return model<Summon>().hasFreeSummon(); }}};

}  // namespace
}  // namespace vyn
