using System.Numerics;

namespace Verdanth;

/// <summary>One finger, now or at the end of the last frame.</summary>
public sealed class VirtualTouchData(int index)
{
    /// <summary>Stays while the finger is down; the first one's is 0.</summary>
    public int Index { get; private set; } = index;

    public bool IsActive;

    /// <summary>Pixels from the lower left.</summary>
    public Vector2 StartPosition;
    public Vector2 CurrentPosition;

    /// <summary>Seconds of game time.</summary>
    public double StartTime;
    public double EndTime;

    public bool HasTouchStartedOverUI;

    /// <summary>It has moved the map, or could have.</summary>
    public bool HasMoved;

    public float TouchTime => (float)((IsActive ? TimeUtil.Time : EndTime) - StartTime);

    public void CopyFrom(VirtualTouchData other)
    {
        Index = other.Index;
        (IsActive, HasTouchStartedOverUI, HasMoved) = (other.IsActive, other.HasTouchStartedOverUI, other.HasMoved);
        (StartPosition, CurrentPosition) = (other.StartPosition, other.CurrentPosition);
        (StartTime, EndTime) = (other.StartTime, other.EndTime);
    }
}

/// <summary>The fingers of this frame and of the last.</summary>
public sealed class InputContext : StateContext
{
    private readonly List<VirtualTouchData> _currFrameTouchDatas = [];
    private readonly List<VirtualTouchData> _prevFrameTouchDatas = [];

    public int ActiveTouches
    {
        get
        {
            var count = 0;
            foreach (var touch in _currFrameTouchDatas)
                if (touch.IsActive)
                    count++;
            return count;
        }
    }

    public IReadOnlyList<VirtualTouchData> AllTouchDatas => _currFrameTouchDatas;

    public VirtualTouchData GetTouchData(int index) => Of(_currFrameTouchDatas, index);

    public VirtualTouchData GetPrevFrameTouchData(int index) => Of(_prevFrameTouchDatas, index);

    /// <summary>The frame is over.</summary>
    public void KeepFrame()
    {
        foreach (var touch in _currFrameTouchDatas)
            GetPrevFrameTouchData(touch.Index).CopyFrom(touch);
    }

    private static VirtualTouchData Of(List<VirtualTouchData> touches, int index)
    {
        while (touches.Count <= index)
            touches.Add(new VirtualTouchData(touches.Count));
        return touches[index];
    }
}
