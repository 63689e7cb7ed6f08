#include "base/console.h"
#include "base/text/progress.h"
#include "game/modes/campaign/map_page.h"
#include "game/modes/campaign/stage_guide.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"

// The normal and the elite page of the map, with their chests and their chapter's event.
namespace vyn {
namespace {

std::vector<MapStop> stopsOfChapter(const std::vector<int>& ids) {
  const CampaignTable& stages = *tables::campaign;
  const WorldMap& world = model<WorldMap>();
  std::vector<MapStop> stops;
  for (int id : ids) {
    if (!stages.icon(id)) {
      console("chapter: stage " + std::to_string(id) + " has no row or no picture");
      continue;
    }
    const bool isElite = stages.campaignType(id) == CampaignTable::ELITE_STAGE;
    const std::vector<int>& monsters = stages.monsterDisplay(id);
    stops.push_back(
        {.id = id,
         .state = world.starOf(id) > 0 ? MapStop::Won
                  : world.worldMaps.contains(id) && selfPlayer().lev >= stages.openLv(id)
                      ? MapStop::Open
                      : MapStop::Locked,
         .place = {static_cast<float>(stages.x(id)), static_cast<float>(stages.y(id))},
         .isle = *stages.icon(id),
         .name = std::to_string(stages.chapter(id)) + "-" + std::to_string(stops.size() + 1),
         .stars = world.starOf(id),
         .guard = stages.isBoss(id) && !monsters.empty() ? monsters.back() : 0,
         .prize = isElite ? nth(stages.itemDisplay(id), 1) : 0});
  }
  return stops;
}

void openStagePanel(const MapStop& stop, const Value& params) {
  if (stop.state != MapStop::Locked) {
    openWindow("map_detail_window",
               {{"campaignID", stop.id}, {"itemComposeID", params["itemComposeID"]}});
    return;
  }
  const CampaignTable& stages = *tables::campaign;
  if (model<WorldMap>().worldMaps.contains(stop.id)) {
    return toast(tr("FUNCTION_OPEN_TIP_LEVEL", stages.openLv(stop.id)));
  }
  const int twin = stages.relateCampaign(stop.id);
  toast(twin && model<WorldMap>().starOf(twin) == 0
            ? tr("MAP_WIN_NORMAL_FIRST", stages.campaignName(twin))
            : tr("MAP_WIN_FIRST", stages.campaignName(stages.lastCampaignID(stop.id))));
}

// Below the map: the next chest for stars, and the event that hides in the chapter.
class ChapterBar : public BaseNode {
 public:
  ChapterBar(int type, int chapter) {
    loadRes("windows/campaign/bar");
    showChest(type);
    showEvent(type, chapter);
  }

 private:
  void showChest(int type) {
    const int chest = world_.chestOf(type), stars = world_.starsOf(type);
    const int needed = chest ? tables::campaignBonus->starNum(chest) : stars;
    setTexts({{"star_num", chest ? progressText(stars, needed) : std::to_string(stars)}});
    fillBar(*node("star_bar"), chest ? 1.0 * stars / std::max(needed, 1) : 1);
    setShown({{"chest", chest != 0}});
    onTap("chest", [type] { openWindow("star_chest", {{"chapter_type", type}}); });
    if (!world_.canOpenChest(type)) return;
    showRedPoint(*node("chest"), true);
    node("chest")->run(forever(sequence(rotateTo(0.08, -8), rotateTo(0.16, 8), rotateTo(0.16, -5),
                                        rotateTo(0.08, 0), delay(1.4))));
  }

