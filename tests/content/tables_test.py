"""The balance must stay playable, and the tables must hold what the game reads."""
import json
import pathlib
import sys
import tempfile
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
sys.path.insert(0, str(ROOT / "tools"))
from content import tables  # noqa: E402

SECTIONS = tables.merge("SECTIONS")
import buildings  # noqa: E402  (the tables' folder is on the path now)

# Members of every level of a building, and those of some kinds alone.
EVERY_LEVEL = ("_data.life", "resource.ra", "resource.rb", "resource.rc", "time", "repairTime")
MEMBERS = {
    "basement": ("unlock", "res.ra", "_need"), "producer": ("_data.ps", "_data.mp", "_need"),
    "storage": ("storage.ra", "storage.rb", "storage.rc"), "house": ("population",), "barracks": ("_data.population",),
    "missilebase": ("population",), "bastion": ("population", "r", "storage.ra", "storage.rb", "storage.rc"),
    "tower": ("_data.dm", "_data.df", "_data.ls", "_data.r", "_data.an", "_data.br", "_data.air", "reloadPrice",
              "ammoSize"),
    "landmine": ("_data.dm", "_data.br", "_data.sr", "_data.air", "rebuildResource.ra"),
    "abasement": ("csv", "unlock"), "aproducer": ("csv", "unlock"), "defense": (), "techcenter": (), "herohall": (),
    "commandCenter": (),
}
TROOP = ("_data.h", "_data.t", "_data.ft", "type", "isAir", "targetType", "atkRange", "areaRange", "isRange", "atkSpeed")
SUMMON = ("summonTime", "summonLimit", "summonLimitMax")
# Single values that the game looks up by their full path.
PATHS = """commoncfg.magicRecoverSpeed commoncfg.orderRecoverSpeed commoncfg.attackFriendOrder
    allianceConfig.exitAllianceCD rankPointFix changeSoilderAttr.lasttime changeSoilderAttr.to
    changeSoilderAttr.lock.3.price hero.commandLv.maxlv hero.breakCost.breakLv hero.stateUp.addLimit
    hero.stateUp.addEffect hero.stateUp.addCost hero.maxHeroNum.h1 hero.maxHeroNum.h2 hero.expValue
    hero.window.jin.1.gold hero.window.yuan.1.vip hero.sellRatio.4 hero.recruit.1.resource.rc hero.recruit.3.gold
    heroXpBook.x1.xp exWorker.2.gold basementMap.2.gold protect.prt1.hour protect.prt1.cd vipcard.v1.xp order.o1.add
    magic.m1.add diamond.d1.1.addPercent suite.s1.r buyResource.ra1.percent gold.g1.add gold.g1.priceEN gold.f1.dayadd
    specialcard.soildercard.c1.t specialcard.herocard.a1.jf specialcard.heroJfBook.b1.jf
    specialcard.rescard.a1.resource.ra specialcard.missilecard.m1.t vipConfig.10.needCost
    allianceTech.skill.s8.1.need allianceTech.train.addxp allianceTech.donate.4.csv attackBarrier.50.uid
    robResourceRate.-3 robResourceRate.4 dailyTask.10.5._need dailySign.5.r achievements.a21.3.need.v
    landmineBuff.b1.t soilderBuff.b1.m towerBuff.b1.tfire heroBuff.b1.dss baseBuff.b1.lprb""".split()


def at(value, path):
    for name in path.split("."):
        if not isinstance(value, dict) or name not in value:
            return None
        value = value[name]
    return value


def capacity(headquarters):
    """What the storages of a base can hold when all is built and upgraded that its headquarters allow."""
    levels = SECTIONS["storage"]["s1"].values()
    best = max(level["storage"]["ra"] for level in levels
               if level["_need"]["basement.basement"][0] <= headquarters)
    return 2000 + SECTIONS["basement"]["basement"][str(headquarters)]["unlock"]["storage.s1"] * best


