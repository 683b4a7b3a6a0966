using Engine;

namespace Varnholt.Tools;

/// <summary>Tells when the state that it sits on starts, when each further turn of it starts, and when it is left.</summary>
public sealed class AnimationStartDetector : StateBehaviour
{
    // By layer: the last turn told, and the state that it belongs to.
    int[] _lastInformed = [];
    int[] _tracedHash = [];

    /// <summary>Called when the state or another turn of it starts. The last number counts the turns from 0.</summary>
    public event Action<Animator, AnimatorStateInfo, int, int>? OnEnter;

    public event Action<Animator, AnimatorStateInfo, int>? OnExit;

    protected override void OnStateEnter(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.Length == 0)
            return;
        Array.Resize(ref _lastInformed, animator.LayerCount);
        Array.Resize(ref _tracedHash, animator.LayerCount);
        _lastInformed[layer] = 0;
        _tracedHash[layer] = info.Hash;
        OnEnter?.Invoke(animator, info, layer, 0);
    }

    protected override void OnStateUpdate(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.Length == 0 || layer >= _tracedHash.Length || _tracedHash[layer] != info.Hash)
            return;
        int turn = (int)MathF.Floor(info.NormalizedTime);
        if (turn == _lastInformed[layer])
            return;
        _lastInformed[layer] = turn;
        OnEnter?.Invoke(animator, info, layer, turn);
    }

    protected override void OnStateExit(Animator animator, AnimatorStateInfo info, int layer)
    {
        if (info.Length != 0)
            OnExit?.Invoke(animator, info, layer);
    }
}
