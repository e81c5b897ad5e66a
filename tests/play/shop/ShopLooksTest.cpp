// Every page, card and tip of the shop, and the windows beside it, in every language.
#include "Classes/ui/main/MainUICtrl.h"
#include "Classes/ui/shop/Bag.h"
#include "Classes/ui/shop/ItemTips.h"
#include "Classes/ui/shop/ShopGoods.h"
#include "tests/play/shop/ShopPlay.h"

namespace {

class ShopLooks : public ShopPlay {
 protected:
  // Opens the shop at its front, then walks through each block but the bag, which has looks of its
  // own below. The list moves on by three goods at a time, so a block of seven goods is checked at
  // 0, 3 and 6, and an empty one not at all.
  void checkCategories(const std::string& name) {
    press(tag(hud::kShopMenu)), checkNow(name + "Front");
    for (int block = 0; block < kBlockCount; ++block) {
      if (block == kBagBlock) continue;
      ShopUICtrol::shared()->openBlock(block, "");
      for (int column = 0; column < std::ssize(goodsOf(block, "")); column += 3) {
        ShopUICtrol::shared()->setTableViewContentOffSetIndex(column);
        // Block 2 at column 3 is checked as "Shop2_3" or "ShopNew2_3"; the prefix keeps the
        // pictures of the two accounts apart.
        checkNow(formatText("%s%d_%d", name.c_str(), block, column), {"saleIcon.png"});
      }
    }
  }
};

TEST_F(ShopLooks, OffersOfARichPlayer) {
  editAccount([&](Json::Value& d) {
    d["fun"]["protect"]["prt3"] = now() - 99, d["fun"]["monthcard"]["et"] = now() + 999'999;
  });
  checkScreen("ShopCardBack", [&] {
    checkCategories("Shop");
    ShopUICtrol::shared()->openBlock(kArmyBlock, "");
    for (int card = 0; card < 3; ++card) press("head_info.png");
  });
  press("house.h1"), expect("canBuild");
}

TEST_F(ShopLooks, OffersOfANewPlayerAndHisEmptyBag) {
  given.account = "new";
  checkScreen("BagEmpty", [&] {
    checkCategories("ShopNew");
    ShopUICtrol::shared()->openBlock(kBagBlock, "");
  });
}

TEST_F(ShopLooks, AnOverfullBagAndItsTips) {
  editAccount([](Json::Value& d) {
    // The loop visits the members that are there, so only the kinds of gem already in the account
    // are filled up.
    for (Json::Value& gems : d["a"]["dia"])
      for (int level = 1; level <= 10; ++level) gems[std::to_string(level)] = 99'999;
  });
  checkScreen("BagFull", [&] {
    open("bag"), press("diamond.d1_s.png"), checkNow("GemTip", {"#3"});
    press("equip"), press("equipment.sd11.png"), checkNow("PieceTip", {"#3"});
    press("items"), checkNow("BagItems"), press("herocard.a13_s.png");
    // One tip is opened by hand and found through its button. The loop then gives this same window
    // one key after the other, so that no cell has to be found and pressed for it.
    auto* tip = host::around<DVPropTips>(nodeOf("use"));
    for (const std::string& key : bagKeys(BagTab::Items))
      const_cast<DVPropTips*>(tip)->setPropWithName(key), checkNow("ItemTip_" + ItemKey(key).plain(), {"#3"});
    press("all");
    EXPECT_GT(ShopUICtrol::shared()->getCurrentCount(), 80);
  });
}

class VipLooks : public ShopPlay, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Levels, VipLooks, testing::Values(0, 6, 10), testing::PrintToStringParamName());

TEST_P(VipLooks, TheWindow) {
  editAccount([&](Json::Value& d) {
    // The sum grows with the square of the level: 30 at level 0, 14,430 at level 6 and 40,030 at
    // level 10.
    d["u"]["vip"]["level"] = GetParam(), d["u"]["vip"]["tradeSum"] = GetParam() * GetParam() * 400 + 30;
  });
  const std::string name = "Vip" + std::to_string(GetParam());
  checkScreen(name + "End", [&] {
    // The window is checked once as it opens, say as "Vip6", before the drag moves it by 310 for
    // the look with "End" in its name.
    MainUICtrl::shareMainUICtrl()->jumpVipPrivilege(), wait(0.3), checkNow(name);
    drag({600, 60}, {600, 370}), wait(2);
  });
}

TEST_F(ShopLooks, TheBuffPanelOfTheAttackMenu) {
  editAccount(
      [&](Json::Value& d) { d["u"]["buff"]["heroBuff"] = d["u"]["buff"]["towerBuff"] = now() + 2'500'000; });
  checkScreen("Buffs", [&] { press(tag(hud::kAttackMenu)), press("buffer"), expect("loot"); });
}

}  // namespace
