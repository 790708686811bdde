#pragma once
// In reserve: for a table of sounds of an older kind; AudioDataConfig is the one in use.

#include "game/Basics/Containers/JsonManagers.h"

namespace Varnok {

struct AudioData {
    int32_t audioID = 0, classify = 0;
    std::string name;
    ENGINE_RECORD(AudioData, audioID, classify, name)
};
class AudioDataManager : public JsonAddressManager<AudioDataManager, AudioData> {
public:
    using Data = AudioData;

protected:
    std::string DataFilename() const override { return "Audio"; }
};

}  // namespace Varnok
