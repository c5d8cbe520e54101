/*
 * Sets the common shape of popups: how they are opened and closed, and four events for the stages
 * in between. The base raises none of them by itself; subclasses do, through the protected
 * methods, which pass the popup along.
 */
#pragma once
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace game {
using namespace engine;

struct ZorbelPopupData {  // what a popup is opened with
  virtual ~ZorbelPopupData() = default;
};

class ZorbelPopup : public Component {
public:
  Event<Ref<ZorbelPopup>> PopupOpening, PopupOpened, PopupClosing, PopupClosed;
  const Type* DataType = nullptr;  // of the data that it expects
  virtual void Open(const ZorbelPopupData& data) = 0;
  virtual void Close() = 0;
  virtual void CloseInstant() = 0;

protected:
  void OnPopupOpening() { PopupOpening.Raise(this); }
  void OnPopupOpened() { PopupOpened.Raise(this); }
  void OnPopupClosing() { PopupClosing.Raise(this); }
  void OnPopupClosed() { PopupClosed.Raise(this); }
};

template <class T> class ZorbelPopupOf : public ZorbelPopup {
public:
  // DataType is null until this has run, so a subclass with its own OnCreated has to call this
  // one.
  void OnCreated() override { DataType = &TypeOf<T>(); }
};

}  // namespace game
