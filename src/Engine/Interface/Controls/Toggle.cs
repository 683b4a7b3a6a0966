namespace Engine;

/// <summary>A switch with a mark that shows when it is on. In a group only one is on.</summary>
public class Toggle : Selectable, IPointerClickHandler, ISubmitHandler
{
    [Authored] bool _isOn;
    [Authored] Graphic? _mark;
    [Authored] Graphic? _offMark;   // for switches with two pictures
    [Authored] ToggleGroup? _group;

    [field: Authored] public Signal<bool> Changed { get; set; } = new();

    public bool IsOn { get => _isOn; set => Set(value, true); }

    /// <summary>The graphic that is visible while the toggle is on.</summary>
    public Graphic? Mark
    {
        get => _mark;
        set
        {
            _mark = value;
            ShowMark();
        }
    }

    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            if (_group == value)
                return;
            _group?.Remove(this);
            _group = value;
            if (IsActiveAndEnabled)
                _group?.Add(this);
        }
    }

    public void SetWithoutSignal(bool isOn) => Set(isOn, false);

    void Set(bool isOn, bool signals)
    {
        if (_isOn == isOn)
            return;
        if (!isOn && _group.IsAlive() && IsActiveAndEnabled && !_group.MaySwitchOff(this))
            return;
        _isOn = isOn;
        if (isOn && _group.IsAlive() && IsActiveAndEnabled)
            _group.SwitchOthersOff(this);
        ShowMark();
        if (signals)
            Changed.Invoke(isOn);
    }

    void ShowMark()
    {
        if (_mark.IsAlive())
            _mark.Enabled = _isOn;
        if (_offMark.IsAlive())
            _offMark.Enabled = !_isOn;
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        _group?.Add(this);
        ShowMark();
    }

    protected internal override void OnDisable()
    {
        _group?.Remove(this);
        base.OnDisable();
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (e.Button == PointerButton.Left)
            OnSubmit();
    }

    public virtual void OnSubmit()
    {
        if (IsActiveAndEnabled && IsInteractable)
            IsOn = !_isOn;
    }
}
