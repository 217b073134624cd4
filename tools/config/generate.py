#!/usr/bin/env python3
"""Writes all generated design tables anew: runs make() of every module of tools/config/makers, in name order."""
import importlib
import pathlib
import sys

HERE = pathlib.Path(__file__).resolve().parent
sys.path.insert(0, str(HERE))

for path in sorted((HERE / "makers").glob("[a-z]*.py")):
    if len(sys.argv) < 2 or path.stem in sys.argv[1:]:
        importlib.import_module(f"makers.{path.stem}").make()
