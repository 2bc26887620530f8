using Lanternloft.Text;
using Lanternloft.UI;
using Lanternloft.World;

namespace Lanternloft.Features;

/// <summary>Lists the languages, each in its own words and script, with the device's first.</summary>
public sealed partial class LanguagePopup : Component
{
    [TemplateField] UIGridLayout _grid = null!;
    [TemplateField] LanguageCell _cellPrefab = null!;
    [TemplateField] ButtonColorSet _onColorSet = null!, _offColorSet = null!;

    [Inject] HomeReloader _reloader;

    protected override void OnStart()
    {
        SettingsTelly.LanguagePopupOpen();

        Lang first = LanguageResolver.DeviceLanguage();
        foreach (Lang language in LangUtils.Ordered.OrderBy(language => language != first))
        {
            SceneObject cell = _cellPrefab.SceneObject.Clone(_grid.Node);
            cell.Name = ((int)language).Strm();
            cell.Get<Clickable>()!.OnClick += _ => SetLanguage(language);

            bool isInUse = language == LangPack.Lang;
            cell.Get<UIButtonGraphic>()!.ColorSet = isInUse ? _onColorSet : _offColorSet;
            LanguageCell face = cell.Get<LanguageCell>()!;
            face.Tick.SetActive(isInUse);
            face.Label.PinLang(language);
            face.Label.SetLiteral(language.GetName());
            cell.SetActive(true);
        }
    }

    void SetLanguage(Lang language)
    {
        Lang old = LangPack.Lang;
        if (!LangSwitcher.Switch(language)) return;

        SettingsTelly.LanguageChanged(old, language);
        _reloader.ReloadNow(HomeEntryKind.Reload);
    }
}

public sealed class LanguageCell : Component
{
    [TemplateField] public LText Label { get; set; } = null!;
    [TemplateField] public SceneObject Tick { get; set; } = null!;
}
