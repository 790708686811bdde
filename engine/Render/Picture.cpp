/*
 * Hands out pictures by address and makes their pixels on request. Load settles a picture's
 * address, style and size under the shelf's lock, while Make fetches the pixels later, from the
 * PNG file if there is one and by drawing them otherwise. The shelf holds only weak references, so
 * callers keep pictures alive, and the destructor clears the entry. Styles are copied into a
 * picture when it is created, so SetStyles affects only those made afterwards.
 */
#include "engine/Render/Picture.h"

#include "engine/Assets/Content.h"
#include "engine/Assets/Updates.h"
#include "engine/Core/Log.h"
#include "engine/Render/CameraPicture.h"
#include "engine/Render/DrawnPicture.h"
#include "engine/Render/Png.h"

namespace Engine {

// The pictures in use, by address.
struct PictureShelf {
    // Guards all fields but `Released`. The last reference to a picture must not go while it is
    // held: ~Picture takes it too, and a std::mutex can't be locked twice by one thread.
    std::mutex Lock;
    std::vector<Picture::Style> Styles;
    struct Entry {
        uint32_t Id;
        Weak<const Picture> Content;
    };
    std::unordered_map<std::string, Entry> ByAddress;
    uint32_t LastId = 0;
    uint32_t OfUpdate = 0;
    // Atomic, since Picture::Released reads it without the lock.
    std::atomic<uint32_t> Released{0};

    // Never destroyed: pictures may go later than static objects do.
    static PictureShelf& Get() {
        static auto* shelf = new PictureShelf;
        return *shelf;
    }

