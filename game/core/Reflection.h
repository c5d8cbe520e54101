#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

namespace game {
using namespace engine;

// Reads, writes and calls by name what objects list of themselves, for developers' tools. Texts become what a member needs, or it throws.
// Without such an object, component or member the answer is false, null or nullopt.
struct Reflection {
  using Name = const std::string&;
  using Texts = const std::vector<std::string>&;  // arguments; empty ones are skipped
  static inline bool LogEnabled = false;          // a line for what happens to components and classes

  // "rival.m_title" reads on in what a member points at, "Find(2, red).m_title" in what a call returned. What is no member is passed by.
  static Json GetValueFromPath(Ref<Object>, Name path);
  static bool SetInstanceMember(Object&, Name member, Name text);  // a list: "1,2,3"
  static void LogObject(Object&);

  // The component may also stand below the object, which can be found by its name or tag.
  static bool SetSceneObjectComponentMember(Ref<SceneObject>, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMember(Ref<SceneObject>, Name component, Name path);
  static std::optional<Value> CallSceneObjectComponentMethod(Ref<SceneObject>, Name component, Name method, Texts arguments = {});

  static bool SetSceneObjectComponentMemberWithName(Name object, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMemberWithName(Name object, Name component, Name path);
  static std::optional<Value> CallSceneObjectComponentMethodWithName(Name object, Name component, Name method, Texts arguments = {});
  static bool SetSceneObjectComponentMemberWithTag(Name tag, Name component, Name member, Name value);
  static Json GetSceneObjectComponentMemberWithTag(Name tag, Name component, Name path);
  static std::optional<Value> CallSceneObjectComponentMethodWithTag(Name tag, Name component, Name method, Texts arguments = {});

  // What a class has without an object of it, listed by one that stands for it.
  static void AddStaticClass(Name name, Ptr<Object> members);
  static bool SetStaticClassMember(Name name, Name member, Name value);
  static Json GetStaticClassMember(Name name, Name member);
  static std::optional<Value> CallStaticClassMethod(Name name, Name method, Texts arguments = {});

  // The same for a class and the library that holds it.
  static constexpr const char* TypeFullNameTemplate = "{0}, {1}, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null";
  static bool SetEngineStaticClassMember(Name library, Name name, Name member, Name value);
  static Json GetEngineStaticClassMember(Name library, Name name, Name member);
  static std::optional<Value> CallEngineStaticClassMethod(Name library, Name name, Name method, Texts arguments = {});
};

}  // namespace game
