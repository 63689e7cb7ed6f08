#include "base/names/constants.h"
#include "base/tables/item.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/heroes/growth/fill_bar.h"
#include "game/modes/campaign/gain_way_item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/rewards/get_way.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Lists where an item can be had, stages first, and leads there.
class GainWaysWindow : public BaseWindow {
 protected:
  void showWays(int item) {
    struct Way {
      int stage, row;
    };
    std::vector<Way> ways;
    const std::vector<int>& stages = tables::item->map(item);
    if (nth(stages, 1) != 0) {
      for (int stage : stages) ways.push_back({stage, 0});
    }
    for (int row : tables::item->gainType(item)) {
      if (row != 0) ways.push_back({0, row});
    }
    if (tables::item->has(item)) list("list")->setEmptyText(tr("BOOK_PIECE_NOT_GET"));
    list("list")->show(ways, [this](LayoutHost& cell, Way way) {
      GainWayItem& entry = cell.add(make<GainWayItem>());
      if (way.stage != 0) {
        entry.setParams(paramsOf(way.stage));
      } else {
        entry.setGetWay(way.row);
      }
      cell.onTap(*entry.node("gain_way_node"),
                 [this, way] {
                   if (way.stage != 0) return takeStage(way.stage);
                   takeWay(way.row);
                 },
                 {.swallow = false, .limit = {unlimited, 19.99f}});
    });
  }

  virtual Value paramsOf(int stage) const { return GainWayItem::paramsOf(stage); }
  virtual void takeStage(int stage) { goToStage(stage, itemComposeID); }
  virtual void takeWay(int row) { navigateToHeroGetWay(row); }

  Value itemComposeID;
};

// "book_gain": the ways to the item `id`, a piece of a book. Its stages are elite ones.
class BookGainWindow : public GainWaysWindow {
  void willOpen(const Value& params) override {
    itemComposeID = params["itemComposeID"];
    maxChapter = model<WorldMap>().super_chapter_id;
    showWays(params["id"].toInt());
  }

  static int relatedTo(int stage) {
    const int related = tables::campaign->relateCampaign(stage);
    return related != 0 ? related : stage;
  }

  Value paramsOf(int stage) const override {
    return GainWayItem::paramsOf(relatedTo(stage))
        .set("campaignID", stage)
        .set("campaignType", tables::campaign->campaignType(stage));
  }

  void takeStage(int stage) override {
    const int chapter = tables::campaign->chapter(relatedTo(stage));
    if (maxChapter < chapter) return toast(tr("CHAPTER_NOT_AVAILABLE"));
    model<GuildCampaign>().loadGuildMap({*this, [this, chapter, stage](int code, const Value&) {
                                           openMap(chapter, stage, code == error::OK);
                                         }});
  }

  void openMap(int chapter, int stage, bool hasGuildMap) {
    int type = tables::campaign->campaignType(stage) - 1;
    if (hasGuildMap && type == CampaignType::CHALLENGE) ++type;
    closeWindow("map_window");  // and not what lies over it: see goToStage()
    openFeature("map_window", {{"isStoneCampaign", true},
                               {"chapter", chapter},
                               {"campaignID", stage},
                               {"campaignType", type},
                               {"itemComposeID", itemComposeID}});
  }

  // Here the places that have a shop lead into it.
  void takeWay(int row) override {
    static const std::map<std::string, int> shops{{"peak_arena", ShopType::TOP},
                                                  {"arena", ShopType::ARENA},
                                                  {"shop", ShopType::MARCH},
                                                  {"team_main", ShopType::GUILD}};
    const std::optional<int> function = tables::heroGetWayTable->getFuncId(row);
    if (function && !isFuncOpen(*function)) return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
    const auto shop = shops.find(tables::heroGetWayTable->getWindow(row));
    if (shop == shops.end()) return navigateToHeroGetWay(row);
    openFeature("shop", {{"shop_type", shop->second}});
  }

  int maxChapter = 0;
};
WINDOW(BookGainWindow)

// "stone": how many pieces (`itemComposeID`) of a `hero` or pet the player has, and the ways to
// more.
class StoneWindow : public GainWaysWindow {
  void willOpen(const Value& params) override {
    unit_ = params["hero"].as<Unit>();
    if (!unit_) return close();
    itemComposeID = params["itemComposeID"].toInt(unit_->getSuiPianID());
    setItemBorder(*node("piece"), itemComposeID.toInt());
    setTexts({{"name", tables::item->name(itemComposeID.toInt())}});
  }

  void showState() override {
    // One of the ways may have brought the hero itself.
    if (const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(unit_->getTableID())) unit_ = own;
    showCount();
    showWays(itemComposeID.toInt());
    dispatchEvent(event::UPDATE_HERO_COLLECT_STONE, {{"itemComposeID", itemComposeID}});
  }

  void showCount() {
    const int star = unit_->getStar();
    const int64_t held = itemCount(itemComposeID.toInt());
    const bool hasAllStars = star >= (unit_->isSuper() ? SUPER_HERO_TOTAL_STARS : MAX_STAR_LEVEL);
    const int needed = !unit_->isCollected() ? TotalStarSuipian[star]
                       : hasAllStars         ? 0
                                             : StarLevelSuipian[star + 1];
    fillBar(*node("bar"), held, needed);
    setTexts({{"count", needed > 0 ? format("%'d / %'d", held, needed) : num2ThousandsStr(held)},
              {"goal", tr(!unit_->isCollected() ? "STONE_TO_SUMMON"
                          : hasAllStars         ? "STONE_ALL_STARS"
                                                : "STONE_TO_NEXT_STAR")}});
  }

  Ref<Unit> unit_;
};
WINDOW(StoneWindow)

}  // namespace
}  // namespace vyn
