#include "base/figures/hero_animation.h"
#include "base/tables/media.h"
#include "base/text/text.h"
#include "engine/device/sound.h"
#include "engine/scene/clip.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/exchanges/exchange_tables.h"
#include "game/activities/offers/pack_tables.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// Dates with a hero, who goes on from one part to the next as far as the player likes.
namespace vyn {
namespace {

constexpr const char* parts = "date_parts";

// -- The activities

AwardStep partOf(const ActivityFacts& facts, int id, const std::string& name, int price, int gift) {
  const std::string taken = "is_awards.";
  const bool isNext =
      id == 1 || fieldAt(facts.record["details"], taken + std::to_string(id - 1)).integer() > 0;
  AwardStep step{.id = id,
                 .shop = parts,
                 .text = name,
                 .gifts = {gift},
                 .isOpen = isNext,
                 .counter = taken + std::to_string(id)};
  if (price > 0) step.cost = {{CRYSTAL_ICON, price}};
  return step;
}

AwardSteps afternoon(const ActivityFacts& facts) {
  const ActivityDateTable& table = *tables::activityDate;
  AwardSteps steps;
  for (int id : table.ids()) {
    steps.push_back(
        partOf(facts, id, table.name(id), table.cost(id), table.giftID(id).value_or(0)));
  }
  return steps;
}
AwardSteps evening(const ActivityFacts& facts) {
  const ActivityIdDateTable& table = *tables::activityIdDate;
  AwardSteps steps;
  for (int id : table.ids()) {
    steps.push_back(partOf(facts, id, table.name(id), table.charge(id), table.giftID(id)));
  }
  return steps;
}

const Registered<Activity> withWren{{.id = Activities::New_Date,
                                     .steps = afternoon,
                                     .entries = {{.text = "DATE_GO_ON", .feature = parts}}}};
const Registered<Activity> withCaspian{{.id = Activities::New_Date2,
                                        .steps = evening,
                                        .entries = {{.text = "DATE_GO_ON", .feature = parts}}}};

// -- "date_parts": where the date leads

void goOn(int activity, const AwardStep& part, const Value& callback, const Done& done) {
  const auto shown = [=](int code, const Value& reply) {
    done(code, reply);
    if (code != error::OK) return;
    const bool isEvening = activity == Activities::New_Date2;
    openWindow("activity_date", {{"awards", reply["awards"]},
                                 {"step", part.id},
                                 {"name", part.text},
                                 {"is_evening", isEvening},
                                 {"callback", callback}});
  };
  Ask(activityList(), mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", part.id}})
      .grant("awards", Show::ByCaller)
      .onOk(activityList().claims(activity, part.id))
      .then({activityList(), shown});
}

void showParts(const Value& params, const Value&) {
  const int activity = params["table_id"].toInt();
  const auto rows = [activity] {
    std::vector<Claim> rows;
    for (const AwardStep& part : stepsOf(activity, parts)) {
      const std::string price =
          part.cost.empty() ? tr("DATE_FREE") : tr("DATE_PRICE", part.cost.front().count);
      rows.push_back({.id = part.id,
                      .text = part.text + " (" + price + ")",
                      .progress = part.isOpen ? 0 : -1,
                      .isClaimed = part.state() == AwardStep::Taken,
                      .rewards = part.rewards()});
    }
    return rows;
  };
  const auto choose = [activity, callback = params["callback"]](const Claim& row, Done done) {
    for (const AwardStep& part : stepsOf(activity, parts)) {
      if (part.id != row.id) continue;
      const auto go = [=] { goOn(activity, part, callback, done); };
      if (part.isFree()) return go();
      const int64_t price = part.cost.front().count;
      offer(activityList(),
            {.cost = {{CRYSTAL_ICON, price}},
             .brings = part.rewards(),
             .words = tr("DATE_QUESTION", price, part.text)},
            go);
    }
  };
  openClaims(activityList(), {.title = "DATE_GO_ON", .follows = &activityList(), .window = parts},
             {.rows = rows, .claim = choose, .ready = "DATE_GO", .claimed = "DATE_DONE"});
}
const Registered<Feature> partsOfDate{{.name = parts, .open = showParts}};

// -- "activity_date" {awards, step, callback}: a short scene, after which the awards are shown.
// Its `name` is the step's, unless it says another; `is_evening` is the second date.

class ActivityDateWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    awards_ = params["awards"];
    callback_ = params["callback"];
    const int step = params["step"].toInt();
    const bool isEvening = params["is_evening"].toInt() != 0;
    const int scene = step + (isEvening ? static_cast<int>(tables::activityDate->size()) : 0);
    picture("scene")->setPicture(format("windows/activities/1069/date_scene_%d.png", scene));
    setTexts({{"text_dialog",
               tr("DATE_TEXT_16",
                  params.has("name") ? params["name"].text() : tables::activityDate->name(step))}});
    onTap("skip", [this] { close(); });
    model_ = isEvening ? ofEvening : ofAfternoon;
    addHero();
    walkIn();
  }
  void didClose(const Value&) override {
    selfPlayer().showRewards(awards_, {selfPlayer(), [callback = callback_] { callback(); }});
  }

  // Comes out of the door, and isn't seen before.
  void addHero() {
    const Ref<Sprite> door = make<Sprite>("windows/activities/1069/clip_img.png");
    door->setAnchor(0, 0);
    door->setPosition(-190, -109.75f);
    ClipNode& outside = node("hero_place")->add(make<ClipNode>(Ref<Node>(door)));
    outside.setInverted(true);
    hero_ = make<HeroAnimation>(0, model_, 0.8f);
    hero_->setPosition(0, 0);
    outside.addChild(hero_);
  }

  void walkIn() {
    constexpr double seconds = 3, dot = 0.5;
    hero_->walk(true);
    speak(tables::model->getMoveSound(model_));
    showDots(1);
    const int length = std::max(utf8len(tr("DATE_TEXT_17")), 1);
    for (int i = 0; i * dot < seconds; ++i) {
      run(sequence(delay((i + 1) * dot), call([this, i, length] { showDots(i % length + 1); })));
    }
    const float way = node("scene")->contentSize().width / 2;
    hero_->run(sequence(moveBy(seconds, {way, 0}), call([this] { cheer(); })));
  }
  void showDots(int count) {
    setTexts({{"text_dialog_point", utf8str(tr("DATE_TEXT_17"), 0, count)}});
  }

  void cheer() {
    hero_->idle();
    const auto beat = [this] {
      setTexts({{"text_dialog", tr("DATE_TEXT_15")}, {"text_dialog_point", ""}});
      hero_->win(false, [this] { hero_->idle(); });
      speak(tables::model->getWinSound(model_));
    };
    run(sequence(repeat(3, sequence(delay(1), call(beat))), call([this] { close(); })));
  }

  static void speak(const std::string& voice) {
    engine::sound().stopAll();
    if (!voice.empty()) engine::sound().play(voice);
  }

  static constexpr int ofAfternoon = 40001178, ofEvening = 40001179;
  int model_ = ofAfternoon;
  Ref<HeroAnimation> hero_;
  Value awards_, callback_;
};
WINDOW(ActivityDateWindow)

}  // namespace
}  // namespace vyn
