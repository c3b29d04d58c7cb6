using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>Draws a grid in square blocks. A block is made anew when its cells have changed and the camera sees it.</summary>
public sealed class TerritoryPicture
{
    // Above the ground and its rivers, below trees and mountains.
    private const int SortingOrder = -60;

    private const int BlockCells = 20;
    private const int Blocks = Territory.CellCountWorldEdge / BlockCells;
    private const float BlockSize = BlockCells * Territory.TerritoryCellSize;

    // From this distance of the camera on a line would be wider than the cells that it follows.
    private const float NoLines = 50_000;

    // In a frame, so that the land of a whole world does not stop the game.
    private const int MostNewBlocks = 6;

    private readonly LandMesh?[] _blocks = new LandMesh?[Blocks * Blocks];
    private readonly bool[] _isStale = new bool[Blocks * Blocks];
    private readonly TerritoryGrid _grid;
    private readonly float _wash;
    private readonly int _pieces;

    /// <summary>`wash` is how strongly land in force is tinted; for `pieces` see `LandMesh`.</summary>
    public TerritoryPicture(TerritoryGrid grid, SceneObject parent, float wash, int pieces)
    {
        _pieces = pieces;
        _grid = grid;
        _wash = wash;
        Root = new SceneObject("territory", parent);
        grid.OnChanged.Listen(MarkAround);
    }

    public SceneObject Root { get; }

    /// <summary>The colours may have changed.</summary>
    public void Repaint()
    {
        for (var block = 0; block < _blocks.Length; block++)
            _isStale[block] |= _blocks[block] is not null;
    }

    /// <summary>Brings the blocks in view up to date. Allocates nothing while no cell changes.</summary>
    public void Draw(Area view, float distance)
    {
        var width = distance < NoLines ? TerritoryResource.Instance.BorderWidth.At(distance) : 0;
        var made = 0;
        // A block's mesh lies half a cell up and to the right of its cells.
        for (var y = BlockAt(view.Y - Territory.TerritoryCellSize); y <= BlockAt(view.Top); y++)
        for (var x = BlockAt(view.X - Territory.TerritoryCellSize); x <= BlockAt(view.Right); x++)
        {
            var block = x + y * Blocks;
            if (_isStale[block] && made < MostNewBlocks)
            {
                made++;
                _isStale[block] = false;
                var mesh = _blocks[block] ??= new LandMesh(Root, SortingOrder, _pieces);
                mesh.Build(_grid, new(x * BlockCells, y * BlockCells), BlockCells, _wash, TerrainManager.Instance.GetTerritoryColor);
            }
            _blocks[block]?.SetWidth(width);
        }
    }

    private static int BlockAt(float place) => Math.Clamp((int)(place / BlockSize), 0, Blocks - 1);

    // It has a say in the outline some cells away, and those may lie in the next block.
    private void MarkAround(TerritoryIndex index)
    {
        const int reach = LandField.Reach;
        for (var x = index.x - reach; x <= index.x + reach; x += 2 * reach)
        for (var y = index.y - reach; y <= index.y + reach; y += 2 * reach)
            _isStale[BlockAt(x * Territory.TerritoryCellSize) + BlockAt(y * Territory.TerritoryCellSize) * Blocks] = true;
    }
}
