import { ReasonPreset, ReasonPresetList, ReasonPresetQuery } from '@meradin/wire/outlet/reasonPresets';
import { resource } from '../core/resource.ts';
import { table } from '../core/store/table.ts';

export const reasonPresets = table('reason_presets', ReasonPreset);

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
});
