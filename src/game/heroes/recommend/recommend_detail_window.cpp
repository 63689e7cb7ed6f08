#include <cmath>

#include "base/names/constants.h"
#include "base/node_limits.h"
#include "base/pictures/rank_label.h"
#include "engine/files/files.h"
#include "game/heroes/detail/portrait/posing_figure.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/heroes/recommend/recommend_views.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "hero_recommend_detail": what the server (`info`) says of one hero (`table_id`): who
// has the strongest, how the player's own compares, and teams that it does well in.
class HeroRecommendDetailWindow : public BaseWindow {
  static constexpr int illusions = HeroRecommendTypeTable::illusions,
                       chapters = HeroRecommendTypeTable::chapters;
  static constexpr float foldedWidth = 186, unfoldedWidth = 826;

  struct Formation {
    int group;
    Value record;
    bool isUnfold = false;
  };

  void willOpen(const Value& params) override {
    const Value& info = params["info"];
    const int tableID = params["table_id"].toInt();
    hero_ = Hero::uncollected(tableID);
    setTexts({{"hero_name_txt", hero_->getName()}, {"score_txt", info["recommend_score"]}});
    PosingFigure& figure = PosingFigure::addTo(*node("hero_container"), 0.85f);
    figure.playsAllVoiceLines = true;
    figure.show(hero_);
    showStrongest(info["force_info"]);
    showOwn(info["force_info"]);
    listen(event::HERO_ADDED, *this, [this](const Event& added) {
      const Ref<Hero> hero = added["params"].as<Hero>();
      if (hero && hero->getFirstTableID() == hero_->getTableID()) reloadOwn();
    });
    readFormations(info["recommend_formations"]);
    showFormations();

    onTap("rank_btn", [this] { openPlayerRank(); });
    setShown({{"library_btn", hasFeature("tujian_herodetail")}});
    onTap("library_btn", [tableID] { model<HeroRecommend>().toTujianHeroDetail(tableID); });
  }

  void showStrongest(const Value& force) {
    setTexts({{"top_zhandouli", forceOf(force["top_hero_info"])}});
    showRecommendPlayer(*this, force["top_player_info"]);
    if (!force["top_hero_info"].empty()) {
      setAvatarBorderWithLevelAndHp(*Hero::from(force["top_hero_info"]), *node("icon_container"));
    }
    const std::string title = format("images/title_system/text/%d.png", hero_->getTableID());
    if (files().exists(title)) picture("title_name_pos")->setPicture(title);
  }

  void showOwn(const Value& force) {
    const bool isOwned = force.has("my_hero_info");
    setShown({{"my_own_container", isOwned}, {"not_have_btn", !isOwned}});
    onTap("not_have_btn", [this] {
      openWindow("stone", {{"hero", hero_}, {"itemComposeID", hero_->getSuiPianID()}});
    });
    const double percent = std::clamp(force["exceed_percent"].number(), 0.0, 1.0) * 100;
    const int whole = static_cast<int>(percent);
    setTexts({{"my_zhandouli_text", tr("MY_ZHANDOULI_TEXT", hero_->getName())},
              {"my_zhandouli", forceOf(force["my_hero_info"])},
              {"exceed", format("%d.%02d%%", whole, static_cast<int>((percent - whole) * 100))}});
  }

  // The way to its pieces may have brought the hero itself.
  void reloadOwn() {
    backend().askQuietly([this] {
      model<HeroRecommend>().getHeroRecommendDetail(
          {{"table_id", hero_->getTableID()}},
          ifOk([this](const Value& reply) { showOwn(reply["force_info"]); }));
    });
  }

  void openPlayerRank() {
    model<HeroRecommend>().getForceRankList(
        {{"table_id", hero_->getTableID()}}, ifOk([this](const Value& reply) {
          openWindow(
              "hero_recommend_player_rank",
              {{"hero", hero_}, {"my_rank", reply["my_rank"]}, {"rank_list", reply["rank_list"]}});
        }));
  }

  // -- The teams: each a card that unfolds

  void readFormations(const Value& byGroup) {
    for (const auto& [key, teams] : byGroup.fields()) {
      const int group = Value(key).toInt();
      if (group != illusions && group != chapters) {
        formations_.push_back({group, teams});
      } else {
        for (const Value& team : teams) formations_.push_back({group, team});
      }
    }
    setShown({{"no_record_tip_txt", formations_.empty()}});
  }

  void showFormations() {
    list("scroll")->setRows(
        {.count = [this] { return formations_.size(); },
         .length =
             [this](size_t index) {
               return formations_[index].isUnfold ? unfoldedWidth : foldedWidth;
             },
         .fill = [this](size_t index, const Ref<Node>&) { return makeCard(formations_[index]); }});
  }

  Ref<Node> makeCard(Formation& team) {
    const Ref<BaseNode> card = make<BaseNode>();
    card->loadRes("windows/hero_recommend/hero_detail/recommend_formation_item");
    card->setContentSize({team.isUnfold ? unfoldedWidth : foldedWidth, card->contentSize().height});
    showRecommendGroup(*card, team.group, tables::heroRecommendType->nameIcon2(team.group));
    card->setTexts({{"stage", stageOf(team)}});
    setRankLabel(*card->node("rank_pos"), team.record["formation_rank"].toInt(), "middle");
    card->setShown({{"formation_container", team.isUnfold}});
    if (team.isUnfold) showMembers(*card, team.record);
    for (const char* name : {"building_btn", "fold_btn"}) {
      card->onTap(name,
                  [this, &team] {
                    team.isUnfold = !team.isUnfold;
                    list("scroll")->refresh();
                  },
                  {.scale = PressScale(), .limit = {4.99f, unlimited}});
    }
    return card;
  }

  static std::string stageOf(const Formation& team) {
    if (team.group == chapters) return tr("NORMAL_CHAPTER", team.record["chapter_id"].toInt());
    const auto& names = Registered<IllusionStageNames>::all();
    if (team.group != illusions || names.empty()) return {};
    return names.front().name(team.record["paradise_id"].toInt());
  }

  static void showMembers(LayoutHost& card, const Value& team) {
    float x = 0;
    auto addSeat = [&](const Ref<Unit>& unit) -> Node& {
      Node& seat = card.node("formation_pos")->add(make<Node>());
      seat.setContentSize({88, 88});
      seat.setPosition(std::exchange(x, x + 98), 0);
      if (!unit) return seat;
      addTips(seat, {{"id", unit->getTableID()},
                     {"lev", unit->getLevel()},
                     {"quality", unit->getColor()},
                     {"name", unit->getName()},
                     {"desc", unit->getDes()},
                     {"hero", unit},
                     {"isHero", true}});
      return seat;
    };
    for (const Value& record : firstOf(team["formation"].items(), MAX_TEAM_MEMBER_NUM)) {
      const Ref<Hero> hero = record.empty() ? Ref<Hero>() : Hero::from(record);
      Node& seat = addSeat(hero);
      if (hero) setAvatarBorderWithLevelAndHp(*hero, seat);
    }
    if (const Value& record = team["pet_info"]; !record.empty()) {
      const Ref<Pet> pet = Pet::uncollected(record["table_id"].toInt(), record);
      setPetAvatar(addSeat(pet), pet, {.hideName = true});
    }
    showRecommendPlayer(card, team["player_info"]);
  }

  Ref<Hero> hero_;
  std::vector<Formation> formations_;
};
WINDOW(HeroRecommendDetailWindow)

}  // namespace
}  // namespace vyn
