"""What all bodies of enemies share."""
from people import *
from worn import WORN


class Monster(Creature):
    """An enemy in three colours of its own, with one thing worn.

    Its bones and animations are those of content/skeletons/monsters/BODY.json. Its parts lie around their joints.
    """
    worn_at = {}  # where a worn thing's bone lies on this body: "hat": {"at": [2, 20], "turn": 8, "scale": [1.2, 1.2]}
    face_middle = 0, 44, 1.05  # the middle of its portrait, seen from its feet, and how large it is drawn

    def __init__(self, main, second, light, worn=""):
        self.main, self.second, self.light = main, second, light
        self.skin = self.hair = self.cloth = main
        self.trim = light
        self.worn = worn

    def body_parts(self):
        """Slot -> how to draw it."""
        return {}

    def parts(self):
        parts = super().parts()
        for mood in MOODS:
            parts[mood] = self.within(parts[mood])
        return parts

    def within(self, draw):
        """What lies within the outline of the head needs none of its own."""
        def face(pen):
            edges = len(pen.edges)
            draw(pen)
            del pen.edges[edges:]
        return face

    def looks(self):
        parts = self.body_parts()
        if self.worn:
            slot, draw = WORN[self.worn]
            parts[slot] = lambda pen: draw(pen, self)
        return parts

    @property
    def bones(self):
        slot = WORN[self.worn][0] if self.worn else ""
        return {slot: self.worn_at[slot]} if slot in self.worn_at else {}
