"""What the game reads of a battlefield, and of the things of a country.

The rules are no part of it: a change of them paints no field again.
"""

import json

from forge.core.jobs import Asset, Frames
from forge.makers.fields import decorations, exits, fringe
from forge.makers.fields.level import Level
from forge.makers.fields.painter import DENSITY, foreground, painted, picture
from forge.makers.fields.painting import Painting
from forge.makers.fields.ways import grid, road

QUALITY = 84  # of the pictures: half a megabyte each


def make_field(file: str):
    level = Level(file)
    art = painted(level)
    whole = picture(art)
    yield Asset(f"fields/{level.name}.jpg", whole.jpeg(QUALITY))
    if "backdrop" in level.about:
        yield Frames(level.name, "front", [foreground(art, whole)], DENSITY)
    yield Asset(f"fields/{level.name}.json", description(art).encode())


def description(art: Painting) -> str:
    """All that the game must know about a field."""
    level = art.level
    about = {
        "land": level.land,
        "roads": [road(line) for line in level.roads],
        "spots": level.spots,
        "marks": [exits.described(level, *each) for each in level.marks],
        "free": level.free,
        "decorations": [
            [decorations.skin(level.land, name), x, y, -size if mirrored else size, size]
            for name, x, y, size, mirrored in level.things("decorations")
        ],
        "grid": grid(art),
    }
    lines = (f'"{key}":{json.dumps(value, separators=(",", ":"))}' for key, value in about.items())
    return "{" + ",\n".join(lines) + "}\n"


def make_things(theme: str):
    for name in decorations.used(theme):
        pictures, content = decorations.baked(theme, name)
        for title, series in pictures.items():
            yield Frames(f"things-{theme}", title, series, decorations.DENSITY)
        yield Asset(f"figures/{decorations.skin(theme, name)}.figure", content)
    for name, side in (("left", -1), ("right", 1)):
        frame = fringe.picture(theme, side)
        yield Frames(f"fringe-{theme}", f"fringe/{theme}-{name}", [frame], fringe.DENSITY)
