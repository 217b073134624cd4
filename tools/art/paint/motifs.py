"""Small pictures on a 100 × 100 field: icons, emblems, goods.

A motif is a list of (role, path). Roles: main, pale and deep follow the colour that the user asks for; any colour
name fills with that colour; "line" draws the path as a thin dark line, "shine" as a white one. Closed shapes get one
common outline, so that a motif reads on every ground.
"""

import math

import cairo

from paint.colour import darker, lighter, rgba


def star(points=5, outer=44, inner=19, x=50, y=52, turn=-90):
    corners = []
    for i in range(points * 2):
        radius, angle = (outer, inner)[i % 2], math.radians(turn + i * 180 / points)
        corners.append(f"{x + radius * math.cos(angle):.1f} {y + radius * math.sin(angle):.1f}")
    return "M" + " L".join(corners) + " Z"


def petals(count=5, radius=26, size=17, x=50, y=50, turn=-90):
    parts = []
    for i in range(count):
        angle = math.radians(turn + i * 360 / count)
        parts.append(f"A {x + radius * math.cos(angle):.1f} {y + radius * math.sin(angle):.1f} {size}")
    return parts


CLOUD = "M14 70 C2 68 4 50 18 50 C16 34 36 28 44 38 C50 22 76 26 74 44 C90 40 98 58 86 68 C80 72 24 72 14 70 Z"
SCROLL = "M24 14 L80 14 L80 78 L24 78 Z"
PERSON = "M50 50 C72 50 84 66 86 90 L14 90 C16 66 28 50 50 50 Z"

