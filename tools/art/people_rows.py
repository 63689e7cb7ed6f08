"""What follows from the rows of heroes and pets: how their models look, sound and stand, the heroes' pieces, their faces for
players, and their pages in the album. people.py writes it.

What is said of a hero stands in `partner`; its colours, and what its page in the album raises, in cast.txt or looks.txt.
"""
import math

from pose import skeleton
from rows import *
from sketch import Place

NOTE = "Written by tools/art/people.py from the rows of heroes and pets, cast.txt and looks.txt"
# The attribute and its maximum, four colours and what they add, three numbers of stars and what they add.
PAGES = {"attack": (5, 15, "2|4|7|12", "2|4|7|10", "3|4|5", "1|3|5"),
         "magic": (13, 18, "2|4|7|12", "2|5|8|12", "3|4|5", "2|4|6"),
         "health": (30, 230, "2|4|7|12", "30|60|100|150", "3|4|5", "20|40|80"),
         "armour": (31, 7, "2|4|7|12", "1|2|3|4", "3|4|5", "1|2|3")}
SUMMONS, EVENTS = 6, 4  # the ways to pieces (hero_get_way)


def model(id, name, figure, voice, moves):
    is_pet = not voice
    path = f"skeletons/heroes/{figure}/{figure}"
    animations = skeleton(path)["animations"]
    lengths = [animations[name]["length"] for name in ("gongji01", "gongji02", "gongji03", "hurt", "summon", "change")]
    face = f"images/avatars/{id}.png"
    return [id, name, path + ".json", path + ".atlas", 1, 1, f"images/cards/{id}.png", f"images/small_card/{id}.png",
            f"images/s_card/{id}.png", f"images/home_card/{id}.png", f"images/cards/{id}.png", face,
            f"images/avatars/pet_{id}.png" if is_pet else face, voice, "sound/fighters/falls.ogg", 2 if moves else "", *lengths]


def points(id, figure):
    """Where its bones stand when it does nothing."""
    bones = skeleton(f"skeletons/heroes/{figure}/{figure}")["bones"]
    scale = bones["Pfoot"].get("scale", (1, 1))
    def at(name):
        return [math.floor(value * size + 1e-6) for value, size in zip(bones[name].get("at", (0, 0)), scale)]
    blows = [at(f"Pattack0{i}") for i in (1, 2, 3)]
    return [id, *(value for name in ("Pleft", "Pright", "Phead", "Pfoot", "Pshouji", "Pchest") for value in at(name)), len(blows),
            *("|".join(str(blow[i]) for blow in blows) for i in (0, 1))]


def check(heroes, figures):
    """Exits with a message when something is missing for a new hero."""
    known = {}
    awakening = {hero["awanken_item"]: hero for hero in heroes if hero["awanken_item"]}
    for hero in heroes:
        own = f"state/hero/partner.tsv: {hero['name']} ({hero['id']})"
        if int(hero["modelid"]) not in figures:
            raise SystemExit(f"{own} has the model {hero['modelid']}, which looks.txt and PEOPLE in tools/art/people.py lack")
        skills = {skill for slot in range(7) for skill in hero[f"skill{slot}"].split("|")}
        for column in ("buff_skill", "circle", "start_circle", "enter_skill"):
            for skill in hero[column].split("|"):
                if len(skill) > 1 and skill not in skills:  # one digit is a slot
                    raise SystemExit(f"{own} has {skill} in the column {column}, which isn't one of its skills")
        for column in ("orange", "orange1", "orange2", "red", "red1"):
            for item in hero[column].split("|"):
                if item in awakening and item != hero["awanken_item"]:
                    raise SystemExit(f"{own} has {item} in the column {column}, which awakens {awakening[item]['name']}")
        if hero["first_table_id"] != "0":  # awakened
            continue
        for column in ("id", "modelid", "stone_id", "search_name", "skin_item", "awaken_table_id", "awanken_item"):
            other = known.setdefault((column, hero[column]), hero)
            if other is not hero and hero[column]:
                raise SystemExit(f"{own} has the same {column} as {other['name']}")
        if hero["is_open_dialog"] == "1" and not (TABLES / f"heroes/library/talks/{hero['id']}.tsv").exists():
            raise SystemExit(f"{own} has 1 in the column is_open_dialog, but no talks in heroes/library/talks")
        if figures[int(hero["modelid"])][0]["album"] not in PAGES:
            raise SystemExit(f"{own}: the column album of its colours must be one of {', '.join(PAGES)}")


