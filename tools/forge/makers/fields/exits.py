"""The marks at the exits that the player defends.

The game's showMark puts their rings and flags at the places computed here.
"""

import math

from forge.drawing.curves import Point, distance_to_line
from forge.makers.fields.level import WIDTH, Level

# units that screens of different widths show to the left of 0 and to the right of WIDTH
INDENTS = 0, 57, 114, 171
RING = 46, 24  # half the width and height of a ring
FLAG = 24, 40  # width and height of a flag
ASIDE = 60  # distance from the ring to each flag


def described(level: Level, x: float, y: float, rotation: float | None = None) -> dict:
    """The data of an exit.

    On wide screens an exit at the left or right edge moves outward along the road, towards the
    point dx, dy.
    """
    out = {"x": x, "y": y}
    if rotation is not None:
        return {**out, "rotation": rotation}
    nearest = min(level.roads, key=lambda line: distance_to_line(line, (x, y)))
    if not 0 <= nearest[-1][0] <= WIDTH:
        outside = [point for point in nearest[len(nearest) // 2 :] if not 0 <= point[0] <= WIDTH]
        dx, dy = min(outside, key=lambda point: abs(abs(point[0] - x) - INDENTS[-1]))
        out |= {"dx": round(dx), "dy": round(dy)}
    return out


def places(mark: dict, indent: float) -> list[Point]:
    """The ring and its two flags, on a screen that shows `indent` more units on each side."""
    x, y, turn = mark["x"], mark["y"], math.radians(mark.get("rotation", 0))
    if "dx" in mark:
        out = math.atan2(mark["dy"] - y, mark["dx"] - x)
        x, y, turn = x + indent * math.cos(out), y + indent * math.sin(out), out + math.pi / 2
    offsets = 0, -ASIDE, ASIDE
    return [(x + offset * math.cos(turn), y + offset * math.sin(turn)) for offset in offsets]


def rings(level: Level) -> list[Point]:
    """The places of all rings on all screens."""
    return [ring for ring, *_ in on_all_screens(level)]


def flags(level: Level) -> list[Point]:
    """The places of all flags on all screens."""
    return [flag for _, *flags in on_all_screens(level) for flag in flags]


def on_all_screens(level: Level) -> list[list[Point]]:
    marks = [described(level, *mark) for mark in level.marks]
    return [places(mark, indent) for mark in marks for indent in INDENTS]
