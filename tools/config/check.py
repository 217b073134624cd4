#!/usr/bin/env python3
"""Checks all design tables: runs every module of tools/config/checks, whose check(tables, report) follows references."""
import importlib
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
from tables import Report, Tables  # noqa: E402


def main():
    tables, report = Tables(), Report()
    for name in tables.names():
        if tables[name].name != name:
            report.problem(name, "-", "name", f"says {tables[name].name!r}")
    for path in sorted((HERE / "checks").glob("[a-z]*.py")):
        importlib.import_module(f"checks.{path.stem}").check(tables, report)
    for line in report.problems:
        print(line)
    print(f"{len(tables.names())} tables, {len(report.problems)} loose ends")
    return 1 if report.problems else 0


if __name__ == "__main__":
    sys.exit(main())
