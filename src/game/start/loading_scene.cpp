#include "game/start/loading_scene.h"

#include <algorithm>
#include <cctype>

#include "base/assets/silence_downloader.h"
#include "base/console.h"
#include "base/models/model.h"
#include "base/models/on_login.h"
#include "base/requests/loading.h"
#include "base/storage/error_log.h"
#include "base/tables/battle_config.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/version.h"
#include "base/windows/message_box.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "base/windows/toast.h"
#include "base/windows/window_manager.h"
#include "engine/core/fence.h"
#include "engine/device/bridge.h"
#include "engine/device/host.h"
#include "engine/device/sound.h"
#include "engine/device/user_defaults.h"
#include "game/start/login_window.h"
#include "game/start/meta.h"
#include "game/start/rescue.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "names/ModelType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// For this refusal the toast with its own text is enough.
constexpr int refusedQuietly = 20018;

constexpr int openingPictures = 1001, fallingSnow = 1;

// Whether this is a complete account name of the kind that is made below.
bool isDeviceAccount(std::string_view account) {
  constexpr std::string_view pattern = "guest-xxxxxxxx-xxxx-xxxx-xxxx-xxxxxxxxxxxx";
  return std::ranges::equal(account, pattern, [](char letter, char wanted) {
    return wanted == 'x' ? std::isxdigit(static_cast<unsigned char>(letter)) != 0
                         : letter == wanted;
  });
}

// A desktop has no accounts, so it makes up one for itself. The line that keeps it may have been
// lost or damaged, and another account would be another player.
std::string deviceAccount() {
  constexpr std::string_view key = "__device_account__";
  const std::string kept = userDefaults().text(key), last = db::record<Meta>().sid;
  std::string account = isDeviceAccount(last) || !isDeviceAccount(kept) ? last : kept;
  if (account.empty()) account = kept.empty() ? "guest-" + generateUUID() : kept;
  if (account != kept) userDefaults().setText(key, account);
  return account;
}

// Features that aren't there have no model.
void loadModelIfThere(int type) {
  if (ModelManager::hasModel(type)) ModelManager::get().loadModel(type);
}

// A sound whose file isn't read yet would come a moment after the tap or blow.
void preloadSounds() {
  for (const char* key :
       {"ui_button_click", "ui_open_window", "ui_close_window", "ui_switch_page", "error", "swing",
        "hit", "hit_blade", "hit_arrow", "hit_light", "hit_heavy", "battle_use_skill"}) {
    sound().preload(tables::sound->getSound(key));
  }
}

}  // namespace

// The previous scene shows the view until this one enters.
void LoadingScene::onEnter() {
  addChild(view_);
  BaseScene::onEnter();
}

void LoadingScene::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  setupModels();
  preloadSounds();
  view_->setVersion(version());
  db::makeFiles(*this, [this] { openRecords(); });
}

void LoadingScene::openRecords() {
  try {
    db::init();
  } catch (const Error& error) {
    reportError(error.what());
    notice(tr("MEMORY_NOT_ENOUGH"), tied(*this, [this] { openRecords(); }),
           {{"middleName", tr("RETRY")}});
    return;
  }
  ErrorLogPoster::run();
  doOrRescue("the login", [this] { showLoginSdkWindow(); });
}

void LoadingScene::setupModels() {
  for (int type : {ModelType::SELF_PLAYER, ModelType::ARENA, ModelType::TASK, ModelType::ACTIVITIES,
                   ModelType::INVITE_FRIENDS_INFOS}) {
    loadModelIfThere(type);
  }
}

void LoadingScene::showLoginSdkWindow() {
  view_->setMessage("");
  const Value takeToken = tied(*this, [this](const Value& token) {
    loading().remove();
    token_ = token;
    withWindow<LoginWindow>("login", [&](LoginWindow& window) { window.token = token; });
  });
  const Value logIn = tied(*this, [this](const Value& sid) { openLoginWindow(true, sid.text()); });
  const Value wait = tied(*this, [] { loading().add(0); });
  if (isAndroid()) {
    bridge().call("vynNewLogin", Value::list({takeToken, logIn, wait}));
  } else if (isIOS()) {
    bridge().call("sdkInit");
    bridge().call("sdkShowLogin", {{"callback", tied(*this, [this](const Value& account) {
                                      token_ = account["token"];
                                      if (account["is_success"].integer() == 0) return;
                                      openLoginWindow(true, account["sid"].text());
                                    })}});
  } else {
    showLoginWindow();
  }
}

void LoadingScene::showLoginWindow() { openLoginWindow(false, deviceAccount()); }

void LoadingScene::directlyLogin() {
  if (!isAndroid()) return;
  const Value takeToken = tied(*this, [this](const Value& token) { token_ = token; });
  const Value logIn = tied(*this, [this](const Value& sid) { openLoginWindow(true, sid.text()); });
  bridge().call("vynAutoLogin", Value::list({takeToken, logIn}));
}

