using SDL;
using static SDL.SDL_EventType;

namespace Lanternloft.Tests.Engine;

public class DeviceEventsTests
{
    readonly DeviceEvents _devices = new();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_key_that_repeats_is_not_pressed_again(bool repeats)
    {
        var press = new SDL_Event
        {
            key = { type = SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_A, down = true, repeat = repeats },
        };

        Assert.Equal(repeats ? null : new InputEvent(InputKind.KeyDown, Id: (int)Key.A), _devices.Translate(press, 1));
    }

    [Theory]
    [InlineData(SDL_Scancode.SDL_SCANCODE_F11, SDL_Keymod.SDL_KMOD_NONE, true)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_RETURN, SDL_Keymod.SDL_KMOD_LALT | SDL_Keymod.SDL_KMOD_NUM, true)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_RETURN, SDL_Keymod.SDL_KMOD_NUM, false)]
    public void Two_shortcuts_switch_to_full_screen_and_never_reach_the_game(SDL_Scancode code, SDL_Keymod held, bool switches)
    {
        var press = new SDL_Event { key = { type = SDL_EVENT_KEY_DOWN, scancode = code, mod = held, down = true } };

        Assert.Equal(switches ? InputKind.FullScreen : InputKind.KeyDown, _devices.Translate(press, 1)?.Kind);
    }

    [Fact]
    public void The_mouse_counts_pixels_from_the_bottom_left_on_a_dense_monitor()
    {
        var motion = new SDL_Event { motion = new() { type = SDL_EVENT_MOUSE_MOTION, x = 10, y = 30 } };

        InputEvent? input = _devices.Translate(motion, pixelsPerPoint: 2);

        Assert.Equal(new InputEvent(InputKind.MouseMove, new(20, GameWindow.Size.Y - 60)), input);
    }

    [Theory]
    [InlineData(1, 10, false)]
    [InlineData(1, 11, true)]
    [InlineData(40, 10, true)]
    public void The_echo_of_a_click_is_no_press(ulong millisecondsLater, float x, bool isPress)
    {
        var release = new SDL_MouseButtonEvent { type = SDL_EVENT_MOUSE_BUTTON_UP, button = 1, x = 10 };
        var press = release with { type = SDL_EVENT_MOUSE_BUTTON_DOWN, x = x, timestamp = millisecondsLater * 1_000_000 };

        _devices.Translate(new SDL_Event { button = release }, 1);

        Assert.Equal(isPress, _devices.Translate(new SDL_Event { button = press }, 1) is { Kind: InputKind.MouseDown });
    }

    [Fact]
    public void A_swipe_on_a_trackpad_turns_the_wheel_about_as_far_as_the_fingers_go()
    {
        (float Notches, ulong Milliseconds)[] reported = [(-2, 0), (0.125f, 10), (0.33f, 20), (1, 40), (1, 400)];
        InputEvent?[] expected =
        [
            new(InputKind.Wheel, new(0, -2)), new(InputKind.Wheel, new(0, 0.125f)),
            new(InputKind.Swipe, new(0, 0.33f * 0.09f)), new(InputKind.Swipe, new(0, 0.09f)), new(InputKind.Wheel, new(0, 1)),
        ];

        Assert.Equal(expected, reported.Select(each => _devices.Translate(
            new SDL_Event
            {
                wheel = new() { type = SDL_EVENT_MOUSE_WHEEL, y = each.Notches, timestamp = each.Milliseconds * 1_000_000 },
            },
            1)));
    }

    [Fact]
    public void Fingers_get_the_smallest_free_id()
    {
        int?[] ids =
        [
            Finger(SDL_EVENT_FINGER_DOWN, 9001), Finger(SDL_EVENT_FINGER_DOWN, 9002), Finger(SDL_EVENT_FINGER_UP, 9001),
            Finger(SDL_EVENT_FINGER_MOTION, 9001), Finger(SDL_EVENT_FINGER_DOWN, 9003), Finger(SDL_EVENT_FINGER_MOTION, 9002),
        ];

        Assert.Equal([1, 2, 1, null, 1, 2], ids);
    }

    [Fact]
    public void A_pen_is_followed_from_its_approach_until_it_leaves()
    {
        SDL_Event[] events =
        [
            new() { pmotion = new() { type = SDL_EVENT_PEN_MOTION, x = 1, y = 2 } },
            new() { paxis = new() { type = SDL_EVENT_PEN_AXIS, axis = SDL_PenAxis.SDL_PEN_AXIS_DISTANCE, value = 0.25f } },
            new() { ptouch = new() { type = SDL_EVENT_PEN_DOWN, x = 3, y = 4 } },
            new() { paxis = new() { type = SDL_EVENT_PEN_AXIS, axis = SDL_PenAxis.SDL_PEN_AXIS_PRESSURE, value = 1 } },
            new() { ptouch = new() { type = SDL_EVENT_PEN_UP, x = 5, y = 6 } },
            new() { pbutton = new() { type = SDL_EVENT_PEN_BUTTON_DOWN } },
            new() { pproximity = new() { type = SDL_EVENT_PEN_PROXIMITY_OUT } },
        ];
        float top = GameWindow.Size.Y;
        InputEvent?[] expected =
        [
            new(InputKind.PenMove, new(2, top - 4)), new(InputKind.PenDistance, new(0.25f, 0)),
            new(InputKind.PenDown, new(6, top - 8)), null, new(InputKind.PenUp, new(10, top - 12)),
            new(InputKind.PenButton), new(InputKind.PenAway),
        ];

        Assert.Equal(expected, events.Select(each => _devices.Translate(each, pixelsPerPoint: 2)));
    }

    [Fact]
    public void A_pinch_follows_its_fingers_there_and_back_but_not_while_another_is_on_the_screen()
    {
        Assert.Equal([1.5f, 2, null, 0.5f], new[] { 1.5f, 3, 0, 1.5f }.Select(Pinch));

        Finger(SDL_EVENT_FINGER_DOWN, 9001);
        Assert.Null(Pinch(6));

        Finger(SDL_EVENT_FINGER_CANCELED, 9001);
        Assert.Equal(0.5f, Pinch(3));

        _devices.Translate(new SDL_Event { pinch = new() { type = SDL_EVENT_PINCH_BEGIN } }, 1);
        Assert.Equal(1.5f, Pinch(1.5f));
    }

    float? Pinch(float spread)
    {
        var update = new SDL_Event { pinch = new() { type = SDL_EVENT_PINCH_UPDATE, scale = spread } };
        return _devices.Translate(update, 1) is { Kind: InputKind.Pinch } pinch ? pinch.Value.X : null;
    }

    int? Finger(SDL_EventType type, ulong finger) =>
        _devices.Translate(new SDL_Event { tfinger = new() { type = type, fingerID = (SDL_FingerID)finger } }, 1)?.Id;
}
