"""Whatever the game asks for by name is in the resource folder, and every text it shows is in the tables."""
import json
import pathlib
import plistlib
import re
import sys
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
from content import tables, texts  # noqa: E402
from texts_test import arguments  # noqa: E402

RESOURCES = ROOT / "build/content"
SOURCES = {path.name: path.read_text("utf-8") for path in sorted((ROOT / "Classes").rglob("*.cpp"))}
FILE = re.compile(r'"([^".\\\n][^"\\\n]*\.(?:png|jpg|plist|ccz|mp3|json|txt|dat))"')
# A picture's name put together around a variable: "UI/skill/skill_" + key + ".png"
JOINED = re.compile(r'"([\w/.]+)"\)?\s*\+[^;"]*?(?:"[._-]"[^;"]*?)*\+\s*"(\w*\.(?:png|jpg|plist|mp3))"')
# The pictures of an animation: frames("star%d.png", 1, 16, ...)
ANIMATION = re.compile(r'\bframes\("([^"]*%d[^"]*)",\s*(\d+),\s*(\d+),')
# A text in quotes, then the "+" that adds to it, if any: "a" + b, or (c ? "a" : "b") + d.
WORD = re.compile(r'"((?:[^"\\\n]|\\.)*)"(?=((?: : "[^"]*"\)|\)?)\s*\+)?)')
ENDING = re.compile(r'\+\s*"\d+"')  # key + "1"
MARK = re.compile(r'"(?:[^"\\]|\\.)*"|[][(){},]')  # a text is passed over as a whole
TEXT_CALL = re.compile(r"\b(?:tr|toast|localForKey)\(")
TEXT_TABLE = re.compile(r"\b(?:LabelRow|ButtonRow<\w+>)\s+\w+\[\]\s*=\s*\{(.*?)\},?\s*\};", re.DOTALL)
# Pictures that only an update package brings, or that are named only to drop them from older versions.
ELSEWHERE = {"map/mapBgLeft2.jpg", "map/mapBg%s%d.jpg", "UI/mainloading/loading_gamebg.jpg", "loading/HK_bg.png"}

TABLES = tables.merge("SECTIONS")


def upTo(last):
    return range(1, last + 1)


def members(*sections):
    """Keys such as "tower.t1"."""
    return [f"{section}.{name}" for section in sections for name in TABLES[section]]


def cards(*kinds):
    return [f"{kind}.{name}" for kind in kinds for name in TABLES["specialcard"][kind]]


def levels(key):
    section, name = key.split(".")
    return [int(level) for level in TABLES[section][name] if str(level).isdigit()]


BUFFS = ("landmineBuff", "soilderBuff", "towerBuff", "heroBuff", "baseBuff")
IN_THE_BAG = members(*BUFFS, "protect", "magic", "order", "vipcard", "suite", "buyResource", "heroXpBook")
WITH_A_PANEL = members("basement", "producer", "storage", "house", "barracks", "techcenter", "bastion", "missilebase",
                       "herohall", "commandCenter", "tower", "defense", "landmine", "box")
OF_THE_ALLIANCE = members("abasement", "aproducer", "amissilebase", "acreditbase", "aherobase", "ahouse", "abattlebase")
HEROES = [kind for roster in TABLES["hero"]["data"].values() for kind in roster]
DRAWS = [card for card in cards("herocard") if card.startswith("herocard.a")]
DAYS = [day for days in TABLES["dailyTask"].values() for day in days.values()]
TIPS = [tip for tips in tables.merge("FILES")["dailyReward.json"]["dailytips"].values() for tip in tips]

# Pictures and sounds whose names the game puts together: each one must be there.
FAMILIES = {
    "UI/buildings/%s_1.png": WITH_A_PANEL + OF_THE_ALLIANCE + members("ornament"),
    "UI/buildings/%s_%d.png": [(key, level) for key in members("basement", "defense") for level in levels(key)] +
                              [(key, level) for key in members("producer", "storage", "house")
                               for level in levels(key) if level % 2],
    "buildings/basement/basic0_%d_body.png": levels("basement.basement"),
    "UI/items/%s_s.png": IN_THE_BAG + DRAWS + cards("heroJfBook", "rescard"),
    "UI/items/%s.png": IN_THE_BAG + members("gold") + [buff + state for buff in BUFFS for state in ("", "_grey")],
    "UI/equipment/%s.png": members("equipment"),
    "UI/diamonds/%s%s.png": [(gem, size) for gem in members("diamond") for size in ("", "_s")],
    "UI/soilders/%s_%s.png": [(kind, size) for kind in [*TABLES["soilders"], *TABLES["missile"]] for size in "lns"],
    "UI/hero/%s.jpg": HEROES,
    "TDLevel%d.png": levels("diamond.d1"),
    "%s": [tip["pic"].split("=")[0] for tip in TIPS],
    "sound_deployC%d.mp3": upTo(10),
    "UI/transform/order_%s.png": "dcbas",
    "UI/skill/skill_%s.png": [f"s{n}" for n in range(1, 9)],
    "vip_%s.png": [0, *TABLES["vipConfig"]],
    "allianceIcon_%d.png": upTo(35),
}

