#include <cmath>

#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/widgets/chosen_tab.h"
#include "game/campus/dormitory/dorm.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/player/player_table.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/DistanceType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Asks who is to live in the house on show. Its params are `enterHeros`, who live there now,
// `hero_num_limit`, `table_id`, and a `callback` that gets the heroes who have moved in.
class DormRoomSelectHeroWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    limit_ = params["hero_num_limit"].toInt();
    isLounge_ = tables::dormHouse->maintype(params["table_id"].toInt()) == DormType::LOUNGE;
    for (const Value& hero : params["enterHeros"])
      residents_.push_back(hero.as<Hero>()->getHeroID());
    chosen_ = residents_;
    sortHeros();

    for (const auto& [name, tab] : tabButtons) {
      onTap(name, [this, tab = tab] { showTab(tab); }, {.sound = "ui_switch_page"});
    }
    onTap("filter_button",
          [this] {
            openWindow("hero_filter", {{"checkAwaken", 1}});
          },
          {.sound = "none"});
    onTap("sure_btn", [this] { offerMove(); }, {.sound = "ui_switch_page"});
    listen(event::UPDATE_FILTER_HEROS, *this,
           [this](const Event&) { showTab(DistanceType::FILTER); });
    showTab(DistanceType::ALL);
    showCount();
  }

 private:
  static constexpr std::pair<const char*, int> tabButtons[] = {
      {"quanbu_button", DistanceType::ALL},
      {"qianpai_button", DistanceType::QIANPAI},
      {"zhongpai_button", DistanceType::ZHONGPAI},
      {"houpai_button", DistanceType::HOUPAI}};

  // The lounge gives experience, so there those come first who can still use it.
  void sortHeros() {
    heros_ = selfPlayer().getHeros();
    std::ranges::sort(heros_, heroNormalSort);
    if (!isLounge_) return;
    const int cap = tables::player->heroMaxLev(selfPlayer().lev);
    std::stable_partition(heros_.begin(), heros_.end(),
                          [cap](const Ref<Hero>& hero) { return hero->getLevel() < cap; });
  }

  void showTab(int shown) {
    for (const auto& [name, tab] : tabButtons) showChosen(*button(name), tab == shown);
    std::vector<Ref<Hero>> heroes =
        shown == DistanceType::FILTER ? getFilteredHeros(heros_) : heros_;
    if (shown != DistanceType::ALL && shown != DistanceType::FILTER) {
      std::erase_if(heroes,
                    [=](const Ref<Hero>& hero) { return hero->getDistanceType() != shown; });
    }
    list("list")->show(heroes, [this](LayoutHost& cell, const Ref<Hero>& hero) {
      const int64_t id = hero->getHeroID();
      setAvatarBorder(*hero, *cell.node("avatar"));
      setNameLabel(*cell.node("name_text"), *hero);
      cell.setTexts({{"lv_txt", hero->getLevel()}});
      cell.setShown({{"avatar_mask", isInTable(chosen_, id)}, {"chosen", isInTable(chosen_, id)}});
      cell.onTap("face", [this, id] { clickAvatar(id); }, {.limit = {5, 5}});
    });
    list("list")->scrollTo(0);
  }

  void clickAvatar(int64_t id) {
    if (limit_ == 1) {
      chosen_ = {id};
    } else if (std::erase(chosen_, id) == 0) {
      if (std::ssize(chosen_) >= limit_) return toast(tr("DORM_HERO_LIMIT_TIP"));
      chosen_.push_back(id);
    }
    list("list")->refresh();
    showCount();
  }

  void showCount() { setTexts({{"count", tr("DORM_CHOSEN_COUNT", chosen_.size(), limit_)}}); }

  void offerMove() {
    if (std::ranges::is_permutation(chosen_, residents_)) return close();
    if (isLounge_) return move();
    confirm(tr("DORM_CHANGE_HERO_TIME_TIP", std::ceil(tables::misc->dormGirlsCoolTime / 3600)),
            [this] { move(); });
  }

  void move() {
    Dorm& dorm = model<Dorm>();
    dorm.enterHero({{"house_id", dorm.houseDetail.house_id}, {"partner_ids", chosen_}},
                   ifOk([this] {
                     Value heroes = Value::list();
                     for (int64_t id : chosen_) {
                       if (const Ref<Hero> hero = selfPlayer().getHeroByID(id)) heroes.add(hero);
                     }
                     callback_(heroes);
                     close();
                   }));
  }

  Value callback_;
  int limit_ = 0;
  bool isLounge_ = false;
  std::vector<Ref<Hero>> heros_;
  std::vector<int64_t> residents_, chosen_;
};
WINDOW(DormRoomSelectHeroWindow)

}  // namespace
}  // namespace vyn
