using System.Diagnostics;
using System.Runtime.CompilerServices;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Engine.Files;

namespace Moxaris.App.Tests;

public sealed record Note(string Id, int Number, string Text)
{
    public static Note Make(int number) => new("note", number, new string((char)('a' + number % 26), 100_000));
}

/// <summary>This program as a second process that writes its stores without a pause, until somebody ends it.</summary>
public static class StoreWriter
{
    private const string Folder = "MOXARIS_TEST_WRITES_TO";

    /// <summary>Gives the process once it has begun to write.</summary>
    public static Process Start(string folder)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, Environment = { [Folder] = folder },
        };
        var process = Process.Start(start)!;
        Assert.Equal("writing", process.StandardOutput.ReadLine());
        return process;
    }

    [ModuleInitializer]
    internal static void Run()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder) return;
        Folders.Data = folder;
        // It ends with the tests, however they end.
        new Thread(() =>
        {
            Console.In.ReadToEnd();
            Process.GetCurrentProcess().Kill();
        }) { IsBackground = true }.Start();
        var notes = new LocalDiskDataRepository<Note>("notes", note => note.Id);
        var states = new MoxarisAppStateManager();
        for (var number = 0; ; number++)
        {
            notes.UpdateAsync(Note.Make(number));
            states.SetPermanentState("text", Note.Make(number).Text);
            if (number == 0) Console.WriteLine("writing");
        }
    }
}
