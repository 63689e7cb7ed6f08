#include "game/start/update_scene.h"

#include "base/console.h"
#include "base/program.h"
#include "base/tables/translation.h"
#include "base/version.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/device/lazy_files.h"
#include "engine/device/user_defaults.h"
#include "engine/files/files.h"
#include "engine/files/property_list.h"
#include "engine/network/http.h"
#include "game/start/game.h"
#include "game/start/rescue.h"
#include "game/start/screen_setup.h"

namespace vyn {
namespace {

constexpr int centreQuery = 20480, versionCheck = 2;

// Only the number 0 means no.
bool isSet(const Value& flag) { return flag.maybeNumber() != 0; }

}  // namespace

CentreAddresses& centreAddresses() { return singleton<CentreAddresses>(); }

void UpdateScene::run() {
  setUpScreen({});
  lazyFileManager().init();
  removeFile(versionUpdatePath() + "download_version.json");
  director().replaceScene(make<UpdateScene>());
}

UpdateScene::UpdateScene() { addChild(view_); }

void UpdateScene::onEnterTransitionFinish() {
  BaseScene::onEnterTransitionFinish();
  CentreAddresses& addresses = centreAddresses();
  if (files().exists("infos.xml")) packageInfos_ = readPropertyList("infos.xml");
  if (host().platform() != Host::Windows) return requestServerUrl(addresses.first);
  addresses.retry = packageInfos_["center_url"].text();
  addresses.webAPI = packageInfos_["url"].text();
  requestServerUrl(addresses.retry);
}

// The next scene takes the view over.
void UpdateScene::onExitTransitionDidStart() {
  view_->removeFromParent(false);
  BaseScene::onExitTransitionDidStart();
}

void UpdateScene::requestServerUrl(const std::string& url) {
  view_->setMessage(tr("CONNECTING_SERVER"), true);
  const Value question{{"area", "tw"},
                       {"mid", centreQuery},
                       {"type", packageInfos_["mode"]},
                       {"app_v", host().getVersionName()},
                       {"platform", host().platform()}};
  webRequest(url, question, [this, url](const Value& reply, bool ok) {
    view_->setMessage("");
    if (ok) {
      program().serverUrl = reply["url"].text();
      program().serverID = reply["server_id"].toInt();
      program().back_domain = reply["back_domain"].text();
      program().resDownloadUrl = reply["res_download_url"].text();
      return checkUpdate();
    }
    const CentreAddresses& addresses = centreAddresses();
    if (url != addresses.first) return requestServerUrl(addresses.first);
    retry("FAILED_CONNECT_SERVER", [this] { requestServerUrl(centreAddresses().retry); });
  });
}

void UpdateScene::checkUpdate() {
  files_->pkgVersionCheck();
  view_->setVersion(version());
  view_->setMessage(tr("CHECKING_UPDATE"));
  const bool isClean = userDefaults().text(USER_DEFAULTS_VERSION_KEY).empty();
  if (!isAndroid() || !isClean) return checkVersion();
  packUpdate_->unzipObb([this] { checkVersion(); });
}

void UpdateScene::checkVersion() {
  view_->setMessage(tr("CONNECTING_SERVER"), true);
  const std::string installed = userDefaults().text(USER_DEFAULTS_VERSION_KEY);
  const std::string& url = program().serverUrl;
  const Value question{{"full", true},
                       {"mid", versionCheck},
                       {"platform", host().platform()},
                       {"app_v", host().getVersionName()},
                       {"v", installed},
                       {"clean", installed.empty()}};
  webRequest(url.empty() ? centreAddresses().webAPI : url, question,
             [this](const Value& reply, bool ok) {
               view_->setMessage("");
               if (ok) return applyVersionReply(reply);
               retry("FAILED_CONNECT_SERVER", [this] { checkVersion(); });
             });
}

void UpdateScene::applyVersionReply(const Value& reply) {
  files_->seed([this, reply](bool saved) {
    if (saved) return decide(reply);
    retry("MEMORY_NOT_ENOUGH", [this, reply] { applyVersionReply(reply); });
  });
}

void UpdateScene::decide(const Value& reply) {
  if (isSet(reply["is_appstore"])) return askForStore();
  if (!isSet(reply["is_inapp"])) return startGame();
  if (reply["is_review"].number() != 0) return update(reply["res"]);
  view_->ask({.text = tr("UPDATE_PROMPT"),
              .yes = tr("YES"),
              .no = tr("NO"),
              .answer = [this, reply](bool yes) {
                if (yes) return update(reply["res"]);
                host().exitProgram();
              }});
}

void UpdateScene::askForStore() {
  view_->ask({.text = tr("APP_STORE_UPDATE_PROMPT"),
              .yes = tr("GOTO"),
              .no = tr("CHECK_THE_DETAILS"),
              .answer =
                  [](bool yes) {
                    const std::string page =
                        isDesktop() ? centreAddresses().website : program().versionUpdateURL;
                    host().openURL(yes ? page : tr("APP_UPDATE_DETAILS"));
                  },
              .staysOpen = true});
}

void UpdateScene::update(const Value& named) {
  std::vector<ResourcePack> packs;
  for (const Value& pack : named) {
    std::optional<ResourcePack> read = ResourcePack::from(pack);
    if (!read) return retry("FAILED_CONNECT_SERVER", [this] { checkVersion(); });
    packs.push_back(*read);
  }
  packUpdate_->update(
      std::move(packs), [this] { return files_->takeOverUpdate(); },
      [] { host().restartOrExit(); });
}

void UpdateScene::startGame() {
  packUpdate_->cleanUp();
  view_->setMessage(tr("LOADING_RESOURCE"));
  view_->hideProgress();
  after(0.1, [] { doOrRescue("starting the game", [] { Game::get().run(); }); });
}

void UpdateScene::retry(std::string_view reason, std::function<void()> again) {
  view_->ask({.text = tr(reason), .yes = tr("RETRY"), .answer = [again = std::move(again)](bool) {
                again();
              }});
}

void UpdateScene::webRequest(const std::string& url, const Value& params, Reply done) {
  const std::string json = toJson(params);
  console(format("Request web %s, post data %s", url, json));
  http().send({.url = url, .body = "payload=" + json, .gzip = true}, *this,
              [url, done = std::move(done)](const HttpReply& reply) {
                if (!reply.arrived()) {
                  console("Web request failed, url = " + url);
                  return done({}, false);
                }
                console(format("Received from web code(%d) -- %s", reply.status, reply.body));
                const Value answer = parseJson(reply.body).value_or(Value());
                const bool refused = answer["error_code"].number() != 0;
                done(answer, reply.status == 200 && answer.isRecord() && !refused);
              });
}

}  // namespace vyn
