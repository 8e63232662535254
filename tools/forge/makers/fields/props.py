"""What scripts put up on the battlefields: on each place one of several things, by chance."""

from collections.abc import Iterator

from forge.core import sources
from forge.makers.effects import recipes
from forge.makers.fields.level import LEVELS, RULES, Level

PROPS = "data/props.json"  # the places of every script

Prop = tuple[str, float, float, float]  # its name, its place and its size


def props(level: Level) -> Iterator[Prop]:
    """Everything that may stand there."""
    for place in places(level):
        for effect in dict.fromkeys(place["things"]):
            recipe = recipes.recipe(recipes.files()[effect], effect)
            yield recipe.parts[0].split("/")[1], *place["place"], recipe.zoom


def places(level: Level) -> list[dict]:
    battles = sources.data(LEVELS.replace("*", RULES))["levels"]
    here = (about for name, about in battles.items() if about.get("field", name) == level.name)
    scripts = {script for about in here for script in about.get("Elements", [])}
    return [place for script in sorted(scripts) for place in sources.data(PROPS).get(script, [])]
