using Lanternloft.Content;

namespace Lanternloft.Tests.Content;

[Collection(typeof(SharedState))]
public sealed class BoxKeyTests
{
    [Fact]
    public void A_key_is_drawn_once_and_again_when_its_hat_has_been_filled()
    {
        using var stage = new UIStage();
        Color32 red = new(255, 0, 0, 255), green = new(0, 255, 0, 255), blue = new(0, 0, 255, 255);
        Sprite key = Square(blue), hat = Square(red);
        var def = new BoxKeyDef { HatSprite = hat };

        Texture picture = BoxKeyTexRepo.Get(key, def);
        Assert.Same(picture, BoxKeyTexRepo.Get(key, def));
        Assert.Equal((blue, red), (At(0), At(132)));

        hat.Texture.Pixels.Fill(green);
        hat.Texture.Upload(dropPixels: true);
        BoxKeyTexRepo.OnFilled(hat.Texture);
        Assert.Equal((blue, green), (At(0), At(132)));

        Color32 At(int offset) => picture.Pixels[(256 + offset) * 513];
    }

    static Sprite Square(Color32 color)
    {
        var texture = new Texture(64, 64);
        texture.Pixels.Fill(color);
        texture.Upload();
        return new(texture);
    }
}
