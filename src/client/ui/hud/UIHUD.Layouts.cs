namespace Verdanth;

/// <summary>
/// Shows and hides the groups of the main screen. The latest call decides. After a tutorial has cleared the screen, `ShowAll` and
/// `HideForPromote` do nothing until `TutorialEnd`.
/// </summary>
public sealed partial class UIHUD
{
    [Flags]
    private enum Anchors
    {
        None = 0,
        TopLeft = 1,
        TopCenter = 2,
        TopRight = 4,
        MiddleLeft = 8,
        Center = 16,
        MiddleRight = 32,
        BottomLeft = 64,
        BottomCenter = 128,
        BottomRight = 256,
        All = 511,
    }

    // Lies beside the top right group, and is shown and hidden with it.
    private SceneObject? _topRightResource;
    private SceneObject? _topLeft,
        _topCetner,
        _topRight,
        _middleLeft,
        _center,
        _middleRight,
        _bottomLeft,
        _bottomCenter,
        _bottomRight;
    private bool _forceTutorial;

    private bool IsOtherVillageMode => _goOtherCityRoot is { Active: true };

    private SceneObject?[] Groups =>
        [_topLeft, _topCetner, _topRight, _middleLeft, _center, _middleRight, _bottomLeft, _bottomCenter, _bottomRight];

    public void ShowAll()
    {
        if (!_forceTutorial)
            Switch(Anchors.All, Anchors.None);
    }

    /// <summary>Hides nearly all of the main screen while the city reaches a new age.</summary>
    public void HideForPromote()
    {
        if (!_forceTutorial)
            Switch(Anchors.None, Anchors.All & ~(Anchors.TopCenter | Anchors.Center));
    }

    /// <summary>Hides most of the main screen while the player chooses a place on the map.</summary>
    public void OnTeleportMode(bool mode)
    {
        if (mode)
            Switch(Anchors.MiddleRight, Anchors.All & ~(Anchors.TopCenter | Anchors.MiddleRight));
        else
            ShowAll();
    }

    /// <summary>Hides most of the main screen while the camera is over another player's city.</summary>
    public void OnShowOtherVillageMode(bool mode)
    {
        _goOtherCityRoot.SetActiveSafe(mode);
        UpdateHUDSimple();
        if (mode)
            Switch(Anchors.None, Anchors.All & ~(Anchors.TopCenter | Anchors.BottomLeft));
        else
            ShowAll();
    }

    public void TutorialHideAllUI()
    {
        _forceTutorial = true;
        Switch(Anchors.None, Anchors.All & ~Anchors.TopCenter);
    }

    public void TutorialDefaultUI()
    {
        _forceTutorial = true;
        Switch(Anchors.TopLeft | Anchors.TopRight, Anchors.All & ~(Anchors.TopLeft | Anchors.TopCenter | Anchors.TopRight));
    }

    public void TutorialEnd()
    {
        _forceTutorial = false;
        ShowAll();
    }

    /// <summary>Shows or hides the main screen's group of that name, such as "topleft", in upper or lower case.</summary>
    public void TutorialToggleHUDUIAnchor(string anchor, bool active)
    {
        if (!Enum.TryParse<Anchors>(anchor, ignoreCase: true, out var group) || group is Anchors.None or Anchors.Center or Anchors.All)
            return;
        Switch(active ? group : Anchors.None, active ? Anchors.None : group);
    }

    /// <summary>Shows or hides everything directly in the main screen's group of that name.</summary>
    public void TutorialHudAllActive(string anchor, bool bActive) => Owner.Child(anchor)?.Children.ToArray().SetActiveSafe(bActive);

    /// <summary>Shows or hides the objects at these paths in the main screen's group of that name.</summary>
    public void TutorialHudCustomActive(string anchor, bool bActive, string[] targetObjs)
    {
        foreach (var path in targetObjs)
            Owner.Child(anchor)?.ChildAt(path).SetActiveSafe(bActive);
    }

    private void Switch(Anchors on, Anchors off)
    {
        var groups = Groups;
        for (var i = 0; i < groups.Length; i++)
        {
            var group = (Anchors)(1 << i);
            if (!(on | off).HasFlag(group))
                continue;
            groups[i].SetActiveSafe(on.HasFlag(group));
            if (group == Anchors.TopRight)
                _topRightResource.SetActiveSafe(on.HasFlag(group));
        }
    }
}
