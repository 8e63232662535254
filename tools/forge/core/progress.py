"""Prints how far the work is."""

import sys
import time

PAUSE = 2  # seconds between two lines, if the output isn't a terminal


class Progress:
    """On a terminal it overwrites a single line, else it prints a new line every few seconds."""

    def __init__(self, total: int):
        self.total, self.done, self.told = total, 0, time.monotonic()

    def step(self, name: str):
        self.done += 1
        line = f"forge: {self.done} of {self.total}  {name}"
        if sys.stdout.isatty():
            print(f"\r\033[K{line if self.done < self.total else ''}", end="", flush=True)
        elif time.monotonic() - self.told >= PAUSE:
            self.told = time.monotonic()
            print(line, flush=True)
