"""Makes the fonts for texts that fonts.json names: `python3 content/fonts/makeFonts.py [FONT …]`.

Packages hold each font in many small files, one for a few letters; a text on a film and
ffmpeg need one file with all of them. Of Chinese and Japanese letters it keeps the common
ones, as the oldest national standards list them, and those that names are made of. The
fonts of standIns.json hold the others, for whoever needs them. Needs npm and Debian's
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


# Where the rare second level of an old encoding begins.
second_levels = {"gb2312": 0xD8, "big5": 0xC7, "shift_jis": 0x99, "euc_kr": 0xC9}

# In names, in the app's own texts and in many a caption, all the same.
names = {
    "gb2312": (
        "浏咪喵嗨踝颌粽馄饨螃蜻蜓麋猕琪妍昊晟煜鑫淼昕馨萱睿璐婧媛嫣钰宸奕炜烨琦琨琰瑾瑜璇祺笙筱绮苒苓茜荟莞蓓薇蕙闫霏颢骞骁麒黛婷楠雯峥嵘滢潇熠珂娅倩橘跤尴尬橄榄梵伽镖淇"
        "咧骷髅戟羯鼬鳄蜥蜴豚榈莓泠骰斐醺噘蝙蝠犸獾鲨蛎芙炖喱槟铛轭龇噜恹兮犄粑阱骼啧冥浣猬鹦鹉蛐蟋蟀蟑螂饪霾嘟彗呱筝槌匕庵瑙腓巽俾鞑靼穹愕瞌葩惘飙糗匮跛踱鬓卦髦禅鬈犟牦"
        "咩鹳缤剽喙蜇鳌鱿蚝蚱蜢蚯蚓槿薰苜蓿酢蕈腌莴苣沓菁馍煲箸黏飓跆雳嗒腼铐搋沐嗝柩盥鸢仂珀汶鹘昙迦艮琥绛缃赭螯茉栀榕楸枇杷炝喔呃唔吖噗喏哒咚咔嚓嗖嘀呦谧璀璨旖旎漪缱绻"
        "邂逅憧憬惬眸倏曦粼皎忐忑懵崽狍崂泸泾鄱婺衢邕亳歙黟嵊"
    ),
    "big5": "顴",
    "shift_jis": "澤凛颯瑠澪冴燿絢檸檬邊邉齋齊眞壽國廣櫻龍樂惠曉彌凰琥珀瑛綺渚",
}


def letters_of(encoding, rare=False):
    """Everything that two bytes can say in an old encoding: its first level, or the rest."""
    letters = set()
    for lead in range(0x81, 0xFF):
        if (lead >= second_levels[encoding]) != rare:
            continue
        for trail in range(0x40, 0xFF):
            try:
                letters.update(bytes([lead, trail]).decode(encoding))
            except UnicodeDecodeError:
                pass
    own = set(names.get(encoding, ""))
    return {ord(letter) for letter in (letters - own if rare else letters | own)}


def wanted_letters(entry):
    """None: all that a font has."""
    if entry.get("rare") == "euc_kr":
        return set(range(0xAC00, 0xD7A4)) - letters_of("euc_kr")
    if "rare" in entry:
        return letters_of(entry["rare"], rare=True)
    if "common" not in entry:
        return None
    ranges = [(0x20, 0x530), (0x1F00, 0x2700), (0x3000, 0x3400), (0xFF00, 0xFFF0)]
    letters = {letter for start, end in ranges for letter in range(start, end)}
    return letters.union(*map(letters_of, entry["common"]))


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
    wanted = wanted_letters(entry)
    parts = []
    # Latin letters come first: where files repeat a letter, theirs is the right one.
    for file in sorted(files, key=lambda file: (not re.search(r"-latin-\d+-", file), file)):
        if re.search(r"-(chinese-simplified|chinese-traditional|japanese|korean)-", file):
            continue
        font = TTFont(file)
        letters = set(font.getBestCmap())
        if wanted is not None:
            letters &= wanted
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
    # Some letters are written a little differently elsewhere, and known by another number.
    for table in merged["cmap"].tables:
        for letter, like in entry.get("like", {}).items():
            if ord(like) in table.cmap:
                table.cmap.setdefault(ord(letter), table.cmap[ord(like)])
    file = target / f"{family}.ttf"
    merged.save(file)
    print(family, len(merged.getBestCmap()), "letters,", file.stat().st_size // 1024, "KB")


chosen = sys.argv[1:]
catalog = json.loads((here / "fonts.json").read_text())
stand_ins = json.loads((here / "standIns.json").read_text())
for fonts in [*catalog.values(), stand_ins]:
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
