/*
 * Runs drafts through the plan and the preview together, then reads the resulting configuration
 * back through the tax status and the trial price. Drafts are built with the wizard's own
 * functions, so the expected counts and prices rest on the built-in templates. New ids are
 * predictable here because the preview numbers them in the order they are drawn.
 */
import { describe, expect, test } from 'vitest';
import { at } from '../clock/priceWindow.fixture.ts';
import { aConfig, anOutlet } from '../config.fixture.ts';
import { wib } from '../session.fixture.ts';
import { addKelas, addKind } from './draftKinds.ts';
import { rentalPajakStatus } from './pajakStatus.ts';
import { type RentalSetupDraft, rentalSetupInitial } from './setupDraft.ts';
import { rentalSetupPreviewConfig, rentalSetupPreviewKelasId } from './setupPreview.ts';
import { type RentalSetupFacts, rentalSetupOnOutlet, rentalSetupTaxAnswer } from './setupTax.ts';
import { rentalTryPrice } from './tryPrice.ts';

/**
 * The tax is fully answered from the start, so a test about something else isn't held up by it;
 * the tax tests overwrite single fields.
 */
function aDraft(...kinds: string[]): RentalSetupDraft {
  const draft = rentalSetupInitial();
  for (const kind of kinds) addKind(draft, kind);
  draft.tax = {
    collect: true,
    ratesBp: { billiard: 1_000, karaoke: 4_000 },
    bapendaChecked: true,
    npwpd: '',
  };
  return draft;
}

/**
 * The alarm setting has nothing to do with the wizard and must still be there after the plan
 * writes its own settings.
 */
const outlet = anOutlet({ settings: { alarm_sound: 'bell' } });
const facts: RentalSetupFacts = { rents: false, settings: outlet.settings };
/**
 * By default the outlet hasn't rented before. The last argument is the business's present
 * configuration, from which only joined categories and their classes are taken over.
 */
const preview = (draft: RentalSetupDraft, known: RentalSetupFacts | null = facts) =>
  rentalSetupPreviewConfig(draft, outlet, true, known, aConfig());

test('the wizard’s outlet can rent at once', () => {
  const draft = aDraft('billiard', 'karaoke');
  addKelas(draft, 'karaoke', 'vip', 1);
  // Only billiard's "Main 3 jam bayar 2" has paid minutes, so one package is left.
  draft.packages = draft.packages
    .filter(({ paidMin }) => paidMin)
    .map((each) => ({ ...each, on: true, itemVariantIds: ['tea', 'tea'] }));
  const config = preview(draft);

  // Six billiard tables, five karaoke rooms and the one VIP room.
  expect(config.units).toHaveLength(12);
  expect(config.units.at(-1)).toMatchObject({ code: 'Ruang VIP 1', outlet_id: 'jakarta' });
  expect(config.outlets[0]).toMatchObject({ hours: draft.hours.days, settings: { alarm_sound: 'bell' } });
  expect(rentalPajakStatus(config, 'jakarta')).toEqual({ kind: 'collecting', minBp: 1_000, maxBp: 4_000 });
  expect(config.packages).toMatchObject([
    { price_mode: 'paid_minutes', paid_minutes: 120, items: [{ item_variant_id: 'tea', qty: 2 }] },
  ]);

  // Friday night in the better room: 110,000 and 75,000 on top, 5,000 less for members.
  const kelasId = rentalSetupPreviewKelasId(draft, 'karaoke:vip');
  const trial = { outletId: 'jakarta', kelasId, startSec: wib('2026-03-06 20:00'), minutes: 60 };
  expect(rentalTryPrice(config, { ...trial, member: false })).toMatchObject({
    result: { timeSubtotal: 185_000 },
  });
  expect(rentalTryPrice(config, { ...trial, member: true })).toMatchObject({
    result: { timeSubtotal: 180_000 },
  });
});

test('a member discount never makes an hour free', () => {
  const draft = aDraft('console');
  // The price equals the initial discount of 5,000, the edge at which members would pay nothing.
  draft.windows['console:reguler'] = [at('10:00-02:00', { price_per_hour: 5_000 })];
  expect(preview(draft).kelas).toMatchObject([
    { member_offset: null, windows: [{ member_price_per_hour: null }] },
  ]);
});

describe('a kind that joins what the business has', () => {
  const draft = aDraft('console', 'billiard');
  addKelas(draft, 'billiard', 'vip', 1);
  // Both tests below share this draft and only read it. Billiard is the second kind, so the
  // console draws its ids first.
  Object.assign(draft.kinds[1] ?? {}, { existing: { categoryId: 'billiard', kelasId: 'regular' } });

  test('puts its units there and leaves the rest as it is', () => {
    const config = preview(draft);
    expect(config.categories.map(({ name }) => name)).toEqual(['Biliar', 'Konsol']);
    // The joined class was there before the operations ran, so it comes first. "setup-preview-1"
    // went to the console's category, which leaves 2 and 3 for the new classes.
    expect(config.kelas.map(({ id }) => id)).toEqual(['regular', 'setup-preview-2', 'setup-preview-3']);
    expect(config.kelas.at(-1)).toMatchObject({ category_id: 'billiard', follows_kelas_id: 'regular' });
    expect(config.units.filter(({ kelas_id }) => kelas_id === 'regular')).toHaveLength(6);
  });

  test('has the ids that the preview shows', () => {
    const ids = draft.kelas.map(({ key }) => rentalSetupPreviewKelasId(draft, key));
    // These follow the draft's order, in which the console's class precedes billiard's, unlike the
    // configuration above.
    expect(ids).toEqual(['setup-preview-2', 'regular', 'setup-preview-3']);
    expect(rentalSetupPreviewKelasId(draft, 'mahjong:reguler')).toBe('');
  });
});

describe('entertainment tax', () => {
  // Each row changes the confirmed, collecting tax of the draft. An unconfirmed rate and an owner
  // who doesn't know get different answers but leave the outlet equally unsettled.
  test.each<[Partial<RentalSetupDraft['tax']>, string | null, string]>([
    [{}, 'yes', 'collecting'],
    [{ bapendaChecked: false }, null, 'unsettled'],
    [{ collect: false }, 'no', 'notCollecting'],
    [{ unknown: true }, 'unknown', 'unsettled'],
  ])('%o is answered %s and leaves the outlet %s', (tax, answer, kind) => {
    const draft = aDraft('billiard');
    Object.assign(draft.tax, tax);
    expect(rentalSetupTaxAnswer(draft)).toBe(answer);
    expect(rentalPajakStatus(preview(draft), 'jakarta').kind).toBe(kind);
  });

  test('an outlet that rents already keeps its own answer', () => {
    const settled = { rents: true, settings: { pajak_hiburan_collect: true, npwpd: 'P.1' } };
    const draft = aDraft('billiard');
    // The draft contradicts the outlet on purpose: the outlet's own answer has to win, and a
    // number of only spaces must not replace "P.1".
    Object.assign(draft.tax, { collect: false, unknown: true, npwpd: ' ' });
    expect(rentalSetupOnOutlet(draft, settled).tax).toMatchObject({ collect: true, npwpd: 'P.1' });
    expect(preview(draft, settled).outlets[0]?.settings).toEqual(settled.settings);
    // Without facts the very same object comes back, not a copy.
    expect(rentalSetupOnOutlet(draft, null)).toBe(draft);
  });
});
