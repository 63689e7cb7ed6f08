#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "base/tables/vip.h"
#include "base/text/brace_runs.h"
#include "base/text/colors.h"
#include "base/text/marked_text.h"
#include "base/widgets/chosen_tab.h"
#include "game/battle/team/team_sources.h"
#include "game/guild/lending/guild_lending.h"
#include "game/guild/members/guild_cards.h"
#include "game/guild/members/guild_hall.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/ColorMode.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {

size_t maxLentHeroes() { return static_cast<size_t>(tables::vip->employee(selfPlayer().vip)); }

std::string nameWithColor(const Unit& unit) {
  return unit.getName() + std::string(Color2Level[unit.getColor()]);
}

void showLentFace(Node& place, const Ref<Unit>& unit) {
  if (const Ref<Pet> pet = unit.as<Pet>()) return setPetAvatar(place, pet, {.hideName = true});
  setAvatarBorderWithLevelAndHpNewUI(*unit, place);
}

void loadLoans(Done done) {
  GuildLending& lending = model<GuildLending>();
  lending.loadSentHeros(doneIfOk(
      lending, [&lending, done] { lending.loadRentPets(done); }, done));
}

// What the player has lent and what it has earned, and on a second page what the mates offer.
class HireHeroWindow : public BaseWindow {
 public:
  enum GirlType { Lent = 1, OnOffer };

  void willOpen(const Value&) override {
    closeOnGuildLoss(*this);
    tabs("pages")->setTabs({tr("HIRE_LENT"), tr("HIRE_ON_OFFER")}, [this](size_t page) {
      if (page == 0) return updateSentList();
      showOffers();
    });
    tabs("pages")->setLoader([this](size_t page, const Done& loaded) {
      if (page == 0) return loaded();
      loadOffers(loaded);
    });
    onTap("lend_btn", [this] { chooseLoan(); });
  }

  void showState() override {
    if (girlType == Lent) updateSentList();
  }

  void updateSentList() {
    const Value &heroes = lending_.getSentHeros(), &pets = lending_.getRentPets();
    Value::List loans = heroes.items();
    loans.insert(loans.end(), pets.begin(), pets.end());
    turnTo(Lent, "windows/guild/lending/loan", tr("HIRE_NOTHING_LENT"));
    setTexts({{"note", tr("HIRE_LENT_COUNT", heroes.size(), maxLentHeroes(), pets.size(),
                          GuildLending::maxLentPets)}});
    list("rows")->show(loans, [this](LayoutHost& cell, const Value& loan) { show(cell, loan); });
  }

  GirlType girlType = Lent;

 private:
  void turnTo(GirlType page, const char* cell, const std::string& empty) {
    if (std::exchange(girlType, page) != page) list("rows")->scrollTo(0);
    tabs("pages")->highlight(page - 1);
    list("rows")->setCell(cell);
    list("rows")->setEmptyText(empty);
    setShown({{"lend_btn", page == Lent}});
  }

  void show(LayoutHost& cell, const Value& loan) {
    const bool isPet = loan.has("pet_id");
    const Ref<Unit> unit = isPet ? Ref<Unit>(selfPlayer().getPetByID(loan["pet_id"].integer()))
                                 : selfPlayer().getHeroByID(loan["partner_id"].integer());
    if (unit) showLentFace(*cell.node("face"), unit);
    const int64_t lent = serverTime().getServerTime() - loan["time"].integer();
    cell.setTexts({{"name", unit ? nameWithColor(*unit) : ""},
                   {"story", loan.has("time")
                                 ? tr("HIRE_LOAN_STORY", roughDuration(lent), loan["hired"].toInt())
                                 : ""},
                   {"mana", loan["mana"].integer()}});
    cell.setShown({{"mana", loan.has("mana")}});
    cell.onTap("back_btn", [=, this] {
      const Done done = ifOk([this, before = selfPlayer().mana] {
        toast(tr("HIRE_TAKEN_BACK", num2ThousandsStr(selfPlayer().mana - before)));
        if (girlType == Lent) updateSentList();
      });
      if (isPet) return lending_.getRentPetBack({{"pet_id", loan["pet_id"]}}, done);
      lending_.getRentBack({{"partner_id", loan["partner_id"]}}, done);
    });
  }

  void chooseLoan() {
    Value busy = Value::list();
    for (const Value& loan : lending_.getSentHeros()) busy.add(loan["partner_id"]);
    openWindow("choose_heros", {{"busyHeros", busy}, {"sentHeros", lending_.getSentHeros()}});
  }

  void loadOffers(const Done& loaded) {
    lending_.loadAllTeamHeros(
        {}, ifOk([this, loaded] { lending_.loadAllTeamPets({}, loaded); }, loaded));
  }

  void showOffers() {
    std::vector<Ref<Unit>> offers;
    for (const Ref<Hero>& hero : rentableHeros(lending_.getAllTeamHeros())) offers.push_back(hero);
    for (const Ref<Pet>& pet : rentablePets(lending_.getAllTeamPets())) offers.push_back(pet);
    turnTo(OnOffer, "windows/guild/lending/offer", tr("HIRE_NO_OFFERS"));
    setTexts({{"note", tr("HIRE_OFFER_NOTE")}});
    list("rows")->show(offers, [](LayoutHost& cell, const Ref<Unit>& unit) {
      showLentFace(*cell.node("face"), unit);
      cell.setTexts({{"name", nameWithColor(*unit)},
                     {"story", tr("HIRE_LENT_BY", unit->notes["player_name"].text())},
                     {"mana", unit->notes["rent_need_mana"].integer()}});
      cell.setShown({{"not_now", !hasFlag(*unit, "can_rent")}});
    });
  }

