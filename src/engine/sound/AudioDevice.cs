namespace Engine;

/// What makes sounds heard. A run without one keeps only their time.
public abstract class AudioDevice
{
    /// The volume of everything, from 0 to 1.
    protected internal abstract float Volume { set; }

    /// Begins to play as soon as the samples are there.
    protected internal abstract Heard Play(AudioClip clip, float volume);

    /// Once a frame while anything plays.
    protected internal abstract void Advance();

    /// The clip's samples are others now.
    protected internal abstract void Forget(AudioClip clip);

    /// A voice as the device plays it.
    public abstract class Heard
    {
        public float Volume { get; set; }
        public bool IsPaused { get; set; }

        /// Cut off now, or only left to ring to its end.
        public bool IsStopped { get; set; }
        public bool IsLeft { get; set; }
    }
}
