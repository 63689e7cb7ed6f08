#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/text/localizer.h"
#include "game/heroes/library/album_claims.h"
#include "game/heroes/library/library.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/state/attributes/album.h"
#include "game/state/attributes/album_tables.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/FavorState.h"

namespace vyn {
namespace {

bool hasSetToClaim() {
  return std::ranges::any_of(tables::albumSpecialCollectTable->ids(), canClaimAlbumSet);
}

bool hasUnheardTalk() {
  return std::ranges::any_of(selfPlayer().getHeros(), [](const Ref<Hero>& hero) {
    return model<Library>().isDialogRedPointShow(*hero);
  });
}

const Registered<HomeButton> libraryButton{{.id = "library",
                                            .bar = HomeBar::Left,
                                            .order = 50,
                                            .text = "LIBRARY_TITLE",
                                            .picture = "images/icon/function/album.png",
                                            .feature = "tujian_hero",
                                            .hasNews = [] {
                                              return model<Album>().albumNormalRedP ||
                                                     hasSetToClaim() || hasUnheardTalk();
                                            }}};

const Registered<ReopenAfterBattle> libraryRestore{
    {.names = {"tujian_hero"},
     .open = [](const SuspendedWindow& window, const Value&) { openWindow(window.name); }}};

// The player's own first, then those that are still to be found.
std::vector<Ref<Hero>> libraryHeroes() {
  std::vector<Ref<Hero>> heroes;
  for (int id : tables::hero->getWholeHeroes()) {
    if (!tables::hero->isLibraryShow(id)) continue;
    const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(id);
    heroes.push_back(own ? own : Hero::uncollected(id));
  }
  std::stable_partition(heroes.begin(), heroes.end(),
                        [](const Ref<Hero>& hero) { return hero->isCollected(); });
  return heroes;
}

std::string albumBonusText(int type, double amount) {
  return tables::attr->name(type) + " +" + amountText(amount);
}

// "tujian_hero": all heroes that there are, and the album. The param `hero_show_type` 8 lists only
// those who would take a present.
class TujianHeroWindow : public BaseWindow {
  enum Tab : size_t { Everybody, Friends, Pages, Sets };
  static constexpr int showsFriends = 8;

  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.rule = "LIBRARY_RULE", .ruleTitle = "LIBRARY_TITLE"});
    WndLeftSidebar& bar = addLeftSidebar(*this);
    bar.createSidebarList({tr("LIBRARY_TAB_ALL"), tr("LIBRARY_TAB_FAVOR"), tr("LIBRARY_TAB_PAGES"),
                           tr("LIBRARY_TAB_SETS")});
    bar.registerButton([this](size_t tab) { turnTo(tab); });
    bar.tabs().choose(params["hero_show_type"].toInt() == showsFriends ? Friends : Everybody);
    onTap("btn_backgrounds", [this] { openWindow("library_bg"); });
    follow(model<Library>());
    follow(model<Album>());
  }

  void turnTo(size_t tab) {
    tab_ = tab;
    showState();
    list(showsAlbum() ? "album" : "heroes")->scrollTo(0);
  }

  bool showsAlbum() const { return tab_ == Pages || tab_ == Sets; }

  void showState() override {
    const WndLeftSidebar& bar = addLeftSidebar(*this);
    showRedPoint(*bar.getBtnByIdx(Friends), hasUnheardTalk());
    showRedPoint(*bar.getBtnByIdx(Pages), model<Album>().albumNormalRedP);
    showRedPoint(*bar.getBtnByIdx(Sets), hasSetToClaim());
    setShown({{"heroes", !showsAlbum()}, {"album_panel", showsAlbum()}});
    if (showsAlbum()) return showAlbum();
    showHeroes();
  }

  void showHeroes() {
    std::vector<Ref<Hero>> heroes = libraryHeroes();
    std::erase_if(
        heroes, [this](const Ref<Hero>& hero) { return tab_ == Friends && !takesPresents(*hero); });
    list("heroes")->show(heroes, [this](LayoutHost& cell, const Ref<Hero>& hero, size_t index) {
      showCard(cell, *hero);
      cell.onTap("background", [this, index] {
        openWindow("tujian_herodetail", {{"heros", shown_}, {"current", index + 1}});
      });
    });
    shown_ = std::move(heroes);
  }

  static bool takesPresents(const Hero& hero) {
    return hero.isCollected() && hero.getFavorState() != FavorState::NOT_OPEN;
  }

  static void showCard(LayoutHost& cell, const Hero& hero) {
    Node& card = cell.node("card")->add(getNewSmallCard(hero));
    card.setAnchor(0.5f, 0.5f);
    if (!hero.isCollected()) GrayNode(card);
    cell.setTexts({{"name", hero.getName()}, {"degree", hero.getFavorDegree()}});
    cell.setShown({{"favor", takesPresents(hero)},
                   {"ring", hero.isHeroMarried()},
                   {"news", model<Library>().isDialogRedPointShow(hero)}});
  }

  // -- The album

  void showAlbum() {
    std::vector<std::string> bonuses;
    for (int type = 1; type <= Album::attributeCount; ++type) {
      const double amount = model<Album>().albumAttr(type);
      if (amount != 0) bonuses.push_back(albumBonusText(type, amount));
    }
    label("total")->setText(bonuses.empty() ? tr("ALBUM_NO_BONUS")
                                            : tr("ALBUM_TOTAL", joinText(bonuses, ",  ")));
    if (tab_ == Pages) {
      list("album")->show(claimableFirst(tables::albumNormalCollectTable->ids(), canClaimPage),
                          [this](LayoutHost& row, int page) { showPage(row, page); });
    } else {
      list("album")->show(claimableFirst(tables::albumSpecialCollectTable->ids(), canClaimAlbumSet),
                          [this](LayoutHost& row, int set) { showSet(row, set); });
    }
  }

  static bool canClaimPage(int page) {
    const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(page);
    return hero && canClaimAlbumPage(*hero);
  }
  static std::vector<int> claimableFirst(std::vector<int> rows, bool (*canClaim)(int)) {
    std::ranges::stable_sort(rows, std::greater(), canClaim);
    return rows;
  }

  static void showFace(LayoutHost& row, int place, int tableID) {
    const Ref<Node> slot = row.nodeByName("face_" + std::to_string(place));
    if (!slot) return;
    const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(tableID);
    if (own) return setAvatarBorder(*own, *slot);
    setAvatarBorder(tableID, *slot, {.gray = true});
  }

  static std::string nextStagesText(int page, int quality, int star) {
    const AlbumNormalCollectTable& pages = *tables::albumNormalCollectTable;
    std::vector<std::string> needs;
    if (const int rank = nth(pages.qualityStages(page), quality + 1)) {
      needs.push_back(tr("ALBUM_NEXT_RANK", rank));
    }
    if (const int stars = nth(pages.starStages(page), star + 1)) {
      needs.push_back(tr("ALBUM_NEXT_STARS", stars));
    }
    return needs.empty() ? tr("ALBUM_PAGE_FULL") : tr("ALBUM_NEXT", joinText(needs, ", "));
  }

  void showPage(LayoutHost& row, int page) {
    const AlbumNormalCollectTable& pages = *tables::albumNormalCollectTable;
    const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(page);
    const int quality = hero ? hero->collectQualityStage : 0;
    const int star = hero ? hero->collectStarStage : 0;
    const double bonus = nth(pages.qualityAttr(page), quality) + nth(pages.starAttr(page), star);
    showFace(row, 1, page);
    row.node("texts")->setPosition(130, 0);
    row.setTexts({{"title", pages.name(page)},
                  {"desc", nextStagesText(page, quality, star)},
                  {"bonus", albumBonusText(pages.attrType(page), bonus) + " / " +
                                engine::numberText(pages.maxAttr(page))}});
    showClaim(row, canClaimPage(page), bonus >= pages.maxAttr(page));
    row.onTap("claim", [this, hero] { claimAlbumPage(hero, whenClaimed()); });
  }

  void showSet(LayoutHost& row, int set) {
    const AlbumSpecialCollectTable& sets = *tables::albumSpecialCollectTable;
    for (int place = 0; int hero : sets.partnerId(set)) showFace(row, ++place, hero);
    const Reward item{sets.reward(set), static_cast<int64_t>(sets.num(set))};
    row.setTexts({{"title", sets.title(set)},
                  {"desc", sets.desc(set)},
                  {"bonus", sets.type(set) == sets.givesAttribute
                                ? albumBonusText(sets.reward(set), sets.num(set))
                                : item.text()}});
    showClaim(row, canClaimAlbumSet(set), nth(model<Album>().albumSpecialCollect, set) == 1);
    row.onTap("claim", [this, set] { claimAlbumSet(set, whenClaimed()); });
  }

  static void showClaim(LayoutHost& row, bool isReady, bool isDone) {
    row.setTexts({{"claim", tr(isReady ? "OBTAIN" : isDone ? "CLAIM_DONE" : "CLAIM_NOT_YET")}});
    row.button("claim")->setEnabled(isReady);
  }

  Done whenClaimed() {
    return ifOk([this] {
      playSound("hero_upgrade");
      showState();
    });
  }

  size_t tab_ = Everybody;
  std::vector<Ref<Hero>> shown_;
};
WINDOW(TujianHeroWindow)

}  // namespace
}  // namespace vyn
