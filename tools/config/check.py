#!/usr/bin/env python3
"""Checks all design tables: runs every module of tools/config/checks, whose check(tables, report) follows references."""
import importlib
import pathlib
import sys
import traceback

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))
from tables import Report, Tables  # noqa: E402


def problems(tables):
    report = Report()
    for path in sorted((HERE / "checks").glob("[a-z]*.py")):
        try:
            importlib.import_module(f"checks.{path.stem}").check(tables, report)
        except Exception as fault:  # a mistake that no check foresaw; the others go on
            line = traceback.extract_tb(fault.__traceback__)[-1]
            report.problem(path.stem, "-", f"{pathlib.Path(line.filename).name}:{line.lineno}", f"stopped: {fault!r}")
    return report.problems


def main():
    tables = Tables(checked=True)
    found = problems(tables)
    for line in found:
        print(line)
    print(f"{len(tables.names())} tables, {len(found)} loose ends")
    print("only their form is checked:", *sorted(set(tables.names()) - tables.looked_at))
    return 1 if found else 0


if __name__ == "__main__":
    sys.exit(main())
