#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/text/typing.h"
#include "game/heroes/library/library.h"
#include "game/heroes/library/library_rules.h"
#include "game/heroes/library/library_screens.h"
#include "game/heroes/library/library_tables.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// "hero_dialog": the hero greets the player, and lists the talks that it is ready for.
class HeroDialogWindow : public HeroRoom {
  void willOpen(const Value& params) override {
    enter(params);
    lines_.emplace(hero_->getFirstTableID());
    label("label_name")->setText(hero_->getName());
    list("scroll")->setBounce(false);
    list("scroll")->setDragThreshold(5);
    greeting_.talk(label("text"), lines_->getDialog(DialogueTable::greetingLine));
  }

  void showState() override {
    list("scroll")->show(library_.infoOf(*hero_)["partner_dialogs"].items(),
                         [this](LayoutHost& row, const Value& dialog) {
                           showRow(row, dialog["dialog_id"].toInt());
                         });
  }

  void didOpen(const Value&) override { openWindow("library_hero_favor", {{"hero", hero_}}); }

  void didClose(const Value&) override {
    greeting_.stop();
    dispatchEvent(event::REFRESH_HERO_VISIT_REDPOINT);
    closeWindow("library_hero_favor", {.immediately = true});
  }

  Value recordOf(int talk) const {
    for (const Value& dialog : library_.infoOf(*hero_)["partner_dialogs"]) {
      if (dialog["dialog_id"].toInt() == talk) return dialog;
    }
    return {{"dialog_id", talk}, {"is_read", 1}};
  }
  bool isNew(int talk) const { return recordOf(talk)["is_read"].toInt() == 0; }

  void showRow(LayoutHost& row, int talk) {
    row.setShown({{"new_txt", isNew(talk)}});
    row.setTexts({{"dialog_title_txt", lines_->getTitleByIdType(talk)}});
    row.onTap("dialog_btn", [this, talk] { hear(talk); });
  }

  void hear(int talk) {
    if (!isNew(talk)) return library_.playDialog(hero_, recordOf(talk));
    library_.markDialogRead(*hero_, talk, always([this, talk] {
      list("scroll")->refresh();
      library_.playDialog(hero_, recordOf(talk));
    }));
  }

  Library& library_ = model<Library>();
  std::optional<DialogueTable> lines_;
  Typewriter greeting_;
};
WINDOW(HeroDialogWindow)

// "hero_talk_wnd": plays the talk of the record `dialog`, a line for each tap. A record with
// `extra_favor` brings favour when it was heard to its end. `isNotShowCard` leaves the hero out.
class HeroTalkWindow : public HeroRoom {
  void willOpen(const Value& params) override {
    enter(params);
    dialog_ = params["dialog"];
    lines_.emplace(hero_->getFirstTableID());
    setShown({{"card_container", !params["isNotShowCard"]}});
    onTap("container", [this] { goOn(); }, {.scale = PressScale(), .sound = "none"});
    onTap("skip", [this] { close(); });
    const std::optional<int> first = lines_->getFirstIdByType(talk());
    if (first) return say(*first);
    close();
  }

  void didClose(const Value&) override { words_.stop(); }

  int talk() const { return dialog_["dialog_id"].toInt(); }

  void say(int line) {
    line_ = line;
    const bool isPlayer = lines_->people(line) == DialogueTable::ThePlayer;
    label("label_name")->setText(isPlayer ? selfPlayer().playerName : hero_->getName());
    words_.talk(label("text"), lines_->getDialog(line));
    if (!isPlayer) {
      node("card_container")->run(sequence(moveBy(0.08, {0, 10}), moveBy(0.12, {0, -10})));
    }
    const std::vector<std::string> answers = split(lines_->buttonChoose(line));
    setShown({{"answers", !answers.empty()}, {"more", answers.empty()}});
    list("answers")->show(answers, [this](LayoutHost& row, const std::string& text, size_t index) {
      row.setTexts({{"answer", text}});
      row.onTap("answer", [this, index] { answer(static_cast<int>(index) + 1); });
    });
  }

