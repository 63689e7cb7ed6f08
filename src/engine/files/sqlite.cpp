#include "engine/files/sqlite.h"

#include <sqlite3.h>
#include <unistd.h>
#include <filesystem>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"

namespace engine {
namespace {

class Statement {
 public:
  Statement(sqlite3* connection, const std::string& sql, const std::vector<Value>& values) {
    if (sqlite3_prepare_v2(connection, sql.c_str(), -1, &statement_, nullptr) != SQLITE_OK) return;
    for (size_t i = 0; i < values.size(); ++i) bind(static_cast<int>(i) + 1, values[i]);
  }
  ~Statement() { sqlite3_finalize(statement_); }
  Statement(const Statement&) = delete;
  Statement& operator=(const Statement&) = delete;

  int step() { return statement_ ? sqlite3_step(statement_) : SQLITE_ERROR; }

  Value row() const {
    Value::Record fields;
    for (int i = 0; i < sqlite3_column_count(statement_); ++i) {
      fields.emplace_back(sqlite3_column_name(statement_, i), column(i));
    }
    return Value::fromFields(std::move(fields));
  }

 private:
  void bind(int place, const Value& value) {
    switch (value.type()) {
      case Value::Type::Boolean:
      case Value::Type::Integer:
        sqlite3_bind_int64(statement_, place, value.integer());
        break;
      case Value::Type::Real:
        sqlite3_bind_double(statement_, place, value.number());
        break;
      case Value::Type::Text:
        sqlite3_bind_text64(statement_, place, value.view().data(), value.view().size(),
                            SQLITE_TRANSIENT, SQLITE_UTF8);
        break;
      default:
        sqlite3_bind_null(statement_, place);
    }
  }

  Value column(int i) const {
    switch (sqlite3_column_type(statement_, i)) {
      case SQLITE_INTEGER:
        return sqlite3_column_int64(statement_, i);
      case SQLITE_FLOAT:
        return sqlite3_column_double(statement_, i);
      case SQLITE_NULL:
        return {};
      default: {
        auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, i));
        return std::string_view(text, static_cast<size_t>(sqlite3_column_bytes(statement_, i)));
      }
    }
  }

  sqlite3_stmt* statement_ = nullptr;
};

bool mayWrite(const std::string& path) { return access(path.c_str(), W_OK) == 0; }

// Whether the file itself is damaged, and neither memory, permissions, disk space nor another
// program is to blame. A writable file that is called read-only has a damaged header.
bool isDamage(int problem, const std::string& path) {
  switch (problem & 0xff) {
    case SQLITE_CORRUPT:
    case SQLITE_NOTADB:
    case SQLITE_ERROR:
    case SQLITE_FORMAT:
      return std::filesystem::exists(path);
    case SQLITE_READONLY:
      return mayWrite(path);
    default:
      return false;
  }
}

}  // namespace

Sqlite::Sqlite(std::string path) : path_(std::move(path)) {
  makeFolder(std::filesystem::path(path_).parent_path());
  if (std::filesystem::exists(mark())) moveAside();
  if (open()) return;
  if (isDamage(connection_ ? sqlite3_errcode(connection_) : SQLITE_NOMEM, path_)) {
    close();
    moveAside();
    if (open()) return;
  }
  std::string sentence = "can't open " + path_ + ": " + this->problem();
  close();
  throw Error(sentence);
}

Sqlite::~Sqlite() { close(); }

bool Sqlite::open() {
  if (sqlite3_open(path_.c_str(), &connection_) != SQLITE_OK) return false;
  sqlite3_busy_timeout(connection_, 1000);
  const auto hearOfLog = [](void* self, sqlite3*, const char*, int pages) {
    constexpr int longest = 1000;
    if (pages >= longest) static_cast<Sqlite*>(self)->shortenLog();
    return SQLITE_OK;
  };
  sqlite3_wal_hook(connection_, hearOfLog, this);
  // Appends to a log beside the file: quick enough for a frame, and whole after a kill.
  isOpen_ = run("PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL");
  return isOpen_;
}

// Writes the log back into the file. That waits for the disk, so another thread does it, on its own
// connection.
void Sqlite::shortenLog() {
  if (shortening_) return;
  shortening_ = make<Object>();
  inBackground(
      *shortening_,
      [path = path_] {
        sqlite3* connection = nullptr;
        sqlite3_open(path.c_str(), &connection);
        sqlite3_exec(connection, "PRAGMA wal_checkpoint", nullptr, nullptr, nullptr);
        return sqlite3_close(connection);
      },
      [this](int) { shortening_ = nullptr; });
}

// Together with its log, which would otherwise be replayed into the new file.
void Sqlite::moveAside() {
  std::error_code ignored;
  for (const char* part : {"", "-wal"}) {
    std::filesystem::rename(path_ + part, path_ + ".broken" + part, ignored);
  }
  for (const std::string& part : {path_ + "-shm", mark()}) std::filesystem::remove(part, ignored);
  reportError(path_ + " is damaged; it was renamed to *.broken, and a new one is created");
}

// Others may be using the tables, so the file is only marked now and replaced at the next start.
bool Sqlite::noteProblem(bool isDone) {
  if (!isDone && !isMarked_ && isOpen_ && connection_ &&
      (sqlite3_errcode(connection_) & 0xff) != SQLITE_ERROR &&
      isDamage(sqlite3_errcode(connection_), path_)) {
    isMarked_ = writeFile(mark(), "");
    reportError(path_ + " is damaged, and will be replaced at the next start: " + problem());
  }
  return isDone;
}

void Sqlite::close() {
  sqlite3_close(connection_);
  connection_ = nullptr;
}

std::string Sqlite::problem() const {
  return connection_ ? sqlite3_errmsg(connection_) : "out of memory";
}

bool Sqlite::run(const std::string& sql, const std::vector<Value>& values) {
  if (values.empty()) {
    return noteProblem(sqlite3_exec(connection_, sql.c_str(), nullptr, nullptr, nullptr) ==
                       SQLITE_OK);
  }
  Statement statement(connection_, sql, values);
  int result = statement.step();
  return noteProblem(result == SQLITE_DONE || result == SQLITE_ROW);
}

std::vector<Value> Sqlite::rows(const std::string& sql, const std::vector<Value>& values) {
  std::vector<Value> rows;
  Statement statement(connection_, sql, values);
  int result = statement.step();
  for (; result == SQLITE_ROW; result = statement.step()) rows.push_back(statement.row());
  noteProblem(result == SQLITE_DONE);
  return rows;
}

}  // namespace engine
