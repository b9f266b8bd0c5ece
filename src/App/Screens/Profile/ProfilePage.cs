using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI.Widgets;
using static Moxaris.Api.Graph.ConsumerTypes;
using Tag = Moxaris.UI.Tag;

namespace Moxaris.Screens;

/// <summary>
/// What one's own profile and those of others have in common: who it is, and two tabs with what they made. The header
/// scrolls with the grid of the moment; then the name stands in the top row.
/// </summary>
public sealed class ProfilePage : Component
{
    private const int MostTags = 3, TagGap = 4, TagWidth = 120;
    private const float PictureSize = 96;

    [Authored] public RectTransform Header = null!;
    [Authored] public Image Picture = null!;
    [Authored] public Node PictureButton = null!;
    [Authored] public Text NameText = null!, UsernameText = null!, FixedUsernameText = null!, BioText = null!, ThriftedCountText = null!;
    [Authored] public StandIn Failure = null!, OutfitsZeroState = null!, DesignsZeroState = null!;
    [Authored] public MoxarisButton InstagramButton = null!;
    [Authored] public Node TagsContainer = null!, LoadingMark = null!;
    [Authored] public ProfileTabGroup TabGroup = null!;
    [Authored] public UserProfileOutfitGridLayout Looks = null!;
    [Authored] public UserProfileDesignsGridLayout Designs = null!;

    private Tag[] tags = [];
    private ProfileTabGroup.ProfileTabType page;
    private int headerHeight;
    private (ProfileTabGroup.ProfileTabType Tab, int Count, float BelowHeader)? kept;
    private Ref<Sprite> face;
    private Ref<Sprite>[] tagIcons = [];

    // Known, and said where the looks or designs would be.
    private bool lacksLooks, lacksDesigns;
    private bool isLoading;

    /// <summary>Somebody wants to see who is best at that kind of tag.</summary>
    public event Action<string>? TagClicked;

    public FittingRoom FittingRoom { get; private set; } = null!;

    /// <summary>Whom the page shows, also to whoever comes back to it.</summary>
    public UserInfo? Person { get; private set; }

    /// <summary>All of it was there once, and stays in sight when it can't be had anew.</summary>
    public bool IsWhole { get; set; }

    /// <summary>Empty for those who named none.</summary>
    public string InstagramUser
    {
        get;
        set => (field, InstagramButton.Node.IsActive) = (value, value.Length > 0);
    } = "";

    /// <summary>
    /// Which tab people have chosen, and how far down they are there. Given back before the page is filled anew, it leads there again.
    /// </summary>
    public object? Place
    {
        get => kept ?? (page, Count, Content.AnchoredPosition.Y - headerHeight);
        set
        {
            var place = ((ProfileTabGroup.ProfileTabType Tab, int, float)?)value;
            TabGroup.SelectTab(place?.Tab ?? ProfileTabGroup.ProfileTabType.Outfits);
            if (place == null) ScrollTo(0);
            kept = place;
        }
    }

    private bool IsDesigns => page == ProfileTabGroup.ProfileTabType.Designs;

    private RectTransform Content => IsDesigns ? Designs.Content : Looks.Content;

    private int Count => IsDesigns ? Designs.Items.Count : Looks.Items.Count;

    /// <param name="top">Fills the row above everything.</param>
    /// <param name="buttons">Adds what one can do, below the words about the user.</param>
    /// <param name="newLook">What leads on from where there are no looks.</param>
    public static ProfilePage Make(Node root, Action<Area> top, Action<Area> buttons, bool isOwn)
    {
        var colors = StyleSheet.Light;
        var screen = new Area(root, colors);
        screen.Box("Background", colors.Background).Rect.Fill();
        var body = screen.Free("Body");
        body.Rect.Fill(0, StyleSheet.TopInset + StyleSheet.Touch, 0, 0);
        var looks = UserProfileOutfitGridLayout.Make<UserProfileOutfitGridLayout>(body, "Looks");
        var designs = UserProfileDesignsGridLayout.Make<UserProfileDesignsGridLayout>(body, "Designs");
        var header = new Area(looks.Content.Node, colors).Column("Header", 12,
            new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Gap, 12));
        header.Rect.HangFromTop(0, 0);
        header.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        header.Node.Add<LayoutElement>(set => set.IsIgnored = true);

