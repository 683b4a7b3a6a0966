using System.Globalization;

namespace Engine;

/// <summary>Decides about every character that is typed into a field, and writes it itself.</summary>
public abstract class InputValidator : Asset
{
    /// <summary>Inserts the character at the caret and moves the caret; answers it, or '\0' when it is refused.</summary>
    public abstract char Validate(ref string text, ref int caret, char typed);
}

/// <summary>Decides about a typed character: answers another one, or '\0' for none. Of several, the last has the say.</summary>
public delegate char CharacterValidation(string text, int caret, char typed);

/// <summary>A field for a line, or more, that the player writes.</summary>
public class InputField : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler, IDragHandler, IContentCheck
{
    const double BlinkSeconds = 0.53;

    [Authored] string _text = "";
    [Authored] Text? _label;
    [Authored] Graphic? _placeholder;
    [Authored] int _characterLimit;
    [Authored] bool _multiline;
    [Authored] InputValidator? _validator;
    Image? _caretImage, _selectionImage;
    string _textBefore = "";
    int _caret, _anchor;
    int? _pressedAt;
    long _begunIn;
    double _blinkFrom;
    float _scrolled;

    /// <summary>Called after every change, by the player or by code.</summary>
    [field: Authored] public Signal<string> Changed { get; set; } = new();

    /// <summary>Called when Enter was pressed.</summary>
    [field: Authored] public Signal<string> Submitted { get; set; } = new();

    /// <summary>Called when the player begins to write.</summary>
    [field: Authored] public Signal<string> Selected { get; set; } = new();

    [field: Authored] public Signal<string> Deselected { get; set; } = new();

    public CharacterValidation? CharacterValidation { get; set; }

    /// <summary>Decides about typed characters before all other checks.</summary>
    public InputValidator? Validator { get => _validator; set => _validator = value; }

    public string Content { get => _text; set => Set(value ?? ""); }

    /// <summary>The most characters of a text; 0 is no limit.</summary>
    public int CharacterLimit { get => _characterLimit; set => _characterLimit = Math.Max(0, value); }

    public Text? Label
    {
        get => _label;
        set
        {
            _label = value;
            Show();
        }
    }

    /// <summary>The graphic that is shown while there is no text.</summary>
    public Graphic? Placeholder
    {
        get => _placeholder;
        set
        {
            _placeholder = value;
            Show();
        }
    }

    /// <summary>Whether the player is writing here.</summary>
    public bool IsEditing { get; private set; }

    public override SelectableState State => IsEditing && IsInteractable ? SelectableState.Selected : base.State;

    public int Caret
    {
        get => _caret;
        set => MoveCaret(value, false);
    }

    void Set(string text)
    {
        if (_characterLimit > 0 && text.Length > _characterLimit)
            text = text[..(char.IsLowSurrogate(text[_characterLimit]) ? _characterLimit - 1 : _characterLimit)];
        if (text == _text)
            return;
        _text = text;
        (_caret, _anchor) = (PlaceBetweenSymbols(_caret), PlaceBetweenSymbols(_anchor));
        Show();
        Changed.Invoke(text);
    }

    public void BeginEditing()
    {
        if (IsEditing || !IsActiveAndEnabled || !IsInteractable)
            return;
        IsEditing = true;
        _begunIn = Time.FrameCount;
        _textBefore = _text;
        (_anchor, _caret) = (0, _text.Length);
        _blinkFrom = Time.UnscaledNow;
        TextInput.Begin(this);
        UpdateState(false);
        Show();
        Selected.Invoke(_text);
    }

    public void EndEditing()
    {
        if (!IsEditing)
            return;
        IsEditing = false;
        TextInput.End(this);
        UpdateState(false);
        Show();
        Deselected.Invoke(_text);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        Show();
    }

    protected internal override void OnDisable()
    {
        EndEditing();
        base.OnDisable();
    }

    public override void OnSelect()
    {
        base.OnSelect();
        if (EventSystem.Current is not { ShowsFocus: true })
            BeginEditing();   // who comes by with the arrow keys goes on, or begins with Enter
    }

    public override void OnDeselect()
    {
        base.OnDeselect();
        EndEditing();
    }

    public void OnPointerClick(PointerEvent e) => BeginEditing();

