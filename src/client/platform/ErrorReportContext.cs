/*
 * Collects the latest known state of the player and the game, and turns it into one line of text.
 * Other code overwrites the properties as things happen, so each holds only its last value, and
 * ToString reads them at the moment it is called.
 */
namespace Verdanth;

/// <summary>Details for reports of errors: who plays, with which version, and what the player did last.</summary>
public sealed class ErrorReportContext
{
    public long CharacterId { get; private set; }
    public string CharacterName { get; private set; } = "";
    public long AllianceId { get; set; }
    public string Client { get; private set; } = "";
    public DateTime LastRestartUtc { get; set; }
    public DateTime LastReconnectUtc { get; set; }
    public DateTime LastLowMemoryReceivedUtc { get; set; }
    public int GraphicQuality { get; set; }
    public int GraphicFrame { get; set; }
    public long LastRemainGem { get; set; }
    public string LastOpendSceneUIId { get; set; } = "";
    public string LastOpenedPopupId { get; set; } = "";
    public string LastOpenedToastId { get; set; } = "";
    public string LastTryUsingItemId { get; set; } = "";
    public string LastAcceptUsingItemId { get; set; } = "";

    public void SetCharacterId(long id, string name) => (CharacterId, CharacterName) = (id, name);

    /// <summary>
    /// Builds the text once, so later changes to the client info show only after another call.
    /// Version 1.2 with revisions 3, 4 and 5 gives "1.2 (3, 4, 5) on" and the system.
    /// </summary>
    public void SetClientInfo(ClientInfo client) =>
        Client =
            $"{client.appVersion} ({client.binaryRevision}, {client.resourceRevision}, {client.networkRevision}) on {client.osVersion}";

    /// <summary>
    /// Leaves out CharacterName. The "u" format adds a Z without converting the time, so the dates
    /// must already be UTC; one never set prints as 0001-01-01 00:00:00Z.
    /// </summary>
    public override string ToString() =>
        $"client {Client}; character {CharacterId}; alliance {AllianceId}; scene {LastOpendSceneUIId}; popup {LastOpenedPopupId}; toast {LastOpenedToastId}; "
        + $"item {LastTryUsingItemId}, {LastAcceptUsingItemId}; gems {LastRemainGem}; quality {GraphicQuality} at {GraphicFrame}; "
        + $"restart {LastRestartUtc:u}; reconnect {LastReconnectUtc:u}; low memory {LastLowMemoryReceivedUtc:u}";
}
