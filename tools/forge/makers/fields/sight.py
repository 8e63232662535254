"""How much a fully built tower hides of the things behind it, and how much of a tower is hidden."""

import numpy

from forge.core import sources
from forge.drawing.curves import Point
from forge.drawing.pictures import Box, Drawing
from forge.makers.towers import model

FRAME = Box(-100, -200, 100, 40)  # around a tower's foot; no tower is larger
WALKER = 26, 46  # width and height of a common enemy


@sources.cached
def silhouette() -> numpy.ndarray:
    """For every unit of the frame around a tower's foot, the share of towers that cover it.

    It counts every line of towers once, with its highest tier.
    """
    masks = []
    for file in sources.files(model.LINES):
        top = model.models(file)[-1]
        drawing = Drawing(
            f'<g transform="scale({top.size})">{top.drawing.svg}</g>', top.drawing.style
        )
        # leaves out the tower's shadow, which hides nothing
        masks.append(drawing.picture(FRAME).pixels[..., 3] > 200)
    return numpy.mean(masks, axis=0)


def common_area(spot: Point, box: Box) -> float:
    """The area, in square units, that the tower on a spot and a box have in common."""
    frame_x, frame_y = spot[0] + FRAME.left, spot[1] + FRAME.top
    left, right = (max(0, round(x - frame_x)) for x in (box.left, box.right))
    top, bottom = (max(0, round(y - frame_y)) for y in (box.top, box.bottom))
    return silhouette()[top:bottom, left:right].sum()


def share_of_tower_in(box: Box, spot: Point) -> float:
    """The share of the tower on a spot that lies inside a box."""
    return common_area(spot, box) / silhouette().sum()


def share_hidden_by_tower(spot: Point, foot: Point, width: float, height: float) -> float:
    """The share of a thing with this foot and size that the tower on a spot hides."""
    x, y = foot
    if y >= spot[1]:  # the thing stands in front of the tower
        return 0
    box = Box(x - width / 2, y - height, x + width / 2, y)
    return common_area(spot, box) / (width * height)


def share_of_walker_hidden(walker: Point, foot: Point, width: float, height: float) -> float:
    """The share of a walker that a thing with this foot and size hides. walker: his foot."""
    (walker_x, walker_y), (x, y), (walker_width, walker_height) = walker, foot, WALKER
    if walker_y >= y:  # he is in front of the thing
        return 0
    # Things don't fill the corners of their box, so it counts as a little smaller.
    half_width, thing_top = 0.4 * width, y - 0.9 * height
    common_right = min(walker_x + walker_width / 2, x + half_width)
    common_width = common_right - max(walker_x - walker_width / 2, x - half_width)
    common_height = walker_y - max(walker_y - walker_height, thing_top)
    return max(0, common_width) * max(0, common_height) / (walker_width * walker_height)


def tower_overlap(spot: Point, other_spot: Point) -> float:
    """The share of the tower on a spot that the tower on the other spot covers."""
    mask = silhouette()  # for every unit around a tower's foot, the share of towers that cover it
    across, down = (round(b - a) for a, b in zip(spot, other_spot))
    if abs(across) >= mask.shape[1] or abs(down) >= mask.shape[0]:  # the frames don't overlap
        return 0

    # the part of the mask that also lies in a frame of the same size, moved by dx, dy
    def part_in_frame(dx: int, dy: int) -> numpy.ndarray:
        # 5 -> all but the first five, -5 -> all but the last five, 0 -> all (None: up to the end)
        rows = slice(max(0, dy), min(0, dy) or None)
        columns = slice(max(0, dx), min(0, dx) or None)
        return mask[rows, columns]

    tower, other_tower = part_in_frame(across, down), part_in_frame(-across, -down)
    return (tower * other_tower).sum() / mask.sum()
