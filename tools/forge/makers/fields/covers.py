"""Finds out what a thing covers at its place.

It compares rendered pictures: boxes would be too coarse for things that lie askew or reach below
their foot. Such a picture is a mask: for each pixel of the field, whether the thing covers it.
"""

from collections.abc import Iterator

import numpy

from forge.core import sources
from forge.drawing.curves import DEPTH_SCALE, Point, is_inside
from forge.drawing.pictures import Box, Drawing
from forge.makers.fields import things
from forge.makers.fields.level import HEIGHT, LEFT, RIGHT, SIDE_WIDTH, Level

FRAME = Box(LEFT - SIDE_WIDTH, 0, RIGHT + SIDE_WIDTH, HEIGHT)
DENSITY = 0.5  # pixels per unit
NOTICEABLE_AREA = 15  # square units; a smaller overlap isn't noticed
GROUND_HEIGHT = 10  # the parts of a thing up to this height above its foot lie on the ground
SPOT_RADII = 47, 31  # half the width and height of a tower's place


def covered_by_prop(level: Level, name: str, x: float, y: float, size: float) -> Iterator[str]:
    """Yields the names of what a thing that a script adds would cover, such as "a road".

    The game draws such a thing over the painted field, even over things in front of it, and mirrors
    it at random.
    """
    # what it covers as it is drawn, and what it covers if it is mirrored
    mask = thing_mask(name, x, y, size, 1) | thing_mask(name, x, y, size, -1)
    points = covered_points(mask)
    # Only the lowest part of the thing lies on the ground. The rest rises above it.
    points_on_ground = points[points[:, 1] > y - GROUND_HEIGHT]
    road = numpy.array(level.road_points)
    if len(points_on_ground):
        # from each of these points (rows) to each point of the roads (columns)
        across = points_on_ground[:, None, 0] - road[:, 0]
        in_depth = (points_on_ground[:, None, 1] - road[:, 1]) / DEPTH_SCALE
        distances = numpy.hypot(across, in_depth).min(axis=1)  # to the nearest one
        if is_noticeable(distances < level.road_half_width + 3):
            yield "a road"
    for spot in level.spots:
        if area_on_spot(mask, spot) > NOTICEABLE_AREA:
            yield f"the place of the tower at {spot[0]}, {spot[1]}"
    for kind, outline in level.patches:
        if is_noticeable(numpy.array([is_inside(outline, *point) for point in points_on_ground])):
            yield f"the {kind}"
    for other, other_x, other_y, other_size, is_mirrored in level.things("obstacles"):
        if other_y > y:
            side = -1 if is_mirrored else 1
            if is_noticeable(mask & thing_mask(other, other_x, other_y, other_size, side)):
                yield f"the {other} in front of it"


def area_on_spot(mask: numpy.ndarray, spot: Point) -> float:
    """The area, in square units, of a thing that lies on a tower's place.

    mask: for each pixel of the field, whether the thing covers it.
    """
    # measured in the place's radii, which makes its ellipse a circle with the radius 1
    across, down = ((covered_points(mask) - spot) / SPOT_RADII).T
    return area(numpy.hypot(across, down) < 1)


def is_noticeable(is_covered: numpy.ndarray) -> bool:
    return area(is_covered) > NOTICEABLE_AREA


def area(is_covered: numpy.ndarray) -> float:
    """The area, in square units, of all pixels for which the array is True."""
    return is_covered.sum() / DENSITY**2


def covered_points(mask: numpy.ndarray) -> numpy.ndarray:
    """The field's points x, y that a thing covers, one for each pixel that is True in its mask."""
    rows, columns = mask.nonzero()
    return numpy.column_stack([columns / DENSITY + FRAME.left, rows / DENSITY + FRAME.top])


@sources.cached
def thing_mask(name: str, x: float, y: float, size: float, side: int) -> numpy.ndarray:
    """For each pixel of the field, whether the thing covers it. side: -1 if it is mirrored."""
    transform = f"translate({x} {y}) scale({size * side} {size})"
    body = f'<g transform="{transform}">{"".join(things.look_up(name).body)}</g>'
    picture = Drawing(body, things.style(things.PLAIN)).picture(FRAME, DENSITY)
    return picture.pixels[..., 3] > 200  # leaves out shadows and glows
