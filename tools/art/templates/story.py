"""What stands over a story."""


def caption(b, text):
    """A button over a picture: its word on ink glass."""
    b.rect(2, 2, b.w - 4, b.h - 4, b.h / 2 - 2).fill((0.1, 0.12, 0.16, 0.62), keep=True).stroke("gold", 1.6, 0.85)
    b.text(text, b.w / 2, b.h / 2, b.h * 0.46, "#fff3da")
