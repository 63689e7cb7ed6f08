#include "game/events/festivals/snow/snow_ball.h"

#include "base/figures/hero_animation.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/common/parade.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

MODEL(SnowBall)

SnowBall::SnowBall() : EventModel(Activities::SnowBall) {}

int SnowBall::itemOf(Ball ball) {
  return ball == Super ? tables::misc->snowBallSuperItem : tables::misc->snowBallItem;
}

double SnowBall::chance(double speed) { return std::clamp(1.1 - speed / 400, 0.2, 0.95); }

void SnowBall::throwAt(int figure, Ball ball, Done done) {
  ask(mid::GET_ACTIVITY_REWARD,
      {{"activity_id", activity}, {"award_id", figure}, {"sub_award_id", int{ball}}})
      .spend(itemOf(ball), 1)
      .grant("awards", Show::ByCaller)
      .onOk([this](const Value& reply) {
        if (reply["hit"].toInt() == 0) return;
        change([](Value& details) { addToField(details, "score", 1); });
      })
      .quiet()
      .then(std::move(done));
}

void SnowBall::buySnowBall(Done done) {
  ask(mid::ACTIVITY_BUY_SNOW_BALL, Value::record())
      .grant(tables::misc->snowBallItem, tables::misc->snowBallBuyNum, Show::AtOnce)
      .onOk([this](const Value&) { changed(); })
      .then(done.onlyOk());
}

void SnowBall::getRankList(Done done) {
  ask(mid::GET_SNOW_BALL_RANK, Value::record())
      .onOk([this](const Value& reply) { rankInfo_ = reply; })
      .then(std::move(done));
}

namespace {

int64_t ballsLeft(SnowBall::Ball ball) { return itemCount(SnowBall::itemOf(ball)); }

// "snow_ball": a tap on a runner throws a ball.
class SnowBallWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "SNOW_BALL_RULE", .ruleTitle = "SNOW_BALL_TITLE"});
    follow(balls_);
    tabs("balls")->setTabs({tr("SNOW_BALL_PLAIN"), tr("SNOW_BALL_SUPER")}, [this](size_t kind) {
      kind_ = kind == 1 ? balls_.Super : balls_.Plain;
    });
    tabs("balls")->choose(0);
    onTap("buy", [this] { buy(); });
    onTap("ranks", [this] { showRanks(); });
    field_ = node("field")->add(
        make<Parade>(node("field")->contentSize(),
                     Parade::Setup{.lanes = tables::misc->snowBallModelInitNum,
                                   .reach = {150, 150},
                                   .next = [] { return somebody(); },
                                   .tapped = [this](Parade::Passer& runner) { throwAt(runner); }}));
  }

  void showState() override {
    setTexts({{"score", balls_.score()},
              {"plain", ballsLeft(SnowBall::Plain)},
              {"super", ballsLeft(SnowBall::Super)}});
  }

  static Parade::Next somebody() {
    const ActivitySnowBallTable& table = *tables::activitySnowBall;
    const int who = nth(table.ids(), dice().whole(1, static_cast<int>(table.ids().size())));
    auto figure = make<HeroAnimation>(0, who, 0.8f);
    figure->walk(true);
    auto stand = make<Node>();
    stand->addChild(figure);
    figure->setPosition(0, -60);  // its position is at its feet
    return {who, stand, 1500 / table.speed(who)};
  }

  void throwAt(Parade::Passer& runner) {
    if (ballsLeft(kind_) < 1) return toast(tr("SNOW_BALL_NONE"));
    if (std::exchange(isThrowing_, true)) return;
    balls_.throwAt(
        runner.id, kind_,
        {*this, [this, aim = Weak<Parade::Passer>(&runner)](int code, const Value& reply) {
           isThrowing_ = false;
           if (code == error::OK) fly(aim, reply["hit"].toInt() != 0, reply["awards"]);
         }});
  }

  void fly(const Weak<Parade::Passer>& aim, bool hits, const Value& awards) {
    const Ref<Parade::Passer> runner = aim.lock();
    if (!runner) return;
    constexpr double seconds = 0.3;
    playSound("snow_throw");
    Sprite& ball = field_->add(make<Sprite>(tables::item->icon(SnowBall::itemOf(kind_))), 50);
    ball.setAnchor(0.5f, 0.5f);
    ball.setPosition(field_->contentSize().width / 2, -40);
    const Point target = runner->position() + Point{hits ? 0.f : 90.f, hits ? 20.f : 70.f};
    ball.run(
        sequence(together(ease(Ease::QuadOut, moveTo(seconds, target)), scaleTo(seconds, 0.6f)),
                 call([this, aim, hits, target, won = priceText(rewardsOf(awards))] {
                   land(aim.lock(), hits, target, won);
                 }),
                 removeSelf()));
  }

  void land(const Ref<Parade::Passer>& runner, bool hits, Point place, const std::string& won) {
    if (hits) playSound("snow_hit");
    field_->say(hits ? tr("SNOW_BALL_HIT") + " " + won : tr("SNOW_BALL_MISS"), place);
    if (!runner) return;
    if (hits) return runner->vanish();
    runner->turnAway();
  }

  void buy() {
    const MiscTable& misc = *tables::misc;
    offer(*this,
          {.cost = {{CRYSTAL_ICON, misc.snowBallBuyCost}},
           .brings = {{SnowBall::itemOf(SnowBall::Plain), misc.snowBallBuyNum}},
           .words = tr("SNOW_BALL_BUY", misc.snowBallBuyCost, misc.snowBallBuyNum)},
          [this] { balls_.buySnowBall(); });
  }

  void showRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "snow_ball_ranks"},
        [this](Done done) { balls_.getRankList(std::move(done)); },
        [this](const Value&) {
          return rankingFromReply(balls_.rankInfo(), "score", tr("SNOW_BALL_HITS"), balls_.score());
        });
  }

  SnowBall& balls_ = model<SnowBall>();
  Ref<Parade> field_;
  SnowBall::Ball kind_ = SnowBall::Plain;
  bool isThrowing_ = false;
};
WINDOW(SnowBallWindow)

const Registered<Feature> field{
    {.name = "snow_ball", .load = [](Done done) { model<SnowBall>().loadInfo(std::move(done)); }}};

// Every snowBallChargeCost crystals bought bring a super ball.
AwardSteps stepsOfBalls(const ActivityFacts& facts) {
  const MiscTable& misc = *tables::misc;
  const Value& charged = facts["charged"];
  const int64_t taken = facts["charge_balls"].integer();
  return {{.id = 101,
           .text = tr("SNOW_BALL_CHARGE", misc.snowBallChargeCost),
           .items = {{misc.snowBallSuperItem, 1}},
           .progress = charged.isNothing()
                           ? charged
                           : leftOf(charged.integer(), taken * misc.snowBallChargeCost),
           .target = misc.snowBallChargeCost,
           .limit = 0,
           .counter = "charge_balls"}};
}

const Registered<Activity> snowballWeather{withDailyFinds(
    {.id = Activities::SnowBall,
     .counts = {{"charged", deed::charged}},
     .steps = stepsOfBalls,
     .entries = {{.text = "SNOW_BALL_GO", .feature = "snow_ball"}},
     .status = [](const Value& details) {
       return statusText("SNOW_BALL_STATUS", details["score"], ballsLeft(SnowBall::Plain));
     }})};

}  // namespace
}  // namespace vyn
