"""The commands start again after whatever has happened to their folders."""
import importlib.machinery
import importlib.util
import pathlib
import shutil
import subprocess
import sys
import tempfile
import unittest
from unittest import mock

ROOT = pathlib.Path(__file__).resolve().parents[2]
# Says where it is built, and takes a moment.
PROJECT = """cmake_minimum_required(VERSION 3.25)
project(small NONE)
option(WARNINGS_AS_ERRORS "" ON)
add_custom_target(all_there COMMAND echo begin >> log COMMAND sleep 0.2 COMMAND echo end >> log
  COMMAND echo ${CMAKE_SOURCE_DIR} ${WARNINGS_AS_ERRORS} > built)
"""


def tool(name):
    loader = importlib.machinery.SourceFileLoader(name.replace("-", "_"), str(ROOT / "tools" / name))
    module = importlib.util.module_from_spec(importlib.util.spec_from_loader(loader.name, loader))
    loader.exec_module(module)
    return module


class Folder(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name).resolve()


class Build(Folder):
    def setUp(self):
        super().setUp()
        self.home = self.folder / "first home"
        (self.home / "tools").mkdir(parents=True)
        (self.home / "CMakeLists.txt").write_text(PROJECT)
        shutil.copy(ROOT / "tools/build", self.home / "tools")
        (self.home / "tools/install").write_text("#!/bin/sh\n")
        (self.home / "tools/install").chmod(0o755)

    def start(self, home):
        return subprocess.Popen([home / "tools/build", "play", "all_there"], stdout=subprocess.PIPE,
                                stderr=subprocess.STDOUT, text=True)

    def build(self, home):
        """What was printed, where it was built, and with which choice."""
        with self.start(home) as run:
            printed = run.communicate(timeout=60)[0]
        self.assertEqual(run.returncode, 0, printed)
        return printed, *(home / "build/play/built").read_text().rsplit(maxsplit=1)

    def test_a_folder_builds_its_own_sources_wherever_it_is(self):
        self.build(self.home)
        subprocess.run(["cmake", "-DWARNINGS_AS_ERRORS=OFF", self.home / "build/play"], check=True, capture_output=True)
        copy, moved, link = (self.folder / name for name in ("copy", "moved", "link"))
        shutil.copytree(self.home, copy)
        self.assertEqual(self.build(copy)[1:], (str(copy), "OFF"))
        self.home.rename(moved)
        self.assertEqual(self.build(moved)[1:], (str(moved), "OFF"))
        link.symlink_to(moved)
        printed, home, _ = self.build(link)
        self.assertEqual(home, str(moved))
        self.assertNotIn("Configuring", printed, "it is the same folder")

    def test_configuring_that_broke_off_begins_anew(self):
        for damage in (lambda build: (build / "build.ninja").unlink(), lambda build: (build / "CMakeCache.txt").unlink(),
                       lambda build: (build / "CMakeCache.txt").write_text("CMAKE_HOME")):
            self.build(self.home)
            damage(self.home / "build/play")
            self.assertEqual(self.build(self.home)[1], str(self.home))

    def test_the_second_of_two_waits_and_says_so(self):
        self.build(self.home)
        (self.home / "build/play/log").unlink()
        runs = [self.start(self.home) for _ in range(3)]
        printed = [run.communicate(timeout=60)[0] for run in runs]
        self.assertEqual([run.returncode for run in runs], [0, 0, 0], printed)
        self.assertEqual(sum("Waiting for another command" in text for text in printed), 2, printed)
        self.assertEqual((self.home / "build/play/log").read_text().split(), ["begin", "end"] * 3)


class Content(Folder):
    def setUp(self):
        super().setUp()
        self.tool = tool("build-content")
        self.out, self.record = self.folder / "content", self.folder / "content.record.json"

    def make(self, text="", source="content/settings.json", breaks=False):
        def step(out):
            (out / "text").write_text(text)
            if breaks:
                raise InterruptedError
            return [out / "text"]

        with mock.patch.object(self.tool, "STEPS", {"text": (step, [source])}), \
                mock.patch.object(sys, "argv", ["", str(self.out)]):
            self.tool.main()

    def test_a_record_that_cannot_be_read_counts_as_none(self):
        self.make()
        whole = self.record.read_text()
        for text in ("", whole[:len(whole) // 2], "[]", "null", '{"text": 1}', '{"text": {"sources": ""}}',
                     '{"text": {"sources": "", "files": null}}', "\xff"):
            self.record.write_bytes(text.encode("latin-1"))
            self.make()
            self.assertEqual(self.record.read_text(), whole, text)

    def test_what_broke_off_is_made_again_though_its_sources_are_the_old_ones(self):
        self.make("old")
        with self.assertRaises(InterruptedError):
            self.make("half of the ne", "content/scramble.json", breaks=True)
        self.make("old")
        self.assertEqual((self.out / "text").read_text(), "old")

    def test_a_drawing_that_was_kept_in_part_is_painted_again(self):
        painter = tool("paint")
        with mock.patch.object(painter, "CACHE", self.folder):
            svg = '<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="5" height="5"/></svg>'
            file = painter.paint("dot", svg)
            whole = file.read_bytes()
            for kept in (0, len(whole) // 2):
                file.write_bytes(whole[:kept])
                self.assertEqual(painter.paint("dot", svg).read_bytes(), whole)


if __name__ == "__main__":
    unittest.main()
