#pragma once

namespace VK_UI {

// Forms, list items and figures without a template file get one made for them, and texts with a key are read from the
// text table. Call once.
void UseFormTemplates();

}  // namespace VK_UI
