/*
 * Saves designs over a network that can fail and counts what then lies in the closet. Faults wraps
 * the app's HTTP handler and spoils one chosen storing request, either before or after the server
 * has carried it out. The tests begin or open a design with the helpers of DesignerTest, press the
 * create button, and compare closet, outfit and document with what was there before. Http.Handler
 * is shared with the running app, so a wrapper stays in force until another handler is put in its
 * place.
 */
using System.Net;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Thrifting;
using Moxaris.WardrobeAssets;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.App.Tests.Editor;

/// <summary>Nothing that she designs is lost or doubled.</summary>
public sealed class DesignSavingTests : DesignerTest
{
    [Fact]
    public void What_is_saved_is_worn_lies_in_the_closet_once_and_can_be_taken_off_again()
    {
        // Loaded before the design exists, so that a list the wheel keeps from now on has to take
        // up the new piece later.
        var wheel = ServiceManager.Need<WardrobeAssetManager>();
        Run(wheel.LoadWardrobeAsync());
        Begin("shirt-0001");
        Assert.Equal("Areas", Editor.Place);
        Recolor();
        // The gaps between the ten presses grow from 0 to 9 steps, so that presses fall at
        // different moments of one save. The single new id below shows that they made one garment.
        for (var i = 0; i < 10; i++)
        {
            Editor.Press(bar => bar._createButton);
            Step(i);
        }
        Until(() => Editor.Place == "Shirts");
        var made = Assert.Single(Closet().Except(FirstCloset));
        Assert.Contains(made, Outfit());
        // Whoever changes it from the wheel begins with what was saved last.
        Assert.Contains(made, Run(wheel.GetAllWardrobeAssets()).Select(piece => piece.AssetName));
        Editor.Press(bar => bar._undoButton);
        Until(() => Outfit().SequenceEqual(FirstOutfit));
        Editor.Press(bar => bar._redoButton);
        Until(() => Outfit().Contains(made));
        Assert.Equal([], Problems);
    }

