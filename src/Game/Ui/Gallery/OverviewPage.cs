using Binding;
using Engine;

namespace Game.Ui;

/// <summary>Gallery: a card for every page.</summary>
public sealed class OverviewPage : BaseBindingBehaviourTarget
{
    sealed class Card : BaseListElementData
    {
        readonly StringProperty _title = new();
        readonly StringProperty _icon = new();
        readonly IntProperty _kind = new();

        public Card() { }

        public Card(Gallery.Page page) => (_title.Value, _icon.Value, _kind.Value) = (page.Title, page.Icon, (int)page.Kind);
    }

    readonly ListProperty<Card> _pages = new();

    protected override void OnWake()
    {
        _pages.Fill(Gallery.Pages.Count, static i => new Card(Gallery.Pages[i]));
        _pages.OnClick += card => Gallery.Show(_pages.IndexOf((Card)card!));
    }
}