class Faces:
    """Players keep their faces by number, so each hero's stays as it is, and a new one gets the next."""
    def __init__(self):
        self.numbers = {row["partner_id"]: int(row["id"]) for row in rows_of("state/player/avatar.heroes.tsv")}

    def number(self, hero, first):
        used = [number for number in self.numbers.values() if number // 1000 == first // 1000]
        return self.numbers.setdefault(hero["id"], max(used, default=first - 1) + 1)


def tables(figures):
    """file -> text. figures: model -> (row of cast.txt or looks.txt, name of its skeleton)."""
    heroes = rows_of("state/hero/partner.tsv")
    check(heroes, figures)
    by_model = {int(hero["modelid"]): hero for hero in heroes}
    moving = {int(row["model_id"]) for row in rows_of("state/hero/skins/skin_dynamic.tsv")}
    models, places = [], []
    for id, (row, figure) in figures.items():
        hero = by_model.get(id) or by_model.get(int(row.get("like", 0)), {})
        models.append(model(id, row["name"], figure, hero.get("chosen_sound", ""), id in moving))
        places.append(points(id, figure))

    summoned = {id for row in rows_of("heroes/summon/summon_list.tsv") for id in row["get_hero_id"].split("|")}
    stages = rows_of("state/progress/campaign.tsv")
    free = {row["icon"] for row in rows_of("state/player/avatar.tsv") if row["type"] == "1"}
    numbers = Faces()
    pieces, faces, own_faces, pages = [], [], [], []
    for hero in sorted((hero for hero in heroes if hero["first_table_id"] == "0"), key=lambda hero: int(hero["stone_id"])):
        id, name, model_id = hero["id"], hero["name"], hero["modelid"]
        picture = f"images/avatars/{model_id}.png"
        found = [stage["campaign_id"] for stage in stages if hero["stone_id"] in stage["item_display"].split("|")]
        pieces.append([hero["stone_id"], f"{name}'s piece", "Collect enough to summon the hero, or add a star.", 3, 4, picture, id,
                       "|".join(found), SUMMONS if id in summoned else EVENTS, 1000])
        if model_id not in free:
            face, about = numbers.number(hero, 110002001), f"For those who have brought {name} to the purple rank."
            faces.append([face, name, about, 1, 4, picture])
            own_faces.append([face, name, 1, about, 2, id, model_id, 1])
        pages.append([id, name, *PAGES[figures[int(model_id)][0]["album"]]])
    for hero in heroes:
        if hero["first_table_id"] == "0":
            continue
        face, about = numbers.number(hero, 110003001), f"For those who have awakened {hero['name']}."
        own_faces.append([face, hero["name"], 1, about, 3, hero["id"], hero["modelid"], 1])
    return {
        "state/hero/model.tsv": table(NOTE, "id name json atlas scale ui_scale card small_card s_card transparent_card campaign_card avatars "
                                      "avatars2 sound_victory death_sound is_dynamic duration1 duration2 duration3 hurt_duration "
                                      "summon_duration change_duration", models),
        "state/hero/model_points.tsv": table(NOTE, "ID PleftX PleftY PrightX PrightY PheadX PheadY PfootX PfootY PshoujiX PshoujiY "
                                             "PchestX PchestY PattackNum PattackXs PattackYs", places),
        "state/hero/item.pieces.tsv": table(NOTE, "id name desc1 type quality icon partner_id map gain_type mana", pieces),
        "state/player/item.faces.tsv": table(NOTE, "id name desc1 type quality icon", faces),
        "state/player/avatar.heroes.tsv": table(NOTE, "id name avatar_type description type partner_id icon is_show", own_faces),
        "state/attributes/collect_normal.tsv": table(NOTE, "id name attr max_num quality num star star_attr", pages)}
