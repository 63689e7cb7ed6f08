#pragma once

#include <map>
#include <unordered_map>

#include "base/data/config_table.h"
#include "names/AttrRateIndex.h"
#include "names/AttributeType.h"
#include "names/EquipQuality.h"
#include "names/HeroType.h"

namespace vyn {

// Everybody who can fight: heroes, super heroes, pets, monsters, and the heroes of events. Their
// ids never overlap, so one look-up finds any of them. What a kind doesn't have is the
// column's default.
struct HeroTable : ConfigTable {
  // -- Who it is
  Column<std::string> name{this, "name"};
  Column<std::string> getDes{this, "des1"};
  Column<std::string> getTalkText{this, "des2"};
  Column<std::string> getCharacterSetting{this, "des3"};
  Column<std::string> treasureDesc{this, "treasure_desc"};
  Column<std::string> getCV{this, "cv"};  // who speaks for it
  Column<std::vector<std::string>> searchName{this, "search_name"};
  Column<int> heroType{this, "type"};  // of HeroType: the main attribute
  Column<int> gender{this, "gender"};
  Column<int> elementType{this, "element"};
  Column<int> from{this, "from"};
  Column<int> modelID{this, "modelid"};
  Column<std::vector<int>> modelIDs{this, "modelids"};
  Column<double> getPosX{this, "x"}, getPosY{this, "y"};
  Column<bool> isShow{this, "is_show"};
  Column<bool> isSX{this, "is_sx"};
  Column<bool> isLibraryShow{this, "librart_show"};
  Column<bool> isExchangeShow{this, "exchange_show"};
  Column<bool> isOpenDialog{this, "is_open_dialog"};

  // -- How it grows
  Column<int> initialStar{this, "ini_star", 1};
  Column<int> stoneID{this, "stone_id"};  // its pieces
  Column<std::vector<int>> stoneCampain{this, "stone_campaign", zeroIsNone};
  Column<int> stoneTicket{this, "stone_ticket"};
  Column<std::vector<int>> materialHero{this, "material_hero"};
  Column<int> beforeAwaken{this, "first_table_id"};  // its id before it awoke
  Column<int> afterAwaken{this, "awaken_table_id"};
  Column<int> awakenItemID{this, "awanken_item"};
  Column<int> isCanAwaken{this, "awaken"};
  Column<int> awakeTwiceItem{this, "bloodline_item"};
  Column<int> isCanAwakeTwice{this, "bloodline"};
  Column<double> initPower{this, "init_power"};
  // The equipment that it wears in a colour, and in all for which it has a list.
  const std::vector<int>& equipList(int id, int color) const { return equipList_(id, color); }
  std::map<int, std::vector<int>> equipList(int id) const;

