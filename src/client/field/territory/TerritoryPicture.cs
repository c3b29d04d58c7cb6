namespace Verdanth;

/// <summary>
/// Draws on the map who holds which land. The world is divided into square blocks of cells; a block is rebuilt when its cells have changed
/// and the camera sees it.
/// </summary>
public sealed class TerritoryPicture
{
    // The tint and the borders that show who holds which land are drawn above the ground and its rivers, below trees and mountains.
    private const int SortingOrder = -60;

    // The land is drawn in square blocks of cells. This is the number of cells along one side of a block.
    private const int BlockCells = 20;

    // The number of blocks along one side of the world.
    private const int BlocksPerSide = Territory.CellCountWorldEdge / BlockCells;

    // The length of a block's side, in map units.
    private const float BlockSize = BlockCells * Territory.TerritoryCellSize;

    // If the camera is at least this many map units away, borders have no line, since the line would be about as wide as a cell.
    private const float NoLinesFrom = 50_000;

    // How many blocks are rebuilt in one frame at most, so that a whole world's land does not stop the game.
    private const int BlocksPerFrame = 6;

    private readonly LandMesh?[] _blocks = new LandMesh?[BlocksPerSide * BlocksPerSide];
    private readonly bool[] _isStale = new bool[BlocksPerSide * BlocksPerSide];
    private readonly TerritoryGrid _grid;
    private readonly float _wash;
    private readonly int _pieces;

    /// <summary>
    /// `wash` is the opacity of the tint on land whose state is `Active`. `pieces` is the number of parts into which each cell's side is
    /// cut to draw a rounder border.
    /// </summary>
    public TerritoryPicture(TerritoryGrid grid, SceneObject parent, float wash, int pieces)
    {
        _pieces = pieces;
        _grid = grid;
        _wash = wash;
        Root = new SceneObject("territory", parent);
        grid.OnChanged.Listen(MarkAround);
    }

    public SceneObject Root { get; }

    /// <summary>Lets all blocks be rebuilt, since the colours may have changed.</summary>
    public void Repaint()
    {
        for (var block = 0; block < _blocks.Length; block++)
            _isStale[block] |= _blocks[block] is not null;
    }

    /// <summary>
    /// Rebuilds the changed blocks that the camera sees, and sets the width of the borders. `distance` is the camera's distance in map
    /// units.
    /// </summary>
    public void Draw(Area view, float distance)
    {
        var width = distance < NoLinesFrom ? TerritoryResource.Instance.BorderWidth.At(distance) : 0;
        var made = 0;
        // A block's mesh lies half a cell farther up and to the right than its cells. So the blocks just below and to the left of what the
        // camera sees are drawn, too.
        for (var y = BlockAt(view.Y - Territory.TerritoryCellSize); y <= BlockAt(view.Top); y++)
        for (var x = BlockAt(view.X - Territory.TerritoryCellSize); x <= BlockAt(view.Right); x++)
        {
            var block = x + y * BlocksPerSide;
            if (_isStale[block] && made < BlocksPerFrame)
            {
                made++;
                _isStale[block] = false;
                var mesh = _blocks[block] ??= new LandMesh(Root, SortingOrder, _pieces);
                mesh.Build(_grid, new(x * BlockCells, y * BlockCells), BlockCells, _wash, TerrainManager.Instance.GetTerritoryColor);
            }
            _blocks[block]?.SetWidth(width);
        }
    }

    private static int BlockAt(float place) => Math.Clamp((int)(place / BlockSize), 0, BlocksPerSide - 1);

    // Lets the blocks around a changed cell be rebuilt. The cell also changes the border a few cells away, perhaps in the next block.
    private void MarkAround(TerritoryIndex index)
    {
        const int reach = LandField.Reach;
        for (var x = index.x - reach; x <= index.x + reach; x += 2 * reach)
        for (var y = index.y - reach; y <= index.y + reach; y += 2 * reach)
            _isStale[BlockAt(x * Territory.TerritoryCellSize) + BlockAt(y * Territory.TerritoryCellSize) * BlocksPerSide] = true;
    }
}
