"""Shows finished cards as the player sees them: large, and as small as in the player's hand."""

import math
from pathlib import Path

import cairo
from PIL import Image

from forge.core import sheets, sources
from forge.drawing.contact import Canvas, paint_picture
from forge.drawing.pictures import Picture
from forge.makers.cards.frames import DENSITY, rarities

COLUMNS = 12
WIDTH, HEIGHT = 290, 280  # of the area for one card in both sizes
LARGE, SMALL = (98, 140, 1), (240, 140, 0.5)  # x and y of a card's middle in this area, its scale
INK, LIGHT = (0.16, 0.1, 0.07), (1, 0.96, 0.86)


def overview(assets: Path, cards: list[tuple[str, str]]) -> Image.Image:
    """Shows cards, each given by its kind and its name, side by side."""
    pictures = sheets.read(assets, "card-frames")
    for kind in {kind for kind, _ in cards}:
        pictures |= sheets.read(assets, f"cards-{kind}")
    columns = min(COLUMNS, len(cards))
    canvas = Canvas(WIDTH * columns, HEIGHT * math.ceil(len(cards) / columns), "#241630")
    for number, (kind, name) in enumerate(cards):
        left, top = WIDTH * (number % columns), HEIGHT * (number // columns)
        for x, y, scale in LARGE, SMALL:
            canvas.context.save()
            canvas.context.translate(left + x, top + y)
            canvas.context.scale(scale, scale)
            draw_card(canvas.context, pictures, kind, name)
            canvas.context.restore()
        canvas.write(left + 60, top + HEIGHT - 4, name)
    return canvas.image()


def draw_card(context: cairo.Context, pictures: dict[str, list[Picture]], kind: str, name: str):
    """Draws a card with its middle at 0,0, from the layers that docs/assets.md lists.

    pictures: those of the cards' sheets, by name.
    """

    def layer(picture: str, x: float = 0, y: float = 0):  # draws a picture with its middle at x, y
        context.save()
        context.translate(x, y)
        context.scale(1 / DENSITY, 1 / DENSITY)
        paint_picture(context, pictures[f"cards/{picture}"][0])
        context.restore()

    layer(f"{kind}/{name}")
    if kind == "thing":
        layer("back/thing")
        layer("counter/thing", 0, 94)
        write_number(context, "25", 0, 104)
        return
    card = sources.data(f"data/cards/{kind}.json")["cards"][name]
    rarity = rarities()[card["rarity"] - 1]
    layer(f"back/{rarity}")
    if "unitType" in card:
        layer(f"counter/{card['unitType']}", -60, 90)
    if rarity != "UNIQUE":  # unique cards don't show their level
        layer(f"counter/{rarity}", 60, 90)
        write_number(context, "1", 60, 100)


def write_number(context: cairo.Context, number: str, x: float, y: float):
    """Writes a card's level or amount, light with a dark outline.

    The middle of its base line is at x, y.
    """
    context.select_font_face("Andika", cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD)
    context.set_font_size(29)
    context.move_to(x - context.text_extents(number).x_advance / 2, y)
    context.text_path(number)
    context.set_line_join(cairo.LINE_JOIN_ROUND)
    context.set_line_width(4)
    context.set_source_rgb(*INK)
    context.stroke_preserve()
    context.set_source_rgb(*LIGHT)
    context.fill()
