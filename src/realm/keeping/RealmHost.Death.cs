namespace Realm;

/// <summary>Lets the realm die like a killed program: from one moment on it writes nothing and says nothing. For tests.</summary>
public sealed partial class RealmHost
{
    private bool _isDead;

    /// <param name="told">Called when all that anybody has heard is on the disk, and nothing else.</param>
    /// <param name="died">Called at the realm's end: at once, or after the next write, of which nobody hears.</param>
    /// <param name="afterWrite">Whether it dies after a write.</param>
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
