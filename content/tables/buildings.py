"""Buildings: what a level costs, takes, holds and needs.

A kind is one row of KINDS; the curves make its levels. Two rules keep the game going for every player: a level costs
no more than the storages can hold that the headquarters allow before it (the tests check it), and everything that a
beginner builds in the first ten minutes takes seconds.
"""
from typing import NamedTuple

from army import AIR, BOTH, GROUND, SPECIAL
from content.curves import between, levels, nice, ramp

HOUR, DAY = 3600, 86400
TOP_HEADQUARTERS = 10


def headquarters_for(level, top, first):
    """The headquarters level that a building's level needs, when the kind comes with headquarters level `first`."""
    if top == 1:
        return first
    return first + (TOP_HEADQUARTERS - first) * (level - 1) // (top - 1)


def seconds(level, top, first, last):
    """Early levels pass quickly, so the waiting grows faster at first than the price."""
    if first == 0:
        return 0
    return nice(first * (last / first) ** (((level - 1) / max(top - 1, 1)) ** 0.75))


class Kind(NamedTuple):
    """Pairs are the values of the first and the last level."""
    levels: int
    paid: str  # the resource
    price: tuple
    seconds: tuple
    life: tuple
    allowed: tuple  # how many of them the headquarters levels 1 to 10 allow


