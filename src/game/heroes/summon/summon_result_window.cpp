#include "game/heroes/summon/summon_result_window.h"

#include "base/node_limits.h"
#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/widgets/price_button.h"
#include "game/guide/guide_window.h"
#include "game/heroes/summon/summon.h"
#include "game/state/progress/story_data.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/merge_duplicates.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/SummonType.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr size_t maxAnimatedResults = 10;

bool isNewHero(const Value& entry) { return entry["is_partner"].integer() != 0; }

// The table id of the hero who has come, whole or as pieces; 0 for anything else.
int heroIn(const Value& entry) {
  const int id = entry["table_id"].toInt();
  if (isNewHero(entry)) return id;
  return entry["to_stone"].integer() != 0 ? tables::item->heroID(id) : 0;
}

void showEntry(LayoutHost& cell, const Value& entry, const Reward& reward) {
  Node& icon = *cell.node("icon");
  if (isNewHero(entry)) {
    setAvatarBorder(reward.id, icon, {.star = entry["star"].toInt()});
  } else {
    setItemBorder(icon, reward.id, {.effect = true, .num = reward.count});
    addTips(icon, {{"id", reward.id}});
  }
  cell.setTexts({{"name", reward.name()}});
  cell.setShown({{"glory", heroIn(entry) != 0}, {"new", isNewHero(entry)}});
}

struct ResultCell : LayoutHost {
  ResultCell() { setupContentView("windows/summon/entry"); }
};

Value resultParams(const Value& reply, int type, int index) {
  return {{"items", summonResults(reply)},
          {"reward", reply["reward"]},
          {"lastType", type},
          {"lastIndex", index},
          {"extraAward", reply["items"]},
          {"extraReward", reply["extra_reward"]},
          {"sakuraItems", reply["sakura_items"]},
          {"stick_items", reply["stick_items"]},
          {"coins", reply["summon_coin"]}};
}

}  // namespace

WINDOW(SummonResultWindow)

Ref<BaseWindow> openSummonResult(const Value& reply, int type, int index) {
  return openWindow("summon_result", resultParams(reply, type, index));
}

void SummonResultWindow::willOpen(const Value& params) {
  params_ = params;
  onTap("return", [this] { close(); });
  onTap("button_again", [this] { summonAgain(); });
  onTap("skip", [this] {
    isSkipAnimation = true;
    setSkipBtnVisible(false);
  });
  layout();
  refresh(params["items"], {{"items", params["extraAward"]}});
}

void SummonResultWindow::layout() {
  SummonOrder order{params_["lastType"].toInt(), params_["lastIndex"].toInt()};
  if (order.index == SummonType::Free) params_.set("lastIndex", order.index = SummonType::Single);
  const bool offersAgain = order.index != 0 && order.ticket() == 0;
  PriceButton& again = *node<PriceButton>("button_again");
  again.setVisible(offersAgain);
  again.setMoney(order.takesGold() ? "mana" : "crystal");
  again.setPrice(order.price());
  if (!offersAgain) getCloseBtn()->setPosition(middleOf(*node("buttons")).x, 0);

  Value along = Value::list();
  for (const char* one : {"reward", "extraReward"}) {
    if (params_[one]["item_id"].toInt() > 0) along.add(params_[one]);
  }
  for (const char* many : {"sakuraItems", "stick_items"}) {
    for (const Value& amount : firstOf(params_[many].items(), 4)) along.add(amount);
  }
  std::vector<Reward> rewards = rewardsOf(along);
  if (const int64_t coins = params_["coins"].integer(); coins > 0) {
    rewards.push_back({tables::asset->getIdByBackendName("summon_coin").value_or(0), coins});
  }
  getBottomContainer()->setVisible(!rewards.empty());
  showRewards(*node("along"), rewards, {.align = 0});
}

void SummonResultWindow::summonAgain() {
  const SummonOrder order{params_["lastType"].toInt(), params_["lastIndex"].toInt()};
  model<Summon>().order(order, ifOk([this, order](const Value& reply) {
                          params_ = resultParams(reply, order.type, order.index);
                          layout();
                          refresh(params_["items"], {{"items", params_["extraAward"]}});
                        }));
}

void SummonResultWindow::refresh(const Value& entries, const Value& extra) {
  reveal(entries, extra["items"]);
}

void SummonResultWindow::reveal(const Value& entries, const Value& onTop) {
  isAnimated = true;
  isSkipAnimation = false;
  unseen_.clear();
  node("main")->removeAllChildren();
  setShown({{"list", false}, {"buttons", false}});
  setSkipBtnVisible(entries.size() > 1);
  if (entries.size() > maxAnimatedResults) {
    setListItems(entries);
  } else {
    setItems(entries);
  }
  if (onTop.empty()) return showAnimation();
  showExtraItems(onTop, [this] { showAnimation(); });
}

