/*
 * Turns a text table of messages into the types that packets are checked against. The text is
 * parsed once, on the first call of PacketType::All, and the resulting vector then stays unchanged
 * for the rest of the run. PacketType::Of indexes that vector by name, and packets keep pointers
 * into it. Find and Default then tell a packet which fields it may hold and what they start with.
 * To add a message, add a line to the text; the parser needs no change unless a new kind of field
 * comes with it.
 */
#include "game/Framework/Packets/ClusterPackets.h"

#include <sstream>

#include "game/Framework/Data/NiceData.h"
#include "game/Framework/Data/StaticDefine.h"

namespace Logic {
namespace {

// One line for each message: its name, with "?" when it is a request, and its fields. Peers know all of it by name, odd
// spellings included.
constexpr const char* Catalogue = R"(
# Records in the store, by key; log-in, player data and the state of clients
SQL_SaveNoSQLData mData:data mFieldHash:int mKey:text
SQL_RequestSaveNoSQLData mData:data mFieldData:data mFieldHash:int mKey:text
SQL_ResponseSaveNoSQLData mError:int
SQL_RequestFieldData mFieldHash:int mKey:text
SQL_ResponseFieldData mData:data mFieldHash:int
SQL_LoadNoSQLData mKey:text mbNeedField:bool
SQL_ResponseNoSQLData mData:data mFieldData:data
CS_RequestLogin? mDBID:long mToken:text
SC_ResponseLogin error:int
CG_RequestPlayerData
GC_ResponsePlayerData mData:nice mName:text
GC_RequestClientState mValue:int
CG_ResponseClientState mBeginSecond:int mInfo:text

# Addresses, the mesh of nodes, gateways and lists of units
NetAddressConfig mCertFile:text mIP:text mKeyFile:text mPassword:text mPort:int mSafeCode:int mbWss:bool
RQ_RequestMeshInfo? mNodeAddr:id mNodeCode:int
RS_MeshNodeInfo mNodeList:list mTargetNodeCode:int
MS_BroadcastNodeClose mNodeKey:id
NG_RequestGateInfo? mNodeKey:id
GN_ResponseGateListInfo mGateCode:int mGateCount:int mGateList:list
NG_AppendUnit mUintID:id
NG_RemoveUnit mUintID:id
GN_NotifyNodeInfo mNodeKey:id
NN_RequestUnitListInfo?
NN_ResponseUnitInfoList mUnitList:list
NG_NotifyUnitNoExist mNoExistUnitID:id
NN_BroadcastUnitNoExist mNoExistUnitID:id
NG_NotifyNodeClose

# Connections over reliable UDP; messages in parts
KCP_RequestConnect? mAddress:id mInfo:text mSafeCode:int
KCP_ResponseConnect mConnectIP:text mConnectPort:int mError:int mInfo:text
KCP_RequestDisconnect? mInfo:text
KCP_ResponseDisconnect mError:int
KCP_Ping? mPingTime:id
KCP_ResponsePing mPingTime:id
MM_RequestBigMsgBegin mMsgSize:int mPartCount:int
MM_ResponseBigMsgIndex mReceiveIndex:int
MM_MsgDataPart mPartData:data mPartIndex:int mReceiveIndex:int

# Identities and jumps of actors, messages between them, and between clients and actors
NG_RequestNewActorID? mActorType:int
NG_ResponseNewActorID mActorID:id mError:int
AM_RequestActorJump mActorID:id
AM_ResponseActorJumpResult mError:int
CS_RequestAppendActor? mActorID:id
SC_ResponseAppendActor mError:int
CS_RequestNewIDActor? mActorType:int
SC_ResponseNewIDActor mActorID:id mError:int mNetNodeActorID:id
CSC_TransferActorPacket? mMsgType:byte mPacketData:data mSendCount:byte mSenderID:id mTargetID:id mTargetPacketID:int mbBroadcast:byte
CS_ClientRequest? mRequestMsgData:data mRequestMsgName:text mTargetActorID:id
SC_ActorRequestClientMsg mClientActorID:id mRequestMsgData:data mRequestMsgName:text
SCS_NotifyMsg mActorID:id mMsgName:text mNotifyMsgData:data

# Answers of server actors; tests
CS_ResponceServerActorMsg mResponseMsgData:data
SC_ResponseMsg mResponseData:nice
SC_ResponseTest mInfo:text
CS_RequestTest? mInfo:text
MSG_Test mF:float mTest:text mX:int mXX:long
SC_TestNotify mCloneActorID:id mInfo:text mX:int mY:float

# Log-in addresses and accounts
LoginAddress mIP:text mPort:int mSafeCode:int
CS_RequestLoginAddress? mAppID:int
CS_ResponseLoginAddress mAddrestListData:data mError:int
R2L_NotifyNeedSyncLoginAddress mRoterID:id
L2R_NotifyLoginAddress mIP:text mPort:int mSafeCode:int
LoginAddressList mAddressList:list mTest:list
CS_RequestCheckAccount? mAccount:text mPassword:text
SC_CheckAccountResult mError:int mPlayerID:id
CS_RequestCreateAccount? mAccount:text mInfo:nice mPassword:text mPhone:text
SC_CreateAccountResult mError:int mPlayerID:id
AC_RequestCreateAccount mAccount:text mInfoData:nice mPassword:text
CA_ResponseCreateAccount mDBID:long mErrorCode:int
AC_RequestAccountData mAccount:text
CA_ResponseAccountData mDBID:long mErrorCode:int mInfoData:nice mPassword:text

# Entering the world; workers; types of actors
LW_RequestEnterServer mDBID:long
WL_ResponseEnterServer error:int mServerID:int
WG_RequestCreatePlayerActor mDBID:long
GW_ResponseCreatePlayer error:int
GL_RequestPingClient
LG_ResopnsePingClient mbOK:bool
C4_FunctionWorkerReqeustjoin? mAccount:text mPassword:text mWorkerType:int
C4_ResponseFunctionWorkerJoin mError:int mWorkerID:long
CF_FunctionWorkerReqeustjoin? mAccount:text mPassword:text mWorkerType:int
CF_ResponseFunctionWorkerJoin mError:int mWorkerID:id
AM_NotifyAppendRandTypeActor mActorID:id
AM_NotifyRemoveRandTypeActor mActorID:id
MA_RequestCheckExist
MA_ResponseCheckExist mError:int
MM_RequestAllTypeData
MM_ResponseAllTypeData mTypeData:nice

# Tasks, what clients are to do, the state of a behaviour tree, and a cart
CG_RequestInitReadyTaskActor
GC_TaskResponseResult mError:int mInfo:text
CG_RequestReadyCurrentTask mCloneActorID:id
MSG_TaskData mTaskData:nice mTaskName:text
GC_ResponseCurrentTaskData mError:int mTaskList:list
GC_SyncTaskData mTaskData:nice mTaskName:text
GC_NotifyClientDoAction mCloneActorID:id mEventData:nice mEventName:text
CG_OperateResult mCloneActorID:id mEventName:text mResultData:nice mSelectResult:int
CG_GetNowAIData mCloneActorID:id
AI_RunData mData:nice mDataName:text mNodeName:text
GC_ResponseNowAIData mAIDataList:list
CG_RequestAddCart mCount:int mGoodsID:long mParam:nice
CG_ReponseAddCart mBuyID:long mError:int
)";

// Maps the word after the colon in the catalogue to a kind. A new kind needs an entry here, and
// one in Default if its fields are to start with a value.
PacketFieldKind KindOf(const std::string& name) {
    static const std::map<std::string, PacketFieldKind> kinds = {
        {"int", PacketFieldKind::Int},   {"long", PacketFieldKind::Long}, {"id", PacketFieldKind::Id},
        {"byte", PacketFieldKind::Byte}, {"bool", PacketFieldKind::Bool}, {"float", PacketFieldKind::Float},
        {"text", PacketFieldKind::Text}, {"data", PacketFieldKind::Data}, {"nice", PacketFieldKind::Nice},
        {"list", PacketFieldKind::List}};
    // An unknown word throws std::out_of_range, so a misspelt kind makes the first use of the
    // catalogue fail instead of yielding a field of the wrong kind.
    return kinds.at(name);
}

// Makes one type from each message line. "CS_RequestLogin? mDBID:long mToken:text" becomes the
// name "CS_RequestLogin" with IsRequest set and the fields mDBID, mRequestID and mToken, in that
// order. A line with nothing but a name, such as "CG_RequestPlayerData", gives a type without
// fields.
std::vector<PacketType> ReadCatalogue() {
    std::vector<PacketType> types;
    std::istringstream lines(Catalogue);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        PacketType type;
        // Skips blank lines, where no word can be read, and headings. A heading needs the space
        // after its "#": without it, the first word would be taken for the name of a message.
        if (!(words >> type.Name) || type.Name == "#") continue;
        // The mark has to go before the number is taken from the name below, or the number would
        // belong to the name with "?" and wouldn't match the one that handlers are registered
        // under.
        if (type.Name.back() == '?') {
            type.Name.pop_back();
            type.IsRequest = true;
            type.Fields.push_back({"mRequestID", PacketFieldKind::Int});
        }
        type.NameIndex = StaticDefine::StringID(type.Name);
        for (std::string field; words >> field;) {
            // In "mDBID:long" the colon is at 5, so the name is the first five characters and the
            // kind starts at 6. Without a colon, the whole word would be looked up as a kind.
            const size_t colon = field.find(':');
            type.Fields.push_back({field.substr(0, colon), KindOf(field.substr(colon + 1))});
        }
        // Needed because mRequestID was added in front of the others. The comparison is by
        // character code, where capitals precede small letters, so mbBroadcast comes after
        // mTargetPacketID.
        std::sort(type.Fields.begin(), type.Fields.end(), [](const auto& a, const auto& b) { return a.Name < b.Name; });
        types.push_back(std::move(type));
    }
    return types;
}

}  // namespace

