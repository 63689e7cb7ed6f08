#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/text/progress.h"
#include "base/windows/rule_window.h"
#include "base/windows/tied.h"
#include "engine/scene/input.h"
#include "engine/widgets/slider.h"
#include "game/guild/members/guild_cards.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/guild/members/tea_talk.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The piece, its name and how many have come together.
void showWish(LayoutHost& host, const Value& wish, const char* icon, const char* progress) {
  const int item = wish["item_id"].toInt();
  host.node(icon)->removeAllChildren();
  setItemBorder(*host.node(icon), item);
  host.setTexts(
      {{progress, tables::item->name(item) + "  " +
                      progressText(wish["current_num"].integer(), wish["need_num"].integer())}});
}

// The tea talk: the player's wish and those of the mates.
class TeamTeaTalkWindow : public Preloaded<> {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("afternoon_tea_rule"); }});
    closeOnGuildLoss(*this);
    listen(event::DRINK_NOTIF, *this, [this](const Event&) { showState(); });
    onTap("drink_btn", [] { openFeature("drink_self"); });
    onTap("shop_btn", [] { openFeature("shop", {{"shop_type", ShopType::TEATALK}}); });
    onTap("wish_btn", [this] {
      openWindow("tea_wish", {{"changed", tied(*this, [this] { showState(); })}});
    });
    onTap("collect_btn", [this] { collect(); });
  }

  void reloadState(Done loaded) override { tea_.getTeaTalkInfo(std::move(loaded)); }

  void showState() override {
    setShown({{"drink_mark", tea_.free_have_drink == 0}});
    showOwnWish();
    list("wishes")->show(tea_.teaTalkWishList, [this](LayoutHost& cell, const Value& entry,
                                                      size_t row) {
      const Value& wish = entry["wish_info"];
      const int item = wish["item_id"].toInt();
      const bool isOpen = wish["current_num"] != wish["need_num"];
      showPerson(cell, entry);
      showWish(cell, wish, "icon", "progress");
      cell.setTexts({{"owned", tr("TEA_OWNED", itemCount(item))}});
      cell.setShown({{"give_btn", isOpen}, {"fulfilled", !isOpen}});
      cell.onTap("give_btn", [this, item, id = entry["player_id"], row] { give(id, item, row); });
    });
  }

  void showOwnWish() {
    const Value& wish = tea_.teaTalkSelfWishInfo;
    std::vector<std::string> givers;
    for (const Value& gift : tea_.teaTalkGiftList) givers.push_back(nameOfMember(gift));
    const char* note = !wish.empty()               ? "TEA_WISH_WAITS"
                       : tea_.teaTalkOnceFlay == 0 ? "TEA_WISH_NONE"
                                                   : "TEA_WISH_TOMORROW";
    if (!wish.empty()) showWish(*this, wish, "own_icon", "own_progress");
    setTexts({{"note", givers.empty() ? tr(note) : tr("TEA_GIVEN_BY", joinText(givers, ", "))}});
    setShown({{"own_wish", !wish.empty()},
              {"teapot", wish.empty()},
              {"wish_btn", wish.empty() && tea_.teaTalkOnceFlay == 0},
              {"collect_btn", tea_.teaTalkFinish}});
  }

  void give(const Value& playerID, int item, size_t row) {
    if (itemCount(item) < 1) return toast(tr("TEA_NO_PIECE"));
    tea_.teaTalkPresent({{"player_id", playerID}, {"item_id", item}}, ifOk([=, this] {
                          playSound("gain_item");
                          toast(tr("TEA_THANKS", tables::misc->guildDonateScrollReward));
                          // A wish that is fulfilled moves down, and another one takes its place.
                          const Value& there = nth(tea_.teaTalkWishList, static_cast<int>(row) + 1);
                          const bool isNext = there["player_id"] != playerID;
                          if (isNext) input().noteContentChange(*list("wishes"));
                          showState();
                        }));
  }

  void collect() {
    tea_.teaTalkConfirm(ifOk([] { dispatchEvent(event::DRINK_NOTIF); }));
  }

  TeaTalk& tea_ = model<TeaTalk>();
};
WINDOW(TeamTeaTalkWindow)

