"""Figures in windows, where they are several times as large as on a field."""

from forge.core import sources
from forge.makers.figures.figure import Figure
from forge.makers.figures.portraits import moody_head

LARGE = "art/figures/large.json"  # place -> the figures shown there, and the clips that they play

DENSITY = 1.5  # pixels per unit of the screen, as in the pictures of rooms
CHEER = ["cheer", 60, 14]  # a clip that figures have only in windows


@sources.cached
def shown() -> dict[str, set[str]]:
    """skin -> the clips that windows play"""
    found = {}
    for place in sources.data(LARGE).values():
        for skin in place["skins"].split():
            found.setdefault(skin, set()).update(place["clips"].split())
    return found


def figure(name: str, skin: str) -> Figure:
    """A figure with only the clips that windows play, ready to be baked."""
    who, wanted = Figure(name), shown()[skin]
    clips = {clip: takes for clip, takes in who.clips.items() if clip in wanted}
    if "cheer" in wanted:
        heads = [*who.stacks["Head"], "|", *moody_head(who, "glad", loud=True)]
        who = Figure(name, {"Head": " ".join(heads)})
        who.variants = []  # the variants' heads have no laughing face
        clips["cheer"] = CHEER
    who.clips = clips
    return who
