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
    """For every unit of the frame, the share of tower lines whose top tier covers it."""
    masks = []
    for file in sources.files(model.LINES):
        top = model.models(file)[-1]
        drawing = Drawing(
            f'<g transform="scale({top.size})">{top.drawing.svg}</g>', top.drawing.style
        )
        # leaves out the tower's shadow, which hides nothing
        masks.append(drawing.picture(FRAME).pixels[..., 3] > 200)
    return numpy.mean(masks, axis=0)


def shared(spot: Point, box: Box) -> float:
    """The area that a tower and a box have in common."""
    x, y = spot[0] + FRAME.left, spot[1] + FRAME.top
    left, top, right, low = (max(0, round(edge - at)) for edge, at in zip(box, (x, y, x, y)))
    return silhouette()[top:low, left:right].sum()


def under(spot: Point, box: Box) -> float:
    """The share of a tower that lies inside a box."""
    return shared(spot, box) / silhouette().sum()


def hides(spot: Point, foot: Point, wide: float, high: float) -> float:
    """The share of a thing, with its foot at `foot`, that a tower hides."""
    x, y = foot
    if y >= spot[1]:
        return 0
    return shared(spot, Box(x - wide / 2, y - high, x + wide / 2, y)) / (wide * high)


def behind(walker: Point, foot: Point, wide: float, high: float) -> float:
    """The share of a walker that a thing of this size hides.

    Things don't fill the corners of their box.
    """
    (x, y), (a, b), (body, head) = walker, foot, WALKER
    if y >= b:
        return 0
    across = min(x + body / 2, a + 0.4 * wide) - max(x - body / 2, a - 0.4 * wide)
    down = y - max(y - head, b - 0.9 * high)
    return max(0, across) * max(0, down) / (body * head)


def overlap(spot: Point, other: Point) -> float:
    """The share of one tower that the other covers."""
    shape = silhouette()
    across, down = (round(b - a) for a, b in zip(spot, other))
    if abs(across) >= shape.shape[1] or abs(down) >= shape.shape[0]:
        return 0

    def cut(dx: int, dy: int) -> numpy.ndarray:
        return shape[max(0, dy) : min(0, dy) or None, max(0, dx) : min(0, dx) or None]

    return (cut(across, down) * cut(-across, -down)).sum() / shape.sum()
