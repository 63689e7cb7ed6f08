#include "base/tables/hero.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/portrait/live_card.h"
#include "game/ui/icons/hero_card.h"
#include "names/CardStatus.h"

namespace vyn {
namespace {

// The hero's card over the whole screen, lying on its side to be as large as it can.
class CardPage : public HeroPage {
 public:
  explicit CardPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/card", HeroPart::Card) {}

  void leaveHero() override { frontState_ = 0; }

 private:
  // Each time after the first, the next face is in front.
  void refresh(unsigned) override {
    frontState_ = frontState_ != 0 ? faceAfter(frontState_) : faceInUse();
    showCard();
  }

  // The one that the rest of the screen shows, whether the player has chosen it or not.
  int faceInUse() const {
    const int look = hero().getModelID();
    if (look == tables::hero->modelID(hero().getFirstTableID())) return CardStatus::NORMAL_CARD;
    return look == tables::hero->modelID(hero().getTableID()) ? CardStatus::AWAKE_CARD
                                                              : CardStatus::SKIN_CARD;
  }

  int faceAfter(int face) const {
    if (face < CardStatus::SKIN_CARD && faceInUse() == CardStatus::SKIN_CARD)
      return CardStatus::SKIN_CARD;
    if (face < CardStatus::AWAKE_CARD && hero().isAwaken()) return CardStatus::AWAKE_CARD;
    return CardStatus::NORMAL_CARD;
  }

  int getCardFrontModelID() const {
    if (frontState_ == CardStatus::SKIN_CARD) return hero().getModelID();
    const bool isFirst = frontState_ == CardStatus::NORMAL_CARD;
    return tables::hero->modelID(isFirst ? hero().getFirstTableID() : hero().getTableID());
  }

  void showCard() {
    Node& holder = *node("holder");
    holder.removeAllChildren();
    const Ref<Node> card = getNewHeroCard(hero(), {frontState_, faceAfter(frontState_), true});
    if (!card) return;
    card->setAnchor(0.5f, 0.5f);
    card->setPosition(0, 0);
    holder.addChild(card);
    onTap(*card->find("live"), [this] {
      toggleLiveCard(screen_, getCardFrontModelID(), [this] {
        showCard();
        screen_.refresh(HeroPart::Portrait | HeroPart::Skins);
      });
    });
    if (!hero().isAwaken() && !hero().isSkinOn() && hero().getIllusionSkinId() <= 1) return;

    Button& turn = card->add(
        make<Button>("windows/button/switch_button1.png", "windows/button/switch_button2.png"), 5);
    turn.setName("switch");
    turn.setAnchor(0.5f, 0.5f);
    turn.setPosition(43, 622);
    onTap(turn, [this, &turning = *card] {
      if (turning.isActing()) return;
      turning.run(sequence(flip(0.15, 0, 90), call([this] { refresh(HeroPart::Card); })));
    });
  }

  int frontState_ = 0;  // of CardStatus
};

}  // namespace

Ref<HeroPage> makeCardPage(HeroMainWindow& screen) { return make<CardPage>(screen); }

}  // namespace vyn
