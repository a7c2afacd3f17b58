/*
 * Sends slips from the builder through the decoder, so the two must agree on every command used
 * here. One slip is read both as printer bytes and as screen text.
 */
import { expect, test } from 'vitest';
import * as slip from './escpos';
import { decodeEscpos, linesFromBytes } from './escposPreview';

const build = () =>
  slip.concat(
    slip.init(),
    slip.alignCenter(),
    slip.bold(true),
    slip.doubleSize(true),
    slip.text('Café 咖啡\n'),
    slip.doubleSize(false),
    slip.bold(false),
    slip.alignLeft(),
    slip.qrCode('N-12'),
    slip.text('2 × Teh'),
    slip.lineFeed(2),
    slip.cutPaper(),
    slip.init(),
    slip.cashDrawerKick(2),
  );

test('reads a slip back as the printer prints it', () => {
  // The second text has no line break: the first feed ends it, the second leaves an empty line and
  // the cut's own feed another. The two question marks are what lineBytes writes when it gets no
  // picture.
  expect(decodeEscpos(build())).toEqual([
    { text: 'Café ??', align: 'center', bold: true, double: true },
    { text: '[QR: N-12]', align: 'left', marker: true },
    { text: '2 x Teh', align: 'left', bold: false, double: false },
    { text: '', align: 'left', bold: false, double: false },
    // The last words have to pass the blade.
    { text: '', align: 'left', bold: false, double: false },
    { text: '[CUT]', align: 'left', marker: true },
    { text: '[DRAWER]', align: 'left', marker: true },
  ]);
});

test('keeps every script on the screen', () => {
  const lines = linesFromBytes(slip.withPreviewNoRaster(build));
  expect(lines.map((line) => line.text)).toEqual(['Café 咖啡', '2 × Teh']);
});

test('survives a slip that was cut off in a command', () => {
  // Bytes past the end read as 0, so the picture gets 48 bytes a row but no height, and the
  // decoder still ends "Hi" before it.
  expect(decodeEscpos(Uint8Array.of(72, 105, 29, 118, 48, 0, 48)).map((line) => line.text)).toEqual([
    'Hi',
    '[IMG]',
  ]);
});
