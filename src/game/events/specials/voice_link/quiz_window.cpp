#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/windows/add_layout.h"
#include "base/windows/rule_window.h"
#include "engine/core/random.h"
#include "engine/device/host.h"
#include "game/events/specials/voice_link/cv_link.h"
#include "game/events/specials/voice_link/voice_line.h"
#include "game/events/specials/voice_link/voice_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/AlertType.h"

namespace vyn {
namespace {

constexpr int slots = CvLink::heroesADay;
constexpr Color purple{86, 52, 130, 255}, teal{22, 104, 96, 255}, red{150, 36, 46, 255};

// "cv_link": today's heroes, who speak, and below them the names to be dragged onto them. Once the
// answer is sent, it shows what was right. Slots and cards count from 0.
class CvLinkWindow : public Preloaded<> {
  void willOpen(const Value&) override {
    setTexts({{"tip_text1", tr("ACTIVITY_CV_LINK_TIP3")},
              {"tip_text2", tr("ACTIVITY_CV_LINK_TIP4")},
              {"result_text", tr("ACTIVITY_CV_LINK_TIP5")}});
    addTopSidebar(*this, {.onRule = [this] { openWindow("cv_link_rule"); }});
    onTap("answer_btn", [this] { askThenAnswer(); });
    onTap("peek_btn", [this] { host().openURL(voices_.url()); });
    onTap("show_result_btn", [this] {
      showsRight_ = !showsRight_;
      showLinks();
    });
    follow(voices_);
  }
  void willClose(const Value&) override { voice_.stop(); }

  void reloadState(Done loaded) override { voices_.load(loaded); }

  // What was dragged stays, unless another day has begun or the answer is given.
  void showState() override {
    const CvLink::Answer given = voices_.given();
    if (voices_.dailyIDs() == daily_ && given.names == names_) return;
    daily_ = voices_.dailyIDs();
    names_ = given.names;
    prepare(given.ids);
    build();
    showLinks();
  }

  // -- The heroes and the names

  void prepare(const std::vector<int>& answered) {
    heroes_ = answered.empty() ? daily_ : answered;
    heroes_.resize(slots);
    links_.assign(slots, -1);
    cards_.clear();
    for (int hero : daily_) cards_.push_back(tables::activityCvLink->cv(hero));
    cards_.resize(slots);
    engine::dice().shuffle(cards_);
    showsRight_ = false;
    // Two heroes who were given the same name get two cards.
    for (int slot = 0; slot < std::min<int>(slots, std::ssize(names_)); ++slot) {
      for (int card = 0; card < slots; ++card) {
        if (cards_[card] == names_[slot] && slotOf(card) < 0) links_[slot] = card;
      }
    }
  }

  int slotOf(int card) const {
    const auto found = std::ranges::find(links_, card);
    return found == links_.end() ? -1 : static_cast<int>(found - links_.begin());
  }
  bool isAnswered() const { return !names_.empty(); }
  bool isComplete() const { return !isInTable(links_, -1); }

  void build() {
    silence();
    node("pos")->removeAllChildren();
    slotNodes_.clear();
    cardNodes_.clear();
    for (int slot = 0; slot < slots; ++slot) addSlot(slot);
    for (int card = 0; card < slots; ++card) addCard(card);
  }

  void addSlot(int slot) {
    constexpr float width = 174, bottom = 94;
    BaseNode& cell = addLayout(*node("pos"), "windows/cv_link/hero_item");
    cell.setName(format("hero_%d", slot + 1));
    cell.setPosition(static_cast<float>(slot) * width, bottom);
    slotNodes_.push_back(Ref<BaseNode>(&cell));
    const int hero = heroes_[slot];
    setAvatarBorder(hero, *cell.node("avatar_container"));
    cell.setTexts({{"hero_name_txt", tables::hero->name(hero)}});
    cell.onTap("start", [this, slot] { speak(slot); }, {.sound = "none"});
    cell.onTap("pause", [this] { silence(); }, {.sound = "none"});
    markSpeaker();
  }

