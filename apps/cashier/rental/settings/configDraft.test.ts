import { rentalApplyOps } from '@meradin/domain/rental/changes/applyOps';
import { withFixedPrice } from '@meradin/domain/rental/setup/packageEdit';
import { expect, test } from 'vitest';
import { at } from '../../../../packages/domain/src/rental/clock/priceWindow.fixture';
import { aConfig, aKelas, aPackage } from '../../../../packages/domain/src/rental/config.fixture';
import { draftConfig, draftOps, NO_CHANGES, rebased, unsentOf, withKelas, withOps } from './configDraft';

const evening = at('17:00-02:00', { name: 'Malam', price_per_hour: 45_000 });
const regular = aKelas({ windows: [evening], member_offset: 5_000 });
const vip = aKelas({
  id: 'vip',
  name: 'VIP',
  follows_kelas_id: 'regular',
  follows_offset: 20_000,
  windows: [evening],
});
const base = draftConfig(
  aConfig({ kelas: [regular, vip] }),
  withOps(NO_CHANGES, [{ op: 'kelas.put', data: regular }]),
);

const costing = (price: number, start_min = evening.start_min) => ({
  ...base.kelas[0]!,
  windows: [{ ...base.kelas[0]!.windows[0]!, price_per_hour: price, start_min }],
});
const prices = (draft: typeof NO_CHANGES) =>
  draftConfig(base, draft).kelas.map(({ windows: [window] }) => [
    window!.start_min / 60,
    window!.price_per_hour,
  ]);

test('a page shows what follows from an edit, and an edit taken back leaves nothing to save', () => {
  const dearer = withKelas(base, NO_CHANGES, costing(50_000))!;
  expect(prices(dearer)).toEqual([
    [17, 50_000],
    [17, 70_000],
  ]);
  expect(withKelas(base, dearer, costing(45_000))).toEqual(NO_CHANGES);
  expect(withKelas(base, dearer, costing(4_000))).toBeNull();
});

test('a class that was edited, too, goes on following through every further edit', () => {
  const named = withKelas(base, NO_CHANGES, { ...base.kelas[1]!, name: 'VVIP' })!;
  const once = withKelas(base, named, costing(45_000, 1080))!;
  const twice = withKelas(base, once, costing(46_000, 1140))!;
  expect(prices(twice)).toEqual([
    [19, 46_000],
    [19, 66_000],
  ]);
});

test('what others need is sent first, and what was edited while it was sent stays to be saved', () => {
  const archive = { op: 'kelas.archive', data: { id: 'old' } } as const;
  const unit = { op: 'unit.put', data: { table_id: 'T1', kelas_id: 'vip' } } as const;
  const sent = withOps(withKelas(base, withOps(NO_CHANGES, [archive, unit]), costing(50_000))!, []);
  expect(draftOps(sent).map(({ op }) => op)).toEqual(['kelas.put', 'unit.put', 'kelas.archive']);
  const later = withKelas(base, sent, costing(60_000))!;
  expect([...unsentOf(later, sent).ops.keys()]).toEqual(['kelas:regular']);
});

test('what two people change of the same outlet both holds, and what one of them took away stays away', () => {
  const settings = (fields: object) =>
    ({
      op: 'outlet_settings.put',
      data: { outlet_id: 'jakarta', settings: { alarm_sound: 'bell', ...fields } },
    }) as const;
  const before = rentalApplyOps(base, [settings({ footer_text: 'Old' })]);
  const theirs = rentalApplyOps(before, [
    settings({ footer_text: 'New' }),
    { op: 'kelas.archive', data: { id: 'vip' } },
  ]);
  const mine = withOps(withKelas(before, NO_CHANGES, { ...base.kelas[1]!, name: 'VVIP' })!, [
    settings({ footer_text: 'Old', alarm_sound: 'beep' }),
  ]);
  const after = draftConfig(theirs, rebased(mine, before, theirs));
  expect(after.outlets[0]!.settings).toEqual({ footer_text: 'New', alarm_sound: 'beep' });
  expect(after.kelas.map(({ id }) => id)).toEqual(['regular']);
});

test('what the server has taken although its answer was lost is not sent again', () => {
  const sent = withOps(withKelas(base, NO_CHANGES, costing(50_000))!, []);
  const saved = draftConfig(base, sent);
  expect(rebased(sent, base, saved)).toEqual(NO_CHANGES);
  const corrected = withKelas(base, sent, costing(55_000))!;
  expect(draftConfig(saved, rebased(corrected, base, saved)).kelas[0]!.windows[0]!.price_per_hour).toBe(
    55_000,
  );
});

test('a price that was typed anew leaves nothing to save once the server has it', () => {
  const sold = aPackage({ price: 15_000, price_mode: 'fixed' });
  const before = { ...base, packages: [sold] };
  const draft = withOps(NO_CHANGES, [{ op: 'package.put', data: withFixedPrice(sold, 20_000) }], before);
  // The server keeps no empty fields.
  const saved = { ...base, packages: [{ ...sold, price: 20_000 }] };
  expect(rebased(draft, before, saved)).toEqual(NO_CHANGES);
});
