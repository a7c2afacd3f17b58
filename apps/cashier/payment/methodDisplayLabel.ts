import type { Translate } from '../i18n/translate';

/** Methods that people call by one name, by the key of its text. */
const KEYS: Partial<Record<string, string>> = {
  cash: 'paymentMethod.cash',
  qris: 'paymentMethod.qris',
  qris_static: 'paymentMethod.qris',
  qris_dynamic: 'paymentMethod.qris',
  card: 'tx.method.edc_card',
  edc_card: 'tx.method.edc_card',
  manual_edc: 'tx.method.edc_card',
  transfer: 'paymentMethod.manual_transfer',
  manual_transfer: 'paymentMethod.manual_transfer',
  va: 'paymentMethod.manual_transfer',
  stored_value: 'tx.method.saldo',
  tab: 'tx.method.bon',
  ewallet: 'tx.method.ewallet',
  e_wallet: 'tx.method.ewallet',
};

/** How a list names a way to pay. A code that nobody knows is made readable. */
export function methodDisplayLabel(t: Translate, method: string): string {
  const key = KEYS[method] ?? `paymentMethod.${method}`;
  const text = t(key);
  return text === key ? method.charAt(0).toUpperCase() + method.slice(1).replaceAll('_', ' ') : text;
}
