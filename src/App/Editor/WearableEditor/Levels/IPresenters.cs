using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.View;

namespace Moxaris.CustomWearables.Presenter;

/// <summary>The root, which makes all other levels and decides what is shown.</summary>
public interface IUgcwEditorPresenter : IWearableModelEditorPresenter<Wearable, WearableTemplate, IUgcwEditorView>
{
    UgcwEditorState State { get; }

    IWearableEditorPresenter WearableEditor { get; }

    ISplitEditorPresenter SplitEditor { get; }

    IRegionEditorPresenter RegionEditor { get; }

    IStyleEditorPresenter StyleEditor { get; }

    IPatternEditorPresenter PatternEditor { get; }

    ICustomPatternPresenter CustomPatternEditor { get; }

    event Action<UgcwEditorState>? StateChanged;

    /// <summary>The garment belongs into that part of the screen now.</summary>
    event Action<RectTransform>? ViewportUpdated;

    /// <summary>With the shape that the region is on.</summary>
    event Action<string, Region>? ElementRegionClicked;

    event Action? SaveClicked;

    event Action? QuitClicked;
}

/// <summary>The pieces of a garment.</summary>
public interface IWearableEditorPresenter : IWearableModelEditorPresenter<Wearable, WearableTemplate, IWearableEditorView>
{
    /// <summary>Edits the current piece. Null while nobody does.</summary>
    ISplitEditorPresenter? SplitEditor { get; set; }

    /// <summary>The design's own piece, not a copy.</summary>
    Split? CurrentSplit { get; }

    /// <summary>The user went on to another piece.</summary>
    event Action<Split>? SplitSelected;

    /// <summary>After the last piece comes the first.</summary>
    void SelectNextSplit();

    void SelectPreviousSplit();
}

/// <summary>The shape of a piece, and its regions.</summary>
public interface ISplitEditorPresenter : IWearableModelEditorPresenter<Split, SplitTemplate, ISplitEditorView>
{
    /// <summary>Edits the current region. Null while regions can't be changed.</summary>
    IRegionEditorPresenter? RegionEditor { get; set; }

    /// <summary>There is only one shape, so no list of them is shown.</summary>
    bool IsEditingBasic { get; set; }

    string? CurrentSelectedElementId { get; }

    event Action<string>? ElementIdSelected;

    event Action<Region>? RegionSelected;

    /// <summary>A tap on the shape that is chosen already.</summary>
    event Action<string>? SelectedElementIdClicked;
}

/// <summary>The style of a region, which can be kept, and taken from those that were.</summary>
public interface IRegionEditorPresenter : IWearableModelEditorPresenter<Region, RegionTemplate, IRegionEditorView>
{
    IStyleEditorPresenter? StyleEditor { get; set; }

    IStylesLibraryPresenter? StylesLibrary { get; set; }

    event Action? StylesLibraryOpened;

    event Action? StylesLibraryClosed;

    /// <summary>Whoever leaves the region, or saves, waits for the pattern that was chosen last.</summary>
    /// <returns>False when it can't be had now, which the user is told. The next time nobody waits for it.</returns>
    Task<bool> GetLastPickAsync();
}

/// <summary>The styles that the user kept.</summary>
public interface IStylesLibraryPresenter : IDisposable
{
    event Action? Discarded;

    event Action<Style?>? Confirmed;

    /// <summary>Null when there is none.</summary>
    event Action<Style?>? Selected;

    void Initialize(IStylesLibraryView view, IDataRepository<Style> styleDataSource);

    void RefreshStyles();

    /// <summary>Null when the user discards. All who wait get the same answer.</summary>
    Task<Style?> WaitForUserConfirmationAsync();
}

/// <summary>Surface, colour and pattern.</summary>
public interface IStyleEditorPresenter : IWearableModelEditorPresenter<Style, StyleTemplate, IStyleEditorView>
{
    IPatternEditorPresenter? PatternEditor { get; set; }

    ICustomPatternPresenter? CustomPatternEditor { get; set; }

    /// <summary>Null before the first style.</summary>
    PatternTemplate? PatternTemplate { get; }

    /// <summary>Ends as soon as another style is edited, or none. What was asked for and comes later isn't wanted.</summary>
    CancellationToken Visit { get; }

    event Action<string?>? MaterialIdSelected;

    event Action<string?>? PatternIdSelected;

    event Action<Color>? BaseColorUpdated;

    event Action? PatternEditorOpened;

    event Action? PatternEditorClosed;

    /// <summary>Whether the pattern that was chosen last is on the cloth. Also true when nothing is awaited.</summary>
    Task<bool> Answered { get; }

    /// <summary>The user wants something else than a pattern that is still to come.</summary>
    /// <returns>Ends as soon as they choose anew, or leave the style.</returns>
    CancellationToken BeginChoice();

    /// <summary>Nothing is edited here until the next style.</summary>
    void Leave();
}

/// <summary>How a pattern of the app lies on the cloth.</summary>
public interface IPatternEditorPresenter : IWearableModelEditorPresenter<Pattern, PatternTemplate, IPatternEditorView>
{
    /// <summary>Null when the user discards. All who wait get the same answer.</summary>
    Task<Pattern?> WaitForUserConfirmationAsync();
}

/// <summary>A pattern made from a picture of the user's.</summary>
public interface ICustomPatternPresenter : IWearableModelEditorPresenter<Pattern, PatternTemplate, ICustomPatternEditorView>
{
    event Action? OnCustomPatternEditorOpen;

    event Action? OnCustomPatternEditorClose;

    /// <summary>What the style gets after a visit that <see cref="ShowCustomPatternEditor"/> began.</summary>
    event Action<Pattern?>? OnCustomPatternApplied;

    /// <summary>The style that has the pattern.</summary>
    IStyleEditorPresenter? StyleEditorPresenter { get; set; }

    ICustomPatternService CustomPatternService { get; }

    void SetView(ICustomPatternEditorView view);

    void ShowCustomPatternEditor(string patternId);

    /// <summary>The user is doing something else: it closes, and doesn't open for what was asked for before.</summary>
    void Withdraw();
}
