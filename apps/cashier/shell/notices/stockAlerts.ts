import type { LowStockAlertInput } from '@meradin/domain/stock/lowStockInputs';
import type { StockLevel } from '@meradin/domain/stock/stockStatus';

type Alerted = Exclude<StockLevel, 'ok'>;
export type NotifiedLevels = ReadonlyMap<string, Alerted>;

export interface StockAlert {
  itemId: string;
  level: Alerted;
  watched?: false;
}
export type NamedStockAlert = StockAlert & { name: string };

export const stockAlertItemId = (alertId: string) => alertId.split('~', 1)[0] ?? alertId;
export function stockAlertSizeId(alertId: string): string | null {
  const at = alertId.indexOf('~', 1);
  return at < 0 ? null : alertId.slice(at + 1);
}

export function stockLevel(quantity: number, minimum: number | null): StockLevel {
  if (quantity <= 0) return 'out';
  return minimum !== null && quantity <= minimum ? 'low' : 'ok';
}

/** Each fall is told once, and again only after the stock was in order in between. */
export function reduceLowStock(
  inputs: readonly LowStockAlertInput[],
  notified: NotifiedLevels,
  { seedOnly = false }: { seedOnly?: boolean } = {},
): { alerts: StockAlert[]; notified: NotifiedLevels } {
  const next = new Map<string, Alerted>();
  const alerts: StockAlert[] = [];
  for (const { itemId, quantity, reorderThreshold, watched } of inputs) {
    const level = stockLevel(quantity, reorderThreshold);
    if (level === 'ok') continue;
    next.set(itemId, level);
    const soldOutWithItem =
      stockAlertSizeId(itemId) !== null && notified.get(stockAlertItemId(itemId)) === 'out';
    const before = notified.get(itemId) ?? (soldOutWithItem ? 'out' : undefined);
    if (!seedOnly && (!before || (before === 'low' && level === 'out'))) {
      alerts.push({ itemId, level, ...(watched === false && { watched }) });
    }
  }
  return { alerts, notified: next };
}

export interface StockAlertFacts {
  name?: string;
  quantity: number;
  /** The same with its unit, as people say it. */
  left?: string;
  rawMaterial?: boolean;
  neverMoved?: boolean;
  neverCounted?: boolean;
  derived?: boolean;
  limitedByUnstocked?: boolean;
  /** Switched off at this outlet. */
  notSoldHere?: boolean;
}

/** What was never stocked hasn't run out, and what isn't sold here is missed by nobody at the till. */
const isSilent = (item: StockAlertFacts) =>
  item.neverCounted ||
  item.notSoldHere ||
  (item.quantity === 0 &&
    ((item.rawMaterial && item.neverMoved) || (item.derived && item.limitedByUnstocked)));

export const stockAlertsToShow = (
  alerts: readonly StockAlert[],
  lookUp: (alertId: string) => StockAlertFacts | undefined,
  unnamed: string,
): NamedStockAlert[] =>
  alerts.flatMap((alert) => {
    const item = lookUp(alert.itemId);
    return item && isSilent(item) ? [] : [{ ...alert, name: item?.name?.trim() || unnamed }];
  });

export interface StockNotice {
  /** A sold-out size that nobody watches is worth a toast, but no place in the inbox. */
  kind: 'alert' | 'soldOut';
  itemId: string;
  level: Alerted;
  name: string;
  /** How many sizes it stands for. */
  sizes: number;
}

/** Several sizes of one item that sold out together become one notice. */
export function groupStockNotices(
  alerts: readonly NamedStockAlert[],
  nameOfItem: (itemId: string) => string,
): StockNotice[] {
  const isSoldOutSize = ({ itemId, level }: StockAlert) =>
    level === 'out' && stockAlertSizeId(itemId) !== null;
  const soldOut = new Map<string, number>();
  for (const { itemId } of alerts.filter(isSoldOutSize)) {
    const item = stockAlertItemId(itemId);
    soldOut.set(item, (soldOut.get(item) ?? 0) + 1);
  }

  const merged = new Set<string>();
  return alerts.flatMap((alert): StockNotice[] => {
    const { level, name } = alert;
    const kind = isSoldOutSize(alert) && alert.watched === false ? 'soldOut' : 'alert';
    const item = stockAlertItemId(alert.itemId);
    const sizes = soldOut.get(item) ?? 0;
    if (!isSoldOutSize(alert) || sizes < 2) return [{ kind, itemId: alert.itemId, level, name, sizes: 1 }];
    if (merged.has(item)) return [];
    merged.add(item);
    return [{ kind, itemId: item, level, name: nameOfItem(item), sizes }];
  });
}
