/*
 * Builds walls that hang before the camera, a ground platform and a canvas on the stage, and lets
 * callers switch them on and off. Make creates them inactive: Wall gives each backdrop its mesh,
 * and Paint its small repeating texture. FillsView then fits the wall to the camera's view in
 * every late update. OnCreated registers the controller with the scene context.
 */
using System.Numerics;
using Moxaris.Apps;

namespace Moxaris.Stage;

/// <summary>Plain grounds that can be put behind whatever is on the stage. They lie before the camera, and so stay where they are.</summary>
public sealed class OutfitSceneController : Component
{
    /// <summary>From the camera, in metres.</summary>
    private const float Distance = 60;

    /// <summary>Of a pattern, in units of the screen.</summary>
    private const int Cell = 32;

    [Authored] public Canvas UIBackgroundCanvas { get; private set; } = null!;

    [Authored] public Node OutfitBackground { get; private set; } = null!;

    [Authored] public Node CheckeredBackground { get; private set; } = null!;

    [Authored] public Node GridBackground { get; private set; } = null!;

    [Authored] public Node DollsGridBackground { get; private set; } = null!;

    [Authored] public Node Ground { get; private set; } = null!;

    public Canvas UIBackgroundCanvasObject => UIBackgroundCanvas;

    /// <summary>
    /// Reads whether the node really shows, parents included, but sets only the node's own switch.
    /// After setting true it still reads false while a parent is inactive. The other switches work
    /// alike.
    /// </summary>
    public bool OutfitBackgroundEnabled { get => OutfitBackground.IsActiveInHierarchy; set => OutfitBackground.IsActive = value; }

    public bool CheckeredBackgroundEnabled { get => CheckeredBackground.IsActiveInHierarchy; set => CheckeredBackground.IsActive = value; }

    public bool GridBackgroundEnabled { get => GridBackground.IsActiveInHierarchy; set => GridBackground.IsActive = value; }

    public bool DollsGridBackgroundEnabled { get => DollsGridBackground.IsActiveInHierarchy; set => DollsGridBackground.IsActive = value; }

    public bool GroundEnabled { get => Ground.IsActiveInHierarchy; set => Ground.IsActive = value; }

    /// <summary>All of them off.</summary>
    internal static OutfitSceneController Make(Camera camera, Node stage)
    {
        var colors = StyleSheet.Light;
        var ground = new Node("Ground", stage, active: false);
        PlainStage.AddPlatform(ground, colors.Raised);
        var canvas = Canvas.Make("OutfitBackground", stage, sortingOrder: -2);
        canvas.Node.IsActive = false;
        return new Node("Backgrounds", camera.Node).Add<OutfitSceneController>(set =>
        {
            (set.UIBackgroundCanvas, set.Ground) = (canvas, ground);
            set.OutfitBackground = Backdrop("Plain", (_, _) => colors.Raised);
            // With cells of 32, (0, 0) and (40, 40) are Raised, because both comparisons agree
            // there; (40, 0) is Background.
            set.CheckeredBackground = Backdrop("Checkered", (x, y) => x < Cell == y < Cell ? colors.Raised : colors.Background);
            // Lines lie at 0 and 32 of 64 pixels, so their spacing stays even where the texture
            // repeats.
            set.GridBackground = Backdrop("Grid", (x, y) => x % Cell == 0 || y % Cell == 0 ? colors.Line : colors.Raised);
            set.DollsGridBackground = Backdrop("DollsGrid", (x, y) => x % Cell == 0 || y % Cell == 0 ? colors.Background : colors.Tint);

            Node Backdrop(string name, Func<int, int, Color> colorAt)
            {
                var backdrop = new Node(name, set.Node, active: false) { LocalPosition = new(0, 0, Distance) };
                backdrop.Add<MeshRenderer>(renderer =>
                {
                    renderer.SetMesh(Wall());
                    renderer.SharedMaterial = new(Shader.Get("Engine/Unlit")) { Name = name, MainTexture = Paint(name, colorAt) };
                });
                backdrop.Add<FillsView>(fills => fills.Camera = camera);
                return backdrop;
            }
        });
    }

    protected override void OnCreated() => MoxarisSceneContext.Context.RegisterOutfitSceneController(this);

    private static Texture Paint(string name, Func<int, int, Color> colorAt)
    {
        // Two cells each way, since a checkered pattern starts over only after two.
        const int Size = 2 * Cell;
        var pixels = new byte[Size * Size * 4];
        // Goes row by row, four bytes a pixel: pixel 70 is x 6, y 1 and starts at byte 280.
        for (var i = 0; i < Size * Size; i++) BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), colorAt(i % Size, i / Size).ToRgba32());
        return new(Size, Size, pixels, name) { HasMips = true, Filter = FilterMode.Trilinear };
    }

    /// <summary>
    /// One unit wide and high around its middle, so that the node's scale is the wall's size.
    /// </summary>
    private static Mesh Wall()
    {
        var mesh = new Mesh
        {
            Name = "Wall",
            Positions = [new(-0.5f, -0.5f, 0), new(-0.5f, 0.5f, 0), new(0.5f, 0.5f, 0), new(0.5f, -0.5f, 0)],
            Uv = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)],
            Submeshes = { new[] { 0, 1, 2, 0, 2, 3 } },
        };
        mesh.RecalculateNormals();
        mesh.Apply();
        return mesh;
    }

    /// <summary>Keeps a wall as large as the camera sees there, whatever lens it has.</summary>
    private sealed class FillsView : Component
    {
        /// <summary>
        /// The overhang that the texture was last fitted to.
        /// </summary>
        private float shown;

        [Authored] public Camera Camera { get; set; } = null!;

        protected override void OnLateUpdate()
        {
            var (size, wider) = (Camera.ViewSizeAt(Distance), Camera.Overhang);
            Node.LocalScale = new(size.X * wider, size.Y, 1);
            // The size is set every time, but the texture depends only on the overhang, so the
            // material is touched only when that changes.
            if (wider == shown) return;
            shown = wider;
            // One repeat covers 64 units of the screen: a width of 1280 would give 20 repeats.
            var cells = VirtualScreen.ReferenceResolution / (2 * Cell);
            // The offset keeps the pattern centred. With 20 repeats and an overhang of 1.2 there
            // are 24 across, from -2 to 22, so the middle stays at 10.
            Get<MeshRenderer>()!.SharedMaterial!.SetTextureTransform("_MainTex", cells * new Vector2(wider, 1), new(cells.X * (1 - wider) / 2, 0));
        }
    }
}