// Reopens the window, since the account may be another one.
void LoadingScene::openLoginWindow(bool isSDKLogin, const std::string& sid) {
  closeWindow("login", {.immediately = true});
  sound().playMusic("sound/start.ogg");
  // A window that can't open disappears silently, perhaps only once its files have come.
  loginWatch_.cancel();
  loginWatch_ = eachFrame([](double) {
    if (!WindowManager::get().isWindowOpen("login")) offerRescue();
  });
  Ref<BaseWindow> window =
      openWindow("login", {{"isSDKLogin", isSDKLogin}, {"sid", sid}, {"token", token_}},
                 tied(*this, [this] { loginWatch_.cancel(); }));
  window->events().listen(event::LOGIN, *this, [this](const Event& event) { login(event.fields); });
}

void LoadingScene::login(const Value& choice) {
  if (isLoggingIn_) return;
  isLoggingIn_ = true;
  const auto enter = [this, choice](const Value& reply) {
    isLoggingIn_ = false;
    // Without the record a veteran would be taken for a beginner.
    const Value& player = reply["detail"][std::to_string(mid::LOAD_PLAYER_INFO)];
    if (!player.has("player_id")) return loginFailed({});
    doOrRescue("entering the game", [&] { loggedIn(choice, reply); });
  };
  const auto failed = [this](const Value& reply) {
    isLoggingIn_ = false;
    loginFailed(reply);
  };
  selfPlayer().logIn({{"sid", choice["sid"]},
                      {"login_token", token_},
                      {"region", choice["region"]["region_id"]},
                      {"is_test", choice["is_test"]}},
                     doneIfOk(*this, enter, failed));
}

void LoadingScene::loggedIn(const Value& choice, const Value& reply) {
  const Value& region = choice["region"];
  selectServer(region["region_id"].toInt());
  SelfPlayer& player = selfPlayer();
  player.storyABTest_ = reply["story_type"].toInt(storyABTest::Battle);
  player.isDebug = reply["is_debug"].integer() != 0;
  player.isOldTop = reply["is_old_top"].integer() != 0;
  updateMeta(choice["sid"].text(), region);
  dispatchLogin(reply);
  sound().stopMusic();
  if (reply["is_new"].integer() == 1) return showOpeningStory();
  goHome();
}

void LoadingScene::loginFailed(const Value& reply) {
  console("login fail");
  if (const std::string text = reply["error_msg"].text(); !text.empty()) {
    notice(text, [] { host().exitProgram(); });
  } else if (reply.isNothing()) {
    toast(tr("LOGIN_FAIL"));
  } else if (reply["error_code"].integer() != refusedQuietly) {
    notice(tr("LOGIN_FAIL"));
  }
}

void LoadingScene::selectServer(int regionID) {
  if (isAndroid()) bridge().call("vynSelectServer", Value::list({regionID}));
  if (isIOS()) bridge().call("enterServer", {{"server_id", regionID}});
}

// Another player than last time must not find anything of the last one.
void LoadingScene::updateMeta(const std::string& sid, const Value& region) {
  const SelfPlayer& player = selfPlayer();
  Meta& meta = db::record<Meta>();
  if (player.playerID == 0 || meta.playerID == player.playerID) return;
  if (meta.playerID > 0) db::clearGameData();
  meta.sid = sid;
  meta.regionID = region["region_id"].toInt();
  meta.regionName = region["name"].text();
  meta.playerID = player.playerID;
  meta.playerName = player.playerName;
  meta.persist();
}

void LoadingScene::goHome() {
  doOrRescue("going home", [] { director().replaceScene(makeScene("MainScene")); });
  SilenceDownloader::get().delaySilenceDownload();
}

void LoadingScene::fightOpeningBattle() {
  auto team = [](const auto& ids) { return Value(Value::List(ids.begin(), ids.end())); };
  Value waves = Value::list();
  waves.add(team(tables::battleConfig->storyFormationB));
  director().replaceScene(
      makeScene("BattleStoryScene", {{"herosA", team(tables::battleConfig->storyFormationA)},
                                     {"herosB", waves},
                                     {"campaignType", CampaignType::STORY}}));
}

void LoadingScene::showOpeningStory() {
  if (selfPlayer().getStoryABTestType() == storyABTest::Movie) {
    // Older apps for iOS can't show the film.
    if (isIOS() && Version(host().getVersionName()) < Version("1.8.0")) return fightOpeningBattle();
    if (!isIOS() && !isAndroid()) return goHome();
    openWindow("start_story");
  } else {
    selfPlayer().readPicNotice = 1;
    openWindow("cg_show", {{"effect_type", fallingSnow},
                           {"open_story_id", openingPictures},
                           {"callback", tied(*this, [] { fightOpeningBattle(); })}});
  }
}

}  // namespace vyn
