"""Makes the fonts for texts that fonts.json names: `python3 content/fonts/makeFonts.py [FONT …]`.

Packages hold each font in many small files, one for a few letters; a text on a film and
ffmpeg need one file with all of them. Of Chinese, Japanese and Korean letters it keeps
the common ones, as the oldest national standards list them. Needs npm and Debian's
python3-fonttools and python3-brotli.
"""

import glob
import json
import pathlib
import re
import subprocess
import sys
import tarfile
import tempfile

from fontTools import merge, subset
from fontTools.ttLib import TTFont

here = pathlib.Path(__file__).parent
target = here.parent / "shipped/packages/gui_editor/assets/text_overlay/fonts"


def common_letters(encoding):
    """Everything that two bytes can say in an old encoding, without the rare second level."""
    letters = set()
    for lead in range(0x81, 0xFF):
        if encoding == "gb2312" and lead >= 0xD8:
            continue
        if encoding == "shift_jis" and lead >= 0x99:
            continue
        if encoding == "euc_kr" and lead >= 0xC9:
            continue
        for trail in range(0x40, 0xFF):
            try:
                letters.update(bytes([lead, trail]).decode(encoding))
            except UnicodeDecodeError:
                pass
    return {ord(letter) for letter in letters}


def fetch(package, folder):
    name = subprocess.run(
        ["npm", "pack", "--silent", f"@fontsource/{package}"],
        cwd=folder,
        capture_output=True,
        text=True,
        check=True,
    ).stdout.strip()
    with tarfile.open(folder / name) as archive:
        archive.extractall(folder)
    return folder / "package"


def make(family, entry, folder):
    source = fetch(entry["package"], folder)
    weight = entry.get("weight", 400)
    files = glob.glob(f"{source}/files/*-{weight}-normal.woff2")
    wanted = common_letters(entry["common"]) if "common" in entry else None
    parts = []
    # Latin letters come first: where files repeat a letter, theirs is the right one.
    for file in sorted(files, key=lambda file: (not re.search(r"-latin-\d+-", file), file)):
        if re.search(r"-(chinese-simplified|chinese-traditional|japanese|korean)-", file):
            continue
        font = TTFont(file)
        letters = set(font.getBestCmap())
        if wanted is not None:
            letters &= wanted | set(range(0x20, 0x250)) | set(range(0x2000, 0x2070))
        if not letters:
            continue
        options = subset.Options()
        options.layout_features = ["*"]
        options.hinting = False
        options.drop_tables += ["vhea", "vmtx", "VORG", "BASE", "STAT", "DSIG", "meta"]
        options.name_IDs = [0, 1, 2, 4, 6, 13, 14]
        small = subset.Subsetter(options)
        small.populate(unicodes=letters)
        small.subset(font)
        part = folder / f"part{len(parts)}.ttf"
        font.flavor = None
        font.save(part)
        parts.append(str(part))
    merged = merge.Merger().merge(parts) if len(parts) > 1 else TTFont(parts[0])
    file = target / f"{family}.ttf"
    merged.save(file)
    print(family, len(merged.getBestCmap()), "letters,", file.stat().st_size // 1024, "KB")


chosen = sys.argv[1:]
for fonts in json.loads((here / "fonts.json").read_text()).values():
    for family, entry in fonts.items():
        if "package" in entry and (not chosen or family in chosen):
            with tempfile.TemporaryDirectory() as folder:
                make(family, entry, pathlib.Path(folder))

copyrights = {}
for file in sorted(target.glob("*.ttf")):
    names = TTFont(file)["name"]
    copyrights[file.stem] = {
        "copyright": names.getDebugName(0),
        "licence": "Apache-2.0" if "Apache" in (names.getDebugName(13) or "") else "OFL-1.1",
    }
(here / "copyrights.json").write_text(
    json.dumps(copyrights, indent="\t", ensure_ascii=False) + "\n"
)
