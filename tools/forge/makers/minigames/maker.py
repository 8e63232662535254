"""The maker of the mini-games: the tank, the medals, the landscape of the Chest Road."""

from pathlib import Path

from forge.core import sheets
from forge.core.jobs import Asset, Frames, Job
from forge.drawing import contact
from forge.makers.minigames import medals, road, tank


def jobs():
    yield Job("minigames/tank", make_tank)
    yield Job("minigames/medals", make_medals)
    yield Job("minigames/road", make_road)


def make_tank():
    yield Frames(tank.SHEET, "Sprites/Tank", tank.frames(), tank.DENSITY)


def make_medals():
    for number, picture in enumerate(medals.pictures(), 1):
        yield Frames(medals.SHEET, f"awards/Award{number:04}", [picture], medals.DENSITY)


def make_road():
    for row, column, tile in road.tiles():
        yield Asset(f"minigames/road-{row}_{column}.jpg", tile.jpeg())


def preview(assets: Path, name: str):
    for sheet in tank.SHEET, medals.SHEET:
        if name in ("", sheet):
            yield f"minigames/{sheet}", contact.names_and_pictures(sheets.read(assets, sheet))