  void addCard(int card) {
    constexpr float width = 174, middle = 50;
    BaseNode& cell = node("pos")->add(make<BaseNode>(), 1);
    cell.loadRes("windows/cv_link/name_item");
    cell.setName(format("name_%d", card + 1));
    cell.setAnchor({0.5f, 0.5f});
    cell.setPosition((static_cast<float>(card) + 0.5f) * width, middle);
    cell.setTexts({{"name_txt", cards_[card]}});
    cell.label("name_txt")->setOutline(purple, 2);
    cardNodes_.push_back(Ref<BaseNode>(&cell));
    cell.touch().listen(
        [this, card, home = cell.position()](Touch& touch) { drag(card, home, touch); });
  }

  // -- Dragging

  void drag(int card, Point home, Touch& touch) {
    Node& node = *cardNodes_[card];
    const Node& board = *this->node("pos");
    if (touch.phase == Touch::Phase::Began) {
      std::ranges::replace(links_, card, -1);
      showButtons();
      grip_ = node.position() - board.fromWorld(touch.point);
      return node.setZ(100);
    }
    if (touch.phase == Touch::Phase::Moved) {
      return node.setPosition(board.fromWorld(touch.point) + grip_);
    }
    node.setZ(1);
    const int slot = touch.phase == Touch::Phase::Ended ? slotAt(node) : -1;
    if (slot < 0 || links_[slot] >= 0) return node.setPosition(home);
    links_[slot] = card;
    node.setPosition(placeOnSlot(slot));
    showButtons();
  }

  // The slot under the middle of the card.
  int slotAt(const Node& card) const {
    const Point middle = node("pos")->toWorld(card.position());
    for (int slot = 0; slot < slots; ++slot) {
      const Node& container = *slotNodes_[slot]->node("container");
      const Point own = container.fromWorld(middle);
      const Size size = container.contentSize();
      if (own.x > 0 && own.y > 0 && own.x <= size.width && own.y <= size.height) return slot;
    }
    return -1;
  }
  Point placeOnSlot(int slot) const {
    const Node& plate = *slotNodes_[slot]->node("name_bg");
    return node("pos")->fromWorld(plate.parent()->toWorld(plate.position()));
  }

  // -- The voices

  void speak(int slot) {
    const int hero = heroes_[slot];
    speaker_ = slot;
    markSpeaker();
    voice_.play(*this, tables::activityCvLink->sound(hero), tables::activityCvLink->time(hero),
                [this] { silence(); });
  }
  void silence() {
    voice_.stop();
    speaker_ = -1;
    markSpeaker();
  }
  void markSpeaker() {
    for (int slot = 0; slot < std::ssize(slotNodes_); ++slot) {
      const bool speaks = slot == speaker_;
      slotNodes_[slot]->setShown(
          {{"pause", speaks}, {"box_select", speaks}, {"start", !speaks}, {"box", !speaks}});
    }
  }

  // -- What is linked, and what was right

  void showLinks() {
    if (slotNodes_.empty()) return;
    for (int slot = 0; slot < slots; ++slot) showLink(slot);
    for (int card = 0; card < slots; ++card) {
      cardNodes_[card]->setVisible(!isAnswered() && slotOf(card) < 0);
    }
    showButtons();
  }

  void showLink(int slot) {
    BaseNode& cell = *slotNodes_[slot];
    const std::string right = tables::activityCvLink->cv(heroes_[slot]);
    const std::string given = links_[slot] < 0 ? "" : cards_[links_[slot]];
    const bool isRight = isAnswered() && (showsRight_ || given == right);
    const bool isWrong = isAnswered() && !isRight;
    cell.setShown({{"name_bg", links_[slot] >= 0},
                   {"name_bg1", !isAnswered()},
                   {"name_bg2", isRight},
                   {"name_bg3", isWrong}});
    cell.setTexts({{"cv_name_txt", isAnswered() && showsRight_ ? right : given}});
    cell.label("cv_name_txt")->setOutline(isWrong ? red : isRight ? teal : purple, 2);
  }

