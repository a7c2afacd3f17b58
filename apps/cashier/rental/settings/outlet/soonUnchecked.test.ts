import { aConfig } from '@meradin/domain/rental/config.fixture';
import { expect, test } from 'vitest';
import { soonUnchecked } from './soonUnchecked';

test('a public holiday is to be confirmed only where something costs another price on holidays', () => {
  const config = aConfig();
  const [outlet] = config.outlets;
  const soon = (is_holiday: boolean) => {
    const kelas = config.kelas.map((each) => ({
      ...each,
      windows: each.windows.map((window) => ({ ...window, is_holiday })),
    }));
    const now = Date.parse('2026-12-30T07:00:00Z');
    return soonUnchecked({ ...config, kelas }, outlet!, now).map(({ date }) => date);
  };
  expect(soon(false)).toEqual([]);
  expect(soon(true)).toEqual(['2027-01-01']);
});
