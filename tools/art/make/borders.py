"""Writes down how the pictures of a folder stretch, one a line."""

import json


def make(job, out):
    lines = (f"{json.dumps(name)}: {json.dumps(borders)}" for name, borders in sorted(job.spec.items()))
    (out / job.name).write_text("{\n" + ",\n".join(lines) + "\n}\n")
