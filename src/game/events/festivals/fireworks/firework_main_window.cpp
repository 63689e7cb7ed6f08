#include "base/widgets/tips.h"
#include "base/windows/window_manager.h"
#include "engine/scene/touch.h"
#include "engine/widgets/gauge.h"
#include "game/events/festivals/fireworks/firework.h"
#include "game/events/festivals/fireworks/firework_sky.h"
#include "game/events/festivals/fireworks/firework_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/speech/marquee.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "firework_main": the sky in which one show follows the other, and what the player can send there.
class FireworkMainWindow : public BaseWindow {
  static constexpr double secondsOfShow = 10;

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "FIREWORK_RULE_TEXT", .ruleTitle = "FIREWORK_RULE_TITLE"});
    follow(firework_);
    const Ref<Node> place = node("firework_show"), finder = node("bg_camera");
    sky_ = make<FireworkSky>(place->contentSize());
    place->addChild(sky_);
    onTap("btn_photo", [this] { takePhoto(); },
          {.sound = "firework_photo",
           .press = [finder] { finder->setVisible(true); },
           .release = [finder] { finder->setVisible(false); }});
    onTap("btn_firework", [this] {
      openWindow("firework", {{"send", [this](const Value& type) { askHowMany(type.toInt()); }}});
    });
    onTap("btn_exchange", [this] { openTicketShop(); });
    every(0.2, [this] { goOn(); });
  }
  void loadState(Done loaded) override { firework_.load(std::move(loaded)); }

  void showState() override {
    setTexts({{"remain_photo_time", firework_.photosLeft()},
              {"text_exchange_num", firework_.exchangeTicket()}});
    showFever();
    showOwnFireworks();
  }

  // -- The show

  // It waits while another window lies over the sky, so that nothing is missed.
  void goOn() {
    if (isCovered() || isSending_) return startAnew();
    if (clock().seconds() >= endOfShow_) showNext();
  }

  bool isCovered() const {
    const auto& windows = WindowManager::get().windows();
    const auto own =
        std::ranges::find(windows, this, [](const auto& window) { return window.get(); });
    return own != windows.end() && std::any_of(own + 1, windows.end(), [this](const auto& window) {
             return window->windowType() == windowType();
           });
  }

  void showNext() {
    stopShow();
    endOfShow_ = clock().seconds() + secondsOfShow;
    const std::optional<Firework::Fire> next = firework_.nextFirework();
    if (!next) return firework_.fetchFireworks();  // latecomers can still photograph the last
    fire_ = next;
    const auto& types = *tables::activityFireworkType;
    const double seconds = sky_->launch(fire_->type) + types.endStage(fire_->type);
    node("text_container")->setVisible(true);
    const Ref<Node> strip = node("text_strip");
    startMarquee(*strip,
                 {.text = tr("ACTIVITY_FIREWORK_ANNOUNCE", fire_->sender, types.name(fire_->type)),
                  .seconds = seconds,
                  .y = strip->contentSize().height / 2,
                  .fontSize = 30,
                  .done = [this] { node("text_container")->setVisible(false); }});
  }

  void stopShow() {
    sky_->stop();
    node("text_strip")->removeAllChildren();
    node("text_container")->setVisible(false);
  }
  // Begins with the next show, as soon as the sky can be seen.
  void startAnew() {
    stopShow();
    fire_.reset();
    endOfShow_ = 0;
  }

  void takePhoto() {
    if (firework_.photosLeft() <= 0) {
      toast(tr("FIREWORK_TEXT_LIMIT"));
      return startAnew();
    }
    if (!fire_) return toast(tr("FIREWORK_TEXT_11"));
    isSending_ = true;
    firework_.takePhoto(*fire_, sky_->burstTimes(),
                        ifOk(
                            [this, fire = *fire_](const Value& reply) {
                              isSending_ = false;
                              openWindow("firework_result", {{"isSucc", reply["is_succ"]},
                                                             {"fireType", fire.type},
                                                             {"sendName", fire.sender}});
                            },
                            [this] { isSending_ = false; }));
  }

  // -- The fever

  void showFever() {
    const auto& levels = *tables::activityFireworkFever;
    const int level = firework_.lev();
    const bool isTop = !levels.has(level + 1);
    const int need = levels.feverReq(isTop ? level : level + 1);
    const int done = isTop ? need : firework_.fever() - levels.totalReq(level);
    setTexts({{"text_lev", isTop ? tr("FIREWORK_LEVEL_MAX") : tr("FIREWORK_LEVEL", level)},
              {"text_heat_num", format("%'d/%'d", done, need)}});
    node<Gauge>("loading_bar")
        ->setPercent(need > 0 ? 100.f * static_cast<float>(done) / static_cast<float>(need) : 0);
    addTips(*node("img_gift"), "firework_award_tips", {{"level", level}});
  }

  // -- Own fireworks

  static int64_t owned(int type) { return itemCount(tables::activityFireworkType->itemID(type)); }

  void showOwnFireworks() {
    const Ref<Node> row = node("self_firework");
    row->removeAllChildren();
    for (float x = 0; int type : tables::activityFireworkType->ids()) {
      Node& icon = row->add(make<Node>());
      icon.setName("type_" + std::to_string(type));
      icon.setContentSize({90, 90});
      icon.setPosition(std::exchange(x, x + 110), 0);
      const int item = tables::activityFireworkType->itemID(type);
      setItemBorder(icon, item, {.num = owned(type), .forceNum = true});
      if (owned(type) > 0) icon.add(make<Sprite>("images/ui/red_point.png"), 2).setPosition(84, 84);
      onHold(icon, [&icon, item] { showTips(icon, item); },
             {.maxSteps = 1,
              .shortPress = [this, type] { askHowMany(type); },
              .release = [] { vyn::closeWindow("new_item_tips"); }});
    }
  }

  static void showTips(const Node& icon, int item) {
    const Ref<BaseWindow> tips = vyn::openWindow("new_item_tips", {{"id", item}});
    if (tips) adaptToWorldPosition(icon, *tips);
  }

  void askHowMany(int type) {
    const auto& types = *tables::activityFireworkType;
    if (owned(type) == 0) return toast(tr("FIREWORK_TEXT_9", types.name(type)));
    askCount(*this,
             {.title = tr("FIREWORK_SEND"),
              .item = types.itemID(type),
              .max = [type] { return owned(type); },
              .okCaption = tr("FIREWORK_SEND")},
             [this, type](int count) {
               firework_.sendFirework(type, count, ifOk([this] { startAnew(); }));
             });
  }

  // -- The shop

  // What is sold out stands last, but moves there only when the shop opens again.
  void openTicketShop() {
    std::vector<int> last;
    for (const Goods& goods : firework_.goods()) {
      if (goods.isSoldOut()) last.push_back(goods.id);
    }
    openShop(*this, {.title = "FIREWORK_SHOP", .window = "firework_shop"},
             {.goods =
                  [this, last] {
                    std::vector<Goods> all = firework_.goods();
                    std::ranges::stable_sort(all, {}, [&last](const Goods& goods) {
                      return std::ranges::count(last, goods.id);
                    });
                    return all;
                  },
              .money = "windows/firework/ticket.png",
              .balance = [this] { return firework_.details()["exchange_ticket"]; },
              .buy = [this](const Goods& goods, int,
                            Done done) { firework_.exchange(goods.id, std::move(done)); },
              .steps = {ExchangeShop::InStock, ExchangeShop::Affordable},
              .tooExpensive = "FIREWORK_TEXT_17",
              .soldOut = "FIREWORK_TEXT_16",
              .limitText = "FIREWORK_TEXT_14",
              .soldOutButton = ExchangeShop::SoldOutButton::Telling,
              .decorate =
                  [](LayoutHost& cell, const Goods& goods) {
                    cell.setTexts({{"desc", tables::activityFireworkShop->desc(goods.id)}});
                  }});
  }

  Firework& firework_ = model<Firework>();
  Ref<FireworkSky> sky_;
  std::optional<Firework::Fire> fire_;  // whose show is in the sky, or was the last there
  double endOfShow_ = 0;                // by the game's clock; after that it looks for the next one
  bool isSending_ = false;              // a photo
};
WINDOW(FireworkMainWindow)

}  // namespace
}  // namespace vyn
