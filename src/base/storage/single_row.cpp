#include "base/storage/single_row.h"

#include "engine/core/fence.h"

namespace vyn {

SingleRow::SingleRow(Sqlite& file, std::string table, int id)
    : file_(file), table_(std::move(table)), id_(id) {}

void SingleRow::load() {
  for (const Field& field : fields_) field.set(field.byDefault);
  std::vector<Value> rows = file_.rows("SELECT * FROM " + table_ + " LIMIT 1");
  if (!rows.empty()) {
    for (const Field& field : fields_) {
      if (rows[0].has(field.column)) field.set(rows[0][field.column]);
    }
  }
  loaded_ = true;
}

void SingleRow::persist() {
  if (!loaded_) return;
  std::string columns = "id", marks = "?";
  std::vector<Value> values = {id_};
  for (const Field& field : fields_) {
    columns += ", " + field.column;
    marks += ", ?";
    values.push_back(field.get());
  }
  if (!file_.run("INSERT OR REPLACE INTO " + table_ + " (" + columns + ") VALUES (" + marks + ")",
                 values)) {
    reportError("can't save " + table_ + ": " + file_.problem());
  }
}

}  // namespace vyn
