using System.Numerics;

namespace Verdanth;

/// <summary>What is known about one finger, either in this frame or at the end of the last one.</summary>
public sealed class VirtualTouchData(int index)
{
    /// <summary>The finger's number, which stays the same while the finger is down. The first finger has 0.</summary>
    public int Index { get; private set; } = index;

    public bool IsActive;

    /// <summary>Where the finger was put down, in pixels from the screen's lower left corner.</summary>
    public Vector2 StartPosition;

    /// <summary>Where the finger is now, in pixels from the screen's lower left corner.</summary>
    public Vector2 CurrentPosition;

    /// <summary>When the finger was put down, in seconds of game time.</summary>
    public double StartTime;

    /// <summary>When the finger was lifted, in seconds of game time.</summary>
    public double EndTime;

    public bool HasTouchStartedOverUI;

    /// <summary>Whether the finger has moved far enough to drag something.</summary>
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

/// <summary>Keeps the fingers of this frame and of the last one.</summary>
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

    /// <summary>Stores this frame's touches, so that the next frame can read them as those of the frame before.</summary>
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
