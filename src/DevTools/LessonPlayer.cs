using System.Linq;
using Engine;
using Game.Level;
using Game.Tutorial;
using Game.World;
using SVCore;

namespace DevTools;

/// <summary>Takes part in lessons like somebody who only looks: taps where the finger points, and goes on when he has read a line.</summary>
public sealed class LessonPlayer : Behaviour
{
    /// <summary>Of real time. Enough for the finger to come.</summary>
    public float SecondsBetweenTaps = 1.2f;

    /// <summary>Of a person.</summary>
    public const float UsualLettersPerSecond = 25;

    /// <summary>For a line that he has not seen yet. None for somebody who does not read.</summary>
    public float LettersPerSecond;

    float _wait;
    string? _read;

    /// <summary>Somebody else can play: the lesson asks for nothing now.</summary>
    public static bool IsAsked => TutorialFinger.Instance?.Target != null || InputLockFilter.IsExclusive || CoreHub.Input is { InputEnabled: false };

    protected override void OnUpdate()
    {
        _wait -= Time.UnscaledDelta;
        if (LettersPerSecond > 0)
            Read();
        if (_wait > 0 || !StatesManager.IsSettled || !CoreHub.ContextManager.Get<TutorialContext>().HasActivateTutorial)
            return;
        _wait = SecondsBetweenTaps;
        if (TutorialFinger.Instance is { Target: { } target } finger && target.IsAlive())
            Hand.Click(finger);
        else if (FindLit() is { } lit)
            Hand.Click(lit);
        else if (!CoreHub.Input.InputEnabled)
            Hand.Click(new Vector2(Screen.Width / 2f, Screen.Height / 2f));
    }

    void Read()
    {
        var line = CoreHub.ContextManager?.Contains<UICharacterSpeechContext>() == true
            ? CoreHub.ContextManager.Get<UICharacterSpeechContext>().GetAllInChildren<Text>().FirstOrDefault(static text => text.SceneObject.Path.EndsWith("Bubble/Text", StringComparison.Ordinal))?.Content : null;
        if (line == _read)
            return;
        _read = line;
        if (line != null)
            _wait = SecondsBetweenTaps + line.Length / LettersPerSecond;
    }

    /// <summary>Where there is no finger, everything that is lit and can be tapped will do.</summary>
    static Collider? FindLit() => !InputLockFilter.IsExclusive ? null
        : Highlighter.Targets.Where(static o => o.IsAlive() && InputLockFilter.IsAllowed(o)).Select(static o => o.GetInChildren<Collider>()).FirstOrDefault(static collider => collider != null);
}
