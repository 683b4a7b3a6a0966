namespace Binding;

/// <summary>The view of a <see cref="MultiClickListElementData"/>; each of its buttons calls one of the handlers.</summary>
public class MultiClickListElement : BaseListElement
{
    MultiClickListElementData? _data;

    protected override void OnInit() => _data = Data as MultiClickListElementData;

    public virtual void Button1ClickHandler() => _data?.Click1();

    public virtual void Button2ClickHandler() => _data?.Click2();

    public virtual void Button3ClickHandler() => _data?.Click3();

    public virtual void Button4ClickHandler() => _data?.Click4();

    public virtual void Button5ClickHandler() => _data?.Click5();
}
