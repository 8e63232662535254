"""Assets that are copies of their sources, such as licences."""

from forge.core import sources
from forge.core.jobs import Asset


def copied(source: str, path: str):
    yield Asset(path, sources.text(source).encode())
