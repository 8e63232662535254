"""The woods, rocks or stands that close a field on both sides of its picture.

Screens wider than 16:9 show more than the picture. There the game lays these over its edges, so
that whoever comes or goes does so beneath the trees.
"""

from forge.core import sources
from forge.drawing.dice import Dice
from forge.drawing.pictures import Box, Drawing, Picture
from forge.makers.fields import things
from forge.makers.fields.level import HEIGHT
from forge.makers.fields.painter import gradient
from forge.makers.fields.things import THEMES, look_up

WIDE = 220  # a screen of 21:9 shows 213 beside the picture
SHADE = 55  # how far their shadow reaches into it
DENSITY = 1.2  # pixels per unit
ROW = 26  # from one row of trees to the next


def picture(theme: str, side: int) -> Picture:
    """Its middle belongs on the picture's left edge (side -1) or right edge (1)."""
    about = sources.data(THEMES)[theme]
    dice = Dice(sum(map(ord, theme)) + side)
    svg = "".join(
        f'<g class="t{tone}" transform="translate({side * x:.0f} {y:.0f}) scale({size:.2f})">'
        f"{''.join(look_up(name).body)}</g>"
        for y, x, name, size, tone in sorted(standing(about, dice))
    )
    svg = shadow(about["light"]["corner"], side) + shade(side) + svg + shade(side, 0.45)
    drawing = Drawing(svg, things.style(about))
    return drawing.picture(Box(-WIDE, 0, WIDE, HEIGHT), DENSITY).trimmed()


def standing(about: dict, dice: Dice):
    """Rows without a gap: y, how far beyond the edge, name, size and tone of each thing."""
    for row in range(0, HEIGHT + 150, ROW):
        x = dice.between(-15, 15)
        while x < WIDE:
            name = dice.weighted(about.get("fringe", about["trees"]))
            size, tone = dice.between(0.95, 1.2), int(dice.between(0, len(about["tones"])))
            apart = look_up(name).width * 0.62
            yield row + dice.between(-8, 8), x + apart / 2, name, size, tone
            x += apart


def shadow(colour: str, side: int) -> str:
    """Full where units come and go, and fading over the field."""
    stops = (0, colour, 1), (WIDE / (WIDE + SHADE), colour, 0.95), (1, colour, 0)
    way = 'x2="1"' if side < 0 else 'x1="1" x2="0"'
    return f"<defs>{gradient('linear', 'shadow', *stops, more=way)}</defs>"


def shade(side: int, alpha: float = 1) -> str:
    left = -WIDE if side < 0 else -SHADE
    size = f'width="{WIDE + SHADE}" height="{HEIGHT}"'
    return f'<rect x="{left}" {size} fill="url(#shadow)" fill-opacity="{alpha}"/>'
