#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Task.h"

namespace Engine {

// Newer versions of the content, as a server offers them. Whoever knows such a server sets a catalogue of his own; this
// one never finds anything new. What fails is thrown to whoever awaits the task.
class Catalogue {
public:
    // What is downloaded together.
    struct Part {
        std::string Id;
        std::vector<std::string> Keys;
    };
    // Changes as the download goes on.
    struct Download {
        int64_t Received = 0, Total = 0;  // bytes
        bool IsDone = false;
        std::string Error;  // why it has failed
    };

    virtual ~Catalogue() = default;
    virtual Task<bool> Initialize() { return Task<bool>::From(true); }
    // The ids of the lists that have newer versions.
    virtual Task<std::vector<std::string>> FindUpdates() { return Task<std::vector<std::string>>::From(Texts()); }
    // Takes over the newer lists and answers what is in them.
    virtual Task<std::vector<Part>> Update(std::vector<std::string>) {
        return Task<std::vector<Part>>::From(std::vector<Part>());
    }
    // Bytes that are missing here.
    virtual Task<int64_t> DownloadSize(std::vector<std::string>) { return Task<int64_t>::From(int64_t(0)); }
    virtual std::shared_ptr<const Download> Load(std::vector<std::string>) {
        return std::make_shared<Download>(Download{.IsDone = true, .Error = {}});
    }

    // Never null.
    static std::shared_ptr<Catalogue>& Current() {
        static auto current = std::make_shared<Catalogue>();
        return current;
    }

private:
    using Texts = std::vector<std::string>;
};

}  // namespace Engine
