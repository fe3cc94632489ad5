#!/usr/bin/python3
"""Draws the card decks as SVG into assets/decks. Run it by hand after a change; it needs python3-fonttools.

All shapes are plain paths and fills, which every small SVG reader understands: no text, clips or references.
A card is 254 x 408. The index stands in all four corners, so that a fan can be read from either side."""

import math
import pathlib

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.ttLib import TTFont

WIDTH, HEIGHT = 254, 408
PAPER, EDGE = "#f8f1e0", "#d9ccb0"
RED, BLACK, GREEN, GOLD, DARK_GOLD = "#b8322a", "#26221f", "#3f7a3a", "#dba43a", "#a87420"
SKIN, HAIR = "#f0cfa8", "#6b4526"

font = TTFont("/usr/share/fonts/opentype/inter/Inter-Bold.otf")
glyphs, cmap, units = font.getGlyphSet(), font.getBestCmap(), font["head"].unitsPerEm


def text(string, x, y, size, fill, squeeze=1.0):
    """Centred on x, standing on y."""
    scale = size / units
    widths = [glyphs[cmap[ord(c)]].width * scale * squeeze for c in string]
    x -= sum(widths) / 2
    out = ""
    for char, width in zip(string, widths):
        pen = SVGPathPen(glyphs, ntos=lambda v: f"{v:.0f}")
        glyphs[cmap[ord(char)]].draw(pen)
        out += (f'<path transform="translate({x:.1f} {y:.1f}) scale({scale * squeeze:.4f} {-scale:.4f})" '
                f'fill="{fill}" d="{pen.getCommands()}"/>')
        x += width
    return out


def path(d, fill, stroke=None, width=0):
    line = f' stroke="{stroke}" stroke-width="{width}" stroke-linejoin="round"' if stroke else ""
    return f'<path d="{d}" fill="{fill}"{line}/>'


def circle(x, y, r, fill, stroke=None, width=0):
    line = f' stroke="{stroke}" stroke-width="{width}"' if stroke else ""
    return f'<circle cx="{x}" cy="{y}" r="{r}" fill="{fill}"{line}/>'


def place(content, x, y, scale=1.0, turn=0):
    return f'<g transform="translate({x:.1f} {y:.1f}) rotate({turn}) scale({scale:.3f})">{content}</g>'


# --- Suits, each within 100 x 100 around the origin, y down

HEART = path("M0 42C-14 24-46 8-46-18C-46-36-33-46-20-46C-10-46-3-40 0-31C3-40 10-46 20-46C33-46 46-36 46-18"
             "C46 8 14 24 0 42Z", RED)
DIAMOND = path("M0-48C8-30 22-12 38 0C22 12 8 30 0 48C-8 30-22 12-38 0C-22-12-8-30 0-48Z", RED)
SPADE = path("M0-48C12-26 44-10 44 14C44 28 34 36 23 36C14 36 7 32 4 25C5 36 9 43 17 48L-17 48C-9 43-5 36-4 25"
             "C-7 32-14 36-23 36C-34 36-44 28-44 14C-44-10-12-26 0-48Z", BLACK)
CLUB = (circle(0, -24, 21.5, BLACK) + circle(-23, 12, 21.5, BLACK) + circle(23, 12, 21.5, BLACK) +
        path("M-9-6L9-6L4 16C5 34 9 43 17 48L-17 48C-9 43-5 34-4 16Z", BLACK))

ACORN = (path("M-24-8C-26 20-14 38 0 48C14 38 26 20 24-8Z", GOLD, DARK_GOLD, 3) +
         path("M-12-4C-13 14-8 28 0 38", "none", "#f3cf7c", 5) +
         path("M-31-6C-33-28-16-36 0-36C16-36 33-28 31-6C20 0-20 0-31-6Z", GREEN, "#2c5a2a", 3) +
         path("M-3-35L-5-48L5-48L4-35Z", HAIR) + path("M-20-14L-12-26M-6-12L0-28M8-12L14-26M20-12L24-20", "none", "#2c5a2a", 3))
