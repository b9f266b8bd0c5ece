/*
 * Writes short videos with `VideoWriter`, reads their facts back with `ffprobe` and plays them
 * with `VideoPlayer`. `Write` makes a video of 64 x 96 pixels from one two-coloured picture, and
 * the tests check frames, times, colours and messages. Writing and playing go on while `Until`
 * waits for them. The tests need `ffmpeg` and `ffprobe` to be installed.
 */
using System.Diagnostics;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests.Files;
using Moxaris.Engine.Video;

namespace Moxaris.Engine.Tests.Video;

public class VideoTests : FilesTest
{
    private static readonly Color top = Color.FromBytes(230, 60, 40), bottom = Color.FromBytes(40, 90, 220);

    [Fact]
    public void Two_seconds_are_sixty_frames_that_play_in_their_colours()
    {
        var path = Write(frames: 60, frameRate: 30);
        Assert.Equal(Folders.Data, Path.GetDirectoryName(path));
        Assert.Equal("h264|64|96|yuv420p|30/1|60", Probe(path));

        var player = new Node("Player").Add<VideoPlayer>();
        var (events, frames) = (new List<string>(), 0);
        player.Prepared += () => events.Add("prepared");
        player.FrameReady += () => frames++;
        player.Ended += () => events.Add($"ended at {player.Time:0.000}");
        player.Address = path;
        player.Play();
        Until(() => !player.IsPlaying);

        // The time at the end is that of the last picture, 59 / 30 = 1.967 s, and not the full two
        // seconds.
        Assert.Equal(["prepared", "ended at 1.967"], events);
        // `Write` commits only 54 pictures. The other six are filled in, and the player shows them
        // as frames too.
        Assert.Equal(60, frames);
        AssertNear(top, player.Texture!.GetPixel(32, 80));
        AssertNear(bottom, player.Texture.GetPixel(32, 16));
    }

    [Fact]
    public void A_paused_video_keeps_its_picture_and_goes_on_from_there()
    {
        var player = new Node("Player").Add<VideoPlayer>();
        (player.Address, player.IsLooping) = (Write(frames: 30, frameRate: 29.97f), true);
        player.Play();
        Until(() => player.Time > 0.5);
        player.Pause();
        var paused = player.Time;
        Step(30);
        Assert.Equal(paused, player.Time);
        Assert.True(player.Texture.IsAlive());

        var times = new List<double>();
        player.FrameReady += () => times.Add(player.Time);
        player.Play();
        // From the middle of a video of 30 frames, more than 40 further ones must pass its end, so
        // a frame at time 0 has to be among them.
        Until(() => times.Count > 40);
        // A frame lasts about 0.033 s, so the first one after the pause is at most the next, not
        // one from the start.
        Assert.InRange(times[0], paused, paused + 0.05);
        Assert.Contains(0, times);
        // A looping video doesn't end by itself.
        player.Node.DestroyImmediate();
    }

    [Fact]
    public void What_goes_wrong_is_said_in_words()
    {
        var player = new Node("Player").Add<VideoPlayer>();
        player.Address = Path.Combine(Folders.Data, "missing.mp4");
        player.Play();
        Until(() => !player.IsPlaying);
        Assert.Contains("No such file", Assert.Single(Log));

        // The name is static and holds for whatever runs later in this process, so it is put back
        // even when the assertion fails.
        Ffmpeg.Program = "ffmpeg-that-nobody-has";
        try
        {
            Assert.Contains("install", Assert.Throws<VideoException>(() => new VideoWriter(64, 96, 30)).Message);
        }
        finally
        {
            Ffmpeg.Program = "ffmpeg";
        }
    }

