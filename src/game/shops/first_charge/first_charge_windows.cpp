#include "base/names/constants.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/text/progress.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/shops/first_charge/first_charge.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/ChargeState.h"

// The windows of the first purchases. Each is opened with the record of its activity.
namespace vyn {
namespace {

std::vector<Reward> itemsOfGift(int gift) {
  return getFormatItemsByIdNums(tables::gift->items(gift), tables::gift->itemNum(gift));
}

// The items, and then crystals and gold.
std::vector<Reward> rowOfGift(int gift, bool withHero) {
  std::vector<Reward> row = itemsOfGift(gift);
  if (!withHero) std::erase_if(row, [](const Reward& item) { return item.isHero(); });
  if (const int crystals = tables::gift->crystal(gift)) row.push_back({CRYSTAL_ICON, crystals});
  if (const int gold = tables::gift->mana(gift)) row.push_back({MANA_ICON, gold});
  return row;
}

int heroOfGift(int gift) {
  const std::vector<Reward> items = itemsOfGift(gift);
  const auto hero = std::ranges::find_if(items, &Reward::isHero);
  return hero == items.end() ? 0 : hero->id;
}

// The whole figure, as high as the place; holding it shows who it is.
void showHeroCard(Node& place, int hero) {
  place.removeAllChildren();
  if (hero == 0) return;
  Sprite& card =
      place.add(make<Sprite>(tables::model->transparentCard(tables::hero->modelID(hero))));
  addTips(card, {{"id", hero}});
  card.setAnchor(0.5f, 0.5f);
  card.setScale(place.contentSize().height / card.contentSize().height);
  card.setPosition(place.contentSize().width / 2, place.contentSize().height / 2);
}

// What these windows have in common.
class FirstChargeWindow : public BaseWindow {
 protected:
  enum class Face { Charge, Claim, Claimed };

  const Value& details() const { return record_["details"]; }
  int64_t charged() const { return details()["charge"].integer(); }
  bool isAwarded() const { return details()["is_awarded"].integer() == 1; }
  Face storeFace() const {
    if (isAwarded()) return Face::Claimed;
    return charged() >= firstStoreTarget ? Face::Claim : Face::Charge;
  }

  void showFace(const char* name, Face face, const char* toCharge = "FIRST_STORE_AWARD_TEXT9") {
    const char* texts[] = {toCharge, "FIRST_STORE_AWARD_TEXT7", "FIRST_STORE_AWARD_TEXT8"};
    setTexts({{name, tr(texts[static_cast<int>(face)])}});
    node(name)->setStyle(face == Face::Charge ? "gold" : "green");
  }
  void showGift(const char* hero, const char* row, int gift) {
    showHeroCard(*node(hero), heroOfGift(gift));
    showRewards(*node(row), rowOfGift(gift, false));
  }
  void showProgress(const char* bar, const char* text, const std::string& before = {}) {
    constexpr float length = 388;
    fillBar(*picture(bar), length, std::min(static_cast<float>(charged()) / firstStoreTarget, 1.f));
    setTexts({{text, before + progressText(charged(), firstStoreTarget)}});
  }

  void goToCharge(Value params = {}) {
    openWindow("vip_recharge", params.set("chargeState", ChargeState::diamond));
  }
  void claim(int activity, const Value& awardID, std::function<void()> taken) {
    if (std::exchange(isClaiming_, true)) return;
    claimFirstCharge(activity, awardID, {*this, [this, taken](int code, const Value&) {
                                           isClaiming_ = false;
                                           if (code == error::OK) taken();
                                         }});
  }
  void claimStoreAward(std::function<void()> taken) {
    claim(Activities::FirstStoreAward, details()["award_id"], std::move(taken));
  }
  // Each purchase changes it.
  void followRecord(const Value& record) {
    record_ = record;
    follow(activityList());
  }

