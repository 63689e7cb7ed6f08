#include "base/storage/error_log.h"

#include "base/requests/backend.h"
#include "base/time/server_time.h"
#include "base/version.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/files.h"

namespace vyn {

RECORD(ErrorLog, "errorLog")

void ErrorLog::add(const std::string& log, bool isCrash, const std::string& dump) {
  if (log == last_) return;
  last_ = log;
  db::openLogData().run(
      "INSERT INTO errorlog (time, app_v, version, isCrash, dump, log) VALUES (?, ?, ?, ?, ?, ?)",
      {serverTime().getServerTime(), host().getVersionName(), version(), isCrash ? 1 : 0, dump,
       log});
}

Value ErrorLog::getAll() const { return db::openLogData().rows("SELECT rowid, * FROM errorlog"); }

void ErrorLog::deleteRows(const Value& rows) {
  Value ids = Value::list();
  for (const Value& row : rows) ids.add(row["rowid"]);
  db::openLogData().run("DELETE FROM errorlog WHERE rowid IN (SELECT value FROM json_each(?))",
                        {toJson(ids)});
}

void ErrorLogPoster::run() {
  auto& poster = singleton<ErrorLogPoster>();
  if (std::exchange(poster.isRunning_, true)) return;
  poster.waitWithLog();
  poster.waitWithDumps();
}

void ErrorLogPoster::waitWithLog() {
  scheduler().once(30, *this, [this] { postLog(); });
}

void ErrorLogPoster::waitWithDumps() {
  scheduler().once(30, *this, [this] {
    std::vector<std::string> dumps = listFiles(host().supportFolder());
    std::erase_if(dumps, [](const std::string& path) { return !path.ends_with(".dmp"); });
    postDumps(std::move(dumps));
  });
}

void ErrorLogPoster::postLog() {
  const Value rows = db::record<ErrorLog>().getAll();
  if (rows.empty()) return waitWithLog();
  backend().log(Backend::ErrorRows, toJson(rows), [this, rows](bool accepted) {
    if (accepted) db::record<ErrorLog>().deleteRows(rows);
    waitWithLog();
  });
}

// One after the other, up to the first that the server doesn't take.
void ErrorLogPoster::postDumps(std::vector<std::string> dumps) {
  if (dumps.empty()) return waitWithDumps();
  const std::string path = dumps.front();
  backend().log(Backend::CrashFile,
                {{"filename", path.substr(path.rfind('/') + 1)}, {"path", path}},
                [this, path, dumps = std::move(dumps)](bool accepted) mutable {
                  if (!accepted) return waitWithDumps();
                  removeFile(path);
                  dumps.erase(dumps.begin());
                  postDumps(std::move(dumps));
                });
}

}  // namespace vyn
