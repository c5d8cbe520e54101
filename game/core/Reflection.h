#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Reads, writes and calls by name what objects list of themselves, for developers' tools. Texts become what a member needs, or it throws.
// Without such an object, component or member the answer is false or null.
struct Reflection {
  using Name = const std::string&;
  static inline bool LogEnabled = false;  // a line for what happens to components and classes

  // "rival.m_title" reads on in what a member points at, "Select(2).m_title" calls first. What is no member is passed by.
  static Json GetValueFromPath(Ref<Object>, Name path);
  static bool SetInstanceMember(Object&, Name member, Name text);  // a list: "1,2,3"
  static void LogObject(Object&);

  // The component may also stand below the object, which can be found by its name or tag.
  static bool SetSceneObjectComponentMember(Ref<SceneObject>, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMember(Ref<SceneObject>, Name component, Name path);
  static bool CallSceneObjectComponentMethod(Ref<SceneObject>, Name component, Name method, Name argument = {});

  static bool SetSceneObjectComponentMemberWithName(Name object, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMemberWithName(Name object, Name component, Name path);
  static bool CallSceneObjectComponentMethodWithName(Name object, Name component, Name method, Name argument = {});
  static bool SetSceneObjectComponentMemberWithTag(Name tag, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMemberWithTag(Name tag, Name component, Name path);
  static bool CallSceneObjectComponentMethodWithTag(Name tag, Name component, Name method, Name argument = {});

  // What a class has without an object of it, listed by one that stands for it.
  static void AddStaticClass(Name name, Ptr<Object> members);
  static bool SetStaticClassMember(Name name, Name member, Name value);
  static Json GetStaticClassMember(Name name, Name member);
  static bool CallStaticClassMethod(Name name, Name method, Name argument = {});

  // The same for a class and the library that holds it.
  static constexpr const char* TypeFullNameTemplate = "{0}, {1}, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
  static bool SetEngineStaticClassMember(Name library, Name name, Name member, Name value);
  static Json GetEngineStaticClassMember(Name library, Name name, Name member);
  static bool CallEngineStaticClassMethod(Name library, Name name, Name method, Name argument = {});
};

}  // namespace game
