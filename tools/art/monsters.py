"""The enemies of content/tables/monsters.txt: their figures and faces, their rows in the tables model and model_points, and
in `monster` those of the kinds that fight like another.

    tools/art/monsters.py            draws them all
    tools/art/monsters.py croaker    draws those with this body, or the one of this name
"""
import re

from bodies import all_bodies
from entrances import ENTRANCES, puff, puff_bones, puff_slots
from pose import pose, skeleton
from portraits import avatar
from rows import TABLES, rows_of, table, write
from sheet import *

POINTS = ("Pleft", "Pright", "Phead", "Pfoot", "Pshouji", "Pchest")


class Kind:
    """One enemy. Its figure is called by its name: "The Cocoa Toad" is skeletons/monsters/the_cocoa_toad."""

    def __init__(self, row, bodies):
        self.id, self.name, self.body, self.size, self.card = int(row["id"]), row["name"], row["body"], row["size"], row["card"]
        self.fights_like, self.entrance, self.second = row["fights_like"], row["entrance"], row["second"]
        self.file = re.sub(r"\W+", "_", self.name.lower().replace("'", ""))
        self.names = {self.body, self.name, self.file}
        self.path = f"skeletons/monsters/{self.file}/{self.file}"
        self.figure = bodies[self.body](row["main"], row["second"], row["light"], row["worn"])

    def own(self):
        slots = [{"name": slot, "picture": slot} for slot in self.figure.looks()]
        bones = [{"name": bone, **fields} for bone, fields in self.figure.bones.items()]
        own = {"like": f"skeletons/monsters/{self.body}", "bones": bones, "slots": slots}
        if self.entrance:
            bones += puff_bones()
            slots += puff_slots()
            own["animations"] = {"summon": ENTRANCES[self.entrance]["summon"]}
        return own

    def bones(self):
        return skeleton(self.path, self.own())

    def pose(self, pen, *how):
        pose(pen, self.figure, self.bones(), *how)

    def draw(self):
        write_sheet(self.path, {**self.figure.parts(), **({"puff": puff(self.second)} if self.entrance else {})}, 1.9, 1.5)
        write_figure(self.path, self.own())
        x, y, size = self.figure.face_middle
        def face(pen):
            with pen.at(-x, 0):
                self.pose(pen)
        avatar(f"avatars/{self.file}", "wise", face, size=size, y=60 + y * size)
        if self.card:
            card = Sketch(560, 720, 4.2, 2.6)
            with card.at(280, 600, float(self.card)):
                self.pose(card)
            card.save(f"home_card/{self.file}")

    def model(self):
        lengths = [self.bones()["animations"][name]["length"] for name in ("gongji01", "gongji02", "gongji03", "hurt", "summon", "change")]
        face = f"images/avatars/{self.file}.png"
        card = f"images/home_card/{self.file}.png" if self.card else ""
        return [self.id, self.name, self.path + ".json", self.path + ".atlas", self.size, 1, card, face, face, *lengths, "sound/fighters/falls.ogg"]

    def points(self):
        bones = self.bones()["bones"]
        at = lambda name: bones[name].get("at", [0, 0])
        blows = [at(f"Pattack0{i}") for i in (1, 2, 3)]
        return [self.id, *(value for name in POINTS for value in at(name)), 3, *("|".join(str(blow[i]) for blow in blows) for i in (0, 1))]


def kinds():
    bodies = all_bodies()
    return [Kind(row, bodies) for row in rows_of("monsters.txt")]


def fighters(cast):
    """A kind 80000021 is the monster 80021LLL at the level LLL, with the numbers and skills of the one that it fights like."""
    columns, *rows = [line for line in (TABLES / "battle/rules/monster.tsv").read_text().splitlines() if not line.startswith("#")]
    known = {row.split("\t", 1)[0]: row.split("\t") for row in rows}
    asked = set(re.findall(r"\b800\d{5}\b", "".join(file.read_text() for file in TABLES.rglob("*.tsv") if file.name != "monster.kinds.tsv")))
    found = []
    for kind in cast:
        for id in sorted(id for id in asked if kind.fights_like and id[:5] == f"800{kind.id % 100:02}"):
            found.append([id, kind.name, kind.id, kind.id, *known[kind.fights_like + id[5:]][4:]])
    return columns, found


def tables(cast=None):
    """file -> text."""
    cast = cast or kinds()
    lands = [[kind.id, *(int(value) if isinstance(value, bool) else value for value in ENTRANCES[kind.entrance]["lands"])] for kind in cast if kind.entrance]
    found = {
        "model": ("id name json atlas scale ui_scale transparent_card avatars avatars2 duration1 duration2 duration3 hurt_duration summon_duration "
                  "change_duration death_sound", [kind.model() for kind in cast]),
        "model_points": ("ID PleftX PleftY PrightX PrightY PheadX PheadY PfootX PfootY PshoujiX PshoujiY PchestX PchestY PattackNum PattackXs "
                         "PattackYs", [kind.points() for kind in cast]),
        "entrance": ("id lands shakes dims", lands),
        "monster.kinds": fighters(cast)}
    return {f"battle/rules/{name}.tsv": table("Written by tools/art/monsters.py from content/tables/monsters.txt", *rows)
            for name, rows in found.items()}


def draw(wanted=()):
    cast = kinds()
    for kind in cast:
        if not wanted or kind.names & set(wanted):
            kind.draw()
    write(tables(cast))


if __name__ == "__main__":
    draw(asked_for({name for kind in kinds() for name in kind.names}))
