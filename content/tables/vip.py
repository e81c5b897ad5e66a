"""VIP levels: what a player gets who has bought so much gold in all."""
from content.curves import between, levels

COSTS = (100, 300, 800, 2000, 5000, 10000, 20000, 40000, 80000, 150000)
TOP = len(COSTS)


def level(n):
    row = {
        "needCost": COSTS[n - 1],
        "speedbuild": 300 + 180 * (n - 1),
        "getAllRes": 1,
        "checkBattleTime": 3 * n,
        "takeResourceRare": [round(0.05 + 0.02 * n, 2), 0.5],
        "takeResourceRcRare": [round(0.03 + 0.01 * n, 2), 0.3],
        "maxOrderAdd": n,
        "expirecredit": 5 * n,
        "papulationAdd": 4 * n,
        "equipDiscount": round(between(0.98, 0.7, n, TOP), 2),
        "soilderDiscount": round(between(0.98, 0.7, n, TOP), 2),
        "upHeroSoulDiscount": round(between(0.98, 0.75, n, TOP), 2),
        "reHeroSpeedDiscount": round(between(0.95, 0.4, n, TOP), 2),
        "r": {"1": {"name": "user.order", "num": (n + 1) // 2},
              "2": {"name": "user.diamond", "num": 1 + n % 4 // 2, "n": {"level": 1 + n // 4}}},
    }
    if n >= 3:
        row["defenseAdd"] = 5 * (n - 2)
        row["landmineAdd"] = {"l1": n // 3, "l2": n // 4, "l3": n // 5}  # the game adds no others
    if n >= 5:
        row["upgradeAllWall"] = n + 1
    return row


SECTIONS = {"vipConfig": levels(TOP, level)}
