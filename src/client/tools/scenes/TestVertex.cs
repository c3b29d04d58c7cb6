/*
 * Keeps a grid of slots whose size comes from two text fields, and paints the clicked slot with
 * the chosen kind of land. Painting changes only the slot's key and gives back a tile that no
 * longer fits; world tiles are fetched when the world is shown, and the camera is then placed to
 * see the whole grid. Slots and world tiles go through the same pools, so whatever leaves the grid
 * must be handed back under the key it was taken with.
 */
using System.Globalization;
using System.Numerics;

namespace Verdanth;

/// <summary>
/// An editor for tiles: kinds of land are painted on a grid of slots, and then shown side by side in the world. Unused slots and tiles are
/// kept for reuse by name.
/// </summary>
public sealed class TestVertex : Component
{
    private const string SlotKey = nameof(UITestVertextSlot);

    // Map units a side.
    private const float TileSize = 200;

    /// <summary>The tiles to paint with, as the arrow buttons step through them. Each is named after its kind of land.</summary>
    public List<Template> VertexInfos = [];
    public int MaxCount = 100;

    [Required]
    public TextField Width,
        Height;

    [Required]
    public Template VertextSlot;

    [Required]
    public UIORVEKButton LeftButton,
        RightButton,
        DeleteButton,
        ToggleButton;

    [Required]
    public SceneObject Contents,
        RecycleTrans,
        TileParent,
        PreviewTileRect,
        TargetCanvas;

    [Required]
    public Lens Lens;

    private readonly Dictionary<(int X, int Y), UITestVertextSlot> _slots = [];
    private readonly Dictionary<string, Queue<SceneObject>> _pools = [];
    private int _width = 1,
        _height = 1,
        _tileIdx;

    // The kind of land to paint with; empty to erase.
    private string _selectedTile = "";

    protected override void OnFirstFrame()
    {
        Width.Ended.Listen(Life, _ => Resize(Width, ref _width));
        Height.Ended.Listen(Life, _ => Resize(Height, ref _height));
        LeftButton.OnClick.Listen(Life, () => Browse(-1));
        RightButton.OnClick.Listen(Life, () => Browse(1));
        DeleteButton.OnClick.Listen(Life, () => Choose(""));
        ToggleButton.OnClick.Listen(Life, () => ShowWorld(TargetCanvas.Active));
        // Lays out the grid once by hand, because Resize does so only when a size changes, and a
        // field that says 1 would change nothing.
        UpdateTileSize();
        Resize(Width, ref _width);
        Resize(Height, ref _height);
        Browse(0);
        ShowWorld(false);
    }

    private void Resize(TextField field, ref int size)
    {
        var before = size;
        // Text that is no whole number counts as 0 and so becomes 1. With a MaxCount of 100, a
        // typed 250 becomes 100.
        size = Math.Clamp(int.TryParse(field.Text, out var typed) ? typed : 0, 1, MaxCount);
        field.SetQuietly(size.ToString("N0", CultureInfo.InvariantCulture));
        if (size != before)
            UpdateTileSize();
    }

    private void UpdateTileSize()
    {
        // Copied to an array first, as the loop removes entries from the dictionary it reads.
        foreach (var (cell, slot) in _slots.Where(one => one.Key.X >= _width || one.Key.Y >= _height).ToArray())
        {
            // Erasing first returns the slot's tile to its own pool, so the slot is empty when it
            // is used again.
            Paint(slot, "");
            SetToPool(SlotKey, slot.Owner);
            _slots.Remove(cell);
        }
        // Whole-number division, then limits: 8 columns give 125, cut to 100; 15 give 66; 30 give
        // 33, raised to 50, so the grid becomes 1500 wide.
        var size = new Vector2(Math.Clamp(1000 / _width, 50, 100), Math.Clamp(700 / _height, 50, 100));
        var whole = size * new Vector2(_width, _height);
        Contents.MakeRect().Extra = whole;
        for (var x = 0; x < _width; x++)
        for (var y = 0; y < _height; y++)
        {
            if (!_slots.ContainsKey((x, y)))
                _slots[(x, y)] = MakeSlot();
            var fromTopLeft = size * new Vector2(x + 0.5f, y + 0.5f);
            // Turns a distance from the top left into an offset from the grid's middle, with y
            // upwards. Two slots of 100 in one row land at -50 and 50.
            _slots[(x, y)].SetPosData(new Vector2(fromTopLeft.X - whole.X / 2, whole.Y / 2 - fromTopLeft.Y), size);
        }
    }

