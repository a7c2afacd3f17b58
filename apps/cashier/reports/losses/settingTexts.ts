/*
 * Turns the recorded changes of settings into short texts for the audit log. changeTexts first
 * handles the fields with a wording of their own, such as payment methods, modules, rights and
 * roles, and looks up the others in FIELDS, whose kind decides how a value is read. Switches are
 * told by their new state alone; the remaining kinds give the old and the new value, both through
 * worded.
 */
import { percentOf } from '@meradin/domain/bill/outletCharges';
import type { SettingChange } from '@meradin/wire/reports/auditLog';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { staffRoleFromServer, staffRoleLabelKey } from '../../session/staffRoles';

type Kind = 'percent' | 'money' | 'text' | 'switch' | 'cashless' | 'rounding' | 'type' | 'orderTypes';

/** As the settings call them. What isn't here is told by the kind of event alone. */
const FIELDS: Record<string, [label: string, kind: Kind]> = {
  ppn_rate: ['settings.tax.ppn', 'percent'],
  pb1_rate: ['settings.tax.pb1', 'percent'],
  ppn_bm_rate: ['settings.tax.ppnbm.short', 'percent'],
  default_service_charge_pct: ['settings.tax.service', 'percent'],
  ppn_on_service_charge: ['settings.tax.ppnOnService', 'switch'],
  rounding_strategy: ['settings.tax.rounding', 'rounding'],
  pb1_off_order_types: ['reports.audit.set.pb1Off', 'orderTypes'],
  service_off_order_types: ['reports.audit.set.serviceOff', 'orderTypes'],
  is_pkp: ['reports.audit.set.pkp', 'switch'],
  item_tax_inclusive_default: ['reports.audit.set.inclusive', 'switch'],
  cash_drawer_mode: ['settings.payments.cashless', 'cashless'],
  manual_discount_limit_all: ['reports.audit.set.limitAll', 'switch'],
  name: ['reports.cs.col.outlet', 'text'],
  display_name: ['reports.audit.set.name', 'text'],
  legal_name: ['reports.audit.set.legalName', 'text'],
  npwp: ['reports.audit.set.npwp', 'text'],
  business_type: ['reports.audit.set.type', 'type'],
  variance_threshold_minor: ['shiftSettings.manager', 'money'],
  pay_out_pin_threshold_minor: ['shiftSettings.petty', 'money'],
  member_debt_ceiling_minor: ['memberMoney.ceiling', 'money'],
  day_end_cutoff_time: ['outletSettings.dayEnd', 'text'],
  timezone: ['outletSettings.zone', 'text'],
  manual_discount_limit_pct: ['discountLimit.title', 'percent'],
};

/** Features that are switched elsewhere than in the list of them. */
const MODULES: Record<string, string> = {
  buku_menu: 'menuPop.book.title',
  mode_meja: 'menuPop.meja.title',
  absensi: 'hr.office.title',
  poin_member: 'points.title',
};

/** What was set differently, such as "PB1 10% → 0%" or "GoPay menyala". */
export const changeTexts = (
  changes: readonly SettingChange[] | undefined,
  t: Translate,
  labelOf: (method: string) => string,
): string[] =>
  (changes ?? []).flatMap(({ field, name = '', from, to }) => {
    if (field === 'method' || field === 'module') {
      // Modules missing from MODULES are looked up under a key built from their name: booking
      // becomes fitur.mod.booking.title.
      const what = field === 'method' ? labelOf(name) : t(MODULES[name] ?? `fitur.mod.${name}.title`);
      return t(to ? 'reports.audit.onTpl' : 'reports.audit.offTpl', { name: what });
    }
    if (field === 'right') return rightText({ name, from, to }, t);
    if (field === 'role') return `${name}: ${roleText(from, t)} → ${roleText(to, t)}`;
    // A value in to means archived, an empty one brought back.
    if (field === 'archived_at') return t(to ? 'reports.audit.leftTpl' : 'reports.audit.backTpl', { name });
    const known = FIELDS[field];
    // An empty list makes flatMap drop the change, so no blank text reaches the joined line.
    if (!known) return [];
    const [label, kind] = known;
    if (kind === 'switch' || kind === 'cashless') {
      // Cashless is on when the drawer mode becomes 'none', so here the value is compared and not
      // taken as true or false.
      const isOn = kind === 'switch' ? to : to === 'none';
      return t(isOn ? 'reports.audit.onTpl' : 'reports.audit.offTpl', { name: t(label) });
    }
    return `${t(label)} ${worded(from, kind, t)} → ${worded(to, kind, t)}`;
  });

const roleText = (role: unknown, t: Translate) => t(staffRoleLabelKey(staffRoleFromServer(String(role))));

/** The name has both, the role and its right. */
function rightText(
  { name, from, to }: Pick<SettingChange, 'from' | 'to'> & { name: string },
  t: Translate,
): string {
  // The name is split at the colon, role before right; a missing part becomes an empty string.
  const [role = '', right = ''] = name.split(':');
  const modes = [from, to].map((mode) => t(`perm.mode.${mode}`)).join(' → ');
  return `${roleText(role, t)}, ${t(`perm.cap.${right}`)}: ${modes}`;
}

function worded(value: SettingChange['from'], kind: Kind, t: Translate): string {
  // Has to come before the check for null: a rate that was never set reads as 0%, not as a dash.
  // Decimals get a comma, so 2.5 becomes 2,5%.
  if (kind === 'percent') return `${String(percentOf(String(value ?? 0))).replace('.', ',')}%`;
  // Only null and the empty string give a dash; 0 and false go on, so an amount of 0 is still told
  // as money.
  if (value === null || value === '') return '–';
  if (kind === 'money') return fmtIDR(Number(value));
  // Several types come in one string, parted by commas. The underscore is taken out to fit the
  // translation keys: dine_in is looked up as orderType.dinein.
  if (kind === 'orderTypes')
    return String(value)
      .split(',')
      .map((type) => t(`orderType.${type.replace('_', '')}`))
      .join(', ');
  if (kind === 'rounding') return t(`settings.tax.rounding.${value}`);
  return kind === 'type' ? t(`bizType.${value}`) : String(value);
}
