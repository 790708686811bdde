#pragma once

namespace VK_UI {

// On a desktop there is neither a payment service nor an advert: small windows play their part.
void UseServiceStandIns();

}  // namespace VK_UI