  // The record as the list has it now.
  void showState() final {
    const ActivityList& list = activityList();
    record_.set("details", list.details(activityOf(record_)));
    if (record_.has("hasUnlimitGift")) {
      record_.set("hasUnlimitGift", list.details(unlimitTableId())["is_awarded"]);
    }
    update();
  }
  virtual void update() = 0;

  // Openers add these to the record of FirstStoreAward. Without them the gift has just been taken.
  bool hasUnlimitGift() const { return record_["hasUnlimitGift"].integer(1) == 1; }
  int unlimitTableId() const { return record_["UnlimitTableId"].toInt(Activities::FirstRecharge); }

  Value record_;

 private:
  bool isClaiming_ = false;
};

// The window "first_charge_new": the gift of FirstRechargeNew, item by item.
class FirstChargeNewWindow : public FirstChargeWindow {
  void willOpen(const Value& params) override {
    followRecord(params);
    showHeroCard(*node("hero_container"), featuredHero());
    node("btn_show")->setVisible(hasFeature("tujian_herodetail"));
    onTap("btn_show", [this] {
      openWindow("tujian_herodetail", {{"heros", showcase()}, {"current", 1}, {"showType", 2}});
    });
    onTap("btn_charge", [this] {
      if (face() != Face::Claim) return goToCharge();
      claim(Activities::FirstRechargeNew, 1, [this] { close(); });
    });
    node("container")->setScale(0);
  }

  void didOpen(const Value&) override { playWindowAction(); }

  static int gift() { return tables::firstChargeNewGiftTable->getGiftID(1); }
  static int featuredHero() {
    constexpr int usual = 10001180;
    return tables::hero->has(usual) ? usual : heroOfGift(gift());
  }

  static std::vector<Ref<Hero>> showcase() {
    std::vector<Ref<Hero>> heroes;
    for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
      if (getOriginHeroId(hero->getTableID()) == featuredHero()) heroes.push_back(hero);
    }
    if (heroes.empty()) heroes.push_back(Hero::uncollected(featuredHero()));
    return heroes;
  }

  Face face() const {
    if (isAwarded()) return Face::Claimed;
    return details()["can_award"].integer() == 1 ? Face::Claim : Face::Charge;
  }

  void update() override {
    showFace("btn_charge", face(), "ACTIVITY_1130_TIP4");
    node("btn_charge")->setOpacity(face() == Face::Claimed ? 130 : 255);
  }

  void playWindowAction() {
    constexpr float stageWidth = 1280;
    Node& container = *node("container");
    const Point home = container.position();
    container.setPosition(stageWidth, home.y);
    container.setScale(1, 0.01f);
    container.run(sequence(moveTo(0.1, home), scaleTo(0.1, 1, 1), scaleTo(0.05, 1, 1.3f),
                           scaleTo(0.05, 1, 1), call([this] { showItems(); })));
  }

  void showItems() {
    list("list")->show(itemsOfGift(gift()), [](LayoutHost& cell, const Reward& item) {
      showRewards(*cell.node("icon"), {item});
      cell.setTexts(
          {{"txt_name", item.isHero() ? tables::hero->name(item.id) : tables::item->name(item.id)},
           {"txt_message", item.isHero() ? coming(item.id) : tables::item->desc1(item.id)}});
    });
  }

