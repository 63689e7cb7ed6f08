#include "game/ui/dialogs/ready_window.h"

#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

struct ReadyContents : Object {
  Tie asker;
  ReadyFrame frame;
  std::string list;
  std::function<void(ReadyWindow&)> fill;
  bool hasNote = true;  // as the layouts have room for one
};

constexpr float buttonRoom = 72, noteRoom = 38;

}  // namespace

void ReadyWindow::willOpen(const Value& params) {
  contents_ = params["contents"].as<ReadyContents>();
  if (!contents_)
    throw Error(
        "this window needs contents: open it with a function such as openShop(), not by its name");
  const ReadyFrame& frame = contents_.as<ReadyContents>()->frame;
  if (!frame.title.empty()) label("title")->setText(tr(frame.title));
  addButtons();
  if (frame.follows) follow(*frame.follows);
  listen(event::BACKPACK_CHANGED, *this, [this](const Event&) { drawFrame(); });
}

void ReadyWindow::loadState(Done loaded) {
  const auto& load = contents_.as<ReadyContents>()->frame.load;
  const bool isOld = std::exchange(isLoaded_, true);
  if (load && isOld) return load(std::move(loaded));
  BaseWindow::loadState(std::move(loaded));
}

void ReadyWindow::showState() {
  const Ref<ReadyContents> contents = contents_.as<ReadyContents>();
  if (!contents->asker.holds()) return close();
  drawFrame();
  contents->fill(*this);
}

void ReadyWindow::drawFrame() {
  const Ref<ReadyContents> contents = contents_.as<ReadyContents>();
  showNote();
  for (size_t i = 0; i < contents->frame.buttons.size(); ++i) {
    const ReadyFrame::Button& settings = contents->frame.buttons[i];
    PriceButton& button = *node<PriceButton>("button_" + std::to_string(i + 1));
    if (settings.isEnabled) button.setEnabled(settings.isEnabled());
    if (settings.explainsWhenDisabled) setDull(button, !button.isEnabled());
    if (settings.price) setPrice(button, settings.price());
  }
}

void ReadyWindow::showNote() {
  const ReadyFrame& frame = contents_.as<ReadyContents>()->frame;
  const std::string note = frame.note ? frame.note() : "";
  fitList(frame.end != 0 || !note.empty() || nodeByName("purse"));
  if (frame.end == 0) return setTexts({{"note", note}});
  countdown("note", frame.end,
            {.format =
                 [note](int64_t left) {
                   const std::string time = tr("ENDS_IN", formatDuration(static_cast<double>(left),
                                                                         DurationStyle::TwoUnits));
                   return note.empty() ? time : note + "     " + time;
                 },
             .atZero = AtZero::Close});
}

// Without a note the list begins right below the title, and what stands above it moves along.
void ReadyWindow::fitList(bool hasNote) {
  ReadyContents& contents = *contents_.as<ReadyContents>();
  if (std::exchange(contents.hasNote, hasNote) == hasNote) return;
  const Point way{0, hasNote ? -noteRoom : noteRoom};
  Node& list = *node(contents.list);
  list.setContentSize({list.contentSize().width, list.contentSize().height + way.y});
  for (const char* name : {"pages", "typed", "search", "boards"}) {
    if (const Ref<Node> above = nodeByName(name)) above->setPosition(above->position() + way);
  }
}

// They take their room from the list.
void ReadyWindow::addButtons() {
  const Ref<ReadyContents> contents = contents_.as<ReadyContents>();
  const std::vector<ReadyFrame::Button>& buttons = contents->frame.buttons;
  if (buttons.empty()) return;
  Node& list = *node(contents->list);
  const Size size = list.contentSize();
  list.setContentSize({size.width, size.height - buttonRoom});
  list.setPosition(list.position().x, list.position().y + buttonRoom);
  constexpr float width = 220, gap = 24;
  float x = (contentSize().width - static_cast<float>(buttons.size() - 1) * (width + gap)) / 2;
  for (int number = 0; const ReadyFrame::Button& settings : buttons) {
    PriceButton& button = background()->add(make<PriceButton>(tr(settings.caption)));
    button.setName("button_" + std::to_string(++number));
    button.setStyle(settings.style);
    button.setContentSize({width, 58});
    button.setPosition(x, 66);
    addName(button);
    onTap(button, settings.action);
    x += width + gap;
  }
}

WINDOW(ReadyWindow)

Ref<BaseWindow> openReady(Object& asker, ReadyFrame frame, const std::string& defaultName,
                          const std::string& list, std::function<void(ReadyWindow&)> fill) {
  const Ref<ReadyContents> contents = make<ReadyContents>();
  contents->asker = Tie(asker);
  tieTo(contents->asker, frame.note, frame.load);
  for (ReadyFrame::Button& button : frame.buttons) {
    tieTo(contents->asker, button.action, button.isEnabled, button.price);
  }
  const std::string name = frame.window.empty() ? defaultName : frame.window;
  contents->frame = std::move(frame);
  contents->list = list;
  contents->fill = std::move(fill);
  return openAnew(name, {{"contents", contents}});
}

void heighten(BaseWindow& dialog, float by) {
  const Size size{dialog.contentSize().width, dialog.contentSize().height + by};
  for (const Ref<Node>& part : {Ref<Node>(dialog), dialog.contentView(), dialog.background()}) {
    part->setContentSize(size);
  }
  dialog.contentView()->setPosition(size.width / 2, size.height / 2);
}

}  // namespace vyn
