/*
 * Runs the first scene up to the loading of "Logo". StartMain opens the start-up log, passes on
 * the consent and sets up the crash reporter, while ShowJianKang can fade a notice in and out. The
 * two meet in the static flags mbMainFinish and mbJianKangFinish: each side sets its own and then
 * calls StartGameScene, which goes on only when both are true. So whichever ends last opens the
 * next scene.
 */
#include "game/Startup/StartMain.h"

#include "engine/Assets/Assets.h"
#include "engine/Core/Log.h"
#include "engine/Core/Time.h"
#include "engine/Files/Folders.h"
#include "engine/Files/Preferences.h"
#include "engine/Platform/Services.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Login/NewLoginUIForm.h"

using namespace Engine;

ENGINE_REGISTER(StartMain, AssetUpdate);
ENGINE_REGISTER(ShowJianKang, Component);

// While this is true, StartInit keeps the notice hidden and StartGameScene doesn't wait for it.
bool StartMain::mbJianKangFinish = true;
bool StartMain::mbMainFinish = false;

const FieldTable& StartMain::Fields() {
    static const FieldTable fields = StoredFields<StartMain, AssetUpdate>(
        {StoredField<&StartMain::mYinShiWindow>("mYinShiWindow"), StoredField<&StartMain::mJianKang>("mJianKang")});
    return fields;
}

void StartMain::ReleaseReferences() {
    AssetUpdate::ReleaseReferences();
    mYinShiWindow = mJianKang = nullptr;
}

void StartMain::Awake() {
    // The flag is static and outlives the component, so a second visit to this scene must reset
    // it.
    mbMainFinish = false;
    mLogWriter = std::make_shared<TimedLog>((Files::PersistentFolder() / "Start.txt").string());
    // Another thread may be writing while this component goes.
    m_subscription =
        Log::Subscribe([log = mLogWriter](const std::string& message, const std::string& stack, LogKind kind) {
            // Only errors and exceptions bring their stack, on a new line below the message; other
            // kinds are written as they are.
            log->Write(kind == LogKind::Error       ? "Error: " + message + "\r\n" + stack
                       : kind == LogKind::Exception ? "Exce: " + message + "\r\n" + stack
                                                    : message);
        });
}

// Before Awake and after OnDestroy there is no writer, and the text is dropped.
void StartMain::WriteLog(std::string_view info) {
    if (mLogWriter) mLogWriter->Write(info);
}

void StartMain::Start() {
    if (mYinShiWindow) mYinShiWindow->SetActive(false);
    StartInit();
}

// Resetting gives up only this component's share of the log. A callback that is still running
// holds its own and can finish writing.
void StartMain::OnDestroy() {
    Log::Unsubscribe(m_subscription);
    mLogWriter.reset();
}

// Either record is enough: the text "Accept" or the number 1 under Agreed. Without both, the
// service is told nothing. If the call throws, the error is logged and the start goes on.
void StartMain::setPrivacyChecked() {
    const Preferences& settings = Preferences::Current();
    if (settings.GetText(Varnok::SystemConfig::PRIVACY_AGREEMENT) != "Accept"
        && settings.GetInt(VK_UI::NewLoginUIForm::Agreed) != 1)
        return;
    try {
        Services::Call({Service::Packaging, "SetPrivacyConsent"});
    } catch (const std::exception& error) {
        Log::Error(std::string("Packaging 初始失败: ") + error.what());
    }
}

void StartMain::StartInit() {
    setPrivacyChecked();
    if (mJianKang) mJianKang->SetActive(!mbJianKangFinish);

    const auto report = [](const char* method, const char* argument) {
        Services::Call({Service::CrashReporter, method, {argument}});
    };
    report("SetDebugMode", "true");
    report("Initialize", "tovenkar");
    report("SetUserId", "Tovenkar");
    report("CatchExceptions", "true");
    report("ReportLogFrom", "Error");
    LOG::log("Init CrashReporter ok");

    // Must come before the call, since StartGameScene returns at once while this is false.
    mbMainFinish = true;
    StartGameScene();
}

// With no notice, the call from StartInit loads the scene. With one, that call returns here and
// the call at the end of the fade-out does it.
void StartMain::StartGameScene() {
    if (!mbMainFinish || !mbJianKangFinish) return;
    // The pictures of this scene make room for those of the next.
    if (const auto root = SceneObject::FindActive("StartUIRoot"))
        for (const auto& image : root->GetComponentsInChildren<Image>(true))
            if (image->Sprite()) {
                // Switched off first, so that the image isn't shown without its picture.
                image->SetEnabled(false);
                image->SetSprite(Ref<const Picture>());
            }
    Assets::LoadScene("Logo");
}

// Takes a group that is already on the object or below it, or else adds one. Alpha starts at 0,
// from where the first fade climbs.
void ShowJianKang::Awake() {
    mCanvasGroup = Object().GetComponentInChildren<CanvasGroup>(true);
    if (!mCanvasGroup) mCanvasGroup = Object().AddComponent<CanvasGroup>();
    mCanvasGroup->SetAlpha(0);
}

void ShowJianKang::Start() {
    mShowTime = 0;
    mbShow = Phase::In;
}

void ShowJianKang::Update() {
    // Moves alpha by one frame's share and tells whether the end is reached. With fades of 2 s and
    // a frame of 0.1 s the step is 0.05. The test uses the value before clamping, so 0.98 + 0.05 =
    // 1.03 ends the fade and 1 is stored. With the default times the notice lasts about 2 + 3 + 2
    // = 7 s.
    const auto fade = [&](float direction) {
        const float alpha = mCanvasGroup->Alpha() + direction * Time::Delta() / mShowOutSecond;
        mCanvasGroup->SetAlpha(std::clamp(alpha, 0.0f, 1.0f));
        return direction > 0 ? alpha >= 1 : alpha <= 0;
    };
    switch (mbShow) {
        case Phase::In:
            if (fade(1)) mbShow = Phase::Hold;
            break;
        case Phase::Hold:
            mShowTime += Time::Delta();
            if (mShowSecond <= mShowTime) mbShow = Phase::Out;
            break;
        case Phase::Out:
            if (!fade(-1)) break;
            mbShow = Phase::Finished;
            Object().SetActive(false);
            // Set before the call, which would otherwise return without loading anything.
            StartMain::mbJianKangFinish = true;
            StartMain::StartGameScene();
            break;
        case Phase::Finished: break;
    }
}
