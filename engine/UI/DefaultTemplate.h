#pragma once

#include "engine/Core/Xml.h"
#include "engine/UI/View.h"

namespace Engine {

enum class ViewShape : uint8_t { Screen, Item };

// A template made from what a view declares: every node with its components, titled by its own name, in a window or on
// a whole screen; dots, locks, marks and dialogs start hidden. It reads like a template file, and is a good start for
// one.
Xml MakeDefaultTemplate(const std::string& name, const View& view, ViewShape shape);

// The words in a node's name: "m_ShopRedDot2" is "Shop red dot 2", "LoginUIForm" is "Login".
std::string TitleOf(std::string_view name);

// From here on, an address without a file gives the default template of the view class that has its name:
// "Lobby/ShopForm.xml" that of ShopForm. Below `itemFolder` ("Items/") the templates are list items.
void UseDefaultTemplates(std::string itemFolder);

// What is wrong with the template behind an address, as seen by a view: missing nodes and components, and what the file
// itself got wrong. Empty when all is well. With `hasText`, which knows the keys of the text table, words need keys.
using TextCheck = std::function<bool(const std::string& key)>;
std::vector<std::string> CheckTemplate(const std::string& address, const ClassInfo& view,
                                       const TextCheck& hasText = {});
// What all template files below the content folder got wrong, with file and line.
std::vector<std::string> CheckTemplateFiles();

}  // namespace Engine