  // -- How it fights
  Column<double> distance{this, "distance"};
  Column<int> distanceType{this, "distance_type"};
  Column<double> interval{this, "interval"};
  Column<double> speed{this, "speed"};
  Column<std::vector<int>> circle{this, "circle"}, startCircle{this, "start_circle"};
  Column<std::vector<int>> buffSkill{this, "buff_skill"};
  Column<int> delaySkill{this, "delay_skill"};
  Column<int> enterSkill{this, "enter_skill"};
  Column<int> dieSkill{this, "die_skill"};
  Column<int> summonType{this, "summon_type"};
  // The first value of each attribute.
  NumberedColumn<double> getInitialAttr{
      this,
      {{AttributeType::STRENGTH, "liliang"},
       {AttributeType::WISE, "zhili"},
       {AttributeType::AGILE, "minjie"},
       {AttributeType::HP, "hp"},
       {AttributeType::AD, "ad"},
       {AttributeType::AP, "ap"},
       {AttributeType::HUJIA, "hujia"},
       {AttributeType::MOKANG, "mokang"},
       {AttributeType::AD_BAOJI, "ad_baoji"},
       {AttributeType::AP_BAOJI, "ap_baoji"},
       {AttributeType::REHP, "re_hp"},
       {AttributeType::REMP, "re_mp"},
       {AttributeType::MINGZHONG, "mingzhong"},
       {AttributeType::AD_BAOJIHARM, "ad_baoji_harm"},
       {AttributeType::AP_BAOJIHARM, "ap_baoji_harm"},
       {AttributeType::D_MP, "d_mp"},
       {AttributeType::GETMP, "get_mp"},
       {AttributeType::SPEED, "speed"},
       {AttributeType::CURE, "cure"},
       {AttributeType::ACK_SPEED, "ack_speed"},
       {AttributeType::AD_HIT_RATE, "ad_hit_rate", 1},
       {AttributeType::AD_JIANSHANG, "ad_d_harm", 1},
       {AttributeType::AP_JIANSHANG, "ap_d_harm", 1},
       {AttributeType::KILLING_MP, "killing_mp", 300},
       {AttributeType::COUNT_REMP, "count_remp"},
       {AttributeType::SHANBI, "shanbi"},
       {AttributeType::D_HUJIA, "d_hujia"},
       {AttributeType::D_MOKANG, "d_mokang"},
       {AttributeType::XIXUE, "xixue"},
       {AttributeType::AD_BAOJI_JIANSHANG, "ad_d_crit", 1},
       {AttributeType::AP_BAOJI_JIANSHANG, "ap_d_crit", 1},
       {AttributeType::D_CURE, "d_cure", 1},
       {AttributeType::ATTACKED_RE_ENERGY, "attacked_re_energy", 1},
       {AttributeType::BUFF_HARM_RATE, "buff_harm_rate", 1}}};
  NumberedColumn<double> attrRate{this,
                                  {{AttrRateIndex::ATTACK, "attr_1_rate"},
                                   {AttrRateIndex::DEFENSE, "attr_2_rate"},
                                   {AttrRateIndex::BOSS, "attr_3_rate"},
                                   {AttrRateIndex::MARCH, "attr_4_rate"},
                                   {AttrRateIndex::ARENA, "attr_5_rate"},
                                   {AttrRateIndex::ASSIST, "attr_6_rate"}}};

  // -- Monsters: they come as they are
  Column<int> star{this, "star", 1};
  Column<int> level{this, "level", 1};
  Column<int> color{this, "color", 1};
  Column<std::vector<int>> equip{this, "equip"}, fumo{this, "fumo"};
  Column<std::vector<int>> elementEquips{this, "element_equip"};
  Column<std::vector<int>> elementEquipsLevel{this, "element_strth", {0, 0, 0, 0, 0, 0}};
  Column<double> initMp{this, "init_mp"};
  Column<double> totalHp{this, "total_hp", 1};  // how many bars of hit points
  Column<int> awakenID{this, "awaken_id"};
  Column<int> boss{this, "boss"};
  Column<bool> avoidHeroMoveBehind{this, "avoid_hero_move_behind"};

  // -- Pets
  Column<int> getEgg{this, "egg_item"};
  Column<std::string> getEggImg{this, "icon"};
  Column<double> getHatchTime{this, "hatch_time"};
  Column<std::vector<double>> getHolyAttr{this, "holy_attr", {}, separatedBy<','>};
  Column<std::vector<int>> getHeroRecommend{this, "hero_recommend"};
  Column<std::vector<int>> getPetHomeID{this, "home_id"};
  Column<std::vector<std::string>> getPetHomeColor{this, "home_color"};
  Column<std::vector<std::string>> getPetLevTxtColor{this, "lev_txt_color"};

  // -- Heroes of events
  Column<int> levelItem{this, "level_item"};
  Column<int> levelItemExp{this, "level_item_exp"};
  Column<int> attrItem{this, "attr_item"};
  Column<std::vector<double>> promoteAttr{this, "promote_attr"};
  Column<std::vector<double>> maxAttrPoint{this, "max_attr_point"};
  Column<std::vector<double>> attrStar{this, "attr_star"};

  // -- Beside the fights
  Column<std::vector<int>> skinItem{this, "skin_item", zeroIsNone};
  Column<std::vector<int>> skinHide{this, "skin_hide"};
  Column<std::vector<int>> dormItem{this, "dorm_item"};
  Column<int> treasureLocation{this, "treasure_location"};
  Column<int> treasureSkill{this, "treasure_skill"};
  Column<int> giftLikeType{this, "gift_like_type"};
  Column<int> giftDislikeType{this, "gift_dislike_type"};
  Column<int> canGuildRequest{this, "can_guild_request"};
  Column<int> guildRequestCrossService{this, "guild_request_cross_service"};
  Column<std::string> dialog{this, "dialog"};
  Column<std::string> chosenSound{this, "chosen_sound"};
  Column<std::string> summonSound{this, "dialog_sound"};

