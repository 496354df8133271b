/*
 * Covers Lua code that the server pushes to running clients: when it is accepted, what it may do
 * and how it is kept. Says and Signed make signed codes, Set gathers them under a version, Push
 * sends them through the server, and Heard returns what they logged and the version reported back.
 * Accepted sets are kept in the preferences and run again after a restart, so some tests edit
 * these directly.
 */
using System.Security.Cryptography;
using Orvanta.Common.proto;
using Ostrel.Client.App;

namespace Ostrel.Client.Tests.App;

public sealed class HotFixTests : IDisposable
{
    /// <summary>
    /// One key pair for the class: UseKey puts the public half into the settings, Signed uses the
    /// private one.
    /// </summary>
    private static readonly RSA s_publisher = RSA.Create();

    private readonly PlayedGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Pushed_code_runs_at_once_takes_the_place_of_its_id_and_runs_again_after_a_restart()
    {
        LogIn();
        Push(3, Says(1, "a"), Says(2, "b"), Says(3, "c"));
        Assert.Equal(("abc", 3), Heard());
        Push(4, Says(2, "B"), Says(5, "e"));
        Assert.Equal(("Be", 4), Heard());

        _game.Restart();
        LogIn();
        // The new code 2 has gone behind 3 instead of into the old one's position, hence a, c, B,
        // e; a restart with login runs the kept codes twice.
        Assert.Equal(("acBe" + "acBe", 4), Heard());

        // Codes kept under another protocol version must not run, and the server is told version
        // 0.
        _game.Engine.Preferences.Set("HotfixProtocolVersionKey", "121");
        _game.Restart();
        LogIn();
        Assert.Equal(("", 0), Heard());
    }

    [Fact]
    public void Code_reads_the_game_and_answers_its_topics_once_however_often_it_ran()
    {
        LogIn();
        LuaPatchCode code = Signed(1, "game.on('ChangeTide', function() game.log('say ' .. game.scene() .. game.item('gold')) end)");
        Push(1, code);
        // The code runs a second time and registers again, but one posted topic must still give
        // one line.
        Push(2, code);
        NotificationCenter.DefaultCenter.PostNotification("ChangeTide");
        Assert.Equal(($"MainScene{UserData.Instance.GetItem("gold")}", 2), Heard());
    }

    [Fact]
    public void Code_reaches_nothing_outside_and_what_fails_or_never_ends_does_not_stop_the_rest()
    {
        _game.Logged.Expect("excute hot fix lua failed");
        string[] attacks =
        [
            "io.open('x', 'w')",
            "os.exit()",
            "require('io')",
            "load('return 1')()",
            "debug.sethook()",
            "luanet.import_type('System.IO.File')",
            "setmetatable({}, {})",
            "game.show('no/such/widget', true)",
            "this is no code",
            "\x1bLua",
            "while true do end",
            "while true do pcall(function() while true do end end) end",
            "local function f() return 1 + f() end f()",
            "local s = ('x'):rep(1 << 28)",
            "local t = {} for i = 1, 200 do t[i] = ('x'):rep(1 << 20) .. game.scene() end",
        ];
        LogIn();
        // Each text ends by saying "escaped", so one that got through would be heard. Code 99
        // comes last and shows that the failures before it, endless loops included, do not stop
        // the set.
        Push(1, [.. attacks.Select((attack, id) => Signed(id, attack + " game.log('say escaped')")), Says(99, "alive")]);
        Assert.Equal(attacks.Length, _game.Logged.Lines.Count(line => line.StartsWith("excute hot fix lua failed!")));
        Assert.Equal(("alive", 1), Heard());
    }

