"""Parts of the kit by themselves: a crown in the grass, a sword that hovers."""

from forge.makers.figures.figure import Figure


def loose(drawings: str, of: str = "cake", more: tuple[str, ...] = ()) -> Figure:
    """Drawings of the kit by themselves, as the part Cake, in the colours of a figure."""
    figure = Figure("cake", {"Cake": drawings, "Shadow": None}, more)
    figure.size, figure.palette = 1, Figure(of).palette
    return figure
