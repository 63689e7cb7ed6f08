// The adventures that the player settles alone: a challenger, a hero's wish, and two offers.
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/typing.h"
#include "game/arenas/common/opponent_team.h"
#include "game/arenas/common/pvp_select_team.h"
#include "game/battle/team/select_team_window.h"
#include "game/coop/adventure/adventure_event.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/adventure/adventure_views.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_rules.h"
#include "game/shops/shop/shop.h"
#include "game/social/chat/chat_message.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/hero_picker/speak_cell.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// -- The challenger

class AdventureBattleWindow : public AdventureWindow {
  void layout() override {
    const Value& enemy = enemyInfo();
    const std::string name = inOneLine(enemy["player_name"].text());
    bindAddFriendButton(*this, eventInfo["special_data"].integer(), name,
                        enemy["is_robot"].toInt() == 1);
    onTap("btn_challenge", [this] { challenge(); });
    if (enemy.empty()) return;
    setTexts({{"text", tr("ADVENTURE_CHALLENGE_MAIL_TEXT")}, {"text_name", name}});
    setPlayerAvatar(*node("avatar"), PlayerAvatar::of(enemy));
    if (!enemy["heroes"].empty()) showTeam();
  }

  const Value& enemyInfo() const { return eventInfo["detail"]["enemy_infos"]; }

  void showTeam() {
    enemyPets_ = opponentPet(enemyInfo()["pet"]);
    const float side = enemyPets_ ? 65 : 80;
    const auto addCell = [side, &row = *node("panel_enemy")]() -> Node& {
      const float x = static_cast<float>(row.children().size()) * (side + 5);
      Node& cell = row.add(make<Node>());
      cell.setContentSize({side, side});
      cell.setPosition(x, 0);
      return cell;
    };
    if (enemyPets_) {
      Node& cell = addCell();
      setPetAvatar(cell, enemyPets_, {.hideName = true});
      cell.find("layout")->setScale(0.65f);
    }
    for (const Value& record : enemyInfo()["heroes"]) {
      enemyHeros_.push_back(opponentHero(record));
      Node& cell = addCell();
      setAvatarBorder(*enemyHeros_.back(), cell);
      if (!record["isLeader"]) continue;
      cell.add(make<Sprite>("windows/arena/mode/lead_icon.png")).setPosition(12, side - 12);
    }
  }

  void challenge() {
    openWindow(
        WindowName::SelectTeamWnd,
        {{"is_avenge", 0},
         {"showEnemy", true},
         {"type", SelectTeamType::ADVENTURE_BATTLE},
         {"campaignType", CampaignType::ARENA},
         {"fighterInfo",
          {{"my_id", selfPlayer().playerID}, {"enemy_id", enemyInfo()["player_id"].integer()}}},
         {"enemyHeroes", enemyHeros_},
         {"enemyPets", enemyPets_}});
  }

  std::vector<Ref<Hero>> enemyHeros_;
  Ref<Pet> enemyPets_;
};
WINDOW(AdventureBattleWindow)

class AdventureBattleSelectTeam : public PvpSelectTeamWindow {
 public:
  AdventureBattleSelectTeam() : PvpSelectTeamWindow(Look::Newer) {}

 private:
  bool checkCanLoadPreFormation() const override { return true; }

  void startBattle() override {
    battleBegan = !enemyHeroes_.empty();
    if (!battleBegan) return;
    recordFormation();
    startFight({.request = fightParams(),
                .battle = battleParams().set("returnWindow", "adventure_event"),
                .ask = [](const Value& request, Done done) {
                  model<AdventureEvent>().startAdventureBattleFight(request, done);
                }});
  }
};
SELECT_TEAM(AdventureBattleSelectTeam, SelectTeamType::ADVENTURE_BATTLE)

// -- A hero's wish

class AdventureFavorWindow : public AdventureWindow {
  void layout() override {
    hero_ = selfPlayer().getHeroByID(eventInfo["special_data"].integer());
    if (!hero_) {
      toast(tr("ADVENTURE_END"));
      return close();
    }
    gift_ = eventInfo["detail"]["gift_item"].toInt();
    setTexts({{"name", hero_->getName()}});
    updateCardContainer(*hero_, *node("card_container"));
    talk_.talk(label("text"), tr("ADVENTURE_PARTNER_TEXT_2"));
    onTap("btn_send", [this] { askToSend(); });
    onTap("btn_buy", [this] {
      model<Shop>().loadShopList({}, always([this] {
                                   openWindow("shop", {{"shop_type", ShopType::MAGIC}});
                                 }));
    });
  }

