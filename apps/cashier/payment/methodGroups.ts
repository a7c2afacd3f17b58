import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type {
  CustomPaymentMethod,
  PaymentCatalogEntry,
  PaymentMethodConfig,
} from '@meradin/wire/payment/paymentMethods';
import type { Translate } from '../i18n/translate';

/** One tile of the payment sheet. */
export interface PaymentMethodGroup {
  key: string;
  label: string;
  methods: string[];
  /** An outlet's own method, and the one that it runs on. */
  custom?: { id: string; name: string; rail: string };
  /** There is no connection, and none of its methods does without. */
  needsInternet?: true;
}

const METHODS_BY_GROUP = {
  cash: ['cash'],
  qris: ['qris', 'qris_static', 'qris_dynamic'],
  edc_card: ['edc_card', 'manual_edc'],
  ewallet: ['gopay', 'ovo', 'dana', 'shopeepay', 'linkaja', 'alipay'],
  transfer: ['va', 'manual_transfer'],
  voucher: ['voucher', 'loyalty_points', 'stamp_card_reward'],
  saldo: ['stored_value'],
  loyalty: [],
  bon: ['tab'],
} satisfies Record<string, string[]>;

/** Also the order of groups that the outlet gave the same place. */
const GROUP_KEYS = Object.keys(METHODS_BY_GROUP);

const BUILTIN_METHOD_GROUP: Record<string, string> = Object.fromEntries(
  Object.entries(METHODS_BY_GROUP).flatMap(([group, methods]) => methods.map((method) => [method, group])),
);

export const builtinGroupOf = (method: string): string | undefined => BUILTIN_METHOD_GROUP[method];

export const ONLINE_REQUIRED_METHODS: readonly string[] = ['qris_dynamic', 'stored_value'];

/** Offered only while the server says that somebody processes them. */
const PLATFORM_GATED_METHODS = ['alipay', 'stored_value'];

type Offer = Pick<PaymentCatalogEntry, 'method' | 'group_key' | 'is_provider_available'>;

/** By method; the built-in groups until a catalog is known. */
export function catalogIndex(catalog: readonly PaymentCatalogEntry[]): Map<string, Offer> {
  const offers: Offer[] = catalog.length
    ? catalog.filter((entry) => !entry.archived_at)
    : Object.entries(BUILTIN_METHOD_GROUP).map(([method, group_key]) => ({
        method,
        group_key,
        is_provider_available: !PLATFORM_GATED_METHODS.includes(method),
      }));
  return new Map(offers.map((offer) => [offer.method, offer]));
}

const groupLabel = (key: string, methods: readonly string[], t: Translate): string => {
  if (key === 'qris' && !methods.includes('qris_dynamic')) return t('paymentMethod.qrisSticker');
  return GROUP_KEYS.includes(key) ? t(`tx.method.${key}`) : key;
};

/** Of an outlet that has chosen nothing. */
export const fallbackMethodGroups = (t: Translate): PaymentMethodGroup[] =>
  Object.entries({
    cash: ['cash'],
    qris: ['qris'],
    edc_card: ['edc_card'],
    ewallet: ['gopay', 'ovo', 'dana', 'shopeepay', 'linkaja'],
    transfer: ['va', 'manual_transfer'],
    bon: ['tab'],
  }).map(([key, methods]) => ({ key, label: groupLabel(key, methods, t), methods }));

/** Taken unless the cashier picks another. People transfer from bank to bank; few shops have numbers for each sale. */
export const usualMethodOf = ({ methods }: Pick<PaymentMethodGroup, 'methods'>): string =>
  methods.find((method) => method === 'manual_transfer') ?? methods[0]!;

/** Without a connection a tile keeps what works, or stays to say why nothing does. */
export function offlineGroup(group: PaymentMethodGroup): PaymentMethodGroup {
  const methods = group.methods.filter((method) => !ONLINE_REQUIRED_METHODS.includes(method));
  return methods.length > 0 ? { ...group, methods } : { ...group, needsInternet: true };
}

export const isUsable = ({ needsInternet }: PaymentMethodGroup): boolean => !needsInternet;

export interface OutletMethods {
  configs: readonly PaymentMethodConfig[];
  catalog: readonly PaymentCatalogEntry[];
  own: readonly CustomPaymentMethod[];
}

/** The tiles in the outlet's order, its own methods last. */
export function buildMethodGroupsFromConfig(
  { configs, catalog, own }: OutletMethods,
  locale: string,
  t: Translate,
): PaymentMethodGroup[] {
  const offers = catalogIndex(catalog);
  const ownGroups = own
    .filter(({ enabled, rail_method }) => enabled && offers.get(rail_method)?.is_provider_available)
    .map(({ id, name, rail_method: rail }) => ({
      key: `custom:${id}`,
      label: name,
      methods: [rail],
      custom: { id, name, rail },
    }));

  const rows = new Map<string, PaymentMethodConfig[]>();
  for (const config of configs) {
    const offer = offers.get(config.method);
    if (!config.enabled || !offer?.is_provider_available) continue;
    rows.set(offer.group_key, [...(rows.get(offer.group_key) ?? []), config]);
  }
  if (rows.size === 0) return ownGroups.length ? ownGroups : fallbackMethodGroups(t);

  const groups = [...rows]
    .map(([key, found]) => ({ key, found: found.sort((a, b) => a.display_order - b.display_order) }))
    .sort(
      (a, b) =>
        a.found[0]!.display_order - b.found[0]!.display_order ||
        GROUP_KEYS.indexOf(a.key) - GROUP_KEYS.indexOf(b.key),
    )
    .map(({ key, found }): PaymentMethodGroup => {
      const methods = found.map(({ method }) => method);
      const own = found.map((row) => pickLocalized(row.label_localized, locale, '')).find(Boolean);
      return { key, methods, label: own ?? groupLabel(key, methods, t) };
    });
  return [...groups, ...ownGroups];
}
