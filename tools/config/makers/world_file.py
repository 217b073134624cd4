"""The map file of the world: which tiles are land, which of them can be entered, their areas and alliance mines."""
import heapq
import json
import math
import pathlib
import random

from tables import Tables
from worldmap import CENTRES, COLUMNS, ROWS, area_of, distance, middle

TILE = (150, 75)
MAP_FILE = pathlib.Path(__file__).resolve().parents[3] / "res/map/test4.tmx"

# Everybody begins with the home block and the eight around it; the table "explore_time" covers all others.
BLOCKS = 3024 + 9

PLACE, FOG, PICTURES = 1, 2, 100  # numbers of tiles: without a picture, under fog, the land's first picture
AREA_NUMBERS = {area: 29 + area if area < 7 else 14 + area for area in CENTRES}
MINE_NUMBERS = range(3, 13)

# The land is painted on pictures of four columns and twelve rows.
PIECE_COLUMNS, PIECE_ROWS = 4, 12


def noise(seed, spacing):
    """Soft hills of chance, from -1 to 1."""
    chance = random.Random(seed)
    heights = [[chance.uniform(-1, 1) for _ in range(60)] for _ in range(60)]

    def height(x, y):
        column, row = int(x / spacing), int(y / spacing)
        a, b = (part * part * (3 - 2 * part) for part in (x / spacing - column, y / spacing - row))
        upper, lower = heights[row], heights[row + 1]
        return (upper[column] * (1 - a) + upper[column + 1] * a) * (1 - b) + (lower[column] * (1 - a) + lower[column + 1] * a) * b

    return height


def tiles():
    return ((column, row) for row in range(ROWS) for column in range(COLUMNS))


def beside(column, row):
    """The four tiles that share an edge."""
    left = column - 1 + row % 2
    for step in (-1, 1):
        for near in (left, left + 1):
            if 0 <= near < COLUMNS and 0 <= row + step < ROWS:
                yield near, row + step


def grown(worth, start, count):
    """So many tiles around the start, the worthiest first, and all of one piece."""
    found, edge = {start}, [(-worth[near], near) for near in beside(*start)]
    heapq.heapify(edge)
    while len(found) < count:
        tile = heapq.heappop(edge)[1]
        if tile not in found:
            found.add(tile)
            for near in beside(*tile):
                heapq.heappush(edge, (-worth[near], near))
    return found


def draft():
    """How much each tile wants to be land, and how much it wants to be open ground."""
    coarse, fine = noise(7, 900), noise(8, 380)
    holy = [tuple(map(int, key.split("-"))) for key, _ in Tables()["temple"]] + list(CENTRES.values())
    width, height = COLUMNS * TILE[0], (ROWS + 1) * TILE[1] / 2
    land, ground = {}, {}
    for tile in tiles():
        x, y = middle(*tile)
        shore = min(x, width - x, y, height - y)
        near = min(distance(tile, place) for place in holy)
        strait = 90 + 120 * fine(x, y)
        land[tile] = min(shore / 420, 1.6) - 9 * (shore < max(strait, 80)) + 0.9 * coarse(x, y) + 0.5 * fine(x, y) + 6 * math.exp(-near / 230**2)
        first, second = sorted(math.sqrt(distance(tile, centre)) for centre in CENTRES.values())[:2]
        border = math.exp(-((second - first) / 210)**2)
        ground[tile] = 1 + 0.7 * fine(x, y) - 1.5 * border + 6 * math.exp(-near / 200**2)
    return land, ground


def make():
    wish_land, wish_ground = draft()
    land = grown(wish_land, CENTRES[1], BLOCKS + 380)  # the rest are mountains between the areas
    ground = grown({tile: wish_ground[tile] if tile in land else -99 for tile in tiles()}, CENTRES[1], BLOCKS)
    chance = random.Random(3)
    mines = {tile: chance.choice(MINE_NUMBERS) for tile in sorted(ground) if chance.random() < 0.06}

    def piece(column, row):
        if column % PIECE_COLUMNS or (ROWS - 1 - row) % PIECE_ROWS:
            return 0
        return PICTURES + row // PIECE_ROWS * -(-COLUMNS // PIECE_COLUMNS) + column // PIECE_COLUMNS + 1

    open_ = lambda number: lambda *tile: number if tile in ground else 0  # noqa: E731
    layers = {
        "background": piece,
        "ground": open_(PLACE),
        "area": lambda *tile: AREA_NUMBERS[area_of(*tile)] if tile in land else 0,
        "guildmine": lambda *tile: mines.get(tile, 0),
        "fort": open_(PLACE),
        "icon": open_(PLACE),
        "fog": lambda *tile: FOG if tile in land else 0,
        "text": open_(PLACE),
        "box": open_(PLACE),
    }
    pictures = {FOG: "#mine_slot_fog.png"} | {PICTURES + n: f"res/map/images/map_{n:02}.jpg" for n in range(1, 100)}
    write(layers, pictures)


def write(layers, pictures):
    texts = []
    for name, number in layers.items():
        rows = ",\n".join(json.dumps([number(column, row) for column in range(COLUMNS)], separators=(",", ":")) for row in range(ROWS))
        texts.append(f'{{"name": "{name}", "tiles": [\n{rows}\n]}}')
    MAP_FILE.parent.mkdir(exist_ok=True)
    MAP_FILE.write_text(f'{{\n"columns": {COLUMNS}, "rows": {ROWS}, "tile": {json.dumps(TILE)},\n'
                        f'"pictures": {json.dumps(pictures)},\n"layers": [\n' + ",\n".join(texts) + "\n]\n}\n")