LEAF = (path("M0-48C14-34 42-24 40 2C39 20 24 28 4 24L4 24C5 36 8 42 14 48L4 48C-1 42-4 34-4 24C-24 28-39 20-40 2"
             "C-42-24-14-34 0-48Z", GREEN, "#2c5a2a", 3) +
        path("M0-34L0 22M0 8L-22-6M0 8L22-6M0-8L-16-20M0-8L16-20", "none", "#7fb06f", 4))
GERMAN_HEART = HEART + path("M-30-16C-30-27-25-33-18-33", "none", "#dc7a70", 6)
BELL = (circle(0, 2, 38, GOLD, DARK_GOLD, 3) + path("M-37 6C-20 14 20 14 37 6L36 14C20 22-20 22-36 14Z", RED) +
        circle(0, 26, 5, BLACK) + path("M-2 26L2 26L2 39L-2 39Z", BLACK) + circle(-13, -14, 9, "#f3cf7c") +
        path("M-8-36L-8-46L8-46L8-36Z", DARK_GOLD))

SUITS = {
    "french": {"diamonds": (DIAMOND, RED), "hearts": (HEART, RED), "spades": (SPADE, BLACK), "clubs": (CLUB, BLACK)},
    "german": {"diamonds": (BELL, "#a36a12"), "hearts": (GERMAN_HEART, RED), "spades": (LEAF, "#2f6a2d"),
               "clubs": (ACORN, "#4b3a22")},
}
LABELS = {
    "french": {1: "A", 11: "J", 12: "Q", 13: "K"},
    "german": {1: "A", 11: "U", 12: "O", 13: "K"},
}
# The same deck with other letters: only the cards that differ.
TRANSLATED = {"french_de": ("french", {11: "B", 12: "D"})}
VALUES = [1, 7, 8, 9, 10, 11, 12, 13]

PIPS = {  # columns -1, 0, 1; rows from the top (-1) to the middle (0); the lower half mirrors it
    7: [(-1, -1), (1, -1), (-1, 0), (1, 0), (0, -0.5)],
    8: [(-1, -1), (1, -1), (-1, 0), (1, 0), (0, -0.5)],
    9: [(-1, -1), (1, -1), (-1, -1 / 3), (1, -1 / 3), (0, 0)],
    10: [(-1, -1), (1, -1), (-1, -1 / 3), (1, -1 / 3), (0, -2 / 3)],
}


def pips(value, suit):
    spots = set()
    for column, row in PIPS[value]:
        spots.add((column, row))
        if row != 0 and not (value == 7 and column == 0):
            spots.add((column, -row))
    out = ""
    for column, row in sorted(spots):
        out += place(suit, WIDTH / 2 + column * 41, HEIGHT / 2 + row * 116, 0.54, 180 if row > 0 else 0)
    return out


# --- Courts: a half figure above the middle line, and the same one turned

