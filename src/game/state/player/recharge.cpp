#include "game/state/hero/skins/skin_skill_red_mark.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/player_hooks.h"
#include "game/state/player/self_player.h"
#include "names/event.h"

// What a purchase for real money changes for the player.
namespace vyn {
namespace {

void applyBoughtSkin(const Value& recharge) {
  if (!recharge.has("skin_ids") || recharge["items"].empty()) return;
  SelfPlayer& player = selfPlayer();
  const int skin = recharge["items"][0]["table_id"].toInt();
  const Ref<Hero> hero = player.getHeroIgnoreAwaken(tables::skinSkill->getHeroID(skin));
  if (!hero) return;
  hero->setSkinInfo(hero->getSkinId(), recharge["skin_ids"]);
  if (tables::skinSkill->getSkillID(skin) > 0) {
    db::record<SkinSkillRedMark>().updateSkinSkillRedMark(player.playerID, hero->getHeroID(), 1);
  }
  player.getBackpack().removeItem(skin, recharge["remove_item"].integer(1));
}

// Events add a bonus.
const Registered<OnRecharge> boughtGoods{{OnRecharge::Goods, [](const Value& recharge) {
                                            for (const char* goods : {"items", "event_items"}) {
                                              selfPlayer().handleRewardsWithoutShow(
                                                  recharge[goods]);
                                            }
                                          }}};
const Registered<OnRecharge> boughtSkin{{OnRecharge::Skin, applyBoughtSkin}};
const Registered<OnRecharge> newTotals{
    {OnRecharge::Totals, [](const Value& recharge) { selfPlayer().applyTotals(recharge); }}};
const Registered<OnRecharge> newEconomy{
    {OnRecharge::Economy, [](const Value& recharge) {
       const Value& economy = recharge["economy"];
       dispatchEvent(event::ECONOMY, {{"params", economy ? economy : Value::record()}});
       dispatchEvent(event::REFRESH_CHARGE_ACTIVITY);
     }}};

}  // namespace

void SelfPlayer::applyTotals(const Value& recharge) {
  update(crystal, recharge["total"]);
  applyCharge(recharge["charge"].integer(charge));
  update(vip, recharge["vip"]);
  applyCards(recharge);
}

}  // namespace vyn
