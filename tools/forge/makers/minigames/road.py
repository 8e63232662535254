"""The landscape through which the Chest Road leads.

It is painted like the world map, but twice as large.
"""

from collections.abc import Iterator

from forge.core import sources
from forge.drawing.curves import Point
from forge.drawing.pictures import Box, Picture
from forge.makers.map.maker import painted
from forge.makers.map.world import World

LAND = "art/minigames/road.json"
ROAD = "data/quests/chestRoad.json"
ZOOM = 2  # units of the game per unit of this landscape
DENSITY = 1.5
ROWS, COLUMNS = 8, 3  # tiles; the whole picture is too large for a texture


def tiles() -> Iterator[tuple[int, int, Picture]]:
    """Yields the tiles with their row and column, counted from 1."""
    land = sources.data(LAND)
    road = sources.data(ROAD)
    # width of the part on each side that only wide screens show
    aside = (land["size"][0] - road["size"]["x"] / ZOOM) / 2

    def on_land(x: float, y: float) -> Point:
        return x / ZOOM + aside, y / ZOOM

    chests = {
        chest["name"]: on_land(chest["position"]["x"], chest["position"]["y"])
        for chest in road["DAY_GAME_CHEST_DATA"]
    }
    line = [*land["begins"], *(on_land(x, y) for x, y in road["RoadLine"]), *land["ends"]]
    world = World(LAND, chests, routes=[line])
    drawing = painted(world)
    wide, high = land["size"][0] / COLUMNS, land["size"][1] / ROWS
    for row in range(ROWS):
        for column in range(COLUMNS):
            box = Box(column * wide, row * high, (column + 1) * wide, (row + 1) * high)
            yield row + 1, column + 1, drawing.picture(box, ZOOM * DENSITY)