def court(value, suit, colour, german):
    robe, trim = {1: (RED, GOLD)}.get(0, (colour, GOLD))
    second = "#2f5d7c" if colour in (RED, "#a36a12") else "#8f2f2a"
    body = path("M-74 0L-74-18C-70-44-44-56-22-60L22-60C44-56 70-44 74-18L74 0Z", robe)
    body += path("M-24-60L0 0L24-60Z", second) + path("M-24-60L0-2L24-60", "none", trim, 5)
    body += path("M-74-14L-48-22L-48 0L-74 0ZM74-14L48-22L48 0L74 0Z", second)
    body += path("M-48 0L-48-42M48 0L48-42", "none", trim, 4)
    for spot in (-62, 62):
        body += circle(spot, -30, 4, trim)
    neck = path("M-10-74L10-74L12-56L0-48L-12-56Z", "#ddb68c")
    face = path("M-21-108C-21-122 21-122 21-108L20-88C17-74 8-68 0-68C-8-68-17-74-20-88Z", SKIN)
    eyes = (circle(-8, -96, 2.4, BLACK) + circle(8, -96, 2.4, BLACK) +
            path("M-13-102L-4-103M13-102L4-103", "none", HAIR, 2.2) + path("M0-95L-2-87L2-87", "none", "#c4936a", 2))
    mouth = path("M-5-79C-2-77 2-77 5-79", "none", "#a8483c", 2.4)
    if value == 13:  # a crown and a beard
        hair = path("M-27-112C-30-90-28-78-24-70L-18-76L-20-110ZM27-112C30-90 28-78 24-70L18-76L20-110Z", HAIR)
        beard = path("M-20-88C-18-84-8-86 0-83C8-86 18-84 20-88C20-66 9-54 0-50C-9-54-20-66-20-88Z", HAIR) + mouth
        hat = (path("M-29-112L-35-142L-18-127L0-148L18-127L35-142L29-112C14-118-14-118-29-112Z", GOLD, DARK_GOLD, 2.5) +
               circle(0, -148, 4, second) + circle(-35, -142, 3.5, second) + circle(35, -142, 3.5, second) +
               circle(0, -123, 4, RED))
        figure = body + neck + hair + face + eyes + beard + hat
    elif value == 12 and not german:  # long hair and a small crown
        hair = path("M0-130C-34-130-36-96-36-66C-30-58-20-58-16-62L-16-104L16-104L16-62C20-58 30-58 36-66"
                    "C36-96 34-130 0-130Z", "#8a4f23")
        hat = (path("M-22-119L-26-138L-11-130L0-144L11-130L26-138L22-119C10-124-10-124-22-119Z", GOLD, DARK_GOLD, 2.5) +
               circle(0, -144, 3.5, second))
        lips = path("M-6-80C-3-82 3-82 6-80C3-76-3-76-6-80Z", "#b5443c")
        pearls = "".join(circle(x, -58 + abs(x) * -0.25, 2.8, PAPER) for x in (-14, -7, 0, 7, 14))
        figure = body + hair + neck + face + eyes + lips + hat + pearls
    else:  # a cap with a feather; the higher German one wears it broad
        hair = path("M-26-112C-29-92-27-80-22-74L-16-84L-18-110ZM26-112C29-92 27-80 22-74L16-84L18-110Z", "#b07a35")
        if value == 12:
            hat = (path("M-42-112C-30-124 30-124 42-112C30-108-30-108-42-112Z", second) +
                   path("M-26-115C-28-138 28-138 26-115Z", second) + path("M-26-116C-14-120 14-120 26-116", "none", trim, 4) +
                   path("M18-120C30-150 46-150 50-136C44-128 32-120 18-120Z", PAPER, EDGE, 1.5))
            moustache = path("M0-84C-6-88-14-84-16-78C-8-80-3-80 0-82C3-80 8-80 16-78C14-84 6-88 0-84Z", "#b07a35")
        else:
            hat = (path("M-27-112C-32-136 10-140 30-126C28-120 27-116 27-112C12-118-12-118-27-112Z", second) +
                   path("M-27-113C-12-119 12-119 27-113", "none", trim, 4) +
                   path("M-18-124C-34-148-50-144-52-132C-44-126-32-120-18-124Z", PAPER, EDGE, 1.5))
            moustache = ""
        figure = body + hair + neck + face + eyes + mouth + moustache + hat
    # the suit beside the head, held up on both sides
    return figure


def framed_court(value, suit, colour, german):
    half = court(value, suit, colour, german)
    middle = path("M-95-4L95-4L95 4L-95 4Z", GOLD)
    return (place(half, WIDTH / 2, HEIGHT / 2, 1.26) + place(half, WIDTH / 2, HEIGHT / 2, 1.26, 180) +
            place(middle, WIDTH / 2, HEIGHT / 2) + place(suit, WIDTH / 2, HEIGHT / 2, 0.44))


