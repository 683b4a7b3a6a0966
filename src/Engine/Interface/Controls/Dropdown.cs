namespace Engine;

/// <summary>An entry of a dropdown.</summary>
[Authored]
public sealed class DropdownOption
{
    public string Text = "";
    public Sprite? Image;
    public Color Color = Color.White;

    public DropdownOption() { }

    public DropdownOption(string text, Sprite? image = null) => (Text, Image) = (text, image);
}

/// <summary>Shows an entry of a dropdown, on the toggle that is copied for each of them.</summary>
public sealed class DropdownItem : Behaviour
{
    [field: Authored] public Text? Label { get; set; }

    /// <summary>The picture of the entry. It stays as it is for entries without one.</summary>
    [field: Authored] public Image? Image { get; set; }

    internal void Show(DropdownOption option)
    {
        if (Label.IsAlive())
            Label.Content = option.Text;
        if (Image.IsAlive() && option.Image != null)
            (Image.Sprite, Image.Color) = (option.Image, option.Color);
    }
}

/// <summary>
/// Opens a list and shows the entry chosen from it. The template is a hidden panel with one toggle,
/// whose <see cref="DropdownItem"/> shows each entry.
/// </summary>
public class Dropdown : Selectable, IPointerClickHandler, ISubmitHandler, ICancelHandler
{
    [Authored] List<DropdownOption> _options = [];
    [Authored] int _value;
    [Authored] Text? _caption;
    [Authored] Image? _captionImage;
    [Authored] RectTransform? _template;
    SceneObject? _list, _blocker;

    [field: Authored] public Signal<int> Changed { get; set; } = new();

    /// <summary>The entries. After changing the list itself, call <see cref="Refresh"/>.</summary>
    public List<DropdownOption> Options
    {
        get => _options;
        set
        {
            _options = value;
            Refresh();
        }
    }

    /// <summary>The number of the chosen entry.</summary>
    public int Value { get => _value; set => Set(value, true); }

    public Text? Caption
    {
        get => _caption;
        set
        {
            _caption = value;
            Refresh();
        }
    }

    public RectTransform? Template { get => _template; set => _template = value; }

    public bool IsOpen => _list.IsAlive();

    /// <summary>The dropdown whose list is open. Until it is closed, keys belong to the list.</summary>
    public static Dropdown? Opened => _opened is { IsDestroyed: false, IsOpen: true } ? _opened : null;

    static Dropdown? _opened;

    public void SetWithoutSignal(int value) => Set(value, false);

    void Set(int value, bool signals)
    {
        value = Math.Clamp(value, 0, Math.Max(0, _options.Count - 1));
        if (value == _value)
            return;
        _value = value;
        Refresh();
        if (signals)
            Changed.Invoke(value);
    }

    public void Refresh()
    {
        var option = _value >= 0 && _value < _options.Count ? _options[_value] : null;
        if (_caption.IsAlive())
            _caption.Content = option?.Text ?? "";
        if (_captionImage.IsAlive())
        {
            _captionImage.Sprite = option?.Image;
            _captionImage.Enabled = option?.Image != null;
            _captionImage.Color = option?.Color ?? Color.White;
        }
    }

    protected internal override void OnWake()
    {
        _template?.SceneObject.SetActive(false);
        Refresh();
    }

    protected internal override void OnDisable()
    {
        Close();
        base.OnDisable();
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            Open();
    }

    public void OnSubmit() => Open();

    public void OnCancel() => Close();

    public void Open()
    {
        if (IsOpen || !IsActiveAndEnabled || !IsInteractable || !_template.IsAlive())
            return;
        var root = GetInParents<Canvas>()?.Root;
        if (root == null)
            return;
        _opened = this;
        _blocker = MakeBlocker(root);
        _list = _template.SceneObject.Copy(_template.Parent, active: true);
        LiftTo(root, (RectTransform)_list.Transform);
        FillList(_list);
    }

    /// <summary>Puts the list over everything else, where and as large as it was.</summary>
    static void LiftTo(Canvas root, RectTransform list)
    {
        var (size, place) = (list.Rect.Size, list.Position);
        list.SetParent(root.Transform);
        list.AnchorMin = list.AnchorMax = new(0.5f);
        list.SizeDelta = size;
        list.Position = place;
        list.MoveToFront();
    }

    public void Close()
    {
        if (_blocker.IsAlive())
            _blocker.Destroy();
        if (_list.IsAlive())
        {
            _list.SetActive(false);
            _list.Destroy();
        }
        _blocker = null;
        _list = null;
    }

    void FillList(SceneObject list)
    {
        if (list.GetInChildren<Toggle>(true) is not { } item)
        {
            Log.Error($"The template of the dropdown \"{Name}\" has no toggle.", this);
            return;
        }
        for (var i = 0; i < _options.Count; i++)
        {
            var index = i;
            var (option, copy) = (_options[i], item.SceneObject.Copy(item.Transform.Parent, active: true).Get<Toggle>()!);
            copy.SetWithoutSignal(i == _value);
            copy.Get<DropdownItem>()?.Show(option);
            copy.Changed.Add(_ =>
            {
                Value = index;
                Close();
                Select();
            });
            if (i == _value)
                copy.Select();
        }
        item.SceneObject.SetActive(false);
        if (list.Transform is RectTransform area)
            LayoutRebuild.Now(area);
    }

    // A press beside the open list closes it and reaches nothing else.
    SceneObject MakeBlocker(Canvas root)
    {
        var o = new SceneObject("Blocker", root.Transform, typeof(RectTransform)) { Layer = SceneObject.Layer };
        ((RectTransform)o.Transform).Fill();
        o.Add<Image>().Color = Color.Clear;
        o.Add<EventTrigger>().On(EventTriggerType.PointerDown).Add(_ => Close());
        return o;
    }
}
