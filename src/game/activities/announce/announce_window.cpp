#include "base/node_limits.h"
#include "base/pictures/online_image.h"
#include "base/tables/translation.h"
#include "base/text/marked_text.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/add_layout.h"
#include "base/windows/toast.h"
#include "base/windows/widget.h"
#include "base/windows/window_manager.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "game/home/home_button.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr float margin = 10;
constexpr size_t maxTabs = 20, maxParagraphs = 200;

// Adds a margin around an entry of the list.
Ref<Node> withMargin(const Ref<Node>& content, Size cell) {
  Ref<Node> row = make<Node>();
  row->setContentSize(cell);
  content->setAnchor(0, 0);
  content->setPosition(margin, margin / 2);
  row->addChild(content);
  return row;
}

Ref<Node> pictureRow(const std::string& address, float width) {
  Ref<Node> picture = make<OnlineImageSprite>("images/default_board.png", address);
  const Size size = picture->contentSize();
  const float scale = (width - 2 * margin) / size.width;
  picture->setScale(scale);
  return withMargin(picture, {width, size.height * scale + 2 * margin});
}

Ref<Node> paragraphRow(const std::string& text, float width) {
  constexpr Color brown{148, 98, 73, 255};
  Ref<Node> paragraph = createUrlAndColorTxt(text, brown, 24, width - 2 * margin);
  return withMargin(paragraph, {width, paragraph->contentSize().height + margin});
}

}  // namespace

// The window "announce": the news in its param `contents`, each with a title, a list of paragraphs
// as its own `contents`, and perhaps the address of a picture as its `url`.
class AnnounceWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addBlockLayer({.color = {0, 0, 25, 170}});
    onTap("close_btn", [this] { close(); }, {.sound = "ui_close_window"});
    for (const Value& entry : params["contents"]) {
      if (entry.has("title") && entries_.size() < maxTabs) entries_.push_back(entry);
    }
    for (size_t i = 0; i < entries_.size(); ++i) addTab(i);
    if (entries_.empty()) return;
    auto first =
        std::ranges::find_if(entries_, [](const Value& entry) { return entry.has("contents"); });
    show(first == entries_.end() ? 0 : static_cast<size_t>(first - entries_.begin()));
  }

  void addTab(size_t index) {
    constexpr float step = 70;
    BaseNode& tab = addLayout(*node("tabs"), "windows/announce/label_item");
    tab.setName(std::to_string(index + 1));
    tab.setPosition(0, -step * static_cast<float>(index));
    tab.label("text")->setText(entries_[index]["title"].text());
    tab.button("btn")->onTap([this, index] { show(index); });
    tabs_.push_back(tab);
  }

  void show(size_t index) {
    for (size_t i = 0; i < tabs_.size(); ++i) showChosen(*tabs_[i]->button("btn"), i == index);
    const Value& entry = entries_[index];
    const Ref<ListView> page = node<ListView>("content_list");
    const float width = page->contentSize().width;
    page->clear();
    if (const std::string address = entry["url"].text(); !address.empty()) {
      page->push(pictureRow(address, width));
    }
    // A paragraph has to be built before its height is known.
    for (const Value& text : firstOf(entry["contents"].items(), maxParagraphs)) {
      page->push(paragraphRow(text.text(), width));
    }
    page->scrollTo(0);
  }

  std::vector<Value> entries_;
  std::vector<Ref<BaseNode>> tabs_;
};
WINDOW(AnnounceWindow)

static const Registered<Feature> news{
    {.name = "announce",
     .load = [](Done done) { Ask(*director().runningScene(), mid::LOAD_ANNOUNCE).then(done); },
     .open =
         [](const Value&, const Value& reply) {
           if (reply["contents"].empty()) return toast(tr("ANNOUNCE_NONE"));
           openWindow("announce", reply);
         }}};

static const Registered<HomeButton> atHome{{.id = "announce",
                                            .bar = HomeBar::Left,
                                            .text = "ANNOUNCE_TITLE",
                                            .picture = "images/icon/function/news.png"}};

}  // namespace vyn
