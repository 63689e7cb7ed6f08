#include "server/world.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>

#include "base/models/merge.h"
#include "base/names/names.h"
#include "base/requests/messages.h"
#include "base/requests/unconfirmed_requests.h"
#include "engine/core/time.h"
#include "engine/files/compress.h"
#include "engine/files/files.h"
#include "game/heroes/detail/skills/skill_notes.h"
#include "game/state/attributes/battle_context.h"
#include "names/mid.h"
#include "server/people.h"
#include "server/save_migration.h"
#include "server/web_pages.h"

namespace server {
namespace {

struct Known {
  Answer answer;
  bool needsToken;
};

std::map<int, Known>& answers() {
  static std::map<int, Known> all;
  return all;
}

struct KnownInitialValue {
  InitialValue make;
  Renewal renewal;
};

std::map<std::string, KnownInitialValue>& initialValues() {
  static std::map<std::string, KnownInitialValue> all;
  return all;
}

std::vector<void (*)(Value&, int64_t)>& changesOfTime() {
  static std::vector<void (*)(Value&, int64_t)> all;
  return all;
}

bool needsToken(int mid) {
  const auto known = answers().find(mid);
  return known != answers().end() && known->second.needsToken;
}

using Tell = std::function<Value(const Value& known, World& world)>;

std::map<std::string, Tell>& syncedFields() {
  static std::map<std::string, Tell> all;
  return all;
}

void say(const std::string& line) { std::fprintf(stderr, "server: %s\n", line.c_str()); }

// A hero's attributes may depend on the notes in the player's bag. Here they are given as in a
// report; the server's heroes don't name their player.
void countNotes(const Value& player) {
  const auto notes = std::ranges::count_if(player["items"], [](const Value& item) {
    return vyn::tables::skillNotes->has(item["table_id"].integer());
  });
  vyn::battleContext() = {.reportData = {{"ferrow_book_skill_num", {{"0", notes}}}}};
}
class CountingNotes {
 public:
  explicit CountingNotes(const Value& player) { countNotes(player); }
  ~CountingNotes() { vyn::battleContext() = before_; }