    /// <param name="isOffered">Whether others may take the design that is edited. Null for something new.</param>
    [Theory]
    [InlineData(null, true, true)]
    [InlineData(null, false, true)]
    [InlineData(true, true, true)]
    [InlineData(true, true, false)]
    [InlineData(false, true, true)]
    [InlineData(false, true, false)]
    public void A_save_that_fails_anywhere_keeps_everything_and_the_next_one_works(bool? isOffered, bool isCarriedOut, bool isChangedInBetween)
    {
        var before = isOffered == null ? null : Edit(isOffered.Value);
        if (before == null) Begin("shirt-0001");
        Recolor();
        var network = new Faults(Http.Handler, isCarriedOut);
        Http.Handler = network;
        // Try n spoils the nth storing request, with the count begun anew. If a save stores three
        // times, tries 1, 2 and 3 fail and the fourth meets no spoilt request, closes the design
        // and ends the loop.
        for (network.Wanted = 1; ; network.Wanted++)
        {
            if (isChangedInBetween) Recolor();
            var document = JsonConvert.SerializeObject(Design.Wearable);
            network.Count = 0;
            Editor.Press(bar => bar._createButton);
            // UntilSaved is also content when the saving widget has not appeared yet, so the save
            // gets a few steps to show it.
            Step(3);
            UntilSaved();
            if (Design.Wearable == null) break;
            Assert.Equal(document, JsonConvert.SerializeObject(Design.Wearable));
        }
        // Had the first try gone through, no request would have been spoilt and the test would
        // have shown nothing.
        Assert.True(network.Wanted > 1);
        Until(() => Editor.Place == "Shirts");
        // A design that others can't take is stored under its own id. A new one, or one that is
        // offered, gets a new id.
        var made = isOffered == false ? before!.WearableId! : Assert.Single(Closet().Except(FirstCloset));
        Assert.Contains(made, Outfit());
        // Distinct is for the design that kept its id: it is in the first closet already and must
        // not be expected twice.
        Assert.Equal(FirstCloset.Append(made).Distinct().Order(), Closet());
        var wearables = ServiceManager.Need<IWearableService>();
        wearables.ClearCache();
        // What others may have taken has to stay as it was. The cache is emptied first, so that
        // the comparison is not made with a kept copy.
        if (isOffered == true) Assert.Equal(before!.WearableDefinition, Run(wearables.GetWearableByIdAsync(before.WearableId!))!.WearableDefinition);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void What_was_being_saved_when_the_program_ended_is_in_the_closet_once(int request)
    {
        Begin("shirt-0001");
        Recolor();
        var network = Http.Handler;
        var last = new Faults(network, isCarriedOut: true) { Wanted = request, IsLast = true };
        Http.Handler = last;
        Editor.Press(bar => bar._createButton);
        // Count rises before the request is passed on, and the answer is then held back until End
        // is set. The save is thus stuck in the middle when the app restarts over the plain
        // handler.
        Until(() => last.Count == request);
        Http.Handler = network;
        Restart();
        Assert.Single(Closet().Except(FirstCloset));
        // Read a second time, so that a first reading which itself added something would be
        // noticed.
        Assert.Single(Closet().Except(FirstCloset));
        // Whoever waits for an answer has long been gone, but here they would go on in the next test.
        last.End.SetResult();
        UntilSaved();
    }

    [Fact]
    public void Whoever_leaves_while_it_is_saved_has_it_once_or_not_at_all()
    {
        var random = new Random(26);
        // The default of 30 rounds gives 30 / 10 = 3, which is raised to 4 visits; ROUNDS=100
        // gives 10. Outfit and closet are read anew in each visit, as earlier visits may have
        // added to them.
        for (var visit = 0; visit < Math.Max(4, Rounds / 10); visit++)
        {
            var (worn, owned) = (Outfit(), Closet());
            Begin("shirt-0001");
            Recolor();
            Editor.Press(bar => bar._createButton);
            Step(random.Next(60));
            Run(Editor.Customizer.StopCustomization());
            Open();
            // The next one begins before the last one is stored.
            Begin("shirt-0001");
            UntilSaved();
            // The save of the design that was left may end only now. It must not close the one
            // begun since.
            Assert.NotNull(Design.Wearable);
            Run(Editor.Customizer.StopCustomization());
            Open();
            var made = Closet().Except(owned).ToArray();
            Assert.True(made.Length < 2);
            Assert.Empty(Outfit().Except(worn).Except(made));
        }
        Assert.Equal([], Problems);
    }

    [Fact]
    public void The_wheel_has_what_is_taken_into_the_closet_until_it_is_given_back()
    {
        var design = ThriftedItemData.From(Run(ServiceManager.Need<IWearableService>().GetWearableByIdAsync(FirstCloset[0]))!, null);
        // The piece is in the closet from the start, so the first round takes something that is
        // already there.
        foreach (var isWanted in (bool[])[true, false, true])
        {
            Assert.True(Run(Thrifts.Set(design, isWanted, null)));
            Assert.Equal(isWanted, Run(ServiceManager.Need<WardrobeAssetManager>().GetAllWardrobeAssets()).Any(piece => piece.AssetName == FirstCloset[0]));
        }
    }

    [Fact]
    public void A_design_that_is_saved_without_the_libraries_stays_the_same()
    {
        using var web = Interference.CutOff(request => request.RequestUri!.AbsolutePath.Contains("/library/", StringComparison.Ordinal));
        var wearables = ServiceManager.Need<IWearableService>();
        var user = Run(Account.GetUserId());
        // Others' designs can't be changed.
        foreach (var id in FirstCloset.Where(id => Run(wearables.GetWearableByIdAsync(id))!.CreatedBy == user))
        {
            var stored = Read();
            Assert.True(Run(Design.OpenAsync(id, stored)));
            Assert.Equal(id, Run(Design.SaveWearableAsync()));
            wearables.ClearCache();
            // A stored piece may list more regions than are written back: of five before and three
            // after, the first three are compared. Fewer before than after fails.
            foreach (var (before, after) in stored.Splits!.Zip(Read().Splits!))
                Assert.Equal(before.Regions!.Take(after.Regions!.Count).Select(Look), after.Regions.Select(Look));

            Document Read() => JsonConvert.DeserializeObject<Document>(Run(wearables.GetWearableByIdAsync(id))!.WearableDefinition)!;
        }
        // Shows that the saves above really did without the materials.
        Assert.False(ServiceManager.Need<IStyleAssetsService>().MaterialIds.IsLoaded);

        static (string, string?, string) Look(Region region) =>
            (region.Style!.Color.ToHex(), region.Style.SurfaceTextureId, region.Style.Pattern?.TextureId ?? "");
    }

    /// <summary>
    /// Opens the first design that she made herself and that is offered or not, as asked. The seed
    /// must hold one of each kind, or First throws.
    /// </summary>
    private Services.Model.Wearable Edit(bool isOffered)
    {
        var (user, owned) = (Run(Account.GetUserId()), Run(ServiceManager.Need<IWearableService>().GetAllOwnedWearablesAsync()));
        var design = owned.First(design => design.CreatedBy == user && design.Thriftable == isOffered);
        Assert.True(Run(Design.OpenAsync(design.WearableId!, JsonConvert.DeserializeObject<Document>(design.WearableDefinition)!)));
        Editor.Customizer.GoToEditItemNode();
        Until(() => Editor.Place == "Areas");
        Step(30);
        return design;
    }

    /// <summary>One of the requests that store something gets no answer.</summary>
    private sealed class Faults(HttpMessageHandler network, bool isCarriedOut) : DelegatingHandler(network)
    {
        /// <summary>Nobody can tell whether it was carried out.</summary>
        private bool isUnknown;

        public int Wanted { get; set; }

        /// <summary>
        /// Storing requests since the test last set this to 0. Reading requests are not counted.
        /// </summary>
        public int Count { get; set; }

        /// <summary>Nobody is there any more to get the answer.</summary>
        public bool IsLast { get; init; }

        public TaskCompletionSource End { get; } = new();

        /// <summary>
        /// Requests whose path names neither wearables nor the closet pass untouched. Without
        /// isCarriedOut a spoilt one gets 503 and never reaches the server; otherwise the server
        /// does its work and the caller gets 502 instead of the real answer.
        /// </summary>
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var isSpoilt = request.RequestUri!.AbsolutePath is var path && (path.Contains("wearable") || path.Contains("closet"))
                && (request.Method == HttpMethod.Get ? isUnknown : ++Count == Wanted);
            // After a spoilt storing request the next reading one is spoilt too, so the app can't
            // simply look whether it worked. That reading clears the mark, and the one after it
            // gets through.
            if (isSpoilt) isUnknown = request.Method != HttpMethod.Get;
            if (isSpoilt && !isCarriedOut) return new(HttpStatusCode.ServiceUnavailable);
            var response = await base.SendAsync(request, cancellationToken);
            if (isSpoilt && IsLast) await End.Task;
            return isSpoilt ? new(HttpStatusCode.BadGateway) : response;
        }
    }
}
