"""The 104 pictures of the tank: a shot in each of eight directions, and how it unfolds."""

import math

from forge.core import sources
from forge.drawing.flat import FlatDrawings, Layer, layers_svg
from forge.drawing.pictures import Box, Drawing, Picture
from forge.drawing.shapes import circle, line
from forge.makers.interface import icons

PARTS = "art/minigames/tank.txt"
SHEET, DENSITY = "tank", 1.5
SIZE = Box(-100, -90, 100, 70)

DIRECTIONS, SHOT, UNFOLDING = 8, 11, 16
# the gun's length, and the share of it that is visible when it points at the player
GUN, SLANT = 52, 0.62
KETTLE = -26  # height at which the gun turns
REST = 157.5  # direction of the gun while the tank unfolds, in degrees: 0 is up, clockwise
RECOIL = 0, 0.34, 0.3, 0.24, 0.18, 0.13, 0.09, 0.05, 0.02, 0, 0


@sources.cached
def parts() -> FlatDrawings:
    return FlatDrawings([PARTS])


def frames() -> list[Picture]:
    shots = [
        picture(angle, frame=frame)
        for angle in (45 * ((2 - number) % DIRECTIONS) + 22.5 for number in range(DIRECTIONS))
        for frame in range(SHOT)
    ]
    return shots + [picture(REST, open=step / (UNFOLDING - 1)) for step in range(UNFOLDING)]


def picture(angle: float, frame: int = 0, open: float = 1) -> Picture:
    """open: 0 when the tank drives, 1 when it shoots."""
    out = part("tank-track", -36, 8) + part("tank-track", 36, 8)
    feet = max(0, open * 2 - 1)
    if feet:
        out += part("tank-foot", -52, 4 + 18 * feet) + part("tank-foot", 52, 4 + 18 * feet)
    out += part("tank-hull", 0, 0)
    rise = min(1, open * 1.6)
    if open < 0.15:
        return cut(out + part("tank-lid", 0, -18))
    kettle = part("tank-kettle", 0, KETTLE + 16 * (1 - rise), 0.7 + 0.3 * rise)
    gun = barrel(angle, max(0, open * 2.5 - 1.5) * (1 - RECOIL[frame]), 16 * (1 - rise))
    looks_away = math.cos(math.radians(angle)) > 0
    out += gun + kettle if looks_away else kettle + gun
    return cut(out + blast(angle, frame))


def cut(body: str) -> Picture:
    return Drawing(body, icons.style()).picture(SIZE, DENSITY).trimmed()


def part(name: str, x: float, y: float, size: float = 1) -> str:
    return layers_svg(parts().placed(name, [x, y, size], {}), shade_width=2.6, even_light=True)


def muzzle(angle: float, distance: float) -> tuple[float, float]:
    turn = math.radians(angle)
    return math.sin(turn) * distance, KETTLE - math.cos(turn) * distance * SLANT


def barrel(angle: float, out: float, down: float) -> str:
    if out <= 0:
        return ""
    (x, y), (u, v) = muzzle(angle, 12), muzzle(angle, 12 + (GUN - 12) * out)
    a, b = muzzle(angle, 6 + (GUN - 12) * out)
    layers = [
        Layer("slate!", line(13, x, y + down, u, v + down)),
        Layer("gold!", line(18, a, b + down, u, v + down)),
        Layer("ink~", circle(u, v + down, 5, 4)),
    ]
    return layers_svg(layers, shade_width=2.6, even_light=True)


def blast(angle: float, frame: int) -> str:
    """Fire for three pictures, then smoke that drifts away."""
    if 1 <= frame <= 3:
        return part("tank-flash", *muzzle(angle, GUN + 12), (0.8, 1.15, 0.6)[frame - 1])
    if 4 <= frame < SHOT - 1:
        x, y = muzzle(angle, GUN + 8 + 3 * frame)
        fade = 1 - (frame - 3) / (SHOT - 4)
        smoke = part("tank-smoke", x, y - 2 * frame, 0.5 + 0.08 * frame)
        return f'<g opacity="{fade:.2f}">{smoke}</g>'
    return ""
