using Engine;

namespace Verdanth;

/// <summary>Both sides with their leaders, over the whole screen, from the tap on Start until the fight begins.</summary>
public sealed class UIAdventureVersus : UIWidget
{
    /// <summary>The widgets of one side.</summary>
    [Inline]
    public sealed class Side
    {
        [Required]
        public Picture Face = null!;

        [Required]
        public Label Name = null!;

        /// <summary>The leaders of its other troops.</summary>
        public List<Picture> Others = [];
    }

    [Required]
    private Side _foes = null!,
        _friends = null!;

    [Required]
    private TweenPlayer _closes = null!,
        _opens = null!;

    public Task Cover(AdventureFieldContext stage)
    {
        var enemies = stage.Enemies.Slots.OrderByDescending(static slot => slot.Enemy!.IsBoss).ToList();
        Show(_foes, enemies[0].FieldObjectTroop?.GetName(), enemies.Select(NPCTroopsSettingData.LeaderOf));
        var mine = stage.MyTroops.OrganizedSlots.ToList();
        Show(
            _friends,
            mine[0].FieldObjectTroop?.GetPrimaryCommanderData()?.Name,
            mine.Select(static slot => slot.Placement!.PrimaryCommanderId)
        );
        Owner.Active = true;
        return _closes.Play();
    }

    public async Task Uncover()
    {
        if (!Owner.Active)
            return;
        await _opens.Play();
        Owner.SetActiveSafe(false);
    }

    private static void Show(Side side, string? name, IEnumerable<int> leaders)
    {
        var faces = leaders.Select(TroopFaces.OfCommander).ToList();
        side.Name.Text = name ?? "";
        side.Face.Sprite = faces[0];
        for (var i = 0; i < side.Others.Count; i++)
        {
            side.Others[i].Sprite = faces.ElementAtOrDefault(i + 1);
            side.Others[i].Owner.Active = i + 1 < faces.Count;
        }
    }
}
