"""The processes that run the jobs."""

import multiprocessing
import os
import signal
import threading
from concurrent.futures import ProcessPoolExecutor


def pool(tasks: int) -> ProcessPoolExecutor:
    """A process for every core that the forge may use, but no more than there are tasks."""
    return ProcessPoolExecutor(min(tasks, len(os.sched_getaffinity(0))), initializer=_serve)


def _serve():
    signal.signal(signal.SIGINT, signal.SIG_DFL)  # lets Ctrl-C end a worker without a traceback
    threading.Thread(target=_end_with_parent, daemon=True).start()


def _end_with_parent():
    """Ends this worker when the forge has ended.

    Otherwise the workers of a killed forge would wait for ever, and keep the build folder locked.
    """
    multiprocessing.parent_process().join()
    os._exit(1)
