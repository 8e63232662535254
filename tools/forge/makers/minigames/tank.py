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

DIRECTIONS, SHOT_FRAMES, UNFOLDING_FRAMES = 8, 11, 16
GUN_LENGTH = 52
FORESHORTENING = 0.62  # share of a length that is visible when it points at the player
KETTLE_Y = -26  # where the gun turns: the middle of the kettle in which it stands
REST_ANGLE = 157.5  # of the gun while the tank unfolds
RECOIL = (
    0,
    0.34,
    0.3,
    0.24,
    0.18,
    0.13,
    0.09,
    0.05,
    0.02,
    0,
    0,
)  # frame -> share of the gun's length


@sources.cached
def parts() -> FlatDrawings:
    return FlatDrawings([PARTS])


def frames() -> list[Picture]:
    """A shot in each direction, then how the tank unfolds."""
    # the order that the game expects: first 112.5 degrees, then always 45 less
    angles = [45 * ((2 - direction) % DIRECTIONS) + 22.5 for direction in range(DIRECTIONS)]
    shots = [picture(angle, frame) for angle in angles for frame in range(SHOT_FRAMES)]
    last = UNFOLDING_FRAMES - 1
    return shots + [picture(REST_ANGLE, unfolded=i / last) for i in range(UNFOLDING_FRAMES)]


def picture(gun_angle: float, shot_frame: int = 0, unfolded: float = 1) -> Picture:
    """Draws the tank.

    gun_angle: degrees; 0 is away from the player, 90 is right. unfolded: from 0 while the tank
    drives to 1 when it can shoot. First the kettle, which is its turret, rises; then the feet go
    down, and the gun comes out.
    """
    svg = part("tank-track", -36, 8) + part("tank-track", 36, 8)
    feet_share = max(0, unfolded * 2 - 1)  # how far the feet are down
    if feet_share:
        feet_y = 4 + 18 * feet_share
        svg += part("tank-foot", -52, feet_y) + part("tank-foot", 52, feet_y)
    svg += part("tank-hull", 0, 0)
    if unfolded < 0.15:  # the kettle is still under its lid
        return finished(svg + part("tank-lid", 0, -18))
    kettle_share = min(1, unfolded * 1.6)  # how far the kettle has risen
    lower = 16 * (1 - kettle_share)  # units by which it is below its last place
    kettle = part("tank-kettle", 0, KETTLE_Y + lower, size=0.7 + 0.3 * kettle_share)
    gun_share = max(0, unfolded * 2.5 - 1.5) * (1 - RECOIL[shot_frame])  # how far the gun is out
    gun = barrel(gun_angle, gun_share, lower)
    points_away = math.cos(math.radians(gun_angle)) > 0
    svg += gun + kettle if points_away else kettle + gun
    return finished(svg + blast(gun_angle, shot_frame))


def finished(svg: str) -> Picture:
    return Drawing(svg, icons.style()).picture(SIZE, DENSITY).trimmed()


def part(name: str, x: float, y: float, size: float = 1) -> str:
    """A drawing from tank.txt as svg, with its 0,0 at x, y."""
    return layers_svg(parts().placed(name, [x, y, size], {}), shade_width=2.6, even_light=True)


def point_on_gun(angle: float, distance: float) -> tuple[float, float]:
    """The point of the gun that lies this far from the kettle's middle, around which it turns.

    The tank is seen from above at a slant, so a gun that points up or down looks shorter. angle:
    degrees; 0 is away from the player, 90 is right.
    """
    radians = math.radians(angle)
    x = math.sin(radians) * distance
    return x, KETTLE_Y - math.cos(radians) * distance * FORESHORTENING


def barrel(angle: float, gun_share: float, lower: float) -> str:
    """The gun's barrel with a golden ring at its end, as svg.

    gun_share: how much of it is out. lower: units by which it is below its last place.
    """
    if gun_share <= 0:
        return ""
    length = (GUN_LENGTH - 12) * gun_share  # outside of the kettle, whose radius is 12
    start_x, start_y = point_on_gun(angle, 12)
    ring_x, ring_y = point_on_gun(angle, 6 + length)  # the ring covers the last 6 units
    end_x, end_y = point_on_gun(angle, 12 + length)
    layers = [
        # lines that are 13 and 18 units wide
        Layer("slate!", line(13, start_x, start_y + lower, end_x, end_y + lower)),
        Layer("gold!", line(18, ring_x, ring_y + lower, end_x, end_y + lower)),
        Layer("ink~", circle(end_x, end_y + lower, 5, 4)),  # the hole
    ]
    return layers_svg(layers, shade_width=2.6, even_light=True)


def blast(angle: float, shot_frame: int) -> str:
    """Fire for three pictures, then smoke that drifts away, as svg."""
    if 1 <= shot_frame <= 3:
        fire_size = (0.8, 1.15, 0.6)[shot_frame - 1]
        return part("tank-flash", *point_on_gun(angle, GUN_LENGTH + 12), fire_size)
    if 4 <= shot_frame < SHOT_FRAMES - 1:
        x, y = point_on_gun(angle, GUN_LENGTH + 8 + 3 * shot_frame)
        opacity = 1 - (shot_frame - 3) / (SHOT_FRAMES - 4)
        smoke = part("tank-smoke", x, y - 2 * shot_frame, size=0.5 + 0.08 * shot_frame)
        return f'<g opacity="{opacity:.2f}">{smoke}</g>'
    return ""
