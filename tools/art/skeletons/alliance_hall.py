"""The grounds of an alliance: its five buildings around a square in the clouds."""

from paint.architecture import gate, hall
from paint.brush import Brush
from paint.landscape import blossom_tree, cloud, ground, hills, mist, pine, ridge, rock, sky, sun
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import glow_of
from skeletons.wide import background, canvas


def grounds(figure, action="animation"):
    """From left to right: warehouse, holy land, temples, treasure mine and shop."""
    b = canvas(figure)
    sky(b, "#5f93b0", "#bfe0da", "#fdeccb", 360)
    sun(b, 1290, 110, 40)
    ridge(b, hills(b, 250, 170, 5), "#8fb0bb", "#f4ead2", 380, 0.6)
    ridge(b, hills(b, 300, 90, 7), "#7ca79d", "#e9e6cc", 390, 0.7)
    mist(b, 330, 90, 0.6)
    ground(b, [(-20, 350), (420, 318), (880, 300), (1340, 318), (1780, 350)], "#97bd84", 460)
    for x, y, size, kind in ((500, 330, 150, pine), (752, 326, 120, blossom_tree), (1010, 326, 120, blossom_tree),
                             (1264, 330, 150, pine), (170, 400, 260, blossom_tree), (1600, 400, 260, pine)):
        kind(b, x, y, size)
    hall(b, 880, 306, 270, 2, "#4f8fb0", 5, "sun")
    hall(b, 615, 320, 170, 1, "#5b9a8d", 3, lanterns=False)
    gate(b, 615, 332, 210, "#3f877c")
    for x, size in ((1080, 90), (1214, 100), (1146, 150)):
        rock(b, x, 334, size, "#8d97a8")
    draw_motif(b, "crystal", 1146, 246, 92, "#8f7cc0", "ink", 4)
    draw_motif(b, "crystal", 1090, 296, 54, "#5fb6c4", "ink", 4)
    draw_motif(b, "crystal", 1206, 292, 60, "#dba24a", "ink", 4)
    hall(b, 363, 372, 250, 2, "#a5673f", 4, "chest")
    hall(b, 1397, 372, 250, 2, "#b9683f", 4, "coin")
    b.oval(880, 620, 820, 210).fill(b.down("#ece3cf", "#c9bda2", 410, 830), keep=True).stroke("#9a8d74", 4)
    for share in (0.82, 0.6, 0.36):
        b.oval(880, 620, 820 * share, 210 * share).stroke("#a99b7d", 3, 0.6)
    background(figure, "grounds", b)
    figure.slot("grounds", "root", "grounds")
    moving, slots = {}, {}
    figure.picture("light", glow_of(200, "#cbb6ff", 0.8), (100, 100))
    figure.bone("light", "root", (266, 134))
    figure.slot("light", "light", "light", additive=True)
    slots["light"] = moves.pulse(8)
    for i, (x, y, size) in enumerate(((-560, 300, 190), (-180, 330, 130), (250, 310, 150), (640, 270, 180))):
        picture = Brush(size * 1.4, size * 0.8, figure.seed + i)
        cloud(picture, picture.w / 2, picture.h * 0.6, size)
        figure.part(f"cloud{i}", "root", (x, y), picture, (picture.w / 2, picture.h * 0.6))
        moving[f"cloud{i}"] = moves.drift(50 if i % 2 else -50, 0, 24, i * 0.23)
    figure.animate(action, 24, moving, slots | {"light": moves.pulse(24)})


def flag(figure, slot="qi1", action="action3"):
    """A pole whose cloth, hung in by the game, moves in the wind."""
    figure.bone("root")
    pole = Brush(60, 150)
    pole.rect(26, 10, 8, 132, 3).fill(pole.across("#5a3720", "#b27c4c", "#5a3720", x0=26, x1=34), keep=True).stroke("ink", 1.5)
    pole.oval(30, 142, 24, 7).fill("#9a958a", keep=True).stroke("#6f675b", 1.5)
    figure.picture("pole", pole, (30, 80))
    figure.slot("pole", "root", "pole")
    figure.bone("cloth", "root", (0, 62))
    figure.slot(slot, "cloth")
    figure.animate(action, 3, {"cloth": moves.sway(3, 3)}, {})
