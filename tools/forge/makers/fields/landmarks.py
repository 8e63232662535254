"""Landmarks: what a script adds to a field, and players recognise: things, figures, effects."""

from forge.makers.effects import layers, recipes
from forge.makers.effects.brush import lights
from forge.makers.fields.level import Level
from forge.makers.fields.painting import Standing
from forge.makers.fields.things import look_up
from forge.makers.figures import bodies
from forge.makers.figures.figure import UNIT, Figure


def landmarks(level: Level) -> list[Standing]:
    return [landmark(*each) for each in level.things("landmarks")]


def landmark(name: str, x: float, y: float, size: float, mirrored: bool) -> Standing:
    side = -1 if mirrored else 1
    if look_up(name):
        return Standing(y, x, name, size, side=side)
    body = effect(name) if name in recipes.files() else figure(name)
    place = f"translate({x} {y}) scale({size * side} {size})"
    return Standing(y, x, f'<g transform="{place}">{body}</g>')


def figure(name: str) -> str:
    who = Figure(name)
    body, rules = bodies.svg(who, who.stance, f"landmark-{name}")
    return f'<style>{rules}</style><g transform="scale({who.size * who.grown / UNIT})">{body}</g>'


def effect(name: str) -> str:
    recipe = recipes.recipe(recipes.files()[name], name)
    body = "".join(layers.layer_svg(recipe, number, 0) for number in range(len(recipe.layers)))
    return lights(body) + body
