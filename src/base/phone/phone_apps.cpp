#include "base/phone/phone_apps.h"

#include "base/phone/identity.h"
#include "engine/device/bridge.h"
#include "engine/device/host.h"

namespace vyn {
namespace {

void askForPhoto(const char* method, Value callback) {
  if (isAndroid()) bridge().call(method, Value::list({1, std::move(callback)}));
}

void showHelp(const char* page, const Value& arguments) {
  if (!isAndroid()) return;
  const Value player = trackedFacts().player();
  bridge().call("setUserInfo", Value::list({player["playerID"].text(), player["playerName"].text(),
                                            player["region"].text()}));
  bridge().call(page, arguments);
}

}  // namespace

void sdkPickupGallery(Value callback) { askForPhoto("vynPickupGallery", std::move(callback)); }
void sdkTakePhoto(Value callback) { askForPhoto("vynTakePhoto", std::move(callback)); }

void fbShare(const Post& post) {
  const std::string playerID = trackedFacts().player()["playerID"].text();
  if (isAndroid()) {
    const Value nothing([] {});
    bridge().call("fbShare", Value::list({nothing, post.desc, post.link, post.title, post.imageUrl,
                                          playerID, post.type}));
  } else if (isIOS()) {
    bridge().call("startFBShareWithPlayerID", {{"player_id", playerID},
                                               {"type", post.type},
                                               {"link", post.link},
                                               {"imgurl", post.imageUrl},
                                               {"title", post.title},
                                               {"desc", post.desc}});
  }
}

void showAiHelp() { showHelp("showAiView", Value::list({"1", ""})); }
void showAiHelpFAQ() { showHelp("showFAQs", Value::list()); }
void showAiHelpActivity() { showHelp("showOP", Value::list({"1"})); }
void showAiHelpQuery() { showHelp("showAiView", Value::list({"1", "hihi"})); }

}  // namespace vyn
