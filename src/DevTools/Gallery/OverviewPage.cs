using Binding;

namespace DevTools.Gallery;

/// <summary>Gallery: a card for every page.</summary>
public sealed class OverviewPage : BaseBindingBehaviourTarget
{
    sealed class Card : BaseListElementData
    {
        readonly StringProperty _title = new();
        readonly StringProperty _icon = new();
        readonly IntProperty _kind = new();

        public Card() { }

        public Card(GalleryFrame.Page page)
        {
            _title.Value = page.Title;
            _icon.Value = page.Icon;
            _kind.Value = (int)page.Kind;
        }
    }

    readonly ListProperty<Card> _pages = new();

    protected override void OnWake()
    {
        _pages.Fill(GalleryFrame.Pages.Count, static i => new Card(GalleryFrame.Pages[i]));
        _pages.OnClick += card => GalleryFrame.Show(_pages.IndexOf((Card)card!));
    }
}
