// Base of the tabbed windows: a title, a page area and a strip of tabs that scrolls sideways. A window adds
// its tabs, each with a tag, and its pages as children with that tag + 100:
//
//   if (!initUI()) return false;
//   setTitle("shop");
//   for (const auto& tab : kTabs) addTab(tr(tab.key), tab.tag);
//   setSelectedTab(kTabs[0].tag);
#pragma once

#include <string>
#include <vector>

#include "Classes/STL/DVAttentionMenuItem.h"
#include "Classes/STL/DVScrollView.h"
#include "Classes/ui/common/DVUIController.h"

class TabUIController : public DVUIController {
 public:
  virtual bool initUI();
  virtual void addTab(DVAttentionMenuItem* tab);
  DVAttentionMenuItem* addTab(const std::string& title, int tag);  // selects its page when it is pressed

  void setSelectedTab(int tag);
  virtual void doButtonAction(Node* sender);
  // Opens the first tab, unless a flag is set; false without tabs.
  bool doButtonActionDefault(bool flag1, bool flag2);
  void setIsShowAttention(int tag, bool shown);
  void setIsShowAttentionHot(int tag, bool shown);
  void setTitle(const std::string& key);
  template <class Page = Node>
  Page* pageOf(int tab) const {
    return child<Page>(tab + kPageTag);
  }

 protected:
  static constexpr int kPageTag = 100, kMenuTag = 1000;  // added to a tab's tag
  const std::vector<RefPtr<DVAttentionMenuItem>>& tabs() const { return tabs_; }

 private:
  DVAttentionMenuItem* tab(int tag) const;
  void showPage(int tag, bool shown);

  RefPtr<DVScrollView> strip_;
  std::vector<RefPtr<DVAttentionMenuItem>> tabs_;  // in the order added
};