  void showEvent(int type, int chapter) {
    const auto found = world_.chapterEvents.find(chapter);
    const int kind = found == world_.chapterEvents.end() ? 0 : tables::chapter->eventType(chapter);
    setShown({{"hidden_boss", kind == ChapterTable::HiddenBoss},
              {"gacha", kind == ChapterTable::Gacha}});
    if (kind != ChapterTable::HiddenBoss && kind != ChapterTable::Gacha) return;

    const bool isBoss = kind == ChapterTable::HiddenBoss;
    Node& entry = *node(isBoss ? "hidden_boss" : "gacha");
    showRedPoint(entry, found->second.left_times > 0);
    onTap(entry, [=] {
      openWindow(isBoss ? "boss_map_detail_window" : "chapter_gacha",
                 {{"chapter", chapter}, {"chapter_type", type}});
    });
    if (!std::exchange(found->second.is_new, false)) return;
    if (isBoss) stageGuide::startBossGuide(chapter);
    // The guide speaks first.
    news_ = every(0.3, [this, isBoss] {
      const WindowManager& windows = WindowManager::get();
      if (windows.isWindowOpen("guide") || windows.isWindowOpen("guide_only_dialog")) return;
      news_.cancel();
      toast(tr(isBoss ? "MAP_BOSS_FOUND" : "MAP_GACHA_FOUND"));
    });
    entry.setScale(0);
    entry.run(sequence(delay(0.4), ease(Ease::ElasticOut, scaleTo(0.9, 1))));
  }

  WorldMap& world_ = model<WorldMap>();
  Timer news_;
};

// A boss or a machine that was found there, with tries left. Fighting on brings more of these all
// the time, so the home screen shows no mark for them.
bool hasEventIn(int chapter) {
  return lookUp(model<WorldMap>().chapterEvents, chapter).left_times > 0;
}

template <int type>
MapPage chapterPage() {
  constexpr bool isElite = type == CampaignType::SUPER;
  return {.type = type,
          .order = 10 * type,
          .title = isElite ? "ELITE" : "NORMAL",
          .refusal =
              [] {
                constexpr int function = FunctionID::ID_SUPER_CAMPAGIN;
                return isElite && !isFuncOpen(function) ? functionOpenTip(function) : "";
              },
          .load = [](Done done) { model<WorldMap>().loadWorldMap(done); },
          .lastChapter =
              [] {
                const WorldMap& world = model<WorldMap>();
                const int reached = isElite ? world.super_chapter_id : world.normal_chapter_id;
                return std::min(reached, tables::chapter->ids().back());
              },
          .stops =
              [](int chapter) {
                const ChapterTable& chapters = *tables::chapter;
                return stopsOfChapter(isElite ? chapters.super(chapter) : chapters.normal(chapter));
              },
          .open = openStagePanel,
          .makeBar = [](int chapter) { return make<ChapterBar>(type, chapter); },
          .hasNews = [] { return model<WorldMap>().canOpenChest(type); },
          .hasNewsIn = hasEventIn};
}

const Registered<MapPage> normalPage{chapterPage<CampaignType::NORMAL>()};
const Registered<MapPage> elitePage{chapterPage<CampaignType::SUPER>()};

}  // namespace

bool areNormalStagesWon() {
  const WorldMap& world = model<WorldMap>();
  const std::vector<int>& stages = tables::chapter->normal(world.normal_chapter_id);
  return !stages.empty() && world.starOf(stages.back()) > 0;
}

namespace {

// What the next chest of a mode holds, and the button that opens it.
class StarChestWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const CampaignStarBonusTable& chests = *tables::campaignBonus;
    const int type = params["chapter_type"].toInt(), chest = world_.chestOf(type);
    std::vector<Reward> rewards{{CRYSTAL_ICON, chests.awardCrystal(chest)},
                                {MANA_ICON, chests.awardMana(chest)}};
    std::ranges::copy(rewardsOf(chests.awardID(chest), chests.awardNum(chest)),
                      std::back_inserter(rewards));
    std::erase_if(rewards, [](const Reward& reward) { return reward.count <= 0; });
    showRewards(*node("rewards"), rewards);
    setTexts({{"need", tr("MAP_CHEST_NEED", chests.starNum(chest), world_.starsOf(type))}});
    button("claim")->setEnabled(world_.canOpenChest(type));
    onTap("claim", [this, type] {
      world_.openChest(type, ifOk([this](const Value& reply) {
                         close();
                         updateChapter();
                         selfPlayer().showRewards(reply["awards"]);
                       }));
    });
  }

  WorldMap& world_ = model<WorldMap>();
};
WINDOW(StarChestWindow)

}  // namespace
}  // namespace vyn
