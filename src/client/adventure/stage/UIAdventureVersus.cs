using DataCenter;

namespace Verdanth;

/// <summary>A picture of both sides running at each other. It covers the screen from the tap on Start until the fight begins.</summary>
public sealed class UIAdventureVersus : UIWidget
{
    /// <summary>The widgets of one side.</summary>
    [Inline]
    public sealed class Side
    {
        [Required]
        public Label Name;

        /// <summary>The figures of the leaders of the side's troops, the first one in front.</summary>
        public List<WorldSprite> Leaders = [];

        /// <summary>The figures of soldiers, of every kind that the side has.</summary>
        public List<WorldSprite> Soldiers = [];

        [Required]
        public WorldSprite Banner;
    }

    [Required]
    private Side _foes,
        _friends;

    [Required]
    private TweenPlayer _closes,
        _opens,
        _runs;

    // How long this widget goes on covering the screen while images of the fight are missing. The fight already goes on behind it.
    private const double MostSecondsOfWait = 1.5;

    // The troops that the player has seen before the fight. They leave the field before the fight begins, but the server's troops use the
    // same images.
    private List<FieldObjectTroop> _fighters = [];

    public async Task Cover(AdventureFieldContext stage)
    {
        var enemies = stage.Enemies.Slots.OrderByDescending(static slot => slot.Enemy!.IsBoss).ToList();
        Show(_foes, enemies, enemies[0].FieldObjectTroop?.GetName(), isOwn: false);
        var mine = stage.MyTroops.OrganizedSlots.ToList();
        Show(_friends, mine, mine[0].FieldObjectTroop?.GetPrimaryCommanderData()?.Name, isOwn: true);
        _fighters = [.. enemies.Concat(mine).Select(static slot => slot.FieldObjectTroop).OfType<FieldObjectTroop>()];
        ExpectFighters();
        var patience = new ScenePatience();
        using (UIManager.Instance.BlockInput(InputBlockUI.EStyle.OnlyInput, "both sides come"))
            await Wait.Until(() => IsThere(_foes) && IsThere(_friends) || patience.IsOver);
        Owner.Active = true;
        _runs.Play().Forget();
        await _closes.Play();
    }

    /// <summary>
    /// Keeps the images of both armies loaded. Call this in each frame until the fight: nothing draws these images before it, so they would
    /// be unloaded.
    /// </summary>
    public void ExpectFighters()
    {
        foreach (var troop in _fighters)
            ViewPictures.ExpectFighters(troop);
    }

    public async Task Uncover()
    {
        if (!Owner.Active)
            return;
        // Which images the server's troops still lack is known only after the troops have been drawn once.
        await Wait.NextFrame();
        await Wait.AtMost(Wait.Until(static () => UISceneManager.IsViewWhole), MostSecondsOfWait);
        await _opens.Play();
        Owner.SetActiveSafe(false);
    }

    private static void Show(Side side, List<TroopSlot> slots, string? name, bool isOwn)
    {
        side.Name.Text = name;
        var troops = slots.Select(static slot => slot.FieldObjectTroop).OfType<FieldObjectTroop>().ToList();
        var leaders = troops.Select(static troop => LookOf(troop.PrimaryCommanderId)).ToList();
        var soldiers = troops
            .SelectMany(static troop => troop.Soldiers)
            .Select(static group => group.GetSoldierData()?.AnimationKey)
            .Distinct()
            .ToList();
        for (var i = 0; i < side.Leaders.Count; i++)
            side.Leaders[i].Sprite = Find(leaders.ElementAtOrDefault(i));
        for (var i = 0; i < side.Soldiers.Count; i++)
            side.Soldiers[i].Sprite = soldiers.Count == 0 ? null : Find(soldiers[i % soldiers.Count]);
        side.Banner.Sprite = Find(isOwn ? "banner" : (troops.FirstOrDefault() as FieldObjectNpcTroop)?.LevelNode?.BannermanAnimationKey);
    }

    private static bool IsThere(Side side)
    {
        var isThere = true;
        foreach (var figure in side.Leaders.Concat(side.Soldiers).Append(side.Banner))
        {
            Assets.Expect(figure.Sprite);
            isThere &= figure.Sprite is null or { IsThere: true };
        }
        return isThere;
    }

    private static string? LookOf(int commanderId) => DataContext.Tables.CommanderBasic.GetDataNodeByIndex(commanderId)?.AnimationKey;

    private static Sprite? Find(string? figure) => figure is null ? null : FieldSprites.Get($"troops/charge-{figure}");
}
