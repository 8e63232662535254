"""Makes what the game reads of a battlefield, and of the decorations of a theme.

This module must not import the rules, or every change of a rule would paint all fields again.
"""

import json

from forge.core.jobs import Asset, Frames
from forge.makers.fields import decorations, exits, groves
from forge.makers.fields.level import Level
from forge.makers.fields.painter import (
    DENSITY,
    FRAME,
    SIDES,
    drawing,
    foreground,
    overview,
    painted,
)
from forge.makers.fields.painting import Painting
from forge.makers.fields.ways import grid, road

QUALITY = 84  # jpeg quality; each picture takes half a megabyte


def make_field(file: str):
    level = Level(file)
    art, trees = painted(level), groves.groves(level)
    whole = drawing(art).picture(FRAME, DENSITY)
    yield Asset(f"fields/{level.name}.jpg", whole.jpeg(QUALITY))
    yield Asset(f"fields/{level.name}-small.jpg", overview(art).jpeg(QUALITY))
    if "backdrop" in level.about:
        yield Frames(level.name, "front", [foreground(art, whole)], DENSITY)
    wide = drawing(art, trees)
    for side, box in SIDES.items():
        beside = wide.picture(box, DENSITY)
        yield Asset(f"fields/{level.name}-{side}.jpg", beside.jpeg(QUALITY))
    hidden = list(groves.outlines(level, art.things + trees))
    yield Asset(f"fields/{level.name}.json", description(art, hidden).encode())


def description(art: Painting, hidden: list) -> str:
    """Everything that the game must know about a field, as JSON."""
    level = art.level
    about = {
        "roads": [road(line) for line in level.roads],
        "spots": level.spots,
        "marks": [exits.described(level, *each) for each in level.marks],
        "free": level.free,
        "decorations": [
            [decorations.skin(level.land, name), x, y, -size if mirrored else size, size]
            for name, x, y, size, mirrored in level.things("decorations")
        ],
        "groves": hidden,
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