        var who = header.Row("Who", 16).Sized(-1, PictureSize);
        var face = who.Portrait("Picture", PictureSize);
        var names = who.Column("Names", 2, alignment: ChildAlignment.MiddleLeft).Stretched();
        var (name, username) = (names.Label("Name", "", StyleSheet.Title), names.Label("Username", "", StyleSheet.Body, colors.SecondText));
        (name.MaxLines, username.MaxLines) = (1, 1);
        var instagram = names.TextButton("Instagram", "Instagram");
        instagram.Node.GetBelow<Text>(includeInactive: true)!.Align = HorizontalAlign.Left;
        var bio = header.Label("Bio", "", StyleSheet.Body);
        bio.MaxLines = 4;
        var chips = header.Row("Tags", TagGap).Sized(-1, StyleSheet.Touch);
        buttons(header);
        var thrifted = header.Label("Thrifted", "", StyleSheet.Small, colors.SecondText);
        thrifted.IsRich = true;
        var tabs = ProfileTabGroup.Make(header, "Tabs");
        var spinner = header.Row("Loading", 0, alignment: ChildAlignment.MiddleCenter).Sized(-1, 120);
        spinner.Spinner("Spinner");
        var failure = header.Nothing("Failure", "account_circle", "");
        var noLooks = isOwn ? header.Nothing("NoLooks", "photo_camera", "You haven't published an outfit yet.", ("NewLook", "Make one"))
            : header.Nothing("NoLooks", "photo_camera", "No outfits yet.");
        var noDesigns = isOwn ? header.Nothing("NoDesigns", "styler", "You haven't designed anything yet.", ("NewDesign", "Design clothes"))
            : header.Nothing("NoDesigns", "styler", "No designs yet.");

