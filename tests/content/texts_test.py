"""A caller fills a text with the same arguments in every language, so a row's languages must agree on them."""
import pathlib
import re
import sys
import unittest

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[2] / "tools"))
from content import tables, texts  # noqa: E402

PLACEHOLDER = re.compile(r"%(?:(\d+)\$)?(\.\d+)?(.?)")


def arguments(text):
    """The kind of each argument that the text takes, by position; None when it is no sound format."""
    found, numbered = {}, set()
    for number, digits, kind in PLACEHOLDER.findall(text):
        if kind == "%" and not number:
            continue
        if kind not in "sdf" or not kind:
            return None
        numbered.add(bool(number))
        found[int(number or len(found) + 1)] = digits + kind
    return found if len(numbered) < 2 else None


class Texts(unittest.TestCase):
    rows = texts.read()

    def test_rows_are_complete(self):
        for key, row in self.rows.items():
            with self.subTest(key):
                self.assertEqual(set(row), set(texts.LANGUAGES))
                self.assertTrue(all(text.strip() for text in row.values()))

    def test_languages_take_the_same_arguments(self):
        for key, row in self.rows.items():
            expected = arguments(row["en"])
            with self.subTest(key):
                self.assertIsNotNone(expected)
                self.assertEqual({language: expected for language in row},
                                 {language: arguments(text) for language, text in row.items()})

    def test_scripts(self):
        """A row pasted into the wrong column shows in its letters."""
        letters = {"zh": "[\u4e00-\u9fff]", "kr": "[\uac00-\ud7a3]", "ar": "[\u0600-\u06ff]",
                   "jp": "[\u3040-\u30ff\u4e00-\u9fff]", "ru": "[\u0400-\u04ff]"}
        for language, script in letters.items():
            plain = [key for key, row in self.rows.items()
                     if not re.search(script, row[language]) and row[language] != row["en"]
                     and re.search(r"\w", row[language])]
            with self.subTest(language):
                self.assertEqual(plain, [])

    def test_everything_in_the_tables_has_a_name(self):
        sections = tables.merge("SECTIONS")
        names = [f"{section}.{name}" for section in (
            "basement", "producer", "storage", "house", "barracks", "techcenter", "bastion", "missilebase", "herohall",
            "commandCenter", "tower", "defense", "landmine", "obstacle", "ornament", "abasement", "aproducer",
            "amissilebase", "acreditbase", "aherobase", "ahouse", "abattlebase", "equipment", "protect", "suite",
            "diamond", "magic", "order", "gold", "buyResource", "vipcard", "heroXpBook", "basementMap", "landmineBuff",
            "soilderBuff", "towerBuff", "heroBuff", "baseBuff") for name in sections[section]]
        names += [f"soldiers.name.{kind}" for kind in sections["soilders"]]
        names += [f"missile.name.{kind}" for kind in sections["missile"]]
        names += [f"heroName_{kind}" for roster in sections["hero"]["data"].values() for kind in roster]
        names += list(sections["specialcard"])
        self.assertEqual([name for name in names if name not in self.rows], [])


if __name__ == "__main__":
    unittest.main()