  HeroTable();

  bool hasHero(int id) const { return has(id); }
  // The class that fights for it. Throws when the row names none.
  const std::string& className(int id) const;
  bool canMove(int id) const { return move_(id) != 0; }
  // The hero that a monster stands for, or itself.
  int monster2PartnerID(int id) const { return partner_(id) >= 1 ? partner_(id) : id; }

  // What a level adds to a main attribute (HeroType) at a number of stars.
  double getHeroAttrGrow(int id, int heroType, int star) const;
  double getHeroMainAttr(int id, int heroType, int star, int level) const;

  std::vector<double> attrRates(int id) const;  // in the order of AttrRateIndex

  // Its plain attack; 0 where the row offers a choice of them.
  int pugong(int id) const { return plainAttacks_(id).size() == 1 ? plainAttacks_(id)[0] : 0; }
  // The skill in a slot of SKILL_INDEX. setSkill() changes it for the rest of the run.
  int getSkill(int id, int slot) const;
  std::vector<int> getSkill(int id) const;  // of all six slots
  void setSkill(int id, int slot, int skillID) { changedSkills_[{id, slot}] = skillID; }
  // All skills that may stand in a slot; 0 is the plain attack.
  std::vector<int> getSkillTable(int id, int slot) const;

  // The n-th of a pet's item lists, counted from 1.
  std::vector<int> getTableItemId(int id, int n) const;
  // The level that an event's hero needs for its n-th colour, counted from 1.
  int colorLev(int id, int n) const { return nth(colorLevels_(id), n); }
  const std::vector<int>& colorLev(int id) const { return colorLevels_(id); }

  // Practice: what it needs, which attribute it raises and by how much, for each main attribute.
  std::vector<double> getPracticeNeeds(int id) const { return ofAllTypes(needs_, id); }
  std::vector<double> getPracticeAttrType(int id) const { return ofAllTypes(types_, id); }
  std::vector<double> getPracticeAttrValue(int id) const { return ofAllTypes(values_, id); }

  // What a hero says, and the seconds until the words are shown. Slots 1 to 5 answer a tap, 6 being
  // chosen, 7 a greeting, 8 defeat and 9 a skill.
  struct Voice {
    std::string sound, dialog;
    double time = 0;
  };
  Voice getSingleVoiceInfo(int id, int slot) const;
  double getSoundDelayTime(int id, int slot) const { return voiceTimes_(id, slot); }
  std::vector<Voice> getAllVoiceInfo(int id) const;  // of the nine slots
  // Those of slots 1 to 5 that have words; and their words, sounds and times as lists.
  std::vector<Voice> clickVoices(int id) const;
  std::vector<std::string> clickDialog(int id) const;
  std::vector<std::string> dialogSounds(int id) const;
  std::vector<double> soundTimes(int id) const;

  // -- Lists, in the order of the files
  std::vector<int> getAllHeroes() const;    // awakened ones too, then super heroes
  std::vector<int> getWholeHeroes() const;  // as they first come, then super heroes
  const std::vector<int>& getOriginHeroIds() const { return originHeroIds_; }
  const std::vector<int>& getSuperHeros() const { return superHeroIds_; }
  const std::vector<int>& getPetsIgnoreShow() const { return petIds_; }
  // The heroes who live at a treasure's place.
  const std::vector<int>& getTreasureHeros(int location) const {
    return lookUp(treasureHeroes_, location);
  }
  // The item of its pieces for every hero and pet.
  std::map<int, int> getStoneTable() const;
  // The DistanceType of everybody who isn't a monster.
  std::map<int, int> getPartnerDistanceType() const;
  // The picture of an egg; empty for an item that is none.
  const std::string& getEggImgByEggId(int egg) const { return getEggImg(lookUp(petOfEgg_, egg)); }

