/*
 * Decides which red dots of the player's page are lit. A dot names the form method that shows it,
 * and has either a test for one row or a function that adds the rows below it. Notice, HeadPanel
 * and UserTitle are the roots of these trees, and the hub dot on m_Headicon asks all three.
 */
#include "game/Screens/Profile/ProfileReds.h"

#include "engine/Core/Log.h"
#include "game/Account/State/SocialState.h"
#include "game/Screens/RedDots/HubDot.h"
#include "game/Tables/Config/Texts/PortraitConfig.h"
#include "game/Tables/Messages/S2CGetNotice.h"

namespace VK_UI::RedDots {
namespace {

bool IsUnread(uint32_t notice) {
    // Before the notices have arrived nothing counts as unread; afterwards an id does if
    // LookConfigIds lacks it.
    const auto& notices = NoticeUIFormState::mNotice;
    return notices && std::ranges::count(notices->LookConfigIds(), notice) == 0;
}
constexpr RedDot<uint32_t> NoticeItem{"ShowNoticeItemRed", &IsUnread};

void Notices(BaseRed& node) {
    if (!NoticeUIFormState::mNotice) return Engine::Log::Warning("通知消息没得到数据");
    for (const auto& notice : NoticeUIFormState::mNotice->NoticeInfos()) node.Add(NoticeItem, notice->ConfigId());
}

// The question also sets the mark of the row.
template <class Row>
bool IsNew(const Row* row) {
    // An assignment, not a comparison. The row is const, so bNew has to be mutable in each Row
    // type.
    return row->bNew = UserUIFormState::IsNew(row->id);
}
template <class Row, const RedDot<const Row*>& Kind>
void EachRow(BaseRed& node) {
    for (const auto& row : DataConfig::Get<typename Row::Table>().values) node.Add(Kind, row.get());
}
constexpr RedDot<const HeadConfig*> HeroHead{"ShowHeadIcon", &IsNew<HeadConfig>};
constexpr RedDot<const FrameConfig*> FrameHead{"ShowFrameIcon", &IsNew<FrameConfig>};
constexpr RedDot<const TitleConfig*> TitleRed{"ShowTitleItemRed", &IsNew<TitleConfig>};

constexpr RedDot<> Head{.Shows = "ShowHeadRed", .Below = &EachRow<HeadConfig, HeroHead>};
constexpr RedDot<> Frame{.Shows = "ShowFrameRed", .Below = &EachRow<FrameConfig, FrameHead>};

}  // namespace

constinit const RedDot<> Notice{.Shows = "ShowNotice", .Below = &Notices};
constinit const RedDot<> HeadPanel{.Shows = "ShowPanelRed", .Below = &Holds<Head, Frame>};
constinit const RedDot<> UserTitle{.Shows = "ShowTitleRed", .Below = &EachRow<TitleConfig, TitleRed>};

namespace {

const HubDot s_profile("m_Headicon", [] {
    // Without mRedInfo nothing is lit. mNotice is tested before its tree is built, because Notices
    // logs a warning when it is missing.
    return UserUIFormState::mRedInfo
           && ((NoticeUIFormState::mNotice && RedTree(Notice).NeedRed()) || RedTree(HeadPanel).NeedRed()
               || RedTree(UserTitle).NeedRed());
});

}  // namespace
}  // namespace VK_UI::RedDots
