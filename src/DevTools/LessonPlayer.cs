using System.Linq;
using Engine;
using Game.Level;
using Game.Tutorial;
using Game.World;
using SVCore;

namespace DevTools;

/// <summary>Takes part in lessons: taps where the finger points, and goes on when he has read a line.</summary>
public sealed class LessonPlayer : Behaviour
{
    /// <summary>The letters that a person reads in a second.</summary>
    public const float UsualLettersPerSecond = 25;

    /// <summary>Seconds of real time between two taps, enough for the finger to come.</summary>
    public float SecondsBetweenTaps = 1.2f;

    /// <summary>The letters of a new line that this player reads in a second; 0 when he does not read.</summary>
    public float LettersPerSecond;

    float _wait;
    string? _read;

    /// <summary>Whether a lesson waits for the player now. Else somebody can play the level.</summary>
    public static bool IsAsked => TutorialFinger.Instance?.Target != null
        || InputLockFilter.IsExclusive
        || CoreHub.Input is { InputEnabled: false };

    /// <summary>True during a lesson. Before there can be any, the game may ask a question, and has no models yet.</summary>
    static bool IsTaught =>
        CoreHub.ContextManager.Contains<TutorialContext>() && CoreHub.ContextManager.Get<TutorialContext>().HasActivateTutorial;

    protected override void OnUpdate()
    {
        _wait -= Time.UnscaledDelta;
        if (LettersPerSecond > 0)
            Read();
        if (_wait > 0 || !StatesManager.IsSettled || !IsTaught)
            return;
        var target = TutorialFinger.Instance?.Target;
        if (target.IsAlive() && !Hand.IsBright(target))
            return;
        _wait = SecondsBetweenTaps;
        if (target.IsAlive())
            Hand.Click(TutorialFinger.Instance!);
        else if (FindLit() is { } lit)
            Hand.Click(lit);
        else if (!CoreHub.Input.InputEnabled)
            Hand.Click(new Vector2(Screen.Width / 2f, Screen.Height / 2f));
    }

    void Read()
    {
        var line = FindSpokenLine();
        if (line == _read)
            return;
        _read = line;
        if (line != null)
            _wait = SecondsBetweenTaps + line.Length / LettersPerSecond;
    }

    static string? FindSpokenLine()
    {
        if (CoreHub.ContextManager?.Contains<UICharacterSpeechContext>() != true)
            return null;
        return CoreHub.ContextManager.Get<UICharacterSpeechContext>()
            .GetAllInChildren<Text>()
            .FirstOrDefault(static text => text.Content != "" && text.SceneObject.Path.EndsWith("Bubble/Text", StringComparison.Ordinal))
            ?.Content;
    }

    /// <summary>Where there is no finger, everything that is lit and can be tapped will do.</summary>
    static Collider? FindLit()
    {
        if (!InputLockFilter.IsExclusive)
            return null;
        return Highlighter.Targets
            .Where(static target => target.IsAlive() && InputLockFilter.IsAllowed(target))
            .Select(static target => target.GetInChildren<Collider>())
            .FirstOrDefault(static collider => collider != null);
    }
}
