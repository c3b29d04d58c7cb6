/*
 * Fills the requests that log in, create an account or reconnect, with one interface for each kind
 * of request, so that a caller can treat the ordinary class and its `_DEV` variant alike. Each
 * `SetData` copies its arguments into the message's fields in one tuple assignment and checks
 * nothing. The two sides of that assignment are matched by position, so a field and its value must
 * stay at the same place in both. Swapping two values of one type, such as `bpToken` and
 * `bpaCode`, would still compile and send them in the wrong fields.
 */
namespace NetworkMessage;

// Interfaces that set the fields of login requests. Each request has a variant for development (`_DEV`) with slightly other fields. A
// caller passes all values, and the request takes those that it has a field for.

public interface IGatewayAuthPacket
{
    /// <summary>
    /// `characterId` and `serverId` are alternatives: the `CG_AUTH` pair stores only the first, the
    /// `CG_AUTH_WITH_CREATE` pair only the second. The other value is dropped without an error, so
    /// the choice of class decides which one counts.
    /// </summary>
    void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, EDeviceType deviceType, int binaryRevision, int resourceRevision, long characterId, int serverId);
}

public interface IGatewayReconnectUtilityPacket
{
    /// <summary>
    /// Takes no revisions and no server, unlike `IGatewayAuthPacket`; the character is stored by
    /// both classes.
    /// </summary>
    void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, long characterid, EDeviceType deviceType);
}

public interface ISocialAuthPacket
{
    /// <summary>
    /// The guest requests drop the language, so a caller that needs it sent must use a `CS_AUTH`
    /// class. Named arguments have to use the spelling `langeuageCode`.
    /// </summary>
    void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType langeuageCode);
}

public interface ICreateAccountPacket
{
    /// <summary>
    /// `publisherId` and `oneTimeKey` are both `long`, so the compiler does not notice when a
    /// caller mixes them up.
    /// </summary>
    void SetData(string characterName, long publisherId, string publisherIdName, long oneTimeKey, ECivilizationType civilType, ClientInfo clientInfo, ELanguageType languageCode);
}

public interface IReconnectControlStartPacket
{
    /// <summary>
    /// Three of the four parameters are `long`, so only their order tells them apart in a call
    /// without argument names.
    /// </summary>
    void SetData(long publisherId, string publisherIdName, long oneTimeKey, long lastReceivedIndex);
}

/// <summary>
/// Has the same parameter types as `ISocialAuthPacket`, but is a separate type, so a `CS_AUTH`
/// can't be passed where a `CU_AUTH` is expected.
/// </summary>
public interface IUtilityAuthPacket
{
    void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType languageCode);
}

public partial class CG_AUTH : IGatewayAuthPacket
{
    /// <summary>
    /// Drops `publisherIdName` and `serverId`. The field `publishserId` is spelled unlike the
    /// parameter, so it needs no `this.`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, EDeviceType deviceType, int binaryRevision, int resourceRevision, long characterId, int serverId) =>
        (publishserId, this.bpToken, this.bpaCode, this.deviceType, this.binaryRevision, this.resourceRevision, this.characterId) =
        (publisherId, bpToken, bpaCode, deviceType, binaryRevision, resourceRevision, characterId);
}

public partial class CG_AUTH_DEV : IGatewayAuthPacket
{
    /// <summary>
    /// Keeps `publisherIdName` beside the number, and drops only `serverId`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, EDeviceType deviceType, int binaryRevision, int resourceRevision, long characterId, int serverId) =>
        (this.publisherId, this.publisherIdName, this.bpToken, this.bpaCode, this.deviceType, this.binaryRevision, this.resourceRevision, this.characterId) =
        (publisherId, publisherIdName, bpToken, bpaCode, deviceType, binaryRevision, resourceRevision, characterId);
}

public partial class CG_AUTH_WITH_CREATE : IGatewayAuthPacket
{
    /// <summary>
    /// Stores `serverId` where `CG_AUTH` stores `characterId`; the character passed in is ignored.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, EDeviceType deviceType, int binaryRevision, int resourceRevision, long characterId, int serverId) =>
        (publishserId, this.bpToken, this.bpaCode, this.deviceType, this.binaryRevision, this.resourceRevision, this.serverId) =
        (publisherId, bpToken, bpaCode, deviceType, binaryRevision, resourceRevision, serverId);
}

public partial class CG_AUTH_WITH_CREATE_DEV : IGatewayAuthPacket
{
    /// <summary>
    /// Drops only `characterId`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, EDeviceType deviceType, int binaryRevision, int resourceRevision, long characterId, int serverId) =>
        (this.publisherId, this.publisherIdName, this.bpToken, this.bpaCode, this.deviceType, this.binaryRevision, this.resourceRevision, this.serverId) =
        (publisherId, publisherIdName, bpToken, bpaCode, deviceType, binaryRevision, resourceRevision, serverId);
}

