namespace Realm;

/// <summary>Lets the realm stop like a killed program: from one moment on it writes nothing and sends nothing. For tests.</summary>
public sealed partial class RealmHost
{
    private bool _isDead;

    /// <param name="told">Called when all that clients know is saved. A test notes the data then, to find them on the disk later.</param>
    /// <param name="died">Called when the realm stops: at once, or after the next write, of which no client is told.</param>
    /// <param name="afterWrite">Whether the realm stops only after the next write.</param>
    internal void Die(Action told, Action died, bool afterWrite)
    {
        Post(() => Outbox.Add(Prepare));

        void Prepare()
        {
            told();
            if (afterWrite)
                _keeper!.Written = End;
            else
                End();
        }

        void End()
        {
            _isDead = true;
            died();
        }
    }
}
