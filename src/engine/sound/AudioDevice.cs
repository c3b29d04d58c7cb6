namespace Engine;

/// <summary>What makes sounds heard. A run without one keeps only their time.</summary>
public abstract class AudioDevice
{
    /// <summary>The volume of everything, from 0 to 1.</summary>
    protected internal abstract float Volume { set; }

    /// <summary>Begins to play as soon as the samples are there.</summary>
    protected internal abstract Heard Play(AudioClip clip, float volume);

    /// <summary>Once a frame while anything plays.</summary>
    protected internal abstract void Advance();

    /// <summary>The clip's samples are others now.</summary>
    protected internal abstract void Forget(AudioClip clip);

    /// <summary>A voice as the device plays it.</summary>
    public abstract class Heard
    {
        public float Volume { get; set; }
        public bool IsPaused { get; set; }

        /// <summary>Cut off now, or only left to ring to its end.</summary>
        public bool IsStopped { get; set; }
        public bool IsLeft { get; set; }
    }
}