KINDS = {  # by category and name
    ("producer", "ra"): Kind(levels=11, paid="rb", price=(150, 600000), seconds=(10, 4 * DAY), life=(300, 3600),
                             allowed=(2, 3, 3, 4, 5, 5, 6, 6, 7, 7)),
    ("producer", "rb"): Kind(levels=11, paid="ra", price=(150, 600000), seconds=(10, 4 * DAY), life=(300, 3600),
                             allowed=(2, 3, 3, 4, 5, 5, 6, 6, 7, 7)),
    ("producer", "rc"): Kind(levels=6, paid="ra", price=(12000, 1500000), seconds=(1200, 6 * DAY), life=(900, 3600),
                             allowed=(0, 0, 0, 1, 1, 2, 2, 2, 3, 3)),
    ("storage", "s1"): Kind(levels=11, paid="ra", price=(300, 900000), seconds=(15, 4 * DAY), life=(400, 4800),
                            allowed=(1, 2, 2, 2, 2, 3, 3, 3, 4, 4)),
    ("storage", "s2"): Kind(levels=9, paid="rb", price=(10000, 1500000), seconds=(1200, 5 * DAY), life=(900, 4800),
                            allowed=(0, 0, 0, 1, 1, 1, 1, 1, 1, 1)),
    ("house", "h1"): Kind(levels=8, paid="ra", price=(250, 1200000), seconds=(15, 5 * DAY), life=(250, 2600),
                          allowed=(1, 2, 2, 3, 3, 4, 4, 4, 5, 5)),
    ("barracks", "b1"): Kind(levels=10, paid="ra", price=(200, 1400000), seconds=(20, 5 * DAY), life=(300, 3200),
                             allowed=(1, 2, 2, 3, 3, 3, 3, 4, 4, 4)),
    ("barracks", "b2"): Kind(levels=len(SPECIAL), paid="rb", price=(350000, 2000000), seconds=(8 * HOUR, 7 * DAY),
                             life=(1400, 3400), allowed=(0, 0, 0, 0, 0, 0, 1, 1, 2, 2)),
    ("techcenter", "tc1"): Kind(levels=10, paid="rb", price=(700, 1500000), seconds=(40, 5 * DAY), life=(300, 3200),
                                allowed=(0, 1, 1, 1, 1, 1, 1, 1, 1, 1)),
    ("bastion", "b1"): Kind(levels=6, paid="ra", price=(4000, 1800000), seconds=(300, 6 * DAY), life=(900, 5200),
                            allowed=(0, 0, 1, 1, 1, 1, 1, 1, 1, 1)),
    ("missilebase", "m1"): Kind(levels=5, paid="rb", price=(60000, 1500000), seconds=(2 * HOUR, 6 * DAY),
                                life=(900, 3000), allowed=(0, 0, 0, 0, 1, 1, 1, 1, 1, 1)),
    ("herohall", "h1"): Kind(levels=1, paid="rc", price=(200, 200), seconds=(HOUR, HOUR), life=(1800, 1800),
                             allowed=(0, 0, 0, 1, 1, 1, 1, 1, 1, 1)),
    ("herohall", "h2"): Kind(levels=1, paid="rc", price=(1500, 1500), seconds=(4 * HOUR, 4 * HOUR), life=(2400, 2400),
                             allowed=(0, 0, 0, 0, 0, 1, 1, 1, 1, 1)),
    ("commandCenter", "cc"): Kind(levels=5, paid="rb", price=(120000, 2000000), seconds=(4 * HOUR, 7 * DAY),
                                  life=(1800, 4400), allowed=(0, 0, 0, 0, 0, 1, 1, 1, 1, 1)),
    ("tower", "t1"): Kind(levels=11, paid="ra", price=(250, 1000000), seconds=(20, 5 * DAY), life=(400, 3000),
                          allowed=(2, 2, 2, 3, 3, 4, 4, 5, 5, 6)),
    ("tower", "t2"): Kind(levels=10, paid="ra", price=(900, 1100000), seconds=(60, 5 * DAY), life=(420, 2900),
                          allowed=(0, 1, 2, 2, 3, 3, 4, 4, 5, 6)),
    ("tower", "t3"): Kind(levels=9, paid="ra", price=(5000, 1300000), seconds=(600, 6 * DAY), life=(450, 2400),
                          allowed=(0, 0, 1, 1, 2, 2, 3, 3, 4, 4)),
    ("tower", "t4"): Kind(levels=9, paid="ra", price=(15000, 1400000), seconds=(1800, 6 * DAY), life=(600, 2900),
                          allowed=(0, 0, 0, 1, 2, 2, 3, 3, 4, 4)),
    ("tower", "t5"): Kind(levels=8, paid="ra", price=(50000, 1600000), seconds=(2 * HOUR, 6 * DAY), life=(800, 3200),
                          allowed=(0, 0, 0, 0, 1, 2, 2, 3, 3, 4)),
    ("tower", "t6"): Kind(levels=7, paid="ra", price=(120000, 1800000), seconds=(4 * HOUR, 7 * DAY), life=(1000, 3400),
                          allowed=(0, 0, 0, 0, 0, 1, 2, 2, 3, 3)),
    ("tower", "t7"): Kind(levels=5, paid="ra", price=(600000, 2400000), seconds=(12 * HOUR, 8 * DAY), life=(2200, 4200),
                          allowed=(0, 0, 0, 0, 0, 0, 0, 1, 2, 2)),
    ("tower", "t8"): Kind(levels=4, paid="ra", price=(1200000, 2800000), seconds=(DAY, 9 * DAY), life=(2800, 4600),
                          allowed=(0, 0, 0, 0, 0, 0, 0, 0, 1, 1)),
    ("defense", "d1"): Kind(levels=11, paid="ra", price=(50, 500000), seconds=(0, 0), life=(300, 9000),
                            allowed=(20, 50, 75, 100, 125, 150, 175, 200, 225, 250)),
    ("landmine", "l1"): Kind(levels=8, paid="ra", price=(300, 300000), seconds=(0, 0), life=(1, 1),
                             allowed=(0, 2, 3, 4, 5, 6, 6, 6, 7, 8)),
    ("landmine", "l2"): Kind(levels=1, paid="ra", price=(1500, 1500), seconds=(0, 0), life=(1, 1),
                             allowed=(0, 0, 2, 2, 3, 3, 4, 4, 5, 6)),
    ("landmine", "l3"): Kind(levels=7, paid="ra", price=(12000, 500000), seconds=(0, 0), life=(1, 1),
                             allowed=(0, 0, 0, 0, 1, 2, 2, 3, 3, 4)),
    ("landmine", "l4"): Kind(levels=7, paid="ra", price=(4000, 400000), seconds=(0, 0), life=(1, 1),
                             allowed=(0, 0, 0, 2, 2, 3, 3, 4, 4, 5)),
    ("landmine", "l5"): Kind(levels=6, paid="ra", price=(30000, 600000), seconds=(0, 0), life=(1, 1),
                             allowed=(0, 0, 0, 0, 0, 1, 2, 2, 3, 4)),
}
LIMITS = {f"{category}.{name}": kind.allowed for (category, name), kind in KINDS.items()}


class Tower(NamedTuple):
    damage: tuple  # a second, at the first and the last level
    interval: int  # between shots, in ms
    reach: int
    targets: int
    blast: int = 0  # radius
    # The resource that pays for ammunition, the price of a full load at level 1, and its shots, to which each level
    # adds 100. Towers with ammunition have two ways of fighting.
    ammunition: tuple = ()
    further: int = 0  # how much further it reaches when it fights only on the ground
    focuses: bool = False  # hits one target harder and harder, or several


