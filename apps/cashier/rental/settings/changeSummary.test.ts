import { expect, test } from 'vitest';
import { at } from '../../../../packages/domain/src/rental/clock/priceWindow.fixture';
import { aConfig, aKelas } from '../../../../packages/domain/src/rental/config.fixture';
import { changeSummary } from './changeSummary';
import { draftConfig, NO_CHANGES, withKelas } from './configDraft';

const evening = at('17:00-02:00', { name: 'Malam', price_per_hour: 45_000 });
const vip = aKelas({
  id: 'vip',
  name: 'VIP',
  follows_kelas_id: 'regular',
  follows_offset: 20_000,
  windows: [evening],
});
const regular = aKelas({ windows: [evening], member_offset: 5_000 });
const saved = draftConfig(aConfig({ kelas: [vip, regular] }), withKelas(aConfig(), NO_CHANGES, regular)!);
const summary = (change: Partial<typeof evening>) => {
  const kelas = saved.kelas.find(({ id }) => id === 'regular')!;
  const draft = withKelas(saved, NO_CHANGES, { ...kelas, windows: [{ ...kelas.windows[0]!, ...change }] })!;
  return changeSummary(saved, draftConfig(saved, draft), (key) => key.split('.').at(-1)!);
};

test('the save bar says what guests will pay, also in the classes that follow', () => {
  expect(summary({ price_per_hour: 50_000 }).split(', ').sort()).toEqual([
    'Malam 45.000 → 50.000',
    'VIP 70.000',
    'member 45.000',
  ]);
  expect(summary({ start_min: 1080 })).toBe('Malam');
});