    /// <summary>Videos of strangers come as files of any content.</summary>
    [Fact]
    public void A_list_of_files_and_a_video_beyond_all_screens_are_not_played()
    {
        var (own, list) = (Write(frames: 2, frameRate: 30), Path.Combine(Folders.Data, "list.mp4"));
        // Text that names another video, under the name of a video. The file it points to can be
        // played, so an error shows that the list wasn't followed.
        File.WriteAllText(list, $"ffconcat version 1.0\nfile {Path.GetFileName(own)}\n");
        using var writer = new VideoWriter(4096, 2048, 30);
        writer.Commit(new Texture(4096, 2048), 0);
        var huge = writer.FinishWriting();
        Until(() => huge.IsCompleted);
        foreach (var (path, reason) in new[] { (list, "Invalid data"), (huge.Result, "max pixel") })
        {
            var player = new Node("Player").Add<VideoPlayer>();
            player.Address = path;
            player.Play();
            Until(() => !player.IsPlaying);
            // The log grows with each player, so only its last entry belongs to this one.
            Assert.Contains(reason, Log[^1]);
            Assert.Null(player.Texture);
        }
    }

    [Fact]
    public void A_part_of_a_video_is_as_large_as_the_whole()
    {
        var part = Path.Combine(Folders.Data, "part.mp4");
        // The part begins 0.1 of the height below the top and is 0.4 high, so it ends at the
        // middle, where the colours meet. It is then brought back to 64 x 96.
        var saved = new VideoPart(Size: 0.4f, Above: 0.1f).Save(Write(frames: 10, frameRate: 30), part);
        Until(() => saved.IsCompleted);
        Assert.Equal("h264|64|96|yuv420p|30/1|10", Probe(part));
        var player = new Node("Player").Add<VideoPlayer>();
        player.Address = part;
        player.Play();
        Until(() => !player.IsPlaying);
        // The lower half isn't in it.
        AssertNear(top, player.Texture!.GetPixel(32, 2));
    }

    [Fact]
    public void A_recording_that_is_given_up_leaves_no_file()
    {
        // The writer is disposed without `FinishWriting`, which is what gives the recording up.
        using (var writer = new VideoWriter(64, 96, 30)) writer.Commit(Picture(), 0);
        Assert.Empty(Directory.GetFiles(Folders.Data));
    }

    private static string Write(int frames, float frameRate)
    {
        using var writer = new VideoWriter(64, 96, frameRate);
        var picture = Picture();
        for (var i = 0; i < frames; i++)
        {
            // Every tenth picture is left out: the one before it stands there too.
            if (i % 10 == 5) continue;
            // The time is in nanoseconds: picture 1 at 30 frames a second stands at 33,333,333.
            // The division is done in `double`, as a `float` would be too coarse for such numbers.
            var committed = writer.Commit(picture, (long)(i / (double)frameRate * 1e9));
            Until(() => committed.IsCompleted);
        }
        // Comes after the last commit. The task's result is the path of the finished file.
        var finished = writer.FinishWriting();
        Until(() => finished.IsCompleted);
        return finished.Result;
    }

    private static Texture Picture()
    {
        var picture = new Texture(64, 96);
        // Row 0 is the lowest, so rows 0 to 47 get `bottom` and rows 48 to 95 get `top`.
        for (var i = 0; i < 64 * 96; i++) picture.SetPixel(i % 64, i / 64, i / 64 < 48 ? bottom : top);
        return picture;
    }

    private static string Probe(string path)
    {
        // `-count_frames` decodes the stream and counts what is really in it. The values come
        // without their names, parted by `|`, in the order of `ffprobe` and not of this list.
        using var probe = Process.Start(new ProcessStartInfo("ffprobe",
            ["-v", "error", "-count_frames", "-show_entries", "stream=codec_name,width,height,pix_fmt,r_frame_rate,nb_read_frames",
                "-of", "compact=p=0:nk=1", path])
        { RedirectStandardOutput = true })!;
        return probe.StandardOutput.ReadToEnd().Trim();
    }

    private static void AssertNear(Color expected, Color actual)
    {
        // Lossy compression and the conversion to YUV shift colours a little; 0.03 is about 7
        // steps of 255.
        Assert.Equal(expected.R, actual.R, 0.03f);
        Assert.Equal(expected.G, actual.G, 0.03f);
        Assert.Equal(expected.B, actual.B, 0.03f);
    }
}
