#include "base/storage/database.h"

#include <map>

#include "base/storage/schema.h"
#include "engine/core/background.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"

namespace vyn::db {
namespace {

// The order in which records are loaded. The error log comes first, so that the others can write
// to it; the settings then set the volumes before the first sound.
constexpr const char* loadOrder[] = {"errorLog",
                                     "settings",
                                     "meta",
                                     "wishItem",
                                     "storyGuideData",
                                     "mission",
                                     "xiaoZhuShou",
                                     "formation",
                                     "mapLevel",
                                     "viewConf",
                                     "arenaDefender",
                                     "marchEnemies",
                                     "arenaReportKeys",
                                     "peakArenaReportKeys",
                                     "localGuides",
                                     "activitiesIds",
                                     "chatMessages",
                                     "vipWeekRedMark",
                                     "guildWarRedPoint",
                                     "friendMessages",
                                     "newMessagesCount",
                                     "newMessagesTime",
                                     "stateVariable",
                                     "campaignAutoStatus",
                                     "washInfo",
                                     "boardRedMark",
                                     "elementEquipRedMark",
                                     "vipGiftData",
                                     "skinSkillRedMark"};

constexpr const char* resetWithThePlayer[] = {"formation",       "mapLevel",
                                              "storyGuideData",  "mission",
                                              "viewConf",        "xiaoZhuShou",
                                              "arenaDefender",   "marchEnemies",
                                              "arenaReportKeys", "peakArenaReportKeys",
                                              "localGuides",     "activitiesIds",
                                              "chatMessages",    "guildWarRedPoint",
                                              "friendMessages",  "newMessagesCount",
                                              "stateVariable",   "campaignAutoStatus",
                                              "boardRedMark",    "elementEquipRedMark",
                                              "vipGiftData",     "skinSkillRedMark"};

constexpr const char* emptyThePlayersTables =
    "DELETE FROM storyGuideData; DELETE FROM xiaoZhuShou; DELETE FROM mapLevel; DELETE FROM "
    "viewConf;"
    "DELETE FROM player; DELETE FROM mission; DELETE FROM arenaDefender; DELETE FROM marchEnemies;"
    "DELETE FROM localGuides; DELETE FROM guildWarRedPoint; DELETE FROM washInfo";

struct Kind {
  std::type_index type;
  std::function<Ref<LocalRecord>()> create;
};

std::map<std::string, Kind>& kinds() {
  static std::map<std::string, Kind> kinds;
  return kinds;
}

struct Open {
  std::string folder = "save/";
  std::map<std::string, std::unique_ptr<Sqlite>> files;
  std::map<std::string, Ref<LocalRecord>> records;
  std::map<std::type_index, LocalRecord*> byType;
};

Open& open() { return singleton<Open>(); }

void resetRecord(const char* key) {
  auto found = open().records.find(key);
  if (found != open().records.end()) found->second->reset();
}

}  // namespace

void setFolder(std::string folder) {
  open().files.clear();
  open().folder = std::move(folder);
}

Sqlite& file(const std::string& name) {
  std::unique_ptr<Sqlite>& file = open().files[name];
  if (!file)
    file = std::make_unique<Sqlite>(open().folder == inMemory ? inMemory : open().folder + name);
  return *file;
}

void init() {
  for (const TableSchema& table : schema()) bringUpToDate(file(table.file), table);
  for (const char* key : loadOrder) {
    auto kind = kinds().find(key);
    if (kind == kinds().end()) continue;
    Ref<LocalRecord> record = kind->second.create();
    open().byType.insert_or_assign(kind->second.type, record.get());
    open().records[key] = record;
  }
}

void makeFiles(Object& owner, std::function<void()> made) {
  const std::string& folder = open().folder;
  if (folder == inMemory || files().exists(folder + schema().back().file)) return made();
  inBackground(
      owner,
      [folder] {
        try {
          std::map<std::string, Sqlite> opened;
          for (const TableSchema& table : schema()) {
            bringUpToDate(opened.try_emplace(table.file, folder + table.file).first->second, table);
          }
        } catch (const std::exception&) {
          // Then init() fails as well, and tells the player.
        }
        return true;
      },
      [made = std::move(made)](bool) { made(); });
}

bool isOpen() { return !open().records.empty(); }

void clearGameData() {
  openGameData().run(emptyThePlayersTables);
  for (const char* key : resetWithThePlayer) resetRecord(key);
}

void clean() {
  openUserDefaults().run("DELETE FROM settings");
  resetRecord("settings");
  clearGameData();
}

namespace detail {

bool enlist(const char* key, std::type_index type, std::function<Ref<LocalRecord>()> create) {
  return kinds().insert_or_assign(key, Kind{type, std::move(create)}).second;
}

LocalRecord& find(std::type_index type) {
  auto found = open().byType.find(type);
  if (found == open().byType.end()) throw Error("the local records aren't loaded yet");
  return *found->second;
}

}  // namespace detail
}  // namespace vyn::db
