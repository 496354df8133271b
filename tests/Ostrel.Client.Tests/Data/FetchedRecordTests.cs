using Orvanta.Common.Net.Service;
using Orvanta.Common.proto;

namespace Ostrel.Client.Tests.Data;

public sealed class FetchedRecordTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly PlayerService _answers = new();
    private readonly SeasonService _seasons = new();
    private readonly TestServer _server;

    public FetchedRecordTests() => _server = new TestServer(_answers, _seasons);

    public void Dispose()
    {
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void A_season_is_asked_for_again_when_it_has_run_out()
    {
        _seasons.Season = new SeasonInfo
        {
            Season = new Season { SeasonId = 3, RefreshAt = Util.Clock.UnixNow + 1000 },
        };
        Assert.Equal(3, Season());
        _seasons.Season.Season!.SeasonId = 4;
        Assert.Equal(3, Season());
        _game.Time.Advance(TimeSpan.FromSeconds(1));
        Assert.Equal(4, Season());

        long Season()
        {
            long id = 0;
            _game.Player.GetSeason(info => id = info.Season!.SeasonId);
            _server.RunUntil(() => id != 0);
            return id;
        }
    }

    [Fact]
    public void A_race_without_an_id_is_none()
    {
        _answers.Race = new SprintRaceInfo();
        _game.Player.GetSprintSeason(_ => Assert.Fail("there is no race"));
        _server.RunUntil(() => _answers.Asked == 1 && !_server.IsWaiting);
        Assert.Null(_game.Player.SprintRaceInfo);
    }

    [Fact]
    public void The_server_is_told_of_a_new_scene_until_it_agrees()
    {
        _game.Player.SendEnterSceneToServer(SceneId.MainScene);
        _answers.Agrees = false;
        _game.Player.SendEnterSceneToServer(SceneId.TeamScene);
        _server.RunUntil(() => _game.Player.currentSceneId == SceneId.MainScene);
        _answers.Agrees = true;
        _game.Player.SendEnterSceneToServer(SceneId.TeamScene);
        _server.RunUntil(() => _answers.Asked == 2);
        Assert.Equal([103, 103], _answers.Scenes);
    }

    [Fact]
    public void Boxes_that_were_never_opened_count_0()
    {
        Assert.Equal(0, _game.Player.GetOpenTimes(701));
        _game.Player.GetBoxOpenTimes();
        _server.RunUntil(() => _game.Player.GetOpenTimes(702) == 9);
        _game.Player.RefreshBoxOpenTimes(701, 1);
        _game.Player.GetBoxOpenTimes();
        Assert.Equal((1, 0), (_game.Player.GetOpenTimes(701), _game.Player.GetOpenTimes(703)));
        Assert.Empty(_server.Messages);
    }

    [Fact]
    public void Boxes_that_were_opened_before_the_login_count_whatever_is_opened_first()
    {
        _game.Player.OpenPackageTimes = [new OpenPackageInfo { PackageId = 703, OpenCount = 15 }];
        Assert.Equal(15, _game.Player.GetOpenTimes(703));
        _game.Player.RefreshBoxOpenTimes(701, 1);
        _game.Player.GetBoxOpenTimes();
        _server.RunUntil(() => _game.Player.GetOpenTimes(702) == 9);
        Assert.Equal((1, 15), (_game.Player.GetOpenTimes(701), _game.Player.GetOpenTimes(703)));
    }

    private sealed class PlayerService
    {
        public volatile int Asked;

        public SprintRaceInfo Race { get; set; } = new();

        public bool Agrees { get; set; }

        public List<int> Scenes { get; } = [];

        [BeforeLogin]
        public SprintRaceInfo GetCurrentSprintRaceInfo()
        {
            Asked++;
            return Race;
        }

        [BeforeLogin]
        public SimpleResponse EnterScene(int scene)
        {
            // The test changes its mind as soon as it sees the count.
            var reply = new SimpleResponse { Success = Agrees };
            Scenes.Add(scene);
            Asked++;
            return reply;
        }

        [BeforeLogin]
        public PackageOpenTimesResponse GetPackageOpenTimes() =>
            new()
            {
                OpenInfo =
                {
                    new OpenPackageInfo { PackageId = 702, OpenCount = 9 },
                },
            };
    }

    private sealed class SeasonService
    {
        public SeasonInfo Season { get; set; } = new();

        [BeforeLogin]
        public SeasonInfo GetSeason() => Season;
    }
}
