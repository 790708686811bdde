#include "game/Basics/Patch/ApplicationPack.h"

#include "engine/Platform/Services.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

void Tell(const char* method, std::vector<std::string> arguments = {}) {
    Engine::Services::Call({Engine::Service::Packaging, method, std::move(arguments)});
}

}  // namespace

void ApplicationPackBase::Initialize(const std::string& goName, const std::string& nativeCallback) {
    LogManager::FormatDebug("ApplicationPackBase initialize: {0} call {1}", goName, nativeCallback);
}
void ApplicationPackBase::Exit() {
    LogManager::Debug("ApplicationPackBase exit");
}
void ApplicationPackBase::InstallApplicationPack(const std::string& packPath) {
    LogManager::Info("ApplicationPackBase install application pack( " + packPath + " )");
}
void ApplicationPackBase::RestartApplication(float delaySecond) {
    LogManager::FormatInfo("ApplicationPackBase restart application( {0} )", delaySecond);
}

void AndroidPack::Initialize(const std::string& goName, const std::string& nativeCallback) {
    Tell("Initialize", {goName, nativeCallback});
}
void AndroidPack::Exit() {
    Tell("Exit");
}
void AndroidPack::HideLogo() {
    Tell("HideLogo");
}
void AndroidPack::InitSDK() {
    Tell("InitSDK");
}
void AndroidPack::InstallApplicationPack(const std::string& packPath) {
    LogManager::Info("AndroidPack install application pack( " + packPath + " )");
    Tell("InstallApplicationPack", {packPath});
}
void AndroidPack::RestartApplication(float delaySecond) {
    LogManager::FormatInfo("AndroidPack restart application( {0} )", delaySecond);
    Tell("RestartApplication", {Engine::ToText(delaySecond)});
}

void ApplicationPackManager::Initialize(const std::string& goName) {
    ms_AppPack = std::make_unique<AndroidPack>();
    ms_AppPack->Initialize(goName, "NativeCallback");
}
void ApplicationPackManager::Exit() {
    if (ms_AppPack) ms_AppPack->Exit();
}
void ApplicationPackManager::HideLogo() {
    if (ms_AppPack) ms_AppPack->HideLogo();
}
void ApplicationPackManager::InitSDK() {
    if (ms_AppPack) ms_AppPack->InitSDK();
}
void ApplicationPackManager::InstallApplicationPack(const std::string& packPath) {
    if (ms_AppPack) ms_AppPack->InstallApplicationPack(packPath);
}
void ApplicationPackManager::RestartApplication(float delaySecond) {
    if (ms_AppPack) ms_AppPack->RestartApplication(delaySecond);
}

}  // namespace Varnok
