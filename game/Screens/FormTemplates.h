#pragma once

#include <string>

namespace VK_UI {

// Forms, list items and figures without a template file get one made for them, and texts with a key are read from the
// text table.
void UseFormTemplates();

// A start for the template file of a form or list item, with the rows that its words need in the text table. Empty when
// there is no such class.
std::string DraftTemplate(const std::string& className);

}  // namespace VK_UI
