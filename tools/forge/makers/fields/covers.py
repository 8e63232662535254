"""Finds out what a thing covers at its place.

It compares rendered pictures: boxes would be too coarse for things that lie askew or reach below
their foot.
"""

from collections.abc import Iterator

import numpy

from forge.core import sources
from forge.drawing.curves import DEPTH_SCALE, Point, is_inside
from forge.drawing.pictures import Box, Drawing
from forge.makers.fields import things
from forge.makers.fields.level import BESIDE, HEIGHT, LEFT, RIGHT, Level

FRAME, DENSITY = Box(LEFT - BESIDE, 0, RIGHT + BESIDE, HEIGHT), 0.5
MOST = 15  # area in square units; a smaller overlap isn't noticed
GROUND = 10  # the parts of a thing up to this height above its foot lie on the ground
PLACE = 47, 31  # half the width and height of a tower's place


def covered(level: Level, name: str, x: float, y: float, size: float) -> Iterator[str]:
    """Yields what a thing that a script adds would cover.

    The game draws such a thing over the painted field, even over things in front of it, and mirrors
    it at random.
    """
    shape = drawn(name, x, y, size, 1) | drawn(name, x, y, size, -1)
    points = covered_points(shape)
    low = points[points[:, 1] > y - GROUND]
    road = numpy.array(level.on_road)
    if len(low):
        distance = numpy.hypot(
            low[:, None, 0] - road[:, 0], (low[:, None, 1] - road[:, 1]) / DEPTH_SCALE
        ).min(axis=1)
        if is_noticeable(distance < level.half + 3):
            yield "a road"
    for spot in level.spots:
        if on_place(shape, spot) > MOST:
            yield f"the place of the tower at {spot[0]}, {spot[1]}"
    for kind, outline in level.patches:
        if is_noticeable(numpy.array([is_inside(outline, *point) for point in low])):
            yield f"the {kind}"
    for other, a, b, scale, mirrored in level.things("obstacles"):
        if b > y and is_noticeable(shape & drawn(other, a, b, scale, -1 if mirrored else 1)):
            yield f"the {other} in front of it"


def on_place(shape: numpy.ndarray, spot: Point) -> float:
    """The area of a shape that lies on a tower's place."""
    across, down = ((covered_points(shape) - spot) / PLACE).T
    return area(numpy.hypot(across, down) < 1)


def is_noticeable(hit: numpy.ndarray) -> bool:
    return area(hit) > MOST


def area(hit: numpy.ndarray) -> float:
    return hit.sum() / DENSITY**2


def covered_points(shape: numpy.ndarray) -> numpy.ndarray:
    """The points of the field that a shape covers."""
    rows, columns = shape.nonzero()
    return numpy.column_stack([columns / DENSITY + FRAME.left, rows / DENSITY + FRAME.top])


@sources.cached
def drawn(name: str, x: float, y: float, size: float, side: int) -> numpy.ndarray:
    """For each pixel of the field, whether the thing covers it."""
    place = f"translate({x} {y}) scale({size * side} {size})"
    body = f'<g transform="{place}">{"".join(things.look_up(name).body)}</g>'
    picture = Drawing(body, things.style(things.PLAIN)).picture(FRAME, DENSITY)
    return picture.pixels[..., 3] > 200
