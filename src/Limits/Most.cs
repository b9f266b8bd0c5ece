namespace Moxaris.Limits;

/// <summary>
/// How much people may send, as others' apps have to show it. The app's fields end there, and the services refuse what is beyond.
/// What nobody types is limited far above what the app makes.
/// </summary>
public static class Most
{
    /// <summary>Letters of a name: the first and the last one are typed into one field.</summary>
    public const int Username = 20, Name = 25, Bio = 150, Instagram = 30;

    /// <summary>Letters of what is said about a design.</summary>
    public const int DesignName = 50, DesignDescription = 300;

    /// <summary>Words by which a design is found.</summary>
    public const int DesignTags = 20;

    /// <summary>Designs that a look shows.</summary>
    public const int Worn = 20;

    /// <summary>Letters of ids and addresses.</summary>
    public const int Address = 1000;

    /// <summary>Letters of the document of an avatar, a design, a style or the like.</summary>
    public const int Document = 128 << 10;

    /// <summary>Letters of all documents that others read at once.</summary>
    public const int Page = 64 * Document;

    /// <summary>Bytes of a picture or a video.</summary>
    public const int File = 32 << 20;

    /// <summary>Pixels along the longer side, and in all.</summary>
    public const int PictureSide = 4096, PicturePixels = 2048 * 2048, VideoSide = 1280;

    /// <summary>Bytes and pixels of a picture that others see in lists, where many come at once.</summary>
    public const int ListedFile = 2 << 20, ListedPixels = 1280 * 1280;

    /// <summary>Pictures in a second of a video.</summary>
    public const int VideoRate = 60;
}
