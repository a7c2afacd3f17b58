import { afterEach, expect, test } from 'vitest';
import { setCopyOverlay, translate } from './translate';

afterEach(() => setCopyOverlay(null));

test.each([
  ['{name} lupa absen', 'Rani', 'Rani lupa absen'],
  ['{name} lupa absen', 'محمد', '\u200e\u2068محمد\u2069 lupa absen'],
  ['Bayar {name}, {n}', 'محمد', 'Bayar \u2068محمد\u2069, 12'],
])('“%s” runs from left to right for %s, too', (text, name, said) => {
  setCopyOverlay({ ID: { sample: text } });
  expect(translate('sample', 'ID', { name, n: 12 })).toBe(said);
});
