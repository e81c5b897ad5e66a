"""The player: experience, orders, protection and prices that hold everywhere."""
from content.curves import levels, nice

TOP_LEVEL = 60


def experience(level):
    """Total experience at which a level begins: the first levels pass in minutes, the last take weeks."""
    return 0 if level == 1 else nice(30 * (level - 1) ** 3.35)


SECTIONS = {
    "commoncfg": {"magicRecoverSpeed": 6, "orderRecoverSpeed": 10, "attackFriendOrder": 1},
    "level": levels(TOP_LEVEL, lambda n: {
        "xp": experience(n),
        "maxOrder": 10 + n // 5,
        "maxMagic": 20 + 2 * n,
    }),
}
