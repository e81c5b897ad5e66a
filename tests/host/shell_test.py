"""Runs the real Java program without a display, as ./play does."""
import os
import pathlib
import re
import signal
import subprocess
import tempfile
import time
import unittest

from PIL import Image

ROOT = pathlib.Path(__file__).resolve().parents[2]


class Shell(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)

    def start(self, script, *options):
        file = self.folder / "script"
        file.write_text(script)
        # The library is built with the sanitizers; Java has signals and memory of its own.
        environment = dict(os.environ, LD_PRELOAD=os.environ["SANITIZER"],
                           ASAN_OPTIONS="detect_leaks=0:handle_segv=0:handle_sigfpe=0")
        return subprocess.Popen([ROOT / "host/run", os.environ["BUILD"], "--headless", "--script", file, *options],
                                env=environment, stdin=subprocess.DEVNULL, stdout=subprocess.PIPE,
                                stderr=subprocess.STDOUT, text=True, cwd=self.folder)

    def play(self, script, *options):
        """Exit code and everything printed."""
        with self.start(script, *options) as run:
            printed, _ = run.communicate(timeout=110)
        return run.returncode, printed

    def test_a_script_runs_to_its_end(self):
        code, printed = self.play("""
            wait 0.4
            shot first.png
            wait 2
            tap 480 320
            drag 300 300 600 300 0.2
            pinch 300 300 600 300 0.5 0.2
            pause
            wait 3600
            resume
            wait 3
            shot second.png
            quit
            shot never.png
        """, "--size", "800x500", "--data", self.folder / "player")
        self.assertEqual(code, 0, printed)
        for name in ("first.png", "second.png"):
            picture = Image.open(self.folder / name).convert("RGB")
            self.assertEqual(picture.size, (800, 500))
            self.assertGreater(len(picture.getcolors(800 * 500)), 10, f"{name} shows nothing")
        self.assertFalse((self.folder / "never.png").exists())
        self.assertEqual((self.folder / "player/user").read_text(), "player1")

    def test_runs_are_repeatable(self):
        shots = []
        for name in ("one.png", "two.png"):
            code, printed = self.play(f"wait 3\ntap 480 320\nwait 1.3\nshot {name}")
            self.assertEqual(code, 0, printed)
            shots.append((self.folder / name).read_bytes())
        self.assertEqual(shots[0], shots[1])

    def test_the_log_is_shown_on_request_and_java_knows_the_edition(self):
        script = "expect barracks.b1\nlist\nroam 10 1"
        for options, shown in (([], False), (["--log"], True)):
            code, printed = self.play(script, "--edition", "com.pexal.jp.google.dovrane", "--player", "new",
                                      *options)
            self.assertEqual(code, 0, printed)
            self.assertIn("button", printed)
            self.assertEqual("jp_google" in printed, shown, printed)

    def test_gold_is_bought_through_java_and_is_there_at_the_next_start(self):
        player = ("--player", "new", "--data", self.folder / "player")
        notices = "expect #140\npress #140/100\n"  # they open at every log-in, the messages at a start
        start = notices + "press #129/100\n"
        buy = "press #124\npress baowu\npress {}\nwait 4\n".format
        # The month card with the first VIP level; a pack without a type, doubled; a pack with one.
        code, printed = self.play(start + buy("monthCard") + buy("130 Gold") + notices + buy("60 Gold") + """
            expect vip_1.png
            press #142
            press getAward
            expect alreadyGetAward
            expect 290/300
        """, *player)
        self.assertEqual(code, 0, printed)
        self.assertEqual(re.findall(r"Bought (\d+) gold. No money", printed), ["100", "260", "60"])
        code, printed = self.play(start + "press #142\nexpect alreadyGetAward\nexpect 290/300", *player)
        self.assertEqual(code, 0, printed)

    def test_what_was_done_last_is_there_at_the_next_start(self):
        player = ("--data", self.folder / "player")
        barracks = "expect #140\npress #140/100\npress #129/100\npress barracks.b1\npress action_train\n"
        code, printed = self.play(barracks + "list\npress head_bg.png", "--player", "new", "--language", "ru", *player)
        self.assertEqual(code, 0, printed)
        self.assertIn("Казарма", printed)
        self.assertIn('"pq":[{', (self.folder / "player/servers.json").read_text())
        code, printed = self.play(barracks + "list", "--player", "rich", *player)
        self.assertEqual(code, 0, printed)
        self.assertIn("--player has no effect", printed)
        self.assertIn('"Barracks', printed)  # the language was for one run

    def test_whoever_ends_the_program_closes_the_window(self):
        for end in (signal.SIGINT, signal.SIGTERM):
            folder = self.folder / end.name
            script = f"""
                expect #140
                press #140/100
                press #129/100
                press barracks.b1
                press action_train
                press head_bg.png
                shot {end.name}.png
                wait 100000
            """
            with self.start(script, "--player", "new", "--data", folder) as run:
                while run.poll() is None and not (self.folder / f"{end.name}.png").exists():
                    time.sleep(0.1)
                run.send_signal(end)
                printed, _ = run.communicate(timeout=60)
            self.assertEqual(run.returncode, 1, printed)  # the script has not run to its end
            self.assertIn('"pq":[{', (folder / "servers.json").read_text())

    def test_only_a_finished_script_ends_with_success(self):
        for script, options, reason in (
            ("wait 1\njump 3", [], "line 2"),
            ("wait 1", ["--size", "huge"], "--size"),
            ("wait 1", ["--backend", "--log"], "--backend wants a value"),
            ("wait 1", ["--language", "de"], "--language is one of"),
            ("wait 1", ["--backend", "https://127.0.0.1:8080"], "--backend wants http://"),
            ("wait 1", ["--script", self.folder], "is a folder"),
            ("shot nowhere/at/all.png", [], "can't be written"),
            ("wait 3\npress treasure", [], "line 2 fails"),
        ):
            code, printed = self.play(script, *options)
            self.assertNotEqual(code, 0, printed)
            self.assertIn(reason, printed)


