"""Troops and missiles.

A troop's base values are those of level 1; every level adds a share of them, and a better aptitude starts and grows
higher. Ranges are points on the map (a cell is 28), speeds are turned into points a second by the battle (x 0.156).
"""
from typing import NamedTuple

from content.curves import levels, nice, ramp

LEVELS = 10
HOUR, DAY = 3600, 86400

GROUND, AIR, BOTH = 0, 1, 2


class Troop(NamedTuple):
    group: str  # s infantry, t tanks, a aircraft
    life: int
    damage: int  # of a hit
    interval: int  # between hits, in ms
    speed: int
    reach: int  # c6 and c101 fire straight down, and so have next to none
    targets: int  # c8 heals the ground only
    splash: int = 0  # radius
    likes: list = []  # categories of buildings
    # Troops that are only called up in battle have no housing, no seconds and no price.
    housing: int = 0
    seconds: int = 0  # to train
    price: int = 0
    summons: bool = False


TROOPS = {
    "c1": Troop("s", housing=1, seconds=10, price=10, life=52, damage=9, interval=1000, speed=260, reach=70,
                targets=BOTH),
    "c2": Troop("s", housing=1, seconds=15, price=20, life=30, damage=13, interval=1100, speed=250, reach=160,
                targets=BOTH),
    "c3": Troop("s", housing=2, seconds=20, price=45, life=70, damage=15, interval=1000, speed=430, reach=40,
                targets=GROUND, likes=["producer", "storage"]),
    "c4": Troop("t", housing=5, seconds=60, price=200, life=480, damage=32, interval=1500, speed=210, reach=110,
                targets=GROUND, likes=["tower"]),
    "c5": Troop("s", housing=2, seconds=40, price=200, life=34, damage=10, interval=1000, speed=420, reach=20,
                targets=GROUND, splash=40, likes=["defense"]),
    "c6": Troop("a", housing=4, seconds=90, price=450, life=230, damage=48, interval=1200, speed=270, reach=20,
                targets=BOTH),
    "c7": Troop("t", housing=6, seconds=120, price=700, life=190, damage=90, interval=3000, speed=180, reach=240,
                targets=GROUND, splash=50, likes=["tower"]),
    "c8": Troop("a", housing=8, seconds=180, price=1200, life=340, damage=30, interval=700, speed=220, reach=100,
                targets=GROUND, splash=110),
    "c9": Troop("a", housing=10, seconds=240, price=1800, life=520, damage=170, interval=2000, speed=260, reach=40,
                targets=GROUND, splash=55, likes=["tower"]),
    "c10": Troop("t", housing=20, seconds=420, price=3500, life=2900, damage=230, interval=1600, speed=170, reach=130,
                 targets=BOTH),
    "c101": Troop("a", housing=2, seconds=45, price=8, life=68, damage=24, interval=800, speed=360, reach=15,
                  targets=BOTH),
    "c102": Troop("t", housing=5, seconds=90, price=25, life=420, damage=55, interval=900, speed=230, reach=90,
                  targets=GROUND),
    "c103": Troop("t", housing=8, seconds=150, price=45, life=780, damage=85, interval=1200, speed=240, reach=50,
                  targets=GROUND, likes=["storage"]),
    "c104": Troop("t", housing=12, seconds=240, price=80, life=1100, damage=110, interval=1500, speed=190, reach=140,
                  targets=GROUND, likes=["tower"], summons=True),
    "c105": Troop("t", housing=14, seconds=300, price=110, life=620, damage=70, interval=1800, speed=300, reach=260,
                  targets=BOTH, summons=True),
    "c106": Troop("a", housing=25, seconds=480, price=200, life=2600, damage=210, interval=1500, speed=200, reach=110,
                  targets=BOTH, likes=["tower"], summons=True),
    "d104": Troop("t", life=160, damage=22, interval=1000, speed=250, reach=60, targets=GROUND),
    "d105": Troop("t", life=90, damage=26, interval=900, speed=320, reach=16, targets=GROUND),
    "d106": Troop("a", life=260, damage=40, interval=1000, speed=280, reach=90, targets=BOTH),
}
# The troops of the second barracks: each of its levels opens one.
SPECIAL = [kind for kind in TROOPS if kind.startswith("c10") and kind != "c10"]
# The golden company: what cards and prizes give, a little better than the kind it comes from.
GOLDEN = {f"h{kind}": f"c{kind}" for kind in (*range(6, 11), *range(101, 107))}


def traits(kind):
    if kind not in GOLDEN:
        return TROOPS[kind]
    plain = TROOPS[GOLDEN[kind]]
    return plain._replace(life=nice(plain.life * 1.3), damage=nice(plain.damage * 1.3))