    public override void OnPointerDown(PointerEvent e)
    {
        // The first press selects everything, unless the pointer then moves on.
        var (wasEditing, pressedAt) = (IsEditing, PlaceUnder(e));
        base.OnPointerDown(e);
        _pressedAt = wasEditing ? null : pressedAt;
        if (wasEditing && pressedAt is { } place)
            MoveCaret(place, Input.IsShiftHeld);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!IsEditing || PlaceUnder(e) is not { } place)
            return;
        if (_pressedAt is { } start)
            MoveCaret(start, false);
        _pressedAt = null;
        MoveCaret(place, true);
    }

    int? PlaceUnder(PointerEvent e) =>
        _label.IsAlive() && _label.Area.TryScreenToLocal(e.Position, e.Camera, out var local) ? _label.IndexAt(local) : null;

    public void OnSubmit()
    {
        if (!IsEditing)
            BeginEditing();
    }

    public void OnCancel()
    {
        if (!IsEditing)
            return;
        Set(_textBefore);
        EndEditing();
    }

    protected internal override void OnUpdate()
    {
        if (IsEditing && !IsInteractable)
            EndEditing();
        // The key with which the player came here is not for the text.
        var typing = Input.Typing;
        for (var i = 0; i < typing.Count && IsEditing && Time.FrameCount != _begunIn; i++)
        {
            if (typing[i].Kind == DeviceEventKind.TextTyped)
                Insert(typing[i].Text ?? "");
            else
                Press(typing[i].Key);
        }
        ShowCaret();
    }

    void Press(Key key)
    {
        var isShift = Input.IsShiftHeld;
        if (Input.IsControlHeld)
        {
            switch (key)
            {
                case Key.A:
                    MoveCaret(0, false);
                    MoveCaret(_text.Length, true);
                    break;
                case Key.C:
                    Copy();
                    break;
                case Key.X:
                    Copy();
                    DeleteSelection();
                    break;
                case Key.V:
                    Insert(TextInput.Clipboard);
                    break;
                case Key.Left:
                    MoveCaret(FindWord(-1), isShift);
                    break;
                case Key.Right:
                    MoveCaret(FindWord(1), isShift);
                    break;
            }
            return;
        }
        switch (key)
        {
            case Key.Left:
                MoveCaret(HasSelection && !isShift ? Math.Min(_caret, _anchor) : _caret - 1, isShift);
                break;
            case Key.Right:
                MoveCaret(HasSelection && !isShift ? Math.Max(_caret, _anchor) : _caret + 1, isShift);
                break;
            case Key.Home or Key.Up:
                MoveCaret(0, isShift);
                break;
            case Key.End or Key.Down:
                MoveCaret(_text.Length, isShift);
                break;
            case Key.Backspace:
                if (!HasSelection)
                    MoveCaret(_caret - 1, true);
                DeleteSelection();
                break;
            case Key.Delete:
                if (!HasSelection)
                    MoveCaret(_caret + 1, true);
                DeleteSelection();
                break;
            case Key.Enter or Key.KeypadEnter when _multiline && !isShift:
                Insert("\n");
                break;
            case Key.Enter or Key.KeypadEnter:
                Submitted.Invoke(_text);
                EndEditing();
                break;
        }
    }

    bool HasSelection => _caret != _anchor;

    /// <summary>
    /// Keeps what is seen as one symbol, such as a letter with its accent, in one piece: the place goes on to the end of it, or back to
    /// its start.
    /// </summary>
    int PlaceBetweenSymbols(int place)
    {
        for (var start = 0; start < _text.Length;)
        {
            var end = start + StringInfo.GetNextTextElementLength(_text.AsSpan(start));
            if (place < end)
                return place > start && place > _caret ? end : start;
            start = end;
        }
        return _text.Length;
    }

    int FindWord(int way)
    {
        var to = _caret;
        while (NextSign() is { } blank && char.IsWhiteSpace(blank))
            to += way;
        while (NextSign() is { } letter && !char.IsWhiteSpace(letter))
            to += way;
        return to;

        char? NextSign()
        {
            var place = way < 0 ? to - 1 : to;
            return place >= 0 && place < _text.Length ? _text[place] : null;
        }
    }

    void MoveCaret(int to, bool selects)
    {
        _caret = PlaceBetweenSymbols(to);
        if (!selects)
            _anchor = _caret;
        _blinkFrom = Time.UnscaledNow;
    }

    void Copy()
    {
        if (HasSelection)
            TextInput.Clipboard = _text[Math.Min(_caret, _anchor)..Math.Max(_caret, _anchor)];
    }

    void DeleteSelection()
    {
        if (!HasSelection)
            return;
        var (from, to) = (Math.Min(_caret, _anchor), Math.Max(_caret, _anchor));
        _caret = _anchor = from;
        Set(_text.Remove(from, to - from));
    }

    void Insert(string typed)
    {
        if (typed.Length == 0)
            return;
        var (text, caret) = (_text, _caret);
        if (HasSelection)
        {
            caret = Math.Min(_caret, _anchor);
            text = text.Remove(caret, Math.Abs(_caret - _anchor));
        }
        var rest = text;
        // What is refused takes room too: a whole book may be pasted, and its letters must not be tried one after the other.
        var limit = _characterLimit > 0 ? _characterLimit : int.MaxValue;
        var room = limit - text.Length;
        if (_validator.IsAlive())
            room = Math.Max(1, room);   // it hears of every key, for it may answer one that writes nothing with a sound
        foreach (var c in typed)
        {
            if (char.IsControl(c) && !(c == '\n' && _multiline))
                continue;
            if (room < (char.IsHighSurrogate(c) ? 2 : 1))
                break;
            room--;
            Accept(ref text, ref caret, c);
        }
        if (text == rest || text.Length > limit)
            return;   // what is refused replaces nothing
        _caret = _anchor = Math.Clamp(caret, 0, text.Length);
        Set(text);
    }

    void Accept(ref string text, ref int caret, char typed)
    {
        if (_validator.IsAlive())
        {
            _validator.Validate(ref text, ref caret, typed);
            return;
        }
        if (CharacterValidation != null)
            typed = CharacterValidation(text, caret, typed);
        if (typed == '\0')
            return;
        text = text.Insert(caret, typed.ToString());
        caret++;
    }

    void Show()
    {
        if (_label.IsAlive())
        {
            _label.IsRich = false;
            _label.Content = _text;
        }
        if (_placeholder.IsAlive())
            _placeholder.Enabled = _text.Length == 0 && !IsEditing;
        ShowCaret();
    }

    /// <summary>
    /// Moves a line that is longer than its place so that the caret can be seen; while nobody writes, one sees its beginning.
    /// </summary>
    void Scroll()
    {
        if (_multiline || !_label.IsAlive())
            return;
        var place = _label.Area.Rect;
        var (left, right) = (_label.PlaceOf(0, out _).X, _label.PlaceOf(_text.Length, out _).X);
        var (toLeft, toRight) = (place.X - left, place.XMax - right);   // which bring an end of the text to that end of the place
        float scrolled;
        if (toLeft <= toRight)
            // A blank at the end does not count where texts are aligned, but the caret comes after it.
            scrolled = Math.Clamp(0, toLeft, toRight);
        else
        {
            var caret = _label.PlaceOf(IsEditing ? _caret : 0, out _).X;
            scrolled = Math.Clamp(Math.Clamp(_scrolled, place.X - caret, place.XMax - caret), toRight, toLeft);
        }
        if (scrolled == _scrolled)
            return;
        _label.Area.AnchoredPosition += new Vector2(scrolled - _scrolled, 0);
        _scrolled = scrolled;
    }

    void IContentCheck.CheckContent(Action<string> report)
    {
        if (!_multiline && _label != null && _label.GetInParents<RectMask>(includeInactive: true)?.Transform.IsBelow(Transform) != true)
            report("a long text would run out of it: put its label below a RectMask");
    }

    void ShowCaret()
    {
        Scroll();
        if (!IsEditing || !_label.IsAlive())
        {
            if (_caretImage.IsAlive())
                _caretImage.Enabled = false;
            if (_selectionImage.IsAlive())
                _selectionImage.Enabled = false;
            return;
        }
        _selectionImage ??= MakeMark("Selection", new Color32(0xA9, 0x8C, 0xF0, 150));
        _caretImage ??= MakeMark("Caret", _label.Color);
        var at = _label.PlaceOf(_caret, out var height);
        _caretImage.Enabled = (Time.UnscaledNow - _blinkFrom) % (BlinkSeconds * 2) < BlinkSeconds;
        Put(_caretImage, at.X - 1.5f, at.X + 1.5f, at.Y, height);
        var from = _label.PlaceOf(_anchor, out _);
        _selectionImage.Enabled = HasSelection && from.Y == at.Y;
        if (_selectionImage.Enabled)
            Put(_selectionImage, Math.Min(from.X, at.X), Math.Max(from.X, at.X), at.Y, height);
    }

    void Put(Image mark, float left, float right, float baseline, float height)
    {
        var area = mark.Area;
        var low = baseline - height * 0.22f;
        area.SizeDelta = new(right - left, height);
        area.LocalPosition = new((left + right) / 2, low + height / 2, 0);
    }

    Image MakeMark(string name, Color color)
    {
        var mark = new SceneObject(name, _label!.Transform, typeof(RectTransform)) { Layer = SceneObject.Layer }.Add<Image>();
        mark.Color = color;
        mark.RaycastTarget = false;
        return mark;
    }
}
