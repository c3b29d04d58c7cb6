namespace Engine;

/// <summary>Plays the sounds of a run so that they can be heard. Without a device, sounds are silent, but last as long as usual.</summary>
public abstract class AudioDevice
{
    /// <summary>The volume of all sounds together, from 0 to 1.</summary>
    protected internal abstract float Volume { set; }

    /// <summary>Plays a clip as soon as its samples are loaded.</summary>
    protected internal abstract Heard Play(AudioClip clip, float volume);

    /// <summary>Called once a frame.</summary>
    protected internal abstract void Advance();

    /// <summary>Drops the clip's samples, because its file has changed.</summary>
    protected internal abstract void Forget(AudioClip clip);

    /// <summary>One sound that the device plays.</summary>
    public abstract class Heard
    {
        public float Volume { get; set; }
        public bool IsPaused { get; set; }

        /// <summary>Cuts the sound off at once.</summary>
        public bool IsStopped { get; set; }

        /// <summary>Set when the sound's length has passed. The device still plays the rest of a sound that it began late.</summary>
        public bool IsLeft { get; set; }
    }
}
