#pragma once

#include <concepts>

#include "base/storage/database.h"

namespace vyn {

// A record that is one row of its table, which stands in schema.cpp. Its fields are the columns:
//
//   struct ViewConf : SingleRow {
//     StoredField<int> heroViewMode{this, "heroViewMode", 1};
//     ViewConf() : SingleRow(db::openGameData(), "viewConf") { load(); }
//   };
//
// A field is read and set like a plain value. persist() writes them all.
class SingleRow : public LocalRecord {
 public:
  void persist();
  void reset() override { load(); }

 protected:
  SingleRow(Sqlite& file, std::string table, int id = 0);
  // Sets every field to its default, then to what is stored.
  void load();

 private:
  template <class T>
  friend class StoredField;
  struct Field {
    std::string column;
    std::function<Value()> get;
    std::function<void(const Value&)> set;
    Value byDefault;
  };
  Sqlite& file_;
  std::string table_;
  int id_;
  bool loaded_ = false;
  std::vector<Field> fields_;
};

template <class T>
class StoredField {
 public:
  StoredField(SingleRow* owner, std::string column, T byDefault = {}) : value_(byDefault) {
    owner->fields_.push_back({std::move(column), [this] { return Value(value_); },
                              [this](const Value& stored) { read(stored); }, Value(byDefault)});
  }
  StoredField(const StoredField&) = delete;
  StoredField& operator=(T value) {
    value_ = std::move(value);
    return *this;
  }
  operator const T&() const { return value_; }
  const T& operator*() const { return value_; }

 private:
  void read(const Value& stored) {
    if constexpr (std::same_as<T, std::string>) {
      value_ = stored.text();
    } else if constexpr (std::floating_point<T>) {
      value_ = static_cast<T>(stored.number());
    } else {
      value_ = static_cast<T>(stored.integer());
    }
  }
  T value_;
};

}  // namespace vyn
