/*
 * Checks the net and tax of prepaidPrice for one product of 250,000 taxed at 1,000 basis points,
 * and its null answer when the product's class can't be found.
 */
import { expect, test } from 'vitest';
import { aCategory, aConfig, aKelas, anOutlet } from '../config.fixture.ts';
import { prepaidPrice } from './price.ts';

const tenHours = { price: 250_000, kelas_id: 'kelas' };
const hall = (
  prices_include_tax: string,
  settings: Record<string, unknown> = { pajak_hiburan_collect: true },
) =>
  aConfig({
    categories: [aCategory({ id: 'biliar', prices_include_tax })],
    kelas: [aKelas({ id: 'kelas', category_id: 'biliar' })],
    outlets: [
      anOutlet({
        id: 'hall',
        settings,
        tax: [{ category_id: 'biliar', pajak_hiburan_bp: 1_000, bapenda_confirmed_at: null }],
      }),
    ],
  });

// Included tax is 250,000 × 1,000 / 11,000 = 22,727.27, so 22,727, and the net of 227,273 still
// adds up with it to 250,000.
test.each([
  ['on top', hall('exclude'), 250_000, 25_000],
  ['within the price, like the hours of that kind', hall('include'), 227_273, 22_727],
  ['not at all where nobody collects it', hall('exclude', {}), 250_000, 0],
])('bears its tax %s', (_how, config, net, tax) => {
  expect(prepaidPrice(config, 'hall', tenHours)).toMatchObject({ net, tax });
});

test('has no price where it belongs to no class of units', () => {
  expect(prepaidPrice(hall('exclude'), 'hall', { ...tenHours, kelas_id: 'gone' })).toBeNull();
});
