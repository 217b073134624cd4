"""What plays over a story."""

from paint.brush import Brush
from paint.ornament import curl
from skeletons.effects import HIDDEN, SHOWN


def chapter_card(figure, seconds=3.2):
    """A band unrolls across the screen, holds a chapter's title in the slot "zi", and goes."""
    figure.bone("root")
    band = Brush(1200, 160)
    band.rect(0, 4, 1200, 152).fill(
        band.across((0.1, 0.12, 0.16, 0), (0.1, 0.12, 0.16, 0.88), (0.1, 0.12, 0.16, 0.88), (0.1, 0.12, 0.16, 0)))
    for y in (4, 154):
        band.rect(0, y, 1200, 2).fill(band.across((0.9, 0.7, 0.3, 0), (1, 0.9, 0.6, 1), (0.9, 0.7, 0.3, 0)))
    for x in (250, 950):
        curl(band, x, 80, 110, "goldlight", 0.6, flip=x > 600)
    figure.part("band", "root", (0, 0), band, (600, 80))
    figure.bone("zi", "root", (0, -40))
    figure.slot("zi", "zi", color=HIDDEN)
    figure.animate("action", seconds, {"band": {"scale": [[0, 0.1, 1, "out"], [0.5, 1, 1]]}}, {
        "band": {"color": [[0, SHOWN], [seconds - 0.5, SHOWN], [seconds, HIDDEN]]},
        "zi": {"color": [[0.3, HIDDEN], [0.8, SHOWN], [seconds - 0.5, SHOWN], [seconds, HIDDEN]]}
    })
