/*
 * Builds drafts with the same helpers that the wizard uses, changes them in place and checks what
 * the step gate, the refitting of price windows and the summary make of them. Tests start from
 * `aDraft`, which runs `addKind` for each kind, so they depend on the units, windows and packages
 * that the templates supply. Most expectations quote template figures, and a changed template can
 * break them without any change to the logic under test.
 */
import { describe, expect, test } from 'vitest';
import { at, openHours } from '../clock/priceWindow.fixture.ts';
import { addKelas, addKind, effectiveWindows, removeKind } from './draftKinds.ts';
import { refitTarif } from './refitTarif.ts';
import { type RentalSetupDraft, rentalSetupInitial } from './setupDraft.ts';
import { rentalKindName, rentalSetupCanContinue, rentalSetupSummary } from './wizardSteps.ts';

/**
 * Sets an outlet at once, because step 1 would otherwise stop at `no_outlet` before it looks at
 * the kinds. The kinds are added in the given order, which later makes `kelas[0]` belong to the
 * first of them.
 */
function aDraft(...kinds: string[]): RentalSetupDraft {
  const draft = { ...rentalSetupInitial(), outletId: 'outlet-1' };
  for (const kind of kinds) addKind(draft, kind);
  return draft;
}

test.each(['billiard', 'mahjong', 'console', 'karaoke', 'badminton hall'])(
  '%s is ready to rent as added',
  (kind) => {
    const draft = aDraft(kind);
    addKelas(draft, kind, 'vip', 2);
    // Step 6 is left out on purpose: a fresh draft collects tax but has no confirmed rates, so it
    // can't pass there yet.
    expect([1, 2, 3, 4, 5].map((step) => rentalSetupCanContinue(draft, step).ok)).not.toContain(false);
    expect(draft.packages.filter(({ price }) => price <= 0)).toEqual([]);
  },
);

test('a kind leaves nothing behind', () => {
  const draft = aDraft('billiard', 'karaoke');
  addKelas(draft, 'karaoke', 'vip', 1);
  draft.tax.ratesBp = { billiard: 1_000, karaoke: 4_000 };
  removeKind(draft, 'karaoke');
  // The whole draft is compared with one that never had karaoke, so a leftover among its classes,
  // windows, packages, rules or rates fails here. Only the remaining tax fields are taken over
  // from the draft itself.
  expect(draft).toEqual({ ...aDraft('billiard'), tax: { ...draft.tax, ratesBp: { billiard: 1_000 } } });
});

test('a better class is priced by the regular one', () => {
  const draft = aDraft('billiard');
  addKelas(draft, 'billiard', 'vip', 1);
  draft.windows['billiard:reguler'] = [
    at('10:00-02:00', { price_manual: true, member_manual: true, member_price_per_hour: 35_000 }),
  ];
  // The expected window departs from the fixture's defaults in its hourly price alone. The manual
  // marks and the member price of 35_000 belong to the regular class and must not pass to the one
  // that follows it.
  expect(effectiveWindows(draft, 'billiard:vip')).toEqual([at('10:00-02:00', { price_per_hour: 60_000 })]);
});

describe('new opening hours', () => {
  test('keep the prices set so far and reach as far as the template did', () => {
    const draft = aDraft('billiard');
    draft.hours.days = openHours('10:00-15:00');
    refitTarif(draft);
    const [morning] = draft.windows['billiard:reguler'] ?? [];
    // Closing at 15:00 cuts the first window to minutes 600 to 900 of the day.
    expect(morning).toMatchObject({ name: 'Siang', start_min: 600, end_min: 900 });
    Object.assign(morning ?? {}, { price_per_hour: 33_000, price_manual: true });

    draft.hours.days = openHours('10:00-02:00');
    refitTarif(draft);
    // Widening the hours must bring back the template's later windows at their own prices, while
    // the 33_000 typed in during the short hours survives.
    const prices = draft.windows['billiard:reguler']?.map((window) => [window.name, window.price_per_hour]);
    expect(prices).toEqual([
      ['Siang', 33_000],
      ['Malam', 45_000],
      ['Akhir pekan', 50_000],
      ['Hari libur', 50_000],
    ]);
  });

  // One window over all open hours counts as a flat price. Refitting moves it to 12:00-20:00 and
  // renames it, but keeps 30_000 and doesn't split it into the template's windows.
  test('a single price stays single, also under its older name', () => {
    const draft = aDraft('billiard');
    draft.windows['billiard:reguler'] = [at('10:00-02:00', { name: 'Tarif tetap', price_per_hour: 30_000 })];
    draft.hours.days = openHours('12:00-20:00');
    refitTarif(draft);
    expect(draft.windows['billiard:reguler']).toEqual([
      at('12:00-20:00', { name: 'Semua jam', price_per_hour: 30_000 }),
    ]);
  });
});