MOTIFS = {
    # --- resources ---
    "peach": [("rose", "M50 90 C18 88 8 60 17 42 C26 22 46 24 50 34 C54 24 74 22 83 42 C92 60 82 88 50 90 Z"),
              ("#f6c9b4", "M50 84 C28 80 18 60 24 46 C30 32 44 34 48 44 C44 60 46 74 50 84 Z"),
              ("jade", "M50 34 C42 14 24 10 12 18 C20 34 36 40 50 34 Z"), ("jade", "M50 34 C56 14 74 8 88 14 C82 32 66 40 50 34 Z"),
              ("line", "M50 34 C45 52 47 72 55 86")],
    "wood": [("wood", "M26 38 L76 22 C90 24 90 60 80 64 L30 82 Z"), ("#c99a6b", "A 27 60 22"), ("line", "A 27 60 14"), ("line", "A 27 60 6"),
             ("jade", "M56 28 C50 10 64 2 82 4 C84 20 72 30 56 28 Z"), ("line", "M46 46 L78 36"), ("line", "M52 62 L74 54")],
    "jade": [("jadedeep", "A 50 54 36 A 50 54 12"), ("jade", "A 50 54 30 A 50 54 17"), ("gold", "M44 8 L56 8 L56 24 L44 24 Z"),
             ("shine", "M26 46 C30 34 40 28 50 28"), ("line", "M50 30 L50 40"), ("line", "M28 66 L36 62"), ("line", "M72 66 L64 62")],
    "dew": [("sky", "M50 6 C62 32 82 46 82 64 C82 82 67 93 50 93 C33 93 18 82 18 64 C18 46 38 32 50 6 Z"),
            ("#e4f6fb", "M50 20 C56 38 68 50 68 62 C68 74 60 80 50 80 C40 80 32 74 32 62 C32 50 44 38 50 20 Z"),
            ("shine", "M30 62 C30 76 38 84 48 86")],
    "crystal": [("#b79be8", "M20 44 L34 56 L36 90 L16 90 L8 64 Z"), ("#b79be8", "M80 40 L92 62 L84 90 L64 90 L66 54 Z"),
                ("#8f6ad6", "M50 4 L72 30 L66 92 L34 92 L28 30 Z"), ("#cbb4f5", "M50 4 L50 92 L34 92 L28 30 Z"),
                ("#e9defc", "M50 4 L28 30 L50 38 Z"), ("shine", "M38 46 L40 74")],
    "bolt": [("main", "M60 4 L18 56 L44 56 L36 96 L82 40 L56 40 Z"), ("shine", "M54 18 L32 48")],
    "coin": [("gold", "A 50 50 42 M37 37 L37 63 L63 63 L63 37 Z"), ("line", "A 50 50 33"), ("shine", "M20 40 C24 28 34 20 44 18")],
    "token": [("main", "M28 20 C28 8 72 8 72 20 L80 82 C66 92 34 92 20 82 Z"), ("goldlight", "M36 26 L64 26 L70 76 C58 82 42 82 30 76 Z"),
              ("line", "M50 34 L50 70"), ("line", "M40 46 L60 46"), ("line", "M38 60 L62 60"), ("cinnabar", "M44 4 L56 4 L56 14 L44 14 Z")],
    "exp": [("main", "A 50 50 42"), ("pale", "A 50 50 30"), ("gold", star(6, 24, 10, 50, 50))],
    "gourd": [("main", "M50 12 C62 12 66 24 60 34 C56 40 60 44 68 50 C88 64 78 94 50 94 C22 94 12 64 32 50 C40 44 44 40 40 34 C34 24 38 12 50 12 Z"),
              ("cinnabar", "M36 42 L64 42 L64 49 L36 49 Z"), ("deep", "M46 4 L56 4 L54 14 L46 14 Z"), ("shine", "M30 66 C30 78 36 84 42 86")],
    "merit": [("cinnabar", "M30 50 L20 96 L38 84 L50 96 L62 84 L80 96 L70 50 Z"), ("gold", "A 50 38 32"), ("goldlight", "A 50 38 23"),
              ("cinnabar", star(5, 18, 8, 50, 39))],
    # --- goods ---
    "bag": [("main", "M32 34 C10 52 8 92 28 92 L72 92 C92 92 90 52 68 34 Z"), ("gold", "M28 28 L72 28 L68 38 L32 38 Z"),
            ("main", "M34 28 C26 10 40 14 50 18 C60 14 74 10 66 28 Z"), ("pale", "A 50 64 15"), ("shine", "M22 58 C18 70 20 78 24 84")],
    "chest": [("wood", "M12 46 L88 46 L88 88 L12 88 Z"), ("main", "M12 46 C12 18 88 18 88 46 Z"), ("gold", "M12 42 L88 42 L88 50 L12 50 Z"),
              ("gold", "M42 38 L58 38 L58 62 L42 62 Z"), ("ink", "A 50 50 4"), ("shine", "M22 36 C26 28 36 26 44 26")],
    "openchest": [("main", "M18 8 L82 8 C90 18 90 30 86 40 L14 40 C10 30 10 18 18 8 Z"), ("deep", "M12 40 L88 40 L84 54 L16 54 Z"),
                  ("wood", "M12 52 L88 52 L88 92 L12 92 Z"), ("gold", "M12 48 L88 48 L88 56 L12 56 Z"), ("gold", "M42 56 L58 56 L58 72 L42 72 Z")],
    "gift": [("main", "M14 42 L86 42 L86 92 L14 92 Z"), ("pale", "M8 30 L92 30 L92 46 L8 46 Z"), ("gold", "M43 30 L57 30 L57 92 L43 92 Z"),
             ("gold", "M50 30 C24 30 18 6 36 8 C46 10 50 20 50 30 C50 20 54 10 64 8 C82 6 76 30 50 30 Z")],
    "hourglass": [("#e8f1ec", "M26 14 L74 14 C74 36 56 42 56 50 C56 58 74 64 74 86 L26 86 C26 64 44 58 44 50 C44 42 26 36 26 14 Z"),
                  ("gold", "M32 26 L68 26 C66 38 52 42 50 48 C48 42 34 38 32 26 Z"), ("gold", "M30 84 C34 70 46 70 50 66 C54 70 66 70 70 84 Z"),
                  ("main", "M18 6 L82 6 L82 16 L18 16 Z"), ("main", "M18 84 L82 84 L82 94 L18 94 Z")],
    "scroll": [("paper", SCROLL), ("main", "M16 8 L86 8 C92 8 92 20 86 20 L16 20 C10 20 10 8 16 8 Z"),
               ("main", "M16 74 L86 74 C92 74 92 88 86 88 L16 88 C10 88 10 74 16 74 Z"),
               ("line", "M34 32 L70 32"), ("line", "M34 44 L70 44"), ("line", "M34 56 L58 56")],
    "drawing": [("#cfe3ee", SCROLL), ("main", "M16 8 L86 8 C92 8 92 20 86 20 L16 20 C10 20 10 8 16 8 Z"),
                ("main", "M16 74 L86 74 C92 74 92 88 86 88 L16 88 C10 88 10 74 16 74 Z"), ("line", "A 50 47 16"), ("line", "M34 47 L66 47"),
                ("line", "M50 31 L50 63")],
    "chip": [("#cfe3ee", "M20 16 L62 10 L56 34 L84 42 L72 84 L44 78 L34 90 L18 70 Z"), ("line", "M30 32 L48 30"), ("line", "M32 46 L64 52"),
             ("line", "M32 60 L58 66")],
    "book": [("main", "M12 20 C28 10 42 14 50 22 C58 14 72 10 88 20 L88 84 C72 74 58 78 50 86 C42 78 28 74 12 84 Z"),
             ("paper", "M18 24 C30 16 42 20 47 26 L47 78 C40 72 28 70 18 76 Z"), ("paper", "M82 24 C70 16 58 20 53 26 L53 78 C60 72 72 70 82 76 Z"),
             ("line", "M26 36 L40 38"), ("line", "M26 48 L40 50"), ("line", "M60 38 L74 36"), ("line", "M60 50 L74 48")],
    "pill": [("main", "A 50 54 34"), ("pale", "A 42 44 14"), ("gold", "M18 60 C34 72 66 72 82 60 L80 68 C64 80 36 80 20 68 Z"), ("shine", "M30 40 C34 32 42 28 48 28")],
    "soul": [("main", "M50 8 C80 30 88 52 80 72 C72 92 28 92 20 72 C12 52 34 44 30 24 C40 30 46 38 44 46 C54 38 54 20 50 8 Z"),
             ("pale", "M50 48 C64 58 68 68 62 78 C56 86 44 86 38 78 C32 68 46 62 50 48 Z"), ("white", "A 50 74 6")],
    "ore": [("main", "M14 62 L30 26 L58 14 L86 38 L88 72 L60 90 L26 86 Z"), ("pale", "M30 26 L58 14 L56 42 L34 50 Z"), ("deep", "M88 72 L60 90 L56 62 L86 38 Z"),
            ("line", "M34 50 L56 42 L56 62 L60 90"), ("line", "M34 50 L26 86")],
    "silk": [("main", "M16 26 C40 10 60 40 86 22 L86 74 C60 92 40 62 16 78 Z"), ("pale", "M16 38 C40 22 60 52 86 34 L86 46 C60 64 40 34 16 50 Z"), ("gold", "M8 20 L18 20 L18 86 L8 86 Z")],
    "seed": [("wood", "M50 92 C26 84 20 58 32 44 L68 44 C80 58 74 84 50 92 Z"), ("jade", "M50 44 C48 18 26 10 12 16 C16 36 32 46 50 44 Z"),
             ("jade", "M50 44 C52 22 72 8 88 14 C86 32 70 46 50 44 Z")],
    # --- equipment ---
    "sword": [("#dfe7ea", "M84 6 L92 14 L42 66 L34 58 Z"), ("white", "M84 6 L88 10 L38 62 L34 58 Z"), ("gold", "M22 54 L46 78 L40 84 L16 60 Z"),
              ("main", "M26 66 L34 74 L16 94 L6 84 Z"), ("cinnabar", "A 12 88 7")],
    "blade": [("#dfe7ea", "M90 6 C94 32 70 56 44 70 L34 60 C56 48 76 30 78 8 Z"), ("white", "M90 6 C92 26 68 50 40 66 L36 62 C62 46 80 28 84 8 Z"),
              ("gold", "M24 52 L48 76 L42 82 L18 58 Z"), ("main", "M28 66 L34 72 L16 94 L6 84 Z")],
    "crown": [("main", "M12 34 L30 52 L50 16 L70 52 L88 34 L80 84 L20 84 Z"), ("goldlight", "M20 72 L80 72 L80 84 L20 84 Z"), ("cinnabar", "A 50 60 7"),
              ("gold", "A 12 32 6"), ("gold", "A 50 14 6"), ("gold", "A 88 32 6")],
    "robe": [("main", "M36 10 L50 20 L64 10 L94 32 L84 56 L72 48 L76 92 L24 92 L28 48 L16 56 L6 32 Z"), ("pale", "M36 10 L50 20 L64 10 L56 54 L44 54 Z"),
             ("gold", "M27 54 L73 54 L74 63 L26 63 Z"), ("line", "M50 20 L42 54"), ("line", "M50 64 L50 92")],
    "bracelet": [("main", "A 50 52 38 A 50 52 24"), ("pale", "A 50 52 35 A 50 52 31"), ("gold", "M38 6 L62 6 L66 26 L34 26 Z"), ("cinnabar", "A 50 16 6"),
                 ("gold", "M40 80 L60 80 L60 94 L40 94 Z")],
    "skirt": [("main", "M32 12 L68 12 L90 86 C70 96 30 96 10 86 Z"), ("gold", "M30 10 L70 10 L72 22 L28 22 Z"), ("pale", "M44 22 L56 22 L62 92 L38 92 Z"),
              ("line", "M36 24 L24 88"), ("line", "M64 24 L76 88")],
    "boots": [("main", "M20 10 L46 10 L46 58 C62 62 76 68 78 84 L20 84 Z"), ("gold", "M18 10 L48 10 L48 22 L18 22 Z"), ("deep", "M18 82 L80 82 L80 92 L18 92 Z"),
              ("pale", "M58 64 C70 66 76 74 77 82 L62 82 Z")],
    "hair": [("ink", "A 50 16 14"), ("ink", "M12 60 C6 12 94 12 88 60 L90 92 L70 94 L30 94 L10 92 Z"), ("#f3d3bb", "M28 54 C40 52 50 46 54 36 C58 48 66 52 72 54 C74 84 62 92 50 92 C38 92 26 84 28 54 Z"),
             ("gold", "M26 20 L74 10 L76 16 L28 26 Z"), ("cinnabar", "A 76 13 6")],
    "sock": [("main", "M28 10 L62 10 L60 54 C64 62 86 66 86 80 C86 92 60 94 44 90 C28 86 26 70 31 56 Z"), ("pale", "M24 8 L66 8 L66 24 L24 24 Z"), ("line", "M36 76 C44 84 56 84 66 82")],
    "ring": [("main", "A 50 62 32 A 50 62 20"), ("cinnabar", "M36 24 L50 8 L64 24 L50 40 Z"), ("shine", "M26 54 C30 44 36 40 42 38")],
    "pendant": [("line", "M20 6 C22 30 40 38 50 42 C60 38 78 30 80 6"), ("gold", "A 50 42 7"), ("main", "M50 46 C74 54 76 92 50 96 C24 92 26 54 50 46 Z"), ("pale", "A 44 66 9")],
    "fan": [("main", "M50 90 L6 36 C26 8 74 8 94 36 Z"), ("pale", "M50 90 L20 40 C36 26 64 26 80 40 Z"), ("line", "M50 90 L34 22"), ("line", "M50 90 L66 22"), ("line", "M50 90 L50 18"),
            ("gold", "A 50 88 7")],
    "flute": [("main", "M8 78 L78 8 L90 20 L20 92 Z"), ("ink", "A 44 52 4"), ("ink", "A 56 40 4"), ("ink", "A 68 28 4"), ("cinnabar", "M18 80 L8 98 L30 96 Z")],
    "bow": [("main", "M22 6 C84 12 96 60 86 94 L78 90 C84 60 68 24 20 16 Z"), ("line", "M22 10 L82 92"), ("#dfe7ea", "M12 84 L58 36 L64 42 L18 90 Z"), ("gold", "M54 30 L76 24 L70 46 Z")],
    "shield": [("main", "M50 6 L88 20 C90 56 76 82 50 96 C24 82 10 56 12 20 Z"), ("pale", "M50 18 L76 28 C76 54 68 72 50 82 Z"), ("gold", star(4, 20, 8, 50, 46))],
    # --- nature ---
    "lotus": [("rose", "M50 10 C66 28 68 54 50 74 C32 54 34 28 50 10 Z"), ("#f3c6c6", "M18 26 C42 34 50 54 50 76 C28 74 14 52 18 26 Z"),
              ("#f3c6c6", "M82 26 C58 34 50 54 50 76 C72 74 86 52 82 26 Z"), ("rose", "M4 52 C24 46 42 58 50 78 C30 86 10 74 4 52 Z"), ("rose", "M96 52 C76 46 58 58 50 78 C70 86 90 74 96 52 Z"),
              ("jade", "M20 82 C36 76 64 76 80 82 C70 92 30 92 20 82 Z")],
    "blossom": [("rose", p) for p in petals()] + [("goldlight", "A 50 50 10"), ("cinnabar", "A 50 50 4")],
    "leaf": [("main", "M12 88 C6 40 40 8 90 10 C92 60 60 92 12 88 Z"), ("line", "M14 86 C36 60 56 40 84 16"), ("line", "M40 60 L36 38"), ("line", "M44 56 L66 56")],
    "mushroom": [("paper", "M38 50 L62 50 L66 92 L34 92 Z"), ("cinnabar", "M6 54 C6 4 94 4 94 54 C70 66 30 66 6 54 Z"), ("white", "A 34 34 7"), ("white", "A 60 26 8"), ("white", "A 74 46 6")],
    "feather": [("main", "M14 92 C10 50 40 14 88 8 C92 50 62 80 26 84 Z"), ("line", "M10 96 L74 22"), ("line", "M40 62 L42 40"), ("line", "M52 48 L72 48")],
    "cup": [("main", "M14 28 L86 28 C86 62 70 78 56 80 L56 88 L72 94 L28 94 L44 88 L44 80 C30 78 14 62 14 28 Z"), ("pale", "M20 28 L80 28 C76 38 24 38 20 28 Z"), ("shine", "M26 42 C28 54 32 62 38 66")],
    "bamboo": [("jade", "M40 4 L54 4 L54 34 L40 34 Z"), ("jade", "M40 36 L54 36 L54 66 L40 66 Z"), ("jade", "M40 68 L54 68 L54 98 L40 98 Z"),
               ("jadedeep", "M54 34 C70 18 84 20 94 28 C82 40 66 42 54 34 Z"), ("jadedeep", "M40 66 C26 48 12 50 4 58 C14 70 28 74 40 66 Z")],
    "pine": [("wood", "M44 60 L56 60 L60 96 L40 96 Z"), ("jadedeep", "M50 4 L74 34 L26 34 Z"), ("jadedeep", "M50 20 L82 56 L18 56 Z"), ("jadedeep", "M50 38 L92 78 L8 78 Z")],
    "mountain": [("main", "M4 86 L36 22 L58 62 L70 44 L96 86 Z"), ("white", "M36 22 L48 44 L38 40 L30 48 L25 44 Z"), ("pale", "M70 44 L78 56 L70 54 L64 58 L62 54 Z")],
    "cloud": [("main", CLOUD), ("shine", "M28 52 C30 42 40 42 42 48")],
    "sun": [("gold", star(12, 46, 34, 50, 50)), ("goldlight", "A 50 50 28")],
    "moon": [("main", "M62 8 C28 10 12 40 26 68 C38 92 70 94 88 74 C62 78 46 62 46 42 C46 26 52 14 62 8 Z")],
    "star": [("main", star()), ("pale", star(5, 26, 11))],
    "flame": [("cinnabar", "M54 4 C60 26 88 42 82 70 C76 94 26 96 18 70 C14 52 28 44 30 28 C40 34 42 44 40 52 C52 40 56 22 54 4 Z"),
              ("gold", "M52 46 C56 58 68 64 64 78 C58 90 38 90 36 76 C34 66 46 62 52 46 Z")],
    "water": [("sky", "M4 44 C16 30 28 30 40 44 C52 58 64 58 96 40 L96 66 C64 84 52 84 40 70 C28 56 16 56 4 70 Z"), ("shine", "M12 50 C20 44 28 44 36 54")],
    "snow": [("sky", star(6, 46, 12, 50, 50)), ("white", star(6, 26, 8, 50, 50))],
    "wind": [("main", "M6 36 L62 36 C78 36 78 16 64 16 L62 8 C88 4 92 46 62 46 L6 46 Z"), ("pale", "M14 56 L74 56 C96 58 92 92 66 86 L68 78 C80 80 82 66 72 66 L14 66 Z")],
    "paw": [("main", "M50 46 C70 46 84 72 74 84 C66 92 60 84 50 84 C40 84 34 92 26 84 C16 72 30 46 50 46 Z"), ("main", "A 22 42 10"), ("main", "A 40 24 11"), ("main", "A 62 24 11"), ("main", "A 80 42 10")],
    "crane": [("white", "M8 30 C30 18 44 36 52 44 C70 20 88 18 96 26 C88 50 74 68 50 70 C40 70 30 62 34 48 C28 38 18 34 8 34 Z"), ("ink", "M96 26 C90 46 78 60 62 66 L74 40 Z"),
              ("cinnabar", "A 20 27 4"), ("line", "M48 70 L42 94"), ("line", "M54 70 L54 94")],
    "fish": [("main", "M8 50 C24 20 60 20 74 46 L94 28 L94 74 L74 56 C60 82 24 82 8 50 Z"), ("white", "A 26 46 6"), ("ink", "A 25 46 3"), ("line", "M44 34 C52 44 52 58 44 68"), ("line", "M58 38 C64 46 64 56 58 64")],
    "dragon": [("main", "M20 76 C8 50 30 28 48 42 C60 52 50 64 42 58 M20 76 C34 98 72 92 84 62 C90 44 86 22 70 12 L74 28 L58 18 L60 34 L44 30 C60 40 70 52 62 66 C54 78 34 76 34 62 C30 66 24 70 20 76 Z"),
               ("gold", "M70 12 L82 4 L80 18 Z"), ("white", "A 72 32 5"), ("ink", "A 73 32 2.5")],
    # --- places ---
    "pavilion": [("main", "M50 4 L66 22 C80 30 92 34 98 32 L90 46 L10 46 L2 32 C8 34 20 30 34 22 Z"), ("paper", "M22 46 L78 46 L78 84 L22 84 Z"),
                 ("cinnabar", "M24 46 L32 46 L32 84 L24 84 Z"), ("cinnabar", "M68 46 L76 46 L76 84 L68 84 Z"), ("wood", "M42 54 L58 54 L58 84 L42 84 Z"), ("#b9ab95", "M10 84 L90 84 L94 94 L6 94 Z")],
    "tower": [("main", "M50 2 L70 20 L82 26 L18 26 L30 20 Z"), ("paper", "M30 26 L70 26 L70 42 L30 42 Z"), ("main", "M14 50 C24 48 26 42 28 40 L72 40 C74 42 76 48 86 50 L80 56 L20 56 Z"),
              ("paper", "M26 56 L74 56 L74 86 L26 86 Z"), ("cinnabar", "M42 64 L58 64 L58 86 L42 86 Z"), ("#b9ab95", "M14 86 L86 86 L86 96 L14 96 Z")],
    "gate": [("main", "M2 22 C20 26 30 12 50 12 C70 12 80 26 98 22 L92 38 L8 38 Z"), ("cinnabar", "M16 38 L30 38 L30 94 L16 94 Z"), ("cinnabar", "M70 38 L84 38 L84 94 L70 94 Z"), ("gold", "M30 46 L70 46 L70 56 L30 56 Z")],
    "lantern": [("cinnabar", "M26 28 L74 28 C90 44 90 62 74 76 L26 76 C10 62 10 44 26 28 Z"), ("gold", "M32 18 L68 18 L68 28 L32 28 Z"), ("gold", "M34 76 L66 76 L66 84 L34 84 Z"),
                ("line", "M50 4 L50 18"), ("line", "M50 84 L50 98"), ("line", "M38 30 C32 46 32 60 38 74"), ("line", "M62 30 C68 46 68 60 62 74")],
    "flag": [("wood", "M16 4 L24 4 L24 96 L16 96 Z"), ("main", "M24 10 C44 2 60 22 90 12 L80 34 L90 56 C60 64 44 46 24 54 Z"), ("goldlight", "A 50 32 9")],
    "drum": [("cinnabar", "M12 34 L88 34 L82 78 C66 90 34 90 18 78 Z"), ("paper", "M50 18 C74 18 90 26 90 34 C90 44 74 50 50 50 C26 50 10 44 10 34 C10 26 26 18 50 18 Z"), ("gold", "A 26 66 4"), ("gold", "A 50 72 4"), ("gold", "A 74 66 4")],
    "bell": [("main", "M50 8 C72 12 76 36 78 56 L88 74 L12 74 L22 56 C24 36 28 12 50 8 Z"), ("deep", "A 50 82 9"), ("gold", "M14 70 L86 70 L86 78 L14 78 Z"), ("shine", "M34 34 C36 24 42 20 46 18")],
    "cauldron": [("main", "M14 36 L86 36 C92 64 76 82 50 82 C24 82 8 64 14 36 Z"), ("gold", "M8 28 L92 28 L92 40 L8 40 Z"), ("deep", "M26 78 L36 82 L30 98 L22 96 Z"), ("deep", "M74 78 L64 82 L70 98 L78 96 Z"),
                 ("gold", "M20 28 C18 8 34 8 34 28 L28 28 C28 18 26 18 26 28 Z"), ("gold", "M80 28 C82 8 66 8 66 28 L72 28 C72 18 74 18 74 28 Z")],
    "anvil": [("main", "M8 30 L92 30 C88 48 70 50 62 54 L66 74 L80 86 L20 86 L34 74 L38 54 C26 52 12 46 8 30 Z"), ("#dfe7ea", "M28 22 L84 22 L84 32 L28 32 Z")],
    # --- people and talk ---
    "person": [("main", PERSON), ("#f3d3bb", "A 50 32 20"), ("ink", "M30 34 C26 8 74 8 70 34 C64 22 40 20 30 34 Z"), ("ink", "A 50 10 7"), ("goldlight", "M44 52 L56 52 L50 66 Z")],
    "people": [("deep", "M26 46 C44 46 50 62 52 84 L4 84 C4 62 10 46 26 46 Z"), ("#f3d3bb", "A 26 32 14"), ("ink", "M12 32 C12 12 40 12 40 32 C32 24 20 24 12 32 Z"),
               ("deep", "M74 46 C90 46 96 62 96 84 L48 84 C50 62 56 46 74 46 Z"), ("#f3d3bb", "A 74 32 14"), ("ink", "M60 32 C60 12 88 12 88 32 C80 24 68 24 60 32 Z"),
               ("main", "M50 56 C68 56 76 72 78 94 L22 94 C24 72 32 56 50 56 Z"), ("#f3d3bb", "A 50 42 16"), ("ink", "M34 42 C34 20 66 20 66 42 C58 34 42 34 34 42 Z")],
    "chat": [("main", "M12 16 L88 16 C96 16 96 70 88 70 L50 70 L28 92 L30 70 L12 70 C4 70 4 16 12 16 Z"), ("white", "A 30 43 6"), ("white", "A 50 43 6"), ("white", "A 70 43 6")],
    "letter": [("paper", "M8 22 L92 22 L92 80 L8 80 Z"), ("paperdeep", "M8 22 L92 22 L50 58 Z"), ("main", "A 50 54 12"), ("line", "M8 80 L38 50"), ("line", "M92 80 L62 50")],
    "heart": [("main", "M50 90 C14 64 4 44 12 26 C22 8 44 12 50 30 C56 12 78 8 88 26 C96 44 86 64 50 90 Z"), ("shine", "M22 36 C24 26 32 24 36 26")],
    "hand": [("#f3d3bb", "M38 92 C22 78 12 60 18 54 C24 50 32 60 36 64 L36 16 C36 6 50 6 50 16 L50 42 C56 36 64 38 65 45 C72 40 79 44 79 50 C86 48 90 54 88 62 C86 76 82 84 78 92 Z"),
             ("line", "M50 44 L50 58"), ("line", "M65 48 L65 60"), ("line", "M79 52 L78 62"), ("main", "M36 88 L80 88 L80 98 L36 98 Z")],
    "mask": [("white", "M10 8 L34 26 L66 26 L90 8 C94 44 84 78 50 94 C16 78 6 44 10 8 Z"), ("cinnabar", "M14 16 L28 28 L18 40 Z"), ("cinnabar", "M86 16 L72 28 L82 40 Z"), ("ink", "M26 48 C34 42 42 46 44 54 C36 58 30 56 26 48 Z"),
             ("ink", "M74 48 C66 42 58 46 56 54 C64 58 70 56 74 48 Z"), ("cinnabar", "A 50 30 4"), ("line", "M50 66 L50 74"), ("line", "M42 78 C46 82 54 82 58 78")],
    "monster": [("main", "M14 34 L6 6 L32 20 C44 14 56 14 68 20 L94 6 L86 34 C96 66 80 92 50 92 C20 92 4 66 14 34 Z"), ("gold", "A 34 48 9"), ("gold", "A 66 48 9"), ("ink", "A 35 49 4"), ("ink", "A 65 49 4"),
                ("ink", "M28 66 L72 66 C68 82 32 82 28 66 Z"), ("white", "M34 66 L42 66 L38 74 Z"), ("white", "M58 66 L66 66 L62 74 Z")],
    # --- signs ---
    "clock": [("main", "A 50 50 42"), ("paper", "A 50 50 33"), ("line", "M50 28 L50 52 L66 60"), ("gold", "A 50 51 4")],
    "gear": [("main", star(9, 46, 34, 50, 50) + " A 50 50 14"), ("pale", "A 50 50 26 A 50 50 14")],
    "lock": [("gold", "M28 46 C26 8 74 8 72 46 L62 46 C62 22 38 22 38 46 Z"), ("main", "M16 44 L84 44 L84 92 L16 92 Z"), ("ink", "A 50 62 7"), ("ink", "M46 62 L54 62 L56 80 L44 80 Z")],
    "key": [("main", "A 28 34 22 A 28 34 10"), ("main", "M42 42 L50 36 L90 78 L86 88 L76 86 L74 76 L66 76 L64 66 Z")],
    "search": [("main", "M62 56 L94 86 L86 94 L56 64 Z"), ("main", "A 40 40 34 A 40 40 24"), ("#e4f6fb", "A 40 40 24"), ("shine", "M26 38 C28 30 34 26 40 26")],
    "home": [("main", "M50 8 L96 46 L84 54 L50 28 L16 54 L4 46 Z"), ("paper", "M20 50 L50 28 L80 50 L80 90 L20 90 Z"), ("wood", "M42 58 L58 58 L58 90 L42 90 Z")],
    "arrow": [("main", "M50 10 L90 54 L66 54 L66 90 L34 90 L34 54 L10 54 Z")],
    "chevron": [("main", "M66 8 L80 22 L52 50 L80 78 L66 92 L24 50 Z")],
    "plus": [("main", "M40 12 L60 12 L60 40 L88 40 L88 60 L60 60 L60 88 L40 88 L40 60 L12 60 L12 40 L40 40 Z")],
    "minus": [("main", "M12 40 L88 40 L88 60 L12 60 Z")],
    "cross": [("main", "M22 10 L50 38 L78 10 L90 22 L62 50 L90 78 L78 90 L50 62 L22 90 L10 78 L38 50 L10 22 Z")],
    "check": [("main", "M8 52 L22 38 L42 58 L80 14 L94 28 L42 86 Z")],
    "question": [("main", "M28 32 C28 2 76 2 76 32 C76 52 58 50 58 68 L42 68 C42 44 60 46 60 32 C60 20 44 20 44 32 Z"), ("main", "A 50 84 9")],
    "alarm": [("main", "M50 6 L96 88 L4 88 Z"), ("white", "M44 34 L56 34 L54 62 L46 62 Z"), ("white", "A 50 73 6")],
    "refresh": [("main", "M50 12 C72 12 84 26 88 42 L98 40 L84 64 L64 46 L75 44 C72 32 62 25 50 25 C36 25 26 36 25 48 L12 48 C13 28 28 12 50 12 Z"),
                ("main", "M50 90 C28 90 16 76 12 60 L4 62 L16 38 L36 56 L25 58 C28 70 38 77 50 77 C62 77 72 68 75 56 L88 56 C86 76 70 90 50 90 Z")],
    "sound": [("main", "M8 36 L28 36 L52 14 L52 86 L28 64 L8 64 Z"), ("main", "M62 30 C74 42 74 58 62 70 L68 76 C86 60 86 40 68 24 Z")],
    "pen": [("main", "M70 8 L92 30 L34 88 L12 66 Z"), ("ink", "M12 66 L34 88 L4 96 Z"), ("gold", "M64 14 L86 36 L78 44 L56 22 Z")],
    "hammer": [("wood", "M44 40 L56 52 L22 92 L8 80 Z"), ("main", "M36 22 L58 4 L94 40 L78 60 Z"), ("pale", "M42 22 L58 10 L68 20 L52 36 Z")],
    "trophy": [("gold", "M24 10 L76 10 C76 44 66 56 50 60 C34 56 24 44 24 10 Z"), ("gold", "M24 18 L8 18 C8 38 18 46 30 46 L28 38 C20 36 16 32 16 26 L24 26 Z"), ("gold", "M76 18 L92 18 C92 38 82 46 70 46 L72 38 C80 36 84 32 84 26 L76 26 Z"),
               ("golddeep", "M44 58 L56 58 L58 78 L42 78 Z"), ("main", "M26 78 L74 78 L78 92 L22 92 Z")],
    "wheel": [("main", "A 50 50 44"), ("goldlight", "M50 50 L50 8 C62 8 74 13 82 22 Z"), ("goldlight", "M50 50 L92 50 C92 62 87 74 78 82 Z"), ("goldlight", "M50 50 L50 92 C38 92 26 87 18 78 Z"),
              ("goldlight", "M50 50 L8 50 C8 38 13 26 22 18 Z"), ("cinnabar", "A 50 50 12")],
    "play": [("main", "M20 10 L88 50 L20 90 Z")],
    "eye": [("white", "M4 50 C24 18 76 18 96 50 C76 82 24 82 4 50 Z"), ("main", "A 50 50 20"), ("ink", "A 50 50 9"), ("white", "A 56 44 4")],
    "skull": [("paper", "M14 44 C14 0 86 0 86 44 C86 58 78 64 74 68 L74 88 L26 88 L26 68 C22 64 14 58 14 44 Z"), ("ink", "A 34 46 10"), ("ink", "A 66 46 10"), ("ink", "M46 62 L54 62 L50 70 Z"), ("line", "M42 76 L42 88"), ("line", "M58 76 L58 88")],
    "rune": [("main", "M50 4 L90 28 L90 72 L50 96 L10 72 L10 28 Z"), ("pale", "M50 16 L80 34 L80 66 L50 84 L20 66 L20 34 Z"), ("deep", "M46 26 L54 26 L54 46 L70 38 L70 48 L54 56 L54 76 L46 76 L46 56 L30 64 L30 54 L46 46 Z")],
    "swords": [("#dfe7ea", "M88 6 L94 12 L40 68 L32 60 Z"), ("#f4f7f8", "M12 6 L6 12 L60 68 L68 60 Z"), ("gold", "M24 56 L46 78 L40 84 L18 62 Z"), ("gold", "M76 56 L54 78 L60 84 L82 62 Z"), ("main", "M26 70 L34 78 L18 94 L8 86 Z"), ("main", "M74 70 L66 78 L82 94 L92 86 Z")],
}