public partial class CG_RECONNECT_UTILITY : IGatewayReconnectUtilityPacket
{
    /// <summary>
    /// `characterId` on the left is the field and `characterid` on the right the parameter; they
    /// differ only in case. If the parameter were renamed to match, the left side would need
    /// `this.`, or the parameter would be assigned to itself and the field stay unset.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, long characterid, EDeviceType deviceType) =>
        (publishserId, this.bpToken, this.bpaCode, characterId, this.deviceType) = (publisherId, bpToken, bpaCode, characterid, deviceType);
}

public partial class CG_RECONNECT_UTILITY_DEV : IGatewayReconnectUtilityPacket
{
    /// <summary>
    /// Also stores `publisherIdName`; the same difference in case separates the field `characterId`
    /// from its parameter.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, string bpToken, string bpaCode, long characterid, EDeviceType deviceType) =>
        (this.publisherId, this.publisherIdName, this.bpToken, this.bpaCode, characterId, this.deviceType) = (publisherId, publisherIdName, bpToken, bpaCode, characterid, deviceType);
}

public partial class CS_AUTH : ISocialAuthPacket
{
    /// <summary>
    /// The field `languageCode` is reached without `this.` only because the parameter is spelled
    /// `langeuageCode`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType langeuageCode) =>
        (this.publisherId, this.oneTimeKey, this.clientInfo, languageCode) = (publisherId, oneTimeKey, clientInfo, langeuageCode);
}

public partial class CS_AUTH_DEV : ISocialAuthPacket
{
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType langeuageCode) =>
        (this.publisherId, this.publisherIdName, this.oneTimeKey, this.clientInfo, languageCode) = (publisherId, publisherIdName, oneTimeKey, clientInfo, langeuageCode);
}

public partial class CS_GUEST_AUTH : ISocialAuthPacket
{
    /// <summary>
    /// The language is not stored, and neither is `publisherIdName`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType langeuageCode) =>
        (this.publisherId, this.oneTimeKey, this.clientInfo) = (publisherId, oneTimeKey, clientInfo);
}

public partial class CS_GUEST_AUTH_DEV : ISocialAuthPacket
{
    /// <summary>
    /// Stores the name as well, but still no language.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType langeuageCode) =>
        (this.publisherId, this.publisherIdName, this.oneTimeKey, this.clientInfo) = (publisherId, publisherIdName, oneTimeKey, clientInfo);
}

public partial class CS_CREATE_ACCOUNT : ICreateAccountPacket
{
    public void SetData(string characterName, long publisherId, string publisherIdName, long oneTimeKey, ECivilizationType civilType, ClientInfo clientInfo, ELanguageType languageCode) =>
        (this.characterName, this.publisherId, this.oneTimeKey, this.civilType, this.clientInfo, this.languageCode) =
        (characterName, publisherId, oneTimeKey, civilType, clientInfo, languageCode);
}

public partial class CS_CREATE_ACCOUNT_DEV : ICreateAccountPacket
{
    /// <summary>
    /// The language goes into a field called `languageType` here, but `languageCode` in
    /// `CS_CREATE_ACCOUNT`.
    /// </summary>
    public void SetData(string characterName, long publisherId, string publisherIdName, long oneTimeKey, ECivilizationType civilType, ClientInfo clientInfo, ELanguageType languageCode) =>
        (this.characterName, this.publisherId, this.publisherIdName, this.oneTimeKey, this.civilType, this.clientInfo, languageType) =
        (characterName, publisherId, publisherIdName, oneTimeKey, civilType, clientInfo, languageCode);
}

public partial class CS_RECONNECT_CONTROL_START : IReconnectControlStartPacket
{
    /// <summary>
    /// Identifies the player by `publisherId`; the name is dropped.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, long lastReceivedIndex) =>
        (this.publisherId, this.oneTimeKey, this.lastReceivedIndex) = (publisherId, oneTimeKey, lastReceivedIndex);
}

public partial class CS_RECONNECT_CONTROL_START_DEV : IReconnectControlStartPacket
{
    /// <summary>
    /// The reverse of the ordinary variant: the name is stored and the number dropped, so a caller
    /// must pass both.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, long lastReceivedIndex) =>
        (this.publisherIdName, this.oneTimeKey, this.lastReceivedIndex) = (publisherIdName, oneTimeKey, lastReceivedIndex);
}

public partial class CU_AUTH : IUtilityAuthPacket
{
    /// <summary>
    /// `languageType` is the field that receives the parameter `languageCode`.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType languageCode) =>
        (this.publisherId, this.oneTimeKey, this.clientInfo, languageType) = (publisherId, oneTimeKey, clientInfo, languageCode);
}

public partial class CU_AUTH_DEV : IUtilityAuthPacket
{
    /// <summary>
    /// Stores the name instead of the number, as `CS_RECONNECT_CONTROL_START_DEV` does.
    /// </summary>
    public void SetData(long publisherId, string publisherIdName, long oneTimeKey, ClientInfo clientInfo, ELanguageType languageCode) =>
        (this.publisherIdName, this.oneTimeKey, this.clientInfo, languageType) = (publisherIdName, oneTimeKey, clientInfo, languageCode);
}
