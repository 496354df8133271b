using System.Numerics;

namespace Ostrel.Client.Tests.Hub;

/// <summary>
/// Somebody clicks, drags, types and presses keys at random, and now and then the network fails. No error is logged, no lock
/// stays, and Escape leads back to the port. CARELESS_STEPS in the environment makes it last longer, CARELESS_SEED changes the hand.
/// </summary>
public sealed class CarelessPlayerTests : IDisposable
{
    /// <summary>About as many as he takes until he asks the server for something.</summary>
    private const int StepsToTrouble = 40;

    private static readonly int s_steps = Setting("CARELESS_STEPS", 120),
        s_seed = Setting("CARELESS_SEED", 1);

    private readonly PlayedGame _game = new();
    private readonly Random _random = new(s_seed);
    private readonly CarelessPlayer _player;
    private Cable? _cable;

    public CarelessPlayerTests() => _player = new CarelessPlayer(_game, _random);

    public void Dispose()
    {
        _cable?.Dispose();
        _game.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Random_input_breaks_nothing_and_Escape_leads_back_to_the_port(bool isVeteran)
    {
        LogIn(isVeteran);
        _player.Accident = CutShortly;
        for (int i = 1; i <= s_steps; i++)
        {
            _player.Step();
            CheckLog();
            if (i % 30 == 0)
                _player.GoHome();
        }
        _player.GoHome();
    }

    /// <summary>Whatever the player was about when it happened.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_each_trouble_the_player_can_go_on_and_sees_what_he_has(bool isVeteran)
    {
        LogIn(isVeteran);
        _player.Curiosity = 4;
        var line = new BadLine(_game, _cable!, _player, _random);
        for (int i = 0; i < s_steps / StepsToTrouble; i++)
        {
            line.MakeTrouble();
            _player.GoHome();
            line.CheckKnowledge();
            CheckLog();
        }
    }

    private void LogIn(bool isVeteran)
    {
        _game.Logged.ExpectLostLink();
        if (isVeteran)
        {
            _game.LogIn();
            Tools.Veteran.Promote(_game.World, _game.PlayerId);
            _game.Restart();
        }
        _game.Engine.Ui.WindowSize = new Vector2(1200, 900);
        Timeout.Lasting = new Timeout(_game.Clock);
        _cable = _game.LogInByCable();
    }

    private void CutShortly()
    {
        _player.Note("cut cable");
        _cable!.Cut();
        _game.Play(seconds: _random.Next(1, 6), frameLength: 0.1);
        _cable.Mend();
    }

    private void CheckLog()
    {
        if (_game.Logged.Unexpected.FirstOrDefault() is { } error)
            Assert.Fail($"{error}\nafter {_player.Steps}");
    }

    private static int Setting(string name, int usual) => int.TryParse(Environment.GetEnvironmentVariable(name), out int set) ? set : usual;
}
