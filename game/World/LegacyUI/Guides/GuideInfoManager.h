#pragma once

#include <functional>

#include "engine/Core/OrderedMap.h"
#include "game/World/LegacyUI/UIListener.h"

// Steps that show the player something on the running screens, in chains: the table Tutorial.json. (The lessons of the
// game's own screens are trees instead: content/Trees.)
namespace Varnok {

ENGINE_ENUM(GuideClickType, int32_t, Auto = 0, Fullscreen, Button, PointerDown, PointerUp, PointerPress)
ENGINE_ENUM(GuideShowType, int32_t, None = 0, Mask, Clone)
ENGINE_ENUM(GuideMaskType, int32_t, None = 0, Circle, Rect)

struct GuideInfo {
    int32_t guideID = 0, nextID = 0;  // the last of a chain has none, below 1
    int32_t affiliationID = 0;        // its chain
    bool isSaveStep = false;          // counts as finished as soon as it shows
    bool isContinue = false;          // its chain can go on from here another day
    bool isShowBackground = false, isBackSizeToFore = false, isTargetEffect = false;
    uint32_t autoDelay = 0;      // milliseconds after which an Auto step ends
    std::string prefab, target;  // the template, without its extension; the path of what the step points at
    // Texts are keys of the text table, pictures addresses without ".png".
    std::string dialogAnim, dialogText, tipsText, errorText, roleAnim, roleIcon, fingerAnim, captionAnim, caption,
        nativeAnim, nativeCaption;
    // Methods of the step's object, "ShowError,ShowFinger"
    std::string startFunc, clickFunc, downFunc, upFunc, pressFunc;
    ENGINE_RECORD(GuideInfo, guideID, nextID, affiliationID, isSaveStep, isContinue, isShowBackground, isBackSizeToFore,
                  isTargetEffect, autoDelay, prefab, target, dialogAnim, dialogText, tipsText, errorText, roleAnim,
                  roleIcon, fingerAnim, captionAnim, caption, nativeAnim, nativeCaption, startFunc, clickFunc, downFunc,
                  upFunc, pressFunc)

    GuideClickType clickType = GuideClickType::Fullscreen;  // how the step ends
    GuideShowType showType = GuideShowType::None;
    GuideMaskType maskType = GuideMaskType::None;

    void Show(bool force) const;
};

class GuideInfoManager {
public:
    static constexpr int32_t First = 1;  // the first step of the first chain, and that chain

    static void Initialize();
    static void Exit();

    // Nothing happens for a step that is finished or shows already.
    static void ShowGuide(int32_t guideID) { Show(guideID, false); }
    // Whatever the player has seen; nothing is remembered of it.
    static void ForceGuide(int32_t guideID);
    // Where the player left off.
    static void ContinueGuide(int32_t affiliationID);
    static void CurrentGuideEnded();
    static bool IsGuiding() { return !ms_Ended; }  // a guide is running

    static bool ExistGuide(int32_t guideID) { return guideID > 0 && ms_Elements.contains(guideID); }
    static bool IsGuided() { return !ms_Guided.empty(); }

    // --- What is finished. It is kept in a file, an id per line.
    static void SaveGuideStep(int32_t guideID);
    static void SaveGuideExit();
    static void SynchronizationGuides(const std::vector<int32_t>& guides);
    // These and no others.
    static void ForceSynchronizationGuides(const std::vector<int32_t>& guides, bool save);
    static std::string GetGuideFilename() { return "GuideProgress.txt"; }
    static std::string GetCacheGuideFilename();

private:
    static void Show(int32_t guideID, bool continuing);
    static void Begin();
    static void Load();
    static void Save();
    static void Finish(const std::vector<int32_t>& guides);
    static void FindUnfinishedGuides();

    static inline bool ms_Ended = true;
    static inline int32_t ms_CurrentID = 0;
    static inline std::vector<int32_t> ms_Guiding;           // shown since the last chain ended
    static inline Engine::OrderedSet<int32_t> ms_Guided;     // finished
    static inline std::map<int32_t, int32_t> ms_Unfinished;  // by chain, the step to go on from
    static inline Engine::OrderedMap<int32_t, GuideInfo> ms_Elements;
};

// One object for each template; the steps share it.
class GuideObjectCacheManager {
public:
    static void Guide(const std::string& name, const std::function<void(Engine::SceneObject& object)>& ready);
    // Ends the guide that runs.
    static void Clear();

private:
    static inline std::map<std::string, Engine::Weak<Engine::SceneObject>> ms_Cache;
};

// Begin a guide as soon as they are there; and go on with one.
class GuideTrigger final : public Engine::Component {
public:
    void Start() override;

    bool m_Force = false;
    int32_t m_GuideID = 0, m_DelayFrame = 3;
    ENGINE_RECORD(GuideTrigger, m_Force, m_GuideID, m_DelayFrame)
};
class GuideContinueTrigger final : public Engine::Component {
public:
    void Start() override;

    int32_t m_Affiliation = 0, m_DelayFrame = 1;
    ENGINE_RECORD(GuideContinueTrigger, m_Affiliation, m_DelayFrame)
};

}  // namespace Varnok
