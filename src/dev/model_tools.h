#pragma once

#include <string>

// Two tools for those who make figures. Both log what they do to the console.
namespace vyn {

// Measures the named points of every model, in the columns of the table model_points.
struct PointExporter {
  static constexpr const char* defaultFile = "force/model_points.csv";
  static void save();
  // Returns whether the file could be written.
  static bool savePoints(const std::string& file = defaultFile);
  static std::string generateRow(int modelID);
};

// Names each skeleton and atlas of the model and skill tables that isn't there.
struct SpineCheck {
  // Looks under resources/LANGUAGE/, or among the game's own files where there is no such folder.
  // Returns how many are missing.
  static int check(const std::string& language = "zh_tw");
};

}  // namespace vyn
