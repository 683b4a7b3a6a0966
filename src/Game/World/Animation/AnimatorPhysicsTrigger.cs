using Engine;

namespace Game.World;

/// <summary>Opens and closes doors: it tells an animator when somebody enters its collider, and when nobody is left there.</summary>
public sealed class AnimatorPhysicsTrigger : Behaviour
{
    public Animator? Animator;

    /// <summary>The animator's flag that is true while somebody is there.</summary>
    public string IsActive = "";

    /// <summary>The animator's trigger that is set when the first one comes.</summary>
    public string Activate = "";

    /// <summary>The animator's trigger that is set when the last one leaves.</summary>
    public string Deactivate = "";

    /// <summary>The layers whose objects are noticed.</summary>
    public int LayerMask = Physics.AllLayers;

    readonly List<Collider> _inside = [];
    int _isActive, _activate, _deactivate;
    bool _wasActive;

    protected override void OnStart()
    {
        _isActive = Engine.Animator.Hash(IsActive);
        _activate = Engine.Animator.Hash(Activate);
        _deactivate = Engine.Animator.Hash(Deactivate);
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
        ForgetHidden();
        var isActive = _inside.Count > 0;
        if (_isActive != 0)
            Animator.SetBool(_isActive, isActive);
        if (isActive == _wasActive)
            return;
        _wasActive = isActive;
        var trigger = isActive ? _activate : _deactivate;
        if (trigger != 0)
            Animator.SetTrigger(trigger);
    }

    /// <summary>Removes colliders that were destroyed or switched off inside the area, for they never leave it.</summary>
    void ForgetHidden()
    {
        for (var i = _inside.Count - 1; i >= 0; i--)
            if (!_inside[i].IsAlive() || !_inside[i].SceneObject.IsActive)
                _inside.RemoveAt(i);
    }
}