  void showButtons() {
    const int right = voices_.given().rightOnes();
    const bool hasPrize = isAnswered() && right >= CvLink::rightForPrize;
    setShown({{"text_container", isAnswered()},
              {"show_result_btn", isAnswered()},
              {"show_answer_text", !showsRight_},
              {"self_answer_text", showsRight_},
              {"answer_btn", !isAnswered()}});
    button("answer_btn")->setEnabled(isComplete());
    setTexts({{"result_txt", isAnswered() ? std::to_string(right) : ""},
              {"award_text", hasPrize ? tr("ACTIVITY_CV_LINK_TIP6") : ""},
              {"award_txt", hasPrize ? "1" : ""}});
    node("text_container")->setPosition(node("text_container")->position().x, hasPrize ? 30 : 6);
  }

  void askThenAnswer() {
    // A new day may have begun while the question was open.
    const auto decided = [this](const Value& agreed) {
      if (agreed && isComplete()) answer();
    };
    openWindow("cv_link_confirm", {{"alertType", AlertType::YES_NO},
                                   {"message", Value::list({tr("ACTIVITY_CV_LINK_TIP2")})},
                                   {"callback", decided}});
  }
  void answer() {
    std::vector<std::string> names;
    for (int card : links_) names.push_back(cards_[card]);
    voices_.answer(heroes_, names);
  }

  CvLink& voices_ = model<CvLink>();
  VoiceLine voice_;
  std::vector<int> daily_, heroes_, links_;  // links: the card of each slot, or -1
  std::vector<std::string> cards_, names_;   // names: those of the answer that was sent
  std::vector<Ref<BaseNode>> slotNodes_, cardNodes_;
  Point grip_;
  int speaker_ = -1;
  bool showsRight_ = false;
};
WINDOW(CvLinkWindow)

// "cv_link_confirm": asks before the one answer of the day. Its params are `alertType`, `message`
// (a list of texts) and `callback`, which gets true or false once it has closed.
class CvLinkConfirmWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"cost_tip_txt", params["message"][0]}});
    callback_ = params["callback"];
    if (params["alertType"].toInt() == AlertType::CONFIRM) node("close")->setVisible(false);
    onTap("sure_btn",
          [this] {
            isSure_ = true;
            close();
          },
          {.sound = "ui_close_window"});
  }
  void didClose(const Value&) override { callback_(isSure_); }

  Value callback_;
  bool isSure_ = false;
};
WINDOW(CvLinkConfirmWindow)

class CvLinkRuleWindow : public RuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen(
        {{"title_name", "ACTIVITY_CV_LINK_RULE_TITLE"}, {"rule", "ACTIVITY_CV_LINK_RULE_TEXT"}});
  }
};
WINDOW(CvLinkRuleWindow)

// "cv_link_warmup": the actors, each with a part that everybody knows.
class CvLinkWarmupWindow : public BaseWindow {
  void willOpen(const Value&) override {
    list("actors")->show(actors_.ids(), [this](LayoutHost& cell, int actor) {
      const int hero = nth(actors_.girls(actor), 1);
      cell.setTexts({{"name", actors_.name(actor)},
                     {"words", joinText(actors_.keyWords(actor), ", ")},
                     {"part", tr("ACTIVITY_CV_LINK_PART", tables::hero->name(hero))}});
      cell.picture("face")->setPicture(actors_.cvPicBig(actor));
      setAvatarBorder(hero, *cell.node("hero"));
      cell.setShown({{"hear", speaker_ != actor}, {"pause", speaker_ == actor}});
      cell.onTap("hear", [this, actor] { speak(actor); }, {.sound = "none"});
      cell.onTap("pause", [this] { silence(); }, {.sound = "none"});
    });
  }
  void willClose(const Value&) override { voice_.stop(); }

  void speak(int actor) {
    speaker_ = actor;
    voice_.play(*this, nth(actors_.girlsVoice(actor), 1), nth(actors_.voicesTime(actor), 1),
                [this] { silence(); });
    list("actors")->refresh();
  }
  void silence() {
    voice_.stop();
    speaker_ = 0;
    list("actors")->refresh();
  }

  const ActivityCvWarmupTable& actors_ = *tables::activityCvWarmup;
  VoiceLine voice_;
  int speaker_ = 0;
};
WINDOW(CvLinkWarmupWindow)

}  // namespace
}  // namespace vyn
