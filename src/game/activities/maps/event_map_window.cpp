#include "game/activities/maps/event_map_window.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "base/windows/leaving.h"
#include "game/activities/maps/map_view.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/DefaultImageType.h"
#include "names/event.h"

namespace vyn {
namespace {

double seconds(const char* setting) { return tables::misc->getValue(setting).number(); }

// One picture for each number of stars.
void showPointStars(LayoutHost& part, const Value& record) {
  for (int star = 1; star <= 3; ++star) {
    part.node("star" + std::to_string(star))->setVisible(record["star"].toInt() == star);
  }
}

Node& bodyOf(BaseNode& point) { return *point.node("bg"); }

// A burst of light, in which what is shown changes.
void flash(Node& body, std::function<void()> change) {
  const Ref<SpineEffect> light =
      createEffect("skeletons/ui_effect/common_effect_hero4/common_effect_hero4");
  if (!light) return change();
  body.touch().setEnabled(false);
  body.add(light, 10).setPosition(middleOf(body));
  light->play();
  const auto end = [&body, change = std::move(change)] {
    body.touch().setEnabled(true);
    change();
  };
  light->run(sequence(delay(0.8), call(end), removeSelf()));
}

// Hides a new point until it comes up.
void hidePoint(BaseNode& point) {
  point.setVisible(false);
  bodyOf(point).setScale(0);
  bodyOf(point).touch().setEnabled(false);
}

}  // namespace

void EventMapWindow::open(EventMap map) {
  map_.emplace(std::move(map));
  const std::vector<int> shown = stageMap::visibleStages(stages(), map_->info["campaign_list"]);
  for (int stage : shown) {
    addPoint(stage);
    if (const int last = stages().lastCampaignId(stage); last != 0) {
      addRoad(*node("map"), {placeOf(stages(), last), placeOf(stages(), stage)});
    }
  }
  if (map_->bonuses) {
    setShown({{"bonus_detail", false}, {"bonus_shade", false}});
    onTap("bonus", [this] { tapBonus(); });
    const auto hideDetail = [this] { setShown({{"bonus_detail", false}, {"bonus_shade", false}}); };
    onTap("bonus_shade", hideDetail, {.sound = "none"});
    interceptBack(*node("bonus_shade"), hideDetail);
  }
  listen(event::ACT_ITEM_CHANGE, *this,
         [this](const Event& event) { applyItemChange(event.params()); });
}

void EventMapWindow::showState() {
  showHardPoints();
  showBonus();
  showBag();
}

const Value& EventMapWindow::record(int stage) const {
  return map_->info["campaign_list"][std::to_string(stage)];
}

// -- Points

// A story stage that was won shows its item stage. The point is named after what it opens.
BaseNode& EventMapWindow::addPoint(int stage) {
  const int item = stages().itemCampaignId(stage);
  const bool isWon = item != 0 && !record(item).empty();
  const int shown = isWon ? item : stage;
  const int type = stages().campaignType(shown);
  const char* layout = type == ActivityCampaignType::HARD    ? "hard_point"
                       : type == ActivityCampaignType::STORY ? "story_point"
                                                             : "item_point";
  BaseNode& point = addLayout(*node("map"), map_->folder + layout);
  point.setName("point" + std::to_string(shown));
  point.setAnchor(0.5f, 0.5f);
  point.setPosition(placeOf(stages(), stage));
  point.setTexts({{"name", stages().campaignName(shown)}});
  addName(point);
  point.onTap(bodyOf(point), [this, shown] { tapPoint(shown); });

  if (const Ref<Node> avatar = point.nodeByName("avatar_pos")) {
    const Ref<Sprite> card =
        make<SpriteLoader>(stages().avatar(shown), DefaultImageType::CAMPAIGN_CARD);
    card->setAnchor(0.5f, 0);
    avatar->addChild(card);
  }
  if (type == ActivityCampaignType::STORY) {
    const std::vector<int>& next = stages().nextCampaignId(stage);
    const bool isFrontier =
        std::ranges::none_of(next, [this](int one) { return !record(one).empty(); });
    if (isFrontier) bob(*point.node("arrow"));
  } else if (type == ActivityCampaignType::HARD) {
    point.node("effect1")->run(forever(rotateBy(6, 360)));
    showHardPoint(point, shown);
  } else {
    showPointStars(point, record(shown));
    point.setShown({{"icon", record(shown)["count"].toInt() == 0}});
  }
  return point;
}

int EventMapWindow::countOfItems(int stage) const {
  const Value& changes = map_->info["act_item_change_"][std::to_string(map_->activity)];
  return changes[stages().itemKey(stage)].toInt();
}

void EventMapWindow::showHardPoints() {
  for (const auto& [id, stored] : map_->info["campaign_list"].fields()) {
    const Ref<BaseNode> point = nodeByName("point" + id).as<BaseNode>();
    if (point && point->nodeByName("locked")) showHardPoint(*point, Value(id).toInt());
  }
}

void EventMapWindow::showHardPoint(BaseNode& point, int stage) {
  const bool isOpen = record(stage)["is_open"].toInt() == 1;
  const int count = countOfItems(stage), need = stages().inCampNum(stage);
  const bool isReady = !isOpen && stageMap::canUnlock(stages(), stage, count);
  showPointStars(point, isOpen ? record(stage) : Value());
  point.setShown({{"locked", !isOpen}, {"bar_bg", !isReady}});
  point.setTexts({{"desc", tr(isReady ? "CHOCOLATE_CAMPAIGN_TIP2" : "CHOCOLATE_CAMPAIGN_TIP1")},
                  {"bar_num", format("%'d/%'d", std::abs(count), std::abs(need))}});
  fillBar(*point.node("bar"), need == 0 ? 1 : static_cast<double>(count) / need);
  showRewards(*point.node("item"), {{stages().inCampItem(stage)}}, {.hasTips = false});
  point.node("effect1")->setVisible(isReady);
}

void EventMapWindow::tapPoint(int stage) {
  const Value& stored = record(stage);
  if (stored.empty()) return;
  const bool isLocked =
      stages().campaignType(stage) == ActivityCampaignType::HARD && stored["is_open"].toInt() != 1;
  if (!isLocked) return map_->openStage(stage, stored["star"].toInt());
  if (!stageMap::canUnlock(stages(), stage, countOfItems(stage))) {
    const int need = stages().inCampNum(stage);
    return toast(tr(need < 0 ? "ACTIVITY_MAP_SPEND_FIRST" : "CHOCOLATE_CAMPAIGN_TIP3",
                    std::abs(need), tables::item->name(stages().inCampItem(stage))));
  }
  map_->unlock(stage, ifOk([this, stage] {
                 map_->info.edit("campaign_list").edit(std::to_string(stage)).set("is_open", 1);
                 BaseNode& point = *node<BaseNode>("point" + std::to_string(stage));
                 tremble(bodyOf(point), [this, &point, stage] {
                   flash(bodyOf(point), [this, &point, stage] { showHardPoint(point, stage); });
                 });
               }));
}

void EventMapWindow::playFirstEntry() {
  for (int start : stages().startPoints()) {
    if (const Ref<BaseNode> point = nodeByName("point" + std::to_string(start)).as<BaseNode>()) {
      popIn(bodyOf(*point));
    }
  }
}

// -- After a fight

void EventMapWindow::playResult(int stage, int star) {
  const Ref<BaseNode> point = nodeByName("point" + std::to_string(stage)).as<BaseNode>();
  const std::vector<int> next =
      stageMap::recordResult(stages(), map_->info.edit("campaign_list"), stage, star);
  if (!point) return;
  if (stages().campaignType(stage) == ActivityCampaignType::STORY) {
    if (star > 0) finishStory(stage, next);
    return;
  }
  showPointStars(*point, record(stage));
  if (const Ref<Node> icon = point->nodeByName("icon")) icon->setVisible(false);
  if (!next.empty()) showGuide(stage, [this, stage, next] { reveal(stage, next); });
}

void EventMapWindow::finishStory(int stage, const std::vector<int>& next) {
  BaseNode& story = *node<BaseNode>("point" + std::to_string(stage));
  const double going = seconds("activity_map_point_disappear_time");
  story.node("arrow")->setVisible(false);
  bodyOf(story).touch().setEnabled(false);
  story.run(sequence(scaleTo(going, 0), removeSelf()));

  BaseNode& item = addPoint(stage);
  hidePoint(item);
  const auto goOn = [this, &item, stage, next] {
    bodyOf(item).touch().setEnabled(true);
    showGuide(stage, [this, stage, next] { reveal(stage, next); });
  };
  item.run(sequence(delay(going), show(),
                    on(bodyOf(item), scaleTo(seconds("activity_map_point_show_time"), 1)),
                    call(goOn)));
}

// A character says something first, then the map goes on. Without a bubble it goes on at once.
void EventMapWindow::showGuide(int stage, std::function<void()> done) {
  if (stages().isGuide(stage) != 1) return done();
  auto placeIn = [](const std::vector<int>& pair) {
    return Point{static_cast<float>(nth(pair, 1)), static_cast<float>(nth(pair, 2))};
  };
  Node& container = *node("container");
  Node& layer = container.add(make<Node>(), 101);
  layer.setContentSize(contentSize());
  BaseNode& bubble = addLayout(layer, map_->folder + "guide");
  bubble.setName("guide");
  bubble.setPosition(placeIn(stages().contentLocation(stage)));
  bubble.setTexts({{"txt", stages().content(stage)}});

  const float size = static_cast<float>(stages().scaling(stage));
  const std::string& figure = stages().npcRes(stage);
  const Point at = placeIn(stages().npcLocation(stage));
  if (stages().isDynamic(stage) == 1) {
    const Ref<SpineEffect> moving = createEffect(figure, size);
    if (moving) {
      bubble.add(moving, -1).setPosition(at);
      moving->play({}, true, {}, "idle");
    }
  } else {
    Sprite& still = addPicture(bubble, figure + ".png", {0, 0}, at, -1);
    still.setScale(size);
  }
  onTap(layer,
        [&layer, done = std::move(done)] {
          layer.touch().setEnabled(false);
          layer.run(sequence(delay(0), call(done), removeSelf()));
        },
        {.scale = PressScale{}, .sound = "none"});
}

void EventMapWindow::reveal(int from, const std::vector<int>& next) {
  for (int stage : next) {
    addRoad(*node("map"), {placeOf(stages(), from), placeOf(stages(), stage), true});
    BaseNode& point = addPoint(stage);
    hidePoint(point);
    const Ref<Node> arrow = point.nodeByName("arrow");
    if (arrow) arrow->setVisible(false);
    const auto come = [&point, arrow] {
      // The bar that shows what unlocks a hard stage fades in a moment later.
      if (const Ref<Node> bar = point.nodeByName("bar_bg")) {
        bar->cascadeOpacityBelow();
        bar->setOpacity(0);
        bar->run(sequence(delay(0.3), fadeIn(0.6)));
      }
      popIn(bodyOf(point), [arrow] {
        if (arrow) arrow->setVisible(true);
      });
    };
    point.run(sequence(delay(seconds("activity_map_road_show_time")), show(), call(come)));
  }
}

// -- Stars

// The server has counted the last fight already.
int64_t EventMapWindow::stars() const { return map_->info["base_info"]["total_star"].integer(); }

// The first that isn't taken, or the last one.
int EventMapWindow::currentBonus() const {
  const Value& taken = map_->info["base_info"]["star_award"];
  for (int bonus : map_->bonuses->ids()) {
    if (taken[bonus - 1].toInt() == 0) return bonus;
  }
  return map_->bonuses->ids().empty() ? 0 : map_->bonuses->ids().back();
}

bool EventMapWindow::isBonusReady() const {
  return map_->bonuses->isDue(currentBonus(), stars(), map_->info["base_info"]["star_award"]);
}

void EventMapWindow::showBonus() {
  if (!map_->bonuses) return;
  const int bonus = currentBonus(), need = map_->bonuses->starNums(bonus);
  setTexts({{"txt", format("%'d/%'d", stars(), need)},
            {"reach_txt", tr("STAR_BONUS_DES_1")},
            {"need", need}});
  fillBar(*node("bar"), need == 0 ? 0 : static_cast<double>(stars()) / need);
  std::vector<Reward> rewards =
      rewardsOf(map_->bonuses->awardIDs(bonus), map_->bonuses->awardNums(bonus));
  rewards.resize(std::min<size_t>(rewards.size(), 2));
  showRewards(*node("bonus_items"), rewards);

  const Ref<Node> star = node("star2");
  star->stopActions();
  star->setScale(1);
  if (isBonusReady()) {
    star->run(forever(sequence(ease(Ease::SineInOut, scaleTo(0.4, 1.2f)),
                               ease(Ease::SineInOut, scaleTo(0.4, 1)))));
  }
}

void EventMapWindow::tapBonus() {
  if (isBonusReady()) {
    const int bonus = currentBonus();
    return map_->claimBonus(bonus, ifOk([this, bonus] {
                              Value& taken = map_->info.edit("base_info").edit("star_award");
                              taken.edit(static_cast<size_t>(bonus - 1)) = 1;
                              showState();
                            }));
  }
  const Value& taken = map_->info["base_info"]["star_award"];
  if (taken[currentBonus() - 1].toInt() != 0) return toast(tr("MAP_GOT_ALL_REWARD"));
  const bool isShown = node("bonus_detail")->visible();
  setShown({{"bonus_detail", !isShown}, {"bonus_shade", !isShown}});
}

// -- Items

void EventMapWindow::showBag() {
  if (!nodeByName("bag")) return;
  std::vector<Reward> items;
  for (int item : map_->bagItems) {
    items.push_back({item, itemCount(item)});
  }
  showRewards(*node("bag"), items, {.align = 0, .countsBeside = true, .countStyle = "light"});
}

void EventMapWindow::applyItemChange(const Value& changes) {
  if (changes[std::to_string(map_->activity)].isNothing()) return;
  map_->info.set("act_item_change_", changes);
  showHardPoints();
}

}  // namespace vyn
