"""What the shapes of screen show of a field as a battle begins, and what lies over it there.

This repeats the game's ScreenGeometry, HeroRow.h, RoadSigns.cpp, EnemysShowIcon::placeOf and exitOf
of GameScenario.cpp: change them together.
"""

import math
from functools import cache
from typing import NamedTuple

from forge.drawing.curves import Point
from forge.drawing.pictures import Box
from forge.makers.fields import ways
from forge.makers.fields.level import HEIGHT, LEFT, WIDTH, Level

CARDS = Box(688, 660, 1024, 768)  # three of them, on the narrowest screen
PHONE = 1.45  # how much longer than 4:3 a screen is on which the buttons are larger
LARGER, SMALLER = 1.3, 0.5
ICON = 45  # half the size of one that calls a wave
APART = 112  # from its middle to the next one's,
FROM_SPOT, FROM_HEROES = 86, 47  # to a tower's place, and to the heroes' row
ROADSIDE = 45  # from its road's middle
FURTHER_IN = 40  # points of its road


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

    @property
    def small(self) -> bool:
        """Are counters and buttons drawn small, since nothing but the field is in view?"""
        return self.beside < 10

    @property
    def buttons(self) -> float:
        """How large they are."""
        return SMALLER if self.small else LARGER if self.phone else 1

    @property
    def heroes(self) -> Box:
        """Their row, from the edge that the display keeps."""
        return Box(0, 38, 223, 113) if self.small else Box(0, 80, 291, 174)

    def display(self) -> dict[str, Box]:
        """With three heroes and three cards. Wide screens take it outward."""
        out = self.beside - self.safe
        counters = SMALLER if self.small else 1
        shown = {
            "the counters": Box(0, 0, 411 * counters, 56 * counters),
            "the buttons": Box(WIDTH - 213 * self.buttons, 0, WIDTH, 86 * self.buttons),
            "the cards": CARDS,
            "the heroes": self.heroes,
        }
        moved = {}
        for what, box in shown.items():
            shift = -out if box.left == 0 else out
            moved[what] = Box(box.left + shift, box.top, box.right + shift, box.bottom)
        return moved

    def shows(self, x: float, y: float, wide: float, high: float) -> bool:
        """Is all of it in view, so far to each side of its middle?"""
        inside = -self.field + wide <= x <= WIDTH + self.field - wide
        return inside and high <= y <= HEIGHT - high


def screen(wide: int, high: int) -> Screen:
    beside = (HEIGHT * wide / high - WIDTH) / 2
    across = min(1.334, wide / high * HEIGHT / WIDTH)
    return Screen(f"{wide}:{high}", beside, math.ceil(math.floor(beside / 2.5) / across) * 0.6)


SCREENS = screen(4, 3), screen(23, 16), screen(16, 9), screen(20, 9), screen(21, 9)


def pulled_in(on: Screen, x: float, y: float) -> Point:
    """Clear of the display, and of the edges."""
    edge = on.safe - on.field
    x = min(max(x, edge + 60), WIDTH - edge - 60)
    from_right = WIDTH - edge - x
    top = 115
    if x - edge < on.heroes.right + FROM_HEROES:
        top = on.heroes.bottom + FROM_HEROES
    elif from_right < 305:
        top = max(top, 45 + 102 * on.buttons)  # with the bar below them
    low = 165 if from_right < 385 else 50
    return x, min(max(y, top), HEIGHT - low)


@cache
def wave_icons(level: Level, on: Screen) -> list[Point]:
    """Where the game puts them: further in on their roads until they are free."""

    def apart(place: Point) -> bool:
        return all(math.dist(place, other) >= APART for other in icons)

    def built(place: Point) -> bool:
        return any(math.dist((x, y - 24), place) < FROM_SPOT for x, y in level.spots)

    def entry(road: list[Point]) -> Point:
        first = next(i for i, (_, y) in enumerate(road) if 0 <= y <= HEIGHT)
        beside = 1 if first else ROADSIDE
        for point in road[first : first + FURTHER_IN]:
            place = pulled_in(on, *point)
            if min(math.dist(place, other) for other in road) < beside and not built(place):
                return place
        return pulled_in(on, *road[0])

    def further(road: list[Point], place: Point):
        first = min(range(len(road)), key=lambda i: math.dist(road[i], place))
        for point in road[first : first + FURTHER_IN]:
            if apart(point) and not built(point) and pulled_in(on, *point) == point:
                return point
        return place

    icons: list[Point] = []
    for line in level.roads:
        road = on_screen(ways.road(line), on)
        place = entry(road)
        icons.append(place if apart(place) else further(road, place))
    return icons


def on_screen(road: list[Point], on: Screen) -> list[Point]:
    """It begins just out of sight."""
    x, y = road[0]
    if 0 <= x <= WIDTH:
        return road
    return [(-on.field - 30 if x < 0 else WIDTH + on.field + 30, y)] * 2 + road[2:]
