"""The marks at the exits that the player defends.

The game's showMark puts their rings and flags at the places computed here.
"""

import math

from forge.drawing.curves import Point, distance_to_line
from forge.makers.fields.level import WIDTH, Level

# units that screens of different widths show to the left of 0 and to the right of WIDTH
INDENTS = 0, 57, 114, 171
RING_RADII = 46, 24  # half the width and height of a ring
FLAG_SIZE = 24, 40  # width and height of a flag
FLAG_DISTANCE = 60  # from the middle of the ring to each flag


def mark_data(level: Level, x: float, y: float, rotation: float | None = None) -> dict:
    """The data of an exit's mark for the game: x, y and either its rotation in degrees or dx, dy.

    On wide screens a mark at the left or right edge moves outwards along the road, towards the
    point dx, dy. A mark with a rotation stays where it is.
    """
    data = {"x": x, "y": y}
    if rotation is not None:
        return {**data, "rotation": rotation}
    road = min(level.roads, key=lambda line: distance_to_line(line, (x, y)))
    if not 0 <= road[-1][0] <= WIDTH:  # it ends beside the field, not above or below it
        second_half = road[len(road) // 2 :]
        points_beside = [point for point in second_half if not 0 <= point[0] <= WIDTH]
        # the point that is as far away as the mark moves on the widest screen
        dx, dy = min(points_beside, key=lambda point: abs(abs(point[0] - x) - INDENTS[-1]))
        data |= {"dx": round(dx), "dy": round(dy)}
    return data


def ring_and_flags(mark: dict, indent: float) -> list[Point]:
    """The places of a mark's ring and of its two flags, which stand on both sides of the road.

    mark: its data as the game gets them. indent: how many units the screen shows on each side of
    what the narrowest one shows.
    """
    x, y, angle = mark["x"], mark["y"], math.radians(mark.get("rotation", 0))
    if "dx" in mark:
        outwards = math.atan2(mark["dy"] - y, mark["dx"] - x)
        x, y = x + indent * math.cos(outwards), y + indent * math.sin(outwards)
        angle = outwards + math.pi / 2
    distances = 0, -FLAG_DISTANCE, FLAG_DISTANCE  # of the ring and the flags, across the road
    return [
        (x + distance * math.cos(angle), y + distance * math.sin(angle)) for distance in distances
    ]


def rings(level: Level) -> list[Point]:
    """The places of all rings on all screens."""
    return [ring for ring, *_ in on_all_screens(level)]


def flags(level: Level) -> list[Point]:
    """The places of all flags on all screens."""
    return [flag for _, *flags in on_all_screens(level) for flag in flags]


def on_all_screens(level: Level) -> list[list[Point]]:
    """For each mark on each kind of screen the places of its ring and its two flags."""
    marks = [mark_data(level, *mark) for mark in level.marks]
    return [ring_and_flags(mark, indent) for mark in marks for indent in INDENTS]
