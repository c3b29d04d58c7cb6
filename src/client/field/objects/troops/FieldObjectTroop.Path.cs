using System.Numerics;
using Engine;
using NetworkMessage;

namespace Verdanth;

/// <summary>The line on the ground that shows where it goes.</summary>
public abstract partial class FieldObjectTroop
{
    private SpatialPathUI? _pathRender;
    private ERelationship _shownRelationship;

    /// <summary>Monsters keep their ways to themselves.</summary>
    protected virtual bool ShowsPath => true;

    protected void RecolorPath() => _pathRender?.SetRelationship(RelationshipHelper.GetShownRelationship(this));

    // Whom it marches at may come into view, or change sides, without a word about the troop itself.
    private void FollowRelationship()
    {
        var shown = RelationshipHelper.GetShownRelationship(this);
        if (shown == _shownRelationship)
            return;
        _shownRelationship = shown;
        RecolorPath();
        OnTargetRelationChanged.Raise();
    }

    private void DrawPath(FieldObjectMoveData move)
    {
        if (move.path.Count < 2)
        {
            ClearPath(fade: true);
            return;
        }
        if (ShowsPath)
            ShowPath(move);
        MarchWays.Instance.Begin(this, move.path);
    }

    private void ShowPath(FieldObjectMoveData move)
    {
        _pathRender ??= SpatialUIManager.Instance.GetPathRender(RelationshipHelper.GetShownRelationship(this));
        RecolorPath();
        var target = FieldObjectContextManager.Instance.GetFieldObject(move.targetObjectId);
        _pathRender?.DrawPath(
            move.path,
            target?.GetClientRadius() ?? 0,
            withFade: move.prevState is EMoveState.StopNormal or EMoveState.StopBattle
        );
    }

    /// <summary>It is seen on this way, and the line leads there too.</summary>
    public void LeadPath(MarchWay way) => _pathRender?.Lead(way.Points, way.IsSettled);

    private void ClearPath(bool fade)
    {
        _pathRender?.ClearAndKeep(fade).Forget();
        _pathRender = null;
    }
}
