/*
 * Fills the login screen's controls from saved preferences and writes the player's choices back.
 * At start, ResetDeveloperControls clears the show flags and UpdateUI applies them to the scene
 * objects. The handlers attached in SubscribeEvents then keep the fields and objects in step with
 * input. LogIn calls SaveDeveloperControls before it tries to connect, so name, server and address
 * are kept even if the login fails, while the two toggles are saved at each click.
 */
using DataCenter;

namespace Verdanth;

/// <summary>
/// The login screen's controls for developers. Players see only `_connectButton`, with which they try again after a failed login.
/// </summary>
public sealed partial class UILoginScene
{
    /// <summary>
    /// Compared with the row ids of the server list and also the default of ServerId, so the text
    /// must match the row's id exactly.
    /// </summary>
    private const string PersonalServer = "ServerList_Persnal";

    private DropList? _serverSelector;
    private TextField? _nameInputField,
        _ipInputField;
    private SceneObject? _nameObject,
        _ipObject,
        _connectObject;
    private List<SceneObject> _showServerActiveObjects = [];
    private UIORVEKButton? _connectButton,
        _tutorialToggleButton,
        _hudUnlockToggleButton;
    private SceneObject? _tutorialToggleCheckObject,
        _hudUnlockCheckObject,
        _hudUnlockParentObject;
    private bool _showServer,
        _showName,
        _showConnect,
        _tutorial,
        _hudUnlock;
    /// <summary>
    /// Set only by OnChangedServerSelector, and copied to ServerId at the next login attempt.
    /// </summary>
    private string _selectedServerId = "";

    public static string PlayerName
    {
        get => OrvekPlayerPrefs.GetStringGlobal("PlayerName", "Developer");
        set => OrvekPlayerPrefs.SetStringGlobal("PlayerName", value);
    }

    public static string ServerId
    {
        get => OrvekPlayerPrefs.GetStringGlobal("ServerId", PersonalServer);
        set => OrvekPlayerPrefs.SetStringGlobal("ServerId", value);
    }

    public static string MyLocalServerIP
    {
        get => OrvekPlayerPrefs.GetStringGlobal("MyLocalServerIP", "127.0.0.1");
        set => OrvekPlayerPrefs.SetStringGlobal("MyLocalServerIP", value);
    }

    public static bool IsPersnalServer(string? id) => id == PersonalServer;

    /// <summary>Shows or hides each control by its field, such as `_showName`.</summary>
    public void UpdateUI()
    {
        if (_nameInputField is not null)
            _nameInputField.Text = PlayerName;
        // The list is filled first, so that the handler sees the saved server's index. Without a
        // selector it gets -1, which matches no row and changes nothing.
        if (_showServer)
        {
            SetServerList();
            OnChangedServerSelector(_serverSelector?.Value ?? -1);
        }
        _nameObject.SetActiveSafe(_showName);
        foreach (var one in _showServerActiveObjects)
            one.SetActiveSafe(_showServer);
        // The login's Show switches this object too, so the later call decides.
        _connectObject.SetActiveSafe(_showConnect);
        // Reading the preference into the field here lets the next toggle flip the saved state.
        _tutorialToggleCheckObject.SetActiveSafe(_tutorial = OrvekPlayerPrefs.GetBoolGlobal("PlayTutorial"));
        _hudUnlockCheckObject.SetActiveSafe(_hudUnlock = OrvekPlayerPrefs.GetBoolGlobal("PlayHudUnlockTutorial"));
    }

    public void SetServerList()
    {
        if (_serverSelector is null)
            return;
        var servers = DataManager.Instance.ServerList.DataList;
        // Options keep the order of the rows, because OnChangedServerSelector uses the option's
        // index to find the row. A row without a translated name shows its id.
        _serverSelector.Options = [.. servers.Select(static row => StringTable.GetUIString(row.Id) ?? row.Id)];
        // FindIndex gives -1 for an unknown saved id, and the selector's value is then left alone.
        // If the third row matches, it becomes 2.
        if (Array.FindIndex(servers, static row => row.Id == ServerId) is >= 0 and var saved)
            _serverSelector.Value = saved;
    }

    public void OnChangedServerSelector(int value)
    {
        if (DataManager.Instance.ServerList.DataList.ElementAtOrDefault(value) is not { } server)
            return;
        _selectedServerId = server.Id;
        if (IsPersnalServer(server.Id) && _ipInputField is not null)
            _ipInputField.Text = MyLocalServerIP;
        _ipObject.SetActiveSafe(IsPersnalServer(server.Id));
    }

    public void ToggleTutorial()
    {
        OrvekPlayerPrefs.SetBoolGlobal("PlayTutorial", _tutorial = !_tutorial);
        _tutorialToggleCheckObject.SetActiveSafe(_tutorial);
        _hudUnlockParentObject.SetActiveSafe(_tutorial);
    }

    public void ToggleHudUnlock()
    {
        OrvekPlayerPrefs.SetBoolGlobal("PlayHudUnlockTutorial", _hudUnlock = !_hudUnlock);
        _hudUnlockCheckObject.SetActiveSafe(_hudUnlock);
    }

    protected override void SubscribeEvents()
    {
        base.SubscribeEvents();
        _serverSelector?.Changed.Listen(_subscriptions, OnChangedServerSelector);
        _connectButton?.OnClick.Listen(_subscriptions, OnLoginClicked);
        _tutorialToggleButton?.OnClick.Listen(_subscriptions, ToggleTutorial);
        _hudUnlockToggleButton?.OnClick.Listen(_subscriptions, ToggleHudUnlock);
    }

    private void ResetDeveloperControls()
    {
        // With the flags cleared first, UpdateUI skips the server list and hides these controls.
        _showServer = _showName = _showConnect = false;
        UpdateUI();
    }

    private void SaveDeveloperControls()
    {
        ServerId = _selectedServerId;
        // The address is stored only for the personal server, so choosing another one keeps the
        // saved address.
        if (IsPersnalServer(_selectedServerId) && _ipInputField is not null)
            MyLocalServerIP = _ipInputField.Text;
        if (_nameInputField is not null)
            PlayerName = _nameInputField.Text;
    }
}
