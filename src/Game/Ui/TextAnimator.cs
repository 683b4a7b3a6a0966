using System.Collections;
using Engine;

namespace Game.Ui;

/// <summary>
/// Reveals the text on its object letter by letter, each growing from its own middle, with a breath after the ends of
/// sentences. It begins anew whenever it is switched on or the text changes, also while the game stands still.
/// </summary>
[Requires(typeof(Text))]
public class TextAnimator : Behaviour
{
    const float CharacterFadePeriod = 0.1f;   // seconds for one letter
    const float CharacterFadeDelay = 0.023f;  // seconds between two letters

    static readonly (string Text, float Factor)[] TimeModifierBySymbolGroup = [("...", 12)];
    static readonly Dictionary<char, float> TimeModifierBySingleSymbol = new() { ['…'] = 12, ['.'] = 1, ['!'] = 9, ['?'] = 9 };

    /// <summary>The size of a letter while it appears, from 0 at the beginning to 1 when it is there.</summary>
    public AnimationCurve ScaleCurve = AnimationCurve.Linear(0, 0, 1, 1);

    /// <summary>How far above its place a letter is while it appears.</summary>
    public AnimationCurve PositionCurve = AnimationCurve.Linear(0, 0, 1, 0);

    Text _text = null!;
    Routine? _reveal;
    string _lastText = "";
    Vector2[] _places = [];
    float _total, _remaining;
    bool _hasMoved;

    public event Action? AnimationStarted;

    /// <summary>The text is there, or another one has cut it short.</summary>
    public event Action? AnimationFinished;

    public bool IsPlaying => _remaining > 0;

    /// <summary>Letters that have begun to appear.</summary>
    public int Shown { get; private set; }

    /// <summary>The whole text is there with the next frame.</summary>
    public void Skip() => _remaining = 0;

    protected override void OnWake()
    {
        _text = Get<Text>()!;
        _text.Rendering += OnRendering;
    }

    protected override void OnEnable() => StartReveal();

    protected override void OnDisable() => EndReveal();

    protected override void OnDestroy() => _text.Rendering -= OnRendering;

    void OnRendering(Text text)
    {
        if (text.Content != _lastText && IsActiveAndEnabled)
            StartReveal();
        else if (IsPlaying)
            Show(_total - _remaining);
    }

    protected override void OnRectChanged() => _hasMoved = true;   // the words find other places

    void StartReveal()
    {
        EndReveal();
        _lastText = _text.Content;
        _reveal = Run(Reveal());
    }

    void EndReveal()
    {
        if (_reveal is not { IsRunning: true })
            return;
        _reveal.Stop();
        _remaining = 0;
        AnimationFinished?.Invoke();
    }

    IEnumerator Reveal()
    {
        AnimationStarted?.Invoke();
        _text.Rebuild();
        _places = _text.Vertices.ToArray();
        _total = TotalTime();
        for (_remaining = _total; _remaining > 0; _remaining -= Time.UnscaledDelta)
        {
            Show(_total - _remaining);
            yield return null;
        }
        _remaining = 0;
        Show(_total);
        AnimationFinished?.Invoke();
    }

    float TotalTime()
    {
        float factors = 0;
        for (int i = 0; i < _text.Characters.Count; i++)
            factors += DelayFactor(i);
        return factors > 0 ? CharacterFadeDelay * factors + CharacterFadePeriod - CharacterFadeDelay : 0;
    }

    void Show(float time)
    {
        var corners = _text.Vertices;
        if (corners.Length != _places.Length)
            return;   // another text has come, and its own reveal with it
        if (_hasMoved)
            _places = corners.ToArray();
        _hasMoved = false;
        float start = 0;
        int shown = 0;
        var characters = _text.Characters;
        for (int i = 0; i < characters.Count; i++)
        {
            if (characters[i].IsVisible)
            {
                Place(corners, characters[i].Vertex, Math.Clamp((time - start) / CharacterFadePeriod, 0, 1));
                shown += time >= start ? 1 : 0;
            }
            start += CharacterFadeDelay * DelayFactor(i);
        }
        Shown = shown;
        _text.ApplyVertices();
    }

    void Place(Span<Vector2> corners, int first, float phase)
    {
        var middle = (_places[first] + _places[first + 2]) / 2;
        var rise = new Vector2(0, PositionCurve.Evaluate(phase));
        float scale = ScaleCurve.Evaluate(phase);
        for (int i = first; i < first + 4; i++)
            corners[i] = middle + rise + scale * (_places[i] - middle);
    }

    /// <summary>The delay after a letter, as a multiple of the usual one.</summary>
    float DelayFactor(int index)
    {
        var characters = _text.Characters;
        if (index == 0 || characters[index].Character != ' ')
            return characters[index].IsVisible ? 1 : 0;
        foreach (var (text, factor) in TimeModifierBySymbolGroup)
        {
            if (EndsWith(characters, index, text))
                return factor;
        }
        return TimeModifierBySingleSymbol.GetValueOrDefault(characters[index - 1].Character, 1);
    }

    static bool EndsWith(IReadOnlyList<TextCharacter> characters, int end, string text)
    {
        if (end < text.Length)
            return false;
        for (int i = 0; i < text.Length; i++)
        {
            if (characters[end - text.Length + i].Character != text[i])
                return false;
        }
        return true;
    }
}