class Bridge(unittest.TestCase):
    """Java and the library find each other by name alone, and only at the moment of a call."""

    EXPORTS = {
        "Dovrane": "InviteDone getGameId getPaypal nativeConnectFacebook nativePayGold nativePayGoldByAmount "
                   "nativeReloadGame nativeReloadGame2 nativeReloadGame3 nativeReloadGame4 nativeResumeEffect "
                   "reloadFriend",
        "Login": "nativePostAward nativeReloadGame nativeReloadGame2 nativeReloadGame3",
    }
    METHODS = {
        "Dovrane": "String getPackagename(); String getUserid(); String getVersonName(); String isNetworkAvailble(); "
                   "String getFBFriends(); String getFBid(); String getNotFBFriends(); String getIsZelbor(); "
                   "void inviteFriends(String); void inviteFriends(String, String); void isShowFloatButton(int); "
                   "void enterSNS(); void changeAccount(int); void openAPP(); void PayGold(int); "
                   "void PayGoldForZelbor()",
        "Login": "void connectFacebook(int); void disConnectFacebook(); void deleteAccount()",
    }

    def test_the_library_has_what_the_app_calls(self):
        exported = subprocess.check_output(["nm", "-D", "--defined-only", os.environ["BUILD"] + "/libdovrane.so"],
                                           text=True).split()
        wanted = {f"Java_com_pexal_dovrane_{owner}_{name}" for owner, names in self.EXPORTS.items()
                  for name in names.split()}
        self.assertEqual((wanted | {"JNI_OnLoad"}) - set(exported), set())

    def test_the_desktop_has_what_the_game_calls(self):
        for owner, methods in self.METHODS.items():
            listing = subprocess.check_output(["javap", "-cp", os.environ["BUILD"] + "/dovrane.jar",
                                               "com.pexal.dovrane." + owner], text=True).replace("java.lang.", "")
            for method in methods.split("; "):
                self.assertIn(f"public static {method};", listing)
        called = {name for source in (ROOT / "Classes").rglob("*.cpp")
                  for name in re.findall(r'Java::(?:run|text)\([^,]+,\s*"(\w+)"', source.read_text())}
        self.assertEqual(called, set(re.findall(r"(\w+)\(", " ".join(self.METHODS.values()))))


if __name__ == "__main__":
    unittest.main()
