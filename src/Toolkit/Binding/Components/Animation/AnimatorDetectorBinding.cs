using Core.Bindings.Components;
using Engine;
using Varnholt.Tools;

namespace Binding;

public enum DetectorMode
{
    ExecuteOnAnimationFinish = 0,
    ExecuteOnAnimationStart = 1,
}

/// <summary>Invokes a command when a state of an animator starts or is over. The state carries a detector with a tag.</summary>
public class AnimatorDetectorBinding : BaseBinding<CommandProperty>
{
    public Animator? Animator;
    public DetectorMode Mode;
    public string DetectorTag = "<AnimationDetectorBehaviourTag>";

    /// <summary>Whether this component's object is switched off once the command was invoked.</summary>
    public bool DisableAfterDetect;

    AnimationDetectorBehaviour? _detector;

    protected override void OnEnable()
    {
        _detector = Animator?.GetFirstAnimationDetector(DetectorTag);
        if (_detector == null)
        {
            Log.Error($"{Animator?.Name} No detector found, can't detect animation completion", this);
            return;
        }
        if (Mode == DetectorMode.ExecuteOnAnimationStart)
            _detector.OnAnimationStarted += OnDetected;
        else
            _detector.OnAnimationFinished += OnDetected;
    }

    protected override void OnDisable()
    {
        if (_detector == null)
            return;
        _detector.OnAnimationStarted -= OnDetected;
        _detector.OnAnimationFinished -= OnDetected;
        _detector = null;
    }

    void OnDetected(Animator animator, AnimatorStateInfo state, int layer)
    {
        TypedProperty?.Invoke();
        if (DisableAfterDetect)
            SceneObject.SetActive(false);
    }
}
