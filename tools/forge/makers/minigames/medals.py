"""The medals: twenty families of ten classes each.

A class is a metal, with or without a wreath of rays.
"""

from collections.abc import Iterator

from forge.core import sources
from forge.drawing.flat import Layer, layers_svg
from forge.drawing.pictures import Box, Drawing, Picture
from forge.drawing.shapes import circle, join, poly, star
from forge.makers.interface import icons

MEDALS = "art/minigames/medals.json"
SHEET, DENSITY = "awards", 2
SIZE = Box(-44, -48, 44, 48)


def pictures() -> Iterator[Picture]:
    """All medals in the order in which the game numbers them."""
    kinds = sources.data(MEDALS)
    for family in kinds["families"]:
        for metal in kinds["metals"]:
            for has_rays in False, True:
                body = medal(family, metal, has_rays)
                yield Drawing(body, icons.style()).picture(SIZE, DENSITY).trimmed()


def medal(family: dict, metal: str, has_rays: bool) -> str:
    """A medal as svg: an icon on a round plate, with a metal rim and the ends of a ribbon.

    family: the colours of "plate" and "ribbon", and the "icon".
    """
    ribbon = join(
        poly(-26, 8, -6, 14, -14, 44, -21, 36, -31, 40),
        poly(26, 8, 6, 14, 14, 44, 21, 36, 31, 40),
    )
    rim = star(16, outer=39, inner=32, x=0, y=-8, radius=2) if has_rays else circle(0, -8, 34)
    layers = [
        Layer(f"{family['ribbon']}!", ribbon),
        Layer(f"{metal}!", rim),
        Layer(family["plate"], circle(0, -8, 26)),
    ]
    icon = f'<g transform="translate(0 -8) scale(0.68)">{icons.svg(family["icon"])}</g>'
    return layers_svg(layers, shade_width=2.6, even_light=True) + icon
