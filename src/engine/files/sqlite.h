#pragma once

#include <string>
#include <vector>

#include "engine/core/value.h"

struct sqlite3;

namespace engine {

// One database file. Values are bound to the "?" of a statement, never written into it.
class Sqlite {
 public:
  // Opens the file, or makes it. One that is no database, or a damaged one, is moved aside under a
  // name that ends in ".broken", and a new one is made: it must not lock the player out. Damage
  // that shows only later is remembered until the next start.
  explicit Sqlite(std::string path);
  ~Sqlite();
  Sqlite(const Sqlite&) = delete;
  Sqlite& operator=(const Sqlite&) = delete;

  // Runs one statement, or several separated by ";" when there are no values. When the database
  // refuses one, nothing is thrown: it returns false, and problem() says why.
  bool run(const std::string& sql, const std::vector<Value>& values = {});
  // A record for each row, with the columns as its fields.
  std::vector<Value> rows(const std::string& sql, const std::vector<Value>& values = {});
  std::string problem() const;
  const std::string& path() const { return path_; }

 private:
  bool open();
  void close();
  void shortenLog();
  void moveAside();
  bool noteProblem(bool isDone);
  std::string mark() const { return path_ + ".damaged"; }

  std::string path_;
  sqlite3* connection_ = nullptr;
  bool isOpen_ = false, isMarked_ = false;
  Ref<Object> shortening_;  // while the log is being shortened
};

}  // namespace engine
