using System.Numerics;

namespace Verdanth;

/// <summary>The line on the ground that shows the troop's path.</summary>
public abstract partial class FieldObjectTroop
{
    private SpatialPathUI? _pathRender;
    private ERelationship _shownRelationship;

    /// <summary>Whether the troop's path is drawn. The paths of monsters are not.</summary>
    protected virtual bool ShowsPath => true;

    protected void RecolorPath() => _pathRender?.SetRelationship(RelationshipHelper.GetShownRelationship(this));

    // Gives the path another colour if the troop's relationship to the player has changed, for example from opponent to enemy. This can
    // happen without a message about the troop, when its target is loaded or joins another alliance.
    private void UpdateShownRelationship()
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

    /// <summary>
    /// Draws the line along the way that the troop's figures take on the map. That way leads around obstacles, so it differs from the
    /// server's path.
    /// </summary>
    public void LeadPath(MarchWay way) => _pathRender?.Lead(way.Points, way.IsSettled);

    private void ClearPath(bool fade)
    {
        _pathRender?.ClearAndKeep(fade).Forget();
        _pathRender = null;
    }
}