_closed = {"line", "shine"}


def draw_motif(brush, name, x, y, size, colour="jade", outline="ink", width=5.0, alpha=1.0):
    """A motif centred on a point, `size` high and wide."""
    if name not in MOTIFS:
        raise ValueError(f"unknown motif {name!r}")
    roles = {"main": colour, "pale": lighter(colour, 0.45), "deep": darker(colour, 0.3)}
    parts = MOTIFS[name]
    ctx = brush.ctx
    if alpha < 1:
        ctx.push_group()
    ctx.save()
    ctx.translate(x - size / 2, y - size / 2)
    ctx.scale(size / 100, size / 100)
    ctx.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    if outline is not None:
        for role, path in parts:
            if role not in _closed:
                brush.path(path).stroke(outline, width * 2)
    for role, path in parts:
        if role == "line":
            brush.path(path).stroke("ink", 3.2, 0.55)
        elif role == "shine":
            brush.path(path).stroke("white", 5, 0.75)
        else:
            tone = roles.get(role, role)
            brush.path(path).fill(brush.down(lighter(tone, 0.22), darker(tone, 0.12), 0, 100), keep=True)
            brush.stroke(darker(tone, 0.45), 1.4, 0.6)
    ctx.restore()
    if alpha < 1:
        ctx.pop_group_to_source()
        ctx.paint_with_alpha(alpha)
    return brush


__all__ = ["MOTIFS", "draw_motif", "rgba"]
