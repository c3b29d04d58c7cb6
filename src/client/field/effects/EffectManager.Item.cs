using System.Numerics;
using DataCenter;

namespace Verdanth;

public sealed partial class EffectManager
{
    /// <summary>One effect that is playing. The caller can stop it, scale it or wait for its end.</summary>
    public sealed class EffectItem
    {
        private readonly EffectItemCreateParam _param;
        private readonly SceneObject _parent;
        private readonly int _parentUse;
        private readonly List<Emitter> _particles = [];
        private bool _checkForceStop;

        private EffectItem(EffectItemCreateParam param, SceneObject parent)
        {
            _param = param;
            _parent = parent;
            _parentUse = parent.Use.Number;
        }

        /// <summary>The effect's object. Null until it is loaded, and after the effect's end.</summary>
        public SceneObject? MainObject { get; private set; }

        /// <summary>The effect's age in seconds.</summary>
        public float DeltaTime { get; private set; }

        [Listed]
        public bool Initiated => MainObject is not null;

        /// <summary>Whether the effect has ended, or could not be shown.</summary>
        public bool IsOver { get; private set; }

        /// <summary>Raised once when the effect ends, also when it could not be shown.</summary>
        public Signal<EffectItem> OnPostStop { get; } = new();

        private bool IsWanted => !IsOver && !_checkForceStop && !_parent.IsDead && _parent.Use.Number == _parentUse;

        public static EffectItem Create(EffectItemCreateParam param, SceneObject defaultParent)
        {
            var parent = param.SpaceType == EParticleSpaceType.ScreenSpace ? UIManager.Instance.RootCanvas.Owner : defaultParent;
            return new EffectItem(param, param.AttachedTransform ?? parent);
        }

        /// <summary>Makes the effect end in the next frame.</summary>
        public void ReserveForceStop() => _checkForceStop = true;

        /// <summary>Ends the effect now.</summary>
        public void Stop()
        {
            if (IsOver)
                return;
            IsOver = true;
            var shown = MainObject;
            MainObject = null;
            _particles.Clear();
            ObjectPool.Keep(shown);
            OnPostStop.Raise(this);
        }

        [Listed]
        public void ReScale(float scaleFactor)
        {
            if (MainObject.IsAlive())
                MainObject.LocalScale = new Vector3(scaleFactor, scaleFactor, MainObject.LocalScale.Z);
        }

        public bool IsActivated()
        {
            if (!IsWanted || !MainObject.IsAlive())
                return false;
            if (DeltaTime < _param.Duration)
                return true;
            return !_param.CheckDurationOnly && _particles.Exists(static emitter => emitter.IsBusy);
        }

        /// <summary>
        /// Loads the effect's object and shows it. Returns false when there is no such effect, or when it was stopped meanwhile.
        /// </summary>
        internal async Task<bool> Begin()
        {
            var address = _param.RefPath;
            if (!string.IsNullOrEmpty(_param.EffectId))
                address = DataContext.Tables.Effects.GetDataNode(_param.EffectId)?.Ref;
            var shown = string.IsNullOrEmpty(address) ? null : await ObjectPool.TakeAsync(address, _parent, shown: false);
            if (shown is null || !IsWanted)
            {
                ObjectPool.Keep(shown);
                Stop();
                return false;
            }
            MainObject = shown;
            Prepare(shown);
            Reposition();
            shown.Active = true;
            foreach (var emitter in _particles)
                if (!emitter.PlaysAtOnce)
                    emitter.Play();
            return true;
        }

        internal void Tick(float delta) => DeltaTime += delta;

        internal void Reposition()
        {
            if (!MainObject.IsAlive() || _param.StartPosition is not { } start)
                return;
            switch (_param.SpaceType)
            {
                case EParticleSpaceType.WorldSpace:
                    MainObject.Position = start();
                    break;
                case EParticleSpaceType.LocalSpace:
                    MainObject.LocalPosition = start();
                    break;
                case EParticleSpaceType.ScreenSpace when _param.EndPosition is { } end:
                    var way = Math.Clamp(MathUtil.SafeDivide(DeltaTime, _param.Duration, 1), 0, 1);
                    var rect = MainObject.MakeRect();
                    rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
                    rect.Offset = MathUtil.SwizzleXY(Vector3.Lerp(start(), end(), way)) + rect.Size / 2 - Vector2.One;
                    break;
            }
        }

        // Sets up the object for this effect. The object is used again for other effects, so its scale and its emitters' rates are set back
        // at the effect's end. Each effect sets the rotation and `Loop` anew.
        private void Prepare(SceneObject shown)
        {
            var scale = shown.LocalScale;
            shown.Use.OnEnd(() => shown.LocalScale = scale);
            if (_param.InitialLocalScale != Vector3.Zero)
                shown.LocalScale = _param.InitialLocalScale;
            shown.Rotation = _param.Rotation;
            shown.FindAllBelow(_particles);
            foreach (var emitter in _particles)
            {
                emitter.Loop = _param.Looping;
                if (_param.ParticleCount == 0)
                    continue;
                var rate = emitter.Rate;
                shown.Use.OnEnd(() => emitter.Rate = rate);
                emitter.Rate = _param.ParticleCount + 1;
            }
        }
    }
}