    private UITestVertextSlot MakeSlot()
    {
        var slot = GetFromPool(SlotKey, Contents).Find<UITestVertextSlot>()!;
        // Reads the chosen kind at the click, not now, and replaces the handler that a reused slot
        // still has.
        slot.Clicked = () => Paint(slot, _selectedTile);
        slot.CheckTile(_selectedTile);
        return slot;
    }

    private void Paint(UITestVertextSlot slot, string kind)
    {
        // A tile of the same kind stays. Another goes back under the old key, so this must come
        // before SetTile overwrites that key.
        if (slot.Tile is { } tile && kind != slot.TileKey)
        {
            SetToPool(slot.TileKey, tile);
            slot.Tile = null;
        }
        slot.SetTile(kind);
        slot.CheckTile(_selectedTile);
    }

    private void Browse(int step)
    {
        // Adding the count keeps the remainder from going negative: with 5 templates, a step of -1
        // from index 0 gives 4. The list must not be empty.
        _tileIdx = (_tileIdx + step + VertexInfos.Count) % VertexInfos.Count;
        Choose(VertexInfos[_tileIdx].Name);
    }

    private void Choose(string kind)
    {
        _selectedTile = kind;
        SceneObjectUtil.DestroyAllChildren(PreviewTileRect, isImmediate: true);
        if (kind.Length > 0)
            GetFromPool(kind, PreviewTileRect).LocalPosition = Vector3.Zero;
        foreach (var slot in _slots.Values)
            slot.CheckTile(kind);
    }

    private void ShowWorld(bool isShown)
    {
        TileParent.Active = isShown;
        TargetCanvas.Active = !isShown;
        if (isShown)
            TileVisualize();
    }

    private void TileVisualize()
    {
        foreach (var ((x, y), slot) in _slots)
        {
            if (slot.TileKey.Length == 0)
                continue;
            // A tile from an earlier showing is kept, so only slots painted since then need one.
            slot.Tile ??= GetFromPool(slot.TileKey, TileParent);
            slot.Tile.LocalPosition = new Vector3(TileSize * x, TileSize * y, 0);
        }
        var middle = TileSize * new Vector3(_width - 1, _height - 1, 0) / 2;
        // The height the camera must cover, whichever side is tighter: 4 columns by 1 row on a
        // screen twice as wide as high need 200 * max(1, 2) = 400.
        var height = TileSize * MathF.Max(_height, _width * Screen.Size.Y / Screen.Size.X);
        // Half the height over the tangent of half the angle: 400 at 90 degrees gives a distance
        // of 200.
        var distance = height / 2 / MathF.Tan(float.DegreesToRadians(Lens.Angle / 2));
        Lens.Owner.Position = middle - Lens.Forward * distance;
        Lens.Far = 2 * distance;
    }

    /// <summary>
    /// The key must be SlotKey or the name of a listed template, since an empty pool makes a new
    /// object from it.
    /// </summary>
    private SceneObject GetFromPool(string key, SceneObject parent)
    {
        if (_pools.GetValueOrDefault(key) is not { Count: > 0 } pool)
            return (key == SlotKey ? VertextSlot : VertexInfos.Find(tile => tile.Name == key)!).Make(parent);
        var kept = pool.Dequeue();
        kept.SetParent(parent, keepWorld: false);
        kept.Active = true;
        return kept;
    }

    private void SetToPool(string key, SceneObject kept)
    {
        kept.Active = false;
        kept.SetParent(RecycleTrans, keepWorld: false);
        _pools.TryAdd(key, []);
        _pools[key].Enqueue(kept);
    }
}
