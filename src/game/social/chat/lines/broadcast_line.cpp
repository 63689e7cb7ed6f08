#include "base/pictures/hero_signs.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "base/text/colors.h"
#include "base/windows/features.h"
#include "engine/scene/touch.h"
#include "game/heroes/classic_view/hero_detail_window.h"
#include "game/social/chat/lines/chat_line.h"
#include "game/state/backpack/rune_tables.h"
#include "game/state/backpack/scroll.h"
#include "game/state/hero/hero.h"
#include "game/state/progress/map_tables.h"

namespace vyn {
namespace {

constexpr std::string_view valueMark = "%s";

// The texts of a sentence, and the marks between them.
std::vector<std::string> parseMessage(std::string_view sentence) {
  std::vector<std::string> pieces;
  for (size_t mark; (mark = sentence.find(valueMark)) != sentence.npos;) {
    if (mark > 0) pieces.emplace_back(sentence.substr(0, mark));
    pieces.emplace_back(valueMark);
    sentence.remove_prefix(mark + valueMark.size());
  }
  pieces.emplace_back(sentence);
  return pieces;
}

// The first mark of the sentence is the player, the third the stars, and any other what was won.
class BroadcastLine : public ChatLine {
 public:
  BroadcastLine(BroadcastTemplate sentence, Value values)
      : sentence_(sentence), values_(std::move(values)) {}

  float height() override { return 64; }
  std::string summary() const override {
    const std::string item = " " + itemName() + " ";
    return format(tables::message->getContent(sentence_), values_["player_name"].text() + " ", item,
                  values_["star"].text(), item);
  }

 private:
  static constexpr float gap = 10;
  static constexpr Color ink{93, 217, 222, 255};

  Ref<Node> build() override {
    const Ref<Node> row = make<Node>();
    constexpr float margin = 20;
    float x = margin;
    const auto append = [&](const Ref<Node>& piece, float around) {
      if (x > margin) x += around;
      piece->setAnchor(0, 0.5f);
      piece->setPosition(x, height() / 2);
      x += row->add(piece).contentSize().width + around;
    };
    int marks = 0;
    for (const std::string& piece : parseMessage(tables::message->getContent(sentence_))) {
      if (piece != valueMark) {
        append(chatLabel(piece, ink), 0);
      } else if (++marks == 1) {
        append(genUserName(values_["player_name"].text(), values_["player_id"].integer(), ink),
               gap);
      } else if (marks == 3) {
        append(chatLabel(values_["star"].text(), ink), 0);
      } else {
        append(genItem(), gap);
      }
    }
    // The light letters can't be read on the chat's paper without a plate.
    Sprite& plate = row->add(make<Sprite>(), -1);
    plate.setStyle("plate");
    plate.setAnchor(0, 0);
    plate.setPosition(4, 2);
    plate.setContentSize({x + margin - 4, height() - 4});
    return row;
  }

  Ref<Node> genItem() const {
    constexpr float buttonHeight = 49, middle = buttonHeight / 2;
    const Ref<Sprite> button = make<Sprite>("images/chat_item_background.png");
    button->setName("item");
    button->setSlice(14, 24, 14, 24);
    float x = gap;
    if (const std::string icon = iconPath(); !icon.empty()) {
      x += addPicture(*button, icon, {0, 0.5f}, {x, middle}).contentSize().width + 5;
    }
    Label& name = button->add(chatLabel(itemName(), color::BLACK));
    name.setAnchor(0, 0.5f);
    name.setPosition(x, middle);
    button->setContentSize({x + name.contentSize().width + gap, buttonHeight});
    onTap(*button, opening(), {.scale = PressScale(), .sound = "ui_open_window"});
    return button;
  }

  int heroID() const {
    const int id = values_["table_id"].toInt();
    return sentence_ == SecretDungeon ? tables::stage->getDropHeroID(id) : id;
  }
  std::string itemName() const {
    return sentence_ == RuneMax ? tables::rune->getMainName(values_["table_id"].integer())
                                : tables::hero->name(heroID());
  }
  std::string iconPath() const {
    if (sentence_ == RuneMax || !tables::hero->has(heroID())) return {};
    return heroClassMiddleIconName(Hero::uncollected(heroID())->getHeroClass());
  }
  std::function<void()> opening() const {
    if (sentence_ == RuneMax) {
      const Value rune{{"rune_id", values_["rune_id"]}, {"player_id", values_["player_id"]}};
      return [rune] { openFeature("rune_info", rune); };
    }
    return [hero = heroID(), star = values_["star"].toInt(ScrollTable::initialStar(heroID()))] {
      if (tables::hero->has(hero)) showHeroDetail(hero, star);
    };
  }

  const BroadcastTemplate sentence_;
  const Value values_;
};

}  // namespace

Ref<ChatLine> genBroadcastMessage(BroadcastTemplate sentence, Value values) {
  return make<BroadcastLine>(sentence, std::move(values));
}

}  // namespace vyn
