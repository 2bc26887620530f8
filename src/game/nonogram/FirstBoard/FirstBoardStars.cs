using Lanternloft.GameRules;

namespace Lanternloft.Nonogram;

/// <summary>The stars of a play. The one that would go next shrinks with every mistake and slowly grows back.</summary>
sealed class FirstBoardStars : Component
{
    [TemplateField] RectNode[] _stars = [];

    public StarModel? Model { get; set; }

    protected override void OnLateUpdate()
    {
        if (Model is null) return;

        for (int star = 0; star < _stars.Length; star++)
        {
            float size = star + 1 < Model.StarCount ? 1
                : star + 1 == Model.StarCount ? Model.CalculateProgress((float)Clocks.Now)
                : 0;
            var scale = new Vector3(MathF.Sqrt(size));
            if (_stars[star].LocalScale != scale) _stars[star].LocalScale = scale;
        }
    }
}