TOWERS = {
    "t1": Tower(damage=(12, 90), interval=500, reach=430, targets=GROUND),
    "t2": Tower(damage=(14, 110), interval=900, reach=470, targets=BOTH),
    "t3": Tower(damage=(8, 55), interval=4000, reach=620, targets=GROUND, blast=60),
    "t4": Tower(damage=(30, 160), interval=1000, reach=500, targets=AIR),
    "t5": Tower(damage=(14, 70), interval=1500, reach=400, targets=GROUND, blast=70),
    "t6": Tower(damage=(45, 190), interval=1200, reach=400, targets=BOTH),
    "t7": Tower(damage=(120, 240), interval=250, reach=420, targets=BOTH, ammunition=("rb", 4000, 1000), further=120),
    "t8": Tower(damage=(60, 130), interval=300, reach=460, targets=BOTH, ammunition=("rc", 100, 800), focuses=True),
}


class Mine(NamedTuple):
    damage: tuple  # at the first and the last level
    trigger: int  # how near one must come
    blast: int  # radius
    flyers: bool = False  # goes off under these only


MINES = {
    "l1": Mine(damage=(100, 800), trigger=60, blast=90),
    "l2": Mine(damage=(9999999, 9999999), trigger=50, blast=70),  # buries whoever steps on it
    "l3": Mine(damage=(350, 1600), trigger=70, blast=130),
    "l4": Mine(damage=(120, 700), trigger=130, blast=100, flyers=True),
    "l5": Mine(damage=(500, 1800), trigger=130, blast=60, flyers=True),
}


def capacity(level):
    """What one storage holds of ra and of rb."""
    return ramp(1500, 1300000, level, 11)


