"""Writes the outlines of the words that stickers say, in the app's fonts: `python3 content/stickers/makeWords.py`.

Needs Debian's python3-fonttools.
"""

import json
import pathlib

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

here = pathlib.Path(__file__).parent
fonts = here.parent / "shipped/packages/gui_editor/assets/text_overlay/fonts"


def outline(words, family):
    """The lines of words, each as wide as the sticker, from top to bottom in its middle."""
    font = TTFont(fonts / f"{family}.ttf")
    glyphs, letters = font.getGlyphSet(), font.getBestCmap()
    lines = []
    for line in words.split("\n"):
        pieces, x = [], 0
        for letter in line:
            glyph = glyphs[letters[ord(letter)]]
            pieces.append((glyph, x))
            x += glyph.width
        lines.append((pieces, x))
    widest = max(width for _, width in lines)
    capital = font["OS/2"].sCapHeight or 700
    # Short words are not higher than wide ones are long.
    scale = min(104 / widest, 84 / (capital * 1.25 * len(lines)))
    step = capital * 1.28 * scale
    top = 64 - step * (len(lines) - 1) / 2 + capital * scale / 2
    path = []
    for index, (pieces, width) in enumerate(lines):
        for glyph, x in pieces:
            pen = SVGPathPen(glyphs, lambda number: f"{number:.1f}".removesuffix(".0"))
            left = 64 - width * scale / 2
            move = (scale, 0, 0, -scale, left + x * scale, top + index * step)
            glyph.draw(TransformPen(pen, move))
            path.append(pen.getCommands())
    return "".join(path)


words = json.loads((here / "words.json").read_text())
for name, word in words.items():
    word["path"] = outline(word["text"], word["font"])
(here / "words.json").write_text(json.dumps(words, indent="\t", ensure_ascii=False) + "\n")
