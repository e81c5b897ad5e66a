"""The packed files must come back byte for byte when the game shifts them back."""
import pathlib
import sys
import tempfile
import unittest

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parents[2] / "tools"))
from content import scrambler  # noqa: E402


def as_the_game_reads(data, even, odd):
    return bytes((byte - (odd if at % 2 else even)) % 256 for at, byte in enumerate(data))


class Scrambler(unittest.TestCase):
    def test_round_trip(self):
        for plain in (b"", b"x", bytes(range(256)) * 2 + b"\xff"):
            packed = scrambler.shift(plain, 37, 251)
            self.assertEqual(as_the_game_reads(packed, 37, 251), plain)
        self.assertEqual(scrambler.shift(b"\xff", 2, 9), b"\x01")

    def test_names(self):
        for name, packed in (("config.json", "config.dat"), ("a5_kr.lua", "a5_kr.aul"),
                             ("config_jp2.6.json", "config_jp2.6")):
            self.assertEqual(scrambler.output_name(name), packed)

    def test_missing_files_are_left_out(self):
        with tempfile.TemporaryDirectory() as folder:
            folder = pathlib.Path(folder)
            (folder / "a5.lua").write_bytes(b"return 1")
            self.assertEqual(scrambler.encryptFiles(folder, ["a4.lua", "a5.lua"], 1, 2), ["a5.aul"])
            self.assertEqual(as_the_game_reads((folder / "a5.aul").read_bytes(), 1, 2), b"return 1")


if __name__ == "__main__":
    unittest.main()
