import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useSendsWhatsApp } from '../../../api/session/me';
import { getTitipanSettings, patchTitipanSettings } from '../../../api/titipan/titipanSettings';
import { useT } from '../../../i18n/I18nProvider';
import { I } from '../../../kit/icons/I';
import { RulesPanel } from '../../../kit/settings/RulesPanel';
import { depositRules, feeRules, moneyChange } from '../../../preorder/terms/moneyRules';
import { ServerSettings } from '../../../session/permissions/ServerSettings';

/** As the board counts where an outlet has chosen nothing. */
const USUAL = {
  nota_prefix: 'LDY',
  reminder_days: 3,
  final_notice_days: 0,
  ref_field: 'none',
  till_opens_on: 'titipan',
  unclaimed_note: '',
  counts_bags: true,
  dp_default_kind: 'pct',
  dp_default_value: 5_000,
  min_deposit_bp: 0,
  cashier_may_change_dp: true,
  cancel_fee_kind: 'none',
  cancel_fee_value: 0,
} as const satisfies TitipanSettings;

/** Nobody's change is in the way of another's: each field is kept by itself. */
const withUsual = (settings: TitipanSettings) => ({ ...USUAL, ...settings, version: 0 });
const YEAR = 365;

/** Saying after how many days is what allows it. */
const changeOf = (
  field: string,
  value: boolean | number | string,
): Partial<ReturnType<typeof withUsual>> => ({
  ...moneyChange(field, value),
  ...(field === 'final_notice_days' && { unclaimed_action: value ? 'manager_close' : 'none' }),
});

/** How an outlet takes in what customers leave, and what becomes of what nobody fetches. */
export function DropoffsPanel() {
  const t = useT();
  const sendsWhatsApp = useSendsWhatsApp();
  return (
    <ServerSettings needs="settings.outlet.manage">
      <RulesPanel
        prefix="dropoff.set"
        fetch={async (outletId) => withUsual(await getTitipanSettings(outletId))}
        patch={async (outletId, { expected_version: _none, version: _same, ...change }) =>
          withUsual(await patchTitipanSettings(outletId, change))
        }
        changeOf={changeOf}
        effectOf={(field) =>
          field === 'final_notice_days' && !sendsWhatsApp
            ? t('dropoff.set.final_notice_days.byHand')
            : undefined
        }
        cards={({ ref_field, ...terms }) => [
          {
            icon: I.Bag,
            title: 'intake',
            rules: [
              { field: 'till_opens_on', type: 'choice', options: ['titipan', 'direct'], hasDesc: true },
              { field: 'ref_field', type: 'choice', options: ['none', 'plate', 'serial', 'custom'] },
              ...(ref_field === 'custom' ? [{ field: 'ref_field_label', type: 'text' } as const] : []),
              ...(ref_field === 'none' ? [] : [{ field: 'ref_required', type: 'toggle' } as const]),
              { field: 'ask_worker_at_start', type: 'toggle', hasDesc: true },
              ...(ref_field === 'plate'
                ? []
                : [{ field: 'counts_bags', type: 'toggle', hasDesc: true } as const]),
              { field: 'print_bag_labels', type: 'toggle', hasDesc: true },
              { field: 'nota_prefix', type: 'text', hasDesc: true },
            ],
          },
          { icon: I.Wallet, title: 'deposit', rules: depositRules(terms) },
          { icon: I.Ban, title: 'cancel', rules: feeRules(terms) },
          {
            icon: I.Clock,
            title: 'late',
            rules: [
              {
                field: 'reminder_days',
                byWhatsApp: true,
                type: 'count',
                max: YEAR,
                hasDesc: true,
                unit: 'dropoff.set.daysAfter',
                none: 'dropoff.set.never',
              },
              {
                field: 'final_notice_days',
                type: 'count',
                max: YEAR,
                hasDesc: true,
                unit: 'dropoff.set.daysAfter',
                none: 'dropoff.set.never',
              },
              { field: 'unclaimed_note', type: 'text', hasDesc: true },
            ],
          },
        ]}
      />
    </ServerSettings>
  );
}
