/*
 * Keeps the reasons a business offers in each category, and lists, adds and deletes them. Adding
 * first reads the category's rows in sort order, and that one list tells both whether the label is
 * taken and which number comes next. Reading is open to everybody, while both writes ask for the
 * same capability.
 */
import {
  NewReasonPreset,
  ReasonPreset,
  ReasonPresetList,
  ReasonPresetQuery,
} from '@meradin/wire/outlet/reasonPresets';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';
import { isExpenseCategory } from '../shift/expenseCategories.ts';

export const reasonPresets = table('reason_presets', ReasonPreset);

const who: Callers = { can: 'settings.outlet.manage' };

export const reasonPresetRoutes = resource('reason_presets', (route) => {
  route.get(
    '/v1/reason-presets',
    {
      who: { everybody: 'Whoever cancels or refunds picks a reason.' },
      query: ReasonPresetQuery,
      answer: ReasonPresetList,
    },
    ({ db, query: { category } }) => ({
      presets: db.list(reasonPresets, { category }, { order: 'sort_order' }),
    }),
  );

  route.post('/v1/reason-presets', { who, body: NewReasonPreset, answer: ReasonPreset }, ({ db, body }) => {
    const { category, expense_category_id } = body;
    const label = body.label.trim();
    if (!label) refuse(422, 'name_missing');
    if (expense_category_id && !isExpenseCategory(expense_category_id))
      refuse(422, 'expense_category_unknown');
    const others = db.list(reasonPresets, { category }, { order: 'sort_order' });
    // Case is ignored and the stored spelling wins; a repeated post gets the existing row back
    // instead of an error.
    const known = others.find((each) => each.label.toLowerCase() === label.toLowerCase());
    if (known) return known;
    // The list is sorted, so its last row has the highest number: after 1 and 3 comes 4, and an
    // empty category starts at 1.
    const sort_order = (others.at(-1)?.sort_order ?? 0) + 1;
    return db.insert(reasonPresets, { category, label, expense_category_id, sort_order });
  });

  route.delete('/v1/reason-presets/:preset_id', { who }, ({ db, params }) => {
    // What was cancelled for it keeps its words.
    if (db.find(reasonPresets, params.preset_id)) db.remove(reasonPresets, params.preset_id);
  });
});
