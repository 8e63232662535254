"""Single parts of the kit: a crown in the grass, a sword that hovers."""

from forge.makers.figures.figure import Figure


def loose(drawings: str, of: str = "cake", more: tuple[str, ...] = ()) -> Figure:
    """A figure that is only a stack of drawings from the kit, such as "crown-ruby".

    It is made from the figure "cake", whose only part Cake shows them. It has the colours of the
    figure `of`. more: further kits with such drawings.
    """
    figure = Figure("cake", variant={"Cake": drawings, "Shadow": None}, more=more)
    figure.size, figure.palette = 1, Figure(of).palette
    return figure
