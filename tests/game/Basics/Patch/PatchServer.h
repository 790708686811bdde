/*
 * Sets up a small project on disk, has the exporter make versions of it and serves them over HTTP
 * on this machine. Files are read anew for each request, so what Publish or Edit has changed is
 * handed out at once. A test can spoil answers through Fault or let the server give out through
 * AnswersLeft. The exporter keeps the project's path in a static, so only one of these can be in
 * use at a time.
 */
#pragma once

#include "engine/Core/Format.h"
#include "engine/Core/Text.h"
#include "engine/Files/Files.h"
#include "engine/Net/LoopbackServer.h"
#include "game/Basics/Patch/UpgradeExportUtils.h"

// A project whose updates the exporter makes, and the web server that hands them out.
class PatchServer {
    using Export = Varnok::UpgradeExportUtils;

public:
    explicit PatchServer(std::filesystem::path project) : m_project(std::move(project)) {
        std::filesystem::remove_all(m_project);
        Export::ms_ProjectPath = m_project.string() + "/";
        Write("content/Config/SystemSwitch.txt", "UpgradeMode:test\nAutoUpgradePack:true\nLocalMode:true");
        Write("content/Config/ResourceVersion.txt", "0");
        Write("ProjectSettings/ResourceDownloadUrl.txt", "-testandroidurl:" + Url("Files"));
        // Nothing is ever served as lost.apk, so one of the two addresses ends in a 404. The other
        // is asked for with the version filled in, as game_1.5.apk.
        Write("ProjectSettings/PackDownloadUrl.txt",
              "-testpack:com.example.game," + Url("lost.apk") + "\n-TestPack:com.example.game," + Url("game_{0}.apk"));
        // The game's own lists of addresses.
        Write("content/Config/UpgradeControlUrl.txt", "-Android:" + Url("Verify"));
        Write("content/Config/UpgradeUrl.txt", "-TestAndroid:" + Url("Now"));
        Export::SetPlatform(Export::Platform::Android);
    }
    ~PatchServer() { Export::ms_ProjectPath.clear(); }

    void Write(const std::string& path, std::string_view text) { Engine::Files::Save(m_project / path, text); }
    // The next version, with this content.
    void Publish(const std::map<std::string, std::string>& files) {
        // Files that the next version no longer has must go, and a file may turn into a folder of
        // the same name.
        std::filesystem::remove_all(m_project / "Update");
        for (const auto& [address, content] : files) Write("Update/" + address, content);
        ASSERT_TRUE(Export::Publish());
    }
    // Changes the version file.
    void Edit(const std::string& from, const std::string& to) {
        const std::string file = Export::GetVersionBundlesOutputPath() + "Android_Version.txt";
        const std::string text = Engine::Files::Read(file).value();
        // Without this, a text that isn't there would leave the file as it was, and the test would
        // check nothing.
        ASSERT_NE(text.find(from), text.npos) << from;
        Engine::Files::Save(file, Engine::Replace(text, from, to));
        // The control file has to match the changed version file, or a test would meet that
        // mismatch instead of the change it made.
        Export::CreateVersionVerifyFile();
    }
    std::string Url(const std::string& path) const {
        return Engine::Format("http://127.0.0.1:{0}/{1}", m_server.Port(), path);
    }

    // Changes an answer on its way.
    std::function<void(const std::string& path, Engine::HttpResponse& answer)> Fault = [](auto&, auto&) {};
    std::atomic<int> AnswersLeft = 1 << 30;  // then it is out of order

private:
    Engine::HttpResponse Answer(const Engine::LoopbackServer::Request& request) {
        // "Now" is the latest version, "Files" has a folder for each.
        const std::string path = request.Target.substr(1);
        // Files/Android/a becomes Android/a below the given folder. Another beginning gives
        // nothing, so the next folder is tried.
        const auto below = [&](const char* start, const std::filesystem::path& folder) {
            return path.starts_with(start) ? Engine::Files::Read(folder / path.substr(std::strlen(start)))
                                           : std::nullopt;
        };
        auto body = below("Files/", m_project / "BundlesOutput");
        if (!body) body = below("Now/", Export::GetVersionBundlesOutputPath());
        if (!body) body = below("Verify/", m_project / "VerifyOutput/Android");
        if (!body && path == "game_1.5.apk")
            body = Engine::Files::Read(m_project / "BuildResult/Android/kestrum_1.5.apk");
        if (!body) return {.Status = 404};
        Engine::HttpResponse answer{.Status = 200, .Body = *body};
        if (const std::string* range = request.Headers.Find("Range")) {
            // Only the start counts: the number ends at the dash, so bytes=1000- gives 1000. An
            // end that the client names is ignored.
            const size_t start = std::stoul(range->substr(std::strlen("bytes=")));
            // Nothing is left to send, as when the client has the whole file already.
            if (start >= body->size()) return {.Status = 416};
            // At most Piece bytes go out at once, so a file of 2500 takes three requests, the last
            // for 2000-2499/2500. This gives a test places to break off within a file.
            answer = {.Status = 206, .Body = body->substr(start, Piece)};
            answer.Headers.Set("Content-Range", Engine::Format("bytes {0}-{1}/{2}", start,
                                                               start + answer.Body.size() - 1, body->size()));
        }
        // Comes last, so it can also replace the status and the headers of a partial answer. The
        // 404 and 416 above don't pass through it.
        Fault(path, answer);
        return answer;
    }

    static constexpr size_t Piece = 1000;
    const std::filesystem::path m_project;
    // With n answers left, n requests are served and the next one gets a 500. That one also takes
    // the count below zero, by which a test can tell that the server has been asked in vain.
    // Declared last, the server goes before the path it reads.
    Engine::LoopbackServer m_server{{.Requested = [this](const auto& request, auto answer) {
        answer(--AnswersLeft >= 0 ? Answer(request) : Engine::HttpResponse{.Status = 500});
    }}};
};
