// Lets the player pick one of several game servers before loading. The one that he has used most is
// chosen already.
#pragma once

#include <json/value.h>

#include <string>

#include "Classes/core/Prelude.h"
#include "engine/nodes/TableView.h"

class MainLoadingLayer;
namespace engine {
class Menu;
}

class ChooseServerUICtrl : public Layer, public TableSource, public TableDelegate {
 public:
  static ChooseServerUICtrl* createCS(const std::string& uid, MainLoadingLayer* loadingLayer);
  static ChooseServerUICtrl* shared();
  using Layer::init;
  bool init(const std::string& uid, MainLoadingLayer* loadingLayer);

  virtual bool getIsCanClose() const { return canClose_; }
  // True: it has a close button, and a choice does not start the loading.
  virtual void setIsCanClose(bool canClose);

  void doMakeSure();
  void closeMenu();

  int rowCount(TableView*) override;
  Size rowSize(TableView*, int row) override;
  TableCell* row(TableView*, int row) override;
  void rowTouched(TableView* table, TableCell* cell) override;
  bool touchBegan(Touch* touch) override { return true; }

 private:
  void fetchServers(const std::string& uid);

  Json::Value servers_;
  std::string selected_;
  WeakPtr<MainLoadingLayer> loading_;
  WeakPtr<TableView> table_;
  WeakPtr<Menu> closeButton_;
  bool canClose_ = false;
};
