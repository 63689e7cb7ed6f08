#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// How often something has happened, by its topic. It can be kept from one day to another.
class Memory {
 public:
  int count(const std::string& topic, const std::string& what) const {
    return record[topic][what].toInt();
  }
  void set(const std::string& topic, const std::string& what, int times) {
    if (!record.has(topic)) record.set(topic, Value::record());
    record.edit(topic).set(what, times);
  }
  // Returns how often it has happened by now.
  int add(const std::string& topic, const std::string& what) {
    const int times = count(topic, what) + 1;
    set(topic, what, times);
    return times;
  }
  bool isNew(const std::string& topic, const std::string& what) { return add(topic, what) == 1; }
  void forget(const std::string& topic) { record.remove(topic); }
  void forget(const std::string& topic, const std::string& what) {
    if (record.has(topic)) record.edit(topic).remove(what);
  }

  Value record = Value::record();
};

}  // namespace vyn
