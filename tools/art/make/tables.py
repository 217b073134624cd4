"""What the design tables name is drawn without any list."""

import functools
import json

from make import skeletons
from make.job import Job
from rules import figures, icons


def jobs(folder):
    rows = functools.cache(lambda table: _rows(folder / f"{table}.json"))
    found = {}

    def want(name, draw, size, **spec):
        """The first row that names a picture decides."""
        if name and name not in found:
            found[name] = {"name": name, "draw": draw, "size": size, **spec}

    def icon(row, field, draw, size=(100, 100), **spec):
        if row.get(field):
            want(f"icon/{row[field]}", draw, list(size), **spec)

    for rule in icons.RULES:
        rule(rows, icon, want)
    pictures = [
        Job(name if "." in name else name + ".png",
            "images",
            spec,
            "the design tables",
            cost=spec["size"][0] * spec["size"][1]) for name, spec in found.items()
    ]
    return pictures + [skeletons.job("", spec, "the design tables") for rule in figures.RULES for spec in rule(rows)]


def _rows(path):
    if not path.exists():
        return []
    table = json.loads(path.read_text())
    return [dict(zip(table["fields"], row)) for row in table["rows"]]
