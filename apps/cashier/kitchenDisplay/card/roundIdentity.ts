import type { FulfillmentType } from '@meradin/wire/bills/bills';
import type { GetText } from '../../api/http/translateApiError';
import { currentLocale } from '../../i18n/translate';
import { clockAt } from '../../kit/format/clock';

export type RoundIcon = 'plate' | 'bag' | 'scooter' | 'bagClock' | 'shop' | 'receipt';

const FULFILLMENTS: Record<string, { icon: RoundIcon; key: string }> = {
  dine_in: { icon: 'plate', key: 'kitchenMode.card.fulfillment.dineIn' },
  takeaway: { icon: 'bag', key: 'kitchenMode.card.fulfillment.takeaway' },
  delivery: { icon: 'scooter', key: 'kitchenMode.card.fulfillment.delivery' },
  pickup: { icon: 'bagClock', key: 'kitchenMode.card.fulfillment.pickup' },
  in_store: { icon: 'shop', key: 'kitchenMode.card.fulfillment.inStore' },
};

export interface Identified {
  fulfillment: FulfillmentType | undefined;
  orderNumber: string;
  tableCode: string | null;
  customerName?: string;
  /** "GoFood F-1234": its driver asks by this number. */
  platform?: string | null;
  /** The hour at which it is fetched. */
  wantedAt?: string | undefined;
}

export interface RoundIdentity {
  kind: 'table' | 'number';
  /** What is read from two metres away. */
  big: string;
  icon: RoundIcon;
  fulfillmentKey: string | null;
}

/** "Q-0042" is called out as "0042". */
export const orderDigits = (number: string): string => /^[A-Z]+-(\d+)$/i.exec(number.trim())?.[1] ?? number;

export function roundIdentity({ fulfillment, orderNumber, tableCode }: Identified): RoundIdentity {
  if (fulfillment === 'dine_in' && tableCode) {
    return { kind: 'table', big: tableCode, icon: 'plate', fulfillmentKey: null };
  }
  const { icon = 'receipt', key = null } = FULFILLMENTS[fulfillment ?? ''] ?? {};
  return { kind: 'number', big: orderDigits(orderNumber), icon, fulfillmentKey: key };
}

export const fulfillmentText = (t: GetText, fulfillment: string | undefined): string => {
  const known = FULFILLMENTS[fulfillment ?? ''];
  return known ? t(known.key) : (fulfillment ?? '');
};

/** The time at which it is fetched; empty for what is made at once. */
export const fetchTime = ({ wantedAt }: Identified): string => clockAt(wantedAt, currentLocale());

/** How a round without a table leaves the kitchen, and for whom. */
export const recipientText = (t: GetText, round: Identified): string => {
  const { platform, fulfillment, customerName } = round;
  const time = fetchTime(round);
  return [platform ?? fulfillmentText(t, fulfillment), customerName, time && t('kitchen.fetchTpl', { time })]
    .filter(Boolean)
    .join(' · ');
};

/** A round's short name, as staff call it. */
export const whoLabel = (t: GetText, round: Identified): string => {
  const { kind, big } = roundIdentity(round);
  return kind === 'table' ? t('kitchenMode.card.table', { code: big }) : big;
};
