/*
 * Tests how joint modifiers and body variations change a small body, without any built content.
 * Each test gets a fresh body from the constructor and drives it either through
 * MxSkelModifierService, which turns weights into joint transforms, or through
 * BodyVariationController, which adds the variation's DNA and the fitting of clothes. Joint
 * transforms are read only after Step, because weights reach the bones with the next frames. The
 * nested Refitting notes which garment is fitted to which variation and takes some frames over it,
 * so that changes can overlap.
 */
using System.Globalization;
using System.Numerics;
using Moxaris.Components.Avatars;
using static Moxaris.Components.Avatars.ControlledAttrType;

namespace Moxaris.App.Tests.Avatar;

public class FigureTests : AppTest
{
    private readonly BodyMoxari moxari;
    private readonly Refitting refitting = new();

    /// <summary>
    /// Passing a species loader of its own in the context is what lets the body be made without
    /// catalogues.
    /// </summary>
    public FigureTests() => moxari = Run(BodyMoxariFactory.CreateAsync("unified", null, context: new() { SpeciesLoader = new SmallBody() }))!;

    /// <summary>
    /// A positive weight goes from rest towards the upper limit, a negative one towards the lower.
    /// For a move, 0.5 of 0.05 gives 0.025 and -0.5 of the way to -0.02 gives -0.01. Weights beyond
    /// 1 are cut off, so 2 gives 1.2 and -3 gives 0.8. InverseScale takes the reciprocal of the
    /// limit.
    /// </summary>
    [Theory]
    [InlineData(Translate, -0.02f, 0.05f, 0.5f, 0.025f), InlineData(Translate, -0.02f, 0.05f, -0.5f, -0.01f)]
    [InlineData(Scale, 0.8f, 1.2f, 2, 1.2f), InlineData(Scale, 0.8f, 1.2f, -3, 0.8f), InlineData(Scale, 0.8f, 1.2f, 0, 1)]
    [InlineData(InverseScale, 0.8f, 1.2f, 1, 1 / 1.2f), InlineData(InverseScale, 0.8f, 1.2f, -1, 1 / 0.8f)]
    public void A_weight_leads_to_a_limit(ControlledAttrType type, float least, float most, float weight, float expected)
    {
        using var service = new MxSkelModifierService(moxari, Data(Modifier("a", "Arm", (type, TransformAxis.y, least, most))));
        service.SetModifierWeight("a", weight);
        Step(3);
        var arm = moxari.Root.Find("Arm")!;
        // The untouched axes must stay at rest, which is 0 for a position and 1 for a scale.
        var (changed, other) = type == Translate ? (arm.LocalPosition, 0) : (arm.LocalScale, 1);
        Assert.Equal(new(other, expected, other), changed);
    }

    [Fact]
    public void Modifiers_of_one_joint_add_up_and_multiply()
    {
        // Scales multiply: 1.1 on all axes times 0.9 on x gives 0.99, 1.1, 1.1. Moves add up to
        // 0.03 and turns to 45 degrees. The scale by 5 has the axis none and must change nothing.
        using var service = new MxSkelModifierService(moxari, Data(
            Modifier("a", "Arm", (Scale, TransformAxis.uniform, 1, 1.1f), (Translate, TransformAxis.x, 0, 0.01f), (Rotate, TransformAxis.z, 0, 30)),
            Modifier("b", "Arm", (Scale, TransformAxis.x, 1, 0.9f), (Translate, TransformAxis.x, 0, 0.02f),
                (Rotate, TransformAxis.z, 0, 15), (Scale, TransformAxis.none, 0, 5))));
        service.SetWeights([new("a", 1), new("b", 1)]);
        Step(2);
        var arm = moxari.Root.Find("Arm")!;
        Assert.Equal(0, Vector3.Distance(new(0.99f, 1.1f, 1.1f), arm.LocalScale), 5);
        Assert.Equal(0.03f, arm.LocalPosition.X, 5);
        Assert.Equal(45, arm.LocalEuler.Z, 3);
    }

    [Fact]
    public void Weights_survive_a_rebuild_and_the_body_is_as_before_without_the_service()
    {
        var service = new MxSkelModifierService(moxari, Data(Modifier("a", "Arm", (Scale, TransformAxis.x, 0.5f, 2))));
        service.SetModifierWeight("a", 1);
        Step();
        moxari.SetDna("tall", 1);
        // The rebuild may set up the skeleton anew, so the weight has to be applied again without
        // being set a second time.
        Run(moxari.RebuildAsync());
        Step(2);
        Assert.Equal((2, 1), (moxari.Root.Find("Arm")!.LocalScale.X, service.GetMxSkelValues()["a"]));
        service.Dispose();
        Step(2);
        Assert.Equal(Vector3.One, moxari.Root.Find("Arm")!.LocalScale);
        // The service must take its own node out of the skeleton along with its effect.
        Assert.Null(moxari.Root.Find("chaos_rig"));
    }

