#!/usr/bin/env python3
"""Every file may include only what lies on its own floor or below, and features never one another in a circle."""
import collections, graphlib, pathlib, re, sys

root = pathlib.Path(sys.argv[1] if len(sys.argv) > 1 else ".")
# From the ground up. The longest path that fits a file says where it stands.
FLOORS = [["engine", "app/game_context.h"], ["app/rules"], ["app/utils"], ["app/config_utils"], ["app/frame"], ["app/vo"],
          ["app/services"], ["app/game.h", "app/game.cpp", "app/preparation.h", "app/preparation.cpp"], ["app/ui"], ["app/ui/*"], ["app"]]

def floor(path):
    best = (-1, None)
    for number, places in enumerate(FLOORS):
        for place in places:
            fits = path.startswith("app/ui/") and path.count("/") > 2 if place == "app/ui/*" \
                else path == place or path.startswith(place + "/")
            if fits: best = max(best, (len(place), number))
    return best[1]

def feature(path):
    return path.split("/")[2] if floor(path) == FLOORS.index(["app/ui/*"]) else None

wrong = 0
uses = collections.defaultdict(set)  # feature: others that it includes
for file in sorted([*root.glob("app/**/*.h"), *root.glob("app/**/*.cpp")]):
    name = file.relative_to(root).as_posix()
    for wanted in re.findall(r'^#include "((?:app|engine|devserver|tests|tools)/[^"]+)"', file.read_text(), re.M):
        if floor(wanted) is None or floor(wanted) > floor(name):
            print(f"{name} stands below {wanted}")
            wrong += 1
        if feature(name) and feature(wanted) not in (None, feature(name)):
            uses[feature(name)].add(feature(wanted))
try:
    graphlib.TopologicalSorter(uses).prepare()
except graphlib.CycleError as circle:
    print("features of app/ui include one another in a circle:", ", ".join(circle.args[1]))
    wrong += 1
sys.exit(wrong > 0)
