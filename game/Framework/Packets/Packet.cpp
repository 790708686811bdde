/*
 * Implements messages whose fields are checked against the catalogue, and the matching of answers
 * to requests. A BasePacket keeps its values in a NiceData record and uses its PacketType to set
 * defaults and refuse wrong fields. Requests::Send numbers a request and notes who waits for it; a
 * ResponsePacket, or an actor's response, comes back with that number and ends the wait through
 * Requests::Answer.
 */
#include "game/Framework/Packets/Packet.h"

#include "game/Framework/Data/DataBuffer.h"
#include "game/Framework/LOG.h"
#include "game/Framework/Timers/Timer.h"

namespace Logic {
namespace {

// Throws for an unknown name, so a BasePacket can't exist without a type and its methods use
// m_type untested.
const PacketType& TypeOf(std::string_view name) {
    if (const PacketType* type = PacketType::Of(name)) return *type;
    throw std::invalid_argument("there is no message " + std::string(name));
}

// Buffers and records have no default to compare with, so their types are named here. Simple kinds
// must match the type of their default exactly, without conversion.
bool Fits(PacketFieldKind kind, const Engine::Value& value) {
    switch (kind) {
        case PacketFieldKind::Data: return value.Is<std::shared_ptr<DataBuffer>>();
        case PacketFieldKind::Nice: return value.Is<std::shared_ptr<NiceData>>();
        case PacketFieldKind::List: return value.Is<std::shared_ptr<ArrayNiceData>>();
        default: return value.HeldType() == PacketField{{}, kind}.Default().HeldType();
    }
}

}  // namespace

// ---- Messages of the catalogue

BasePacket::BasePacket(std::string_view msgName, uint8_t id)
    : Packet(id), mMsgData(std::make_shared<NiceData>()), m_type(&TypeOf(msgName)) {
    InitData();
}
// Takes the record as it is, without defaults or checks, and shares it: a later Set also changes
// it for its other holders.
BasePacket::BasePacket(std::string_view msgName, std::shared_ptr<NiceData> payload)
    : mMsgData(std::move(payload)), m_type(&TypeOf(msgName)) {}

void BasePacket::InitData() {
    for (const PacketField& field : m_type->Fields) {
        const Engine::Value value = field.Default();
        // A key left from earlier use is removed, so that a buffer or record not yet set is
        // absent.
        if (value.IsNone())
            mMsgData->remove(field.Name);
        else
            mMsgData->set(field.Name, value);
    }
}

// Copies the fields that this message's type has; whatever else the source holds is left out.
void BasePacket::Full(const NiceData& scrData) {
    InitData();
    for (const PacketField& field : m_type->Fields) mMsgData->set(field.Name, scrData.getObject(field.Name));
}

void BasePacket::Set(const std::string& key, const Engine::Value& value) {
    const PacketField* field = m_type->Find(key);
    if (!field || !Fits(field->Kind, value)) throw std::logic_error(MsgName() + " has no such field: " + key);
    mMsgData->set(key, value);
}

std::vector<Engine::Value> BasePacket::GetList(const std::string& key) const {
    std::vector<Engine::Value> list;
    const auto array = Get<std::shared_ptr<ArrayNiceData>>(key);
    if (!array) LOG::logError("No exist list data : " + key);
    // Empty elements are dropped, so positions may shift: from a, nothing, b comes a list of two,
    // with b at index 1.
    for (int32_t i = 0; array && i < array->size(); ++i)
        if (Engine::Value element = array->getObject(i); !element.IsNone()) list.push_back(std::move(element));
    return list;
}

void BasePacket::SetList(const std::string& key, const std::vector<Engine::Value>& list) {
    auto array = std::make_shared<ArrayNiceData>();
    for (size_t i = 0; i < list.size(); ++i) array->set(static_cast<int32_t>(i), list[i]);
    Set(key, array);
}

std::string BasePacket::dump(const std::string& info) const {
    // Works on a copy, so that masking the values for the log leaves the message itself unchanged.
    NiceData shown(*mMsgData);
    for (const char* secret : {"mPassword", "mSafeCode", "mToken"})
        if (shown.Contains(secret)) shown.set(secret, "***");
    return static_cast<const tNiceData&>(shown).dump(info, 0, true, true);
}

// The process function runs for requests too, before the function that replies. A null reply sends
// nothing back.
void BasePacket::Execute(const NetRef& net) {
    if (mProcessFunction) mProcessFunction(net, *this);
    if (!m_type->IsRequest) return;
    if (!mRequestFunction) return LOG::logError("No register request process function");
    if (const auto reply = mRequestFunction(net, *this))
        net->SendPacket(std::make_shared<ResponsePacket>(static_cast<uint32_t>(Get<int32_t>("mRequestID")), reply));
}

// ---- Answers

bool ResponsePacket::Write(DataBuffer& stream) const {
    DataBuffer reply;
    // Serialised into a buffer of its own first, so a failure leaves the stream untouched and the
    // size is known before the bytes.
    if (!mResponseData->serialize(reply)) return false;
    stream.write(mRequestID);
    stream.writeData(reply, reply.tell());
    return true;
}

bool ResponsePacket::Read(DataBuffer& stream) {
    int32_t size = 0;
    if (!stream.read(mRequestID) || !stream.read(size)) return false;
    const auto bytes = size > 0 ? stream.readBytes(static_cast<uint32_t>(size)) : std::string();
    if (!bytes) return false;
    DataBuffer reply(*bytes);
    if (!mResponseData->restore(reply)) {
        LOG::logError("Response msg restore fail");
        // Still returns true below: Execute then passes the null on, and the caller stops waiting
        // at once. False is kept for a stream that ends too early.
        mResponseData = nullptr;
    }
    return true;
}

void ResponsePacket::Execute(const NetRef&) {
    Requests::Answer(mRequestID, mResponseData);
}

namespace {

struct WaitingRequest {
    Engine::Completion<std::shared_ptr<NiceData>> Answer;
    Engine::Ref<AI::Timer> End;
};
// Allocated once and not deleted, so the map stays usable while static objects are destroyed at
// exit.
std::map<uint32_t, WaitingRequest>& WaitingRequests() {
    static auto* requests = new std::map<uint32_t, WaitingRequest>;
    return *requests;
}
// Counted up before use, so the first request gets 1 and differs from the default 0 of mRequestID.
uint32_t s_lastRequest = 0;

}  // namespace

Engine::Task<std::shared_ptr<NiceData>> Requests::Send(std::shared_ptr<BasePacket> request, NetRef net,
                                                       int32_t overMilSecond) {
    const uint32_t id = ++s_lastRequest;
    // The field is an int32, so numbers from 2147483648 on travel as negative ones; the cast back
    // to uint32_t in Deliver restores them.
    request->Set("mRequestID", static_cast<int32_t>(id));
    const Engine::Completion<std::shared_ptr<NiceData>> answer;
    const auto end = AI::Timer::WaitSecond(
        overMilSecond,
        [id, request, overMilSecond] {
            LOG::logError(Engine::Format("Request [{0} : {1}] msg over time {2}", request->mID, request->MsgName(),
                                         overMilSecond));
            request->dump("ERROR: Send over time");
            // Whichever comes first, the time limit or the answer, takes the entry out of the map.
            // The other finds none, so a request is settled once.
            if (const auto late = WaitingRequests().extract(id)) late.mapped().Answer.Settle(nullptr);
        },
        true);
    // Must be stored before sending: LocalActorNet can deliver the answer within SendPacket, and
    // Answer would find nobody waiting.
    WaitingRequests()[id] = {answer, end};
    // Without a connection, or when sending fails, the caller gets null right away, and the timer
    // is stopped.
    if (!net || !net->SendPacket(request)) Answer(id, nullptr);
    return answer.Wait();
}

bool Requests::Answer(uint32_t requestID, const std::shared_ptr<NiceData>& reply) {
    // Taken out before it is settled, so code that resumes on the answer can send new requests
    // without touching this entry. An answer that comes late or twice ends in the warning below.
    const auto request = WaitingRequests().extract(requestID);
    if (!request) {
        LOG::logWarn("No exist wait request : " + std::to_string(requestID));
        return false;
    }
    // Otherwise the timer would still report a request that has been answered as over time.
    request.mapped().End->Stop();
    request.mapped().Answer.Settle(reply);
    return true;
}

}  // namespace Logic
