"""The marks at the defended exits, and where the game's showMark puts their rings and flags."""

import math

from forge.drawing.curves import Point, distance
from forge.makers.fields.level import WIDTH, Level

INDENTS = 0, 57, 114, 171  # how much more than the field screens show on each side
RING = 46, 24  # half its width and height
FLAG = 24, 40  # its width and height
ASIDE = 60  # from the ring to a flag


def described(level: Level, x: float, y: float, rotation: float | None = None) -> dict:
    """An exit. At the left and right edge it moves outward on wide screens, along the road."""
    out = {"x": x, "y": y}
    if rotation is not None:
        return {**out, "rotation": rotation}
    nearest = min(level.roads, key=lambda line: distance(line, (x, y)))
    if not 0 <= nearest[-1][0] <= WIDTH:
        outside = [point for point in nearest[len(nearest) // 2 :] if not 0 <= point[0] <= WIDTH]
        dx, dy = min(outside, key=lambda point: abs(abs(point[0] - x) - INDENTS[-1]))
        out |= {"dx": round(dx), "dy": round(dy)}
    return out


def places(mark: dict, indent: float) -> list[Point]:
    """The ring and its two flags."""
    x, y, turn = mark["x"], mark["y"], math.radians(mark.get("rotation", 0))
    if "dx" in mark:
        out = math.atan2(mark["dy"] - y, mark["dx"] - x)
        x, y, turn = x + indent * math.cos(out), y + indent * math.sin(out), out + math.pi / 2
    return [(x + far * math.cos(turn), y + far * math.sin(turn)) for far in (0, -ASIDE, ASIDE)]


def rings(level: Level) -> list[Point]:
    """Wherever a ring lies on some screen."""
    return [ring for ring, *_ in on_all_screens(level)]


def flags(level: Level) -> list[Point]:
    """Wherever a flag stands on some screen."""
    return [flag for _, *flags in on_all_screens(level) for flag in flags]


def on_all_screens(level: Level) -> list[list[Point]]:
    marks = [described(level, *mark) for mark in level.marks]
    return [places(mark, indent) for mark in marks for indent in INDENTS]
