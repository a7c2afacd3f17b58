/*
 * Keeps the discounts that a business has prepared for its cashiers. Reading the list takes the
 * right to give manual discounts, changing it the right to manage promotions. Adding and changing
 * pass the same two checks, for a name in use and for an impossible value, before anything is
 * written. Deleting sets archived_at, and presetsOf leaves such rows out, so they neither show up
 * nor block a name.
 */
import {
  DiscountPreset,
  DiscountPresetChange,
  DiscountPresetList,
  NewDiscountPreset,
} from '@meradin/wire/promo/discountPresets';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';

export const discountPresets = table('discount_presets', DiscountPreset);

const who: Callers = { can: 'promotion.manage' };

export const discountPresetRoutes = resource('discount_presets', (route) => {
  route.get(
    '/v1/discount-presets',
    { who: { canWithPin: 'sales.discount.manual' }, answer: DiscountPresetList },
    ({ db }) => ({
      discount_presets: presetsOf(db),
    }),
  );

  const answer = DiscountPreset;
  route.post('/v1/discount-presets', { who, body: NewDiscountPreset, answer }, ({ db, body }) => {
    refuseTakenName(db, body.name);
    refuseNonsense(body);
    // The 0 covers an empty list, where Math.max alone would give -Infinity; the first preset gets
    // 1.
    const sort_order = Math.max(0, ...presetsOf(db).map((preset) => preset.sort_order)) + 1;
    // The event id belongs to the request and is kept out of the row.
    const { client_event_id: _, ...preset } = body;
    return db.insert(discountPresets, { ...preset, sort_order });
  });

  route.patch('/v1/discount-presets/:preset_id', { who, body: DiscountPresetChange, answer }, (call) => {
    const { db, params, body } = call;
    const preset = db.get(discountPresets, params.preset_id);
    if (body.name) refuseTakenName(db, body.name, preset.id);
    // Checked as it will be after the change: turning a stored amount of 5000 into a percentage
    // fails, though the body holds no value.
    refuseNonsense({ ...preset, ...body });
    return db.update(discountPresets, preset.id, body);
  });

  route.delete('/v1/discount-presets/:preset_id', { who }, ({ db, params, now }) => {
    db.update(discountPresets, params.preset_id, { archived_at: now });
  });
});

const presetsOf = (db: Db) => db.list(discountPresets, { archived_at: null }, { order: 'sort_order' });

const folded = (name: string) => name.trim().toLowerCase();

function refuseTakenName(db: Db, name: string, own?: string): void {
  const taken = presetsOf(db).some((preset) => folded(preset.name) === folded(name) && preset.id !== own);
  if (taken) refuse(422, 'preset_name_conflict');
}

/**
 * Text that isn't a number becomes NaN and fails both checks. 12.5 passes as a percentage but not
 * as an amount, which has to be whole.
 */
function refuseNonsense({ kind, value }: Pick<DiscountPreset, 'kind' | 'value'>): void {
  const isPercent = kind === 'percent' && Number(value) > 0 && Number(value) <= 100;
  const isRupiah = kind === 'amount' && Number(value) >= 1 && Number.isInteger(Number(value));
  if (!isPercent && !isRupiah) refuse(400, 'invalid_request', { fields: ['value'] });
}
