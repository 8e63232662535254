"""What the shapes of screen show of a field as a battle begins, and what lies over it there.

This repeats the game's ScreenGeometry, RoadSigns.cpp, EnemysShowIcon::placeOf and exitOf of
GameScenario.cpp: change them together.
"""

import math
from functools import cache
from typing import NamedTuple

from forge.drawing.curves import Point
from forge.drawing.pictures import Box
from forge.makers.fields import ways
from forge.makers.fields.level import HEIGHT, LEFT, WIDTH, Level

DISPLAY = {  # on the narrowest screen, with three heroes and three cards; wider ones take it outward
    "the counters": Box(0, 0, 411, 56),
    "the buttons": Box(811, 0, 1024, 86),
    "the heroes": Box(0, 665, 257, 768),
    "the cards": Box(688, 660, 1024, 768),
}
PHONE = 1.45  # how much longer than 4:3 a screen is on which the buttons are larger
LARGER = 1.3
ICON = 45  # half the size of one that calls a wave
APART, FROM_SPOT = 96, 86  # from its middle to the next one's, and to a tower's place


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

    @property
    def phone(self) -> bool:
        return (WIDTH + 2 * self.beside) / WIDTH > PHONE

    def display(self) -> dict[str, Box]:
        out = self.beside - self.safe
        moved = {}
        for what, box in DISPLAY.items():
            far = -out if box.left == 0 else out
            if self.phone and what == "the buttons":
                box = Box(box.right - LARGER * (box.right - box.left), 0, box.right, LARGER * 86)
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
        corner = min(x, WIDTH - x) < left + 245
        top = 131 + 27 * on.phone if corner else 115
        low = 165 if corner or WIDTH - x < left + 325 else 50
        return x, min(max(y, top), HEIGHT - low)

    def icon(road: list[Point]) -> Point:
        if 0 <= road[0][1] <= HEIGHT:
            x = road[0][0]
            return pulled_in(x if 0 <= x <= WIDTH else math.copysign(9999, x), road[0][1])
        return next(pulled_in(x, y) for x, y in road if pulled_in(x, y)[1] == y)

    def apart(road: list[Point]) -> Point:
        """Those of one gate stand side by side."""
        x, y = entry = icon(road)
        if free(entry):
            return entry
        at_side = not 0 <= road[0][0] <= WIDTH
        for step in (1, -1, 2, -2, 3, -3):
            place = (x, y + step * APART) if at_side else (x + step * APART, y)
            built = any(math.dist((a, b - 24), place) < FROM_SPOT for a, b in level.spots)
            if not built and pulled_in(*place) == place and free(place):
                return place
        return entry

    def free(place: Point) -> bool:
        return all(math.dist(place, other) >= APART for other in icons)

    icons: list[Point] = []
    for line in level.roads:
        icons.append(apart(ways.road(line)))
    return icons
