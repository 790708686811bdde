#pragma once

#include "engine/Core/Xml.h"
#include "engine/Scene/SceneObject.h"

// Behaviour trees as text: docs/trees.md describes the format for authors.
namespace Trellisk {

// The tree of content/Trees/NAME.xml as a template below `parent`. Null when there is no such file, and when it has
// mistakes: each goes to the log with file and line.
Engine::Ref<Engine::SceneObject> LoadTree(const std::string& name, Engine::SceneObject* parent);
// The same from a text that has been read; `problems` gets "file:line: what is wrong".
Engine::Ref<Engine::SceneObject> ReadTree(const Engine::Xml& xml, const std::string& name, const std::string& file,
                                          Engine::SceneObject* parent, std::vector<std::string>& problems);

}  // namespace Trellisk
