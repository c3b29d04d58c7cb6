using Engine;
using R3;

namespace Verdanth;

/// Says what hangs over the player's buildings, and when.
public static class CityBalloons
{
    private const string Title = "BuildingTitle", Buttons = "BuildingBalloonButtons";

    /// Listens for as long as the construction manager lives.
    public static void Follow(ConstructionManager construction, Lifetime until)
    {
        construction.OnSelect.Subscribe(until, one =>
        {
            if (one.IsTemporaryBuilding) return;
            UIFloatingManager.Instance.CreateFloating(Title, one);
            UIFloatingManager.Instance.CreateFloating(Buttons, one);
        });
        construction.OnUnselect.Subscribe(until, one =>
        {
            UIFloatingManager.Instance.CloseFloating(one, Title);
            UIFloatingManager.Instance.CloseFloating(one, Buttons);
        });
    }
}
