/*
 * Builds a nota from a fixture, renders it to printer bytes and decodes these back to text, so
 * that the test checks what stands on the paper and not the data behind it.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { expect, test, vi } from 'vitest';
import { decodeEscpos } from '../../printer/escposPreview';
import { aDropOff } from '../../titipan/board/goods.fixture';
import { preorderNota } from './printNotas';
import { renderPreorderNota } from './renderPreorderNota';

test('the customer reads on which day to come, what was wished, and what is still to be paid', async () => {
  // Only Date is faked; real timers and promises go on, which the awaited nota may need.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-01-08') });
  const outlet = { name: 'Toko Serambi', utc_offset_min: 480 } as Outlet;
  const [line] = aDropOff().lines;
  const row = aDropOff({
    nota_number: 'PRE-A-0017',
    // The last moment of 10 January in Makassar.
    ready_at: '2026-01-10T15:59:59.999Z',
    lines: [{ ...line!, measured_grams: null, name: 'Kaos', note: 'Sablon “Sari”', price_minor: 130_000 }],
    grand_total_minor: 130_000,
    paid_minor: 65_000,
  });
  // Nothing else was ordered with it, and without settings of the outlet.
  const nota = await preorderNota(row, [], { outlet, settings: null });
  // Runs of two or more spaces are the gap between label and value; as " | " they don't depend on
  // the paper's width.
  const lines = decodeEscpos(renderPreorderNota(nota)).map(({ text }) =>
    text.trim().replace(/ {2,}/g, ' | '),
  );
  // Other lines may stand around these. The offset of 480 minutes keeps the day at 10 January, the
  // curly quotes come out straight, and 130.000 less 65.000 paid leaves 65.000.
  expect(lines).toEqual(
    expect.arrayContaining(['SIAP | Sab, 10 Jan', 'Sablon "Sari"', 'SISA BAYAR | 65.000']),
  );
});