class Tables(unittest.TestCase):
    def missing(self, value, paths):
        return [path for path in paths if at(value, path) is None]

    def test_members(self):
        self.assertEqual(self.missing(SECTIONS, PATHS), [])
        for category, own in MEMBERS.items():
            for name, levels in SECTIONS[category].items():
                self.assertEqual(list(levels), [str(n + 1) for n in range(len(levels))])
                for level, row in levels.items():
                    with self.subTest(f"{category}.{name} {level}"):
                        self.assertEqual(self.missing(row, EVERY_LEVEL + own), [])
        for kind, levels in SECTIONS["soilders"].items():
            paid = "rc" if kind.startswith("c10") and kind != "c10" else "rb"
            wanted = (f"resource.{paid}", f"ur.{paid}", "uh", "tcLevel") + (SUMMON if kind[1:] in ("104", "105", "106")
                                                                           and kind[0] != "d" else ())
            with self.subTest(kind):
                self.assertEqual(self.missing(levels["1"], TROOP), [])
                self.assertGreater(levels["1"]["atkSpeed"], 0)  # the game divides by it
                self.assertEqual([self.missing(row, wanted) for row in levels.values()], [[]] * len(levels))
                for value in ("d", "df", "l", "s"):
                    for aptitude in "1234":
                        row = SECTIONS["soilderP"][f"soilders.{kind}"][value][aptitude]
                        self.assertEqual(len(row["addValue"]), len(levels) - 1)

    def test_every_price_fits_into_the_storages(self):
        for category in ("basement", *{category for category, _ in buildings.KINDS}):
            for name, levels in SECTIONS[category].items():
                for level, row in levels.items():
                    room = capacity(row["_need"]["basement.basement"][0])
                    with self.subTest(f"{category}.{name} {level}"):
                        self.assertLessEqual(max(row["resource"]["ra"], row["resource"]["rb"]), room)

    def test_a_kind_can_be_built_as_soon_as_it_is_counted(self):
        for kind, counts in buildings.LIMITS.items():
            with self.subTest(kind):
                self.assertEqual(at(SECTIONS, kind)["1"]["_need"]["basement.basement"], [counts.count(0) + 1])

    def test_the_prizes_of_five_stages_fit_into_the_storages(self):
        stages = [SECTIONS["attackBarrier"][str(n)] for n in range(1, 51)]
        for level in range(1, 11):
            with self.subTest(level):
                self.assertLessEqual(sum(row["loot"]["ra"] for row in stages if row["blevel"] == level), capacity(level))

    def test_combining_the_gems_of_a_box_beats_buying_the_next_level(self):
        for level in (1, 2):
            box = SECTIONS["suite"][f"s{level}"]
            with self.subTest(level):
                self.assertLess(4 * box["gold"] / len(box["r"]), SECTIONS["diamond"]["d1"][str(level + 1)]["gold"])

    def test_a_beginner_does_not_wait(self):
        for category, name in buildings.KINDS:
            first = SECTIONS[category][name]["1"]
            if first["_need"]["basement.basement"][0] <= 2:
                with self.subTest(f"{category}.{name}"):
                    self.assertLessEqual(first["time"], 60)
        self.assertLessEqual(SECTIONS["basement"]["basement"]["2"]["time"], 60)

    def test_what_grows_with_levels_never_falls(self):
        grows = ("_data.life", "_data.dm", "_data.mp", "_data.ps", "time", "population", "storage.ra", "storage.rc")
        for category, name in buildings.KINDS:
            rows = list(SECTIONS[category][name].values())
            for path in grows:
                values = [at(row, path) or 0 for row in rows]
                with self.subTest(f"{category}.{name} {path}"):
                    self.assertEqual(values, sorted(values))

    def test_every_look_names_a_picture(self):
        files = tables.merge("FILES")
        for category, names in buildings.SECTIONS.items():
            for name in names:
                look = files[f"buildings/{category}_{name}.json"]
                with self.subTest(f"{category}.{name}"):
                    self.assertGreater(look["row"], 0)
                    self.assertTrue(look["1-normal"]["DVSprite"]["0"].endswith(".png"))

    def test_the_guided_bases_stand_free(self):
        """Cells are counted back from the map points as the game does it."""
        files = tables.merge("FILES")
        for number, reply in files["checketPoint.json"].items():
            taken = []
            for category, names in reply["d"]["b"].items():
                for name, built in names.items():
                    cells = files[f"buildings/{category}_{name}.json"]["row"]
                    for record in built["_ab"].values():
                        across, down = record["x"] - 1280, record["y"] - 14 * cells - 408
                        first = ((across / 2 + down) // 28, (down - across / 2) // 28)
                        taken += [(first[0] + x, first[1] + y) for x in range(cells) for y in range(cells)]
            with self.subTest(number):
                self.assertEqual(len(taken), len(set(taken)))
                self.assertTrue(all(2 <= at <= 41 for cell in taken for at in cell))

    def test_the_packed_configuration_reads_back(self):
        amounts = json.loads((ROOT / "content/settings.json").read_text())
        with tempfile.TemporaryDirectory() as folder:
            tables.build(pathlib.Path(folder))
            packed = (pathlib.Path(folder) / "config.dat").read_bytes()
        plain = bytes((byte - amounts["scrambleOdd" if n % 2 else "scrambleEven"]) % 256 for n, byte in enumerate(packed))
        self.assertEqual(json.loads(plain), json.loads(json.dumps(SECTIONS)))


if __name__ == "__main__":
    unittest.main()
