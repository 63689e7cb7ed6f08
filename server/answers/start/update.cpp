#include "engine/files/files.h"
#include "server/world.h"

namespace server {
namespace {

// What the game asks before anything else is loaded.
constexpr int centreQuery = 20480, versionCheck = 2;

// The packs that bring a client up to date, oldest first: the lines of packs.json after the one
// whose version it has.
Value::List packsAfter(const std::string& version, const World& world) {
  auto text = engine::files().read(world.settings().downloads + "/packs.json");
  Value::List missing;
  for (Value pack : engine::parseJson(text.value_or("[]")).value_or(Value())) {
    pack.set("resource", world.settings().address + "/download/" + pack["resource"].text());
    missing.push_back(pack);
    if (pack["version"].text() == version) missing.clear();
  }
  return missing;
}

}  // namespace

ANSWER_BEFORE_LOGIN(centreQuery) {
  const std::string& address = world.settings().address;
  return {{"url", address + "/api"},
          {"server_id", 1},
          {"back_domain", address},
          {"res_download_url", address + "/download/"}};
}

ANSWER_BEFORE_LOGIN(versionCheck) {
  Value::List packs = packsAfter(request["v"].text(), world);
  return {
      {"is_appstore", 0}, {"is_inapp", packs.empty() ? 0 : 1}, {"is_review", 0}, {"res", packs}};
}

}  // namespace server
