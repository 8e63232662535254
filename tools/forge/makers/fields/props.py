"""Things that scripts put on the battlefields: at each place one of several, chosen at random."""

from collections.abc import Iterator

from forge.core import sources
from forge.makers.effects import recipes
from forge.makers.fields.level import LEVELS, RULES, Level

PROPS = "data/props.json"  # script -> the places where it puts things

Prop = tuple[str, float, float, float]  # name, x, y, size


def props(level: Level) -> Iterator[Prop]:
    """Yields every thing that a script may put on this level's field.

    The game shows such a thing as an effect, whose recipe names the thing, such as "jungle/palm",
    and its size.
    """
    for place in places(level):
        for effect in dict.fromkeys(place["things"]):  # each only once
            recipe = recipes.recipe(recipes.files()[effect], effect)
            thing = recipe.parts[0].split("/")[1]  # "palm" of "jungle/palm"
            yield thing, *place["place"], recipe.zoom


def places(level: Level) -> list[dict]:
    """The places where scripts put things on this level's field, as data/props.json contains them.

    Several battles may take place on the field, each with scripts of its own.
    """
    rules_file = LEVELS.replace("*", RULES)  # with the scripts of every battle
    battles = sources.data(rules_file)["levels"]
    battles_here = [
        battle for name, battle in battles.items() if battle.get("field", name) == level.name
    ]
    scripts = {script for battle in battles_here for script in battle.get("Elements", [])}
    return [place for script in sorted(scripts) for place in sources.data(PROPS).get(script, [])]
