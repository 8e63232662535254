"""Things that scripts put on the battlefields: at each place one of several, chosen at random."""

from collections.abc import Iterator

from forge.core import sources
from forge.makers.effects import recipes
from forge.makers.fields.level import LEVELS, RULES, Level

PROPS = "data/props.json"  # script -> the places where it puts things

Prop = tuple[str, float, float, float]  # name, x, y, size


def props(level: Level) -> Iterator[Prop]:
    """Every thing that may appear on this level's field."""
    for place in places(level):
        for effect in dict.fromkeys(place["things"]):
            recipe = recipes.recipe(recipes.files()[effect], effect)
            yield recipe.parts[0].split("/")[1], *place["place"], recipe.zoom


def places(level: Level) -> list[dict]:
    battles = sources.data(LEVELS.replace("*", RULES))["levels"]
    here = (about for name, about in battles.items() if about.get("field", name) == level.name)
    scripts = {script for about in here for script in about.get("Elements", [])}
    return [place for script in sorted(scripts) for place in sources.data(PROPS).get(script, [])]