void SummonResultWindow::showExtraItems(const Value& items, std::function<void()> goOn) {
  run(call([=, this] { openWindow("common_award", {{"awards", items}, {"callback", goOn}}); }));
}

// Rows of five, around the middle.
void SummonResultWindow::setItems(const Value& entries) {
  const std::vector<Reward> rewards = rewardsOf(entries);
  const int count = static_cast<int>(rewards.size()), rows = (count + 4) / 5;
  for (int i = 0; i < count; ++i) {
    const Ref<ResultCell> cell = make<ResultCell>();
    showEntry(*cell, entries[i], rewards[i]);
    cell->setName("entry_" + std::to_string(i + 1));
    cell->setAnchor(0.5f, 0.5f);
    cell->setPosition(middleOf(*node("main")));
    cell->setVisible(false);
    node("main")->addChild(cell);
    const int row = i / 5, inRow = std::min(count - row * 5, 5);
    const Point offset{(i % 5 - (inRow - 1) / 2.f) * 190, ((rows - 1) / 2.f - row) * 180};
    unseen_.push_back({entries[i], cell, cell->position() + offset});
  }
}

void SummonResultWindow::setListItems(const Value& entries) {
  Value::List summed = mergeDuplicates(entries).items();
  const auto others = std::stable_partition(summed.begin(), summed.end(), isNewHero);
  for (auto hero = summed.begin(); hero != others; ++hero) unseen_.push_back({*hero, {}, {}});
  const auto fill = [rewards = rewardsOf(summed)](LayoutHost& cell, const Value& entry, size_t i) {
    showEntry(cell, entry, rewards[i]);
    cell.node("glory")->setScale(0.5f);  // it would be cut off at the list's edge
  };
  list("list")->show(summed, fill);
  list("list")->scrollToEntry(0);
}

// The lantern swells, trembles and bursts.
void SummonResultWindow::showAnimation() {
  const int type = params_["lastType"].toInt();
  const bool isSoul = type == SummonType::Stone || type == SummonType::Magic;
  Sprite& lantern = *picture("lantern");
  lantern.setPicture(type == SummonType::Mana ? "windows/summon/paper.png"
                     : isSoul                 ? "windows/summon/soul.png"
                                              : "windows/summon/crystal.png");
  auto addLight = [this](const char* name) {
    const auto light = createEffect(std::string("skeletons/ui_effect/effect_card/") + name);
    if (!light) return;
    node("lights")->addChild(light);
    light->play([&light = *light] { light.run(removeSelf()); });
  };
  auto burst = [this, addLight] {
    addLight("effect_card2");
    list("list")->setVisible(node("main")->children().empty());
    revealNext();
  };
  addLight("effect_card5");
  playSound("summon_gather");
  lantern.setScale(0.6f);
  lantern.run(sequence(show(), together(ease(Ease::QuadIn, scaleTo(0.7, 1.3f)), shake(0.7, 0.6f)),
                       hide(), call(burst)));
}

void SummonResultWindow::revealNext() {
  if (unseen_.empty()) return finish();
  const Unseen next = std::move(unseen_.front());
  unseen_.pop_front();
  const double flight = isSkipAnimation || !next.cell ? 0 : 0.22;
  if (next.cell) {
    // The notes climb from card to card.
    const size_t place = node("main")->children().size() - unseen_.size();
    if (!isSkipAnimation) playSound(format("summon_note_%d", place));
    next.cell->setVisible(true);
    next.cell->setScale(0);
    next.cell->run(together(ease(Ease::QuadOut, moveTo(0.22, next.place)), rotateBy(0.22, 360),
                            ease(Ease::BackOut, scaleTo(0.3, 1))));
  }
  run(sequence(delay(flight), call([this, entry = next.entry] { summonHeroEvent(entry); })));
}

// Skipping still shows each new hero.
void SummonResultWindow::summonHeroEvent(const Value& entry) {
  const int hero = heroIn(entry);
  if (!tables::hero->hasHero(hero) || (isSkipAnimation && !isNewHero(entry))) return revealNext();
  const Ref<BaseWindow> show = vyn::openWindow(
      "summon_hero",
      {{"partnerID", hero}, {"toStone", isNewHero(entry) ? Value(false) : entry["item_num"]}});
  show->events().listen(event::SUMMON_HERO_CLOSE, *this, [this](const Event&) { revealNext(); });
}

void SummonResultWindow::finish() {
  isAnimated = false;
  setSkipBtnVisible(false);
  node("buttons")->setVisible(true);
  const int step = guideStep();
  if (step == GuideStoryType::GUIDE_SUMMON_FREE_THREE) {
    showGuideWnd(*getCloseBtn(), {.hand = Side::Left});
  } else if (step == GuideStoryType::GUIDE_SUMMON_CRYSTAL_THREE) {
    showGuideWnd(*getCloseBtn(), {.hand = Side::Left, .text = tr("GUIDE_SUMMONED")});
  }
}

}  // namespace vyn
