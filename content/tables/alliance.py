"""The alliance: its technologies s1 to s8, what a donation counts, and how long a leaver waits."""
from buildings import ALLIANCE
from content.curves import levels, nice, ramp

TOP = 10
# What a level adds, from s1 on: output of ra, rb, rc; missile production; credit a battle; commander experience;
# housing; seconds of battle.
VALUES = {"s1": 0.03, "s2": 0.03, "s3": 0.03, "s4": 0.05, "s5": 2, "s6": 0.05, "s7": 2, "s8": 3}
HOMES = {skill: ".".join(kind) for kind, skills in ALLIANCE.items() for skill in skills}


def skill(key):
    def row(level):
        result = {"v": round(VALUES[key] * level, 2), "xp": nice(200 * level ** 2.2), "ctv": ramp(50, 2000, level, TOP),
                  "blevel": level}
        return result | ({"need": HOMES[key]} if level == 1 else {})

    return levels(TOP, row)


SECTIONS = {
    "allianceTech": {
        "skill": {key: skill(key) for key in VALUES},
        "train": {"t": 3600, "addxp": 100},
        # By what is given: ra, rb, gold, credit.
        "donate": {"1": {"ctv": 30, "csv": 300}, "2": {"ctv": 30, "csv": 300}, "3": {"ctv": 20, "csv": 200},
                   "4": {"ctv": 40, "csv": 400}},
    },
    "allianceConfig": {"exitAllianceCD": 86400},
}
