#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "base/windows/tied.h"
#include "game/guide/guide_window.h"
#include "game/heroes/detail/hero_screen.h"
#include "game/heroes/growth/cost_tip.h"
#include "game/heroes/growth/exp_potions.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// Experience that a hero has drunk and the server hasn't confirmed. The hero shows it already, and
// loses it if a login is loaded in the meantime.
class UnconfirmedExp : public Object {
 public:
  explicit UnconfirmedExp(const Ref<Hero>& hero) : hero_(hero), level_(hero->getLevel()) {
    listen(event::LOGIN_RELOADED, *this, [this](const Event&) {
      level_ = hero_->getLevel();
      hero_->addExp(exp_, ownLevelCap());
    });
  }
  void add(int64_t exp) { exp_ += exp; }
  // `known` is the hero's experience according to the server.
  void settle(int64_t exp, bool isOk, const Value& known) {
    exp_ -= exp;
    if (isOk && known.isNothing()) return;
    const int64_t right = known.isNothing() ? hero_->getExp() - exp : known.integer() + exp_;
    hero_->setLevel(level_);
    hero_->setExp(right, ownLevelCap());
  }

 private:
  Ref<Hero> hero_;
  int level_;
  int64_t exp_ = 0;
};

// "add_exp": the `hero` drinks experience, over the HeroScreen `wnd`. Its level rises with each
// sip; a press is sent to the server when it ends, and undone if the server refuses it.
class AddExpWindow : public BaseWindow {
  // What the hero has drunk of one item that the server doesn't know of yet.
  struct Sips {
    int64_t count = 0, exp = 0;  // in this press
    bool wasPressed = false;
    std::optional<int64_t> sent;  // while a request is out
  };

  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    if (!hero_) return close();
    heroMainWnd = params["wnd"].as<HeroScreen>();
    // It stands aside, so that the hero is seen to grow.
    if (heroMainWnd) {
      addBlockLayer({.color = shade()});
      contentView()->setPosition(contentView()->position() - Point{316, 0});
      background()->touch().setSwallow(true);
    }
    maxLev = ownLevelCap();
    unconfirmed_ = make<UnconfirmedExp>(hero_);
    onTap("button_selfdrink", [this] { offerSelfDrink(); });
  }

  // Light over the hero's screen, so that the hero is seen.
  Color shade() const { return heroMainWnd ? Color{0, 0, 0, 40} : BlockLayer().color; }

  bool mayShowState() const override {
    return std::ranges::none_of(
        sips_, [](const auto& of) { return of.second.wasPressed || of.second.sent; });
  }
  void showState() override {
    showProgress();
    list("list")->show(heroExpPotions, [this](LayoutHost& row, int item) { fillRow(row, item); });
  }

  void didOpen(const Value&) override {
    // A second finger beside the window doesn't end a press.
    addBlockLayer(
        {.color = shade(), .closes = false, .touchEnded = [this] {
           if (std::ranges::none_of(sips_, [](auto& of) { return of.second.wasPressed; })) {
             playCloseSound();
             close();
           }
         }});
    playGuide();
  }

  void willClose(const Value&) override {
    if (!hero_) return;
    for (int item : heroExpPotions) report(item);
    closeWindow("selfdrink_tip");
    onScreen([](HeroScreen& screen) {
      screen.setSkillContainer();
      screen.updateCollectWindow();
    });
  }

  void didClose(const Value&) override {
    if (guideStep() != GuideStoryType::GUIDE_LEVUP_FOUR) return;
    withWindow("hero_main", [](BaseWindow& screen) { screen.playGuide(); });
  }

  void playGuide() override {
    StoryData& story = StoryData::get();
    if (story.getGuideID() == GuideStoryType::GUIDE_LEVUP_THREE) {
      showGuideWnd(*rowOf(heroExpPotions[0])->node("use"),
                   {.hand = Side::Right, .tip = {200, 250}, .mirrored = true, .size = {150, 70}});
      list("list")->touch().setEnabled(false);
      story.setGuideID(GuideStoryType::GUIDE_LEVUP_FOUR);
      story.persist(GuideStoryType::ACTIVITY_START);
      selfPlayer().sendOperationLog(StatID::ID_LEVUP_);
    } else if (story.getGuideID() == GuideStoryType::GUIDE_LEVUP_FOUR) {
      close();
    }
  }

  // -- What is shown

  void onScreen(const std::function<void(HeroScreen&)>& deed) {
    if (const Ref<HeroScreen> screen = heroMainWnd.lock()) deed(*screen);
  }

  void refreshScreen(unsigned parts) {
    onScreen([parts](HeroScreen& screen) { screen.refresh(parts); });
  }

  Ref<LayoutHost> rowOf(int item) const {
    return list("list")->cell(std::ranges::find(heroExpPotions, item) - heroExpPotions.begin());
  }

  int64_t countLeft(int item) {
    const Sips& sips = sips_[item];
    return itemCount(item) - sips.count - sips.sent.value_or(0);
  }

  void fillRow(LayoutHost& row, int item) {
    setItemBorder(*row.node("item"), item);
    row.setTexts({{"item_title", tables::item->name(item)},
                  {"node_pos", tr("EXP_ITEM_DESC", tables::item->exp(item))}});
    showCount(row, item);
    onHold(*row.node("use"), [this, item] { addExp(item); },
           {.scale = PressScale::times(0.9f), .release = [this, item] { report(item); }});
  }

  void showCount(LayoutHost& row, int item) {
    row.setTexts({{"num_text", countLeft(item)}});
    row.button("use")->setEnabled(!sips_[item].sent);
  }

  void showCount(int item) {
    if (const Ref<LayoutHost> row = rowOf(item)) showCount(*row, item);
  }

  void showProgress() {
    setTexts({{"txt_lev", hero_->getLevel()}, {"txt_exp", expText(*hero_)}});
    refreshScreen(HeroPart::Exp | HeroPart::Power);
  }

  void showSip(LayoutHost& row, int64_t count) {
    Node& icon = *row.node("item");
    if (const Ref<SpineEffect> effect = createEffect(
            "skeletons/ui_effect/common_effect_exp_click/common_effect_exp_click", 0.7f)) {
      icon.add(effect, 20).setPosition(middleOf(icon));
      effect->play([&effect = *effect] { effect.run(removeSelf()); });
    }
    Label& counter = *row.label("use_num");
    counter.setText(countText(count, "X"));
    counter.setVisible(true);
    counter.stopActions();
    counter.run(sequence(delay(0.1), hide()));
  }

  void showGain(int levels) {
    levelUpCount_ += levels;
    showProgress();
    onScreen([&](HeroScreen& screen) {
      if (levels > 0) return screen.playLevelUpEffect();
      screen.playEatExpEffect();
    });
    if (levels > 0) refreshScreen(HeroPart::Equipment);
  }

  void celebrate() {
    const int levels = std::exchange(levelUpCount_, 0);
    if (levels <= 0) return;
    std::map<int, double> gains;
    for (int type : {AttributeType::STRENGTH, AttributeType::WISE, AttributeType::AGILE}) {
      gains[type] =
          levels * tables::hero->getHeroAttrGrow(hero_->getTableID(), type, hero_->getStar());
    }
    onScreen([&](HeroScreen& screen) { screen.cheer(screen.getFloatAttrs(gains)); });
  }

  // -- One item after the other

  void addExp(int item) {
    Sips& sips = sips_[item];
    sips.wasPressed = true;
    if (countLeft(item) <= 0) return toast(tr("EXP_ITEM_ABSENCE"));
    if (hero_->getExp() >= hero_->totalExp(maxLev)) {
      playSound("train_exp_max");
      return toast(tr("EXP_FULL"));
    }
    const Ref<LayoutHost> row = rowOf(item);
    const int64_t before = hero_->getExp();
    const int level = hero_->getLevel();
    hero_->addExp(tables::item->exp(item), maxLev);
    showGain(hero_->getLevel() - level);
    ++sips.count;
    sips.exp += hero_->getExp() - before;
    unconfirmed_->add(hero_->getExp() - before);
    if (!row) return;
    showCount(*row, item);
    showSip(*row, sips.count);
  }

  // The hero is corrected even if this window has closed by then.
  void report(int item) {
    if (!sips_[item].wasPressed) return;
    const Sips press = std::exchange(sips_[item], {.sent = sips_[item].count});
    showCount(item);
    auto settle = [unconfirmed = unconfirmed_, gained = press.exp,
                   shown = Done(*this, [this, item](int code, const Value& reply) {
                     showReply(item, code == error::OK, reply.has("item_id"));
                   })](int code, const Value& reply) {
      unconfirmed->settle(gained, code == error::OK, reply["partner_exp"]);
      shown(code, reply);
    };
    selfPlayer().addPartnerExp({{"item_id", item},
                                {"partner_id", hero_->getHeroID()},
                                {"item_num", press.count},
                                {"total_num", itemCount(item)}},
                               {selfPlayer(), settle});
  }

  void showReply(int item, bool isOk, bool isCorrected) {
    sips_[item].sent.reset();
    showCount(item);
    showProgress();
    if (!isOk) levelUpCount_ = 0;
    if (isOk && !isCorrected) {
      celebrate();
      onScreen([](HeroScreen& screen) {
        screen.CheckOneClick();
        screen.updateSuperHero();
      });
    }
    refreshScreen(HeroPart::Equipment);
    playGuide();
  }

  // -- All at once

  void offerSelfDrink() {
    if (hero_->getLevel() >= maxLev) return toast(tr("ALREAY_MAX_LEV"));
    const ExpPotions potions = expPotionsToReach(*hero_, maxLev, heroExpPotions);
    if (potions.exp <= 0) return toast(tr("EXP_ITEM_ABSENCE"));
    SelfDrinkTipWindow::open({{"items", potions.costs()}, {"heroName", hero_->getName()}},
                             tied(*this, [this, potions](const Value& agreed) {
                               if (agreed) selfDrink(potions);
                             }));
  }

  void selfDrink(const ExpPotions& potions) {
    const Done end = always([this] {
      showEverything();
      close();
    });
    const Done shown = end.after(*this, [this, before = hero_->getLevel()] {
      showGain(hero_->getLevel() - before);
      celebrate();
    });
    const auto addExp = [hero = hero_, exp = potions.exp] { hero->addExp(exp, ownLevelCap()); };
    selfPlayer().addPartnerExps({{"items", potions.items}, {"partner_id", hero_->getHeroID()}},
                                shown.after(selfPlayer(), addExp));
  }

  void showEverything() {
    showProgress();
    list("list")->refresh();
    refreshScreen(HeroPart::Growth);
  }

  Ref<Hero> hero_;
  Weak<HeroScreen> heroMainWnd;
  int maxLev = 0;
  Ref<UnconfirmedExp> unconfirmed_;
  int levelUpCount_ = 0;  // not yet celebrated
  std::map<int, Sips> sips_;
};
WINDOW(AddExpWindow)

}  // namespace
}  // namespace vyn
