/*
 * Turns each line of a script into an action. Do offers the line to the entries of Commands in
 * their order and stops at the first whose TryDo returns true, so a narrow form has to stand above
 * a wide one: below "data FOLDER...", "data fresh" would name a folder called fresh. Actions that
 * take time run the frames themselves, through Until, Play or Step, and return afterwards, so the
 * next line finds their effect. What can't be done ends in a DriveException, which stops the
 * script.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Content;
using Moxaris.Core;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Device;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.UI;

namespace Moxaris.Desktop.Drive;

public sealed partial class Driver
{
    /// <summary>What a script can say. The first line that fits counts.</summary>
    private Command[] Commands =>
    [
        new("data fresh", _ => app.UseFreshData()),
        new("data FOLDER...", given => app.UseData(given[0])),
        new("gallery SCENE", given => app.OpenGallery(GalleryScene.Find(given[0]) ?? throw new DriveException($"The gallery has no scene \"{given[0]}\"."))),

        new("wait SCREEN", given => WaitFor(given[0])),
        new("see NAME...", given => See(given[0])),
        new("gone NAME...", given => Until(() => ScreenReader.Find(given[0]) == null, () => $"\"{given[0]}\" is still there.")),
        new("step TIME", given => Step(Number(given[0]))),
        new("within TIME COMMAND...", given => DoWithin(Number(given[0]), given[1])),
        new("supplies", _ => Until(() => ServiceManager.Need<DesignSupplies>().IsComplete, () => "Something is still missing.")),

        new("open SCREEN", given => Open(given[0])),
        new("tap NAME...", given => Tap(given[0])),
        new("hold NAME... TIME", given => Play(PointerScript.Hold(Pressable(given[0]), Number(given[1])))),
        new("drag PLACE PLACE TIME", given => Play(PointerScript.Drag(Place(given[0]), Place(given[1]), Number(given[2])))),
        new("scroll NAME... NOTCHES", given => Play(PointerScript.Scroll(Pressable(given[0]), (int)Number(given[1])))),
        new("key KEY", given => PressKey(given[0])),
        new("type TEXT...", given => Type(given[0])),
        new("code", _ => Type(LastCode())),
        new("photo FILE...", given => PhotoGallery.Current = new ChosenPhoto(Path.Combine(ContentTree.Assets, given[0]))),
        new("persist", _ => isPersistent = true),

        new("wander COUNT SEED", given => Wander((int)Number(given[0]), (int)Number(given[1]))),
        new("roam COUNT SEED", given => Roam((int)Number(given[0]), (int)Number(given[1]))),
        new("fingers", _ => CheckSizes()),
        new("keys", _ => CheckKeys()),

        new("services off", _ => app.Services.Connect(services => new NoNetwork(services))),
        new("services silent", _ => app.Services.Connect(services => new SilentNetwork(services))),
        new("services silent HOST", given => app.Services.Connect(services => new SilentNetwork(services, given[0]))),
        new("services slow TIME", given => app.Services.Connect(services => new SlowNetwork(services, TimeSpan.FromSeconds(Number(given[0]))))),
        new("services held", _ => app.Services.Connect(services => new HeldNetwork(services, letGo.Task))),
        new("services on", _ => ConnectServices()),
        new("request each FAULTS...", given => app.Services.Spoil(Faults(given[0]), null)),
        new("request NUMBER FAULTS...", given => app.Services.Spoil(Faults(given[1]), (int)Number(given[0]))),
        new("gate NAME on", given => app.Services.SetGate(given[0], true)),
        new("gate NAME off", given => app.Services.SetGate(given[0], false)),
        new("posts COUNT", given => app.Services.AddPosts((int)Number(given[0]))),
        new("buy NAME...", given => Buy(given[0])),
        new("push WORDS...", given => Send("push", ["title", "text", "ab_uri"], given[0])),
        new("message WORDS...", given => Send("message", ["title", "text"], given[0])),
        new("link LINK...", given => Send("attribution", ["link"], given[0])),
        new("revoke", _ => SignOutElsewhere()),
        new("delete account", _ => Play(MoxarisAppManager.DeleteAccount())),

        new("state NAME NUMBER", given => Keep(given[0], uint.Parse(given[1], CultureInfo.InvariantCulture))),
        new("restart", _ => app.Restart()),
        new("close", _ => Close()),
        new("window WIDTH HEIGHT", given => Resize((int)Number(given[0]), (int)Number(given[1]))),

        new("shot FILE...", given => Shoot(given[0])),
        new("tree", _ => WriteTree(null)),
        new("tree NAME...", given => WriteTree(Seen(given[0]))),
        new("handles", _ => WriteHandles()),
        new("slowest", _ => WriteSlowest()),
        new("pace", _ => isPaced = true),
        new("took", _ => WriteTime()),
    ];

    /// <summary>
    /// The name alone isn't enough, as a change may still be running when it fits. A scene of the
    /// gallery never counts as changing, so there only its name decides.
    /// </summary>
    private void WaitFor(string screen) =>
        Until(() => app.CurrentScreen == screen && !app.IsChangingScreens, () => $"The screen is still \"{app.CurrentScreen}\".");

    /// <summary>
    /// Until reads the patience anew in each wait, so every wait of the command gets the whole
    /// time: "within 5 open X" may wait 5 seconds for the screens to rest and 5 more for X. What
    /// runs through Play has no such limit.
    /// </summary>
    private void DoWithin(float seconds, string command)
    {
        patience = seconds;
        Do(command, output);
        patience = Patience;
    }

    /// <summary>
    /// The change is started but not simply played to its end: a question about unsaved work would
    /// hold it up, and only a later line of the script can answer that.
    /// </summary>
    private void Open(string screen)
    {
        Until(() => !app.IsChangingScreens, () => "The screens still change.");
        // One about what is unsaved has to be answered first.
        var (questions, opened) = (Questions(), ServiceManager.Need<IScreenService>().TransitionTo(screen));
        // Questions that were open before are left out by Except, so only a new one ends the wait
        // early.
        Until(() => opened.IsCompleted || Questions().Except(questions).Any(), () => $"{screen} doesn't come.");
        Step(0.05f);
    }

    /// <summary>
    /// Something like "12,40" is pressed at once, whatever lies there. A name goes through
    /// Pressable, which waits until the thing stands still and can be pressed.
    /// </summary>
    private void Tap(string what)
    {
        if (IsPlace(what)) Play(PointerScript.Tap(Place(what)));
        else
        {
            Play(PointerScript.Tap(Pressable(what)));
            // PressOn presses this again when "persist" is on and a later wait drags on. A tap on
            // a bare place leaves the last name standing.
            pressed = what;
        }
    }

    /// <summary>
    /// The text is only queued here; the 0.05 seconds, about three frames, give the app time to
    /// take it in before the next command.
    /// </summary>
    private static void Type(string text)
    {
        InputQueue.Type(text);
        Step(0.05f);
    }

    /// <summary>
    /// Measures twice: what is too small at first gets half a second to settle, and only what is
    /// still too small then fails.
    /// </summary>
    private static void CheckSizes()
    {
        // A bar that comes in covers what is below it for a moment.
        if (TouchAreas.TooSmall().Any()) Step(SettlingTime);
        if (TouchAreas.TooSmall().ToArray() is { Length: > 0 } small) throw new DriveException($"Too small to touch: {string.Join(", ", small)}");
    }

    private static void CheckKeys()
    {
        if (KeyReach.Unreachable() is { Length: > 0 } hidden) throw new DriveException($"No key leads to {string.Join(", ", hidden)}");
    }

    /// <summary>
    /// The plain connection comes first, so that new requests no longer run into the held network
    /// when the waiting ones are let go.
    /// </summary>
    private void ConnectServices()
    {
        app.Services.Connect();
        letGo.SetResult();
        // A completion source can be completed only once, so the next "services held" needs a new
        // one. Its option keeps waiting requests from going on inside SetResult, on the thread of
        // the frames.
        letGo = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }

    private static Fault[] Faults(string names) =>
        [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => Enum.Parse<Fault>(name, ignoreCase: true))];

    /// <summary>
    /// Play runs frames until the id is there and throws if getting it failed, so Result neither
    /// blocks nor hides an error. Blocking here would stop the frames that the task may need to
    /// finish.
    /// </summary>
    private void Buy(string name)
    {
        var buyer = ServiceManager.Need<IAccountService>().GetUserId();
        Play(buyer);
        app.Services.Buy(buyer.Result, name);
    }

    /// <summary>
    /// Goes past the AccountService to its client and signs out with the app's own access token.
    /// The AuthClient has to exist by then.
    /// </summary>
    private static void SignOutElsewhere()
    {
        var signIn = ServiceManager.Need<AccountService>().AuthClient!;
        Play(signIn.Idp.GlobalSignOut(new() { AccessToken = signIn.AccessToken }));
    }

    /// <summary>
    /// For "tree NAME..." the root comes from Seen, which looks once and doesn't wait, so a thing
    /// that is still to come needs a "see" before it.
    /// </summary>
    private void WriteTree(Node? root)
    {
        foreach (var element in ScreenReader.Tree(root)) output.WriteLine(element);
    }

    /// <summary>
    /// Sorted by name, so that the output of two moments can be compared line by line.
    /// </summary>
    private void WriteHandles()
    {
        foreach (var (type, count) in LiveHandles.ByType.OrderBy(entry => entry.Key.Name, StringComparer.Ordinal)) output.WriteLine($"{count} {type.Name}");
    }

    /// <summary>
    /// StepOnce takes the time before it sleeps, so pauses between frames don't count. Setting it
    /// to zero lets the next "slowest" cover only the frames after this one.
    /// </summary>
    private void WriteSlowest()
    {
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"The slowest frame took {slowest:F1} ms."));
        slowest = 0;
    }

    /// <summary>
    /// This is real time, not that of the app: "step 10" plays about 600 frames of 1/60 second, and
    /// takes less than 10 seconds here when they run faster than that.
    /// </summary>
    private void WriteTime()
    {
        output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"It took {Stopwatch.GetElapsedTime(asked).TotalSeconds:F2} s."));
        asked = Stopwatch.GetTimestamp();
    }

    /// <param name="form">Words in capitals stand for what is given to it: one word each, or several where dots follow.</param>
    private sealed partial class Command(string form, Action<string[]> act)
    {
        /// <summary>
        /// "hold NAME... TIME" becomes "^hold +(.+) +(\S+)$", so "hold Big Button 2" gives "Big
        /// Button" and "2": the dots take as much as they can, but leave the last word to TIME.
        /// Both ends are fixed, which keeps "services silent" from taking a line that also names a
        /// host.
        /// </summary>
        private readonly Regex line = new($"^{Given().Replace(form, given => given.Value.EndsWith('.') ? "(.+)" : @"(\S+)").Replace(" ", " +")}$");

        /// <returns>False when the line says something else.</returns>
        public bool TryDo(string text)
        {
            var match = line.Match(text);
            // Group 0 is the whole line; without it, given[0] is what stands for the first word in
            // capitals.
            if (match.Success) act([.. match.Groups.Values.Skip(1).Select(group => group.Value)]);
            return match.Success;
        }

        /// <summary>
        /// Any run of capitals counts as a placeholder, so the fixed words of a form have to be in
        /// small letters.
        /// </summary>
        [GeneratedRegex(@"[A-Z]+(\.\.\.)?")]
        private static partial Regex Given();
    }
}
