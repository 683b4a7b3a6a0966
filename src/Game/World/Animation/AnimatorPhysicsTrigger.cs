using Engine;

namespace Game.World;

/// <summary>Tells an animator whether somebody is in the area beside it: so a door notices who comes through.</summary>
public sealed class AnimatorPhysicsTrigger : Behaviour
{
    public Animator? Animator;

    /// <summary>A flag of the animator.</summary>
    public string IsActive = "";

    /// <summary>Triggers of the animator.</summary>
    public string Activate = "", Deactivate = "";

    /// <summary>Who counts.</summary>
    public int LayerMask = Physics.AllLayers;

    readonly List<Collider> _inside = [];
    int _isActive, _activate, _deactivate;
    bool _wasActive;

    protected override void OnStart()
    {
        (_isActive, _activate, _deactivate) = (Engine.Animator.Hash(IsActive), Engine.Animator.Hash(Activate), Engine.Animator.Hash(Deactivate));
        if (Get<Collider>() is not { } area)
            return;
        area.Entered += other =>
        {
            if ((LayerMask & 1 << other.SceneObject.Layer) != 0 && !_inside.Contains(other))
                _inside.Add(other);
        };
        area.Left += other => _inside.Remove(other);
    }

    protected override void OnUpdate()
    {
        if (Animator == null)
            return;
        for (var i = _inside.Count - 1; i >= 0; i--)
            if (!_inside[i].IsAlive() || !_inside[i].SceneObject.IsActive)
                _inside.RemoveAt(i);
        var isActive = _inside.Count > 0;
        if (_isActive != 0)
            Animator.SetBool(_isActive, isActive);
        if (isActive == _wasActive)
            return;
        _wasActive = isActive;
        if ((isActive ? _activate : _deactivate) is not 0 and var trigger)
            Animator.SetTrigger(trigger);
    }
}
