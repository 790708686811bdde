/*
 * Works out how much of a chapter is won and which of its chests that opens. LevelChestBox::Of
 * copies the progress into each box when it is made, while IsTaken reads the account anew at each
 * call. Boxes kept over a won level therefore have to be made again. Take changes the account and
 * then has the red points recomputed from it.
 */
#include "game/Screens/Tools/ChapterChests.h"

#include "game/Account/Data/AccountInfo.h"
#include "game/Basics/Net/NetworkBytesMessageManager.h"
#include "game/Screens/Tools/AccountTools.h"
#include "game/Screens/Tools/Claim.h"
#include "game/Tables/Config/Maps/MapConfig.h"
#include "game/Tables/Config/Maps/MapDesConfig.h"
#include "game/Tables/Config/Maps/MapIds.h"
#include "game/Tables/Messages/C2STakeBarrierAdoptReward.h"

namespace VK_UI {

using VK_Base::Data::AccountInfo, VK_Base::Data::FindId;

ChapterProgress ChapterProgress::Of(int32_t chapter) {
    ChapterProgress progress;
    for (const auto& level : AccountInfo::GetInstance().accountMapInfos) {
        const MapConfig* map = DataConfig::Get<MapDataConfig>().Find(level.id, false);
        // Levels without a row, of another chapter or outside the story's ids count neither as
        // known nor as won.
        if (!map || map->chapter_id != chapter || !MapIds::Story.Has(map->id)) continue;
        ++progress.Known;
        progress.Won += level.adoptNum > 0;
    }
    return progress;
}

std::vector<LevelChestBox> LevelChestBox::Of(const BigmapConfig& chapter) {
    const float progress = ChapterProgress::Of(chapter.id).Share();
    std::vector<LevelChestBox> boxes;
    // Empty chests are left out and the indices close up: with only box1 and box3 filled, they get
    // 0 and 1.
    for (const auto* goods : {&chapter.box1, &chapter.box2, &chapter.box3, &chapter.box4})
        if (!goods->empty()) boxes.push_back({*goods, 0, static_cast<int32_t>(boxes.size()), chapter.id, progress});
    // The number of boxes is known only after the empty ones are skipped, hence the second pass.
    for (LevelChestBox& box : boxes) box.boxNum = static_cast<int32_t>(boxes.size());
    return boxes;
}

bool LevelChestBox::IsTaken() const {
    const auto* record = FindId(AccountInfo::GetInstance().accountMainLevelChapterInfos, chapterId);
    return record && std::ranges::count(record->boxTakedInfo, boxIndex) > 0;
}

bool LevelChestBox::IsWaiting() const {
    constexpr float Tolerance = 0.01f;  // so that three thirds are a whole
    // Chests are spread evenly: three of them need 1/3, 2/3 and all of the progress. With 4 of 6
    // levels won, the first two are reached.
    const float needed = static_cast<float>(boxIndex + 1) / static_cast<float>(boxNum);
    return needed <= progress + Tolerance && !IsTaken();
}

Engine::Task<bool> LevelChestBox::Take() const {
    Msg::C2STakeBarrierAdoptReward request;
    request.SetBigMapConfigId(static_cast<uint32_t>(chapterId));
    request.SetBoxIndex(static_cast<uint32_t>(boxIndex));
    const auto reply = co_await Spend(request);
    if (!reply) co_return false;
    // This has to come before the red points, which ask IsTaken and so read the account.
    AccountInfo::GetInstance().TakeBarrierMainLevelReward(*reply);
    VKTools::GetRedPointByMapBoxes();
    co_return true;
}

}  // namespace VK_UI