// Each row breaks a ready console draft in one way and names the step that must notice; null means
// that the step still lets the draft through. The duplicate row pushes "  tv  1", so names have to
// be compared without regard to case and spacing.
describe('rentalSetupCanContinue', () => {
  test.each<[string, number, (draft: RentalSetupDraft) => void, string | null]>([
    [
      'no outlet',
      1,
      (draft) => {
        draft.outletId = null;
      },
      'no_outlet',
    ],
    ['no kind', 1, (draft) => removeKind(draft, 'console'), 'no_kind'],
    [
      'no unit',
      2,
      (draft) => {
        draft.kelas = [];
      },
      'no_unit',
    ],
    [
      'only units the outlet had',
      2,
      (draft) => Object.assign(draft.kelas[0] ?? {}, { unitNames: [], existingTableIds: ['t1', 't2'] }),
      null,
    ],
    ['a name given twice', 2, (draft) => draft.kelas[0]?.unitNames.push('  tv  1'), 'duplicate_unit'],
    [
      'an open hour without a price',
      4,
      (draft) => {
        draft.windows['console:reguler'] = [at('11:00-02:00')];
      },
      'price_gap',
    ],
    [
      'always open, priced until two',
      4,
      (draft) => {
        // Nothing refits the windows after this change, so they still end at two and leave the
        // rest of the night unpriced.
        draft.hours.mode = '24h';
      },
      'price_gap',
    ],
    [
      'a rate that the tax office hasn’t seen',
      6,
      (draft) => {
        draft.tax.ratesBp = { console: 1_000 };
      },
      'tax_unconfirmed',
    ],
    [
      'a kind without a rate',
      6,
      (draft) => {
        // The confirmation alone isn't enough: `ratesBp` has no entry for the console yet.
        draft.tax.bapendaChecked = true;
      },
      'tax_unconfirmed',
    ],
    [
      'no tax, no rates',
      6,
      (draft) => {
        draft.tax.collect = false;
      },
      null,
    ],
  ])('%s', (_, step, change, reason) => {
    const draft = aDraft('console');
    change(draft);
    expect(rentalSetupCanContinue(draft, step)).toEqual(
      reason === null ? { ok: true } : { ok: false, reason },
    );
  });
});

test('the summary counts what the setup makes', () => {
  const draft = aDraft('console', 'karaoke');
  // A class without units must not appear in `unitsText`, and since it follows the regular class
  // its windows aren't counted either.
  addKelas(draft, 'karaoke', 'vip', 0);
  // A table that the outlet already had counts like a new unit, which makes the console's figure 7
  // and the total 7 + 5 = 12.
  draft.kelas[0]?.existingTableIds.push('t1');
  Object.assign(draft.packages[0] ?? {}, { on: true });
  // Of several rates the summary shows the highest, here 4_000.
  draft.tax.ratesBp = { console: 1_000, karaoke: 4_000 };
  expect(rentalSetupSummary(draft)).toEqual({
    units: 12,
    unitsText: ['Reguler 7', 'Reguler 5'],
    windows: 5,
    packagesOn: 1,
    taxBp: 4_000,
    rules: '15/60/5 · 30/60/10',
  });
});

test('a kind goes by the owner’s name for it, then by the translated one', () => {
  const draft = aDraft('other');
  expect(rentalKindName(draft, 'other')).toBe('Sewa');
  expect(rentalKindName(draft, 'other', 'Rental')).toBe('Rental');
  // The label is set last to show that it beats even a translation that is passed in.
  Object.assign(draft.kinds[0] ?? {}, { label: { name: 'Badminton', sport: 'badminton' } });
  expect(rentalKindName(draft, 'other', 'Rental')).toBe('Badminton');
});