 private:
  vyn::BattleContext before_ = vyn::battleContext();
};

// For work that no request has asked for: a refusal only undoes it.
template <class Deed>
void unlessRefused(Value& player, const Deed& deed) {
  const Value before = player;
  try {
    deed();
  } catch (const Refusal&) {
    player = before;
  }
}

bool runAlone(const EachSecond& job, World& world) {
  const Value before = world.player;
  std::string reason;
  try {
    job.run(world.player, world);
    return true;
  } catch (const Refusal& refusal) {
    reason = "refused with the error code " + std::to_string(refusal.code);
  } catch (const std::exception& error) {
    reason = error.what();
  }
  world.player = before;
  say(std::filesystem::path(job.file).filename().string() + ":" + std::to_string(job.line) +
      " failed: " + reason);
  return false;
}

// An answer that has nothing to say returns nothing, which is sent as an empty record.
bool mayBeRecord(const Value& reply) { return reply.isRecord() || reply.isNothing(); }

Value refused(const Refusal& refusal) {
  Value reply{{"error_code", refusal.code}};
  if (!refusal.text.empty()) reply.set("error_msg", refusal.text);
  return reply;
}

constexpr const char *keptField = "kept_replies", *lastNewsField = "last_news",
                     *lastLoginField = "last_login",
                     *playersField = "players_elsewhere";  // by region
constexpr int placeInRegion = 30'001;  // of the one who plays here, among the ids
constexpr size_t maxKept = 64;         // and what the client still waits for

World::Settings withFullPaths(World::Settings settings) {
  for (std::string* folder : {&settings.folder, &settings.downloads}) {
    if (!folder->empty()) *folder = std::filesystem::absolute(*folder);
  }
  return settings;
}

// The answer to a retry may get lost as well, so it is the last to be forgotten.
Value keptReply(Value& kept, const std::string& key) {
  for (size_t i = 0; i < kept.size(); ++i) {
    if (kept[i]["key"].view() != key) continue;
    const Value one = kept[i];
    kept.remove(i);
    kept.add(one);
    return one["reply"];
  }
  return {};
}

// The client sets its clock by a reply that contains the time.
Value withTimeOf(int64_t now, Value kept) {
  return kept.has("server_time") ? kept.set("server_time", now) : kept;
}

// A key is the client's run and a number that grows: "a3f0-17".
bool isBefore(std::string_view key, std::string_view login) {
  const std::string_view run = login.substr(0, login.rfind('-') + 1);
  return !key.starts_with(run) || std::pair(key.size(), key) < std::pair(login.size(), login);
}

// The message itself: JSON in the field "payload", compressed or not, or the fields of an upload.
std::optional<Value> questionIn(const std::map<std::string, std::string>& fields) {
  auto payload = fields.find("payload");
  if (payload != fields.end()) {
    std::string text = payload->second;
    if (!text.starts_with("{")) text = engine::inflated(text).value_or("");
    return engine::parseJson(text);
  }
  if (!fields.contains("mid")) return std::nullopt;
  Value question = Value::record();
  for (const auto& [name, text] : fields) question.set(name, text);
  return question;
}

}  // namespace

AddAnswer::AddAnswer(int mid, Answer answer, bool needsToken) {
  if (answers().emplace(mid, Known{answer, needsToken}).second) return;
  say("two ANSWERs are defined for the message " + std::to_string(mid));
  std::abort();
}

AddInitialValue::AddInitialValue(const char* field, InitialValue beginning, Renewal renewal) {
  initialValues()[field] = {beginning, renewal};
}

bool resetsDaily(const std::string& field) {
  const auto found = initialValues().find(field);
  return found != initialValues().end() && found->second.renewal == Renewal::Daily;
}

AsTimePasses::AsTimePasses(void (*change)(Value&, int64_t)) { changesOfTime().push_back(change); }

SyncedField::SyncedField(const char* field, Value (*tell)(const Value&, const Value&)) {
  syncedFields()[field] = [tell](const Value& known, World& world) {
    return tell(known, world.player);
  };
}
SyncedField::SyncedField(const char* field, Value (*tell)(const Value&, World&)) {
  syncedFields()[field] = tell;
}

World::World(Settings settings)
    : settings_(withFullPaths(std::move(settings))),
      file_(settings_.folder.empty() ? "" : settings_.folder + "/player.json") {
  player = file_.load();
  client_.kept = player[keptField].items();
  lastPushNumber_ = player[lastNewsField].integer();
  client_.lastLogin = player[lastLoginField].text();
  for (const char* field : {keptField, lastNewsField, lastLoginField}) player.remove(field);
  migrateSave(player);
  settleOthers(player["region"].toInt(firstHome));
  addMissingFields();
  client_.known = player;
}

void World::addMissingFields() {
  for (const auto& [field, beginning] : initialValues()) {
    if (!player.has(field)) player.set(field, beginning.make());
  }
}

void World::enterRegion(int region) {
  const std::string last = player["region"].text(), next = std::to_string(region);
  const bool isMove = player.has("region") && last != next;
  if (isMove) {
    Value left = player, others = player[playersField];
    player = others.has(next) ? others[next] : Value::record();
    for (const char* field : {"clock_ahead", "takes_commands"}) player.set(field, left[field]);
    left.remove(playersField);
    others.remove(next);
    player.set(playersField, others.set(last, left));
    client_.kept = {};
  }
  const bool isNew = !player.has("player_id");
  player.set("region", region).set("player_id", region * idsInRegion + placeInRegion);
  if (settleOthers(region) && isNew) {
    // A new player's record was begun while the others lived elsewhere: what names them is created
    // again.
    for (const auto& [field, beginning] : initialValues()) {
      if (player[field] == client_.known[field]) player.set(field, beginning.make());
    }
  }
  migrateSave(player);
  if (isMove) {
    addMissingFields();
    passTime();
    countNotes(player);
  }
  if (isNew && settings_.initNewPlayer) settings_.initNewPlayer(*this);
}

void World::pushToPlayer(int mid, Value message) {
  push(player["region"].toInt(), mid, message.set("news_number", ++lastPushNumber_));
}

void World::pushNotice(int noticeType, const Value& params) {
  pushToPlayer(vyn::mid::PLAYER_NOTICE, {{"notice_type", noticeType}, {"params", params}});
}

int64_t World::now() const {
  const int64_t machine =
      settings_.now ? settings_.now() : static_cast<int64_t>(engine::clock().wall());
  return machine + player["clock_ahead"].integer();
}

void World::moveClock(int64_t seconds) {
  player.set("clock_ahead", player["clock_ahead"].integer() + seconds);
}

std::string World::newToken() {
  std::random_device chance;
  std::string token;
  for (int i = 0; i < 32; ++i) token += "0123456789abcdef"[chance() % 16];
  // Only a fingerprint is kept, so that a token outlives the server but can't be read from its
  // files.
  player.set("token_md5", engine::md5(token));
  return token;
}

bool World::isToken(const std::string& token) const {
  return player["token_md5"].view() == engine::md5(token);
}

Value World::ask(int mid, const Value& request, const std::string& key) {
  const bool isInSession = isToken(request["token"].text());
  if (needsToken(mid) && !isInSession) {
    return refused({sessionEnded, "Your session has ended. Please sign in again."});
  }
  const Value kept = keptReply(client_.kept, key);
  // The last login has told the client that this request was never carried out, so it must not be
  // now. The client may no longer read the reply, so it carries no news, and an older login doesn't
  // count as the latest.
  if (isInSession && !key.empty() && !kept && isBefore(key, client_.lastLogin)) {
    return refused({vyn::UnconfirmedRequests::neverDone});
  }

  const Value before = player;
  const Client clientBefore = client_;
  const size_t pushedBefore = pushed_.size();
  const CountingNotes counting(player);
  passTime();
  const Value unasked = player;
  Value reply = kept ? withTimeOf(now(), kept) : askKnown(mid, request);
  followUp();
  const bool hasChanged = player != unasked;
  const bool hasNews = tellNews(mid, key, reply);
  if (!kept && (hasChanged || hasNews)) keepReply(mid, key, reply, request["unheard"]);

  // What time alone has changed comes again by itself, saved or not.
  const bool isAsSaved = player == before && client_.lastLogin == clientBefore.lastLogin;
  if (isAsSaved || save() || !hasChanged) return reply;
  player = before;
  client_ = clientBefore;
  pushed_.resize(pushedBefore);
  return refused({cannotSave});
}

// Returns whether there were any.
bool World::tellNews(int mid, const std::string& key, Value& reply) {
  if (mid == vyn::mid::RETRIEVE_TOKEN && reply.has("token")) {  // it contains everything
    client_.known = player;
    client_.lastLogin = key;
    return false;
  }
  // Only a record has room for news, and a chat message has no reply.
  if (!needsToken(mid) || !mayBeRecord(reply) || vyn::isChatRoomMessage(mid)) return false;
  const Value plain = reply;
  addNews(reply);
  return reply != plain;
}

void World::addNews(Value& reply) {
  if (reply.isNothing()) reply = Value::record();
  if (player == client_.known) return;
  for (const OnClientSync& news : Registered<OnClientSync>::all()) {
    unlessRefused(player, [&] { news.run(client_.known, *this); });
  }
  for (const auto& [field, tell] : syncedFields()) {
    const Value news = tell(client_.known, *this);
    if (!news) continue;
    vyn::tableMerge(reply, {{field, news}});
    // A kept reply must not bring back what was true in its own time.
    for (size_t i = 0; i < client_.kept.size(); ++i) {
      if (!client_.kept[i]["reply"][field].isRecord()) continue;
      Value& old = client_.kept.edit(i).edit("reply").edit(field);
      for (const auto& [name, value] : news.fields()) old.set(name, value);
    }
  }
  client_.known = player;
}

void World::passTime() {
  const int64_t today = dayOf(now());
  const int64_t last = player["day"].integer(today);
  const int64_t latest = std::max(last, player["latest_day"].integer());
  player.set("day", today);
  if (today < last) player.set("latest_day", latest);
  if (today > last) {
    // When the machine's clock was behind for a moment, nobody has been away since then.
    turnDay(latest <= today ? std::min(latest, today - 1) : last, today);
    player.remove("latest_day");
  }
  for (auto change : changesOfTime()) change(player, now());
}

void World::followUp() {
  for (const AfterAnswer& after : Registered<AfterAnswer>::all()) {
    unlessRefused(player, [&] { after.run(player, *this); });
  }
}

void World::tick() {
  const auto& jobs = Registered<EachSecond>::all();
  if (jobs.empty() || lastTick_ == now()) return;
  lastTick_ = now();
  const Value before = player;
  const CountingNotes counting(player);
  passTime();
  for (const EachSecond& job : jobs) {
    const size_t pushedBefore = pushed_.size();
    if (!runAlone(job, *this)) pushed_.resize(pushedBefore);
  }
  if (player != before) save();
}

Value dailyResetValues() {
  Value morning = Value::record();
  for (const auto& [field, beginning] : initialValues()) {
    if (beginning.renewal == Renewal::Daily) morning.set(field, beginning.make());
  }
  return morning;
}

void World::turnDay(int64_t from, int64_t to) {
  const int64_t weeks = weekOfDay(to) - weekOfDay(from);
  for (const AtNewDay& day : Registered<AtNewDay>::all()) {
    unlessRefused(player, [&] { day.turn(player, *this, to - from); });
  }
  for (const AtNewWeek& week : Registered<AtNewWeek>::all()) {
    if (weeks > 0) unlessRefused(player, [&] { week.turn(player, *this, weeks); });
  }
  for (const auto& [field, beginning] : initialValues()) {
    if (beginning.renewal == Renewal::Daily ||
        (beginning.renewal == Renewal::Weekly && weeks > 0)) {
      player.set(field, beginning.make());
    }
  }
}

Value World::askKnown(int mid, const Value& request) {
  auto known = answers().find(mid);
  std::string name(vyn::nameOf("mid", mid));
  if (known == answers().end()) {
    say("no ANSWER is defined for " + name + " (" + std::to_string(mid) + ")");
    return refused({unknownRequest});
  }
  const Value before = player;
  const size_t pushedBefore = pushed_.size();
  auto refuse = [&](const Refusal& refusal) {
    player = before;
    pushed_.resize(pushedBefore);
    return refused(refusal);
  };
  try {
    Value reply = known->second.answer(request, player, *this);
    if (!mayBeRecord(reply) && !vyn::isAnsweredPlainly(mid)) {
      throw engine::Error("its reply isn't a record; add the message to isAnsweredPlainly()");
    }
    return reply;
  } catch (const Refusal& refusal) {
    return refuse(refusal);
  } catch (const std::exception& error) {
    say(name + " (" + std::to_string(mid) + ") failed: " + error.what());
    return refuse({unknownRequest});
  }
}

// For a retry. The oldest are forgotten, but none that the client may still ask for: it would be
// carried out twice. The login's is never kept, since it holds the token.
void World::keepReply(int mid, const std::string& key, const Value& reply, const Value& unheard) {
  if (!needsToken(mid) || key.empty()) return;
  Value& kept = client_.kept;
  kept.add({{"key", key}, {"reply", reply}});
  for (size_t i = 0; kept.size() > maxKept && i < kept.size();) {
    if (isInTable(unheard, kept[i]["key"])) {
      ++i;
    } else {
      kept.remove(i);
    }
  }
}

Value World::replyForLogin(int mid) {
  if (!answers().contains(mid)) return {};
  Value reply = askKnown(mid, Value::record());
  if (reply.has("error_code") && !reply.has("error_msg")) reply.set("error_msg", "");
  return reply;
}

Value World::state() const {
  return Value(player)
      .set(keptField, client_.kept)
      .set(lastNewsField, lastPushNumber_)
      .set(lastLoginField, client_.lastLogin);
}

bool World::save() {
  if (settings_.folder.empty() || file_.save(state())) return true;
  say("the player's state can't be saved in " + settings_.folder);
  return false;
}

Response World::answer(const Request& request) {
  constexpr std::string_view downloads = "/download/";
  if (request.method == "GET" && request.path.starts_with(downloads)) {
    return pieceFor(request, download(request.path.substr(downloads.size())));
  }
  if (request.method == "GET") {
    for (const WebPage& page : vyn::Registered<WebPage>::all()) {
      if (page.path == request.path) return {200, page.html(*this), "text/html; charset=utf-8"};
    }
  }
  // Refuses requests that other web pages forge (CSRF): browsers send those with an Origin.
  if (request.method != "POST" || !request.header("origin").empty()) return {404};
  if (request.path == "/log") return keepLog(request);
  std::optional<Value> question = questionIn(request.fields());
  if (!question) return {400};
  const int mid = (*question)["mid"].toInt();
  return {200, engine::toJson(ask(mid, *question, request.header("idempotency-key")))};
}

// A path, or the name of any file below, a dot and its MD5.
Response World::download(const std::string& path) const {
  namespace fs = std::filesystem;
  if (settings_.downloads.empty() || !engine::staysInside(path)) return {404};
  auto found = [](const std::string& file) {
    return Response{200, engine::files().read(file).value_or(""), "application/octet-stream"};
  };
  fs::path whole = fs::path(settings_.downloads) / path;
  std::error_code noFile;
  if (fs::is_regular_file(whole, noFile)) return found(whole);

  size_t dot = path.rfind('.');
  if (dot == path.npos) return {404};
  std::string name = path.substr(0, dot), md5 = path.substr(dot + 1);
  for (const auto& entry : fs::recursive_directory_iterator(settings_.downloads, noFile)) {
    if (entry.path().filename() != name || !entry.is_regular_file()) continue;
    if (engine::md5OfFile(entry.path()) == md5) return found(entry.path());
  }
  return {404};
}

// Error reports are added to a file; of crash dumps only the name.
Response World::keepLog(const Request& request) const {
  auto fields = request.fields();
  std::string line = "crash dump";
  if (fields.contains("payload")) {
    std::optional<std::string> report = engine::inflated(fields["payload"]);
    if (!report) return {400};
    line = *report;
  } else {
    for (const auto& [name, text] : fields) {
      if (name.ends_with(".dmp"))
        line += " " + name + ", " + std::to_string(text.size()) + " bytes";
    }
  }
  if (!settings_.folder.empty())
    std::ofstream(settings_.folder + "/log.txt", std::ios::app) << line << "\n";
  return {200, "{}"};
}

}  // namespace server
