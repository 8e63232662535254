"""Prints how far the work is."""

import sys
import time

PAUSE = 2  # seconds between two lines, if the output isn't a terminal
ERASE_LINE = "\r\033[K"


class Progress:
    """On a terminal it overwrites a single line, else it prints a new line every few seconds."""

    def __init__(self, total: int):
        self.total, self.done, self.last_print = total, 0, time.monotonic()

    def step(self, name: str):
        """Counts a job as done, and prints how many are, with this job's name."""
        self.done += 1
        line = f"forge: {self.done} of {self.total}  {name}"
        if sys.stdout.isatty():
            is_finished = self.done == self.total  # then the line disappears
            print(ERASE_LINE + ("" if is_finished else line), end="", flush=True)
        elif time.monotonic() - self.last_print >= PAUSE:
            self.last_print = time.monotonic()
            print(line, flush=True)