    [Fact]
    public void Names_that_mean_nothing_are_reported_and_the_others_count()
    {
        // Shares the name "a" with the enabled modifier for Arm, so a lookup by name has to pass
        // over it and leave Hand at scale 1.
        var off = Modifier("a", "Hand", (Scale, TransformAxis.x, 0, 9));
        off.Enabled = false;
        using var service = new MxSkelModifierService(moxari,
            Data(off, Modifier("a", "Arm", (Scale, TransformAxis.x, 1, 2)), Modifier("b", "Tail", (Scale, TransformAxis.x, 1, 2))));
        // Reported as soon as the service is made, before any weight is set.
        Assert.Contains("Warning [CHAOS MODE] Joint Tail not found", Reports);
        var updates = 0;
        service.Updated += () => updates++;
        // The unknown name comes first, to show that it does not stop the ones after it. The whole
        // batch raises Updated once, and the single unknown weight that follows does not raise it.
        service.SetWeights([new("c", 1), new("a", 1), new("b", 1)]);
        service.SetModifierWeight("c", 1);
        Step();
        Assert.Equal((1, 2, 1), (updates, moxari.Root.Find("Arm")!.LocalScale.X, moxari.Root.Find("Hand")!.LocalScale.X));
        // "b" stays listed although its joint was not found.
        Assert.Equal(["a", "b"], service.GetMxSkelModNames());
        Assert.Equal(["Error Trying to use a non-enabled or unsupported mxSkelMod: c", "Error MxSkelModifierController has no matching MxSkelMod c"],
            Reports.Where(report => report.StartsWith("Error", StringComparison.Ordinal)));
    }

    [Fact]
    public void One_variation_shows_and_everything_worn_fits_it()
    {
        var body = new BodyVariationController(moxari, refitting, UnifiedBodyVariation.All, null);
        var updates = 0;
        body.Updated += () => updates++;
        // Set before InitializeAsync, which takes the current variation from the DNA and does not
        // count it as an update.
        moxari.SetDna("female", 1);
        Run(body.InitializeAsync());
        Assert.Equal(("female", 0), (body.CurrentVariation, updates));
        Run(moxari.AddOutfitAssetAsync(SmallBody.Wearable("shirt", "shirt")));
        // Neither an unknown variation nor the current one leads to any fitting or update, as the
        // calls and the count below show.
        Run(body.SetBodyVariationAsync("dragon"));
        Run(body.SetBodyVariationAsync("female"));
        // The trousers are put on while the body changes.
        Run(Task.WhenAll(moxari.AddOutfitAssetAsync(SmallBody.Wearable("trousers", "legs")), body.SetBodyVariationAsync("male")));
        // The shirt is fitted to female when it is put on. The trousers arrive during the change,
        // get female as well, and then both are fitted to male.
        Assert.Equal(["shirt female", "trousers female", "shirt male", "trousers male"], refitting.Calls);
        Assert.Equal(("male", 1), (body.CurrentVariation, updates));
        // Male DNA is at 1, female DNA back at 0.5, the neutral value, and of the fitting shapes
        // just the male one shows.
        Assert.Equal((1, 0.5f, 1, 0), Shown());
        Assert.True(moxari.IsBlendShapeBaked("fit male"));
        // This preset carries no weights and the controller was made without modifier data; the
        // variation stays as it is.
        Run(body.SetPresetAsync(new() { StartingBodyVariation = "female" }));
        Assert.Equal("male", body.CurrentVariation);

        body.Dispose();
        // Disposing brings the DNA and the fitting shapes back to neutral. The count after the hat
        // shows that the controller no longer listens for new clothes.
        Assert.Equal((0.5f, 0.5f, 0, 0), Shown());
        Run(moxari.AddOutfitAssetAsync(SmallBody.Wearable("hat", "hat")));
        Assert.Equal(4, refitting.Calls.Count);

        (float, float, float, float) Shown() =>
            (moxari.GetDna("male"), moxari.GetDna("female"), moxari.GetBlendShape("fit male"), moxari.GetBlendShape("fit female"));
    }