void loadTeaRoom(Done done) {
  TeaTalk& tea = model<TeaTalk>();
  tea.getTeaTalkInfo(doneIfOk(tea, done, [] { toast(tr("HAS_NOT_JOIN_GUILD")); }));
}

const Registered<Feature> teaRoom{{.name = "team_tea_talk",
                                   .refusal = guildRefusal,
                                   .load = loadTeaRoom,
                                   .open = [](const Value&, const Value&) {
                                     dispatchEvent(event::DRINK_NOTIF);
                                     openWindow("team_tea_talk");
                                   }}};

const Registered<GuildButton> teaButton{{.id = "team_tea_talk",
                                         .order = 40,
                                         .text = "TEA_TALK_TITLE",
                                         .picture = "images/icon/item/tea.png",
                                         .hasNews = [] { return model<TeaTalk>().hasNews(); }}};

// What to wish for: pieces of one of the player's heroes. `changed` is called once it is wished.
class TeaWishWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    std::vector<int> kinds;
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
      if (piecesToWishFor(hero->getFirstTableID()) > 0) kinds.push_back(hero->getFirstTableID());
    }
    list("units")->show(kinds, [=, this](LayoutHost& cell, int kind) {
      const int item = tables::hero->stoneID(kind);
      setItemBorder(*cell.node("face"), item);
      cell.setTexts({{"name", tables::hero->name(kind)}});
      cell.onTap("plate", [=, this] {
        confirm(tr("TEA_WISH_ALERT", tables::hero->name(kind), piecesToWishFor(kind)),
                [=, this] { wish(item, params["changed"]); });
      });
    });
  }

  void wish(int item, const Value& changed) {
    model<TeaTalk>().teaTalkRequest({{"item_id", item}}, ifOk([this, changed] {
                                      changed();
                                      close();
                                    }));
  }
};
WINDOW(TeaWishWindow)

class AfternoonTeaRuleWindow : public RuleWindow {
  void layout(const Value&) override {
    setTitle(tr("TEA_TALK_TITLE"));
    const auto& misc = *tables::misc;
    addText(tr("RULE_DRINK", misc.guildExchangeDrinkInit, misc.dayExchangeDrinkLimit), '@');
  }
};
WINDOW(AfternoonTeaRuleWindow)

// The three teas: to drink, and to treat the guild to.
class DrinkSelfWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("exchange_btn", [this] { openWindow("exchange_drink"); });
  }

  void showState() override {
    const std::vector<int> kinds{TeaKind::Free, TeaKind::Normal, TeaKind::Special};
    list("teas")->show(kinds, [this](LayoutHost& cell, int kind) { show(cell, kind); });
  }

  int cupsOf(int kind) const {
    return nth(std::vector{1, tea_.normal_drink_times, tea_.special_drink_times}, kind);
  }

  void show(LayoutHost& cell, int kind) {
    const TeaKind tea = TeaKind::of(kind);
    const std::vector drunk{tea_.free_have_drink, tea_.normal_have_drink, tea_.special_have_drink};
    const bool isDrunk = nth(drunk, kind) != 0, isFree = kind == TeaKind::Free;
    const bool isBought = isInTable(tea_.drink_status, kind);
    cell.setTexts({{"name", tr(format("TEA_KIND_%d", kind))},
                   {"energy", format("+%d", tea.energy)},
                   {"cups", isFree ? tr("TEA_ON_THE_HOUSE") : tr("TEA_CUPS", cupsOf(kind))},
                   {"drink_btn", tr(isDrunk ? "TEA_DRUNK" : "TEA_DRINK")},
                   {"price", tea.price}});
    cell.setShown({{"round", !isFree},
                   {"cake", kind == TeaKind::Special},
                   {"cookie", kind == TeaKind::Normal}});
    cell.button("drink_btn")->setEnabled(!isDrunk);
    cell.button("buy_btn")->setEnabled(!isBought);
    cell.onTap("drink_btn", [this, kind] { drink(kind); });
    cell.onTap("buy_btn", [this, kind] { buy(kind); });
  }

  void drink(int kind) {
    if (cupsOf(kind) < 1) return toast(tr("TEA_NO_CUP"));
    tea_.doDrink({{"type", kind}}, ifOk([this, kind] {
                   playSound("gain_item");
                   const int energy = TeaKind::of(kind).energy;
                   toast(kind == TeaKind::Free ? tr("TEA_SERVED", energy)
                                               : tr("TEA_TREATED", tea_.treat_player, energy));
                   showState();
                 }));
  }

  void buy(int kind) {
    const TeaKind tea = TeaKind::of(kind);
    const Done bought = ifOk([this] { tea_.loadDrinkInfo(always([this] { showState(); })); });
    offer(*this,
          {.cost = {{CRYSTAL_ICON, tea.price}},
           .brings = {coins("guild_coin", tea.coins)},
           .words = tr("TEA_ROUND_ALERT", tea.price, tea.cups, tea.coins)},
          [this, kind, bought] {
            tea_.buyDrink({{"type", kind}}, bought);
          });
  }

  TeaTalk& tea_ = model<TeaTalk>();
};
WINDOW(DrinkSelfWindow)
const Registered<Feature> teas{
    {.name = "drink_self", .load = [](Done done) { model<TeaTalk>().loadDrinkInfo(done); }}};

