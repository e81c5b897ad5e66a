"""Whatever the game asks for by name is in the resource folder, and every text it shows is in the tables."""
import json
import pathlib
import plistlib
import re
import sys
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
from content import texts  # noqa: E402

RESOURCES = ROOT / "build/content"
SOURCES = {path.name: path.read_text("utf-8") for path in sorted((ROOT / "Classes").rglob("*.cpp"))}
FILE = re.compile(r'"([^".\\\n][^"\\\n]*\.(?:png|jpg|plist|ccz|mp3|json|txt|dat))"')
# "UI/skill/skill_" + key + ".png"
JOINED = re.compile(r'"([\w/.]+)"\)?\s*\+[^;"]*?(?:"[._-]"[^;"]*?)*\+\s*"(\w*\.(?:png|jpg|plist|mp3))"')
# A text, and whether more is put behind it, or behind the choice of which it is the first half.
WORD = re.compile(r'"((?:[^"\\\n]|\\.)*)"(?=((?: : "[^"]*"\)|\)?)\s*\+)?)')
ENDING = re.compile(r'\+\s*"\d+"')  # key + "1"
TEXT_CALL = re.compile(r"\b(?:tr|toast|localForKey)\(")
TEXT_TABLE = re.compile(r"\b(?:LabelRow|ButtonRow<\w+>)\s+\w+\[\]\s*=\s*\{(.*?)\n\s*\};", re.DOTALL)
# Brought by an update package, whose kind depends on them, or named only to drop pictures of older versions.
ELSEWHERE = {"map/mapBgLeft2.jpg", "map/mapBg%s%d.jpg", "UI/mainloading/loading_gamebg.jpg", "loading/HK_bg.png"}

# Pictures whose names the game puts together from its tables: each one must be there.
FAMILIES = {
    "UI/transform/order_%s.png": "dcbas",
    "UI/skill/skill_%s.png": [f"s{n}" for n in range(1, 9)],
    "UI/items/%s.png": [group + "Buff" + state for group in ("landmine", "soilder", "tower", "hero", "base")
                        for state in ("", "_grey")],
    "vip_%d.png": range(11),
    "allianceIcon_%d.png": range(1, 17),
}

# Sources that name some of their pictures without the beginning that these share.
BEGINNINGS = {"DVMagic.cpp": "magicT*", "BattlefieldUICtrl.cpp": "UI/battlefield/battlefield_"}


def resources():
    """Every file and every frame of an atlas; sounds are asked for without their folder."""
    for file in RESOURCES.rglob("*"):
        if file.suffix == ".plist":
            yield from plistlib.loads(file.read_bytes())["frames"]
        if file.is_file():
            yield str(file.relative_to(RESOURCES))
            if file.suffix == ".mp3":
                yield file.name


def files(source):
    """Names of files and frames; * stands for what is joined to them as the game runs."""
    source = JOINED.sub(r'"\1*\2"', source)
    for name in FILE.finditer(source):
        yield ("*" if source[:name.start()].rstrip().endswith("+") else "") + name[1].replace("%%", "%")


def firstArgument(source, at):
    """The first argument of the call whose bracket opens before `at`, without the condition of a choice."""
    depth = 0
    for end in range(at, len(source)):
        depth += (source[end] in "({") - (source[end] in ")}")
        if depth < 0 or (depth == 0 and source[end] == ","):
            return source[at:end].rpartition("?")[2]
    return ""


def keys(source):
    """Keys of texts as (key, whether more is put behind it)."""
    for call in TEXT_CALL.finditer(source):
        argument = ENDING.sub("+", firstArgument(source, call.end()))
        yield from ((word, bool(more)) for word, more in WORD.findall(argument))
    for table in TEXT_TABLE.findall(source):
        yield from ((word, False) for word, _ in WORD.findall(table) if word and not FILE.match(f'"{word}"'))


class Names(unittest.TestCase):
    def test_files(self):
        self.assertTrue(RESOURCES.exists(), "tools/build-content makes the resource folder")
        there = set(resources())
        wanted = {(name, home) for home, source in SOURCES.items() for name in files(source)}
        wanted |= {(pattern % member, "a family") for pattern, members in FAMILIES.items() for member in members}
        wanted |= {(name, home.name) for home in (RESOURCES / "buildings").glob("*.json")
                   for name in FILE.findall(home.read_text())}
        stems = "\n".join(there)
        for name, home in sorted(wanted):
            if name in there or name.lstrip("*") in ELSEWHERE:
                continue
            if home.endswith(".json"):
                folder = "buildings/" + home.split("_")[0] + "/"
                if folder + name in there:
                    continue
            # %d, %s, $ and * stand for what the game puts there: one such picture at least must exist.
            pattern = re.sub(r"%\w|\\\$|\\\*", r"[^\\n]*", re.escape(name))
            if home in BEGINNINGS:
                pattern = "(%s)?%s" % (BEGINNINGS[home].replace("*", ".*"), pattern)
            with self.subTest(f"{name} in {home}"):
                self.assertTrue(re.search(f"^{pattern}$", stems, re.MULTILINE), "nobody has made it")

    def test_texts(self):
        rows = texts.read()
        for home, source in SOURCES.items():
            for key, more in keys(source):
                with self.subTest(f"{key} in {home}"):
                    begins = more and any(row.startswith(key) for row in rows)
                    ends = key.startswith(".") and any(row.endswith(key) for row in rows)
                    self.assertTrue(key in rows or begins or ends)


if __name__ == "__main__":
    unittest.main()
