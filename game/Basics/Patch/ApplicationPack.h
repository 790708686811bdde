#pragma once

#include <memory>
#include <string>

namespace Varnok {

// What the platform does for the application as a whole. The least is a line in the log.
class ApplicationPackBase {
public:
    virtual ~ApplicationPackBase() = default;
    virtual void Initialize(const std::string& goName, const std::string& nativeCallback);
    virtual void Exit();
    virtual void HideLogo() {}
    virtual void InitSDK() {}
    virtual void InstallApplicationPack(const std::string& packPath);
    virtual void RestartApplication(float delaySecond);
};

class WindowsPack final : public ApplicationPackBase {};

// Methods of the same names, of the activity that the game runs in.
class AndroidPack final : public ApplicationPackBase {
public:
    void Initialize(const std::string& goName, const std::string& nativeCallback) override;
    void Exit() override;
    void HideLogo() override;
    void InitSDK() override;
    void InstallApplicationPack(const std::string& packPath) override;
    void RestartApplication(float delaySecond) override;
};

// Before Initialize, none of these does anything.
class ApplicationPackManager {
public:
    static void Initialize(const std::string& goName);
    static void Exit();
    static void HideLogo();
    static void InitSDK();
    static void InstallApplicationPack(const std::string& packPath);
    static void RestartApplication(float delaySecond);

private:
    static inline std::unique_ptr<ApplicationPackBase> ms_AppPack;
};

}  // namespace Varnok
