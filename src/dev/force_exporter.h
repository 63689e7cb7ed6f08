#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace vyn {

class Item;

// Writes the power of all heroes and pets in every state into files of tab-separated rows, for
// those who balance the game or check a server against it. The game is blocked until it has
// finished.
class ForceExporter {
 public:
  static ForceExporter& get();
  std::string folder = "force";  // it must be there

  void save();     // of heroes: without and with equipment
  void savePet();  // the same of pets

  // Each returns whether all its files could be written.
  bool saveBaseForce(), saveBookForce(), saveHeroAttr(), saveEquipForce();
  bool savePetBaseForce(), savePetEquipForce();
  bool saveEquipFumoForce(), saveSkillForce();

  // Prints the power that a hero reports, and then each part of it as the exporter computes it.
  using Numbers = std::vector<int>;
  void verify();
  void verifyHero(int id, int level, int star, int color, const Numbers& equips,
                  const Numbers& fumoLevels, const Numbers& skills);

  // -- One value, and its row

  static double calcBasicForce(int id, int level, int star, int color);
  static double calcBookForce(int id, int level, int star, int book);
  static double calcPetBasicForce(int id, int level, int star, int color);
  // `twice`: after both awakenings; nothing for a hero who has none.
  static std::optional<double> calcEquipForce(int id, int color, const Numbers& equips,
                                              int twice = 0);
  static double calcPetEquipForce(int id, int color, const Numbers& equips);
  static double calcFumoForce(const Item& item, int level);
  static double calcSkillForce(int skill, int level);

  static std::string calcBasicForceRow(int id, int level, int star, int color);
  static std::string calcBookForceRow(int id, int level, int star, int book);
  static std::string calcPetBasicForceRow(int id, int level, int star, int color);
  static std::string calcEquipForceRow(int id, int color, const Numbers& equips, int twice);
  static std::string calcPetEquipForceRow(int id, int color, const Numbers& equips);
  static std::string calcSkillForceRow(int id, int slot, int skill, int level);

 private:
  bool write(const std::string& name, const std::string& text) const;
  // A file for each id.
  bool writeEach(const Numbers& ids, const std::string& name, const char* head,
                 const std::function<void(int id, std::string& rows)>& addRows) const;
};

}  // namespace vyn
