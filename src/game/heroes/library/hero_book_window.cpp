#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/skill.h"
#include "base/widgets/mixed_rows.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_gift_table.h"
#include "game/heroes/library/library_screens.h"
#include "game/heroes/library/library_tables.h"
#include "game/heroes/list/card_taps.h"
#include "game/home/restore.h"
#include "game/ui/hero_picker/hero_voice.h"
#include "game/ui/hero_picker/speak_cell.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/FavorState.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

const Registered<ReopenAfterBattle> heroBookRestore{
    {.names = {"tujian_herodetail"}, .open = [](const SuspendedWindow& window, const Value&) {
       Value params = window.params;
       if (const std::optional<int> page = model<Library>().current_) params.set("current", *page);
       openWindow(window.name, params, window.opened);
     }}};

constexpr float bookWidth = 524;

void addBookText(std::vector<Ref<Node>>& page, std::string_view text,
                 std::string_view style = "body") {
  if (text.empty()) return;
  const Ref<Label> label = createLabel(text, style);
  label->setWrapWidth(bookWidth);
  const float above = style == "heading" ? 16 : 4;
  const Ref<Node> row = make<Node>();
  row->setContentSize({bookWidth, label->contentSize().height + above});
  label->setAnchor(0, 0);
  row->addChild(label);
  page.push_back(row);
}

// Among its skin data, from 1.
std::optional<int> placeOfLook(const Hero& hero) {
  const std::vector<SkinData> looks = hero.getSkinDatas();
  const auto worn = std::ranges::find(looks, hero.getModelID(), &SkinData::modelID);
  if (worn == looks.end()) return {};
  return static_cast<int>(worn - looks.begin()) + 1;
}

std::string presentsOfKind(int kind) {
  std::vector<std::string> names;
  for (int item : tables::libraryGift->getitemsByType(kind)) {
    names.push_back(tables::item->name(item));
  }
  return joinText(names, ", ");
}

// "tujian_herodetail": a hero's page in the library: who it is, what it can do, and the ways to its
// favour. The player leafs through `heros` from `current` on, counted from 1. `showType` 2 only
// presents them.
class TujianHeroDetailWindow : public BaseWindow, public HeroBookScreen {
  static constexpr int onlyPresents = 2;

  void willOpen(const Value& params) override {
    for (const Value& entry : params["heros"]) {
      if (Ref<Hero> hero = entry.as<Hero>()) heros_.push_back(hero);
    }
    if (heros_.empty()) return close();
    isShowcase_ = params["showType"].toInt() == onlyPresents;
    addButtons();
    tabs("pages")->setTabs({tr("LIBRARY_TAB_INFO"), tr("LIBRARY_TAB_ABILITY")}, [this](size_t tab) {
      setShown({{"info_scroll", tab == 0}, {"ability_scroll", tab == 1}});
    });
    tabs("pages")->choose(0);
    listen(event::HERO_CELL_REFRESH, *this, [this](const Event&) { update(); });
    library_.onChange(*this, [this] { update(); });
    turnTo(std::clamp(params["current"].toInt(1), 1, count()));
  }

  void didClose(const Value&) override {
    model<HeroVoice>().stopHeroSound();
    library_.cardState.reset();
    withHeroScreen([](HeroScreen& screen) { screen.refresh(HeroPart::Favor | HeroPart::Growth); });
  }

  int count() const { return static_cast<int>(heros_.size()); }
  const Ref<Hero>& hero() const { return nth(heros_, current_); }
  bool isOwn() const { return !isShowcase_ && selfPlayer().getHero(hero()->getHeroID()); }
  const Value& openDialogs() const {
    return partnerDialogs[std::to_string(hero()->getHeroID())]["open_dialog"];
  }

  void addButtons() {
    setShown({{"btn_last", count() > 1}, {"btn_next", count() > 1}});
    onTap("btn_last", [this] { leaf(-1); }, {.sound = "ui_switch_page"});
    onTap("btn_next", [this] { leaf(1); }, {.sound = "ui_switch_page"});
    onTap("btn_favor_wnd", [this] {
      openWindow("favor_wnd", {{"hero", hero()}, {"dialog", openDialogs()}});
    });
    onTap("btn_gifts", [this] { openWindow("hero_gift_box", {{"hero", hero()}}); });
    onTap("btn_talks", [this] { openWindow("hero_dialog", {{"hero", hero()}}); });
    onTap("btn_seek", [this] { showHowToGetHero(hero(), [] { closeLibrary(); }); });
  }

  // The library's lists still show the hero as missing.
  static void closeLibrary() { closeWindows({"tujian_herodetail", "tujian_hero"}); }

