#include "game/arenas/champions/first_win_box.h"

#include "base/tables/gift.h"
#include "base/windows/add_layout.h"
#include "game/arenas/champions/league_widgets.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

static constexpr float lidShift = 30, lidTurn = 30;

void FirstWinBox::show(const LeagueInfo& info) {
  const State state = !info.hasWonToday()       ? State::Preview
                      : info.canClaimDailyAward ? State::Ready
                                                : State::Taken;
  const int gift = ChampionsLeague::getAwardPreviewInfo(info.lastDayGroup, info.lastDayRank);
  if (state == state_ && gift == gift_) return;
  clear();
  state_ = state;
  gift_ = gift;
  window_.node("box_touch")->touch().setEnabled(state != State::Taken);
  if (state == State::Preview) {
    offerPreview();
  } else if (state == State::Ready) {
    idle_ = addEffect("lihe");
    opening_ = addEffect("lihedakai");
    if (opening_) opening_->setVisible(false);
    makeReady();
  } else {
    Node& lid = *window_.node("icon_cover");
    lid.setPosition(window_.node("icon_box")->position() + Point{lidShift, 25});
    lid.setRotation(lidTurn);
  }
}

// Closed, and without what its last state had put there.
void FirstWinBox::clear() {
  Node& lid = *window_.node("icon_cover");
  if (state_ == State::Unknown) lidPlace_ = lid.position();
  lid.stopActions();
  lid.setPosition(lidPlace_);
  lid.setRotation(0);
  window_.node("pos_tip")->removeAllChildren();
  for (Ref<SpineEffect>* effect : {&idle_, &opening_}) {
    if (*effect) (*effect)->removeFromParent();
    *effect = nullptr;
  }
}

Ref<SpineEffect> FirstWinBox::addEffect(const std::string& name) {
  const Node& box = *window_.node("icon_box");
  return addLeagueEffect(*box.parent(), name, box.position() + Point{0, 15});
}

// -- Before the win

void FirstWinBox::offerPreview() {
  const Ref<Node> tip = &addTip(gift_);
  window_.onTap("box_touch", {},
                {.scale = PressScale(),
                 .press = [tip] { tip->setVisible(true); },
                 .release = [tip] { tip->setVisible(false); }});
}

Node& FirstWinBox::addTip(int gift) {
  constexpr float width = 165, step = 70;
  std::vector<Reward> rewards = rewardsOf(tables::gift->items(gift), tables::gift->itemNum(gift));
  if (const int energy = tables::gift->energy(gift); energy > 0) {
    rewards.push_back({ENERGY_ICON, energy, "images/icon/eco/icon_energy.png"});
  }

  BaseNode& tip = addLayout(*window_.node("pos_tip"), "windows/champions_league/gift_tip");
  tip.setName("gift_tip");
  tip.setVisible(false);
  tip.node("ground")->setContentSize({width, 50 + step * static_cast<float>(rewards.size())});
  for (float y = 30; const Reward& reward : rewards) {
    Node& row = tip.node("rows")->add(make<Node>());
    row.setContentSize({width - 40, 60});
    row.setPosition(20, std::exchange(y, y + step));
    showRewards(row, {reward},
                {.align = 0, .countsBeside = true, .countStyle = "light", .hasTips = false});
  }
  return tip;
}

// -- After it

void FirstWinBox::makeReady() {
  Node& lid = *window_.node("icon_cover");
  lid.stopActions();
  lid.setPosition(lidPlace_);
  lid.setRotation(0);
  window_.onTap("box_touch", [this] { open(); }, {.scale = PressScale()});
  window_.node("box_touch")->touch().setEnabled(true);
  if (!idle_) return;
  idle_->setVisible(true);
  idle_->play({}, true);
}

void FirstWinBox::open() {
  window_.node("box_touch")->touch().setEnabled(false);
  if (idle_) idle_->setVisible(false);
  if (!opening_) return claim();
  opening_->setVisible(true);
  opening_->play([this] {
    opening_->setVisible(false);
    claim();
  });
}

void FirstWinBox::claim() {
  window_.node("icon_cover")->run(together(moveBy(0.06, {lidShift, 0}), rotateBy(0.06, lidTurn)));
  ChampionsLeague& league = model<ChampionsLeague>();
  const Done failed = window_.always([this] {
    if (state_ == State::Ready) makeReady();
  });
  league.getDailyAward(doneIfOk(
      league, [] { dispatchEvent(event::CHAMPIONS_ECONOMY_AFTER); }, failed));
}

}  // namespace vyn
