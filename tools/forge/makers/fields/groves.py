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
from forge.makers.fields.level import HEIGHT, LEFT, RIGHT, SIDE_OVERLAP, SIDE_WIDTH, WIDTH, Level
from forge.makers.fields.painting import Standing
from forge.makers.fields.things import look_up

# A grove is an ellipse around the point where a road crosses the picture's edge, but its middle
# lies beside the picture and a little below the road.
X_RADIUS, Y_RADIUS = 150, 95
MIDDLE_BESIDE, MIDDLE_BELOW = 110, 25
ROW_DISTANCE = 26  # between two rows of trees
TREE_HEIGHT = 130  # of the highest tree
LOW = 40  # things up to this height hide nobody
OUTLINE_STEP = 5  # height between two points of an outline
BANK = 12  # a tree may stand this far into the water, so that the trees reach the bank
ENTRY_DISTANCE = 30  # how far beside the picture a walker appears
WALKER_HALF_WIDTH, WALKER_HEIGHT = 22, 60


def groves(level: Level) -> list[Standing]:
    """Trees without gaps, wherever a road crosses the left or right edge of the picture."""
    return [tree for edge in (LEFT, RIGHT) for tree in trees_at_edge(level, edge)]


def trees_at_edge(level: Level, edge: float) -> Iterator[Standing]:
    """Yields the trees of all groves at one edge of the picture, row by row from back to front.

    edge: its x, LEFT or RIGHT. Each row begins at the edge and leads away from the picture.
    """
    theme, dice = level.theme, Dice(round(edge))
    side = -1 if edge == LEFT else 1  # the direction away from the picture
    for row_y in range(0, HEIGHT + 150, ROW_DISTANCE):
        distance = dice.between(-15, 15)  # from the edge to the current place in the row
        while distance < MIDDLE_BESIDE + X_RADIUS:
            name = dice.weighted(theme.get("fringe", theme["trees"]))
            size, tone = dice.between(0.95, 1.2), int(dice.between(0, len(theme["tones"])))
            width, y = look_up(name).width, row_y + dice.between(-8, 8)
            distance += width * 0.31  # to its middle; less than half its width, so trees overlap
            # A tree at the edge may reach only SIDE_OVERLAP units into the picture.
            x = edge + side * max(1, distance, width * size * 0.6 - SIDE_OVERLAP)
            # It may stand up to BANK units into the water, so that the trees reach the shore.
            if is_in_grove(level, edge + side * distance, y) and not level.is_wet(x, y - BANK):
                yield Standing(y, x, name, size, tone)
            distance += width * 0.31


def is_in_grove(level: Level, x: float, y: float) -> bool:
    """True if a grove covers this point.

    A grove is an ellipse beside each point where a road crosses the edge of the picture.
    """
    edge = LEFT if x < WIDTH / 2 else RIGHT  # the nearer one
    distance_outwards = LEFT - x if edge == LEFT else x - RIGHT  # negative inside the picture
    # measured in the grove's radii, which makes its ellipse a circle with the radius 1
    across = (distance_outwards - MIDDLE_BESIDE) / X_RADIUS
    middles = (
        crossing_y + MIDDLE_BELOW
        for crossing_x, crossing_y in level.edge_crossings
        if crossing_x == edge
    )
    return any(math.hypot(across, (y - middle_y) / Y_RADIUS) < 1 for middle_y in middles)


def grove_hides(level: Level, x: float, y: float) -> bool:
    """True if a grove's trees stand at this point, or so near in front of it that they hide it."""
    return any(
        is_in_grove(level, x, y + distance) for distance in range(0, TREE_HEIGHT + 1, ROW_DISTANCE)
    )


def hidden_share(level: Level, crossing: Point) -> float:
    """The share of a walker that trees hide when he appears, on screens wider than the picture.

    crossing: the point where his road crosses the edge of the picture.
    """
    edge, y = crossing
    # he appears beside the picture
    x = LEFT - ENTRY_DISTANCE if edge == LEFT else RIGHT + ENTRY_DISTANCE
    walker = box(x - WALKER_HALF_WIDTH, y - WALKER_HEIGHT, x + WALKER_HALF_WIDTH, y)
    trees = unary_union([Polygon(outline) for outline in outlines(level, groves(level))])
    return walker.intersection(trees).area / walker.area


def outlines(level: Level, things_and_trees: list[Standing]) -> Iterator[list[Point]]:
    """Yields the outlines of all high things beside the picture. The game hides units among them.

    The things are rendered with one pixel per unit, and their outline is read from this picture,
    where each row of pixels is filled from its first to its last opaque pixel.
    """
    for edge, frame in (
        (LEFT, Box(LEFT - SIDE_WIDTH, 0, LEFT + SIDE_OVERLAP, HEIGHT)),
        (RIGHT, Box(RIGHT - SIDE_OVERLAP, 0, RIGHT + SIDE_WIDTH, HEIGHT)),
    ):
        shapes = "".join(
            f'<g transform="translate({x:.0f} {y:.0f}) scale({size * side:.2f} {size:.2f})">'
            f"{''.join(thing.body)}</g>"
            for y, x, name, size, _, side in things_and_trees
            if (x < LEFT if edge == LEFT else x > RIGHT)  # beside this edge
            and (thing := look_up(name))
            and thing.height > LOW
        )
        alpha = Drawing(shapes, things.style(level.theme)).picture(frame).pixels[..., 3]
        # y -> the columns of its opaque pixels
        columns = {y: (alpha[y] > 200).nonzero()[0] for y in range(0, HEIGHT, OUTLINE_STEP)}
        rows = list(columns)
        for start, end, has_trees in equal_runs([len(columns[y]) > 0 for y in rows]):
            if has_trees and end - start > 3:
                left = [(frame.left + columns[y][0], y) for y in rows[start:end]]
                right = [(frame.left + columns[y][-1] + 1, y) for y in rows[start:end]]
                outline = Polygon(left + right[::-1]).simplify(2).exterior.coords
                yield [(round(x), round(y)) for x, y in outline[:-1]]  # the last one is the first
