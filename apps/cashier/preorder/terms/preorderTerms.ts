/*
 * Holds the terms that apply where an outlet has set nothing, and puts an outlet's settings into
 * one line of text. The summary takes settings as they were saved, with gaps, and fills in the
 * days by itself.
 */
import { DEFAULT_LEAD_DAYS } from '@meradin/domain/preorder/leadDays';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';

/**
 * Used by the usual terms and by the summary alike, so both name the same number of days.
 */
export const DEFAULT_FORFEIT_DAYS = 30;

/** As preorders are taken where an outlet has chosen nothing. */
export const USUAL_TERMS = {
  nota_prefix: 'PRE',
  default_lead_days: DEFAULT_LEAD_DAYS,
  dp_default_kind: 'none',
  dp_default_value: 0,
  min_deposit_bp: 0,
  cashier_may_change_dp: true,
  dp_forfeit_enabled: false,
  dp_forfeit_days: DEFAULT_FORFEIT_DAYS,
  cancel_fee_kind: 'none',
  cancel_fee_value: 0,
} as const satisfies TitipanSettings;

/** "PRE · DP 50% · siap 7 hari · tidak hangus" */
export function preorderSettingsSummary(settings: TitipanSettings, t: Translate): string {
  // Without a value a deposit counts as 0, and a kind with 0 reads as no deposit: 'pct' alone says
  // the same as 'none'. A percentage is divided by 100, so 5_000 shows as 50.
  const { dp_default_kind: kind, dp_default_value: value = 0 } = settings;
  const deposit =
    value > 0 && kind === 'fixed'
      ? t('preorder.settings.sum.dpFixed', { amount: fmtIDR(value) })
      : value > 0 && kind === 'pct'
        ? t('preorder.settings.sum.dpPct', { pct: value / 100 })
        : t('preorder.settings.sum.dpNone');
  // The parts always come in this order and number. Forfeiting has to be set to true; left out, it
  // reads as off.
  return [
    settings.nota_prefix ?? '',
    deposit,
    t('preorder.settings.sum.lead', { n: settings.default_lead_days ?? DEFAULT_LEAD_DAYS }),
    settings.dp_forfeit_enabled === true
      ? t('preorder.settings.sum.forfeitOn', { n: settings.dp_forfeit_days ?? DEFAULT_FORFEIT_DAYS })
      : t('preorder.settings.sum.forfeitOff'),
  ].join(' · ');
}
