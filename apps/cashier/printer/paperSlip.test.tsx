import { expect, test } from 'vitest';
import { renderInTill } from '../testing/renderInTill';
import { RECEIPT_WIDTH } from './escpos';
import { PaperSlip, slipWidth } from './PaperSlip';
import { slipHtml } from './slipHtml';

/** Eight columns wide and one line high, in the middle. */
const bytes = Uint8Array.from([27, 97, 1, 29, 118, 48, 0, 12, 0, 24, 0, ...Array(12 * 24).fill(255)]);

test('a drawn line is as wide as its characters, on the screen and through the browser', () => {
  const { container } = renderInTill(<PaperSlip bytes={bytes} columns={RECEIPT_WIDTH} />);
  const picture = container.querySelector('img')!.parentElement!;
  const column = (slipWidth(RECEIPT_WIDTH) - slipWidth(0)) / RECEIPT_WIDTH;
  expect(picture.style.width).toBe(`${8 * column}px`);
  expect(picture.style.height).toBe(`${2 * column}px`);
  expect(slipHtml(bytes)).toContain('<img class="center" style="width:8ch"');
});
