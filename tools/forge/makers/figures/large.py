"""Figures that stand in windows, several times as large as on a field."""

from forge.core import sources
from forge.makers.figures.figure import Figure
from forge.makers.figures.portraits import moody_head

LARGE = "art/figures/large.json"  # where -> who is shown there, and the clips that are played

DENSITY = 1.5  # pixels per unit of the screen, as rooms have
CHEER = ["cheer", 60, 14]  # nobody does that on a field


@sources.once
def shown() -> dict[str, set[str]]:
    """Skin -> its clips."""
    found = {}
    for place in sources.data(LARGE).values():
        for skin in place["skins"].split():
            found.setdefault(skin, set()).update(place["clips"].split())
    return found


def figure(name: str, skin: str) -> Figure:
    """The figure with what it does there, ready to be baked."""
    who, wanted = Figure(name), shown()[skin]
    clips = {clip: takes for clip, takes in who.clips.items() if clip in wanted}
    if "cheer" in wanted:
        heads = [*who.stacks["Head"], "|", *moody_head(who, "glad", loud=True)]
        who = Figure(name, {"Head": " ".join(heads)})
        who.variants = []  # their heads don't laugh
        clips["cheer"] = CHEER
    who.clips = clips
    return who
