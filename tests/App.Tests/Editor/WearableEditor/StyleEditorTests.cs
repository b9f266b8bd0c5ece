using Moxaris.App.Tests.CustomWearables;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearable.View;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Color = Moxaris.Engine.Maths.Color;
using Pattern = Moxaris.CustomWearables.Model.Pattern;

namespace Moxaris.App.Tests.Editor.WearableEditor;

public sealed class StyleEditorTests : AppTest
{
    private static readonly string?[] patterns = [null, "dots", "stripes", "custom-pattern_1", "custom-pattern_2"];

    private readonly TestLibraries libraries = new();
    private readonly ShownStyle view = new();
    private readonly SlowPatterns own = new();
    private readonly StyleEditorPresenter editor;
    private readonly StyleTemplate template;

    public StyleEditorTests()
    {
        libraries.Load(["cotton", "knit", "denim"], ["dots", "stripes"]);
        Run(libraries.RefreshAsync());
        editor = new(new TemplateService(null!, libraries)) { CustomPatternEditor = own };
        template = new() { MaterialIds = libraries.MaterialIds, PatternTemplate = TemplateService.PatternsOf(libraries) };
    }

    [Fact]
    public void However_quickly_somebody_chooses_the_panel_shows_what_is_on_the_cloth()
    {
        var random = new Random(27);
        editor.InitializeEditor(new Style { SurfaceTextureId = "cotton" }, template, view);
        var edited = editor.Export();
        editor.Edited += () => editor.Export(ref edited!);
        for (var i = 0; i < 2000; i++)
        {
            switch (random.Next(8))
            {
                case 0: view.ChooseMaterial(random.GetItems(new[] { "cotton", "knit", "denim" }, 1)[0]); break;
                case 1 or 2 or 3: view.ChoosePattern(random.GetItems(patterns, 1)[0]); break;
                case 4: view.ChooseColor(new(random.Next(4) / 3f, 0, 0)); break;
                case 5: view.Undo(); break;
                case 6: view.Redo(); break;
                case 7 when random.Next(10) == 0:
                    edited = new() { Color = Color.White, SurfaceTextureId = "knit" };
                    editor.InitializeEditor(edited, template, view);
                    editor.Export(ref edited!);
                    break;
            }
            Step(random.Next(20));
            if (i % 20 > 0) continue;
            Step(150);
            var style = editor.Export()!;
            Assert.Equal((style.SurfaceTextureId, style.Pattern!.TextureId ?? "", style.Color), (view.Material, view.Pattern ?? "", view.Color));
            Assert.True(style.IsEquivalentTo(edited));
        }
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_colour_can_be_undone_before_it_has_come_to_rest()
    {
        editor.InitializeEditor(new Style { Color = Color.White, SurfaceTextureId = "knit" }, template, view);
        view.ChooseColor(Color.Black);
        view.Undo();
        Assert.Equal(Color.White, editor.Export()!.Color);
        view.Redo();
        Step(60);
        Assert.Equal(Color.Black, editor.Export()!.Color);
        // Codes have less digits than colours.
        view.ChooseColor(new(0.001f, 0, 0));
        Assert.Equal(Color.Black, editor.Export()!.Color);
    }

    [Fact]
    public void A_kept_style_is_not_replaced_by_a_pattern_that_was_chosen_before()
    {
        editor.InitializeEditor(new Style { SurfaceTextureId = "cotton" }, template, view);
        view.ChoosePattern("custom-pattern_1");
        editor.Import(new() { SurfaceTextureId = "denim", Pattern = new() { TextureId = "dots" } });
        Step(150);
        Assert.Equal(("denim", "dots", "dots"), (view.Material, view.Pattern, editor.Export()!.Pattern!.TextureId));
    }

    private sealed class ShownStyle : IStyleEditorView
    {
        public event Action<string?>? MaterialIdClicked;

        public event Action<string?>? PatternIdClicked;

        public event Action<Color>? BaseColorUpdated;

        public event Action? UndoClicked;

        public event Action? RedoClicked;

        public string? Material { get; private set; }

        public string? Pattern { get; private set; }

        public Color Color { get; private set; }

        public IPatternEditorView PatternEditorView => null!;

        public void ChooseMaterial(string id) => MaterialIdClicked?.Invoke(id);

        public void ChoosePattern(string? id) => PatternIdClicked?.Invoke(id);

        public void ChooseColor(Color color) => BaseColorUpdated?.Invoke(color);

        public void Undo() => UndoClicked?.Invoke();

        public void Redo() => RedoClicked?.Invoke();

        public void SetAvailableMaterials(ICategorizedItems<string> materials) { }

        public void SetAvailablePatterns(ICategorizedItems<string> patterns, PatternCache adjusted) { }

        public void SetSelectedMaterialId(string? materialId, bool doFocus) => Material = materialId;

        public void SetSelectedPatternId(string? patternId, bool doFocus) => Pattern = patternId;

        public void SetSelectedBaseColor(Color color) => Color = color;

        public void OnSetUndoAllowed(bool allowed) { }

        public void OnSetRedoAllowed(bool allowed) { }
    }

    /// <summary>The user's own patterns, which take up to two seconds to come.</summary>
    private sealed class SlowPatterns : ICustomPatternPresenter, ICustomPatternService
    {
        private readonly Random random = new(7);

        public event Action? Edited { add { } remove { } }

        public event Action? OnCustomPatternEditorOpen { add { } remove { } }

        public event Action? OnCustomPatternEditorClose { add { } remove { } }

        public event Action<Pattern?>? OnCustomPatternApplied { add { } remove { } }

        public IStyleEditorPresenter? StyleEditorPresenter { get; set; }

        public ICustomPatternService CustomPatternService => this;

        public void Withdraw() { }

        public Task<Ref<Texture>> LoadDeletedPatternTextureAsync(string customPatternId) => Task.FromResult(default(Ref<Texture>));

        public async Task<bool> DoesCustomPatternExistAsync(string? patternId)
        {
            await Waits.Seconds(random.Next(10) * 0.1f);
            return true;
        }

        public async Task<Pattern?> LoadCustomPatternAsync(string customPatternId)
        {
            await Waits.Seconds(random.Next(10) * 0.1f);
            return random.Next(10) == 0 ? null : new() { Scale = 7 };
        }

        public void ShowCustomPatternEditor(string patternId) { }

        public void SetView(ICustomPatternEditorView view) { }

        public void InitializeEditor(PatternTemplate? template, ICustomPatternEditorView? view) { }

        public void InitializeEditor(Pattern? model, PatternTemplate? template, ICustomPatternEditorView? view) { }

        public void Import(Pattern? model) { }

        public Pattern? Export() => null;

        public void Export(ref Pattern? destination) { }

        public void Dispose() { }

        public Task InitializeAsync() => Task.CompletedTask;

        public Task<string?> DoesCustomPatternFromOtherUser(string patternId) => Task.FromResult<string?>(null);

        public Task<int> GetCustomPatternsCountAsync() => Task.FromResult(2);

        public Task<List<string>> GetAllCustomPatternIdsAsync() => Task.FromResult<List<string>>([]);

        public Task<Ref<Texture>> LoadCustomPatternTextureAsync(string customPatternId) =>
            Task.FromResult(CreateRef.FromEngineObject(new Texture(1, 1, customPatternId)));

        public Task<Ref<Texture>> LoadCustomPatternTextureAsync(string userId, string customPatternId) => Task.FromResult(default(Ref<Texture>));

        public Task<string?> CreateOrUpdateCustomPatternAsync(Texture newPattern, Pattern? pattern, string? customPatternId) => Task.FromResult<string?>(null);

        public Task<bool> DeletePatternAsync(string customPatternId) => Task.FromResult(false);

        public Task DeleteAllPatternsAsync() => Task.CompletedTask;
    }
}
