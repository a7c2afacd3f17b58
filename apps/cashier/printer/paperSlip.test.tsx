/*
 * Checks that slips keep to the character grid of the paper, on the screen and in the HTML for the
 * browser.
 */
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
  // The difference of two widths cancels whatever `slipWidth` adds around the text, leaving one
  // column.
  const column = (slipWidth(RECEIPT_WIDTH) - slipWidth(0)) / RECEIPT_WIDTH;
  expect(picture.style.width).toBe(`${8 * column}px`);
  // The picture has 12 bytes a row, so 96 dots over 8 columns make 12 dots a column; its 24 rows
  // are therefore 2 columns high.
  expect(picture.style.height).toBe(`${2 * column}px`);
  expect(slipHtml(bytes)).toContain('<img class="center" style="width:8ch"');
});

test('Chinese words push no amount out of its column', () => {
  const slip = new TextEncoder().encode('合计      5.000\n');
  const { getByText } = renderInTill(<PaperSlip bytes={slip} columns={RECEIPT_WIDTH} />);
  const words = getByText('合计');
  const character = Number.parseFloat(getComputedStyle(words.parentElement!).fontSize);
  const column = (slipWidth(RECEIPT_WIDTH) - slipWidth(0)) / RECEIPT_WIDTH;
  // A Chinese character fills two columns, so its font size and letter spacing must add up to
  // that.
  expect(character + Number.parseFloat(getComputedStyle(words).letterSpacing)).toBeCloseTo(2 * column);
});
