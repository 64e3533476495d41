"""Fredoka has no Ğ, ğ, İ, Ş and ş: this makes them of its own letters and marks, in every weight.

Usage, with Debian's python3-fonttools and python3-brotli, and fredoka-latin-ext-wght-normal.woff2 of
@fontsource-variable/fredoka 5.3.0 as src/overlays/fonts/fredoka-latin-ext.woff2:
    python3 scripts/fonts/addTurkishLetters.py
"""

from math import cos, pi, sin

from fontTools.pens.ttGlyphPen import TTGlyphPen
from fontTools.ttLib import TTFont
from fontTools.ttLib.tables.TupleVariation import TupleVariation
from fontTools.varLib.instancer import instantiateVariableFont

FONTS = "src/overlays/fonts/fredoka-"
LATIN, TARGET = FONTS + "latin.woff2", FONTS + "latin-ext.woff2"
LIGHT, BOLD = 300, 700


def outline(font, name, contour=None):
    """The contours of a letter as lists of (x, y, is on the curve)."""
    coordinates, ends, flags = font["glyf"][name].getCoordinates(font["glyf"])
    starts = [0, *(end + 1 for end in ends)]
    contours = [
        [(x, y, flag & 1) for (x, y), flag in zip(coordinates[start : end + 1], flags[start : end + 1])]
        for start, end in zip(starts, ends)
    ]
    return contours if contour is None else [contours[contour]]


def box(contours):
    points = [point for contour in contours for point in contour]
    xs, ys = [x for x, *_ in points], [y for _, y, _ in points]
    return min(xs), min(ys), max(xs), max(ys)


def middle(contours):
    left, _, right, _ = box(contours)
    return (left + right) / 2


def moved(contours, x, y):
    return [[(px + x, py + y, on) for px, py, on in contour] for contour in contours]


def arc(x, y, radius, start, end, steps):
    """Quadratic curves, without the last point: the next arc begins there."""
    turn = (end - start) / steps
    points = []
    for step in range(steps):
        angle = start + step * turn
        bend = radius / cos(turn / 2)
        points.append((x + radius * cos(angle), y + radius * sin(angle), 1))
        points.append((x + bend * cos(angle + turn / 2), y + bend * sin(angle + turn / 2), 0))
    return points


def breve(font):
    """A bow with round ends, as wide as the tilde's stroke is thick and about as wide as the tilde."""
    _, bottom, _, top = box(outline(font, "uni0304"))
    left, _, right, _ = box(outline(font, "tildecomb"))
    half = (top - bottom) / 2
    start, end = pi * 1.1, pi * 1.9
    radius = ((right - left) * 0.85 / 2 - half) / cos(pi * 0.1)
    ends = [(radius * cos(angle), radius * sin(angle)) for angle in (start, end)]
    points = [
        *arc(0, 0, radius + half, start, end, 6),
        *arc(*ends[1], half, end, end + pi, 4),
        *arc(0, 0, radius - half, end, start, 6),
        *arc(*ends[0], half, start + pi, start + 2 * pi, 4),
    ]
    # Outlines run clockwise.
    return [points[:1] + points[:0:-1]]


def letters(font):
    """By character: its glyph's name, the letter that gives its width, and its contours."""
    cedilla, bow, dot = outline(font, "uni0327"), breve(font), outline(font, "i", 1)
    marks = box(outline(font, "tildecomb"))[1]
    # As far as the tilde and the two dots rise over a capital.
    rise = 180

    def over(name, mark, bottom):
        base = outline(font, name)
        return name, base + moved(mark, middle(base) - middle(mark), bottom - box(mark)[1])

    def under(name):
        base = outline(font, name)
        return name, base + moved(cedilla, middle(base) - middle(cedilla) + 12, 0)

    return {
        # Its lowest point stands over the letter's highest.
        "Ğ": ("Gbreve", *over("G", bow, marks + rise + 15)),
        "ğ": ("gbreve", *over("g", bow, marks + 25)),
        "İ": ("Idotaccent", *over("I", dot, marks + rise + 10)),
        "Ş": ("Scedilla", *under("S")),
        "ş": ("scedilla", *under("s")),
    }


def draw(contours):
    pen = TTGlyphPen(None)
    for contour in contours:
        first = next(index for index, (*_, on) in enumerate(contour) if on)
        turned = contour[first:] + contour[:first]
        pen.moveTo(turned[0][:2])
        waiting = []
        for x, y, on in [*turned[1:], turned[0]]:
            waiting.append((x, y))
            if on:
                pen.qCurveTo(*waiting) if len(waiting) > 1 else pen.lineTo(waiting[0])
                waiting = []
        pen.closePath()
    return pen.glyph()


latin = {
    weight: instantiateVariableFont(TTFont(LATIN), {"wght": weight}, optimize=False) for weight in (LIGHT, BOLD)
}
light, bold = (letters(latin[weight]) for weight in (LIGHT, BOLD))
target = TTFont(TARGET)
# Read before the glyphs are more than it knows of.
changes_of = target["gvar"].variations
for character, (name, base, contours) in light.items():
    thin, thick = draw(contours), draw(bold[character][2])
    target["glyf"][name] = thin
    widths = [latin[weight]["hmtx"][base][0] for weight in (LIGHT, BOLD)]
    target["hmtx"][name] = (widths[0], box(contours)[0].__round__())
    changes = [
        (round(x2) - round(x1), round(y2) - round(y1))
        for (x1, y1), (x2, y2) in zip(thin.coordinates, thick.coordinates, strict=True)
    ]
    # The last four stand for the letter's own box: its left end, its width, its top and its bottom.
    changes += [(0, 0), (widths[1] - widths[0], 0), (0, 0), (0, 0)]
    changes_of[name] = [TupleVariation({"wght": (0.0, 1.0, 1.0)}, changes)]
    for table in target["cmap"].tables:
        table.cmap[ord(character)] = name
# The widths of all weights a second time; without it they are read with the outlines.
if "HVAR" in target:
    del target["HVAR"]
target.flavor = "woff2"
target.save(TARGET)