  void goOn() {
    if (words_.isTyping()) return words_.finish();
    if (!lines_->buttonChoose(line_).empty()) return;
    if (!lines_->turnId(line_).empty()) return turnTo(lines_->turnId(line_).front());
    const std::vector<int>& all = lines_->getIdListByIdType(talk());
    const auto place = std::ranges::find(all, line_) - all.begin();
    turnTo(nth(all, static_cast<int>(place) + 2));
  }

  void answer(int choice) {
    choice_ = choice;
    turnTo(nth(lines_->turnId(line_), choice));
  }

  void turnTo(int line) {
    if (line != 0 && lines_->type(line) == talk()) return say(line);
    if (dialog_["extra_favor"].toInt() > 0) {
      Library& library = model<Library>();
      auto tell = [hero = hero_, before = hero_->getFavorDegree()] {
        const int gain = hero->getFavorDegree() - before;
        if (gain > 0) toast(tr("FAVOR_GAINED", gain));
      };
      library.finishTalk(hero_, talk(), choice_, {library, tell});
    }
    close();
  }

  Value dialog_;
  std::optional<DialogueTable> lines_;
  Typewriter words_;
  int line_ = 0, choice_ = 1;
};
WINDOW(HeroTalkWindow)

// "get_married": the ceremony, a picture for each tap, and at its end the hero's vow. `frame` says
// whether it has brought one for the player's picture, which is shown last.
class GetMarriedWindow : public BaseWindow {
  enum class Stage { Hands, Flowers, Rising, Risen, Vow };

  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    if (!hero_) return close();
    bringsFrame_ = static_cast<bool>(params["frame"]);
    onTap("background", [this] { goOn(); }, {.scale = PressScale(), .sound = "none"});
    playSound("summon_draw_card");
    showFavorTop(false);
  }

  void didOpen(const Value&) override {
    setShown({{"married_bg", false}});
    if (stage_ == Stage::Hands) bringIn("hand_in_hand", 3);
  }

  void didClose(const Value&) override {
    showFavorTop(true);
    if (bringsFrame_) selfPlayer().showRewards(listOf({{marriageFrame, 1}}));
  }

  static void showFavorTop(bool isShow) {
    dispatchEvent(event::SET_FAVOR_TOP_SHOW, {{"params", {{"isShow", isShow}}}});
  }

  void bringIn(std::string_view name, double seconds) {
    Node& shown = *node(name);
    shown.setVisible(true);
    shown.cascadeOpacityBelow();
    shown.setOpacity(0);
    shown.run(fadeIn(seconds));
  }

  void goOn() {
    switch (stage_) {
      case Stage::Hands:
        stage_ = Stage::Flowers;
        setShown({{"hand_in_hand", false}});
        return bringIn("flower_girls", 3);
      case Stage::Flowers:
        stage_ = Stage::Rising;
        setShown({{"flower_girls", false}});
        return showHero();
      case Stage::Rising:
        return;
      case Stage::Risen:
        stage_ = Stage::Vow;
        return speakVow();
      case Stage::Vow:
        return close();
    }
  }

  void showHero() {
    const int look =
        Library::getCardIDInfoBaseOnCardState(*hero_, model<Library>().cardState).modelID;
    node("card_pos")
        ->add(make<SpriteLoader>(tables::model->transparentCard(look), DefaultImageType::HOME_CARD))
        .setAnchor(0.5f, 0);
    after(0.5, [this] { playLights(); });
  }

  void playLights() {
    auto risen = [this] {
      stage_ = Stage::Risen;
      bringIn("married_bg", 1);
    };
    const Ref<SpineEffect> lights = createEffect("skeletons/ui_effect/library/library_married");
    if (!lights) return risen();
    lights->setPosition(contentSize().width / 2, 175);
    addChild(lights, 1);
    lights->play(risen);
  }

  void speakVow() {
    setShown({{"married_bg", false}});
    model<Library>().playDialog(hero_, {{"dialog_id", DialogueTable::Marriage}, {"is_read", 1}},
                                {{"isNotShowCard", true}});
    withWindow<HeroRoom>("hero_talk_wnd", [](HeroRoom& talk) {
      talk.setShown({{"skip", false}});
      talk.backgroundSprite()->setVisible(false);
    });
  }

  Ref<Hero> hero_;
  Stage stage_ = Stage::Hands;
  bool bringsFrame_ = false;
};
WINDOW(GetMarriedWindow)

}  // namespace
}  // namespace vyn
