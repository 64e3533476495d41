"""Fredoka pulls every glyph 150 units towards a following capital V, which runs the I of "LIVE" into its V.

Usage, with Debian's python3-fonttools and python3-brotli:
    python3 scripts/fonts/freeCapitalV.py <fredoka-latin-wght-normal.woff2 of @fontsource-variable/fredoka 5.3.0> src/overlays/fonts/fredoka-latin.woff2
"""

import sys

from fontTools.ttLib import TTFont

source, target = sys.argv[1:]
font = TTFont(source)

# The second lookup holds the rule; the first one kerns the pairs that somebody looked at.
for table in font["GPOS"].table.LookupList.Lookup[1].SubTable:
    if table.Format != 1:
        continue
    for first, pairs in zip(table.Coverage.glyphs, table.PairSet):
        if first == "A":
            continue
        pairs.PairValueRecord = [pair for pair in pairs.PairValueRecord if pair.SecondGlyph != "V"]
        pairs.PairValueCount = len(pairs.PairValueRecord)

font.flavor = "woff2"
font.save(target)
