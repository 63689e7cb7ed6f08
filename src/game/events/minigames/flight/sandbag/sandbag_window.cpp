#include "game/events/minigames/flight/sandbag/sandbag_window.h"

#include <cmath>

#include "game/activities/centre/activity.h"
#include "game/events/minigames/flight/sandbag/sandbag_tables.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {

void ThrowSandbagWindow::willOpen(const Value&) {
  follow(sandbag_);
  setTexts({{"title", tr("SANDBAG_TITLE")}, {"friend_hint", tr("SANDBAG_FRIEND_HINT")}});
  onTap("btn_start",
        [this] { sandbag_.game.next(always([this] { begin(); }), always([this] { goOn(); })); });
  onTap("btn_friend", [this] { chooseFriend(); });
  onTap("btn_rule", [this] {
    openWindow("new_text_rule", {{"title_name", "SANDBAG_RULE_TITLE"}, {"rule", "SANDBAG_RULE"}});
  });
  hero_ = make<Skeleton>("skeletons/heroes/linnet/linnet", 0.62f);
  hero_->setPosition(0, -62);
  hero_->play("idle", true);
  node("hero")->addChild(hero_);
  node("hero")->setPosition(SandbagField::heroX, SandbagField::laneY(1));
  node("field")->touch().listen([this](Touch& touch) {
    if (field_) field_->follow(node("field")->fromWorld(touch.point).y);
  });
  eachFrame([this](double elapsed) { passTime(elapsed); });
  sandbag_.game.endInterrupted();
}

// Nothing changes during a game, or while its result is shown.
void ThrowSandbagWindow::showState() {
  if (field_) return;
  const int event = sandbag_.event();  // not every server sends one
  setTexts({{"left_times", tr("SANDBAG_GAMES_LEFT", sandbag_.gamesLeft())},
            {"best", statusText("SANDBAG_BEST", sandbag_.baseInfo()["best_score"])},
            {"event_text", tables::throwSandbagActivity->subTitle(event)}});
  if (event) picture("event_picture")->setPicture(tables::throwSandbagActivity->pic(event));
  setShown({{"menu", true},
            {"display", false},
            {"event_plate", event != 0},
            {"event_picture", event != 0}});
  showFriend();
}

// What was caught so far is the player's, even if the game is left.
void ThrowSandbagWindow::willClose(const Value&) {
  if (isPlaying()) sandbag_.sendResult(field_->score(), field_->caught(), {});
  field_.reset();
}

// -- Who stands by the player

void ThrowSandbagWindow::showFriend() {
  node("friend_face")->removeAllChildren();
  node("nobody")->setVisible(sandbag_.inviteFriendID == 0);
  setTexts({{"friend_name", tr("SANDBAG_FRIEND")}});
  for (const Value& one : sandbag_.details()["friend_infos"]) {
    const Value& person = one["player_info"];
    if (person["player_id"].integer() != sandbag_.inviteFriendID) continue;
    setPlayerAvatar(*node("friend_face"), PlayerAvatar::of(person));
    setTexts({{"friend_name", person["player_name"]}});
  }
}

void ThrowSandbagWindow::chooseFriend() {
  openPeople(*this, {.title = "SANDBAG_CHOOSE"},
             {.people =
                  [this](size_t) {
                    const Value::List& friends = sandbag_.details()["friend_infos"].items();
                    return std::vector<Value>(friends.begin(), friends.end());
                  },
              .act =
                  [this](const Value& person, Done done) {
                    sandbag_.inviteFriendID = person["player_info"]["player_id"].integer();
                    showFriend();
                    closeWindow("people_list");
                    done();
                  },
              .caption = "SANDBAG_INVITE",
              .refusal =
                  [](const Value& person) {
                    return isTired(person) ? tr("SANDBAG_TIRED") : std::string();
                  },
              .load = [this](size_t, Done done) { sandbag_.refreshFriendList(done); }});
}

// -- A game

void ThrowSandbagWindow::begin() {
  if (sandbag_.gamesLeft() < 1) return toast(tr("SANDBAG_NO_GAMES"));
  sandbag_.beginGame(ifOk([this] { start(); }));
}

