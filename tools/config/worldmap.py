"""Which area a tile of the world map lies in: the one whose centre is nearest. Tables and the map file share this rule."""

COLUMNS, ROWS = 43, 107
# The blocks on which the world map centres an area.
CENTRES = {
    1: (16, 16), 2: (34, 25), 3: (35, 67), 4: (21, 85), 5: (7, 74), 6: (6, 38), 7: (16, 38), 8: (27, 59), 9: (13, 61), 10: (20, 55),
}  # fmt: skip


def middle(column, row):
    """The centre of a tile in points; odd rows are shifted by half a tile."""
    return 150 * column + 75 + 75 * (row % 2), 37.5 * row + 37.5


def distance(tile, other):
    (x1, y1), (x2, y2) = middle(*tile), middle(*other)
    return (x1 - x2) ** 2 + (y1 - y2) ** 2


def area_of(column, row):
    return min(CENTRES, key=lambda area: (distance((column, row), CENTRES[area]), area))
