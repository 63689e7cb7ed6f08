#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "engine/widgets/check_box.h"
#include "game/heroes/growth/fill_bar.h"
#include "game/heroes/growth/practice.h"
#include "game/heroes/growth/wash_info.h"
#include "game/home/home_button.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {

// "wash_hero": the practice of the awakened heroes and pets.
class WashHeroWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "PRACTICE_RULE", .ruleTitle = "PRACTICE_TITLE"});
    gatherPupils();
    setShown({{"lesson", !pupils_.empty()}, {"nobody", pupils_.empty()}});
    if (pupils_.empty()) return;

    for (int type = 1; type <= 3; ++type) {
      const Ref<CheckBox> lock = node<CheckBox>(nameOf("lock", type));
      lock->onChange([this, type, &lock = *lock](bool isOn) { setLock(lock, type, isOn); });
    }
    std::vector<std::string> styles;
    for (int style = 1; style <= tables::practiceType->getTableLength(); ++style) {
      styles.push_back(tables::practiceType->getStyleName(style).value_or(""));
    }
    tabs("styles")->setTabs(styles, [this](size_t tab) {
      round_.style = static_cast<int>(tab) + 1;
      showPrice();
    });
    tabs("styles")->setGuard([](size_t tab) {
      const int vip = tables::practiceType->getOpenVip(static_cast<int>(tab) + 1);
      if (selfPlayer().vip < vip) toast(tr("PRACTICE_NEEDS_VIP", vip));
      return selfPlayer().vip >= vip;
    });
    tabs("styles")->choose(0);
    onTap("practise", [this] { practise(); });
    onTap("keep", [this] { decide(true); });
    onTap("drop", [this] { decide(false); });
    serverTime().every(1, *this, [this] { showPrice(); });
  }

  void showState() override {
    if (pupil_) showPupil();
  }

  static std::string nameOf(const char* node, int type) { return format("%s_%d", node, type); }

  static WashInfo::Chosen keyOf(const Unit& unit) {
    return {unitIDParams(unit).fields()[0].second.integer(), unit.isPet()};
  }

  void gatherPupils() {
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) pupils_.push_back(hero);
    for (const Ref<Pet>& pet : selfPlayer().getPets()) pupils_.push_back(pet);
    std::erase_if(pupils_, [](const Ref<Unit>& unit) { return !unit->isAwaken(); });
    const auto last = washInfo_.getWashInfo(selfPlayer().playerID);
    for (const Ref<Unit>& unit : pupils_) {
      const WashInfo::Chosen key = keyOf(*unit);
      if (!pupil_ || (last && last->heroID == key.heroID && last->isPet == key.isPet))
        pupil_ = unit;
    }
    // A hero or pet whose round was paid and awaits a decision comes first.
    if (!pupil_ || !practice_.outcomeOf(*pupil_).empty()) return;
    const auto waiting = std::ranges::find_if(
        pupils_, [this](const Ref<Unit>& unit) { return !practice_.outcomeOf(*unit).empty(); });
    if (waiting != pupils_.end()) pupil_ = *waiting;
  }

  void choose(const Ref<Unit>& unit) {
    pupil_ = unit;
    washInfo_.persist(selfPlayer().playerID, keyOf(*unit).heroID, unit->isPet());
    showPupil();
  }

  void setLock(CheckBox& box, int type, bool isOn) {
    round_.locks[type - 1] = isOn;
    if (!round_.exists()) {
      round_.locks[type - 1] = false;
      box.setOn(false);
      toast(tr("PRACTICE_ALL_LOCKED"));
    }
    showPrice();
  }

  void showPupil() {
    list("pupils")->show(pupils_, [this](LayoutHost& cell, const Ref<Unit>& unit) {
      setAvatarBorder(*unit, *cell.node("face"));
      cell.setTexts({{"name", unit->getName()}});
      const bool isChosen = unit == pupil_;
      // Another hero's or pet's round that is still undecided.
      cell.setShown(
          {{"chosen", isChosen}, {"waits", !isChosen && !practice_.outcomeOf(*unit).empty()}});
      cell.onTap("background", [this, unit] { choose(unit); }, {.scale = PressScale()});
    });
    const std::vector<int> outcome = practice_.outcomeOf(*pupil_);
    setTexts({{"name", pupil_->getName()},
              {"power", tr("UNIT_LEVEL_AND_POWER", pupil_->getLevel(), pupil_->getZhandouli())}});
    setShown({{"before", outcome.empty()}, {"after", !outcome.empty()}});
    for (int type = 1; type <= 3; ++type) showAttribute(type, outcome);
    showPrice();
  }

  void showAttribute(int type, const std::vector<int>& outcome) {
    const int id = pupil_->getTableID(), points = nth(pupil_->getPractice(), type);
    const int change = outcome.empty() ? 0 : nth(outcome, type) - points;
    const int need = static_cast<int>(nth(tables::hero->getPracticeNeeds(id), type));
    const int award = static_cast<int>(nth(tables::hero->getPracticeAttrType(id), type));
    fillBar(*node(nameOf("bar", type)), points, round_.maxPoints());
    label(nameOf("change", type))->setStyle(change < 0 ? "bad" : "good");
    label(nameOf("change", type))->setFontSize(32);
    label(nameOf("award", type))->setStyle(points >= need ? "good" : "note");
    setTexts({{nameOf("attr", type), tables::attr->name(type)},
              {nameOf("points", type), format("%'d / %'d", points, round_.maxPoints())},
              {nameOf("change", type),
               outcome.empty() ? "" : (change < 0 ? "" : "+") + std::to_string(change)},
              {nameOf("award", type),
               award == 0 ? ""
                          : tr("PRACTICE_AWARD", need, tables::attr->name(award),
                               nth(tables::hero->getPracticeAttrValue(id), type))}});
  }

  void showPrice() {
    const PracticeRound::Payment payment = practice_.paymentOf(round_);
    const int64_t tickets = itemCount(tables::misc->practiceTicketId);
    const int64_t wait = practice_.secondsToFreeRound();
    node<PriceButton>("practise")->setMoney(round_.takesGold() ? "mana" : "crystal");
    setTexts(
        {{"price", round_.price(payment)},
         {"range", tr("PRACTICE_RANGE", tables::practiceType->getLowerLimit(round_.style),
                      tables::practiceType->getUpLimit(round_.style))},
         {"free", payment == PracticeRound::Payment::Ticket ? tr("PRACTICE_BY_TICKET", tickets)
                  : wait > 0 ? tr("PRACTICE_FREE_IN", formatDuration(wait, DurationStyle::TwoUnits))
                             : tr("PRACTICE_FREE")}});
  }

  void practise() {
    if (!round_.canRaise(pupil_->getPractice())) return toast(tr("PRACTICE_AT_TOP"));
    const int64_t price = round_.price(practice_.paymentOf(round_));
    if (!checkFunds({{round_.takesGold() ? MANA_ICON : CRYSTAL_ICON, price}})) return;
    practice_.practise(pupil_, round_, ifOk([this] {
                         playSound("train_exp_up");
                         showPupil();
                       }));
  }

  void decide(bool keep) {
    practice_.decide(pupil_, keep, ifOk([this, keep] {
                       if (keep) playSound("hero_upskill");
                       showPupil();
                     }));
  }

  Practice& practice_ = model<Practice>();
  WashInfo washInfo_;
  std::vector<Ref<Unit>> pupils_;
  Ref<Unit> pupil_;
  PracticeRound round_;
};
WINDOW(WashHeroWindow)

const Registered<Feature> practiceFeature{
    {.name = "wash_hero", .function = FunctionID::ID_PRACTICE, .load = [](Done done) {
       model<Practice>().getPracticeInfo(done);
     }}};
const Registered<HomeButton> practiceButton{
    {.id = "practice",
     .place = "school",
     .order = 50,
     .text = "PRACTICE_TITLE",
     .picture = "images/icon/function/practice.png",
     .function = FunctionID::ID_PRACTICE,
     .feature = "wash_hero",
     .hasNews = [] { return model<Practice>().checkPracticeRedMark(); }}};

}  // namespace
}  // namespace vyn
