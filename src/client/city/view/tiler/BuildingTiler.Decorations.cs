using System.Numerics;

namespace Verdanth;

// Roads and ornaments, which stand where the server's layout has them.
public sealed partial class BuildingTiler
{
    /// <summary>Makes a decoration for the player to place, near a position on the map. Returns null when its kind is not known.</summary>
    public Decoration? CreateTemporaryDecoration(int templateId, Vector3 worldPosition)
    {
        var (_, x, y) = SnapWorldPosition(worldPosition);
        return CreateTemporaryDecoration(templateId, x, y);
    }

    public Decoration? CreateTemporaryDecoration(int templateId, int x, int y)
    {
        UnselectBuilding();
        if (Village.Data.Decorations.GetData(templateId) is not { } data)
            return null;
        var decoration = Take<Decoration>(DecorationAsset);
        decoration.SetTemporaryBuilding();
        decoration.Initialize(_characterId, data, new GridPosition(x, y), Age);
        PlaceTemporary(decoration);
        return decoration;
    }

    /// <summary>
    /// Makes the decorations that the server has added. If the player was placing such a one on the same cell, it becomes the real one.
    /// </summary>
    public void PlaceDecorations(IEnumerable<(int TemplateId, short Index)> added)
    {
        foreach (var (templateId, index) in added)
        {
            if (Village.Data.Decorations.GetData(templateId) is not { } data)
                continue;
            var place = data.GroundOf(index);
            var preview =
                ModelVillageObjects.Find(one => one is Decoration && one.TemplateId == templateId && one.GetMoveGridPosition() == place)
                as Decoration;
            var decoration = preview ?? Take<Decoration>(DecorationAsset);
            if (preview is null)
            {
                decoration.Initialize(_characterId, data, place, Age);
                decoration.UpdateBuildingVisualTemplate(_relationship);
            }
            else
                ModelVillageObjects.Remove(preview);
            Settle(decoration, place);
            if (preview is not null)
                decoration.ConvertToNormalBuilding();
            decoration.EnableByCollision(_farView < 1);
            if (_isMyVillage)
                decoration.BindEvent(OnSelect, OnMoving, OnMovingEnd);
            _currentVillageObjects.Add(decoration);
            Cells.PutDecoration(place, decoration);
            if (SelectedVillageObject == decoration)
                UnselectBuilding();
        }
        UpdateDecoRoadImage();
    }

    /// <summary>Makes `place` the object's own, as the server says. An object that has been dragged on meanwhile is not moved.</summary>
    internal void Settle(VillageObject one, GridPosition place)
    {
        var held = one.GetMoveGridPosition();
        one.SubmitMovePositionToPosition(place, GridPositionToWorldPosition(place));
        if (one is { IsDragged: true, IsTemporaryBuilding: false } && held != place)
            one.SetMoveGridPosition(held.X, held.Y);
        else
            one.SetWorldPosition(one.ConfirmedPosition);
    }

    public void DestroyDecoration(Decoration decoration)
    {
        if (SelectedVillageObject == decoration || _group.Contains(decoration))
            UnselectBuilding();
        _currentVillageObjects.Remove(decoration);
        ObjectPool.Keep(decoration.Owner);
    }

    /// <summary>Redraws the roads, so that they join their neighbours.</summary>
    public void UpdateDecoRoadImage()
    {
        foreach (var decoration in GetVillageObjects<Decoration>())
            decoration.UpdateImage();
    }
}
