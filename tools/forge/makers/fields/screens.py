"""What the shapes of screen show of a field as a battle begins, and what lies over it there.

This repeats the game's ScreenGeometry, EnemysShowIcon::placeOf and showMark of GameScenario.cpp:
change them together.
"""

import math
from functools import cache
from typing import NamedTuple

from forge.drawing.curves import Point
from forge.drawing.pictures import Box
from forge.makers.fields import ways
from forge.makers.fields.level import HEIGHT, LEFT, WIDTH, Level

DISPLAY = {  # on the narrowest screen; wider ones take it outward
    "the counters": Box(0, 0, 411, 56),
    "the buttons": Box(816, 0, 1024, 86),
    "the heroes": Box(0, 668, 257, 768),
    "the cards": Box(764, 648, 1024, 768),
}
ICON = 45  # half the size of one that calls a wave


class Screen(NamedTuple):
    name: str
    beside: float  # what it shows on either side of the narrowest one
    safe: float  # what the display keeps from its edges

    @property
    def field(self) -> float:
        """How much of that is the field's picture."""
        return min(self.beside, -LEFT)

    @property
    def exits(self) -> float:
        """How far exits move outward: not into the shadow of the groves."""
        return self.field - (57 if self.beside > self.field else 0)

    def display(self) -> dict[str, Box]:
        out = self.beside - self.safe
        moved = {}
        for what, box in DISPLAY.items():
            far = -out if box.left == 0 else out
            moved[what] = Box(box.left + far, box.top, box.right + far, box.bottom)
        return moved

    def shows(self, x: float, y: float, wide: float, high: float) -> bool:
        """Is all of it in view, so far to each side of its middle?"""
        inside = -self.field + wide <= x <= WIDTH + self.field - wide
        return inside and high <= y <= HEIGHT - high


def screen(wide: int, high: int) -> Screen:
    beside = (HEIGHT * wide / high - WIDTH) / 2
    across = min(1.334, wide / high * HEIGHT / WIDTH)
    return Screen(f"{wide}:{high}", beside, math.ceil(math.floor(beside / 2.5) / across) * 0.6)


SCREENS = screen(4, 3), screen(16, 9), screen(20, 9), screen(21, 9)


@cache
def wave_icons(level: Level, on: Screen) -> list[Point]:
    """Where the game puts them."""
    left = 60 + on.safe - on.field

    def pulled_in(x: float, y: float) -> Point:
        x = min(max(x, left), WIDTH - left)
        top, low = (131, 165) if min(x, WIDTH - x) < left + 245 else (115, 50)
        return x, min(max(y, top), HEIGHT - low)

    def icon(road: list[Point]) -> Point:
        if 0 <= road[0][1] <= HEIGHT:
            x = road[0][0]
            return pulled_in(x if 0 <= x <= WIDTH else math.copysign(9999, x), road[0][1])
        return next(pulled_in(x, y) for x, y in road if pulled_in(x, y)[1] == y)

    return [icon(ways.road(line)) for line in level.roads]
