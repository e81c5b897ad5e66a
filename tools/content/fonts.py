"""The faces that the game draws with, from the system's font packages."""
import pathlib
import shutil

SYSTEM = pathlib.Path("/usr/share/fonts")

# In the order in which a missing glyph is looked for.
FACES = {
    "Arial.ttf": "opentype/cantarell/Cantarell-ExtraBold.otf",  # Latin and Cyrillic: titles, buttons, numbers
    "Plain.ttf": "opentype/cantarell/Cantarell-Bold.otf",  # the same for paragraphs
    "Arabic.ttf": "truetype/noto/NotoSansArabic-Bold.ttf",
    "Asian.ttc": "truetype/wqy/wqy-microhei.ttc",  # Chinese, Japanese and Korean in 5 MB
    "Emoji.ttf": "truetype/noto/NotoColorEmoji.ttf",  # colour bitmaps of one size
}
# Their licences ask that these notices go wherever the faces go.
PACKAGES = ["fonts-cantarell", "fonts-noto-core", "fonts-wqy-microhei", "fonts-noto-color-emoji"]


def build(out):
    folder = out / "fonts"
    folder.mkdir(exist_ok=True)
    for name, source in FACES.items():
        shutil.copyfile(SYSTEM / source, folder / name)
    notices = [shutil.copyfile(f"/usr/share/doc/{package}/copyright", folder / f"{package}.licence.txt")
               for package in PACKAGES]
    return [folder / name for name in FACES] + notices
