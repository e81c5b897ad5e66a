"""Puts the topics of content/texts/ together to one table a language."""
import json
import pathlib

FOLDER = pathlib.Path(__file__).resolve().parents[2] / "content/texts"
LANGUAGES = ("en", "zh", "kr", "ar", "jp", "ru")
COLONS = {"zh": "：", "jp": "："}


def read(folder=FOLDER):
    """All rows by key; a key that stands in two topics is an error."""
    rows, home = player_names(), {}
    for topic in sorted(folder.glob("*.json")):
        for key, row in json.loads(topic.read_text("utf-8")).items():
            if key in rows:
                raise SystemExit(f"text {key!r} stands in {home.get(key, 'names.txt')} and in {topic.name}")
            rows[key], home[key] = row, topic.name
    return {key: row if isinstance(row, dict) else introduce(rows, row) for key, row in rows.items()}


def player_names():
    """The names that the tutorial proposes: every pattern of names.txt with every word."""
    lines = [line.split("|") for line in (FOLDER / "names.txt").read_text("utf-8").split()]
    patterns, words = [line for line in lines if "*" in line[0]], [line for line in lines if "*" not in line[0]]
    names = [{language: pattern[i].replace("*", word[i]) for i, language in enumerate(LANGUAGES)}
             for pattern in patterns for word in words]
    return {f"playerName{number}": name for number, name in enumerate(names, 1)}


def introduce(rows, thing):
    """The help line of a thing that has its own texts: its name and its description."""
    name, description = rows[thing], rows[thing + ".desc"]
    return {language: name[language] + COLONS.get(language, ": ") + description[language] for language in LANGUAGES}


def build(out):
    folder = out / "i18n"
    folder.mkdir(exist_ok=True)
    rows = read()
    files = []
    for language in LANGUAGES:
        table = {key: row[language] for key, row in sorted(rows.items())}
        files.append(folder / f"lang_{language}.txt")
        files[-1].write_text(json.dumps(table, ensure_ascii=False, indent=0) + "\n", "utf-8")
    files.append(folder / "senwords.txt")
    files[-1].write_bytes((FOLDER / "senwords.txt").read_bytes())
    return files
