import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { getTitipanSettings, patchTitipanSettings } from '../../api/titipan/titipanSettings';
import { I } from '../../kit/icons/I';
import type { Rule } from '../../kit/settings/RuleRows';
import { RulesPanel } from '../../kit/settings/RulesPanel';
import { ServerSettings } from '../../session/permissions/ServerSettings';
import { USUAL_TERMS } from './preorderTerms';

type Terms = TitipanSettings & { version: number };

/** Nobody's change is in the way of another's: each field is kept by itself. */
const withUsual = (settings: TitipanSettings): Terms => ({ ...USUAL_TERMS, ...settings, version: 0 });
const YEAR = 365;
const MOST_RUPIAH = 999_999_999;

type Field = keyof typeof USUAL_TERMS;
const inRupiah = { type: 'count', max: MOST_RUPIAH, unit: '', money: true } as const;
const inPercent = { type: 'percent', kept: 100 } as const;

/** An amount in one unit means nothing in the other. */
const FIRST_VALUE: Record<string, number> = { pct: 5_000, percent: 1_000 };
function changeOf(field: Field, value: boolean | number | string): TitipanSettings {
  const first = FIRST_VALUE[String(value)] ?? 0;
  return {
    [field]: value,
    ...(field === 'dp_default_kind' && { dp_default_value: first }),
    ...(field === 'cancel_fee_kind' && { cancel_fee_value: first }),
  };
}

/** What customers agree to when they order something. Orders of before keep the terms of their day. */
export const PreorderPanel = () => (
  <ServerSettings needs="settings.outlet.manage">
    <RulesPanel<Terms, Field>
      prefix="preorderTerms"
      fetch={async (outletId) => withUsual(await getTitipanSettings(outletId))}
      patch={async (outletId, { expected_version: _none, version: _same, ...change }) =>
        withUsual(await patchTitipanSettings(outletId, change))
      }
      changeOf={changeOf}
      cards={({ dp_default_kind: dp, cancel_fee_kind: fee, dp_forfeit_enabled: keeps }) => {
        const deposit: Rule<Field>[] =
          dp === 'none' ? [] : [{ field: 'dp_default_value', ...(dp === 'pct' ? inPercent : inRupiah) }];
        const cost: Rule<Field>[] =
          fee === 'none'
            ? []
            : [{ field: 'cancel_fee_value', ...(fee === 'percent' ? inPercent : inRupiah) }];
        const term: Rule<Field>[] = keeps
          ? [{ field: 'dp_forfeit_days', type: 'count', max: YEAR, unit: 'preorderTerms.days' }]
          : [];
        return [
          {
            icon: I.Calendar,
            title: 'order',
            rules: [
              { field: 'default_lead_days', type: 'count', max: YEAR, unit: 'preorderTerms.days' },
              { field: 'nota_prefix', type: 'text', hasDesc: true },
            ],
          },
          {
            icon: I.Wallet,
            title: 'deposit',
            rules: [
              { field: 'dp_default_kind', type: 'choice', options: ['pct', 'fixed', 'none'] },
              ...deposit,
              { field: 'min_deposit_bp', ...inPercent, hasDesc: true },
              { field: 'cashier_may_change_dp', type: 'toggle' },
            ],
          },
          {
            icon: I.Ban,
            title: 'ending',
            rules: [
              { field: 'cancel_fee_kind', type: 'choice', options: ['fixed', 'percent', 'none'] },
              ...cost,
              { field: 'dp_forfeit_enabled', type: 'toggle', hasDesc: true },
              ...term,
            ],
          },
        ];
      }}
    />
  </ServerSettings>
);
