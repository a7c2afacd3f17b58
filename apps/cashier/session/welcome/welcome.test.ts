/*
 * Pins down what the welcome remembers on the device, how it divides a window between text and
 * picture, and which slides it shows. The layouts are checked as tables of exact numbers, so a
 * changed size or margin there shows up as a changed row here.
 */
import { beforeEach, expect, test } from 'vitest';
import { secureStore } from '../../platform/storage/secureStore';
import {
  DEVICE_VERTICAL_KEY,
  isPhoneOnboardingSeen,
  markPhoneOnboardingSeen,
  readDeviceVertical,
  rememberDeviceVertical,
} from './deviceFlags';
import { doorLayout, phoneWelcomeScene, phoneWelcomeTextH } from './doorLayout';
import { onboardingNext, onboardingSlides } from './slides';

// Only the remembered vertical is cleared. The flag for the seen onboarding stays set once the
// first test has marked it.
beforeEach(() => secureStore.delete(DEVICE_VERTICAL_KEY));

test('a phone remembers that it has said hello, and for whom it worked last', async () => {
  expect(await isPhoneOnboardingSeen()).toBe(false);
  await markPhoneOnboardingSeen();
  expect(await isPhoneOnboardingSeen()).toBe(true);

  await rememberDeviceVertical('retail');
  // None of these may replace the 'retail' that was stored before.
  for (const other of ['mixed', 'hiburan', '', null]) await rememberDeviceVertical(other);
  expect(await readDeviceVertical()).toBe('retail');
  // Written past `rememberDeviceVertical`, to show that reading checks the value too: a different
  // case is enough to get null.
  await secureStore.set(DEVICE_VERTICAL_KEY, 'Retail');
  expect(await readDeviceVertical()).toBeNull();
});

// The third number is the text scale; rows without it use the default. Where too little height is
// left, as at 360 by 260, there is no picture at all.
test.each([
  [[360, 640], 150, { w: 308, h: 262 }],
  [[360, 380], 150, { w: 270, h: 230 }],
  [[360, 260], 150, null],
  [[412, 915], 128, { w: 360, h: 306 }],
  [[412, 915, 1.3], 191, { w: 360, h: 306 }],
  [[500, 915], 95, { w: 420, h: 357 }],
] as const)(
  'on a phone of %o the text takes %i, and the picture the rest',
  ([width, height, scale], text, scene) => {
    expect(phoneWelcomeTextH(width, scale)).toBe(text);
    expect(phoneWelcomeScene(width, height, scale)).toEqual(scene);
  },
);

// Rows name just the fields they are about, since toMatchObject ignores the rest. They cover all
// three modes, and both sides of a width of 720.
test.each([
  [
    1280,
    800,
    { mode: 'side', padX: 72, gap: 48, textW: 440, titleSize: 50, textH: 318, sceneW: 647, sceneH: 551 },
  ],
  [800, 1280, { mode: 'stacked', padX: 40, gap: 24, textW: 440, sceneW: 719, sceneH: 612 }],
  [1024, 768, { mode: 'side', textW: 405, titleSize: 40, subSize: 16, sceneW: 426, sceneH: 363 }],
  [719, 1000, { mode: 'stacked' }],
  [720, 1000, { mode: 'stacked' }],
  [700, 420, { mode: 'plain', titleSize: 32, textH: 272 }],
  [1280, 300, { mode: 'plain', titleSize: 26, textH: 225, sceneW: 0 }],
])('a window of %i by %i', (width, height, layout) =>
  expect(doorLayout(width, height)).toMatchObject(layout),
);

test('each kind of business has its slides, and the last one ends them', () => {
  // The translator returns its key, so the icons can be compared without any texts.
  const art = (kind: string) => onboardingSlides(kind, (key) => key).map(({ icon }) => icon);
  expect(art('hiburan')).toEqual(art('fnb'));
  expect(art('mixed')).toEqual(['meja', 'scan', 'wallet', 'sewa']);
  expect([onboardingNext(1, 3), onboardingNext(2, 3), onboardingNext(0, 1), onboardingNext(5, 3)]).toEqual([
    { index: 2, done: false },
    { index: 2, done: true },
    { index: 0, done: true },
    { index: 5, done: true },
  ]);
});