    [Fact]
    public void The_latest_preset_wins_however_long_clothes_take_to_fit()
    {
        var body = new BodyVariationController(moxari, refitting, UnifiedBodyVariation.All,
            Data(Modifier("a", "Arm", (Scale, TransformAxis.x, 0, 2)), Modifier("b", "Arm", (Scale, TransformAxis.x, 0, 2))));
        // Female with a shirt on, so that the change to male below has something to fit and takes
        // several frames.
        Run(body.SetBodyVariationAsync("female"));
        Run(moxari.AddOutfitAssetAsync(SmallBody.Wearable("shirt", "shirt")));
        var last = new MxSkelModifierPreset { StartingBodyVariation = "male", MxSkelModValues = [new("b", 0.25f), new("a", 0.75f)] };
        // The second preset starts while the first is still waiting for the shirt, and the first
        // must not write its -1 over the result when it resumes.
        Run(Task.WhenAll(body.SetPresetAsync(new() { StartingBodyVariation = "male", MxSkelModValues = [new("a", -1)] }), body.SetPresetAsync(last)));
        Assert.True(body.GetCurrentBodyAsPreset().EqualsVisually(last));
        // The next float above 0.75 is already enough to make the presets differ.
        body.SetModifierWeight("a", MathF.BitIncrement(0.75f));
        Assert.False(body.GetCurrentBodyAsPreset().EqualsVisually(last));

        // Who leaves in the middle of it takes nothing along.
        var change = body.SetPresetAsync(new() { StartingBodyVariation = "female", MxSkelModValues = [new("a", 1)] });
        // Body and controller go while the fitting is under way. The change must still come to an
        // end, without an error in the reports.
        moxari.Dispose();
        body.Dispose();
        Run(change);
        Assert.DoesNotContain(Reports, report => report.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void A_report_can_be_read_back()
    {
        // German writes a decimal comma, so the expected "-0.5" shows that the report does not
        // follow the current culture.
        CultureInfo.CurrentCulture = new("de-DE");
        using var body = new BodyVariationController(moxari, refitting, UnifiedBodyVariation.All, Data(Modifier("ArmLength", "Arm"), Modifier("Waist", "Arm")));
        body.SetModifierWeight("ArmLength", -0.5f);
        // What a slider has when it was put back to the middle by hand.
        body.SetModifierWeight("Waist", -5.9604645E-08f);
        var report = ChaosModeReport.CreateReport(body);
        Assert.StartsWith("Chaos Mode report--\nArmLength: -0.5\n", report);
        // The second text has no heading and a space in the name, and still has to lead to
        // ArmLength.
        var parsed = ChaosModeReport.ParsePresetsFromReport([report, "Arm Length: 1"]);
        // The tiny value is written with an exponent and must come back exactly, neither rounded
        // to 0 nor cut at the E.
        Assert.Equal([new("ArmLength", -0.5f), new("Waist", -5.9604645E-08f)], parsed[0].ParsedWeights);
        Assert.Equal([new("ArmLength", 1)], parsed[1].ParsedWeights);
    }

    private static MxSkelModifierData Data(params MxSkelModifier[] modifiers) => new() { MxSkelMods = modifiers };

    /// <summary>
    /// Makes a modifier with a single joint, on which each tuple becomes one controlled attribute.
    /// Without tuples the joint has none, which is enough for tests that look only at names and
    /// weights.
    /// </summary>
    private static MxSkelModifier Modifier(string name, string joint,
        params (ControlledAttrType Type, TransformAxis Axis, float Least, float Most)[] attributes) =>
        new()
        {
            Name = name,
            Joints = [new(joint,
                [.. attributes.Select(attribute => new ControlledAttr(attribute.Type, attribute.Axis, new(attribute.Least, attribute.Most)))])],
        };

    private sealed class Refitting : IRefittingService
    {
        public List<string> Calls { get; } = [];

        public Task LoadAllVectorsAsync() => Task.CompletedTask;

        public string GetBodyVariationBlendShapeName(string? bodyVariation) => "fit " + bodyVariation;

        /// <summary>
        /// The call is noted before the wait, so Calls has the order in which fittings start. The
        /// three frames leave room for another change to come in between.
        /// </summary>
        public async Task AddBodyVariationBlendShapeAsync(OutfitAsset? asset, string? bodyVariation)
        {
            Calls.Add($"{asset!.Id} {bodyVariation}");
            for (var i = 0; i < 3; i++) await Waits.NextFrame();
        }

        public Task WaitUntilReadyAsync() => Task.CompletedTask;
    }
}
