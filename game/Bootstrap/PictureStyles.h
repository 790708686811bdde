#pragma once

namespace Bootstrap {

// Tells the engine how pictures without a file look and how large they are, folder by folder.
void SetPictureStyles();

}  // namespace Bootstrap
