"""What screens of different shapes show of a field when a battle begins, and what the display
covers there.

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

CARDS = Box(688, 660, 1024, 768)  # three cards, on the narrowest screen
PHONE = 1.45  # screens that are longer than 4:3 by more than this factor get larger buttons
LARGER, SMALLER = 1.3, 0.5
ICON = 45  # half the size of an icon that calls a wave
APART = 112  # least distance between the middles of two such icons,
FROM_SPOT, FROM_HEROES = 86, 47  # and from an icon to a tower's place, and to the row of heroes
ROADSIDE = 45  # greatest distance from an icon to the middle of its road
FURTHER_IN = 40  # number of points along its road among which an icon looks for a free place


class Screen(NamedTuple):
    name: str
    beside: float  # units that it shows on each side of what the narrowest screen shows
    safe: float  # distance that the display keeps from the screen's edges

    @property
    def field(self) -> float:
        """The part of `beside` that the field's picture fills."""
        return min(self.beside, -LEFT)

    @property
    def exits(self) -> float:
        """How far exits move outward. They stay out of the groves' shadow."""
        return self.field - (57 if self.beside > self.field else 0)

    @property
    def phone(self) -> bool:
        return (WIDTH + 2 * self.beside) / WIDTH > PHONE

    @property
    def small(self) -> bool:
        """True if counters and buttons are small: the screen shows nothing beside the field."""
        return self.beside < 10

    @property
    def buttons(self) -> float:
        """The size of the buttons, as a factor."""
        return SMALLER if self.small else LARGER if self.phone else 1

    @property
    def heroes(self) -> Box:
        """The row of heroes, measured from the edge of the display."""
        return Box(0, 38, 223, 113) if self.small else Box(0, 80, 291, 174)

    def display(self) -> dict[str, Box]:
        """The boxes that the display covers, with three heroes and three cards.

        On wide screens they move outward.
        """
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
        """True if a thing is completely visible. wide and high are half its size."""
        inside = -self.field + wide <= x <= WIDTH + self.field - wide
        return inside and high <= y <= HEIGHT - high


def screen(wide: int, high: int) -> Screen:
    beside = (HEIGHT * wide / high - WIDTH) / 2
    across = min(1.334, wide / high * HEIGHT / WIDTH)
    return Screen(f"{wide}:{high}", beside, math.ceil(math.floor(beside / 2.5) / across) * 0.6)


SCREENS = screen(4, 3), screen(23, 16), screen(16, 9), screen(20, 9), screen(21, 9)


def pulled_in(on: Screen, x: float, y: float) -> Point:
    """The nearest place that is clear of the display and of the screen's edges."""
    edge = on.safe - on.field
    x = min(max(x, edge + 60), WIDTH - edge - 60)
    from_right = WIDTH - edge - x
    top = 115
    if x - edge < on.heroes.right + FROM_HEROES:
        top = on.heroes.bottom + FROM_HEROES
    elif from_right < 305:
        top = max(top, 45 + 102 * on.buttons)  # below the buttons there is a bar
    low = 165 if from_right < 385 else 50
    return x, min(max(y, top), HEIGHT - low)


@cache
def wave_icons(level: Level, on: Screen) -> list[Point]:
    """Where the game puts the icons that call a wave.

    If an icon's place is taken, it moves along its road into the field until it finds a free one.
    """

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
    """The road, beginning just outside of the screen."""
    x, y = road[0]
    if 0 <= x <= WIDTH:
        return road
    return [(-on.field - 30 if x < 0 else WIDTH + on.field + 30, y)] * 2 + road[2:]
