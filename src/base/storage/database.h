#pragma once

#include <functional>
#include <string>
#include <typeindex>

#include "base/vyn.h"
#include "engine/files/sqlite.h"

namespace vyn {

// Something that the device remembers between runs. A feature writes its class in its own folder
// and registers it under the key that the database knows: RECORD(Formation, "formation")
class LocalRecord : public Object {
 public:
  // Another player has logged in, or all is wiped. Each record decides what it clears then.
  virtual void reset() {}
};

namespace db {

// Makes or updates the tables, then loads every registered record. Throws when the device doesn't
// let us write at all.
void init();
// Calls `made` once the files are there. On a new device another thread creates them, since each
// needs several writes to the disk; init() then has little left to do.
void makeFiles(Object& owner, std::function<void()> made);
bool isOpen();  // from init() on
// Wipes the settings and what belongs to the last player.
void clean();
// Wipes what belongs to the last player.
void clearGameData();

// The open database file of that name in the document folder.
Sqlite& file(const std::string& name);
inline Sqlite& openLogData() { return file("log.db"); }
inline Sqlite& openUserDefaults() { return file("defaults.db"); }
inline Sqlite& openGameData() { return file("game.db"); }
inline Sqlite& openChatMessageData() { return file("chat.db"); }
inline Sqlite& openFriendMessageData() { return file("friendnew.db"); }
inline Sqlite& openFriendNewMessagesCountData() { return file("msgcntnew.db"); }
inline Sqlite& openFriendMessagesNewestTimeData() { return file("msgnewesttime.db"); }
inline Sqlite& openStateVariableData() { return file("state.db"); }

// The folder of the files. Must be called before init().
void setFolder(std::string folder);
// In place of a folder: nothing is written, and the records end with the run.
inline constexpr const char* inMemory = ":memory:";

namespace detail {
LocalRecord& find(std::type_index type);
bool enlist(const char* key, std::type_index type, std::function<Ref<LocalRecord>()> create);
}  // namespace detail

// The record of that class: db::record<Settings>().setShowFAQ(1)
template <class T>
T& record() {
  return static_cast<T&>(detail::find(typeid(T)));
}

}  // namespace db

#define RECORD(Class, key)                          \
  [[maybe_unused]] static const bool keeps##Class = \
      ::vyn::db::detail::enlist(key, typeid(Class), [] { return ::engine::make<Class>(); });

}  // namespace vyn