def corner(label, suit, colour):
    squeeze = 0.78 if len(label) > 1 else 1
    return text(label, 28, 50, 56, colour, squeeze) + place(suit, 28, 76, 0.4)


def corners(label, suit, colour):
    one = corner(label, suit, colour)
    # The right ones are moved, not mirrored: letters must stay readable.
    out = one + place(one, WIDTH - 56, 0)
    return out + place(out, WIDTH, HEIGHT, 1, 180)


def sheet(content, width=WIDTH, height=HEIGHT):
    return (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
            f'viewBox="0 0 {width} {height}">{content}</svg>\n')


def paper(width=WIDTH, height=HEIGHT, radius=16):
    return (f'<rect x="1" y="1" width="{width - 2}" height="{height - 2}" rx="{radius}" fill="{PAPER}" '
            f'stroke="{EDGE}" stroke-width="2"/>')


def back():
    out = paper() + f'<rect x="13" y="13" width="{WIDTH - 26}" height="{HEIGHT - 26}" rx="9" fill="#7c2f2a"/>'
    for row in range(13):
        for column in range(8):
            x, y = 27 + column * 28.6, 30 + row * 29
            out += path(f"M{x:.1f} {y - 10:.1f}L{x + 10:.1f} {y:.1f}L{x:.1f} {y + 10:.1f}L{x - 10:.1f} {y:.1f}Z",
                        "#93423a")
            out += circle(round(x, 1), round(y, 1), 2.2, "#d9a35a")
    out += f'<rect x="19" y="19" width="{WIDTH - 38}" height="{HEIGHT - 38}" rx="6" fill="none" stroke="#d9a35a" stroke-width="2"/>'
    out += circle(WIDTH / 2, HEIGHT / 2, 46, "#7c2f2a", "#d9a35a", 3)
    return out + place(SPADE.replace(BLACK, "#d9a35a"), WIDTH / 2, HEIGHT / 2, 0.56)


def small_card(label, suit, colour):
    """Readable at 15 units: a label and a suit, nothing else."""
    squeeze = 0.8 if len(label) > 1 else 1
    return (paper(100, 160, 12) + text(label, 50, 74, 84, colour, squeeze) + place(suit, 50, 112, 0.72))


def card(deck, name, value, label):
    """The files of one card."""
    suit, colour = SUITS[deck][name]
    if value == 1:
        middle = place(suit, WIDTH / 2, HEIGHT / 2, 1.5)
    elif value <= 10:
        middle = pips(value, suit)
    else:
        middle = framed_court(value, suit, colour, deck == "german")
    return {f"{name}_{value:02d}": sheet(paper() + middle + corners(label, suit, colour)),
            f"small_{name}_{value:02d}": sheet(small_card(label, suit, colour), 100, 160)}


def write(folder, files):
    folder.mkdir(parents=True, exist_ok=True)
    for name, content in files.items():
        (folder / f"{name}.svg").write_text(content)


def main():
    root = pathlib.Path(__file__).resolve().parents[2] / "assets" / "decks"
    for deck, suits in SUITS.items():
        files = {"card_back": sheet(back()), "blank_0": sheet(back()),
                 "small_blank_0": sheet(paper(100, 160, 12) + '<rect x="8" y="8" width="84" height="144" rx="6" fill="#7c2f2a"/>', 100, 160)}
        for name, (suit, colour) in suits.items():
            files[name] = sheet(place(suit, 50, 50), 100, 100)
            files[name + "_small"] = sheet(place(suit, 20, 20, 0.4), 40, 40)
            for value in VALUES:
                files |= card(deck, name, value, LABELS[deck].get(value, str(value)))
        write(root / deck, files)
    for folder, (deck, labels) in TRANSLATED.items():
        files = {}
        for name in SUITS[deck]:
            for value, label in labels.items():
                files |= card(deck, name, value, label)
        write(root / folder, files)


main()