  int64_t owned() const { return itemCount(gift_); }

  void showState() override { showGift(); }
  void showGift() {
    showAdventureItem(*node("gift"), gift_);
    setTexts({{"gift_name", tables::item->name(gift_)}, {"count", owned()}});
  }

  void askToSend() {
    if (hero_->getFavorDegree() >= tables::misc->libraryFavorLimit) {
      return toast(tr("ADVENTURE_FAVOR_FULL"));
    }
    if (owned() < 1) return toast(tr("LIBBRAY_GIFT_NOT_ENOUGH"));
    // The question outlasts the window when the time runs out; it is a plain present then.
    const Value present{{"gift_num", 1}, {"gift_id", gift_}, {"partner_id", hero_->getHeroID()}};
    vyn::confirm(tr("LIBRARY_SURE_SEND_GIFT"),
                 [hero = hero_, present, given = ifOk([this] { onGiven(); })] {
                   model<Library>().giveFavor(hero, present, given);
                 },
                 {{"colorMode", colorMode()}});
  }

  void onGiven() {
    showGift();
    if (gift_ != marriageRing) after(3, [this] { thank(); });
    dispatchEvent(event::ADVENTURE_EVENT_FINISH);
  }

  void thank() {
    library_.playDialog(hero_, {{"extra_favor", true},
                                {"is_read", 1},
                                {"dialog_id", library_.getSendGiftDialogId(*hero_, gift_)}});
    close();
  }

  Library& library_ = model<Library>();
  Ref<Hero> hero_;
  int gift_ = 0;
  Typewriter talk_;
};
WINDOW(AdventureFavorWindow)

// -- Offers

class AdventureOfferWindow : public AdventureWindow {
 protected:
  using Purchase = void (AdventureEvent::*)(const Value& offer, Done done);

  int offer() const { return eventInfo["special_data"].toInt(); }

  // The question outlasts the window when the time runs out; the server then decides.
  void sell(Reward goods, int price, Purchase purchase) {
    const auto buy = [purchase, row = eventInfo["special_data"], window = std::string(name())] {
      AdventureEvent& adventures = model<AdventureEvent>();
      (adventures.*purchase)(row, doneIfOk(adventures, [window] {
                               dispatchEvent(event::ADVENTURE_EVENT_FINISH);
                               closeWindow(window);
                             }));
    };
    onTap("btn_buy", [goods, price, buy] {
      vyn::offer(model<AdventureEvent>(),
                 {.cost = {{CRYSTAL_ICON, price}},
                  .brings = {goods},
                  .words = tr("ADVENTURE_GIFT_BUY_CHOOSE"),
                  .checksFundsFirst = true},
                 buy);
    });
  }
};

class AdventureShopWindow : public AdventureOfferWindow {
  void layout() override {
    const int item = tables::adventureShop->itemId(offer());
    const int price = tables::adventureShop->price(offer());
    showAdventureItem(*node("item"), item);
    setTexts({{"name", tables::item->name(item)}, {"price", price}});
    sell({item, 1}, price, &AdventureEvent::buyAdventureItem);
    node("speech")
        ->add(make<SpeakCell>(Speech{.touchPosition = {-175, -420},
                                     .touchAreaSize = {350, 420},
                                     .msgs = {tr("ADVENTURE_PARTNER_TEXT_3")},
                                     .times = {tables::misc->dialogDefaultTime}}))
        .onclick();
  }
};
WINDOW(AdventureShopWindow)

class AdventureSummonWindow : public AdventureOfferWindow {
  void layout() override {
    const int hero = tables::adventureSummon->itemId(offer());
    const int price = tables::adventureSummon->price(offer());
    setTexts(
        {{"caption", tr("ADVENTURE_PARTNER_TEXT_5")}, {"text", tr("ADVENTURE_MAIL_TEXT", price)}});
    sell({hero, 1}, price, &AdventureEvent::buyAdventureCard);
    setShown({{"btn_check", hero != 0}});
    if (hero == 0) return;
    setTexts({{"name", tables::hero->name(hero)}});
    updateCardContainer(hero, *node("card_container"));
    onTap("btn_check", [this, hero] {
      const Ref<Hero> shown = Hero::uncollected(hero);
      shown->notes.set("isHideBorrow", true);
      openWindow(WindowName::heroattributeWnd, shown);
    });
  }
};
WINDOW(AdventureSummonWindow)

}  // namespace
}  // namespace vyn
