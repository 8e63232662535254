"""Groves beside the picture, out of which roads come and into which they lead: trees, rocks or
stands.

Only screens wider than 16:9 show them. There the game draws the groves again over its units, so
that no unit appears or vanishes in plain view.
"""

import math
from collections.abc import Iterator

from shapely.geometry import Polygon, box
from shapely.ops import unary_union

from forge.drawing.curves import Point, equal_runs
from forge.drawing.dice import Dice
from forge.drawing.pictures import Box, Drawing
from forge.makers.fields import things
from forge.makers.fields.level import BESIDE, HEIGHT, INTO, LEFT, RIGHT, Level, distance_beside
from forge.makers.fields.painting import Standing
from forge.makers.fields.things import look_up

HALF = 150, 95  # half the width and height of a grove
# distance from the picture's edge to the grove's middle, and from the road down to it
MIDDLE = 110, 25
ROW = 26  # distance between two rows of trees
TREE = 130  # greatest height of a tree
LOW = 40  # things up to this height hide nobody
STEP = 5  # distance between two points of an outline
BANK = 12  # a tree may stand this far into the water, so that the trees reach the bank
# how far beside the picture a walker appears; half his width, and his height
APPEARS, WALKER = 30, (22, 60)


def groves(level: Level) -> list[Standing]:
    """Trees without gaps, wherever a road crosses the left or right edge of the picture."""
    return [tree for edge in (LEFT, RIGHT) for tree in at_edge(level, edge)]


def at_edge(level: Level, edge: float) -> Iterator[Standing]:
    about, dice, side = level.theme, Dice(round(edge)), math.copysign(1, edge)
    for row in range(0, HEIGHT + 150, ROW):
        distance = dice.between(-15, 15)
        while distance < MIDDLE[0] + HALF[0]:
            name = dice.weighted(about.get("fringe", about["trees"]))
            size, tone = dice.between(0.95, 1.2), int(dice.between(0, len(about["tones"])))
            wide, y = look_up(name).width, row + dice.between(-8, 8)
            distance += wide * 0.31
            x = edge + side * max(1, distance, wide * size * 0.6 - INTO)
            if is_in_grove(level, edge + side * distance, y) and not level.wet(x, y - BANK):
                yield Standing(y, x, name, size, tone)
            distance += wide * 0.31


def is_in_grove(level: Level, x: float, y: float) -> bool:
    """True if a grove covers this point."""
    edge = RIGHT if x > 0 else LEFT
    across = (math.copysign(1, edge) * (x - edge) - MIDDLE[0]) / HALF[0]
    ends = (end + MIDDLE[1] for side, end in level.ends if side == edge)
    return any(math.hypot(across, (y - end) / HALF[1]) < 1 for end in ends)


def hides(level: Level, x: float, y: float) -> bool:
    """True if a grove's trees stand at this point, or in front of it."""
    return any(is_in_grove(level, x, y + distance) for distance in range(0, TREE + 1, ROW))


def hidden(level: Level, end: Point) -> float:
    """The share of a walker that trees hide when he appears, on screens wider than the picture."""
    x, y = end[0] + math.copysign(APPEARS, end[0]), end[1]
    wide, high = WALKER
    walker = box(x - wide, y - high, x + wide, y)
    trees = unary_union([Polygon(line) for line in outlines(level, groves(level))])
    return walker.intersection(trees).area / walker.area


def outlines(level: Level, trees: list[Standing]) -> Iterator[list[Point]]:
    """The outlines of all trees beside the picture. The game hides units among them."""
    for edge, frame in (
        (LEFT, Box(LEFT - BESIDE, 0, LEFT + INTO, HEIGHT)),
        (RIGHT, Box(RIGHT - INTO, 0, RIGHT + BESIDE, HEIGHT)),
    ):
        shapes = "".join(
            f'<g transform="translate({x:.0f} {y:.0f}) scale({size * side:.2f} {size:.2f})">'
            f"{''.join(thing.body)}</g>"
            for y, x, name, size, _, side in trees
            if x * edge > 0
            and distance_beside(x) > 0
            and (thing := look_up(name))
            and thing.height > LOW
        )
        alpha = Drawing(shapes, things.style(level.theme)).picture(frame).pixels[..., 3]
        rows = [(row, (alpha[row] > 200).nonzero()[0]) for row in range(0, HEIGHT, STEP)]
        for start, end, has_trees in equal_runs([len(filled) > 0 for _, filled in rows]):
            if has_trees and end - start > 3:
                spans = [(frame.left + f[0], frame.left + f[-1] + 1, y) for y, f in rows[start:end]]
                left, right = [(a, y) for a, _, y in spans], [(b, y) for _, b, y in spans]
                outline = Polygon(left + right[::-1]).simplify(2).exterior.coords
                yield [(round(x), round(y)) for x, y in outline[:-1]]