# The same for texts. The plain names of things are held by texts_test.py.
TEXT_FAMILIES = {
    "%s.desc": WITH_A_PANEL + members(*BUFFS, "missile", "protect", "magic", "order", "suite"),
    "%s.propname": members("diamond"),
    "soldier.%s.desc": [kind for kind in TABLES["soilders"] if kind.startswith("c")],
    "heroCardUsed.%s": [card.split(".")[1] for card in DRAWS],
    "heroJfBookUsed.%s": TABLES["specialcard"]["heroJfBook"],
    "achievement%s.%s": [(key[1:], part) for key in TABLES["achievements"] for part in ("name", "desc")],
    "dailyTask%s": {number for days in TABLES["dailyTask"].values() for number in days},
    "dailyTaskcontent.%s": {task for day in DAYS for task in day["_need"]},
    "%s_%s_%d": [(event, part, page) for event in ("chestScroll", "AllianceBattleInfo")
                 for part in ("title", "content") for page in upTo(4)],
    "newAwardDay%s": TABLES["dailySign"],
    "%s": [tip[part] for tip in TIPS for part in ("title", "content")],
    "AllianceSkill%s_%d": [(part, number) for part in ("", "Desc") for number in upTo(8)],
}
# Tables of other editions may use more of what these are given.
SPARE_ARGUMENTS = {"FullSpeedUpgrade_smalldialog"}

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
    for pattern, first, last in ANIMATION.findall(source):
        yield from (pattern % number for number in range(int(first), int(last) + 1))
    source = JOINED.sub(r'"\1*\2"', source)
    for name in FILE.finditer(source):
        yield ("*" if source[:name.start()].rstrip().endswith("+") else "") + name[1].replace("%%", "%")


def argumentsAt(source, at):
    """The arguments of the call whose bracket opens before `at`."""
    depth = 0
    for mark in MARK.finditer(source, at):
        depth += (mark[0] in "({[") - (mark[0] in ")}]")
        if depth < 0 or (depth == 0 and mark[0] == ","):
            yield source[at:mark.start()].strip()
            at = mark.end()
        if depth < 0:
            return


def keys(source):
    """Keys of texts as (key, whether more is put behind it)."""
    for call in TEXT_CALL.finditer(source):
        argument = ENDING.sub("+", next(argumentsAt(source, call.end())).rpartition("?")[2])
        yield from ((word, bool(more)) for word, more in WORD.findall(argument))
    for table in TEXT_TABLE.findall(source):
        yield from ((word, False) for word, _ in WORD.findall(table) if word and not FILE.match(f'"{word}"'))


class Names(unittest.TestCase):
    def test_files(self):
        self.assertTrue(RESOURCES.exists(), "tools/build-content makes the resource folder")
        there = set(resources())
        wanted = {(name, home) for home, source in SOURCES.items() for name in files(source)}
        wanted |= {(pattern % member, "a family") for pattern, family in FAMILIES.items() for member in family}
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
        wanted = [pattern % member for pattern, family in TEXT_FAMILIES.items() for member in family]
        self.assertEqual([key for key in wanted if key not in rows], [])

    def test_calls_give_what_their_texts_take(self):
        rows = texts.read()
        for home, source in SOURCES.items():
            for call in TEXT_CALL.finditer(source):
                first, *values = argumentsAt(source, call.end())
                key = first.strip('"')
                if first.startswith('"') and key in rows and key not in SPARE_ARGUMENTS:
                    with self.subTest(f"{key} in {home}"):
                        self.assertEqual(len(values), len(arguments(rows[key]["en"])))


if __name__ == "__main__":
    unittest.main()