def special(category, name, level, top):
    """What only some kinds have: the members beside price, time and life."""
    data, row = {}, {}
    if category == "producer":
        hourly = ramp(1500, 9000, level, 11) if name != "rc" else ramp(60, 200, level, top)
        data = {"ps": round(hourly / HOUR, 5), "mp": nice(hourly * between(1 if name != "rc" else 4, 14, level, top))}
    elif category == "storage":
        holds = {"ra": capacity(level), "rb": capacity(level)} if name == "s1" else {
            "rc": ramp(4000, 60000, level, top)}
        row = {"storage": {"ra": 0, "rb": 0, "rc": 0} | holds}
    elif category == "house":
        row = {"population": (20, 28, 36, 44, 50, 56, 60, 64)[level - 1]}
    elif category == "barracks":
        data = {"population": 20 + 10 * level}
    elif category == "missilebase":
        row = {"population": level}
    elif category == "bastion":
        row = {"population": 5 + 5 * level, "r": 200 + 10 * level,
               "storage": {"ra": capacity(level + 2) // 4, "rb": capacity(level + 2) // 4, "rc": 500 * level}}
    elif category == "tower":
        its = TOWERS[name]
        damage = nice(ramp(*its.damage, level, top) * its.interval / 1000)
        data = {"dm": damage, "df": 20 + 12 * level, "ls": its.interval, "r": its.reach, "an": 1, "br": its.blast,
                "air": its.targets}
        row = {"reloadPrice": {}, "ammoSize": 9999}
        if its.ammunition:
            resource, cost, shots = its.ammunition
            row = {"reloadPrice": {resource: cost * level}, "ammoSize": shots + 100 * level}
        if its.further:
            data["radd"] = its.further
        if its.focuses:
            # The beam grows by the factor "dmadd" with each hit on one target; in the other mode it splits.
            data |= {"dmadd": 1.04, "addMax": 12, "damageHurt": nice(damage * 0.6), "damageNum": 4 + (level >= 3)}
    elif category == "landmine":
        its = MINES[name]
        data = {"dm": ramp(*its.damage, level, top), "sr": its.trigger, "br": its.blast, "air": its.flyers}
        row = {"rebuildResource": {"ra": nice(price(category, name, level) * 0.4)}}
    return data, row


def price(category, name, level):
    kind = KINDS[category, name]
    return ramp(*kind.price, level, kind.levels)


def building(category, name):
    kind = KINDS[category, name]
    top, opens_at = kind.levels, kind.allowed.count(0) + 1

    def level_row(level):
        data, row = special(category, name, level, top)
        return {
            "_data": {"life": ramp(*kind.life, level, top)} | data,
            "resource": {"ra": 0, "rb": 0, "rc": 0} | {kind.paid: price(category, name, level)},
            "time": seconds(level, top, *kind.seconds),
            "repairTime": nice(between(10, 900, level, top)),
            "_need": {"basement.basement": [headquarters_for(level, top, opens_at)]},
        } | row

    return levels(top, level_row)


def headquarters(level):
    cost = 0 if level == 1 else ramp(1200, 2400000, level - 1, TOP_HEADQUARTERS - 1)
    times = (0, 60, 300, HOUR, 8 * HOUR, DAY, 2 * DAY, 4 * DAY, 6 * DAY, 9 * DAY)
    row = {
        "_data": {"life": ramp(1200, 9000, level, TOP_HEADQUARTERS)},
        "resource": {"ra": cost, "rb": 0, "rc": 0},
        "time": times[level - 1],
        "repairTime": nice(between(20, 1200, level, TOP_HEADQUARTERS)),
        "_need": {"basement.basement": [max(level - 1, 1)]},
        "res": {"ra": ramp(10, 1200, level, TOP_HEADQUARTERS)},  # the search for an opponent
        "unlock": {kind: counts[level - 1] for kind, counts in LIMITS.items()},
    }
    if level >= 4:
        row["heroLevel"] = 5 * (level - 3)
    return row


# Removed for a fee: level-1 price and time; some hide gold.
OBSTACLES = {f"o{n}": ("ra" if n % 2 else "rb", (50, 100, 200, 400, 800, 1500)[(n - 1) // 2], 10 + 15 * (n - 1), 2 + n // 3)
             for n in range(1, 13)}

FLAGS = ("jp", "gb", "de", "fr", "nl", "be", "ro", "se", "dk", "au", "ch")
VIP_ORNAMENTS = (13, 14, 15, 16, 17, 28, 29, 30, 31, 32)  # each VIP level opens one


def ornament(name):
    """Flags and the plain pieces cost resources, the finer ones gold, the finest come with a VIP level."""
    number = 0 if name in FLAGS else int(name[1:])
    gold = 0 if number < 4 else 50 + 25 * (number % 8) if number < 14 else 200 + 50 * (number % 8)
    resource = {"ra": 0 if gold else 500 + 500 * number, "rb": 0, "rc": 0}
    vip = VIP_ORNAMENTS.index(number) + 1 if number in VIP_ORNAMENTS else 0
    return {"1": {"_data": {"life": 100}, "resource": resource, "gold": gold, "time": 0, "repairTime": 1,
                  "num": 1 if number >= 14 else 3, "needVipLevel": vip, "_need": {"basement.basement": [1]}}}


def obstacle(name):
    resource, cost, time, gold = OBSTACLES[name]
    return {"1": {"_data": {"life": 100}, "resource": {"ra": 0, "rb": 0, "rc": 0} | {resource: cost}, "time": time,
                  "repairTime": 1, "r": {"gold": gold}}}


# The alliance's base: paid with its own currency (csv). The skill that a building's levels open stands beside it.
ALLIANCE = {
    ("aproducer", "aproducer"): ("s1", "s2", "s3"),
    ("amissilebase", "amissilebase"): ("s4",),
    ("acreditbase", "acreditbase"): ("s5",),
    ("aherobase", "aherobase"): ("s6",),
    ("ahouse", "ahouse"): ("s7",),
    ("abattlebase", "abattlebase"): ("s8",),
}
ALLIANCE_LEVELS = 10


def alliance_building(category, name):
    skills = ALLIANCE.get((category, name), ())

    def row(level):
        result = {
            "_data": {"life": ramp(2000, 12000, level, ALLIANCE_LEVELS)},
            "resource": {"ra": 0, "rb": 0, "rc": 0},
            "csv": 0 if level == 1 else ramp(2000, 800000, level, ALLIANCE_LEVELS),
            "time": seconds(level, ALLIANCE_LEVELS, 600, 5 * DAY),
            "repairTime": 60,
            "_need": {"abasement.abasement": [max(level - 1, 1) if category == "abasement" else level]},
            "unlock": {skill: level for skill in skills},
        }
        if category == "abasement":
            result["unlock"] = {f"{kind}.{kind}": 1 for kind, _ in ALLIANCE}
            result["population"] = 20 + 3 * level
        return result

    return levels(ALLIANCE_LEVELS, row)


ORNAMENTS = [f"d{n}" for n in (*range(1, 18), *range(28, 33))] + list(FLAGS)

SECTIONS = {"basement": {"basement": levels(TOP_HEADQUARTERS, headquarters)},
            "abasement": {"abasement": alliance_building("abasement", "abasement")},
            "obstacle": {name: obstacle(name) for name in OBSTACLES},
            "ornament": {name: ornament(name) for name in ORNAMENTS}}
for _category, _name in KINDS:
    SECTIONS.setdefault(_category, {})[_name] = building(_category, _name)
for _category, _name in ALLIANCE:
    SECTIONS[_category] = {_name: alliance_building(_category, _name)}
