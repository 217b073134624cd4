"""The client's font files, as links to those of Debian: {"name", "link": path}."""

import os

from make.jobs import Job


def job(folder, spec, source):
    return Job(f"{folder}/{spec['name']}", "fonts", spec, source, cost=0)


def make(job, out):
    if not os.path.exists(job.spec["link"]):
        raise FileNotFoundError(f"{job.spec['link']}: install the packages of tools/packages.txt")
    target = out / job.name
    target.unlink(missing_ok=True)
    target.symlink_to(job.spec["link"])
