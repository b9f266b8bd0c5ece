/*
 * Loads the garment for a cell and shows its icon, or a placeholder until it is there. Bind
 * empties the cell and starts a load, and Unbind empties it again. ShowTemplate owns the loaded
 * handle and disposes the one before. A press during loading waits for the garment, and one after
 * a failed load tries again. Work that outlives its binding is recognised by the binding's
 * cancellation token.
 */
using Moxaris.Assets;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>A garment that one can design something on, loaded for its cell.</summary>
public abstract class TemplateView : ItemView<IResourceLocation>
{
    [Authored] public MoxarisButton button = null!;
    [Authored] public Image icon = null!;
    [Authored] public Node placeHolder = null!;

    /// <summary>
    /// The latest load. That it is completed doesn't mean that it succeeded; Template.IsAlive tells
    /// that.
    /// </summary>
    private Task loading = Task.CompletedTask;

    /// <summary>Given by whoever shows the garments.</summary>
    public SpriteCache? SpriteCache { get; set; }

    protected Ref<UgcTemplate> Template { get; private set; }

    public override void Bind(IResourceLocation item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        Node.Name = UgcTemplate.IdOf(item.PrimaryKey);
        ShowTemplate(default);
        (loading = LoadAsync(item)).Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        // Forgotten with the binding, so it has to be given again for the next garment, or its
        // icon stays empty.
        SpriteCache = null;
        ShowTemplate(default);
    }

    /// <summary>Only of a garment that is there.</summary>
    protected abstract void OnClicked(Ref<UgcTemplate> template);

    protected virtual void ShowTemplate(Ref<UgcTemplate> template)
    {
        // The cell holds one handle at a time, and the default one empties it. Overrides must call
        // this base method, or the old handle is not released.
        Template.Dispose();
        Template = template;
        icon.Sprite = SpriteCache?.GetSprite(template.Item?.Icon);
        (icon.Node.IsActive, placeHolder.IsActive) = (template.IsAlive, !template.IsAlive);
    }

    protected override void OnCreated() => button.Clicked.Add(() =>
    {
        if (Template.IsAlive) OnClicked(Template);
        else if (loading.IsCompleted) TryAgain();
        else ClickOnceLoadedAsync().Forget();
    });

    private void TryAgain()
    {
        // The notice may call this late, when another press has started a load already; that one
        // is then awaited instead of starting a second.
        if (loading.IsCompleted) loading = LoadAsync(Item!);
        ClickOnceLoadedAsync().Forget();
    }

    private async Task ClickOnceLoadedAsync()
    {
        // Taken before the wait. If the cell gets another garment meanwhile, the press was meant
        // for the old one and is dropped.
        var binding = GetBindingCancellationToken();
        await loading;
        if (binding.IsCancellationRequested) return;
        if (Template.IsAlive) OnClicked(Template);
        else PassingNotice.ShowError("This can't be loaded right now.", TryAgain, () => !binding.IsCancellationRequested);
    }

    private async Task LoadAsync(IResourceLocation location)
    {
        var binding = GetBindingCancellationToken();
        var loaded = await ServiceManager.Need<IAssetsService>(this).LoadAssetAsync<UgcTemplate>(location);
        // The cell has moved on and won't take this handle, so it is released here.
        if (binding.IsCancellationRequested) loaded.Dispose();
        else if (loaded.IsAlive) ShowTemplate(loaded);
        else CrashReporter.LogError($"[{nameof(UgcTemplateView)}] Could not load UgcTemplate from location {location.PrimaryKey}");
    }
}