  GuildLending& lending_ = model<GuildLending>();
};
WINDOW(HireHeroWindow)

const Registered<Feature> hiring{{.name = "hire_hero",
                                  .function = FunctionID::ID_GUILD,
                                  .refusal = guildRefusal,
                                  .load = loadLoans}};

const Registered<GuildButton> hiringButton{{.id = "hire_hero",
                                            .order = 30,
                                            .text = "HIRE_TITLE",
                                            .picture = "images/icon/function/heroes.png"}};

// Whom to lend. `busyHeros` are the ids of those who aren't offered; of `sentHeros` only the number
// counts.
class ChooseHerosWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    sentHeros_ = params["sentHeros"].size();
    filtCanRentPets();
    filtCanSentHeros(params["busyHeros"]);
    onTap("btn_hero", [this] { showPage(false); });
    onTap("btn_pet", [this] { showPage(true); });
    showPage(false);
  }

  void rentHeroOK(int64_t heroID) { lending_.rentHero({{"partner_id", heroID}}, afterLoan()); }
  void rentPetOK(int64_t petID) { lending_.rentPet({{"pet_id", petID}}, afterLoan()); }
  void lend(const Ref<Unit>& unit) {
    if (const Ref<Pet> pet = unit.as<Pet>()) return rentPetOK(pet->getPetID());
    rentHeroOK(unit.as<Hero>()->getHeroID());
  }

 private:
  void filtCanRentPets() {
    for (const Ref<Pet>& pet : selfPlayer().getPets()) {
      const bool isLent = std::ranges::any_of(lending_.getRentPets(), [&](const Value& loan) {
        return loan["pet_id"].integer() == pet->getPetID();
      });
      if (!isLent && pet->isBorn() != 0) pets_.push_back(pet);
    }
  }

  void filtCanSentHeros(const Value& busy) {
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
      if (!isInTable(busy.integers(), hero->getHeroID())) heros_.push_back(hero);
    }
    std::ranges::sort(heros_, heroNormalSort);
  }

  void showPage(bool ofPets) {
    showChosen(*button("btn_hero"), !ofPets);
    showChosen(*button("btn_pet"), ofPets);
    list("units")->show(ofPets ? pets_ : heros_, [this](LayoutHost& cell, const Ref<Unit>& unit) {
      showLentFace(*cell.node("face"), unit);
      cell.setTexts({{"name", unit->getName()}});
      cell.onTap("plate", [this, unit] { offer(unit); }, {.scale = PressScale()});
    });
    list("units")->scrollTo(0);
  }

  void offer(const Ref<Unit>& unit) {
    if (!unit->isPet() && sentHeros_ >= maxLentHeroes()) return toast(tr("SEND_HERO_TIP"));
    if (unit->isPet() && lending_.getRentPets().size() >= GuildLending::maxLentPets) {
      return toast(tr("RENT_PET_MAX"));
    }
    const Ref<Node> line = createMultiColorTxt(
        tr("SHE_TUAN_TEXT_49") + "#343434#" + nameWithColor(*unit) + tr("SHE_TUAN_TEXT_50"),
        {.color = color::BLACK});
    confirm({}, [this, unit] { lend(unit); }, {{"label", line}, {"colorMode", ColorMode::YELLOW}});
  }

  Done afterLoan() {
    return ifOk([this] {
      withWindow<HireHeroWindow>("hire_hero", [](HireHeroWindow& hire) {
        if (hire.girlType == HireHeroWindow::Lent) hire.updateSentList();
      });
      close();
    });
  }

  GuildLending& lending_ = model<GuildLending>();
  std::vector<Ref<Unit>> heros_, pets_;
  size_t sentHeros_ = 0;
};
WINDOW(ChooseHerosWindow)

// Another form of the question, for a `pet` or a `hero`. It lends through the open "choose_heros".
class ChooseHerosAlertWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Unit> rent = params[params.has("pet") ? "pet" : "hero"].as<Unit>();
    if (!rent) throw Error("choose_heros_alert: nobody to lend");
    colorWords(*rent);
    auto agree = [this, rent] {
      withWindow<ChooseHerosWindow>("choose_heros", [&](auto& chooser) { chooser.lend(rent); });
      close();
    };
    onTap("right_btn", agree, {.sound = "ui_close_window"});
    onTap("cancel_btn", [this] { close(); }, {.sound = "ui_close_window"});
  }

  void colorWords(const Unit& rent) {
    const Color quality =
        isSuperHero(rent.getTableID()) ? color::SUPER_HERO : color::HERO_QUALITY(rent.getColor());
    Node& line = *node("text_1");
    float x = 0;
    for (const BraceRun& run : braceRuns(tr("LEND_HERO_ALERT"), {nameWithColor(rent)})) {
      const Ref<Label> piece = make<Label>(run.text, 25);
      piece->setTextColor(run.value ? quality : color::BLACK);
      if (run.value) piece->setShadow();
      piece->setAnchor(0, 0.5f);
      piece->setPosition(x, 0);
      line.addChild(piece);
      x += piece->contentSize().width + 3;
    }
    line.setContentSize({x, 0});
  }
};
WINDOW(ChooseHerosAlertWindow)

}  // namespace
}  // namespace vyn
