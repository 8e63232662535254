"""Figures in windows of the interface, where they are several times as large as on a field."""

from forge.core import sources
from forge.makers.figures.figure import Figure
from forge.makers.figures.portraits import moody_head

LARGE = "art/figures/large.json"  # place -> the figures shown there, and the clips that they play

DENSITY = 1.5  # pixels per unit of the screen, as in the pictures of rooms
CHEER = ["cheer", 60, 14]  # a clip that figures have only in windows


@sources.cached
def clips_in_windows() -> dict[str, set[str]]:
    """Returns skin -> the clips that it plays in windows of the interface, such as the shop.

    Skins that no window shows are left out.
    """
    clips_of_skins = {}
    for place in sources.data(LARGE).values():
        for skin in place["skins"].split():
            clips_of_skins.setdefault(skin, set()).update(place["clips"].split())
    return clips_of_skins


def figure(name: str, skin: str) -> Figure:
    """A figure with only the clips that it plays in windows of the interface, such as the shop.

    name: that of its file.
    """
    shown_figure, shown_clips = Figure(name), clips_in_windows()[skin]
    clips = {clip: takes for clip, takes in shown_figure.clips.items() if clip in shown_clips}
    if "cheer" in shown_clips:  # the head gets a second picture, which laughs
        # "|" separates the pictures of a part.
        heads = [*shown_figure.stacks["Head"], "|", *moody_head(shown_figure, "glad", loud=True)]
        shown_figure = Figure(name, variant={"Head": " ".join(heads)})
        shown_figure.variants = []  # the variants' heads have no laughing face
        clips["cheer"] = CHEER  # the clip that shows this picture
    shown_figure.clips = clips
    return shown_figure