  // A player who already has the hero gets pieces.
  static std::string coming(int hero) {
    if (!selfPlayer().getHeroIgnoreAwaken(hero)) return tr("FIRST_CHARGE_HERO");
    return tr("FIRST_CHARGE_PIECES", TotalStarSuipian[tables::hero->initialStar(hero)]);
  }
};

// The window "firststore_new": on page 1 the choice of three gifts, on page 2 the award for the
// sum.
class FirstStoreAwardNewWindow : public FirstChargeWindow {
  void willOpen(const Value& params) override {
    followRecord(params);
    onTap("page_left", [this] { turnTo(1); });
    onTap("page_right", [this] { turnTo(2); });
    onTap("charge_btn", [this] {
      if (page_ != 2 || storeFace() != Face::Claim) return goToCharge();
      claimStoreAward([this] {
        page_ = hasUnlimitGift() ? 2 : 1;
        showState();
      });
    });
    for (int index : {1, 2, 3}) {
      const std::string number = std::to_string(index);
      showHeroCard(*node("card" + number), heroOfGift(tables::activityFirstCharge->giftId(index)));
      onTap("get_btn" + number, [this, index] { showChoice(index); });
    }
    showGift("hero_container", "item_scroll", firstStoreGift);
    page_ = hasUnlimitGift() ? 2 : 1;
    playWindowAction();
    revealGift();
  }

  void update() override {
    showProgress("progress_bar", "progress_txt");
    turnTo(page_);
  }

  void turnTo(int page) {
    page_ = page;
    setShown({{"page_left", page == 2},
              {"page_right", page == 1},
              {"three_select", page == 1},
              {"zhilong_container", page == 2}});
    const char* choice = hasUnlimitGift() ? "FIRST_STORE_AWARD_TEXT8"
                         : charged() == 0 ? "FIRST_STORE_AWARD_TEXT6"
                                          : "FIRST_STORE_AWARD_TEXT7";
    for (const char* name : {"get_btn1", "get_btn2", "get_btn3"}) {
      setTexts({{name, tr(choice)}});
      button(name)->setEnabled(!hasUnlimitGift());
    }
    showRedPoint(*node("page_right"), storeFace() == Face::Claim);
    const Face face = page == 1 ? Face::Charge : storeFace();
    showFace("charge_btn", face);
    node("charge_btn")->setOpacity(face == Face::Claimed ? 130 : 255);
  }

  void showChoice(int index) {
    auto chosen = [this] {
      record_.set("hasUnlimitGift", 1);
      turnTo(isAwarded() ? page_ : 2);
    };
    openWindow("firststore_confirm", {{"index", index},
                                      {"UnlimitTableId", unlimitTableId()},
                                      {"can_award", !hasUnlimitGift() && charged() > 0},
                                      {"callback", chosen}});
  }

  // The three choices and their title slide in, one after the other.
  void playWindowAction() {
    constexpr double step = 0.2;
    const std::pair<const char*, Point> entries[] = {
        {"hero2", {0, 20}}, {"hero1", {0, 20}}, {"hero3", {0, 20}}, {"titile_bg1", {-20, 0}}};
    double start = 0;
    for (const auto& [name, offset] : entries) {
      slideIn(*node(name), offset, start, step);
      start += step;
    }
  }

  void revealGift() {
    constexpr double step = 0.06;
    int place = 0, shown = 0;
    for (const Reward& item : itemsOfGift(firstStoreGift)) {
      ++place;
      if (item.isHero()) continue;
      const Ref<Node> icon = node("item_scroll")->find("reward_" + std::to_string(++shown));
      slideIn(*icon, {}, step * place, 0);
    }
    slideIn(*node("hero_container"), {}, step * (place + 1), 0);
    slideIn(*node("title_bg2"), {-30, 0}, step * (place + 1), 0.3);
  }

  static void slideIn(Node& node, Point offset, double start, double seconds) {
    const Point home = node.position();
    node.setVisible(false);
    node.setPosition(home + offset);
    node.run(sequence(delay(start), show(), moveTo(seconds, home)));
  }

