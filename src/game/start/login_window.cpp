#include "game/start/login_window.h"

#include "base/program.h"
#include "base/requests/ask.h"
#include "base/tables/translation.h"
#include "base/widgets/cell_list.h"
#include "base/windows/toast.h"
#include "engine/scene/keys.h"
#include "game/start/meta.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

WINDOW(LoginWindow)
WINDOW(RegionWindow)

namespace {

// The region of the last time, else the newest, where everybody is a beginner.
Value bestOf(const Value& regions) {
  const int last = db::record<Meta>().regionID;
  Value newest = regions[0];
  for (const Value& region : regions) {
    if (region["region_id"].integer() == last) return region;
    if (region["is_new"].integer() != 0) newest = region;
  }
  return newest;
}

// For a server without a list of regions: the last one played, else the one that the centre named.
Value onlyRegion() {
  const int last = db::record<Meta>().regionID;
  return Value::list({{{"region_id", last > 0 ? last : std::max(program().serverID, 1)}}});
}

std::string title(const Value& region) {
  return tr("REGION_TITLE", region["region_id"].integer(), region["name"].text());
}

}  // namespace

void LoginWindow::willOpen(const Value& params) {
  sid_ = params["sid"].text();
  token = params["token"];
  const std::string shortAccount = sid_.substr(sid_.size() - std::min<size_t>(sid_.size(), 6));
  label("account")->setText(
      tr(params["isSDKLogin"] ? "LOGIN_ACCOUNT" : "LOGIN_GUEST", shortAccount));
  onTap("region", [this] { loadRegions([this] { chooseRegion(); }); });
  onTap("start", [this] { loadRegions([this] { start(); }); });
  tapWithKey(Key::Return, *node("start"));
  loadRegions([] {});
}

void LoginWindow::loadRegions(std::function<void()> then) {
  if (!regions_.empty()) return then();
  Ask(*this, mid::LOAD_REGIONS, {{"sid", sid_}, {"login_token", token}})
      .then({*this, [this, then = std::move(then)](int code, const Value& reply) {
               regions_ = reply["regions"];
               if (code == error::OK && regions_.empty()) regions_ = onlyRegion();
               if (regions_.empty()) return toast(tr("FAILED_CONNECT_SERVER"));
               setRegion(bestOf(regions_));
               then();
             }});
}

void LoginWindow::setRegion(const Value& region) {
  region_ = region;
  label("region_name")->setText(title(region));
}

void LoginWindow::chooseRegion() {
  openWindow("login_regions", {{"regions", regions_},
                               {"region_id", region_["region_id"]},
                               {"choose", [this](const Value& region) { setRegion(region); }}});
}

void LoginWindow::start() {
  events().send({event::LOGIN,
                 {{"sid", sid_},
                  {"region", {{"region_id", region_["region_id"]}, {"name", region_["name"]}}},
                  {"is_test", region_["is_test"]}}});
}

void RegionWindow::willOpen(const Value& params) {
  list("list")->show(params["regions"].items(),
                     [this, params](LayoutHost& row, const Value& region) {
                       row.label("name")->setText(title(region));
                       row.node("new")->setVisible(region["is_new"].integer() != 0);
                       row.node("chosen")->setVisible(region["region_id"] == params["region_id"]);
                       row.onTap(row, [this, region, choose = params["choose"]] {
                         choose(region);
                         close();
                       });
                     });
}

}  // namespace vyn