void ThrowSandbagWindow::start() {
  sandbag_.startGame(ifOk([this](const Value& reply) { play(reply["gifts"].integers()); }));
}

void ThrowSandbagWindow::goOn() {
  const Value game = sandbag_.details()["game"];
  sandbag_.gameFriendID = game["friend_id"].integer();
  if (game.has("gifts")) return play(game["gifts"].integers());
  start();
}

void ThrowSandbagWindow::play(const std::vector<int>& gifts) {
  field_.emplace(SandbagField::Setup{
      .gifts = gifts, .event = sandbag_.event(), .hasFriend = sandbag_.gameFriendID != 0});
  setShown({{"menu", false}, {"display", true}, {"event_plate", true}});
  hero_->play("fly", true);
  showField();
}

void ThrowSandbagWindow::passTime(double elapsed) {
  if (!isPlaying()) return steps_.skipFrame();
  for (int steps = steps_.advance(elapsed); steps > 0; --steps) field_->step();
  showField();
  for (const SandbagField::Event& event : field_->takeEvents()) handleEvent(event);
}

void ThrowSandbagWindow::showField() {
  sandbag_.game.keep(Value::list({field_->score(), field_->caught()}));
  node("hero")->setPosition(SandbagField::heroX, field_->heroY());
  setTexts({{"score", tr("SANDBAG_SCORE", field_->score())},
            {"time", static_cast<int>(std::ceil(field_->secondsLeft()))},
            {"caught", std::ssize(field_->caught())}});
  setShown({{"shield", field_->hasFriend()}, {"buff_light", field_->buff() != 0}});
  const auto& things = field_->things();
  while (pictures_.size() < things.size()) {
    Ref<Sprite> picture = make<Sprite>();
    picture->setAnchor(0.5f, 0.5f);
    pictures_.push_back(node("things")->add(picture));
  }
  for (size_t i = 0; i < pictures_.size(); ++i) {
    pictures_[i]->setVisible(i < things.size());
    if (i >= things.size()) continue;
    const SandbagField::Thing& thing = things[i];
    const int look = thing.kind == SandbagField::Thing::Feather
                         ? 20 + thing.id
                         : tables::throwSandbag->model(thing.id);
    pictures_[i]->setPicture(format("windows/sandbag/pillow_%d.png", look));
    pictures_[i]->setPosition(thing.x, SandbagField::laneY(thing.lane));
    pictures_[i]->setRotation(thing.kind == SandbagField::Thing::Pillow ? -thing.x * 0.7f : 0);
  }
}

void ThrowSandbagWindow::handleEvent(const SandbagField::Event& event) {
  using Event = SandbagField::Event;
  switch (event.kind) {
    case Event::Caught:
      playSound("flappy_jinbi");
      break;
    case Event::Buffed:
      playSound("flappy_shifangjineng");
      setTexts({{"event_text", tables::throwSandbagBuff->name(event.id)}});
      break;
    case Event::Saved:
      playSound("flappy_pengzhuang");
      node("hero")->run(shake(0.3, 1));
      break;
    case Event::Hit:
    case Event::Over:
      end(event.kind == Event::Hit);
      break;
  }
}

void ThrowSandbagWindow::end(bool wasHit) {
  playSound(wasHit ? "flappy_pengzhuang" : "flappy_youxijieshu");
  hero_->play(wasHit ? "dead" : "win", !wasHit);
  const std::vector<int>& caught = field_->caught();
  setTexts({{"event_text", tr("SANDBAG_OVER", field_->score(), std::ssize(caught))}});
  sandbag_.sendResult(field_->score(), caught, {});
  after(1.6, [this] {
    field_.reset();
    hero_->play("idle", true);
    for (const Ref<Sprite>& picture : pictures_) picture->setVisible(false);
    showState();
  });
}

WINDOW(ThrowSandbagWindow)

static const Registered<Feature> throwSandbag{
    {.name = "throw_sandbag", .load = [](Done done) { model<ThrowSandbag>().loadInfo(done); }}};

}  // namespace vyn
