/*
 * Passes on two requests, to open the library of kept styles and to keep another style. The view
 * turns clicks into events, and the presenter raises events of the same names for its own
 * listeners once Initialize has given it a view. Dispose only lets go of the view, so Initialize
 * may follow it.
 */
namespace Moxaris.CustomWearables.View
{
    public interface ICustomStyleToolView
    {
        event Action? OnRequestOpenLibrary;

        event Action? OnRequestAddCustomStyle;
    }

    /// <summary>Two buttons: one leads to the kept styles, one keeps another.</summary>
    public sealed class CustomStyleToolView : Component, ICustomStyleToolView
    {
        [Authored] public Button customStyleLibraryAccess = null!, addStyleButton = null!;

        public event Action? OnRequestOpenLibrary;

        public event Action? OnRequestAddCustomStyle;

        protected override void OnCreated()
        {
            customStyleLibraryAccess.Clicked.Add(() => OnRequestOpenLibrary?.Invoke());
            addStyleButton.Clicked.Add(() => OnRequestAddCustomStyle?.Invoke());
        }
    }
}

namespace Moxaris.CustomWearables.Presenter
{
    public interface ICustomStyleToolPresenter : IDisposable
    {
        void Initialize(View.ICustomStyleToolView view);

        event Action? OnRequestOpenLibrary;

        event Action? OnRequestAddCustomStyle;
    }

    /// <summary>Hands on what the view is asked for.</summary>
    public sealed class CustomStyleToolPresenter : ICustomStyleToolPresenter
    {
        private View.ICustomStyleToolView? view;

        public event Action? OnRequestOpenLibrary;

        public event Action? OnRequestAddCustomStyle;

        public void Initialize(View.ICustomStyleToolView view)
        {
            // Lets go of the former view first. Otherwise that one would still be heard, and the
            // same view given twice would report each click twice.
            Dispose();
            this.view = view;
            view.OnRequestOpenLibrary += OpenLibrary;
            view.OnRequestAddCustomStyle += AddCustomStyle;
        }

        public void Dispose()
        {
            // Makes it harmless to call this before Initialize or repeatedly.
            if (view == null) return;
            view.OnRequestOpenLibrary -= OpenLibrary;
            view.OnRequestAddCustomStyle -= AddCustomStyle;
            view = null;
        }

        private void OpenLibrary() => OnRequestOpenLibrary?.Invoke();

        private void AddCustomStyle() => OnRequestAddCustomStyle?.Invoke();
    }
}