        var bar = screen.Row("Top", 0, new(StyleSheet.Margin - 10, StyleSheet.Margin - 10, 0, 0));
        bar.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch);
        top(bar);
        var pinned = screen.Label("PinnedName", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        pinned.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch, beside: 110);
        pinned.MaxLines = 1;

        var made = root.Add<ProfilePage>(set =>
        {
            set.Header = header.Rect;
            set.Picture = face;
            set.PictureButton = face.Node.Parent!;
            set.Looks = looks;
            set.Designs = designs;
            set.TabGroup = tabs;
            set.NameText = name;
            set.UsernameText = username;
            set.FixedUsernameText = pinned;
            set.BioText = bio;
            set.ThriftedCountText = thrifted;
            (set.InstagramButton, set.TagsContainer, set.LoadingMark) = (instagram, chips.Node, spinner.Node);
            (set.Failure, set.OutfitsZeroState, set.DesignsZeroState) = (failure, noLooks, noDesigns);
        });
        for (var i = 0; i < MostTags; i++)
            chips.TagChip("Tag" + i, set => (set.DisplayOnly, set.AutoFit) = (true, false)).SetWidth(TagWidth);
        return made;
    }

    /// <summary>Whoever comes back finds the page as it was, until there is news. Of anybody else, nothing is left.</summary>
    /// <returns>False when the page begins anew.</returns>
    public bool Show(UserInfo user)
    {
        var isBack = Person is { } shown && (user.HasUserId ? user.UserId == shown.UserId : user == shown);
        if (!isBack)
        {
            Clear();
            SetName("", user.Username ?? "");
        }
        else if (kept?.Count <= Count) kept = null;
        Person = user;
        return isBack;
    }

    /// <summary>Nothing of anybody is left.</summary>
    public void Clear()
    {
        (Person, IsWhole) = (null, false);
        SetName("", "");
        SetBio("");
        SetPicture(default);
        ShowTags([]);
        InstagramUser = "";
        foreach (var part in (Node[])[ThriftedCountText.Node, Failure.Node]) part.IsActive = false;
        Looks.Show([]);
        Designs.Show([]);
        Designs.Selected = null;
        TabGroup.ForgetCounts();
        ShowZeroStates(hasLooks: true, hasDesigns: true);
    }

    /// <summary>To be called once that tab has its first things.</summary>
    public async Task GoToKeptPlace(ProfileTabGroup.ProfileTabType filled)
    {
        if (kept is not { } place || place.Tab != filled) return;
        kept = null;
        while (!IsDesigns && Looks.Items.Count < place.Count)
            if (!await Looks.LoadMore()) return;
        if (page == filled) ScrollTo(MathF.Max(0, headerHeight + place.BelowHeader));
    }

    public void ShowOwn(UserProfile own) =>
        // Without a first name there is none.
        ShowWords(own.firstname, string.IsNullOrEmpty(own.firstname) ? "" : own.lastname, own.prefUsername, own.bio, own.instagram);

    public void ShowWords(string? first, string? last, string? username, string? bio, string? instagram)
    {
        SetName($"{first} {last}".Trim(), username ?? Person?.Username ?? "");
        SetBio(bio ?? "");
        InstagramUser = instagram ?? "";
    }

    public void SetName(string name, string username)
    {
        (NameText.Content, NameText.Node.IsActive) = (name, name.Length > 0);
        UsernameText.Content = FixedUsernameText.Content = username.Length == 0 ? "" : "@" + username;
    }

    public void SetBio(string bio) => (BioText.Content, BioText.Node.IsActive) = (bio, bio.Length > 0);

    /// <param name="picture">The page's own from now on.</param>
    public void SetPicture(Ref<Sprite> picture)
    {
        (Picture.Sprite, Picture.Enabled) = (picture.Item, picture.IsAlive);
        face.Dispose();
        face = picture;
    }

    public void SetThriftedCount(int count)
    {
        ThriftedCountText.Node.IsActive = count > 0;
        ThriftedCountText.Content = $"Designs have been Thrifted <b>{count}</b> time{(count == 1 ? "" : "s")}";
    }

    public void SetLoading(bool isLoading)
    {
        this.isLoading = isLoading;
        ShowZeroStates();
    }

    public void SetFailed(bool hasFailed) => Failure.Say(hasFailed ? "This can't be loaded right now." : "", hasFailed);

    public void ShowGone()
    {
        var username = Person?.Username ?? "";
        Clear();
        SetName("", username);
        TabGroup.Node.IsActive = false;
        Failure.Say("This profile is no longer available.", hasFailed: false);
    }

    /// <param name="shown">The icons are the page's own from now on.</param>
    public void ShowTags(IReadOnlyList<(TagData Data, Ref<Sprite> Icon)> shown)
    {
        TagsContainer.IsActive = shown.Count > 0;
        for (var i = 0; i < tags.Length; i++)
        {
            tags[i].Node.IsActive = i < shown.Count;
            if (i >= shown.Count) continue;
            var (data, icon) = shown[i];
            tags[i].TagType = data.Type ?? "";
            tags[i].SetIconTexture(icon.Item);
            tags[i].SetTitle(data.DisplayName ?? "");
            if (data.Colors is [var from, var to, ..] && Color.TryParseHex(from, out var first) && Color.TryParseHex(to, out var second))
                tags[i].SetProgressColors(first, second);
        }
        foreach (var icon in tagIcons) icon.Dispose();
        tagIcons = [.. shown.Select(tag => tag.Icon)];
    }

    /// <summary>Says so where there is nothing, once that is known. Above pictures no spinner stands: they would jump when it goes.</summary>
    public void ShowZeroStates(bool? hasLooks = null, bool? hasDesigns = null)
    {
        (lacksLooks, lacksDesigns) = (!hasLooks ?? lacksLooks, !hasDesigns ?? lacksDesigns);
        (OutfitsZeroState.Node.IsActive, DesignsZeroState.Node.IsActive) = (!IsDesigns && lacksLooks, IsDesigns && lacksDesigns);
        LoadingMark.IsActive = isLoading && Count == 0 && !(IsDesigns ? lacksDesigns : lacksLooks);
    }

    protected override void OnCreated()
    {
        tags = [.. TagsContainer.GetAllBelow<Tag>(includeInactive: true)];
        foreach (var tag in tags) tag.TagClicked += _ => TagClicked?.Invoke(tag.TagType);
        FittingRoom = new(Designs);
        TabGroup.Initialize(SelectPage);
        TabGroup.SelectTab(ProfileTabGroup.ProfileTabType.Outfits);
    }

    protected override void OnDestroyed()
    {
        foreach (var picture in (Ref<Sprite>[])[face, .. tagIcons]) picture.Dispose();
    }

    protected override void OnLateUpdate()
    {
        // With rows that have just come, it would lie over the pictures for a frame, or far above them.
        Layout.UpdateAll();
        var (height, down) = ((int)MathF.Ceiling(Header.Size.Y), Content.AnchoredPosition.Y);
        Looks.SetLayoutTopPadding(height);
        Designs.SetLayoutTopPadding(height);
        // Words that come late move nothing away that somebody looks at.
        if (height != headerHeight) ScrollTo(down > 0 ? MathF.Max(0, down + height - headerHeight) : down);
        headerHeight = height;
        FixedUsernameText.Node.IsActive = Content.AnchoredPosition.Y > PictureSize / 2;
    }

    private void ScrollTo(float down)
    {
        if (IsDesigns) Designs.ScrollTo(down);
        else Looks.ScrollTo(down);
    }

    private void SelectPage(ProfileTabGroup.ProfileTabType wanted)
    {
        if (page == wanted || wanted == ProfileTabGroup.ProfileTabType.None) return;
        (page, kept) = (wanted, null);
        (Looks.Node.IsActive, Designs.Node.IsActive) = (!IsDesigns, IsDesigns);
        // Each page begins at its top, as the header does.
        ScrollTo(0);
        Header.Node.SetParent(Content.Node, keepWorldPlacement: false);
        ShowZeroStates();
        if (!IsDesigns) FittingRoom.Leave();
        else if (Designs.Items.Count > 0) FittingRoom.Enter();
    }
}
