#pragma once

#include <string>

#include "base/storage/database.h"

namespace vyn {

// What went wrong on this device, until the servers have heard of it.
class ErrorLog : public LocalRecord {
 public:
  // The same report twice in a row counts once.
  void add(const std::string& log, bool isCrash = false, const std::string& dump = "");
  Value getAll() const;  // a list of rows, each with its `rowid`
  void deleteRows(const Value& rows);

 private:
  std::string last_;
};

// Sends the error log and the dumps of crashes to the servers, every 30 seconds, and deletes what
// they took.
class ErrorLogPoster : public Object {
 public:
  // After db::init(). Further calls do nothing.
  static void run();

 private:
  void waitWithLog();
  void waitWithDumps();
  void postLog();
  void postDumps(std::vector<std::string> dumps);

  bool isRunning_ = false;
};

}  // namespace vyn
