"""Draws every picture anew: python3 tools/art/all.py. Only files whose content changes are written."""
import academy
import activities
import adventure
import arena
import badges
import battle
import battle_effects
import battle_end
import campaign
import champions
import courses
import chat
import details
import dormitory
import dream_world
import effects
import event_centre
import fonts
import frames
import furniture
import garden
import golden_hand
import grounds
import growth
import guide
import guild_campaign
import guild_war
import hero_detail
import home
import icons
import illusion
import items
import library
import logo
import monsters
import occult
import peak
import people
import portraits
import region_arena
import roster
import scenes
import shop
import side_modes
import skills
import tasks
import story
import ui
import vip_recharge

for part in (academy, activities, adventure, arena, champions, ui, scenes, home, logo, icons, items, skills, frames, portraits, details, peak, people, monsters,
             effects, battle_effects, battle, battle_end, badges, campaign, dormitory, dream_world, furniture, chat, courses, event_centre, garden, fonts, golden_hand, grounds, growth, guide, guild_campaign, guild_war, hero_detail, illusion, library, occult, region_arena, roster, shop, side_modes, tasks, story, vip_recharge):
    part.draw()
