import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { knownWay, WAYS_TO_PAY, waysThat } from '@meradin/domain/money/waysToPay';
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

/** Also the order of groups that the outlet gave the same place. */
const GROUP_KEYS = ['cash', 'qris', 'edc_card', 'ewallet', 'transfer', 'voucher', 'saldo', 'loyalty', 'bon'];

export const builtinGroupOf = (method: string): string | undefined => knownWay(method)?.group;

export const ONLINE_REQUIRED_METHODS: readonly string[] = waysThat(({ byServer }) => byServer === true);

type Offer = Pick<PaymentCatalogEntry, 'method' | 'group_key' | 'is_provider_available'>;

/** By method; the built-in groups until a catalog is known. */
export function catalogIndex(catalog: readonly PaymentCatalogEntry[]): Map<string, Offer> {
  const offers: Offer[] = catalog.length
    ? catalog.filter((entry) => !entry.archived_at)
    : Object.entries(WAYS_TO_PAY).map(([method, way]) => ({
        method,
        group_key: way.group,
        is_provider_available: !('gated' in way),
      }));
  return new Map(offers.map((offer) => [offer.method, offer]));
}

const groupLabel = (key: string, methods: readonly string[], t: Translate): string => {
  if (key === 'qris' && !methods.includes('qris_dynamic')) return t('paymentMethod.qrisSticker');
  return GROUP_KEYS.includes(key) ? t(`tx.method.${key}`) : key;
};

/** Of an outlet that has chosen nothing. */
export const fallbackMethodGroups = (t: Translate): PaymentMethodGroup[] =>
  GROUP_KEYS.map((key) => ({
    key,
    methods: waysThat(({ group, usual, is }) => group === key && (usual || is === 'owed')),
  }))
    .filter(({ methods }) => methods.length > 0)
    .map((group) => ({ ...group, label: groupLabel(group.key, group.methods, t) }));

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