// Built on the first call, which also avoids any dependence on the order in which static objects
// of other source files are initialised. If parsing throws, the next call tries again.
const std::vector<PacketType>& PacketType::All() {
    static const std::vector<PacketType> types = ReadCatalogue();
    return types;
}

// The keys are views of the names inside the vector of All, and the values point to its elements.
// Both stay valid because that vector is const and lives as long as the program. Names must be
// unique: of two equal ones, the later line would win.
const PacketType* PacketType::Of(std::string_view name) {
    static const auto byName = [] {
        std::unordered_map<std::string_view, const PacketType*> map;
        for (const PacketType& type : All()) map[type.Name] = &type;
        return map;
    }();
    const auto found = byName.find(name);
    return found == byName.end() ? nullptr : found->second;
}

// Null when the message has no such field, which BasePacket::Set takes as a reason to refuse the
// value. The pointer leads into Fields and is valid as long as the type is.
const PacketField* PacketType::Find(std::string_view field) const {
    const auto found = std::find_if(Fields.begin(), Fields.end(), [&](const auto& f) { return f.Name == field; });
    return found == Fields.end() ? nullptr : &*found;
}

// The exact C++ type matters, not just the zero: Fits compares the type of a new value with the
// type of this default. An int32_t is therefore refused for a field of kind long, such as mDBID,
// which wants an int64_t.
Engine::Value PacketField::Default() const {
    switch (Kind) {
        case PacketFieldKind::Int: return int32_t(0);
        case PacketFieldKind::Long: return int64_t(0);
        case PacketFieldKind::Id: return uint64_t(0);
        case PacketFieldKind::Byte: return uint8_t(0);
        case PacketFieldKind::Bool: return false;
        case PacketFieldKind::Float: return 0.f;
        case PacketFieldKind::Text: return std::string();
        // A new array for each call, so that two packets don't end up sharing one list.
        case PacketFieldKind::List: return std::make_shared<ArrayNiceData>();  // peers expect an empty one, too
        // Data and Nice give an empty value, on which InitData removes the key from the record
        // instead of storing something under it.
        default: return {};
    }
}

}  // namespace Logic
