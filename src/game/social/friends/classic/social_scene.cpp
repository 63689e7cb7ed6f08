#include "base/pictures/placing.h"
#include "base/storage/small_records.h"
#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "game/social/chat/chat_message.h"
#include "game/social/friends/classic/social_layers.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// The classic friends screen, over the running scene. Its `viewConf` goes on to the window.
class SocialScene : public BaseScene {
 public:
  explicit SocialScene(const Value& params) : viewConf_(params["viewConf"]) {
    const Size stage = stageSize();
    addPicture(*this, "images/ui/backdrop.png", {0.5f, 0.5f}, {stage.width / 2, stage.height / 2});
  }

  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    load(0);
  }

 private:
  // A list that fails doesn't hold the others up; its alert leads out of the scene. Each request
  // has its own loading sign: one over the whole chain would cover the offer to try again.
  void load(size_t step) {
    PlayerList* const lists[] = {&model<Friends>(), &model<SendRequestPlayers>(),
                                 &model<GetRequestPlayers>(), &model<RecommendFriends>()};
    if (step == std::size(lists)) return display();
    const auto next = [this, step] { load(step + 1); };
    lists[step]->load(doneIfOk(*this, next, [this, next](const Value& reply) {
      errorAlert(reply, "", tied(*this, [this] { leave(); }));
      next();
    }));
  }

  void display() {
    const Ref<BaseWindow> window = openWindow("social", {{"viewConf", viewConf_}});
    if (!window) return;
    window->events().listen(event::EXIT_SOCIAL, *this, [this](const Event&) { leave(); });
  }

  const Value viewConf_;
};
SCENE(SocialScene)

const Registered<Feature> classicFriends{
    {.name = "social", .open = [](const Value& params, const Value&) {
       director().pushScene(makeScene("SocialScene", params));
     }}};

// The window "social". It opens on the page `viewMode` of its viewConf, else on the one seen last.
class SocialWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.back = [this] { events().send({event::EXIT_SOCIAL, {}}); }});
    adding_ = make<AddFriendLayer>();
    layers_ = {make<FriendListLayer>(), make<FriendRequestLayer>(), adding_};
    for (const Ref<Node>& layer : layers_) displaySpriteOnContainer(layer, *node("holder"), false);
    tabs("pages")->setTabs(split(tr("SOCIAL_TABS"), ','), [this](size_t page) { show(page); });
    const int page = params["viewConf"]["viewMode"].toInt(*db::record<ViewConf>().socialViewMode);
    tabs("pages")->choose(static_cast<size_t>(std::clamp(page, 1, 3) - 1));
  }

  void show(size_t page) {
    for (size_t i = 0; i < layers_.size(); ++i) layers_[i]->setVisible(i == page);
    if (adding_->visible()) {
      adding_->active();
    } else {
      adding_->inactive();
    }
    db::record<ViewConf>().socialViewMode = static_cast<int>(page) + 1;
  }

  std::vector<Ref<Node>> layers_;
  Ref<AddFriendLayer> adding_;
};
WINDOW(SocialWindow)

// The window "chat_user_info" {player}: a ListedPlayer in short, with buttons for card and request.
class ChatUserInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<ListedPlayer> player = params["player"].as<ListedPlayer>();
    if (!player) return close();
    setPlayerInfoContainer(*this, player->record, {.region = "region_txt", .opensCard = false});
    setTexts(
        {{"title", inOneLine(player->playerName)}, {"id_txt", tr("PERSON_ID", player->playerID)}});
    onTap("card_btn", [player] { openPersonDisplayWindow(player->record); });
    onTap("add_btn", [this, player] {
      confirm(tr("SEND_FRIEND_REQUEST_PROMPT", inOneLine(player->playerName)),
              [player] { requestFriend(player->playerID); });
    });
  }
};
WINDOW(ChatUserInfoWindow)

}  // namespace
}  // namespace vyn
