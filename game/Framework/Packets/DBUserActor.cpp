/*
 * Saves and loads records by key through messages to store actors. DBUserActor passes its calls to
 * its component, which turns the key into the ID of a store, sends the record there as bytes and
 * restores what comes back.
 */
#include "game/Framework/Packets/DBUserActor.h"

#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/Data/StaticDefine.h"

namespace Logic {

UnitID NiceNoSQLUserComponent::GetNoSQLID(const std::string& key) const {
    const auto hash = static_cast<uint32_t>(StaticDefine::StringID(key));
    const auto count = static_cast<uint32_t>(GetNoSQLCount());
    // The unsigned hash keeps the remainder from being negative. With 4 stores, hash 10 goes to
    // store 2; with the default of 1, the result is 0. A different count sends existing keys to
    // other stores.
    return {StoreType(), count ? hash % count : hash};
}

bool NiceNoSQLUserComponent::Save(const std::string& key) {
    auto record = std::make_shared<DataBuffer>();
    if (!mNiceData->serialize(*record)) {
        LOG::logError("Get data fail :" + key);
        return false;
    }
    // Cuts the buffer down to the bytes that were written.
    record->_resize(record->tell());
    BasePacket message("SQL_SaveNoSQLData");
    message.Set("mData", record);
    message.Set("mFieldHash", GetFieldHash());
    message.Set("mKey", key);
    return ActorMessage::SendMsg(*mActor, GetNoSQLID(key), message);
}

Engine::Task<bool> NiceNoSQLUserComponent::Load(std::string key) {
    BasePacket message("SQL_LoadNoSQLData");
    message.Set("mKey", key);
    const auto answer = ActorMessage::Await(*mActor, GetNoSQLID(key), message, 10000);
    const Reply reply = co_await answer;
    const auto record = reply ? BasePacket("SQL_ResponseNoSQLData", reply).Get<std::shared_ptr<DataBuffer>>("mData")
                              : std::shared_ptr<DataBuffer>();
    if (!record) co_return false;
    // Restoring must start at the first byte, wherever the buffer's position was left.
    record->seek(0);
    const bool isWhole = mNiceData->restore(*record);
    if (!isWhole) LOG::logError("Restore nicedata fail");
    co_return isWhole;
}

bool DBUserActor::SaveData(const std::string& key, const std::shared_ptr<NiceData>& data) const {
    const auto user = GetDBUser();
    // The component shares the caller's record from now on instead of copying it.
    user->mNiceData = data;
    return user->Save(key);
}

Engine::Task<std::shared_ptr<NiceData>> DBUserActor::LoadData(std::string key) {
    const auto user = GetDBUser();
    const auto load = user->Load(key);
    const bool loaded = co_await load;
    co_return loaded ? user->mNiceData : nullptr;
}

}  // namespace Logic
