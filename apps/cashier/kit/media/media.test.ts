import { beforeEach, describe, expect, test, vi } from 'vitest';
import { fitWithin } from '../../platform/media/fitWithin';
import { pickedFileSize, resizePickedUri } from '../../platform/media/images';
import { finishPicked } from './finishPicked';
import { normaliseAsset, type PickedImage } from './pickedImage';
import { shrinkForUpload, shrinkLogo, shrinkReceipt } from './shrinkInBrowser';
import { thumbOf } from './thumbOf';

vi.mock('../../platform/media/images');

const MB = 1024 * 1024;

test.each([
  [4000, 3000, { width: 1024, height: 768 }],
  [3000, 1, { width: 1024, height: 1 }],
  [1024, 500, null],
  [0, 5000, null],
])('%i x %i fits as %o', (width, height, size) => {
  expect(fitWithin(width, height)).toEqual(size);
});

test.each([
  [{ uri: 'file:///a/1.5/IMG_1.HEIC?x=1' }, /^photo-\d+\.heic$/, 'image/heic'],
  [{ uri: 'content://media/42' }, /^photo-\d+\.jpg$/, ''],
  [{ uri: 'content://media/v1.25' }, /\.jpg$/, ''],
  [{ uri: 'content://media/42', mimeType: 'image/webp' }, /\.webp$/, 'image/webp'],
  [{ uri: 'content://media/42', fileName: ' nota.PNG ' }, /^nota\.PNG$/, 'image/png'],
])('of %o, name and type are told', (asset, fileName, mimeType) => {
  expect(normaliseAsset(asset)).toEqual({
    uri: asset.uri,
    fileName: expect.stringMatching(fileName),
    mimeType,
    sizeBytes: 0,
  });
});

describe('on a phone or tablet', () => {
  const photo = (mimeType: string, width?: number, height?: number, sizeBytes = 1000): PickedImage => ({
    uri: 'picked',
    fileName: 'menu.x',
    mimeType,
    sizeBytes,
    width,
    height,
  });
  const written = () =>
    vi
      .mocked(resizePickedUri)
      .mock.calls.map(([, size, format, quality]) => [
        size && `${size.width}x${size.height}`,
        format,
        quality,
      ]);

  beforeEach(() => {
    vi.mocked(resizePickedUri).mockReset().mockResolvedValue('smaller');
    vi.mocked(pickedFileSize).mockReset().mockResolvedValue(MB);
  });

  test.each([
    [photo('image/jpeg', 4000, 3000), 'photo', 'image/jpeg', [['1024x768', 'jpeg']]],
    [photo('image/jpeg', 800, 600), 'photo', 'image/jpeg', []],
    [photo('image/webp', 500, 500), 'photo', 'image/webp', []],
    [photo('image/webp', 2000, 1000), 'photo', 'image/png', [['1024x512', 'png']]],
    [photo('image/gif', 500, 500), 'photo', 'image/png', [['500x500', 'png']]],
    [photo('image/heic'), 'photo', 'image/jpeg', [[null, 'jpeg']]],
    [photo('image/jpeg', 1200, 900), 'receipt', 'image/jpeg', []],
    [photo('image/png', 1200, 900), 'receipt', 'image/jpeg', [['1200x900', 'jpeg']]],
    [photo('image/jpeg', 2560, 1920), 'receipt', 'image/jpeg', [['1280x960', 'jpeg']]],
  ] as const)('%o as a %s becomes %s', async (image, kind, mimeType, sizes) => {
    expect(await finishPicked(image, { kind })).toMatchObject({ mimeType });
    expect(written()).toEqual(sizes.map(([size, format]) => [size, format, undefined]));
  });

  test.each([
    [photo('image/jpeg', 800, 600, 3 * MB), ['800x600', '768x576', '512x384']],
    [photo('image/png', 300, 300, 3 * MB), ['256x256']],
    [photo('image/png', 200, 200, 3 * MB), []],
  ])('%o is made smaller until it fits, and the smallest is kept', async (image, sizes) => {
    const sizesInMb = [2.9, 2.5, 2.7];
    vi.mocked(pickedFileSize).mockImplementation(async () => sizesInMb.shift()! * MB);
    vi.mocked(resizePickedUri).mockImplementation(async (_uri, size) => `at ${size?.width}`);
    const smallest = await finishPicked(image);
    expect(written().map(([size]) => size)).toEqual(sizes);
    expect(smallest.uri).toBe(['picked', 'at 256', '', 'at 768'][sizes.length]);
  });

  test.each([
    [photo('image/jpeg', 1024, 768), [['640x480', 'jpeg', 0.7]]],
    [photo('image/jpeg', 600, 600), []],
    [photo('image/png', 1024, 768), []],
  ])('%o has a small one for tiles', async (image, sizes) => {
    expect((await thumbOf(image))?.uri).toBe(sizes.length > 0 ? 'smaller' : undefined);
    expect(written()).toEqual(sizes);
    vi.mocked(resizePickedUri).mockRejectedValue(new Error('out of memory'));
    expect(await thumbOf(image)).toBeUndefined();
  });

  test('stays as it was when it cannot be written', async () => {
    vi.mocked(resizePickedUri).mockRejectedValue(new Error('out of memory'));
    expect(await finishPicked(photo('', 4000, 3000))).toMatchObject({
      uri: 'picked',
      mimeType: 'image/jpeg',
    });
  });
});

describe('in a browser', () => {
  /** Every file has the size that its area gives. */
  const decode = (width: number, height: number, bytesPerPixel: number) => {
    const encode = vi.fn(
      async ({ size, type }) => ({ size: size.width * size.height * bytesPerPixel, type }) as Blob,
    );
    return { encode, decode: async () => ({ width, height, encode, release: () => {} }) };
  };
  const file = (type: string, size: number) => ({ type, size }) as Blob;

  test('a photo becomes the square in its middle', async () => {
    const image = decode(2000, 1001, 1);
    expect(await shrinkForUpload(file('image/png', MB), image.decode)).toMatchObject({
      width: 1001,
      height: 1001,
    });
    expect(image.encode.mock.calls).toEqual([
      [
        {
          crop: { x: 500, y: 0, width: 1001, height: 1001 },
          size: { width: 1001, height: 1001 },
          type: 'image/jpeg',
          quality: 0.8,
        },
      ],
    ]);
  });

  test('a receipt stays whole and gets smaller until it fits', async () => {
    const image = decode(2000, 1000, 3);
    expect(await shrinkReceipt(file('image/jpeg', 5 * MB), image.decode)).toMatchObject({
      width: 1024,
      height: 512,
    });
    const tooLarge = decode(2000, 2000, 30);
    expect(await shrinkReceipt(file('image/jpeg', 5 * MB), tooLarge.decode)).toMatchObject({ width: 768 });
  });

  test('a logo that fits is not touched', async () => {
    const logo = file('image/png', 100_000);
    expect((await shrinkLogo(logo, decode(500, 500, 1).decode)).file).toBe(logo);
    expect((await shrinkLogo(file('image/gif', 100), decode(500, 500, 1).decode)).file.type).toBe(
      'image/png',
    );
  });
});
