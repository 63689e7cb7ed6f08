#include "base/pictures/sprite_loader.h"
#include "game/guide/story/story_tables.h"
#include "game/guide/story/talk_window.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

// The window "dialog" plays its param `dialog_data` over a battle: a list of {name, img, dialog,
// position}. As it closes it sends DIALOG_COMPLETE.
class DialogWindow : public TalkWindow {
  void willOpen(const Value& params) override {
    TalkWindow::willOpen(params);
    dialogData_ = params["dialog_data"];
    showBattleWindows(false);
  }

  void willClose(const Value&) override {
    showBattleWindows(true);
    events().send({event::DIALOG_COMPLETE, {}});
  }

  void nextPlay() override {
    if (playingIndex_ >= dialogData_.size()) return onEnded();
    update(dialogData_[playingIndex_++]);
  }

  void update(const Value& line) {
    constexpr float rightMargin = 150;
    const Place side = line["position"].toInt() == 1 ? Left : Right;
    showLine(line["dialog"].text());
    showName(side, line["name"].text());
    if (const Ref<Node> speaker = setPortrait(side, line["img"].text())) {
      const float half = speaker->contentSize().width / 2,
                  width = node("roles")->contentSize().width;
      speaker->setPosition(side == Left ? half : width - rightMargin - half, 0);
    }
    for (Place place : {Left, Right}) {
      if (portrait(place)) portrait(place)->setVisible(place == side);
    }
  }

  Value dialogData_;
  size_t playingIndex_ = 0;
};
WINDOW(DialogWindow)

// The window "school_story_talk" plays the talk `talk_id`, a number or the name of a file, and runs
// its `callback` when it has closed. As "occult_story_talk" it takes the file's `table_name`.
class SchoolStoryTalkWindow : public TalkWindow {
  void willOpen(const Value& params) override {
    TalkWindow::willOpen(params);
    const Value& talk = params[params.has("table_name") ? "table_name" : "talk_id"];
    lines_ = talk.isText() ? readStory<SchoolStoryTalkTable>(talk.text())
                           : readStory<SchoolStoryTalkTable>(talk.toInt());
    callback_ = params["callback"];
    addBlockLayer({.color = {20, 16, 40, 150}, .closes = false});
    allowSkipping();
  }

  void didClose(const Value&) override {
    if (callback_) callback_();
  }

  void nextPlay() override {
    if (!lines_ || next_ >= lines_->ids().size()) return onEnded();
    const int line = lines_->ids()[next_++];
    const Place speaker = placeOf(lines_->position(line));
    const std::string name = speakerOf(lines_->name(line));
    showLine(withPlayerName(lines_->dialog(line)));
    showName(name.empty() ? Nowhere : speaker == Right ? Right : Left, name);
    setPortrait(Left, tables::model->transparentCard(lines_->leftImg(line)));
    setPortrait(Right, tables::model->transparentCard(lines_->rightImg(line)));
    highlightSpeaker(speaker);
    showExpression(speaker, tables::schoolStoryExpression->expression(lines_->expression(line)));
    showGround(lines_->bg(line));
  }

  // It stays until a line names another.
  void showGround(int number) {
    if (number <= 0 || std::exchange(ground_, number) == number) return;
    Node& place = *node("ground");
    place.removeAllChildren();
    const std::string path = format("images/maps/map_images/%d.png", number);
    Node& picture = place.add(
        make<SpriteLoader>(path, DefaultImageType::CG, SpriteLoader::Settings{.fitNode = &place}));
    picture.setAnchor(0, 0);
  }

  std::unique_ptr<const SchoolStoryTalkTable> lines_;
  size_t next_ = 0;
  int ground_ = 0;
  Value callback_;
};
WINDOW(SchoolStoryTalkWindow)

}  // namespace vyn
