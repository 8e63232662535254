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
    """Draws the landscape, and yields its tiles with their row and column, counted from 1."""
    land = sources.data(LAND)
    road = sources.data(ROAD)  # the points and chests of the road, as the game knows them
    width, height = land["size"]
    # the landscape is wider than the game's road, on each side by what only wide screens show
    margin = (width - road["size"]["x"] / ZOOM) / 2

    # converts the game's coordinates, which have ZOOM units for each unit of the landscape
    def on_land(x: float, y: float) -> Point:
        return x / ZOOM + margin, y / ZOOM

    chests = {
        chest["name"]: on_land(chest["position"]["x"], chest["position"]["y"])
        for chest in road["DAY_GAME_CHEST_DATA"]
    }
    # outside of the game's road, the way goes on to the edges of the landscape
    route = [*land["begins"], *(on_land(x, y) for x, y in road["RoadLine"]), *land["ends"]]
    drawing = painted(World(LAND, chests, routes=[route]))
    tile_width, tile_height = width / COLUMNS, height / ROWS
    for row in range(ROWS):
        for column in range(COLUMNS):
            left, top = column * tile_width, row * tile_height
            box = Box(left, top, (column + 1) * tile_width, (row + 1) * tile_height)
            yield row + 1, column + 1, drawing.picture(box, ZOOM * DENSITY)
