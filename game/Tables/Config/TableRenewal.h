#pragma once

// After an update: whoever asks for a table gets it as it is now. Rows that somebody has got before stay as they were.
void RenewTables();
