"""Landmarks: what a script adds to a field, and players recognise: things, figures, effects."""

from forge.makers.effects import layers, recipes
from forge.makers.effects.brush import lights
from forge.makers.fields.level import Level
from forge.makers.fields.painting import Standing
from forge.makers.fields.things import look_up
from forge.makers.figures import bodies
from forge.makers.figures.figure import UNIT, Figure


def landmarks(level: Level) -> list[Standing]:
    """The level's landmarks, for its small picture, the only one that shows them."""
    return [landmark(*values) for values in level.things("landmarks")]


def landmark(name: str, x: float, y: float, size: float, mirrored: bool) -> Standing:
    """A landmark at its place. name: that of a thing, an effect or a figure."""
    side = -1 if mirrored else 1
    if look_up(name):
        return Standing(y, x, name, size, side=side)
    body = effect_svg(name) if name in recipes.files() else figure_svg(name)
    transform = f"translate({x} {y}) scale({size * side} {size})"
    return Standing(y, x, f'<g transform="{transform}">{body}</g>')


def figure_svg(name: str) -> str:
    """The svg of a figure at rest, as large as the game shows it."""
    figure = Figure(name)
    body, css = bodies.svg(figure, figure.stance, f"landmark-{name}")
    scale = figure.size * figure.grown / UNIT
    return f'<style>{css}</style><g transform="scale({scale})">{body}</g>'


def effect_svg(name: str) -> str:
    """The svg of an effect's first frame."""
    recipe = recipes.recipe(recipes.files()[name], name)
    body = "".join(layers.layer_svg(recipe, number, 0) for number in range(len(recipe.layers)))
    return lights(body) + body
