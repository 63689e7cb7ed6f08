#pragma once

#include "base/tables/skeleton_files.h"

namespace vyn {

// The kinds of money and the like as rewards show them, with the names that the server uses.
struct AssetTable : ConfigTable {
  Column<std::string> icon{this, "icon"};
  Column<std::string> transparentIcon{this, "transparent_icon"};
  Column<std::string> backendName{this, "backend_name"};
  Column<std::string> name{this, "name"};
  AssetTable() { parse("asset"); }

  std::optional<int> getIdByBackendName(const std::string& name) const;

 private:
  Index<std::string> ids_{&backendName};
};

// The file of each sound. Empty for a sound that isn't there.
struct SoundTable : ConfigTable {
  Column<std::string> getSound{this, "sound"};
  SoundTable() { parseNamed("sound_config", "key"); }
};

// Plays the sound of that key, if there is one: playSound("coin").
void playSound(std::string_view key);

// How heroes, pets and monsters look and sound.
struct ModelTable : ConfigTable {
  Column<std::string> name{this, "name"};
  SkeletonColumn resource{this, "json", "atlas"};
  SkeletonColumn effectResource{this, "effectJson", "effectAtlas"};
  Column<std::string> live2d{this, "live2d"};
  Column<double> live2dScale{this, "live2d_scale", 0.5};
  Column<double> scale{this, "scale"};
  Column<double> uiScale{this, "ui_scale", 1};

  Column<std::string> card{this, "card"};
  Column<std::string> smallCard{this, "small_card"};
  Column<std::string> newSmallCard{this, "s_card"};
  Column<std::string> transparentCard{this, "transparent_card"};
  Column<std::string> campaignCard{this, "campaign_card"};
  Column<std::string> avatar{this, "avatars"};
  Column<std::string> avatar2{this, "avatars2"};
  Column<int> dynamicType{this, "is_dynamic"};

  // Lengths of animations, in seconds.
  Column<double> hurtDuration{this, "hurt_duration", 30};
  Column<double> summonDuration{this, "summon_duration"};
  Column<double> changeDuration{this, "change_duration"};

  Column<std::string> deathSound{this, "death_sound"};
  Column<std::string> getMoveSound{this, "sound_move"};
  Column<std::string> getWinSound{this, "sound_victory"};
  Column<std::string> getNormalAttackSound{this, "sound_skill0"};
  Column<std::string> getAttack1Sound{this, "sound_skill1"};
  Column<std::string> getAttack2Sound{this, "sound_skill2"};
  Column<std::string> getAttack3Sound{this, "sound_skill3"};
  Column<std::string> getAttack4Sound{this, "sound_skill4"};

  ModelTable() { parse("model"); }

  const std::vector<int>& modelIDs() const { return ids(); }
  double creatsUiScale(int id) const { return creatsUiScale_(id).value_or(uiScale(id) * 0.5); }
  // The length of an attack animation, counted from 1.
  double duration(int id, int index) const;
  // The card's path with "s" for "small".
  std::string sCard(int id) const;
  // For lists of developers.
  std::string description(int id) const;

 private:
  Column<std::string> type_{this, "type"};
  Column<std::optional<double>> creatsUiScale_{this, "creats_ui_scale"};
  NumberedColumn<std::optional<double>> durations_{this, "duration", 10};
  Column<std::vector<double>> moreDurations_{this, "duration_x"};
};

// Where on a model things happen: where it is hit, where its attacks start, where its head is.
struct ModelPointsTable : ConfigTable {
  Column<double> PleftX{this, "PleftX"}, PleftY{this, "PleftY"};
  Column<double> PrightX{this, "PrightX"}, PrightY{this, "PrightY"};
  Column<double> PheadX{this, "PheadX"}, PheadY{this, "PheadY"};
  Column<double> PfootX{this, "PfootX"}, PfootY{this, "PfootY"};
  Column<double> PshoujiX{this, "PshoujiX"}, PshoujiY{this, "PshoujiY"};  // is hit
  Column<double> PchestX{this, "PchestX"}, PchestY{this, "PchestY"};
  Column<int> attackNum{this, "PattackNum"};
  Column<std::vector<double>> PattackXs{this, "PattackXs"}, PattackYs{this, "PattackYs"};
  ModelPointsTable() {
    parse("model_points", "ID");
    refuseRepeats("model id duplicated: %s");
  }
};

TABLE(AssetTable, asset)
TABLE(SoundTable, sound)
TABLE(ModelTable, model)
TABLE(ModelPointsTable, modelPoints)

}  // namespace vyn
