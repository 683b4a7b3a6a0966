using Engine;

namespace Game.Ui;

/// <summary>A button that explains something: it opens an info popup with its content, and takes the content back afterwards.</summary>
public sealed class InfoButton : Behaviour
{
    [Authored] LocalizedString _description;
    [Authored] SceneObject? _content;
    [Authored] bool _flipped;
    SceneObject? _instance;
    Button _button = null!;
    int _popups;

    protected override void OnWake() => Setup(_content, _description);

    /// <param name="content">A template; without one the button does nothing.</param>
    public void Setup(SceneObject? content, LocalizedString description)
    {
        if (_instance.IsAlive())
        {
            _instance.SetActive(false);
            _instance.Destroy();
        }
        _description = description;
        _popups = 0;
        _button = SceneObject.GetOrAdd<Button>();
        _button.Clicked.RemoveAll();
        if (content == null)
            return;
        _instance = content.Copy(Transform, active: false);
        _button.Clicked.Add(Explain);
    }

    void Explain()
    {
        var number = ++_popups;
        var content = _instance!;
        var side = _flipped ? PopupOrientation.Below : PopupOrientation.Above;
        UIGenericInfoPopupContext.Show(PopupRequest.CreateInfo(ScreenPoints.Of(Transform), side, _description.Get(),
            (RectTransform)content.Transform, () => TakeBack(content, number)));
    }

    void TakeBack(SceneObject content, int number)
    {
        if (number != _popups)
            return;   // a later popup shows the content already
        if (!this.IsAlive() || !content.IsAlive())
            return;
        content.Transform.SetParent(Transform, keepWorldPlace: false);
        content.SetActive(false);
    }
}
