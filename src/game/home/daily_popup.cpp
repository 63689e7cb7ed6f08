#include "game/home/daily_popup.h"

#include "base/pictures/online_image.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/windows/tied.h"
#include "game/home/main_scene.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/mid.h"

namespace vyn {

void openWindowInOrder(int index) {
  if (index < DailyPopup::PicNotice || index > DailyPopup::GiftPush) return;
  if (index == DailyPopup::PicNotice && std::exchange(selfPlayer().readPicNotice, 1)) return;
  const auto& popups = Registered<DailyPopup>::all();
  const auto popup = std::ranges::find(popups, index, &DailyPopup::order);
  if (popup == popups.end()) return openWindowInOrder(index + 1);
  // A window also closes when the player leaves for a fight; the next must not open there.
  const Ref<MainScene> home = director().runningScene().as<MainScene>();
  if (home && home->stay())
    popup->show(tied(*home->stay(), [index] { openWindowInOrder(index + 1); }));
}

namespace {

void onOpenSignIn() {
  const WindowManager& windows = WindowManager::get();
  if (windows.isWindowOpen("guide") || windows.isWindowOpen("guide_new")) return;
  if (guideStep() >= GuideStoryType::GUIDE_END) openWindowInOrder(DailyPopup::PicNotice);
}
const Registered<WhenHome> dailyPopups{{WhenHome::Story, onOpenSignIn}};

void greetWithPictures(const Value& next) {
  Object& stay = *director().runningScene().as<MainScene>()->stay();
  Ask(stay, mid::GET_PIC_NOTICE_INFO)
      .then({stay, [next](int code, const Value& reply) {
               const bool isNew = code == error::OK && reply["has_read"].toInt(1) == 0;
               if (!isNew || reply["contents"].empty()) return void(next());
               openWindow("pic_notice", {{"contents", reply["contents"]}, {"callback", next}});
             }});
}
const Registered<DailyPopup> pictureGreeting{{DailyPopup::PicNotice, greetWithPictures}};

}  // namespace

// The window "pic_notice" leafs through its `contents`: posters with a title, a line of `content`,
// and a `pic` of the game or the `url` of one. Its `callback` runs when it has closed.
class PicNoticeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    contents_ = params["contents"];
    callback_ = params["callback"];
    onTap("previous", [this] { show(page_ - 1); });
    onTap("next", [this] { show(page_ + 1); });
    show(0);
  }

  void didClose(const Value&) override {
    if (callback_) callback_();
  }

  void show(size_t page) {
    const Value& poster = contents_[page_ = page];
    setTexts({{"title", poster["title"].text()}, {"content", poster["content"].text()}});
    setShown({{"previous", page > 0}, {"next", page + 1 < contents_.size()}});
    Ref<Node> picture;
    if (const std::string address = poster["url"].text(); !address.empty()) {
      picture = make<OnlineImageSprite>("images/default_board.png", address);
    } else {
      picture = make<SpriteLoader>(poster["pic"].text(), DefaultImageType::CG);
    }
    node("poster")->removeAllChildren();
    displaySpriteOnContainer(picture, *node("poster"));
  }

  Value contents_, callback_;
  size_t page_ = 0;
};
WINDOW(PicNoticeWindow)

}  // namespace vyn
