#!/usr/bin/env python3
"""Every screen that code names must be in the table of screens: the frame passes over a name that it doesn't know."""
import pathlib, re, sys

root = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else ".")
table = (root / "app/screens.def").read_text()
SCREENS = {name.rstrip("_").replace("_::", "::").replace("::", ".") for name in re.findall(r"^SCREEN\((.*)\)", table, re.M)}
TO_COME = {"accompany.unlock"}  # the server speaks of it already
CALL = re.compile(r'\b(?:openView|replaceBy|closeView|skipToView|hasChild)\(\s*"([a-z][\w.]*)"')

wrong = 0
for file in sorted((root / "app").rglob("*.cpp")):
    for name in CALL.findall(file.read_text()):
        if name not in SCREENS | TO_COME:
            print(f"{file.relative_to(root)}: there is no screen {name}")
            wrong += 1
sys.exit(wrong > 0)