 private:
  // Reads a file, and returns the ids that it has added.
  std::vector<int> parseKind(const std::string& file, Renamed columns = {});
  void placeAtTreasures(const std::vector<int>& heroes);
  static std::vector<double> ofAllTypes(const NumberedColumn<double>& column, int id);

  Column<std::string> className_{this, "class_name"};
  NumberedColumn<std::vector<int>> equipList_{this,
                                              {{EquipQuality::WHITE, "white"},
                                               {EquipQuality::GREEN, "green"},
                                               {EquipQuality::GREEN1, "green1"},
                                               {EquipQuality::BLUE, "blue"},
                                               {EquipQuality::BLUE1, "blue1"},
                                               {EquipQuality::BLUE2, "blue2"},
                                               {EquipQuality::PURPLE, "purple"},
                                               {EquipQuality::PURPLE1, "purple1"},
                                               {EquipQuality::PURPLE2, "purple2"},
                                               {EquipQuality::PURPLE3, "purple3"},
                                               {EquipQuality::PURPLE4, "purple4"},
                                               {EquipQuality::ORANGE, "orange"},
                                               {EquipQuality::ORANGE1, "orange1"},
                                               {EquipQuality::ORANGE2, "orange2"},
                                               {EquipQuality::RED, "red"},
                                               {EquipQuality::RED1, "red1"}}};
  Column<int> move_{this, "move", 1};
  Column<int> partner_{this, "partner_id"};
  Column<std::vector<int>> colorLevels_{this, "color_levels"};
  Column<std::vector<std::string>> itemLists_{this, "table_item_id", {}, separatedBy<'@'>};
  Column<std::vector<int>> plainAttacks_{this, "skill0", std::vector{0}};
  NumberedColumn<std::vector<int>> skills_{this, "skill", 6, {0}};
  std::map<std::pair<int, int>, int> changedSkills_;

  // Super heroes have one column for a star, others one for each main attribute.
  NumberedColumn<std::vector<double>> superGrows_{this, "star", 10};
  NumberedColumn<double> strengthGrows_{this, "liliang_star", 5};
  NumberedColumn<double> wiseGrows_{this, "zhili_star", 5};
  NumberedColumn<double> agileGrows_{this, "minjie_star", 5};

  NumberedColumn<double> needs_{this,
                                {{HeroType::STRENGTH, "practice_liliang_need"},
                                 {HeroType::WISE, "practice_zhili_need"},
                                 {HeroType::AGILE, "practice_minjie_need"}}};
  NumberedColumn<double> types_{this,
                                {{HeroType::STRENGTH, "practice_liliang_type"},
                                 {HeroType::WISE, "practice_zhili_type"},
                                 {HeroType::AGILE, "practice_minjie_type"}}};
  NumberedColumn<double> values_{this,
                                 {{HeroType::STRENGTH, "practice_liliang_value"},
                                  {HeroType::WISE, "practice_zhili_value"},
                                  {HeroType::AGILE, "practice_minjie_value"}}};

  NumberedColumn<double> voiceTimes_{this, "time_sound", 9};
  NumberedColumn<std::string> voiceWords_{this,
                                          {{1, "click_dialog1"},
                                           {2, "click_dialog2"},
                                           {3, "click_dialog3"},
                                           {4, "click_dialog4"},
                                           {5, "click_dialog5"},
                                           {6, "chosen_dialog"},
                                           {7, "dialog"},
                                           {8, "dead_dialog"},
                                           {9, "skill_dialog"}}};
  NumberedColumn<std::string> voiceSounds_{this,
                                           {{1, "click_sound1"},
                                            {2, "click_sound2"},
                                            {3, "click_sound3"},
                                            {4, "click_sound4"},
                                            {5, "click_sound5"},
                                            {6, "chosen_sound"},
                                            {7, "dialog_sound"},
                                            {8, "dead_sound"},
                                            {9, "sound_skill"}}};

  std::vector<int> heroIds_, originHeroIds_, superHeroIds_, petIds_, activityHeroIds_;
  std::unordered_map<int, std::vector<int>> treasureHeroes_;
  std::unordered_map<int, int> petOfEgg_;
};

TABLE(HeroTable, hero)
// A second copy: setSkill() on one doesn't change the other.
TABLE(HeroTable, heroTable)

}  // namespace vyn