  void leaf(int step) { turnTo((current_ - 1 + step + count()) % count() + 1); }

  void turnTo(int page) {
    library_.current_ = current_ = page;
    library_.cardState = placeOfLook(*hero());
    Library::updateCardContainer(*hero(), *node("card_container"), library_.cardState);
    label("hero_name")->setText(hero()->getName());
    addSayings();
    for (const char* list : {"info_scroll", "ability_scroll"}) node<ListView>(list)->scrollTo(0);
    update();
  }

  void addSayings() {
    constexpr int lastClickLine = 5;
    Speech speech{.touchPosition = {-170, -440}, .touchAreaSize = {340, 460}};
    const VoiceState voices = hero()->getHeroVoiceState();
    for (size_t i = 0; i < voices.indexes.size(); ++i) {
      const int line = voices.indexes[i];
      const HeroTable::Voice voice = tables::hero->getSingleVoiceInfo(hero()->getTableID(), line);
      if (line > lastClickLine || !voices.unlocked[i] || voice.dialog.empty()) continue;
      speech.msgs.push_back(voice.dialog);
      speech.sounds.push_back(voice.sound);
      speech.times.push_back(voice.time);
    }
    node("talks_pos")->removeAllChildren();
    node("talks_pos")->addChild(make<SpeakCell>(std::move(speech)));
  }

  void update() {
    partnerDialogs.edit(std::to_string(hero()->getHeroID()))
        .set("open_dialog", library_.infoOf(*hero())["partner_dialogs"]);
    updateInfoScroll();
    updateAbilityScroll();
    updateLikability();
  }

  void updateInfoScroll() override { showNodes(*node<ListView>("info_scroll"), infoPage()); }
  void updateAbilityScroll() override {
    showNodes(*node<ListView>("ability_scroll"), abilityPage());
  }

  std::vector<Ref<Node>> infoPage() const {
    std::vector<Ref<Node>> page;
    const int first = hero()->getFirstTableID();
    addBookText(page, hero()->getDes());
    addBookText(page, hero()->getTalkText(), "note");
    addBookText(page, tables::hero->getCharacterSetting(first));
    if (hero()->getFavorState() == FavorState::NOT_OPEN) return page;
    addBookText(page, tr("LIBRARY_TASTES"), "heading");
    addBookText(page, tr("LIBRARY_LIKES", presentsOfKind(tables::hero->giftLikeType(first))),
                "good");
    addBookText(page, tr("LIBRARY_DISLIKES", presentsOfKind(tables::hero->giftDislikeType(first))),
                "bad");
    const std::vector<int> logs = library_.infoOf(*hero())["partner_logs"].integers();
    if (!isOwn() || logs.empty()) return page;
    addBookText(page, tr("LIBRARY_DIARY"), "heading");
    for (int log : logs) {
      const int entry = tables::libraryHeroLog->openDiary(log).value_or(0);
      addBookText(page, format(tables::libraryDiary->words(entry), hero()->getName()), "small");
    }
    return page;
  }

  std::vector<Ref<Node>> abilityPage() const {
    std::vector<Ref<Node>> page;
    addBookText(page, tr("LIBRARY_GROWTH"), "heading");
    for (int type : {AttributeType::STRENGTH, AttributeType::WISE, AttributeType::AGILE}) {
      std::string line = tables::attr->name(type) + format("  %.2f", hero()->getAttrGlow(type));
      const double fond = hero()->getFavorAttrGrowByType(type);
      if (fond > 0) line += "  " + tr("LIBRARY_GROWTH_OF_FAVOR", fond);
      addBookText(page, line);
    }
    for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
      const int skill = hero()->getSkillId(slot);
      if (skill == 0) continue;
      addBookText(page, tables::skill->name(skill), "heading");
      addBookText(page, skillText(*hero(), slot), "small");
    }
    return page;
  }

  void updateLikability() override {
    const bool hasFavor = isOwn() && hero()->getFavorState() != FavorState::NOT_OPEN;
    setShown({{"meter", hasFavor},
              {"bonds", hasFavor},
              {"no_bonds", isOwn() && !hasFavor},
              {"btn_seek", !isShowcase_ && !hero()->isCollected() && !hero()->hasSuperRules()}});
    if (hasFavor) showFavorMeter(*this, *hero());
    for (const char* way : {"btn_talks", "btn_favor_wnd"}) {
      showRedPoint(*node(way), library_.isDialogRedPointShow(*hero()));
    }
  }

  Library& library_ = model<Library>();
  std::vector<Ref<Hero>> heros_;
  int current_ = 1;
  bool isShowcase_ = false;
};
WINDOW(TujianHeroDetailWindow)

}  // namespace
}  // namespace vyn
