#!/usr/bin/python3
"""Makes the stand-in art and sound: generate.py [folder], build/art without one. It is laid out like the client's own
root, with everything below res/. Only what changed is made again."""

import argparse
import fcntl
import json
import os
import pathlib
import sys
import time
import traceback
from concurrent.futures import ProcessPoolExecutor, as_completed

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(pathlib.Path(__file__).resolve().parent))
sys.dont_write_bytecode = True

from make import jobs, packing  # noqa: E402


def run(job, out):
    """In a worker: makes one thing and gives the reason where it failed."""
    try:
        jobs.make(job, out)
        return None
    except Exception:
        return f"{job.source}: {job.name}\n{traceback.format_exc()}"


def make_all(stale, out, made):
    failures = []
    # The dear ones first, so that none is left alone at the end.
    stale = sorted(stale, key=lambda job: -job.cost)
    workers = 1 if len(stale) < 8 else os.cpu_count()
    with ProcessPoolExecutor(workers) as pool:
        running = {pool.submit(run, job, out): job for job in stale}
        for future in as_completed(running):
            job, problem = running[future], future.result()
            if problem:
                failures.append(problem)
            else:
                made[job.name] = {"key": job.key, "files": job.files}
    return failures


def pack_all(out):
    pictures = [path for path in out.rglob("*.png") if not packing.is_packed(path)]
    if pictures:
        with ProcessPoolExecutor() as pool:
            list(pool.map(packing.pack, pictures, chunksize=16))


def main():
    parser = argparse.ArgumentParser(description=__doc__)
    parser.add_argument("out", nargs="?", type=pathlib.Path, default=ROOT / "build/art")
    out = parser.parse_args().out.resolve() / "res"
    out.mkdir(parents=True, exist_ok=True)
    start = time.monotonic()
    with open(out / ".lock", "w") as lock:
        fcntl.flock(lock, fcntl.LOCK_EX)  # both kinds of build share the folder
        record = out / ".made.json"
        made = json.loads(record.read_text()) if record.exists() else {}
        wanted = jobs.collect(ROOT)
        for name in set(made) - set(wanted):
            jobs.remove(made.pop(name)["files"], out)
        stale = [job for job in wanted.values() if made.get(job.name, {}).get("key") != job.key]
        failures = make_all(stale, out, made) if stale else []
        pack_all(out)
        if stale:
            record.write_text(json.dumps(made))
            print(f"art: {len(stale) - len(failures)} of {len(wanted)} made in {time.monotonic() - start:.1f} s")
    for failure in failures:
        print(failure, file=sys.stderr)
    return 1 if failures else 0


if __name__ == "__main__":
    sys.exit(main())