    [Fact]
    public void Nothing_runs_without_a_key_a_fitting_signature_or_a_login()
    {
        _game.Logged.Expect("not signed with");
        LuaPatchCode good = Says(1, "good");
        // Calls the game's own login, not the helper below, which would set the key at once.
        _game.LogIn();
        Push(1, good);
        UseKey();
        // One misfit refuses the whole set, so even the good code stays silent. The signature
        // covers the id too: copied to code 2, it no longer fits.
        Push(
            2,
            good,
            new LuaPatchCode
            {
                CodeId = 2,
                LuaCode = good.LuaCode,
                Signature = good.Signature,
            }
        );
        Push(
            3,
            new LuaPatchCode
            {
                CodeId = 1,
                LuaCode = "game.log('say forged')",
                Signature = good.Signature,
            }
        );
        Push(4, new LuaPatchCode { CodeId = 1, LuaCode = good.LuaCode });
        OnlineManager.CloseConnection();
        LuaPatchManager.Instance.UpdateLocalLuaCodes(Set(5, good));
        Assert.Equal(("", 0), Heard());

        _game.Engine.Preferences.Set("HotfixProtocolVersionKey", GameConstants.ProtocolVersion);
        // Kept codes are checked again when loaded: this unsigned one, written straight into the
        // preferences, must stay silent.
        _game.Engine.Preferences.Set(
            "HotfixCodeContentKey",
            Util.ByteToHexStr(Set(6, new LuaPatchCode { LuaCode = good.LuaCode }).ToBytes())
        );
        LuaPatchManager.Instance.LoadLocalLuaCodes();
        Assert.Equal("", Heard().Said);
    }

    [Fact]
    public void Code_that_took_the_program_down_rests_until_the_server_sends_more()
    {
        LogIn();
        string preferences = Path.Combine(Folders.Data, "preferences.json"),
            whileItRan = "";
        // Copies the preferences as they stand on disk while the code runs. Put back below, they
        // look as if the program had died at that moment, so whatever makes the code rest must be
        // on disk before it runs.
        using (Log.RedirectTo((_, line) => whileItRan = line == "say a" ? File.ReadAllText(preferences) : whileItRan))
            LuaPatchManager.Instance.UpdateLocalLuaCodes(Set(7, Says(1, "a")));

        File.WriteAllText(preferences, whileItRan);
        _game.Restart();
        LogIn();
        Assert.Equal(("", 7), Heard());
        Push(8, Says(1, "mended"));
        LuaPatchManager.Instance.LoadLocalLuaCodes();
        Assert.Equal(("mended" + "mended", 8), Heard());
    }

    private static void UseKey() =>
        GameSettings.Current = GameSettings.Current with { CodeKey = s_publisher.ExportSubjectPublicKeyInfoPem() };

    private static LuaPatchCode Says(int id, string word) => Signed(id, $"game.log('say {word}')");

    private static LuaPatchCode Signed(int id, string text)
    {
        var code = new LuaPatchCode { CodeId = id, LuaCode = text };
        code.Signature = Signatures.Make(LuaPatchManager.SignedBytes(code), s_publisher.ExportRSAPrivateKeyPem());
        return code;
    }

    private static LuaPatchCodes Set(int version, params LuaPatchCode[] codes)
    {
        var set = new LuaPatchCodes { Version = version };
        set.Codes.AddRange(codes);
        return set;
    }

    private void LogIn()
    {
        UseKey();
        _game.LogIn();
    }

    private void Push(int version, params LuaPatchCode[] codes)
    {
        _game.World.Online.PushAll("System.NotifyUpdateLuaPatchCodes", Set(version, codes));
        // A round trip after the push, so that the client has dealt with the codes before the test
        // looks.
        _game.Call<PlayerInfo>("Player.GetPlayerInfo");
    }

    /// <summary>What the code said since the last look, and the version that the server was told last.</summary>
    private (string Said, int Version) Heard()
    {
        string[] lines = [.. _game.Logged.Lines];
        _game.Logged.Lines.Clear();
        // The version is what follows the last equals sign, so a line ending in data=4 gives 4;
        // without a report it is -1, which no test expects.
        string? report = lines.LastOrDefault(line => line.Contains("SetLuaPatchCodes") && line.Contains("data="));
        return (
            string.Concat(lines.Where(line => line.StartsWith("say ")).Select(line => line[4..])),
            int.Parse(report?.Split('=')[^1] ?? "-1")
        );
    }
}
