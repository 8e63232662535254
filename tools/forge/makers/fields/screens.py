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
PAINTED_WIDTH = 1.334  # of a field's picture, relative to what the narrowest screen shows
SHARE_HIDDEN_IN_CORNER = 0.6  # of the distance from rounded corners that buttons must keep
ICON = 45  # half the size of an icon that calls a wave
# least distances from the middle of such an icon
ICON_TO_ICON, ICON_TO_SPOT, ICON_TO_HEROES = 112, 86, 47
ICON_TO_ROAD = 45  # greatest distance from an icon to the middle of its road
FURTHER_IN = 40  # number of points along its road among which an icon looks for a free place


class Screen(NamedTuple):
    name: str
    beside: float  # units that it shows on each side of what the narrowest screen shows
    margin: float  # distance that the display keeps from the screen's edges

    @property
    def field_beside(self) -> float:
        """The part of `beside` that the field's picture fills."""
        return min(self.beside, -LEFT)

    @property
    def exit_indent(self) -> float:
        """How far exits move outward. They stay out of the groves' shadow."""
        return self.field_beside - (57 if self.beside > self.field_beside else 0)

    @property
    def is_phone(self) -> bool:
        return (WIDTH + 2 * self.beside) / WIDTH > PHONE

    @property
    def is_small(self) -> bool:
        """True if counters and buttons are small: the screen shows nothing beside the field."""
        return self.beside < 10

    @property
    def button_size(self) -> float:
        """The size of the buttons, as a factor."""
        return SMALLER if self.is_small else LARGER if self.is_phone else 1

    @property
    def heroes(self) -> Box:
        """The row of heroes, measured from the edge of the display."""
        return Box(0, 38, 223, 113) if self.is_small else Box(0, 80, 291, 174)

    def display(self) -> dict[str, Box]:
        """The boxes that the display covers, in units of the field, with three heroes and three
        cards.

        On wide screens they move outwards with the screen's edges.
        """
        outwards = self.beside - self.margin
        counter_size = SMALLER if self.is_small else 1
        boxes = {
            "the counters": Box(0, 0, 411 * counter_size, 56 * counter_size),
            "the buttons": Box(WIDTH - 213 * self.button_size, 0, WIDTH, 86 * self.button_size),
            "the cards": CARDS,
            "the heroes": self.heroes,
        }
        moved_boxes = {}
        for name, box in boxes.items():
            shift = -outwards if box.left == 0 else outwards  # the others are at the right edge
            moved_boxes[name] = Box(box.left + shift, box.top, box.right + shift, box.bottom)
        return moved_boxes

    def shows(self, x: float, y: float, half_width: float, half_height: float) -> bool:
        """True if a thing with its middle at x, y is completely visible."""
        is_inside = -self.field_beside + half_width <= x <= WIDTH + self.field_beside - half_width
        return is_inside and half_height <= y <= HEIGHT - half_height


def screen(width: int, height: int) -> Screen:
    """The screen with this ratio of width to height, such as 16, 9."""
    beside = (HEIGHT * width / height - WIDTH) / 2
    # A wide screen has rounded corners, from which the display keeps some distance. It is computed
    # in the same steps as in the game's ScreenGeometry.
    rounded_corner = math.floor(beside / 2.5)
    # how much of the field's width is visible, relative to the narrowest screen
    field_width = min(PAINTED_WIDTH, width / height * HEIGHT / WIDTH)
    margin = math.ceil(rounded_corner / field_width) * SHARE_HIDDEN_IN_CORNER
    return Screen(f"{width}:{height}", beside, margin)


SCREENS = screen(4, 3), screen(23, 16), screen(16, 9), screen(20, 9), screen(21, 9)


def nearest_in_view(screen: Screen, x: float, y: float) -> Point:
    """The place nearest to x, y where an icon is clear of the display and of the screen's edges."""
    # between these two edges lies the display
    left_edge = screen.margin - screen.field_beside
    right_edge = WIDTH - left_edge
    x = min(max(x, left_edge + 60), right_edge - 60)  # 60: half an icon and a gap
    top = 115  # below the counters
    if x - left_edge < screen.heroes.right + ICON_TO_HEROES:
        top = screen.heroes.bottom + ICON_TO_HEROES
    elif right_edge - x < 305:  # below the buttons and the bar under them
        top = max(top, 45 + 102 * screen.button_size)
    room_below = 165 if right_edge - x < 385 else 50  # the cards are in the lower right corner
    return x, min(max(y, top), HEIGHT - room_below)


def tower_centre(spot: Point) -> Point:
    """The middle of the tower that stands on a spot."""
    return spot[0], spot[1] - 24


@cache
def wave_icons(level: Level, screen: Screen) -> list[Point]:
    """Where the game puts the icons that call a wave, one for each road.

    An icon is at the first point of its road that is in view and not too near to a tower's place.
    If another icon is already there, it moves further along its road.
    """

    def is_free(place: Point) -> bool:
        return all(math.dist(place, other) >= ICON_TO_ICON for other in icons)

    def is_near_spot(place: Point) -> bool:
        return any(math.dist(tower_centre(spot), place) < ICON_TO_SPOT for spot in level.spots)

    def first_choice(road: list[Point]) -> Point:  # the icon's place, unless another icon is there
        first = next(i for i, (_, y) in enumerate(road) if 0 <= y <= HEIGHT)
        # If a road begins above or below the picture, its icon must lie on it.
        enters_from_side = first == 0
        farthest_off_road = ICON_TO_ROAD if enters_from_side else 1
        for point in road[first : first + FURTHER_IN]:
            place = nearest_in_view(screen, *point)
            distance = min(math.dist(place, road_point) for road_point in road)
            if distance < farthest_off_road and not is_near_spot(place):
                return place
        return nearest_in_view(screen, *road[0])

    def further_along(road: list[Point], place: Point) -> Point:  # the next free place
        first = min(range(len(road)), key=lambda i: math.dist(road[i], place))
        for point in road[first : first + FURTHER_IN]:
            is_in_view = nearest_in_view(screen, *point) == point
            if is_free(point) and not is_near_spot(point) and is_in_view:
                return point
        return place

    icons: list[Point] = []
    for line in level.roads:
        road = road_on_screen(ways.road_for_game(line), screen)
        place = first_choice(road)
        icons.append(place if is_free(place) else further_along(road, place))
    return icons


def road_on_screen(road: list[Point], screen: Screen) -> list[Point]:
    """The road as the game moves it on this screen: its first two points lie just outside.

    Roads that enter from above or below stay the same.
    """
    x, y = road[0]
    if 0 <= x <= WIDTH:
        return road
    outside = (-screen.field_beside - 30 if x < 0 else WIDTH + screen.field_beside + 30), y
    return [outside] * 2 + road[2:]
