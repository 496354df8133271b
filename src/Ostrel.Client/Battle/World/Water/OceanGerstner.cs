using System.Numerics;
using Keel;

namespace Ostrel.Client.Battle;

/// <summary>Feeds the material beside it with the waves of a <see cref="WaveSpectrumCPU"/>, and gives the height of the water.</summary>
/// <remarks>No scene uses it: the sea that players see is <see cref="Sea"/>.</remarks>
public sealed class OceanGerstner : Component
{
    private WaveSpectrumCPU? m_waves;
    private bool m_lastStaged;

    public Material? m_oceanMat { get; private set; }

    public int m_ansio { get; set; } = 2;

    public float m_lodFadeDist { get; set; } = 2000;

    /// <summary>Spreads each step of the simulation over four frames.</summary>
    public bool m_staged { get; set; }

    public int m_fourierGridSize { get; set; } = 64;

    public float m_windSpeed { get; set; } = 8;

    public float m_waveAmp { get; set; } = 1;

    public float m_inverseWaveAge { get; set; } = 0.84f;

    public Vector4 m_gridSizes { get; set; } = new(5488, 392, 28, 2);

    /// <summary>Units of the scene in a metre of the waves.</summary>
    public float m_scaleFactor { get; set; } = 1;

    public float SampleHeight(Vector3 worldPos) =>
        m_waves is null ? 0 : m_waves.SampleHeight(worldPos / m_scaleFactor, m_staged) * m_scaleFactor;

    protected override void OnStarted()
    {
        m_lastStaged = m_staged;
        m_waves = new WaveSpectrumCPU(m_fourierGridSize, m_windSpeed, m_waveAmp, m_inverseWaveAge, m_ansio, m_gridSizes, Engine.Log);
        m_waves.SimulateWaves((float)Engine.Time.RealNow);
        m_oceanMat = Node.Get<Drawable>()?.Material;
        m_oceanMat
            ?.Set("_GridSizes", m_waves.GetGridSizes)
            .Set("_MaxLod", m_waves.GetMipMapLevels)
            .Set("_LodFadeDist", m_lodFadeDist)
            .Set("_ScaleFactor", m_scaleFactor);
    }

    protected override void OnFrame()
    {
        if (m_waves is null || Engine.Graphics.MainCamera is null)
            return;
        if (m_staged != m_lastStaged)
        {
            m_waves.ResetStage();
            m_lastStaged = m_staged;
        }
        if (m_staged)
            m_waves.SimulateWavesStaged((float)Engine.Time.RealNow);
        else
            m_waves.SimulateWaves((float)Engine.Time.RealNow);
        m_oceanMat?.Set("_Map0", m_waves.GetMap0).Set("_Map1", m_waves.GetMap1).Set("_Map2", m_waves.GetMap2);
    }
}
