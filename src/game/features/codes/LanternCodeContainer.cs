using Lanternloft.GameRules;
using Lanternloft.UI;

namespace Lanternloft.Features;

/// <summary>Five lanterns that show a code, wait for one, or have gone out.</summary>
public sealed class LanternCodeContainer : Component
{
    /// <summary>From left to right.</summary>
    [TemplateField] EmojiView[] _emojis = [];

    [TemplateField, Plays(typeof(Seq))] CuePlayer _cuePlayer = null!;

    enum Seq { Generate, Loading, Error }

    public void FillCode(LanternCode code)
    {
        for (int i = 0; i < _emojis.Length; i++)
        {
            _emojis[i].Set(code.GetDigit(LanternCodeUtils.DigitCount - 1 - i));
            _emojis[i].SceneObject.SetActive(true);
        }
        Play(Seq.Generate);
    }

    public void PlayLoading() => Play(Seq.Loading);

    public void PlayError() => Play(Seq.Error);

    void Play(Seq sequence)
    {
        _cuePlayer.Stop();
        _cuePlayer.PlayAsync(sequence).Forget();
    }
}
