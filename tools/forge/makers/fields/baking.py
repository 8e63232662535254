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
from forge.makers.fields.ways import road_for_game, walk_grid

QUALITY = 84  # jpeg quality; each picture takes half a megabyte


def make_field(file: str):
    """Makes the assets of a field from its level file.

    These are its picture, a small one for windows, the pictures of the areas to its left and right,
    which only wide screens show, and its data.
    """
    level = Level(file)
    art, trees = painted(level), groves.groves(level)
    picture = drawing(art).picture(FRAME, DENSITY)
    yield Asset(f"fields/{level.name}.jpg", picture.jpeg(QUALITY))
    yield Asset(f"fields/{level.name}-small.jpg", overview(art).jpeg(QUALITY))
    if "backdrop" in level.data:  # giants rise between the picture and this foreground
        yield Frames(level.name, "front", [foreground(art, picture)], DENSITY)
    with_groves = drawing(art, trees)
    for side, box in SIDES.items():
        side_picture = with_groves.picture(box, DENSITY)
        yield Asset(f"fields/{level.name}-{side}.jpg", side_picture.jpeg(QUALITY))
    grove_outlines = list(groves.outlines(level, art.things + trees))
    yield Asset(f"fields/{level.name}.json", field_data(art, grove_outlines).encode())


def field_data(art: Painting, grove_outlines: list) -> str:
    """Everything that the game must know about a field, as JSON. docs/assets.md describes it."""
    level = art.level
    data = {
        "roads": [road_for_game(line) for line in level.roads],
        "spots": level.spots,
        "marks": [exits.mark_data(level, *mark) for mark in level.marks],
        "free": level.free,
        "decorations": [
            # the last two: its scale in width, which is negative if it is mirrored, and in height
            [decorations.skin(level.theme_name, name), x, y, -size if mirrored else size, size]
            for name, x, y, size, mirrored in level.things("decorations")
        ],
        "groves": grove_outlines,
        "grid": walk_grid(art),
    }
    lines = (f'"{key}":{json.dumps(value, separators=(",", ":"))}' for key, value in data.items())
    return "{" + ",\n".join(lines) + "}\n"


def make_things(theme: str):
    """Makes the decorations of a theme: their pictures and figure files."""
    for name in decorations.used_decorations(theme):
        pictures, figure_file = decorations.figure(theme, name)
        for title, series in pictures.items():
            yield Frames(f"things-{theme}", title, series, decorations.DENSITY)
        yield Asset(f"figures/{decorations.skin(theme, name)}.figure", figure_file)
