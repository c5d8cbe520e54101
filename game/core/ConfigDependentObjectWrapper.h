/*
 * An asset that holds a default object and variants of it, and chooses by the ID that a subclass
 * supplies. Get chooses at its first call and then returns the same object until unloading clears
 * the pointer.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/Asset.h"

namespace game {
using namespace engine;

// Several variants of an object; the one of the present configuration counts.
template <class T> class ConfigDependentObjectWrapper : public Asset {
public:
  struct Pair {
    std::string m_ConfigID;
    T m_ProvidedObject{};
    void Describe(Fields& fields) { fields(NAMED(m_ConfigID))(NAMED(m_ProvidedObject)); }
  };
  const T& Get() {
    CheckConfig();
    return *m_CurrentObject;
  }
  void CheckConfig();  // decided once, until the asset is unloaded
  void OnUnloaded() override { m_CurrentObject = nullptr; }
  void Describe(Fields& fields) override { fields(NAMED(m_Default))(NAMED(m_Configs)); }

protected:
  virtual std::string GetCurrentConfigID() const = 0;

private:
  static std::string Tidy(std::string_view id) {
    // For an ID of blanks only, begin becomes the size and the length wraps round to a huge
    // number, which substr cuts down to nothing.
    const size_t begin = std::min(id.find_first_not_of(" \t\r\n"), id.size());
    return ToLower(id.substr(begin, id.find_last_not_of(" \t\r\n") + 1 - begin));
  }
  T m_Default{};
  std::vector<Pair> m_Configs;
  // Points into this asset, at m_Default or an element of m_Configs, so growing that vector
  // meanwhile could leave it dangling.
  const T* m_CurrentObject = nullptr;
};

template <class T> void ConfigDependentObjectWrapper<T>::CheckConfig() {
  if (m_CurrentObject) return;
  // Set before the early return and the search, so that Get has an object to dereference even
  // without an ID or a match.
  m_CurrentObject = &m_Default;
  const std::string id = Tidy(GetCurrentConfigID());
  if (id.empty()) return;
  for (const Pair& pair : m_Configs) {
    if (Tidy(pair.m_ConfigID) != id) continue;
    m_CurrentObject = &pair.m_ProvidedObject;
    return;
  }
  Log::Write(LogType::Warning, "Object matching config ID '" + id + "' could not be found. Using the default one.");
}

}  // namespace game