    // The result isn't entered in `ByAddress`: Load never finds it, and two calls with one name
    // give two pictures.
    Ref<const Picture> MakeEmpty(std::string_view name, int width, int height) {
        std::lock_guard guard(Lock);
        const Ref<Picture> picture = Make(name);
        picture->m_style.Kind = DrawnKind::Nothing;
        picture->m_width = std::max(width, 1);
        picture->m_height = std::max(height, 1);
        return picture;
    }
    // A number counts as a whole: "Head_1" isn't the beginning of "Head_12".
    static bool Begins(std::string_view address, std::string_view prefix) {
        const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
        return address.starts_with(prefix)
               && !(prefix.size() < address.size() && !prefix.empty() && isDigit(prefix.back())
                    && isDigit(address[prefix.size()]));
    }
    // The caller must hold `Lock`, as this counts up `LastId` and reads `Styles`.
    Ref<Picture> Make(std::string_view address) {
        Ref<Picture> picture(new Picture);
        picture->m_address = address;
        picture->m_id = ++LastId;
        // The first match wins, so a longer prefix has to stand before a shorter one that it
        // begins with. An empty prefix matches every address and hides all styles after it.
        for (const Picture::Style& style : Styles)
            if (Begins(address, style.Prefix)) {
                picture->m_style = style;
                break;
            }
        picture->m_width = picture->m_style.Width;
        picture->m_height = picture->m_style.Height;
        return picture;
    }
};

namespace {

bool IsGoodAddress(std::string_view address) {
    const size_t slash = address.rfind('/');
    const std::string_view name = slash == address.npos ? address : address.substr(slash + 1);
    // An empty address has an empty name, so the first test also protects `address[0]`.
    if (name.empty() || name[0] == '.' || address[0] == '/' || address.find('\\') != address.npos) return false;
    // The added slashes let one search find ".." at either end too: "../a" becomes "/../a/". A
    // name such as "a..b" passes.
    return ("/" + std::string(address) + "/").find("/../") == std::string::npos;
}

}  // namespace

// Sheets share the address but have ids of their own, so their end leaves the entry alone.
// `m_sheets` is released after this body, when the lock is free for their destructors.
Picture::~Picture() {
    PictureShelf& shelf = PictureShelf::Get();
    std::lock_guard guard(shelf.Lock);
    const auto entry = shelf.ByAddress.find(m_address);
    // A newer picture may already have taken the place.
    if (entry != shelf.ByAddress.end() && entry->second.Id == m_id) shelf.ByAddress.erase(entry);
    ++shelf.Released;
}

void Picture::SetStyles(std::vector<Style> styles) {
    PictureShelf& shelf = PictureShelf::Get();
    std::lock_guard guard(shelf.Lock);
    shelf.Styles = std::move(styles);
}

uint32_t Picture::Released() {
    return PictureShelf::Get().Released;
}

Ref<const Picture> Picture::Load(std::string_view address) {
    if (!IsGoodAddress(address)) return {};
    PictureShelf& shelf = PictureShelf::Get();
    std::lock_guard guard(shelf.Lock);
    const std::string key(address);
    // After an update, those in use stay as they are, and who asks gets the new ones.
    if (const uint32_t update = Content::UpdateNumber(); std::exchange(shelf.OfUpdate, update) != update)
        shelf.ByAddress.clear();
    if (const auto known = shelf.ByAddress.find(key); known != shelf.ByAddress.end())
        if (auto picture = known->second.Content.Lock()) return picture;

    Ref<Picture> picture = shelf.Make(address);
    // The first file found decides, even if it is unusable: when "Head" exists, "Head.png" isn't
    // tried.
    for (const char* ending : {"", ".png"}) {
        const auto found = Content::Find(key + ending);
        if (!found) continue;
        const std::string file = found->string();
        if (const auto size = PngSize(file)) {
            picture->m_file = file;
            picture->m_width = size->x;
            picture->m_height = size->y;
        } else {
            Log::Error(file + " isn't a PNG picture of a usable size; a drawn one takes its place.");
        }
        break;
    }
    // Replaces an entry whose picture has lost its last reference but whose destructor still waits
    // for the lock. That destructor then sees another id and leaves the new entry in place.
    shelf.ByAddress.insert_or_assign(key, PictureShelf::Entry{picture->m_id, Weak<const Picture>(picture.Get())});
    return picture;
}

Ref<const Picture> MakeCameraPicture(std::string_view name, int width, int height) {
    return PictureShelf::Get().MakeEmpty(name, width, height);
}

// The sheet belongs to this picture, so the reference holds only as long as this picture lives.
const Picture& Picture::AsSheet(int across, int down) const {
    if (HasFile() || (across == m_across && down == m_down) || across < 1 || down < 1) return *this;
    for (const auto& sheet : m_sheets)
        if (sheet->m_across == across && sheet->m_down == down) return *sheet;
    PictureShelf& shelf = PictureShelf::Get();
    Ref<Picture> sheet;
    {
        std::lock_guard guard(shelf.Lock);
        sheet = shelf.Make(m_address);
    }
    sheet->m_across = across;
    sheet->m_down = down;
    // 4 by 2 frames get 128 pixels each, a sheet of 512 by 256; 32 by 1 get 64, so 2048 by 64.
    // Beyond 128 frames in a row the minimum of 16 makes the sheet larger than 2048.
    const int side = std::clamp(2048 / std::max(across, down), 16, 128);
    sheet->m_width = side * across;
    sheet->m_height = side * down;
    m_sheets.push_back(sheet);
    return *sheet;
}

float Picture::FrameRoom() const {
    // `Engine::` is needed because the member hides the free function of that name.
    return m_across > 1 || m_down > 1 ? Engine::FrameRoom(m_style.Kind) : 1;
}

Pixels Picture::Make() const {
    if (m_across > 1 || m_down > 1) return DrawSheet(m_address, m_style, m_across, m_down, m_width, m_height);
    if (!HasFile()) return DrawPicture(m_address, m_style, PixelWidth(), PixelHeight());
    try {
        return ReadPng(m_file);
    } catch (const std::exception& error) {
        Log::Error(m_file + " is damaged (" + error.what() + "); a drawn picture takes its place.");
        // Drawing a large one takes long.
        const int shrink = std::max(1, std::max(m_width, m_height) / 512);
        return DrawPicture(m_address, m_style, std::max(1, m_width / shrink), std::max(1, m_height / shrink));
    }
}

}  // namespace Engine
