"""What the game takes as it is, such as the licences of what others have made."""

from forge.core import sources
from forge.core.jobs import Asset


def copied(source: str, path: str):
    yield Asset(path, sources.text(source).encode())
