"""The land through which the Chest Road leads, painted as the world map is, but twice as large."""

from collections.abc import Iterator

from forge.core import sources
from forge.drawing.pictures import Box, Picture
from forge.makers.map.maker import painted
from forge.makers.map.world import World

LAND = "art/minigames/road.json"
ROAD = "data/quests/chestRoad.json"
ZOOM = 2  # units of the game for one of the land
DENSITY = 1.5
PARTS = 4  # no texture is high enough for all of it


def pictures() -> Iterator[Picture]:
    """From the top."""
    land = sources.data(LAND)
    road = sources.data(ROAD)
    chests = {
        chest["name"]: (chest["position"]["x"] / ZOOM, chest["position"]["y"] / ZOOM)
        for chest in road["DAY_GAME_CHEST_DATA"]
    }
    line = [(x / ZOOM, y / ZOOM) for x, y in road["RoadLine"]]
    world = World(LAND, chests, routes=[line])
    drawing = painted(world)
    wide, high = land["size"]
    part = high / PARTS
    for number in range(PARTS):
        yield drawing.picture(Box(0, number * part, wide, (number + 1) * part), ZOOM * DENSITY)