// Turns cups into activity of the guild, with a daily limit and up to the guild's ceiling.
class ExchangeDrinkWindow : public BaseWindow {
  void willOpen(const Value&) override {
    node<Slider>("slider")->onChange([this](float value) {
      showCups(static_cast<int>(static_cast<double>(value) * (maxBar_ - 1) / 100) + 1);
    });
    onTap("plus", [this] { slideTo(cups_ + 1); });
    onTap("minus", [this] { slideTo(cups_ - 1); });
    onTap("exchange_btn", [this] { tea_.loadDrinkInfo(ifOk([this] { exchange(); })); });
    slideTo(1);
  }

  void slideTo(int64_t cups) {
    showCups(static_cast<int>(std::clamp<int64_t>(cups, 1, maxBar_)));
    node<Slider>("slider")->setValue(100.f * static_cast<float>(cups_ - 1) /
                                     static_cast<float>(std::max(maxBar_ - 1, 1)));
  }

  void showCups(int cups) {
    cups_ = cups;
    setTexts({{"count", cups}, {"tip", tr("EXCHANGE_DRINK_TIP", cups, cups * pointsPerCup_)}});
    button("minus")->setEnabled(cups > 1);
    button("plus")->setEnabled(cups < maxBar_);
  }

  void exchange() {
    const int points = cups_ * pointsPerCup_;
    const int64_t room = tables::misc->guildVitalityGuildLimit - model<SelfGuild>().huoyue;
    if (points > room) {
      toast(tr("GUILD_HUOYUE_IS_FULL"));
      return slideTo(room / std::max(pointsPerCup_, 1));
    }
    if (cups_ > leftToday()) {
      toast(tr("GUILD_EXCHANGE_NUM_IS_FULL"));
      return slideTo(leftToday());
    }
    auto exchanged = [this, points] {
      toast(tr("GUILD_EXCHANGE_HUOYUE_OK", points));
      close();
      withWindow("drink_self", [](BaseWindow& window) { window.showState(); });
    };
    auto refused = [] {
      toast(tr("GUILD_DRINK_INIT_NUM_LIMIT", tables::misc->guildExchangeDrinkInit));
    };
    tea_.setExchangeDrink({{"num", cups_}}, ifOk(exchanged, refused));
  }

  int leftToday() const { return tables::misc->dayExchangeDrinkLimit - tea_.daily_exchange; }

  TeaTalk& tea_ = model<TeaTalk>();
  const int pointsPerCup_ = tables::misc->drinkExchangeActive;
  const int maxBar_ = std::max(leftToday(), 1);
  int cups_ = 1;
};
WINDOW(ExchangeDrinkWindow)

}  // namespace
}  // namespace vyn
