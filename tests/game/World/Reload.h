#pragma once

// Reads tables again: tests before this one may have had other files.
template <class... Table>
void Reload() {
    ((Table::Instance().Exit(), Table::Instance().InitInstance()), ...);
}