  int page_ = 1;
};

// The window "firststore_confirm": the choice `index`. With `can_award` it is claimed of the
// activity `UnlimitTableId`, and then `callback` runs.
class FirstStoreConfirmAwardWindow : public FirstChargeWindow {
  void update() override {}
  void willOpen(const Value& params) override {
    const int index = params["index"].toInt();
    const bool canAward = static_cast<bool>(params["can_award"]);
    showGift("hero_container", "item_scroll", tables::activityFirstCharge->giftId(index));
    node("close")->setVisible(canAward);
    onTap("sure_btn", [this, params, index, canAward] {
      if (!canAward) return close();
      claim(params["UnlimitTableId"].toInt(), index, [this, params] {
        params["callback"]();
        close();
      });
    });
  }
};

// The window "firststore": first the unlimited gift and then the award for the sum, on one page.
class FirstStoreAwardWindow : public FirstChargeWindow {
  void willOpen(const Value& params) override {
    followRecord(params);
    showGift("hero_list", "list", firstStoreGift);
    showGift("hero_list2", "list2", unlimitedGift);
    onTap("btn", [this] { press(); });
  }

  Face face() const {
    if (hasUnlimitGift()) return storeFace();
    return charged() > 0 ? Face::Claim : Face::Charge;
  }

  void update() override {
    showProgress("bar", "bar_text", tr("ALREADY_DEAL"));
    for (const char* area : {"hero_list", "list", "text2"})
      node(area)->setVisible(hasUnlimitGift());
    for (const char* area : {"hero_list2", "list2", "text1"})
      node(area)->setVisible(!hasUnlimitGift());
    showFace("btn", face());
    button("btn")->setEnabled(face() != Face::Claimed);
  }

  void press() {
    if (face() == Face::Charge) return goToCharge();
    if (hasUnlimitGift()) return claimStoreAward([this] { showState(); });
    claim(unlimitTableId(), {}, [this] { showState(); });
  }
};

// The window "first_store_unlimit": the gift of FirstRecharge. A player who has taken it is led on
// to the award for the sum.
class FirstStoreUnlimitWindow : public FirstChargeWindow {
  void willOpen(const Value& params) override {
    followRecord(params);
    showHeroCard(*node("hero_container"), heroOfGift(unlimitedGift));
    showRewards(*node("list"), rowOfGift(unlimitedGift, true));
    onTap("btn", [this] { press(); }, {.sound = "none"});
    onTap("choose_btn", [this] { chooseAnother(); });
  }

  void willClose(const Value&) override {
    if (!leadsOn_) return;
    const auto open = [](const Value& record) {
      if (isWaiting(record)) vyn::openWindow("firststore", record);
    };
    activityList().loadSingleActivity(Activities::FirstStoreAward, doneIfOk(activityList(), open));
  }

  static const Value& storeRecord() {
    return activityList().getActivityInfo(Activities::FirstStoreAward);
  }
  static bool isWaiting(const Value& record) {
    return record["is_open"].integer() == 1 && hasValue(record["details"]["is_awarded"], 0);
  }
  bool canAward() const { return details()["can_award"].integer() != 0; }

  void update() override {
    showProgress("bar", "bar_text", tr("ALREADY_DEAL"));
    showFace("btn", canAward() ? Face::Claim : Face::Charge);
    setShown({{"btn", !canAward() || !isAwarded()},
              {"txt_tips", storeRecord()["details"]["is_awarded"].integer() != 1},
              {"choose_btn", !isAwarded() && storeRecord()["is_open"].integer() == 1}});
  }

  void press() {
    if (!canAward()) return goToCharge({{"windowState", true}});
    claim(record_["table_id"].toInt(), {}, [this] {
      leadsOn_ = isWaiting(storeRecord());
      showState();
    });
  }

  void chooseAnother() {
    Value params = storeRecord();
    params.set("hasUnlimitGift", 0).set("UnlimitTableId", record_["table_id"]);
    close([params] { vyn::openWindow("firststore_new", params); });
  }

  bool leadsOn_ = false;
};

WINDOW(FirstChargeNewWindow)
WINDOW(FirstStoreAwardNewWindow)
WINDOW(FirstStoreConfirmAwardWindow)
WINDOW(FirstStoreAwardWindow)
WINDOW(FirstStoreUnlimitWindow)

}  // namespace
}  // namespace vyn