def resource(kind):
    return "rc" if kind in SPECIAL else "rb"


def rank(kind):
    """The barracks level that opens the kind; summoned ones go with their summoner."""
    number = int(GOLDEN.get(kind, kind)[1:])
    return number - 100 + 4 if number > 100 else number


def troop(kind):
    its = traits(kind)

    def level_row(level):
        paid = resource(kind)
        dear = 45000 if paid == "rc" else 2000000
        cheap = (300 if paid == "rc" else 500) * rank(kind)
        row = {
            "resource": {paid: nice(its.price * (1 + 0.22 * (level - 1)))},
            "ur": {paid: 0 if level == 1 else ramp(cheap, dear * (0.3 + 0.07 * min(rank(kind), 10)), level, LEVELS)},
            "uh": 0 if level == 1 else ramp(60 * rank(kind), (4 + rank(kind)) * DAY, level, LEVELS),
            "tcLevel": min(10, max(1, level - 1 + (rank(kind) - 1) // 3)),
        }
        if its.summons:
            row |= {"summonTime": 12, "summonLimit": 2 + level // 4, "summonLimitMax": 10 + 2 * level}
        if level == 1:
            row |= {"_data": {"h": its.housing, "t": its.seconds, "ft": its.likes}, "type": its.group,
                    "isAir": int(its.group == "a"), "targetType": its.targets, "atkRange": its.reach,
                    "areaRange": its.splash, "isRange": its.reach > 60, "atkSpeed": its.interval}
            if its.summons:  # shares of the summoner's own values
                row |= {"summonStateAtk": 0.3, "summonStateAc": 0.3, "summonStateLife": 0.25, "summonStateSpeed": 1.2}
        return row

    return levels(LEVELS, level_row)


def values(kind):
    """Damage, defence, life and speed by aptitude: the start, and what each further level adds."""
    its = traits(kind)
    base = {"d": its.damage, "df": max(1, round(its.life * 0.12)), "l": its.life, "s": its.speed}
    growth = {"d": 0.13, "df": 0.15, "l": 0.14, "s": 0.01}
    table = {}
    for value, first in base.items():
        table[value] = {}
        for aptitude in range(1, 5):
            start = first * (1 + (0.04 if value == "s" else 0.12) * (aptitude - 1))
            steps = [round(start * (1 + growth[value]) ** level) for level in range(LEVELS)]
            table[value][str(aptitude)] = {
                "base": [steps[0]],
                "addValue": {str(level): steps[level] - steps[level - 1] for level in range(1, LEVELS)}}
    return table


def missile(kind):
    number = int(kind[1:])

    def row(level):
        data = {"t": 300 * number + 120, "ut": 0 if level == 1 else ramp(1800 * number, 6 * DAY, level, LEVELS),
                "br": 80 + 10 * number + 3 * level}
        # m1 shells a place, m2 heals, m3 drives on, m4 cracks walls, m5 stuns.
        data |= {"m1": {"d": ramp(120, 900, level, LEVELS), "r": 120, "n": 6, "dur": 300},
                 "m2": {"d": ramp(25, 160, level, LEVELS), "r": 0, "n": 10, "dur": 1000},
                 "m3": {"sBoost": round(1.2 + 0.05 * level, 2), "dBoost": round(1.15 + 0.07 * level, 2),
                        "boostTime": 2, "r": 0, "n": 10 + level // 2, "dur": 1000},
                 "m4": {"dBoost": round(0.4 + 0.15 * level, 2), "boostTime": 10 + level, "r": 0, "n": 1, "dur": 1000},
                 "m5": {"boostTime": 4 + level // 2, "r": 0, "n": 1, "dur": 1000}}[kind]
        return {"_data": data, "resource": {"rb": ramp(2000 * number, 12000 * number, level, LEVELS)},
                "uresource": {"rb": 0 if level == 1 else ramp(30000 * number, 1200000 + 200000 * number, level, LEVELS)},
                "_need": {"techcenter.tc1": [min(10, level + 2 + number // 2)]}}

    return levels(LEVELS, row)


KINDS = [*TROOPS, *GOLDEN]
SECTIONS = {
    "soilders": {kind: troop(kind) for kind in KINDS},
    "soilderP": {f"soilders.{kind}": values(kind) for kind in KINDS},
    "missile": {f"m{n}": missile(f"m{n}") for n in range(1, 6)},
    # A new draw of a troop's aptitudes: free once a day, and dearer with each aptitude that is kept. After `to` draws
    # one aptitude is sure to become the best.
    "changeSoilderAttr": {"lasttime": DAY, "to": 30,
                          "lock": {str(kept): {"price": (10, 30, 80, 200)[kept]} for kept in range(4)}},
}
